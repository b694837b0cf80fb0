/*
 * Keeps a fixed table of named places in the city and finds one by its name. CitySpots hands out
 * the whole table and SpotCalled a single entry; neither copies, and as the table lasts as long as
 * the program, the results stay valid.
 */
#include "content/city/Spots.h"

#include "content/scenes/game/GameScene.h"
#include "engine/core/Text.h"

#include <algorithm>
#include <stdexcept>

namespace content {

namespace {

constexpr bool InAir = true;
// Entries without InAir take that member's default. The table is made at compile time, so
// HeroStart must be a constant too. Names should be unique, as a search stops at the first match.
constexpr CitySpot All[] = {
    // the main island
    {"at start", HeroStart, 0},
    {"at sundial", {75, 0.1f, -75}, 0},
    {"at avenue", {-311.2f, 0.2f, -330}, 0},
    {"at shops", {-139, 0.2f, -290}, 0},
    {"at gardens", {-1039, 0.2f, -520}, 0},
    {"at park", {-300, 0.2f, 330}, 0},
    {"opposite park", {-225, 0.2f, 290}, 0},
    {"behind shops", {-225, 0.2f, 245}, 0},
    {"at pier", {-1190, 0.2f, 0}, -90},
    {"on promenade", {-1241.5f, 0.1f, 8}, 90},
    {"at carousel", {-1358, 3.2f, 4}, 180},
    {"at graveyard", {-825, 0.2f, -880}, 0},
    {"at grave", {-825, 4.5f, -832}, 0},
    {"at heads", {-900, 25, 890}, 0},
    {"on hospital", {375, 88.1f, -375}, 0},
    {"at harbour", {600, 0.2f, -1206}, 180},
    {"at bridge", {1045, 0.2f, 0}, 90},
    {"at station", {10.6f, 0.2f, -590.9f}, 90},
    // other islands
    {"at airport", {2020, 0.2f, -85}, 0},
    {"at runway", {1780, 0.2f, -225}, 90},
    {"at laboratory", {2250, 0.2f, 165}, 0},
    {"on eye", {2200, 7.7f, 225}, 90},
    {"at statue", {0, 3.1f, -1595}, 180},
    // in the air
    {"beside bridge", {1425, 17, -70}, 0, InAir},
    {"above avenue", {-300, 150, -560}, 0, InAir},
    {"above park", {-300, 90, 300}, 0, InAir},
    {"above hospital", {375, 165, -375}, 0, InAir},
    {"before hospital", {375, 150, -407}, 0, InAir},
    {"before cabin", {381.5f, 74, -1292}, 110, InAir},
    {"before lighthouse", {1339, 38.5f, -1308.2f}, 255, InAir},
    {"before statue", {150, 62, -1480}, 221, InAir},
    {"at sea", {600, -1, -1500}, 180, InAir},
    {"in clouds", {0, 640, 0}, 0, InAir},
    {"above clouds", {0, 1960, 0}, 0, InAir},
    {"in space", {0, 2600, 0}, 0, InAir},
};

}  // namespace

std::span<const CitySpot> CitySpots() { return All; }

const CitySpot& SpotCalled(std::string_view name) {
    // Goes through the table in order and compares whole names, so capitals and blanks count: "At
    // pier" is not found.
    const auto spot = std::ranges::find_if(All, [&](const CitySpot& one) { return one.Name == name; });
    // An unknown name throws instead of yielding some other place, so callers need not test the
    // result.
    if (spot == std::end(All)) throw std::invalid_argument(engine::Concat("no spot is called ", name));
    return *spot;
}

}  // namespace content
