#pragma once
#include "content/figures/clips/Acting.h"

/// How the hero strikes, and what he does with all his strength. Times are whole thirtieths of a second: `f`.
///
/// Each blow of a chain begins where the one before it has swung to, so that its follow-through is the next wind-up.
/// They read `Target`, `TargetUp` and `TargetAside`: the point to be hit, ahead of his middle, above his soles and to
/// the right, in leg lengths. He lunges as far as it takes, and in the last frames the fist finds it. `Target` 0:
/// nobody.
namespace content::hero {

using acting::f;

enum class Blow { Cross, Hook, BackFist, Uppercut, Hammer };
constexpr int BlowCount = 5;

struct BlowTimes {
    float Dashes;  ///< He goes for his target.
    float Hits;    ///< The fist is there.
    float Opens;   ///< The next blow may begin.
    float Length;
    float Reach;  ///< Leg lengths from his middle to that of the other one, without a lunge.
};
const BlowTimes& TimesOf(Blow blow);
engine::Clip Strike(Blow blow, bool inAir = false);

engine::Clip DrawBack();  ///< For a charged punch; loops in its last second.
engine::Clip ChargedBlow();
constexpr float ChargedHits = 8 * f, ChargedLength = 29 * f;  ///< After the pulse of the field of view, not in it.

}  // namespace content::hero
