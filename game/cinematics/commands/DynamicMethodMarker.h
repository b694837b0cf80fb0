#pragma once
// Moments of a sequence at which the game does something, by the names in `SequenceCommands`.
//
//     DynamicSignalTrack("commands", {
//         {1.5,  DynamicMethodMarker{{{"HeadLookIK", window}}}},
//         {4,    DynamicMethodMarker{{{"TriggerLightning"}, {"SwitchLighting", storm}}}},
//     })
#include "engine/scene/Resources.h"
#include "engine/timeline/Timeline.h"
#include "game/Game.h"

namespace game {

/// One command, with what it needs: a text, which may be a number, a thing of the scene, or a data asset.
struct MethodCallData {
    explicit(false) MethodCallData(std::string name) : methodName(std::move(name)) {}
    MethodCallData(std::string name, std::string text) : methodName(std::move(name)), stringArgument(std::move(text)) {}
    MethodCallData(std::string name, Ref<Referable> object)
        : methodName(std::move(name)), exposedObjectArgument(std::move(object)) {}
    MethodCallData(std::string name, std::shared_ptr<DataAsset> asset)
        : methodName(std::move(name)), exposedAssetArgument(std::move(asset)) {}

    std::string methodName, stringArgument;
    Ref<Referable> exposedObjectArgument;
    std::shared_ptr<DataAsset> exposedAssetArgument;
};

struct DynamicMethodMarker {
    std::vector<MethodCallData> methodCalls;  ///< In this order; one that fails doesn't stop the others.
};

using DynamicSignalTrack = MarkerTrack;

}  // namespace game
