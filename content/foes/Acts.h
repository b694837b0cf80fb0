#pragma once
// What the foes do, as tables of their joints. Frames of 1/30 s.
#include "content/foes/Puppet.h"

namespace content::foes {

namespace golem {
inline constexpr float Breath = 4 * engine::Pi;  ///< Seconds until it is the same again.
void Breathe(Puppet& p, float seconds, float weight = 1);
/// `steps` counts on and on; a foot comes down at every whole number. Two of them take him `Stride` metres.
void Walk(Puppet& p, float steps, float weight);
inline constexpr float StepFrames = 30, Stride = 3.2f;
void Turn(Puppet& p, float steps, float weight);

const Motion& Punch();
inline constexpr float PunchHits = 34;
const Motion& Slam();
inline constexpr float SlamHits = 44;
const Motion& Throw();
inline constexpr float Grabs = 16, Tears = 30, Throws = 76;
const Motion& Summon();
inline constexpr float Stones = 34;
const Motion& Flinch();
const Motion& Sags();  ///< His last stone has broken.
const Motion& Dies();
inline constexpr float Knees = 22, Falls = 78;
}  // namespace golem

namespace mutant {
inline constexpr float Breath = 20 * engine::Pi / 3;
void Hover(Puppet& p, float seconds, float weight = 1);
const Motion& Shot();
inline constexpr float Shoots = 12;
const Motion& Barrage();
const Motion& Blast();
inline constexpr float Bursts = 48;
const Motion& Punch();
inline constexpr float Lunges = 30, PunchHits = 36;
const Motion& FlinchLeft();
const Motion& FlinchRight();
const Motion& Stagger();
const Motion& Dies();
}  // namespace mutant

namespace mech {
inline constexpr float Looks = 10;  ///< Seconds until it stands as before.
void Stand(Puppet& p, float seconds, float weight = 1);
void Walk(Puppet& p, float steps, float weight);
inline constexpr float StepFrames = 15, Stride = 2.6f;
const Motion& Burst();
inline constexpr float Fires = 20, FiresTo = 62;
const Motion& Missile();
inline constexpr float Launches = 22;
const Motion& Punch();
inline constexpr float PunchHits = 26;
const Motion& FlinchLeft();
const Motion& FlinchRight();
const Motion& Bow();
const Motion& Dies();
}  // namespace mech

namespace infant {
inline constexpr float Breath = 7.5f;
void Crawl(Puppet& p, float seconds, float steps, float weight);
inline constexpr float StepFrames = 51, Stride = 28;
const Motion& Slam(bool left);  ///< Where it lands is not in the table.
inline constexpr float SlamHits = 74;
const Motion& Rage();
inline constexpr float RageHits[] = {56, 80, 104, 128}, RageEnds = 164, RageWarns = 52;
const Motion& Flinch();
const Motion& Screams();
inline constexpr float Blows = 36;
const Motion& Dies();
inline constexpr float Bursts = 78, Sinks = 92;
}  // namespace infant

}  // namespace content::foes
