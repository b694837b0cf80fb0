#pragma once
// What is added to clips that don't fit a body, and how two clips differ.
#include "engine/animation/Clip.h"
#include "engine/scene/Resources.h"
#include "game/Game.h"

#include <string>
#include <vector>

namespace game {

/// Turns for the joints of a clip.
class AnimFixerData : public DataAsset {
public:
    static constexpr size_t Joints = 22;

    struct DiffrenceInfo {
        std::string Parameter;
        float Value = 0;
    };

    std::shared_ptr<const Clip> _clip;
    std::vector<Vec3> _rotation;  ///< Degrees, one for each joint. Others read `Additives`.
    std::vector<DiffrenceInfo> datas;

    AnimFixerData() = default;
    explicit AnimFixerData(std::vector<Vec3> rotation) : _rotation(std::move(rotation)) {}

    /// The list itself. One that doesn't fit the joints is dropped for one without any turn.
    std::vector<Vec3>& Additives() {
        if (_rotation.size() != Joints) _rotation.assign(Joints, Vec3(0));
        return _rotation;
    }
    void SetAdditives(std::vector<Vec3> additives) { _rotation = std::move(additives); }
    std::vector<Vec3> CloneAdditives() { return Additives(); }
};

/// How a clip differs from another one at one of its frames.
class AnimationDiffrenceData : public DataAsset {
public:
    using DiffrenceInfo = AnimFixerData::DiffrenceInfo;

    std::vector<DiffrenceInfo> datas;
    std::shared_ptr<const Clip> _clip, _clipDiffrence;
    int keyframe = 0;
};

}  // namespace game
