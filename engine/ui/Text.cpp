/*
 * Shapes a text into lines and paints them into its rectangle. Shapes are measured in ems, and the
 * font size turns these into canvas units. The setters drop the kept shape and tell the rectangle,
 * so that the layout asks again for width and then height. Paint shapes the text if it or the
 * width has changed, shrinks it where it has to, chooses the bitmaps' size and places line by
 * line.
 */
#include "engine/ui/Text.h"

#include "engine/ui/Painter.h"
#include "engine/ui/text/ShapedText.h"

namespace engine {
namespace {

constexpr float TopRoom = 0.08f;  // ems that stay free above the tallest letters on a tight plate

}  // namespace

void Text::MarkChanged() {
    _shown = nullptr;
    // A text can be set before it belongs to an object; then there is no rectangle to tell.
    if (!Object()) return;
    if (const Ref<RectTransform> rect = Object()->Get<RectTransform>()) rect->MarkChanged();
}

void Text::Set(std::string_view text) {
    // Callers may set the same text in every frame, as TextField does, without having it shaped
    // again.
    if (text == _text) return;
    _text = text;
    MarkChanged();
}

void Text::SetStyle(const TextStyle& style) {
    if (style == _style) return;
    _style = style;
    MarkChanged();
}

void Text::SetFontSize(float size) {
    TextStyle style = _style;
    style.Size = size;
    SetStyle(style);
}

void Text::SetMostLines(int lines) {
    if (lines == _mostLines) return;
    _mostLines = lines;
    MarkChanged();
}

void Text::SetLanguage(std::string code) {
    if (code == _language) return;
    _language = std::move(code);
    MarkChanged();
}

void Text::SetReadsTags(bool reads) {
    if (reads == _readsTags) return;
    _readsTags = reads;
    MarkChanged();
}

// ---- size ----

std::shared_ptr<const ShapedText> Text::ShapedFor(float width) const {
    // 0 stands for no limit. The added half unit keeps a text from breaking through rounding in a
    // rectangle of just its preferred width: 100 at size 20 allows 5.025 ems.
    const float ems = width > 0 ? (width + 0.5f) / _style.Size : 0;
    return ShapeText(_text, _style,
                     {.Width = ems, .MostLines = _mostLines, .Language = _language, .ReadsTags = _readsTags});
}

Vec2 Text::PreferredSize() {
    const auto free = ShapedFor(0);
    return Vec2(free->Width, free->Height()) * _style.Size;
}

bool Text::Fits() const { return !_shown || _shown->Fits; }

Extent Text::AskedWidth() {
    const float width = PreferredSize().x;
    // The least is what it needs when broken into all its lines and shrunk as far as allowed: 300
    // wide, three lines and three quarters make 75.
    return {width * LeastShrunk / float(std::max(_mostLines, 1)), width};
}

Extent Text::AskedHeight(float width) {
    const auto shape = ShapedFor(width);
    const float height = shape->Height() * shape->Shrunk * _style.Size;
    return {height, height};
}

// ---- letters ----

void Text::Paint(Painter& painter, Vec2 size) {
    if (_text.empty()) return;
    // The height isn't part of the test, since it has no say in the shape and is dealt with by
    // ShrunkByHeight.
    if (!_shown || _shownWidth != size.x) {
        // At least 1, because ShapedFor would take 0 for no limit.
        _shown = ShapedFor(std::max(size.x, 1.f));
        _shownWidth = size.x;
    }
    const float em = _style.Size * _shown->Shrunk * ShrunkByHeight(size.y);
    // The length of Up brings in the canvas's scale, so that the size is in pixels.
    ChooseRaster(em * glm::length(painter.Now.Up));

    const float step = _shown->Step * em, height = _shown->Height() * em;
    // Upward is positive. Two lines with a step of 20 and a height of 40, aligned to the middle,
    // stand at 10 and -10.
    float middle = -step / 2;  // of the first line, from the rectangle's centre
    if (VerticalAlign == engine::VerticalAlign::Top) middle += size.y / 2;
    if (VerticalAlign == engine::VerticalAlign::Middle) middle += height / 2;
    if (VerticalAlign == engine::VerticalAlign::Bottom) middle += height - size.y / 2;
    if (_shown->Lines.size() == 1) middle -= RoomForMarks(size.y, em);

    // With KeepsLeft the lines end together where the longest one does, not at the rectangle's
    // edge.
    const float room = KeepsLeft && Align == TextAlign::Right ? _shown->Width * em : size.x;
    for (const ShapedLine& line : _shown->Lines) {
        const float free = size.x - line.Width * em;
        const bool spread = Align == TextAlign::Justified && !line.EndsParagraph && line.Gaps > 0 && free > 0;
        painter.AddLine(*_shown, line,
                        {.Feet = {LeftOf(line.Width * em, room) - size.x / 2, middle - _shown->Baseline * em},
                         .Em = em,
                         .Raster = _raster,
                         .Gap = spread ? free / em / float(line.Gaps) : 0,
                         .Color = Color * Tint});
        middle -= step;
    }
}

/// Where a line begins in a rectangle of that width.
float Text::LeftOf(float lineWidth, float width) const {
    return (width - lineWidth) * (Align == TextAlign::Right ? 1 : Align == TextAlign::Center ? 0.5f : 0);
}

/// Several lines also keep to the rectangle's height: some scripts need higher ones than Latin.
float Text::ShrunkByHeight(float height) const {
    const float needed = _shown->Height() * _style.Size * _shown->Shrunk;
    // The shape may be shrunk already, and both factors together must not go below LeastShrunk:
    // after 0.9 a limit of 0.75 leaves 0.83 here.
    return _shown->Lines.size() > 1 && needed > height ? std::max(height / needed, LeastShrunk / _shown->Shrunk) : 1;
}

/// While it grows or shrinks its letters are stretched; where it comes to rest they are made anew.
void Text::ChooseRaster(float pixels) {
    const bool rests = pixels == _pixels;
    // From 20 to 30 pixels the bitmaps of 20 are stretched until a second paint at 30 finds it at
    // rest. Past double their size they are made anew at once.
    if (rests || _raster == 0 || pixels > _raster * 2) _raster = pixels;
    _pixels = pixels;
}

/// Thai and Burmese pile up marks over the edge of a tight plate: how far the line moves down to leave some room above.
float Text::RoomForMarks(float height, float em) const {
    const float above = height / 2 - (_shown->Highest - _shown->Baseline) * em;
    const float below = height / 2 + (_shown->Lowest - _shown->Baseline) * em;
    // It moves down by what is missing above, but no further than to equal room on both sides:
    // with 4 wanted, 1 above and 3 below it moves by 1.
    return std::max(0.f, std::min(TopRoom * em - above, (below - above) / 2));
}

// ---- the caret ----

float Text::CaretAt(int letters) const {
    const Rect area = Object()->Get<RectTransform>()->Area();
    // CaretPlaces knows nothing of tags, so the places match what is shown when the text has none
    // or doesn't read them.
    const std::vector<float> places = CaretPlaces(_text, _style, _language);
    const auto shape = ShapedFor(area.Size().x);
    const float em = _style.Size * shape->Shrunk;
    return area.Min.x + LeftOf(shape->Width * em, area.Size().x) +
           places[size_t(std::clamp(letters, 0, int(places.size()) - 1))] * em;
}

int Text::LetterAt(float x) const {
    // Counts places, not letters: 0 is before the first and `count` behind the last. Halfway
    // between two the earlier one wins, and an empty text gives 0.
    int nearest = 0;
    const int count = int(LetterStarts(_text).size());
    for (int letter = 1; letter <= count; ++letter)
        if (std::fabs(CaretAt(letter) - x) < std::fabs(CaretAt(nearest) - x)) nearest = letter;
    return nearest;
}

}  // namespace engine
