#pragma once
#include "content/staging/Screenplay.h"

namespace content {

/// The end of the last film: the white roof, and the other end of the city. `watch` is the hand that stands still.
void Morning(staging::Screenplay& s, staging::Role& vyrn, staging::Role& mira, staging::Role& vyrny,
             staging::Thing& helmet, const engine::Ref<engine::SceneObject>& watch);

}  // namespace content
