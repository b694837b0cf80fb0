#pragma once
#include "content/figures/clips/Acting.h"

/// What the hero does and suffers with great force. Clips for the upper body leave the legs to what lies below.
namespace content::feats {

using engine::Clip;

// ---- the beam of his eyes, on top of what he does; the beam comes after half a second ----
Clip Beam();

// ---- a car: upper body, and what the whole body adds at half weight ----
Clip HeaveCar(), HoldCar(), HurlCar(), SetCarDown();
Clip HeaveCarWeight(), CarArrives(), HurlCarWeight();

// ---- a person ----
Clip Grab(), Hold();  ///< By the collar, in the right hand.
Clip Catch();         ///< Out of the air, into both arms; ends as `Cradle`.
Clip Cradle();
Clip Squeeze();                     ///< The same arms, when they close for good.
Clip Finish();                      ///< Lasts as long as the rules wait: 1.4 s.
Clip Hug(), TakesInArms(), Slam();  ///< With somebody who stands before him: kindly twice, and cruelly.
constexpr float SlamHits = 26 * acting::f;
Clip SmashDown();  ///< Adds to flight: raises the arm, slams it down at 0.6 s, drags.

// ---- blows that he takes ----
Clip Jolt();                            ///< Light: only what it adds.
Clip Skids(), ThrownBack(), Tumbles();  ///< Heavy: on the ground, in the air, off his feet.
Clip SlamsIntoWall();

// ---- nullite ----
Clip Trapped(), BreaksFree();
constexpr float BreaksFreeAt = 18 * acting::f;

}  // namespace content::feats

/// What his blows do to others.
namespace content::victims {

enum class Reel { Back, Side, Spin, Up, Down, Folded };
engine::Clip Reels(Reel how);

}  // namespace content::victims
