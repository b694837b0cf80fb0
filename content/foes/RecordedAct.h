#pragma once
#include "content/foes/Bodies.h"
#include "engine/animation/Animator.h"
#include "game/tools/recorder/RuntimeVertexVATRecorder.h"

namespace content::foes {

/// A foe without his rules who does one thing, and who writes it down: all his parts as one mesh, in his own space. See
/// it with `./play --scene Recorder`.
struct RecordedAct {
    static constexpr const char* State = "Act";

    engine::Ref<engine::Animator> Figure;
    engine::Ref<game::RuntimeVertexVATRecorder> Recorder;  ///< Ready to start; stops with the act.

    RecordedAct(const FoeBody& body, const Motion& act);
};

}  // namespace content::foes
