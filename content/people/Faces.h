#pragma once
// Faces that speak. Give the finished head of a template one, once it hangs below its figure:
//
//     AddFace(person.Face, VoiceFor(look));
#include "content/figures/Person.h"
#include "game/cinematics/face/ShapeKeyAnimatorMediator.h"
#include "game/people/PedestrianFace.h"

#include <string_view>

namespace content {

/// `voice` is one of "tables/voices/", like "old-woman", "thug" or "officer".
engine::Ref<game::PedestrianFace> AddFace(const engine::Ref<engine::SkinnedMeshRenderer>& head, std::string_view voice);

/// What lets sequences move a face; each `FaceShape` is the weight of its own number.
engine::Ref<game::ShapeKeyAnimatorMediator> AddMediator(engine::SceneObject& to,
                                                        const engine::Ref<engine::SkinnedMeshRenderer>& face);
/// For one of the people: the same, and lips that follow the lines of a sequence.
void AddActing(const Person& person);

/// The voice of somebody ordinary who looks like that.
std::string_view VoiceFor(const Look& look);

}  // namespace content
