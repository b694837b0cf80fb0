#pragma once
// Faces that speak. Give the finished head of a template one, once it hangs below its figure:
//
//     AddFace(person.Face, VoiceFor(look));
#include "content/figures/Person.h"
#include "game/people/PedestrianFace.h"

#include <string_view>

namespace content {

/// `voice` is one of "tables/voices/", like "old-woman", "thug" or "officer".
engine::Ref<game::PedestrianFace> AddFace(const engine::Ref<engine::SkinnedMeshRenderer>& head, std::string_view voice);

/// The voice of somebody ordinary who looks like that.
std::string_view VoiceFor(const Look& look);

}  // namespace content
