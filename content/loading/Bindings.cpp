/*
 * Offers the loader one binding that holds for everything and gives each bundled texture a
 * property and an index into the parallel lists of addresses and names.
 */
#include "content/Offered.h"
#include "content/loading/BundledTextures.h"
#include "game/foundation/loading/TextureBundleBindings.h"

namespace content {

namespace {

using game::TextureBundleBindings;

std::shared_ptr<engine::DataAsset> MakeBindings() {
    auto bindings = std::make_shared<TextureBundleBindings>();
    TextureBundleBindings::Binding& everywhere = bindings->Bindings.emplace_back();
    everywhere.IsForAll = true;
    for (const BundledTexture& texture : BundledTextures()) {
        everywhere.Properties.push_back(texture.Property);
        // Taken before the two lines below lengthen the lists, so the count is the new entry's own
        // index, 0 for the first.
        everywhere.Textures.push_back(bindings->TextureCount());
        bindings->Addresses.push_back(texture.Address);
        bindings->TextureNames.push_back(texture.Name);
    }
    constexpr int Clouds = 0;                    // in the table
    everywhere.Properties.push_back("MiscMap");  // puddles are as ragged
    // A second property on the same index, without another address.
    everywhere.Textures.push_back(Clouds);
    return bindings;
}

const Offered Added{TextureBundleBindings::ResourcePath, MakeBindings};

}  // namespace
}  // namespace content
