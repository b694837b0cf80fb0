#pragma once
#include "engine/core/Maths.h"
#include "game/foundation/assets/Holders.h"
#include "game/foundation/assets/RegistrySO.h"
#include "game/language/Sentence.h"
#include "game/session/catalogue/UnlockedInteractionPool.h"

#include <span>
#include <vector>

namespace engine {
class AudioMixer;
class Texture;
}  // namespace engine

namespace game {

class MessageBoxInstance;
class PropAttatchment;
class SkillGroupData;
class SuitData;
class ValueHolder;
class VyrnNotificationText;
class VyrnProjectile;

/// The catalogue of the game: everything that the player can choose or buy, and what many subsystems share. Content
/// fills it; the game reads it through `VyrnResource::Data()`.
class VyrnResource : public DataAsset {
public:
    static constexpr const char* Path = "tables/VyrnResource";
    static Ref<VyrnResource> Data();  ///< Loaded by the first who asks; none if content has none.

    // ---- the hero's powers ----
    std::vector<std::shared_ptr<VyrnProjectile>> Projectiles;
    std::vector<std::shared_ptr<VyrnInteractionData>> GoodInteraction, EvilInteraction;
    std::vector<std::shared_ptr<SuitData>> AllSuits;
    std::vector<std::shared_ptr<SkillGroupData>> AllSkillGroups;

    // ---- templates and materials ----
    std::shared_ptr<RegistrySO<PropAttatchment>> PedProps;  ///< What people carry.
    MaterialSelectorArray InteriorMappedMaterials;          ///< Rooms painted on windows.
    Ref<MessageBoxInstance> MessageBoxTemplate;
    Ref<SceneObject> LoaderCanvas;  ///< Lies over everything while something loads.

    // ---- tables ----
    std::shared_ptr<ValueHolder> DamageLookup;                     ///< What hits take from the hero.
    std::shared_ptr<ValueHolder> ReputationLookup, CreditsLookup;  ///< What deeds earn or cost.

    // ---- music ----
    std::shared_ptr<AudioMixer> MusicMixer;
    std::string MusicVolumeParameter = "Music";  ///< Its group.

    // ---- the city's light and fog, in metres ----
    std::shared_ptr<const Texture> Lightmap;
    Vec2 LightmapOffset{0};
    float LightmapSize = 0;
    float DepthMorningBase = 0, DepthNightBase = -200;
    Vec2 DepthFogHeight{50, 200};
    float DepthCameraHeightBlend = 250;
    float DeptInvert = 0;

    // ---- texts ----
    std::shared_ptr<Sentence> Vehicle_Speaker;
    std::vector<std::shared_ptr<Sentence>> NPCGender_Speaker;  ///< By `NPCGender`.
    MessageSelector PurchaseConfirmMessage, NotEnoughCreditsMessage;
    std::shared_ptr<VyrnNotificationText> Notifications;

    // ---- what the player has chosen; kept in his preferences ----

    using InteractionList = std::span<const std::shared_ptr<VyrnInteractionData>>;

    static std::shared_ptr<VyrnProjectile> SavedProjectiles();  ///< The nearest one there is, like the next.
    static std::shared_ptr<SuitData> SavedSuit();

    static InteractionList Interactions(bool good);
    static bool HasUnlockedInteraction(bool good);
    /// `GameConstants::RANDOM_INTERACTION`, `NO_INTERACTION`, or its number.
    static int SelectedInteraction(bool good);
    static void SetSelectedInteraction(bool good, int index);
    /// The chosen one, or any that is unlocked. None when none is.
    static std::shared_ptr<VyrnInteractionData> GetInteraction(bool good);
    static std::shared_ptr<VyrnInteractionData> GetGoodInteraction() { return GetInteraction(true); }
    static std::shared_ptr<VyrnInteractionData> GetEvilInteraction() { return GetInteraction(false); }

private:
    UnlockedInteractionPool _goodPool, _evilPool;
};

}  // namespace game
