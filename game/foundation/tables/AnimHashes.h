#pragma once
#include "engine/core/Name.h"
#include "game/Game.h"

namespace game {

/// Parameters and states of the hero's animator, and a few that cameras and people have too.
struct AnimHashes {
    static constexpr Name Null = "Null";  ///< The empty state of every layer.

    // ---- parameters ----
    static constexpr Name X = "X", Y = "Y";  ///< Speed to the right and ahead.
    static constexpr Name Lean = "Lean", Yaw = "Yaw";
    static constexpr Name Brake = "Brake", BrakeVelocity = "BrakeVelocity";
    static constexpr Name Mode = "Mode";  ///< 0 on foot, 1 in the air; flight has its own.
    static constexpr Name Grounded = "Grounded";
    static constexpr Name Attack = "Attack";  ///< A trigger.
    /// The point that his fist looks for: ahead of him, above his soles, to the right; in leg lengths. 0 ahead: none.
    static constexpr Name Target = "Target", TargetUp = "TargetUp", TargetAside = "TargetAside";
    static constexpr Name Charge = "Charge";        ///< Of the punch that he holds back, 0..1.
    static constexpr Name State = "State";          ///< Of people: 0 stand, 1 walk, 2 run.
    static constexpr Name FastShake = "FastShake";  ///< Of the camera.

    // ---- parameters and states ----
    static constexpr Name Flight = "Flight", NulliteState = "NulliteState", GroundSmash = "GroundSmash";

    // ---- states: on foot ----
    static constexpr Name Locomotion = "Locomotion", Sprint_Stop = "Sprint_Stop", Run_Stop = "Run_Stop",
                          Turn_InPlace = "Turn_InPlace";
    static constexpr Name HeroLand = "HeroLand", CrashLand = "CrashLand", LandAdd = "LandAdd", Fall = "Fall";

    // ---- in the air ----
    static constexpr Name Hover = "Hover", LandBoost = "LandBoost", FlyStart = "FlyStart", FlightDodge = "FlightDodge";
    static constexpr Name Turn180 = "Turn180", Turn180_L = "Turn180_L", Turn180_R = "Turn180_R";
    static constexpr Name WallHit = "WallHit", PropHit = "PropHit";

    // ---- fighting, being hit ----
    static constexpr Name HeavyPunch = "HeavyPunch";  ///< The tag of blows that end a chain.
    static constexpr Name ChargePunch = "ChargePunch", ImpactFrame = "ImpactFrame", LaserStart = "LaserStart";
    static constexpr Name Hurt = "Hurt", HitFly = "HitFly", LoseControl = "LoseControl";
    static constexpr Name Push_Back_Air = "Push_Back_Air", Push_Back_Ground = "Push_Back_Ground";

    // ---- with people and vehicles: _G kindly, _E cruelly ----
    static constexpr Name Interaction = "Interaction", WalkTo = "WalkTo", HUG_NPC_G1 = "HUG_NPC_G1";
    static constexpr Name GrabAdd = "GrabAdd", CarryAdd = "CarryAdd";
    static constexpr Name Lift_NPC_Grab = "Lift_NPC_Grab", Lift_NPC_E = "Lift_NPC_E", Lift_NPC_G = "Lift_NPC_G";
    static constexpr Name Lift_NPC_E_Kill = "Lift_NPC_E_Kill", Lift_NPC_G_Kill = "Lift_NPC_G_Kill";
    static constexpr Name NPC_Smash = "NPC_Smash", SmashNPCGround = "SmashNPCGround";
    static constexpr Name CarLift = "CarLift", CarLift_End = "CarLift_End", CarLift_Impact = "CarLift_Impact";
    static constexpr Name CarUnlift = "CarUnlift";
};

/// Layers of the hero's animator.
struct AnimatorLayers {
    enum Layer : int {
        Base = 0,
        Air = 1,
        Attack = 2,
        RightArm = 3,
        BothArms = 4,
        OneShotAdditive = 8,
        Dead = 9,
    };
};

}  // namespace game
