#pragma once
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/text/TextStyle.h"

#include <string>

namespace engine {

struct ShapedText;

enum class TextAlign : uint8_t { Left, Center, Right, Justified };  ///< Sides of the screen in every language.
enum class VerticalAlign : uint8_t { Top, Middle, Bottom };

/// Words in any of the game's languages.
///
/// Tags: <b>, <color=gold|#RRGGBB|#RRGGBBAA>, <size=150%>, each closed by </b> and so on. Whatever isn't one of these
/// shows as it stands, and what isn't closed ends with the text. A text that is too long breaks into as many lines as
/// it may have, and then shrinks, at most to three quarters.
class Text : public Graphic, public LayoutContent {
public:
    const std::string& Get() const { return _text; }
    void Set(std::string_view text);

    const TextStyle& Style() const { return _style; }
    void SetStyle(const TextStyle& style);
    void SetFontSize(float size);  ///< Canvas units.

    TextAlign Align = TextAlign::Left;
    /// Its longest line begins at the rectangle's left, also when all lines end together at their right: words that run
    /// leftward stay beside what they belong to.
    bool KeepsLeft = false;
    engine::VerticalAlign VerticalAlign = engine::VerticalAlign::Middle;
    int MostLines() const { return _mostLines; }
    void SetMostLines(int lines);        ///< 1 at first. Lines that the text itself begins always count.
    void SetLanguage(std::string code);  ///< Empty: the current one.
    void SetReadsTags(bool reads);       ///< False: what the player typed shows as it stands.

    Vec2 PreferredSize();  ///< Unbroken; canvas units.
    /// Of a text of one line: where the caret stands behind so many letters, from the rectangle's pivot, and back.
    float CaretAt(int letters) const;
    int LetterAt(float x) const;
    bool Fits() const;  ///< As it was shown last, it fitted into its rectangle.

    void Paint(Painter& painter, Vec2 size) override;
    Extent AskedWidth() override;
    Extent AskedHeight(float width) override;

private:
    void MarkChanged();
    std::shared_ptr<const ShapedText> ShapedFor(float width) const;
    float ShrunkByHeight(float height) const;
    float LeftOf(float lineWidth, float width) const;
    void ChooseRaster(float pixels);
    float RoomForMarks(float height, float em) const;

    std::string _text, _language;
    TextStyle _style;
    int _mostLines = 1;
    bool _readsTags = true;
    std::shared_ptr<const ShapedText> _shown;
    float _shownWidth = 0;
    float _pixels = 0, _raster = 0;  // the letters' size now, and that of their bitmaps
};

}  // namespace engine
