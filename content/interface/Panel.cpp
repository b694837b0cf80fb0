/*
 * Makes interface objects from short descriptions: a Spot says where, a look says how. Screen
 * begins a tree with a canvas, and Group puts an object with its rectangle under a panel. Row and
 * Column add a layout to such a group; Put adds a graphic, on which plates, icons, texts, bars,
 * rings and pictures build. Inside Panel the names Plate, Text, Bar and Ring are methods, so the
 * types need their namespace.
 */
#include "content/interface/Panel.h"

#include "content/interface/Icons.h"
#include "engine/platform/Display.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/text/TextTags.h"
#include "game/language/LocalizedGlyvex.h"

#include <algorithm>

namespace content {

using namespace engine;

namespace {

/// Share of the parent, 0 left or below, 1 right or above.
Vec2 ShareOf(Anchor anchor) {
    // Anchors count from the upper left in rows of three. The value 5 is column 2 of row 1, so {1,
    // 0.5}, the middle of the right edge. Rows are turned round because 1 is above.
    constexpr float Shares[] = {0, 0.5f, 1};
    return {Shares[int(anchor) % 3], Shares[2 - int(anchor) / 3]};
}

/// Arabic and Hebrew lines end together at their right. The rectangles stay, and so do numbers. Sentences see to it
/// themselves.
TextAlign Mirrored(TextAlign align, std::string_view words) {
    // These bytes begin the letters from U+0580 to U+07FF, Hebrew and Arabic among them. The later
    // bytes of a letter lie from 0x80 to 0xBF and cannot be mistaken for them. The cast matters
    // where char is signed. One such letter turns the whole text.
    const bool isLeftward =
        std::ranges::any_of(words, [](char c) { return uint8_t(c) >= 0xD6 && uint8_t(c) <= 0xDF; });  // in UTF-8
    if (!isLeftward || align == TextAlign::Center) return align;
    return align == TextAlign::Left ? TextAlign::Right : TextAlign::Left;
}

}  // namespace

RectTransform::Place Spot::ToPlace() const {
    const Vec2 anchor = ShareOf(Anchor);
    // X and Y count inward from the anchored edge, and from the middle to the right and down. At
    // the top left, 64 and 36 give the position {64, -36}; at the bottom right, 20 and 10 give
    // {-20, 10}.
    RectTransform::Place place{.AnchorMin = anchor,
                               .AnchorMax = anchor,
                               .Pivot = anchor,
                               .Position = {anchor.x == 1 ? -X : X, anchor.y == 0 ? Y : -Y},
                               .Size = {std::max(Width, 0.f), std::max(Height, 0.f)},
                               .FitsWidth = Width == Fit,
                               .FitsHeight = Height == Fit};
    // On a stretched axis the anchor no longer counts, and X or Y is the margin at both ends: 20
    // in a parent 500 wide gives a size of -40 against it, so 460.
    const auto stretch = [&](int axis, float margin) {
        place.AnchorMin[axis] = 0;
        place.AnchorMax[axis] = 1;
        place.Pivot[axis] = 0.5f;
        place.Position[axis] = 0;
        place.Size[axis] = -2 * margin;
    };
    if (Width == All) stretch(0, X);
    if (Height == All) stretch(1, Y);
    return place;
}

Panel Panel::Screen(std::string name, int order, Ref<SceneObject> parent) {
    // A static is set once, so the colour is named at the first screen and not again.
    static const bool named = (NameTextColor("yellow", Gold), true);  // what texts call yellow is this game's gold
    (void)named;
    const Ref<SceneObject> object = NewObject(std::move(name), parent);
    object->Add<RectTransform>()->SetPlace(Spot{}.ToPlace());
    object->Add<Canvas>()->Order = order;
    return Panel(object);
}

Panel Panel::Group(std::string name, const Spot& spot) const {
    const Ref<SceneObject> object = NewObject(std::move(name), _object);
    object->Add<RectTransform>()->SetPlace(spot.ToPlace());
    return Panel(object);
}

Panel Panel::Row(std::string name, const Spot& spot, const LineLayout::Settings& settings) const {
    const Panel row = Group(std::move(name), spot);
    row.Add<HorizontalLayout>()->Set(settings);
    return row;
}

Panel Panel::Column(std::string name, const Spot& spot, const LineLayout::Settings& settings) const {
    const Panel column = Group(std::move(name), spot);
    column.Add<VerticalLayout>()->Set(settings);
    return column;
}

template <class T>
Ref<T> Panel::Put(std::string name, const Spot& spot, Color color) const {
    const Ref<T> graphic = Group(std::move(name), spot).Add<T>();
    graphic->Color = color;
    return graphic;
}

Ref<content::Plate> Panel::Plate(std::string name, const Spot& spot, const PlateLook& look) const {
    const Ref<content::Plate> plate = Put<content::Plate>(std::move(name), spot, look.Color);
    plate->Lean = look.Lean;
    plate->Radius = look.Radius;
    plate->Line = look.Line;
    plate->Fade = look.Fade;
    plate->Opens = look.Opens;
    return plate;
}

Ref<content::Plate> Panel::Veil(float alpha) const {
    const Ref<content::Plate> veil = Plate("Veil", {}, PlateLook{.Color = Ink.WithAlpha(alpha), .Lean = 0});
    veil->StopsPointers = true;
    return veil;
}

Ref<Image> Panel::Icon(std::string name, const Spot& spot, std::string_view icon, Color color, float halo) const {
    const Ref<Image> image = Put<Image>(std::move(name), spot, color);
    image->Sprite = Icons::Get(icon);
    image->Halo = halo;
    image->HaloColor = Ink.WithAlpha(0.8f);
    return image;
}

Ref<Text> Panel::Text(std::string name, const Spot& spot, const Words& words, const TextStyle& style,
                      const WordsLook& look) const {
    const Ref<engine::Text> text = Put<engine::Text>(std::move(name), spot, look.Color);
    text->SetStyle(style);
    text->SetMostLines(look.Lines);
    text->Align = Mirrored(look.Align, words.Plain);
    // Goes by the wish and not by the mirrored result: a left text that Hebrew turned to the right
    // still counts as left.
    text->KeepsLeft = look.Align == TextAlign::Left;
    text->VerticalAlign = look.Height;
    text->Set(words.Plain);
    if (words.Sentence) text->Object()->Add<game::LocalizedGlyvex>()->SetSentence(words.Sentence);
    return text;
}

Ref<content::Bar> Panel::Bar(std::string name, const Spot& spot, Color color, float cloth) const {
    const Ref<content::Bar> bar = Put<content::Bar>(std::move(name), spot, color);
    bar->Cloth = cloth;
    return bar;
}

Ref<content::Ring> Panel::Ring(std::string name, const Spot& spot, float width, Color color) const {
    const Ref<content::Ring> ring = Put<content::Ring>(std::move(name), spot, color);
    ring->Width = width;
    return ring;
}

Ref<CutPicture> Panel::Picture(std::string name, const Spot& spot, std::shared_ptr<const Texture> texture) const {
    const Ref<CutPicture> picture = Put<CutPicture>(std::move(name), spot, White);
    picture->Texture = std::move(texture);
    return picture;
}

// Narrow is less than 3:2: 1280 by 1024 is 1.25 and narrow, 1920 by 1080 is 1.78 and not.
// PutLessonsPage asks once while it builds, so its places do not follow a later change of the
// window.
bool IsNarrow() { return float(Display::Size.x) < 1.5f * float(Display::Size.y); }

}  // namespace content
