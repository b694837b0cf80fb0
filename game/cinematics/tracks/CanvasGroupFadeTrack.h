#pragma once
#include "engine/timeline/Track.h"
#include "engine/ui/Canvas.h"
#include "game/Game.h"

#include <vector>

namespace game {

/// Shows a panel: a title, a black screen.
struct CanvasGroupFadeClip {
    Ref<CanvasGroup> canvasGroup;
    float Alpha = 1;
    bool ControlActive = true;  ///< Its object is switched off while nothing of it shows.
};

/// Rules over the panels of its clips from beginning to end: between them they are not seen. Then each is again as it
/// was.
class CanvasGroupFadeMixerBehaviour {
public:
    void Frame(const TrackFrame& frame, std::span<ClipInput<CanvasGroupFadeClip>> clips);
    void Stopped();
    void Destroyed() { Stopped(); }

private:
    struct Panel {
        Ref<CanvasGroup> Group;
        float OriginalAlpha;
        bool OriginalActive;
        float Alpha = 0;
        bool Controlled = false;
    };
    Panel& PanelOf(const Ref<CanvasGroup>& group);

    std::vector<Panel> _panels;
};

/// Rows of clips:  CanvasGroupFadeTrack("title", {{1, 4, {.canvasGroup = title}, {.EaseIn = 0.5}}})
using CanvasGroupFadeTrack = TrackOf<CanvasGroupFadeClip, CanvasGroupFadeMixerBehaviour>;

}  // namespace game
