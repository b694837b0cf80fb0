/*
 * Keeps a weight from 0 to 1 for each card and derives the card's width, colour, saturation and
 * bar position from it. Select only changes the index and tells the listeners; OnFrame then moves
 * the weights towards it, and the centre line and the question follow from the weights.
 * SelectImmediate does the same without the motion. The entries are built once in OnCreated, in
 * the order of Sides, so an index means the same card in both lists.
 */
#include "game/menus/play/PlayScreenSides.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutGroup.h"
#include "game/menus/play/PlayScreenSide.h"

#include <algorithm>

namespace game {

// A step that covers a share of the remaining way only creeps closer to its end. Landing on it
// exactly lets ApplySide rest once a card has arrived.
constexpr float Snap = 0.001f;  // of a weight or a canvas unit: nobody sees the rest of the way

static const PropertyId Saturation = "Saturation";

static float MoveInto(float from, float to, float share) {
    const float now = Lerp(from, to, share);
    return std::abs(to - now) < Snap ? to : now;
}

// ---- the cards ----

void PlayScreenSides::OnCreated() {
    _rect = Object()->Get<RectTransform>();
    _layout = Object()->Get<HorizontalLayout>();
    if (Sides.empty()) Sides = Object()->InChildren<PlayScreenSide>(true);
    // A missing card gets an entry too, or the indices of those after it would shift.
    for (size_t i = 0; i < Sides.size(); ++i) _sideEntries.push_back(MakeEntry(Sides[i], int(i)));
}

PlayScreenSides::SideEntry PlayScreenSides::MakeEntry(const Ref<PlayScreenSide>& side, int index) {
    SideEntry entry{.Side = side};
    if (!side) {
        Log::Warning(*Object(), " lacks card ", index);
        return entry;
    }
    side->Owner = this;
    entry.Layout = side->Object()->Get<LayoutElement>();
    if (!entry.Layout) Log::Warning(*side->Object(), " can't grow: it has no layout element");
    for (const SceneObject* child : side->Object()->Children())
        if (!entry.Cover) entry.Cover = child->Get<Graphic>();
    if (!entry.Cover)
        Log::Warning(*side->Object(), " has no picture");
    else if ((entry.Material = CopyMaterial(*entry.Cover, *side)))
        entry.Cover->Material = entry.Material;
    return entry;
}

// Cards show different saturations at the same time, so each needs a material of its own; setting
// the value on a shared one would change them all.
std::shared_ptr<Material> PlayScreenSides::CopyMaterial(const Graphic& cover, const PlayScreenSide& side) const {
    const bool ownWillDo = cover.Material && cover.Material->Knows(Saturation);
    const std::shared_ptr<Material> source = GrayscaleMaterial ? GrayscaleMaterial
                                             : ownWillDo       ? cover.Material
                                                               : nullptr;
    if (!source) {
        Log::Warning("the picture of ", *side.Object(), " can't lose its colours");
        return nullptr;
    }
    const std::shared_ptr<Material> copy = source->Copy();
    copy->Name = Concat(source->Name, " of ", side.Object()->Name);
    return copy;
}

void PlayScreenSides::OnDestroyed() {
    // A material that somebody else has put on the cover since is left there.
    for (const SideEntry& entry : _sideEntries)
        if (entry.Cover && entry.Cover->Material == entry.Material) entry.Cover->Material = nullptr;
    _sideEntries.clear();
}

// ---- choosing ----

int PlayScreenSides::IndexOf(const Ref<PlayScreenSide>& side) const {
    // A null side would match the entry of a missing card, hence the check of side itself.
    const auto found = std::ranges::find(_sideEntries, side, &SideEntry::Side);
    return side && found != _sideEntries.end() ? int(found - _sideEntries.begin()) : -1;
}

void PlayScreenSides::Select(int index) {
    // Any index out of range means none: Select(3) with two cards deselects.
    if (index < 0 || size_t(index) >= _sideEntries.size()) index = -1;
    // The new index is stored before the event goes out, so a listener that asks SelectedIndex
    // gets the new one. Choosing the same card again tells nobody.
    if (std::exchange(_selectedIndex, index) != index) SelectionChanged(index);
}

void PlayScreenSides::SelectImmediate(int index) {
    Select(index);
    for (size_t i = 0; i < _sideEntries.size(); ++i) {
        _sideEntries[i].Weight = int(i) == _selectedIndex ? 1 : 0;
        ApplySide(_sideEntries[i]);
    }
    PlaceCenterLine();
    UpdateChooseMode(1);
}

/// The question comes down from above once the cards are there.
void PlayScreenSides::OnEnabled() {
    // This also puts the question at its final height, so its start height has to be set
    // afterwards. The share of 0 then places it there, and OnFrame moves it on.
    SelectImmediate(DefaultSelected);
    _chooseModeY = ChooseModeSelectedY;
    UpdateChooseMode(0);
}

// ---- in motion ----

void PlayScreenSides::OnFrame() {
    // At 60 frames a second and a speed of 8 this is about 0.133, so a weight goes 0, 0.133, 0.249
    // and so on, fast at first and slower near the end.
    const float step = Speed * Time::UnscaledDelta();
    for (size_t i = 0; i < _sideEntries.size(); ++i) {
        _sideEntries[i].Weight = MoveInto(_sideEntries[i].Weight, int(i) == _selectedIndex ? 1 : 0, step);
        ApplySide(_sideEntries[i]);
    }
    PlaceCenterLine();
    UpdateChooseMode(step);
}

void PlayScreenSides::ApplySide(SideEntry& entry) {
    // Applied starts at −1, which no weight reaches, so the first call gets through. Widths or
    // colours changed while a card is at rest show only when its weight moves again.
    if (Approximately(entry.Weight, entry.Applied)) return;
    entry.Applied = entry.Weight;
    const float weight = Clamp01(entry.Weight);
    if (entry.Layout) entry.Layout->SetFlexible({WidthAt(weight), entry.Layout->GetSettings().Flexible.y});
    if (entry.Cover) entry.Cover->Color = Lerp(UnselectedColor, SelectedColor, weight);
    if (entry.Material) entry.Material->Set(Saturation, LerpUnclamped(UnselectedGrayscale, SelectedGrayscale, weight));
    const Ref<RectTransform> bar = entry.Side ? entry.Side->BottomBar : nullptr;
    if (bar) bar->SetAnchoredPosition({LerpUnclamped(UnselectedBarX, SelectedBarX, weight), bar->AnchoredPosition().y});
}

void PlayScreenSides::PlaceCenterLine() {
    if (!CenterLine || !_rect || _sideEntries.size() < 2 || !_sideEntries[0].Side || !_sideEntries[1].Side) return;
    const LineLayout::Settings layout = _layout ? _layout->GetSettings() : LineLayout::Settings{};
    const Rect area = _rect->Area();
    const float width = area.Size().x;
    // One spacing is taken off, as between two cards.
    const float available = width - layout.Padding.Left - layout.Padding.Right - layout.Spacing;
    const float first = WidthAt(_sideEntries[0].Weight), second = WidthAt(_sideEntries[1].Weight);
    if (available <= 0 || first + second <= 0) return;

    // The cards share the width by their weights' widths. From −500 to 500 with a spacing of 20
    // and no padding, 980 is left; shares of 2.5 and 1 give a split of 700 and a border at −500 +
    // 700 + 10 = 210. Reversed, it is −210.
    const float split = available * first / (first + second);
    const float border = layout.Reversed ? area.Max.x - layout.Padding.Right - split - layout.Spacing / 2
                                         : area.Min.x + layout.Padding.Left + split + layout.Spacing / 2;
    const float anchor = area.Min.x + width * CenterLine->AnchorMin().x;
    // Puts the middle of the line on the border whatever its pivot: with the anchor at 0, a pivot
    // of 0 and a width of 10, x is 205. The anchor is reckoned within this rectangle, so the line
    // has to hang in it.
    const float x = border - anchor - (0.5f - CenterLine->Pivot().x) * CenterLine->Size().x;
    const Vec2 now = CenterLine->AnchoredPosition();
    if (x != now.x) CenterLine->SetAnchoredPosition({x, now.y});
}

void PlayScreenSides::UpdateChooseMode(float step) {
    float open = 0;
    // The widest open card counts. In a change from one card to another this dips to about a half,
    // as one weight falls while the other climbs.
    for (const SideEntry& entry : _sideEntries) open = std::max(open, entry.Weight);
    _chooseModeY =
        MoveInto(_chooseModeY, LerpUnclamped(ChooseModeUnselectedY, ChooseModeSelectedY, Clamp01(open)), step);
    if (!ChooseMode) return;
    const Vec2 now = ChooseMode->AnchoredPosition();
    if (now.y != _chooseModeY) ChooseMode->SetAnchoredPosition({now.x, _chooseModeY});
}

}  // namespace game
