/*
 * Adds up what the clips ask of each panel and writes the clamped sum to its group every frame.
 * Panels are remembered from their first clip on, so that stopping can give each its old alpha and
 * active state back.
 */
#include "game/cinematics/tracks/CanvasGroupFadeTrack.h"

#include <algorithm>

namespace game {

auto CanvasGroupFadeMixerBehaviour::PanelOf(const Ref<CanvasGroup>& group) -> Panel& {
    const auto known = std::ranges::find(_panels, group, &Panel::Group);
    if (known != _panels.end()) return *known;
    // The originals are read here, before Frame first writes to the group.
    return _panels.emplace_back(Panel{group, group->Alpha, group->Object()->IsSwitchedOn()});
}

void CanvasGroupFadeMixerBehaviour::Frame(const TrackFrame&, std::span<ClipInput<CanvasGroupFadeClip>> clips) {
    for (Panel& panel : _panels) panel.Alpha = 0, panel.Controlled = false;
    for (const ClipInput<CanvasGroupFadeClip>& input : clips) {
        if (!input.Clip.canvasGroup) continue;
        Panel& panel = PanelOf(input.Clip.canvasGroup);
        // Clips on the same panel add up: 0.5 and 0.7 make 1.2, which is clamped to 1 below.
        panel.Alpha += input.Clip.Alpha * input.Weight;
        panel.Controlled |= input.Clip.ControlActive;
    }
    for (const Panel& panel : _panels) {
        if (!panel.Group) continue;
        panel.Group->Alpha = Clamp01(panel.Alpha);
        if (panel.Controlled) panel.Group->Object()->SetActive(panel.Group->Alpha > 0);
    }
}

void CanvasGroupFadeMixerBehaviour::Stopped() {
    // Empties the list, so a second call does nothing and a new run reads the originals afresh.
    for (const Panel& panel : std::exchange(_panels, {})) {
        if (!panel.Group) continue;
        panel.Group->Alpha = panel.OriginalAlpha;
        panel.Group->Object()->SetActive(panel.OriginalActive);
    }
}

}  // namespace game
