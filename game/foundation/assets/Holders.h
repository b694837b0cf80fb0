#pragma once
// The kinds of content that are named by category and id, and what names them.
#include "game/foundation/assets/AssetSelector.h"

namespace engine {
class Material;
class SceneObject;
class Sound;
}  // namespace engine

namespace game {

class MessageBoxData;
class ShakeTransformEventData;
class ShakeTransformLoopData;

class AudioHolder : public AssetHolderBase<std::shared_ptr<Sound>> {};  ///< Clips or containers.
class PrefabHolder : public AssetHolderBase<Ref<SceneObject>> {};       ///< Templates.
class MessageHolder : public AssetHolderBase<std::shared_ptr<MessageBoxData>> {};
class ShakeHolder : public AssetHolderBase<std::shared_ptr<ShakeTransformEventData>> {};     ///< Shakes that end.
class ShakeLoopHolder : public AssetHolderBase<std::shared_ptr<ShakeTransformLoopData>> {};  ///< Shakes that go on.
namespace assets {
class MaterialHolder : public AssetHolderBase<std::shared_ptr<Material>> {};  // not the materials of buildings
}  // namespace assets

class AudioSelector : public AssetSelector<AudioHolder> {
    using AssetSelector::AssetSelector;
};
class PrefabSelector : public AssetSelector<PrefabHolder> {
    using AssetSelector::AssetSelector;
};
class MaterialSelector : public AssetSelector<assets::MaterialHolder> {
    using AssetSelector::AssetSelector;
};
class MessageSelector : public AssetSelector<MessageHolder> {
    using AssetSelector::AssetSelector;
};
class ShakeSelector : public AssetSelector<ShakeHolder> {
    using AssetSelector::AssetSelector;
};
class ShakeLoopSelector : public AssetSelector<ShakeLoopHolder> {
    using AssetSelector::AssetSelector;
};

class AudioSelectorArray : public AssetSelectorArray<AudioHolder> {
    using AssetSelectorArray::AssetSelectorArray;
};
class PrefabSelectorArray : public AssetSelectorArray<PrefabHolder> {
    using AssetSelectorArray::AssetSelectorArray;
};
class MaterialSelectorArray : public AssetSelectorArray<assets::MaterialHolder> {
    using AssetSelectorArray::AssetSelectorArray;
};

}  // namespace game
