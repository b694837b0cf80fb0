// Where races lead. Avenues run along x and z at multiples of 150 m and are 24 m wide; a gate needs 15. The first place
// of each way is where he waits. `5 call race canyon 1` flies one, `1 call race survey` names houses that stand in a
// way.
#include "content/races/Courses.h"

#include <cmath>

namespace content {

using namespace engine;

namespace {

// Also the height at which Fronts and Fall join the avenues in some of their levels.
constexpr float Lamps = 10;        // metres above a street
constexpr float Sea = 5.5f;        // of a gate that stands on the water
constexpr float BelowRoad = 6.2f;  // between the road of the great bridge and the water

// clang-format off

/// Along the avenues, no higher than their lamps.
std::vector<RaceLevel> Canyon() {
    // Each level gives the seconds flown and then the way. Every place has x or z at a multiple of
    // 150, so the line never leaves the middle of an avenue. Corners are written exactly on the
    // crossing, such as {0, Lamps, 300}; Poses() moves them to where one really turns, so they
    // must not be shifted here by hand.
    return {
        {16, {{0, Lamps, -135}, {0, Lamps, -40}, {0, Lamps, 75}, {0, Lamps, 225}, {0, Lamps, 300}, {75, Lamps, 300},
              {225, Lamps, 300}, {300, Lamps, 300}, {300, Lamps, 225}, {300, Lamps, 75}, {300, Lamps, 0},
              {225, Lamps, 0}, {90, Lamps, 0}}},
        {25.2, {{0, Lamps, -135}, {0, Lamps, -40}, {0, Lamps, 75}, {0, Lamps, 150}, {75, Lamps, 150}, {150, Lamps, 150},
              {150, Lamps, 225}, {150, Lamps, 300}, {225, Lamps, 300}, {300, Lamps, 300}, {300, Lamps, 375},
              {300, Lamps, 450}, {375, Lamps, 450}, {450, Lamps, 450}, {450, Lamps, 375}, {450, Lamps, 225},
              {450, Lamps, 150}, {375, Lamps, 150}, {300, Lamps, 150}, {300, Lamps, 75}, {300, Lamps, 0},
              {150, Lamps, 0}}},
        {25.9, {{0, Lamps, -15}, {0, Lamps, -90}, {0, Lamps, -225}, {0, Lamps, -300}, {-75, Lamps, -300},
              {-150, Lamps, -300}, {-150, Lamps, -225}, {-150, Lamps, -150}, {-225, Lamps, -150}, {-300, Lamps, -150},
              {-300, Lamps, -75}, {-300, Lamps, 0}, {-375, Lamps, 0}, {-450, Lamps, 0}, {-450, Lamps, 75},
              {-450, Lamps, 150}, {-375, Lamps, 150}, {-225, Lamps, 150}, {-150, Lamps, 150}, {-150, Lamps, 75},
              {-150, Lamps, 0}, {-75, Lamps, 0}, {75, Lamps, 0}}},
        {47.1, {{0, Lamps, -135}, {0, Lamps, 0}, {0, Lamps, 225}, {0, Lamps, 450}, {150, Lamps, 450}, {300, Lamps, 450},
              {450, Lamps, 450}, {450, Lamps, 300}, {450, Lamps, 150}, {450, Lamps, 0}, {450, Lamps, -150},
              {300, Lamps, -150}, {300, Lamps, -300}, {150, Lamps, -300}, {0, Lamps, -300}, {-150, Lamps, -300},
              {-150, Lamps, -150}, {-300, Lamps, -150}, {-300, Lamps, 0}, {-300, Lamps, 150}, {-150, Lamps, 150},
              {-150, Lamps, 0}, {-75, Lamps, 0}, {75, Lamps, 0}}},
    };
}

/// Like thread: through the eyes of both needles, round them, over them.
std::vector<RaceLevel> Needles() {
    // The places x = 1312 and x = 1538 return at different heights: about 40 m on the way out,
    // BelowRoad on the way back, and 160 m in the last level. The second level weaves instead,
    // from z = 48 to -48 and back, and crosses z = 0 below the road. Bends in height are moved
    // inward too: the gate written at 160 over x = 1538 ends up at about 152, so leave room below
    // a summit.
    return {
        {22.2, {{760, 12, 0}, {860, 12, 0}, {1000, 20, 0}, {1110, 38, 0}, {1220, 42, 0}, {1312, 40, 0}, {1425, 44, 0},
              {1538, 40, 0}, {1650, 44, 0}, {1735, 34, -50}, {1690, 16, -105}, {1605, BelowRoad, -35},
              {1538, BelowRoad, 0}, {1425, BelowRoad, 0}, {1312, BelowRoad, 0}, {1240, 10, 26}, {1190, 40, 80}}},
        {18.2, {{1235, 9, -110}, {1255, BelowRoad, -35}, {1312, 8, 48}, {1370, BelowRoad, 0}, {1425, 8, -48},
              {1480, BelowRoad, 0}, {1538, 8, 48}, {1595, BelowRoad, 0}, {1650, 16, -70}, {1600, 40, -125},
              {1500, 20, -110}, {1425, 8, -48}, {1370, BelowRoad, 0}, {1312, 8, 48}, {1235, 14, 90}, {1190, 50, 160}}},
        {30.5, {{760, 12, 0}, {860, 12, 0}, {1000, 20, 0}, {1110, 38, 0}, {1220, 42, 0}, {1312, 40, 0}, {1425, 92, 0},
              {1538, 160, 0}, {1640, 80, 0}, {1720, 34, -50}, {1690, 16, -105}, {1605, BelowRoad, -35},
              {1538, BelowRoad, 0}, {1425, BelowRoad, 0}, {1312, BelowRoad, 0}, {1240, 10, 26}, {1190, 40, 80},
              {1210, 90, 160}, {1290, 130, 150}, {1330, 150, 60}, {1312, 160, 0}, {1290, 110, -60}}},
    };
}

/// Down the avenue into the setting sun: round the wheel at the end of the pier, and over it.
std::vector<RaceLevel> Wheel() {
    // The loop goes round x = -1380, with its sides at z = -76 and 76, and the second level
    // crosses above that point at 112. Some places stand twice in one way, such as {-1245, 14, 0}.
    // That is intended: each pass is a gate of its own, turned to the direction flown that time.
    return {
        {16.9, {{-760, 12, 0}, {-850, 12, 0}, {-1000, 12, 0}, {-1150, 12, 0}, {-1245, 14, 0}, {-1320, 26, -42},
              {-1380, 45, -76}, {-1445, 50, -30}, {-1445, 50, 30}, {-1380, 45, 76}, {-1320, 26, 42}, {-1245, 14, 0},
              {-1150, 12, 0}, {-1000, 12, 0}}},
        {20.2, {{-760, 12, 0}, {-850, 12, 0}, {-1000, 12, 0}, {-1150, 14, 0}, {-1250, 34, 0}, {-1335, 95, 0},
              {-1380, 112, 0}, {-1430, 80, 0}, {-1500, Sea, 0}, {-1560, Sea, 50}, {-1520, 12, 110}, {-1440, 30, 90},
              {-1380, 45, 76}, {-1310, 30, 40}, {-1245, 14, 0}, {-1150, 12, 0}, {-1000, 12, 0}}},
        {32.3, {{-1165, 12, 0}, {-1245, 12, 0}, {-1320, 26, -42}, {-1380, 45, -76}, {-1445, 50, -30}, {-1445, 50, 30},
              {-1380, 45, 76}, {-1300, 20, 120}, {-1290, Sea, 240}, {-1290, Sea, 420}, {-1270, Sea, 600},
              {-1200, 12, 740}, {-1080, 40, 830}, {-960, 75, 860}, {-840, 60, 820}, {-750, 30, 750}, {-750, 14, 640},
              {-750, 14, 450}, {-750, 14, 300}, {-750, 14, 150}}},
    };
}

/// Up a front, over the roof, and down into the yard behind.
std::vector<RaceLevel> Fronts() {
    // The third level begins with the same ten places as the first and then adds a second climb,
    // along z = 300 up to 165. When a building on the first climb changes, both levels need the
    // new heights.
    return {
        {14.7, {{41, 14, -125}, {41, 14, -55}, {41, 46, -14}, {41, 118, 28}, {14, 104, 66}, {0, 46, 94}, {0, 14, 155},
              {0, 14, 225}, {0, 14, 300}, {75, 14, 300}, {225, 14, 300}, {300, 14, 300}, {300, 14, 225},
              {300, 14, 75}}},
        {19.6, {{0, Lamps, -135}, {0, Lamps, -40}, {0, 54, 14}, {0, 150, 62}, {-55, 172, 75}, {-112, 100, 75},
              {-148, 24, 90}, {-150, 14, 170}, {-150, 14, 300}, {-75, 14, 300}, {0, 14, 300}, {0, 14, 375},
              {0, 14, 450}, {75, 14, 450}, {225, 14, 450}}},
        {23.4, {{41, 14, -125}, {41, 14, -55}, {41, 46, -14}, {41, 118, 28}, {14, 104, 66}, {0, 46, 94}, {0, 14, 155},
              {0, 14, 225}, {0, 14, 300}, {75, 14, 300}, {190, 20, 300}, {250, 100, 300}, {288, 165, 305},
              {300, 165, 345}, {300, 90, 385}, {300, 18, 430}, {300, 14, 520}, {300, 14, 600}, {225, 16, 600},
              {75, 16, 600}}},
    };
}

/// Straight on, whatever stands there.
std::vector<RaceLevel> Walls() {
    // Here z = -75 and 75 lie midway between avenues, so the way leads across the blocks and not
    // along the streets. The height stays the same within a level, 30 and then 40, which leaves
    // all the steering to the turns.
    return {
        {18.7, {{40, 30, -75}, {8, 30, -75}, {-75, 30, -75}, {-150, 30, -75}, {-225, 30, -75}, {-300, 30, -75},
              {-375, 30, -75}, {-450, 30, -75}, {-540, 30, -40}, {-545, 30, 30}, {-495, 30, 75}, {-450, 30, 75}, {-375, 30, 75},
              {-300, 30, 75}, {-225, 30, 75}, {-150, 30, 75}, {-75, 30, 75}, {0, 30, 75}, {75, 30, 75}}},
        {19.1, {{75, 40, -125}, {75, 40, -40}, {75, 40, 75}, {75, 40, 150}, {75, 40, 225}, {75, 40, 300}, {0, 40, 300},
              {0, 40, 225}, {-75, 40, 225}, {-150, 40, 225}, {-225, 40, 225}, {-300, 40, 225}, {-300, 40, 150},
              {-300, 40, 75}, {-225, 40, 75}, {-150, 40, 75}, {-75, 40, 75}, {0, 40, 75}, {75, 40, 75}}},
    };
}

/// So low over the sea that it sprays.
std::vector<RaceLevel> Coast() {
    // Nearly all gates stand at Sea; the first two levels rise for their far turns, to 22 and 16
    // at most. The second and third levels also pass below the bridge at x = 1425, midway between
    // the 1312 and 1538 of Needles, and use BelowRoad there.
    return {
        {24.3, {{880, Sea, -1330}, {780, Sea, -1330}, {640, Sea, -1330}, {500, Sea, -1330}, {340, Sea, -1320},
              {210, Sea, -1340}, {130, Sea, -1460}, {110, 10, -1600}, {60, 22, -1730}, {-60, 22, -1730},
              {-110, 10, -1600}, {-130, Sea, -1460}, {-210, Sea, -1340}, {-400, Sea, -1300}}},
        {31.8, {{560, Sea, -1345}, {680, Sea, -1345}, {820, Sea, -1345}, {1000, Sea, -1330}, {1180, Sea, -1380},
              {1325, 16, -1390}, {1400, 12, -1310}, {1380, Sea, -1180}, {1330, Sea, -1000}, {1320, Sea, -800},
              {1330, Sea, -600}, {1340, Sea, -400}, {1425, BelowRoad, -120}, {1425, BelowRoad, 0}, {1400, Sea, 140}}},
        {48.6, {{1330, Sea, -1000}, {1330, Sea, -860}, {1320, Sea, -640}, {1340, Sea, -400}, {1425, BelowRoad, -120},
              {1425, BelowRoad, 0}, {1400, Sea, 150}, {1330, Sea, 340}, {1320, Sea, 560}, {1330, Sea, 800},
              {1300, Sea, 1050}, {1220, Sea, 1230}, {1000, Sea, 1310}, {760, Sea, 1310}, {500, Sea, 1310},
              {240, Sea, 1310}, {0, Sea, 1310}}},
    };
}

/// From the clouds into the streets.
std::vector<RaceLevel> Fall() {
    // The first level drops from 820 to 18 over 640 m of ground, steeper than 45 degrees, and then
    // levels out along z = 0. The gates tilt with the fall, since their direction is taken from
    // the places in all three dimensions.
    return {
        {19.4, {{75, 820, -700}, {75, 760, -640}, {75, 600, -540}, {75, 430, -430}, {75, 280, -320}, {75, 150, -220},
              {75, 60, -140}, {75, 18, -60}, {75, 16, 0}, {150, 14, 0}, {300, 14, 0}, {450, 14, 0}}},
        {26, {{-420, 1000, 760}, {-420, 940, 700}, {-420, 760, 590}, {-340, 590, 490}, {-200, 430, 440},
              {-90, 290, 400}, {-20, 170, 350}, {0, 70, 290}, {0, Lamps, 225}, {0, Lamps, 75}, {0, Lamps, -75},
              {0, Lamps, -150}, {75, Lamps, -150}, {225, Lamps, -150}}},
    };
}

// clang-format on

}  // namespace

std::span<const RaceCourse> RaceCourses() {
    // Built at the first call and kept until the program ends. The span that is returned only
    // points into this list, so the list has to be static: a local one would be gone before the
    // caller could read it.
    static const std::vector<RaceCourse> all{
        {"canyon", {84, 9, -22}, 0, Canyon()},   {"needles", {1050, 9, 0}, 90, Needles()},
        {"wheel", {-1222, 5, -16}, 90, Wheel()}, {"fronts", {128, 4.6f, -24}, 0, Fronts()},
        {"walls", {-28, 9, -150}, 90, Walls()},  {"coast", {300, 5, -1222}, 0, Coast()},
        {"fall", {41, 126, -329}, 0, Fall()},
    };
    return all;
}

// The level must exist, as the index is not checked. The factor falls evenly from the first level
// to the last. With the four levels of Canyon it is 2, 1.78, 1.57 and 1.35, which makes 35, 45, 45
// and 65 seconds.
int RaceCourse::TimeLimit(size_t level) const {
    constexpr float First = 2, Last = 1.35f;  // times what the pilot takes
    // A race with a single level counts as its first and gets the generous factor; without this
    // case the division would be by zero.
    const float share = Levels.size() > 1 ? float(level) / float(Levels.size() - 1) : 0;
    // Rounds up to full steps of five seconds, never down: 16 seconds flown, times 2, are 32 and
    // become 35.
    return 5 * int(std::ceil(Levels[level].Flown * Lerp(First, Last, share) / 5));
}

// Gives one pose for each place, in the same order, so an index means the same in both lists.
// Directions come from the places as written, not from the moved ones, so a shift never carries on
// to the next gate. The way needs at least two places, and neighbours must differ, or a direction
// is missing. It must not turn straight back either: the two directions would cancel out, leaving
// nothing to look along.
std::vector<Pose> RaceLevel::Poses() const {
    constexpr float Inward = 7;  // metres, for each side of a right angle
    std::vector<Pose> poses;
    for (size_t i = 0; i < Way.size(); ++i) {
        // The first place has no way in and the last no way out. The zero vector drops out of the
        // sum below, so these two simply face along the one leg they have.
        const Vec3 in = i ? Normalised(Way[i] - Way[i - 1]) : Vec3(0);
        const Vec3 out = i + 1 < Way.size() ? Normalised(Way[i + 1] - Way[i]) : Vec3(0);
        const bool bends = i && i + 1 < Way.size();
        // On a straight line both directions are equal and nothing moves; the sharper the bend,
        // the larger the shift. At the corner {0, 10, 300} of Canyon, in is +z and out is +x: the
        // gate goes 7 m along x and 7 m back along z, to {7, 10, 293}, and looks diagonally
        // between the two streets. Start and goal stay exactly where they are written.
        poses.push_back({Way[i] + (bends ? (out - in) * Inward : Vec3(0)), LookRotation(in + out)});
    }
    return poses;
}

}  // namespace content
