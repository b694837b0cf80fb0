#pragma once
#include "engine/render/Material.h"
#include "engine/scene/Resources.h"
#include "game/Game.h"

namespace game {

/// All materials of a scene, to be made ready before it shows. `tools/materials` writes them down.
class SceneMaterialSet : public DataAsset {
public:
    std::string SceneName;   ///< Once warm, it is remembered under this name.
    std::string ScenePath;   ///< Of the list that it was read from.
    std::string BuildStamp;  ///< When that was written.
    std::vector<std::shared_ptr<Material>> Materials;
    std::vector<int> WarmPassMasks;  ///< For each material a bit for each pass that the scene draws; empty: all.

    bool WarmsPass(int index, int pass) const;
};

/// What `tools/materials` has found, for its reader.
class MaterialWarmupIndex : public DataAsset {
public:
    static constexpr const char* ResourcePath = "MaterialWarmup/Index";

    struct Entry {
        std::string SceneName, ScenePath;
        int MaterialCount = 0;
    };
    std::string BuildStamp;
    std::vector<Entry> Scenes;

    int CountFor(std::string_view sceneName) const;  ///< -1: it isn't there.
};

}  // namespace game
