/*
 * Supplies the variants from which the pickers of machines and pedestrians draw, and chooses how
 * somebody reacts to a bump. The variants are mostly hashes of state names, which the callers in
 * the headers turn back into a `Name`. Each table is built at the first call and then shared.
 */
#include "game/foundation/tables/MechAnimHashes.h"
#include "game/foundation/tables/PedestrianAnimHashes.h"

namespace game {

namespace {

std::vector<int> HashesOf(std::initializer_list<Name> states) {
    std::vector<int> hashes;
    for (const Name state : states) hashes.push_back(state.Hash());
    return hashes;
}

}  // namespace

const MechAnimHashes::Table& MechAnimHashes::Variants() const {
    static const Table variants{
        {"hit", HashesOf({"Hit1", "Hit2", "Hit3"})},
    };
    return variants;
}

const PedestrianAnimHashes::Table& PedestrianAnimHashes::Variants() const {
    // The keys must match the strings given to `Pick` in the header. "lose legs" holds plain
    // numbers instead of hashes, since `LooseLegs` returns them as a `RunMode`.
    static const Table variants{
        {"boo", HashesOf({"Boo1", "Boo2", "Boo3"})},
        {"cheer", HashesOf({"Cheer1", "Cheer2", "Cheer3"})},
        {"scared", HashesOf({"Scared1", "Scared2"})},
        {"stumble", HashesOf({"Stumble1", "Stumble2"})},
        {"lose legs", {3, 4}},
    };
    return variants;
}

Name PedestrianAnimHashes::BumpReaction(Vec3 impactDirection, Vec3 forward, bool small) {
    const Vec3 ahead = Normalised(Vec3(forward.x, 0, forward.z));
    // The cosine of the angle between the two level unit vectors: beyond ±0.5, within 60° of
    // straight ahead or behind, it is front or back, else a side.
    const float share = glm::dot(impactDirection, ahead);
    if (share > 0.5f) return small ? Bump_S_Front : Bump_H_Front;
    if (share < -0.5f) return small ? Bump_S_Back : Bump_H_Back;
    // He is thrown to the other side.
    if (glm::dot(impactDirection, glm::cross(Up, ahead)) > 0) return small ? Bump_S_Left : Bump_H_Left;
    return small ? Bump_S_Right : Bump_H_Right;
}

}  // namespace game
