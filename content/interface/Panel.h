#pragma once
// Short words for building screens. A screen is written as lines of `panel.Kind("Name", place, …)`:
//
//     Panel bars = hud.Group("Bars", {TL, 48, 44, 500, 88});
//     bars.Plate("Back", {TL, 8, 0, 474, 88}, Glass);
//     bars.Icon("Sign", {L, 32, 0, 60, 60}, "sign");
//     bars.Bar("Energy", {TL, 111, 56, 340, 12})->FillAmount = 0.6f;
//
// All distances are canvas units. The window is at least 1600 wide and 1080 high; test each screen at 1600, the
// narrowest.
#include "content/interface/Shapes.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "game/language/Sentence.h"

namespace content {

/// Corner, edge or centre of the parent that a place counts from; its own pivot is the same.
enum class Anchor : uint8_t { TL, T, TR, L, C, R, BL, B, BR };
using enum Anchor;

constexpr float All = -1;  ///< A width or height that follows the parent: x or y is the margin on both sides.
constexpr float Fit = -2;  ///< One that follows the content.

/// Where something stands. x and y lead inward from the anchor; from a centre, right and down.
struct Spot {
    content::Anchor Anchor = C;
    float X = 0, Y = 0;
    float Width = All, Height = All;

    engine::RectTransform::Place ToPlace() const;
};

struct PlateLook {
    content::Color Color = Glass;
    float Lean = Slope;
    float Radius = 0, Line = 0;
    engine::Vec4 Fade{1};  ///< Opacity at its left, right, lower and upper end.
    bool Opens = false;
};
inline const PlateLook Quiet{.Color = Glove.WithAlpha(0.1f), .Opens = true};  ///< Buttons, tiles, rows.
inline const PlateLook Set{.Color = Glove};                                   ///< What is set, with ink on it.
inline const PlateLook Solid{.Color = Slate};                                 ///< Boxes above everything.

/// What a text says: plain words, or a sentence that shows itself in the player's language.
struct Words {
    std::string_view Plain;
    std::shared_ptr<game::Sentence> Sentence;

    Words(std::string_view plain) : Plain(plain) {}
    Words(const char* plain) : Plain(plain) {}
    Words(const std::string& plain) : Plain(plain) {}
    Words(std::shared_ptr<game::Sentence> sentence) : Sentence(std::move(sentence)) {}
};

struct WordsLook {
    content::Color Color = Glove;
    engine::TextAlign Align = engine::TextAlign::Left;
    int Lines = 1;
    engine::VerticalAlign Height = engine::VerticalAlign::Middle;
};

/// A rectangle on which things are put.
class Panel {
public:
    explicit Panel(engine::Ref<engine::SceneObject> object) : _object(object) {}
    /// A canvas of its own over the whole window.
    static Panel Screen(std::string name, int order, engine::Ref<engine::SceneObject> parent = nullptr);

    const engine::Ref<engine::SceneObject>& Object() const { return _object; }
    engine::Ref<engine::RectTransform> Rect() const { return _object->Get<engine::RectTransform>(); }
    template <class T>
    engine::Ref<T> Add() const {
        return _object->Add<T>();
    }

    Panel Group(std::string name, const Spot& spot) const;
    /// Children stand one after the other, from the left or from above.
    Panel Row(std::string name, const Spot& spot, const engine::LineLayout::Settings& settings = {}) const;
    Panel Column(std::string name, const Spot& spot, const engine::LineLayout::Settings& settings = {}) const;

    engine::Ref<content::Plate> Plate(std::string name, const Spot& spot, const PlateLook& look) const;
    engine::Ref<content::Plate> Plate(std::string name, const Spot& spot, Color color) const {
        return Plate(std::move(name), spot, PlateLook{.Color = color});
    }
    /// A colour over everything that stands before it; pointers don't get through.
    engine::Ref<content::Plate> Veil(float alpha = 0.6f) const;
    engine::Ref<engine::Image> Icon(std::string name, const Spot& spot, std::string_view icon, Color color = Glove,
                                    float halo = 0) const;
    engine::Ref<engine::Text> Text(std::string name, const Spot& spot, const Words& words,
                                   const engine::TextStyle& style, const WordsLook& look = {}) const;
    engine::Ref<content::Bar> Bar(std::string name, const Spot& spot, Color color = Glove, float cloth = 0) const;
    engine::Ref<content::Ring> Ring(std::string name, const Spot& spot, float width, Color color = Glove) const;
    engine::Ref<content::CutPicture> Picture(std::string name, const Spot& spot,
                                             std::shared_ptr<const engine::Texture> texture) const;

private:
    template <class T>
    engine::Ref<T> Put(std::string name, const Spot& spot, Color color) const;

    engine::Ref<engine::SceneObject> _object;
};

/// 4:3 and the like: pages made for wide windows draw closer together.
bool IsNarrow();

}  // namespace content
