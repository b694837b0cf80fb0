#pragma once
#include "engine/core/Curve.h"
#include "engine/core/Maths.h"
#include "engine/core/Name.h"
#include "game/foundation/tables/Layers.h"
#include "game/foundation/tables/StaticRendererType.h"

#include <array>

namespace game {

/// Values that the whole game shares and that no table of content carries.
struct GameConstants {
    // ---- stored keys ----
    static constexpr const char* UNLOCKED_PREFIX = "[UNLOCKED] ";
    static constexpr const char* SKILL_PREFIX = "[SKILL] ";
    static constexpr const char* SELECTED = "[SELECTED] ";
    static constexpr const char* SELECTED_PROJECTILE = "[SELECTED] PROJECTILE";
    static constexpr const char* SELECTED_GOOD_INTERACTION = "[SELECTED] GOOD_INTERACTION";
    static constexpr const char* SELECTED_EVIL_INTERACTION = "[SELECTED] EVIL_INTERACTION";

    // Stored instead of the number of an interaction.
    static constexpr int RANDOM_INTERACTION = -1;  ///< Any that is unlocked.
    static constexpr int NO_INTERACTION = -2;      ///< None is.

    // ---- the world ----
    static constexpr float OUTOFBOUND_Y_LOW = -100;           ///< What lies below has fallen out of the world.
    static constexpr Vec3 NON_REACH_VECTOR3{0, -500, 0};      ///< Stands for "nowhere".
    static constexpr float AUTO_DESTROY_OFFSCREEN_TIME = 10;  ///< Seconds out of sight until things are cleaned up.
    static inline bool DETAILED_DESTRUCTION = true;           ///< An option; else props on falling roofs just vanish.
    /// What stands on roofs, in the order in which it goes.
    static constexpr std::array RooftopProps{StaticRendererType::RooftopAccess,
                                             StaticRendererType::RoofVent,
                                             StaticRendererType::Bench,
                                             StaticRendererType::Fence,
                                             StaticRendererType::Tree,
                                             StaticRendererType::TrashBin,
                                             StaticRendererType::GarbageBag,
                                             StaticRendererType::WaterTank,
                                             StaticRendererType::Dumpster,
                                             StaticRendererType::SkyLight,
                                             StaticRendererType::Hedge,
                                             StaticRendererType::Antenna,
                                             StaticRendererType::AnimatedBillboard,
                                             StaticRendererType::CornerAnimatedBillboard,
                                             StaticRendererType::Billboard};

    // ---- police and crime ----
    static constexpr float SWAT_CALL_TIME = 8;  ///< Seconds that a call to the police takes.
    // Violence farther from the last begins a new count of calls, a crime a new count of crimes.
    static constexpr float SWAT_CALL_RESET_DISTANCE = 250, CRIME_RESET_DISTANCE = 400;
    static constexpr std::array<float, 4> HEAT_ZONE_SIZE{0, 300, 500, 1000};  ///< Radius at each level of heat.

    // ---- numbers of templates ----
    static constexpr int BIPLANE_MISSION_NPC_INDEX = 6;
    static constexpr int BIPLANE_INDEX = 1;
    static constexpr int PLANE_INDEX = 0;

    // ---- layers and tags ----
    static constexpr int DESTROYED_PROP_LAYER = Layers::DestroyedProp;
    static constexpr int NPC_LAYER = Layers::Npc;

    static constexpr Name RAGDOLL_TAG = "Ragdoll";
    static constexpr Name BRIDGE_TAG = "Bridge";
    static constexpr Name BOAT_TAG = "Boat";
    static constexpr Name NO_WATER_SPLASH_TAG = "NoWaterSplash";
    static constexpr Name BIGSPLASH_TAG = "BigSplash";
    static constexpr Name PEDESTRIANS_TAG = "Pedestrians";
    static constexpr Name PLAYER_TAG = "Player";
    static constexpr Name WATER_TAG = "Water";
    static constexpr Name TERRAIN_TAG = "Terrain";  ///< Grass and earth.
    static constexpr Name GROUND_TAG = "Ground";    ///< Paved.
    static constexpr Name BEACH_TAG = "Beach";
    static constexpr Name BUILDING_TAG = "Building";
    static constexpr Name SPECIAL_BUILDING_TAG = "SpecialBuilding";
    static constexpr Name PROPCOLLIDER_TAG = "PropCollider";
    static constexpr Name VEHICLE_TAG = "Vehicle";

    // ---- falling on foot ----
    static constexpr float GRAVITY = 20;  ///< m/s²
    /// The vertical speed after this frame in the air, down to −500.
    static float APPLY_GRAVITY(float velocityY);
    /// The push that keeps somebody on the ground.
    static float IDLE_GRAVITY();

    // ---- curves ----
    /// Smooth through all keys; each slope is the mean of the ways to both neighbours.
    static Curve SmoothCurve(std::vector<Curve::Key> keys);
    /// 0 to 1 and back to 0.
    static const Curve SmoothUCurve;

    // ---- navigation ----
    static constexpr const char* HUMANOID_AGENT_NAME = "Humanoid";
    static int HumanoidAgentId();  ///< 0 when no kind of agent has the name.

    /// What blows the hero's cape: strength, turbulence, and the angle at which it comes from above, in degrees.
    struct WindPresets {
        static constexpr Vec3 NormalWind{10, 0.2f, 90};
        static constexpr Vec3 HoverWind{15, 0.3f, 45};
        static constexpr Vec3 FlightWind{30, 0.75f, 45};
        static constexpr Vec3 SpaceWind{2, 0.1f, 90};
    };
};

/// Colours that several screens share.
struct UiColors {
    static constexpr Color BGBlack{0, 0, 0, 0.3f};
    static constexpr Color Black07{0, 0, 0, 0.7f};
    static constexpr Color White01{1, 1, 1, 0.1f};
    static constexpr Color Red01{1, 0, 0, 0.1f};
    static constexpr Color Red015{1, 0, 0, 0.15f};
    static constexpr Color Cyan01{0, 0.3f, 1, 0.1f};
};

struct WorldFlags {
    static inline bool SPAWN_NPC_INSIDE_BUILDING = true;  ///< People may stand behind a wall that breaks.
};

}  // namespace game
