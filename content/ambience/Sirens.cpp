/*
 * Keeps as many patrols on the avenues as the pursuit calls for, each a siren that drives from
 * crossing to crossing near the camera. OnFrame adds missing ones through Call, moves and fades
 * them all, and asks NextCrossing for a new goal at each arrival. Those no longer wanted drive on
 * while they fade, and are then removed from the end of the list.
 */
#include "content/ambience/Ambience.h"
#include "content/city/CityMap.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "game/population/CityAliveManager.h"

#include <algorithm>
#include <cmath>

namespace content {

using engine::Random, engine::Ref;

static constexpr float Block = CityMap::Chunk;

static Vec2 Flat(Vec3 place) { return {place.x, place.z}; }
/// The crossing next to a place.
static Vec2 CrossingAt(Vec2 place) {
    // Clamped in whole blocks before it is scaled, so the result is a crossing within the map even
    // for a place far outside.
    return glm::clamp(glm::round(place / Block), float(CityMap::FirstChunk), float(CityMap::EndChunk)) * Block;
}

Sirens::Patrol& Sirens::Call(Vec2 ears) {
    constexpr int Away = 3;  // blocks
    const auto source = engine::NewObject("siren", Object())->Add<engine::AudioSource>();
    // Sirens alternate by their number in the list: the first wails, the second yelps.
    source->Resource = engine::Resources::Load<engine::Sound>(_patrols.size() % 2 ? "sounds/traffic/yelp-loop"
                                                                                  : "sounds/traffic/siren-loop");
    source->Loop = source->Positional = true;
    source->Volume = 0;
    source->MinDistance = 30;
    source->MaxDistance = 640;
    source->Spread = 25;
    source->SetClipTime(Random::Range(0.f, 3.f));
    source->Play();
    const float angle = Random::Range(0.f, 2 * engine::Pi);
    const Vec2 from = CrossingAt(ears + Vec2(std::sin(angle), std::cos(angle)) * (Block * Away));
    source->Object()->SetPosition({from.x, 1.5f, from.y});
    // Both ends are the same crossing, so the next move arrives at once and picks a real goal. The
    // reference holds until the list grows again.
    return _patrols.emplace_back(Patrol{source, from, from});
}

/// At a crossing it goes on to the one that lies best: a street or two from the hero.
Vec2 Sirens::NextCrossing(const Patrol& patrol, Vec2 ears) {
    constexpr float Near = 115;  // metres
    constexpr Vec2 Ways[] = {{0, Block}, {Block, 0}, {0, -Block}, {-Block, 0}};
    Vec2 best = patrol.From;
    float least = INFINITY;
    for (const Vec2& way : Ways) {
        const Vec2 next = CrossingAt(patrol.To + way);
        // Measures how far a crossing is from a ring of 115 m around the ears. One 100 m away is
        // off by 15, one 180 m away by 65; up to 30 by chance keeps patrols from all taking the
        // same way.
        const float off = std::fabs(glm::distance(next, ears) - Near) + Random::Range(0.f, 30.f);
        // At the edge of the map clamping can give the crossing where it already is. Turning back
        // is left out too, and remains as the answer if no other way is found.
        if (next == patrol.To || next == patrol.From || off >= least) continue;
        least = off;
        best = next;
    }
    return best;
}

void Sirens::OnFrame() {
    constexpr float Speed = 21, Loudness = 0.55f, Comes = 2, Goes = 7;  // m/s, volume, seconds
    const Ref<engine::Camera> camera = engine::Camera::Main();
    const Ref<game::CityAliveManager> city = game::CityAliveManager::Instance();
    const Ref<game::CityAmbience> sounds = game::CityAmbience::Instance();
    if (!camera || !city || !sounds) return;
    const Vec2 ears = Flat(camera->Object()->Position());
    // A pursuit at level 0 has one patrol already, one at level 2 has three.
    const size_t wanted = city->inHeat() ? size_t(city->Pursuit.HeatLevel) + 1 : 0;
    while (_patrols.size() < wanted) Call(ears);
    const float seconds = engine::Time::Delta();
    for (size_t i = 0; i < _patrols.size(); ++i) {
        Patrol& patrol = _patrols[i];
        engine::AudioSource& source = *patrol.Source;
        const bool isWanted = i < wanted;
        patrol.Share = engine::MoveTowards(patrol.Share, isWanted, seconds / (isWanted ? Comes : Goes));
        source.Volume = Loudness * patrol.Share * sounds->AmbienceVolume();
        const Vec2 at = engine::MoveTowards(Flat(source.Object()->Position()), patrol.To, Speed * seconds);
        source.Object()->SetPosition({at.x, 1.5f, at.y});
        // NextCrossing is worked out before To is replaced, so it still sees where the patrol came
        // from and where it has arrived.
        if (at == patrol.To) patrol.From = std::exchange(patrol.To, NextCrossing(patrol, ears));
    }
    // Taken from the end alone, so the numbers of the others, which decide who is wanted, stay the
    // same.
    while (_patrols.size() > wanted && _patrols.back().Share <= 0) {
        Destroy(_patrols.back().Source->Object());
        _patrols.pop_back();
    }
}

}  // namespace content
