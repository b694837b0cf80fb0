#pragma once
#include "engine/render/Material.h"
#include "engine/scene/Resources.h"
#include "game/Game.h"

namespace game {

/// What lies in the texture bundle, and which material shows it.
class TextureBundleBindings : public DataAsset {
public:
    static constexpr const char* ResourceFolder = "TAVROTextureBundle";
    static constexpr const char* ResourcePath = "TAVROTextureBundle/Bindings";

    std::string BundleFileName;  ///< Beside the program; empty: `textures.bundle`.
    std::string BuildStamp;      ///< Of the bundle that these were made for.
    bool LoadOnStartup = true;
    std::vector<std::string> Addresses;     ///< Of each texture in the bundle; its place here is its number.
    std::vector<std::string> TextureNames;  ///< What the player reads while it loads. Missing ones: the address.

    struct Binding {
        std::shared_ptr<engine::Material> Material;
        bool IsForAll = false;  ///< In place of a material: for all that have none of their own.
        std::vector<std::string> Properties;
        std::vector<int> Textures;  ///< By number, one for each property; -1: none.
    };
    std::vector<Binding> Bindings;

    std::string NameAt(int index) const;
    int TextureCount() const { return int(Addresses.size()); }
};

}  // namespace game
