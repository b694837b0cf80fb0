/*
 * Keeps one objective, bar state, bar value and visibility in statics and copies them to the
 * panels in _all. A setter first stores the value, then has ForAll run just the steps that depend
 * on it; a panel enabled later catches up through Show, which runs all of them. ShowLayout has to
 * follow ShowContent, because the left padding depends on whether the icon has just been switched
 * on.
 */
#include "game/hud/QuestInstructionHUD.h"

#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "game/foundation/helpers/CanvasGroupExtensions.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/language/LocalizedText.h"

#include <algorithm>

namespace game {

using Panel = QuestInstructionHUD;

// ---- what all of them show ----

template <class... Step>
void Panel::ForAll(Step... steps) {
    // The index and the fresh size() survive a step that makes another panel: _all could then grow
    // and move its elements, which would leave a range loop with dead iterators.
    for (size_t i = 0; i < _all.size(); ++i)
        if (const Ref<Panel> panel = _all[i]) ((panel.Raw()->*steps)(), ...);
}

void Panel::SetData(std::shared_ptr<QuestInstructionData> data) {
    _data = std::move(data);
    ForAll(&Panel::ShowContent, &Panel::ShowLayout);
}

void Panel::SetFillBar(bool enabled) { SetFillBar(enabled, _fillValue); }

void Panel::SetFillBar(bool enabled, float value) {
    _fillBarOn = enabled;
    _fillValue = Clamp01(value);
    ForAll(&Panel::ShowFillBar, &Panel::ShowLayout);
}

void Panel::SetFillValue(float value) {
    _fillValue = Clamp01(value);
    ForAll(&Panel::ShowFillValue);
}

void Panel::SetVisibleX(bool visible) {
    _visible = visible;
    ForAll(&Panel::ShowVisibility);
}

void Panel::Clear() {
    _data = nullptr;
    _fillBarOn = _visible = false;
    _fillValue = 0;
    ForAll(&Panel::Show);
}

void Panel::ResetStatics() {
    // Panels that are still alive leave the list as well, so later setters no longer reach them.
    // They read the statics again when they are enabled.
    _all.clear();
    _data = nullptr;
    _fillBarOn = _visible = false;
    _fillValue = 0;
}

// ---- its life ----

void Panel::OnCreated() { _all.push_back(this); }
void Panel::OnDestroyed() { std::erase(_all, Ref<Panel>(this)); }
void Panel::OnEnabled() { Show(); }

// ---- showing it ----

void Panel::Show() {
    ShowVisibility();
    ShowContent();
    ShowFillBar();
    ShowLayout();
}

void Panel::ShowVisibility() {
    if (const Ref<CanvasGroup> group = Object()->Get<CanvasGroup>())
        CanvasGroupExtensions::SetVisibleX(*group, _visible);
}

/// Without a sentence the words of the one before would stay.
static void Say(const Ref<LocalizedText>& text, const std::shared_ptr<Sentence>& sentence) {
    if (!text) return;
    text->SetSentence(sentence);
    text->Object()->SetActive(sentence != nullptr);
}

void Panel::ShowContent() {
    Say(Title, _data ? _data->Title : nullptr);
    Say(Content, _data ? _data->Description : nullptr);
    if (!Icon) return;
    Icon->Sprite = _data ? _data->Icon : nullptr;
    Icon->Object()->SetActive(Icon->Sprite != nullptr);
}

void Panel::ShowFillBar() {
    if (!FillBar) return;
    // A bar without a parent is switched itself.
    SceneObject* const holder = FillBar->Object()->Parent();
    (holder ? holder : FillBar->Object())->SetActive(_fillBarOn);
    ShowFillValue();
}

void Panel::ShowFillValue() {
    if (FillBar) FillBar->FillAmount = _fillValue;
}

void Panel::ShowLayout() {
    const Ref<VerticalLayout> layout = Object()->Get<VerticalLayout>();
    if (!layout) return;
    const bool hasIcon = Icon && Icon->Object()->IsSwitchedOn();
    const float sides = float(AllSidePadding);
    LineLayout::Settings settings = layout->GetSettings();
    // With AllSidePadding 8 and IconPadding 40, a visible icon makes the left padding 48 and a
    // hidden one leaves it at 8. The bar adds to the lower side in the same way.
    settings.Padding = {.Left = sides + (hasIcon ? float(IconPadding) : 0),
                        .Right = sides,
                        .Above = sides,
                        .Below = sides + (_fillBarOn ? float(FillBarPadding) : 0)};
    layout->Set(settings);
    GameUtils::RefreshAllLayouts(Object()->Get<RectTransform>());
}

}  // namespace game
