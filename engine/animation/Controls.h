#pragma once
// The words in which clips of people are written: what trunk, arms and legs do at one moment. A clip is a function from
// time to controls; `Solve` makes a pose of them.
//
//     Controls c;
//     c[HipsX] = 7 + 2 * std::sin(t);          // the hips bend forward a little
//     for (int side : {0, 1}) {
//         c.Side(side)[ArmZ] = 24;             // both arms stand out
//         c.Side(side)[Planted] = 1;           // both feet stay where they stand
//     }
#include "engine/animation/BodyPose.h"

#include <initializer_list>
#include <vector>

namespace engine {

// clang-format off
/// The middle of the body. Moves are in leg lengths (right, up, ahead), turns in degrees: x bends forward, y turns to
/// the right, z tips to the left.
enum class BodyControl : uint8_t {
    MoveX, MoveY, MoveZ,                ///< Of the hips from where they are when one stands.
    HipsX, HipsY, HipsZ,
    Roll,                               ///< About the body's own long axis, after the turn of the hips.
    TrunkX, TrunkY, TrunkZ,             ///< Shared by spine, chest and upper chest.
    NeckX, NeckY, NeckZ,                ///< Shared by neck and head.
};
constexpr int BodyControlCount = int(BodyControl::NeckZ) + 1;

/// One arm and one leg. Both sides count alike: y turns and z moves away from the body. A hanging limb goes forward
/// with negative x.
enum class SideControl : uint8_t {
    ShoulderUp, ShoulderAhead,
    ArmX, ArmY, ArmZ, ArmTwist, Elbow,
    WristX, WristZ, WristTwist,
    Fingers, Index, Thumb,              ///< 0 straight, 1 a fist.

    /// The hand at a place, as far as `Reach` says, 0..1: leg lengths from the ground between the feet, or from the
    /// upper chest when `ReachFromChest` is 1.
    ReachX, ReachY, ReachZ, ReachFromChest, ElbowOut, Reach,

    ThighX, ThighY, ThighZ, Knee, FootX, Toes,

    /// The foot at a place, as far as `Planted` says, 0..1: leg lengths from where its ankle is when one stands.
    StepX, StepY, StepZ, StepPitch, StepYaw, KneeOut, Planted,
};
// clang-format on
constexpr int SideControlCount = int(SideControl::Planted) + 1;

/// All at rest: upright with hanging arms, the legs in the air.
class Controls {
public:
    class Limbs {
    public:
        float& operator[](SideControl control) { return _values[int(control)]; }
        float operator[](SideControl control) const { return _values[int(control)]; }

    private:
        std::array<float, SideControlCount> _values{};
    };
    Limbs Right, Left;

    float& operator[](BodyControl control) { return _values[int(control)]; }
    float operator[](BodyControl control) const { return _values[int(control)]; }
    Limbs& Side(int index) { return index ? Left : Right; }  ///< 0 right, 1 left.
    const Limbs& Side(int index) const { return index ? Left : Right; }

private:
    std::array<float, BodyControlCount> _values{};
};

BodyPose Solve(const Controls& controls);

/// Keeps a foot on the ground while it rolls: over its heel while `pitch` is negative, else over its toe joint, which
/// stays put. `ankle` is where the ankle would be if the foot were flat (`StepZ`).
void Plant(Controls::Limbs& side, float ankle, float pitch);

// ---- shapes over time ----

/// Once round in one unit of `phase`.
float Cosine(float phase);
float Sine(float phase);

struct TimedValue {
    float Time, Value;
};
/// A smooth way through points; it overshoots none. Before the first and after the last it stands still.
float Through(std::initializer_list<TimedValue> points, float time);

/// Key poses as a table: a column is a moment, a row says what one control does. What lies further from the hips reads
/// its row a little later; nothing else gives so much life for so little.
///
///     static const Keys punch({0,     0.17f, 0.27f, 0.38f, 0.62f}, {
///         {HipsY,             {24,    46,    -22,   -30,   12}},
///         {Keys::R, ArmX,     {-30,   26,    -103,  -107,  -40}},
///     });
class Keys {
public:
    static constexpr float Pass = 1e9f;  ///< No key here: it goes from the one before to the one after.
    enum Which { R, L, Both };

    struct Row {
        Row(BodyControl control, std::initializer_list<float> values);
        Row(Which side, SideControl control, std::initializer_list<float> values);

        Which Side = Both;
        int Control;  ///< Of the body, or of a side.
        bool OfBody;
        std::vector<float> Values;
    };

    Keys(std::initializer_list<float> times, std::initializer_list<Row> rows);

    /// `overlap` 0 moves all at once.
    Controls At(float seconds, float overlap = 1) const;

private:
    struct Track {
        Which Side;
        int Control;
        bool OfBody;
        float Lag;  ///< Seconds.
        std::vector<TimedValue> Points;
    };
    std::vector<Track> _tracks;
};

}  // namespace engine
