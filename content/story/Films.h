#pragma once
// The story's films by their keys. Chapters and films ask for one another by these; a script says
// `2 call sequence grave`. Each is written in a file of its own, chapterN/<Name>.cpp, which adds itself.

namespace content::films {

// clang-format off
constexpr const char
    // Chapter 1: One Minute
    *GraveKey = "grave", *LabKey = "lab", *VyrnyDeathKey = "vyrny-death", *VyrnBlasted = "vyrn-blasted",
    *IntroductionKey = "introduction", *ParkKey = "park", *SuperPunchKey = "super-punch",
    // Chapter 2: Vanilla
    *ToSpaceKey = "to-space", *BeachKey = "beach", *HeliMidKey = "heli-mid", *HeliEndKey = "heli-end",
    // Chapter 3: Up
    *SkellyStartKey = "skelly-start", *SkellyDefeatedKey = "skelly-defeated", *SkellyTalkEndKey = "skelly-talk-end",
    // Chapter 4: Too Many Teeth
    *NullemStartKey = "nullem-start",
    // Chapter 5: Wait
    *MiraStartKey = "mira-start", *MiraEndKey = "mira-end",
    // Chapter 6: Seven O'Clock
    *AlienInvStartKey = "alien-inv-start", *AlienSpaceStartKey = "alien-space-start", *AlienSpaceEndKey = "alien-space-end",
    // Chapter 7: Small
    *LabLandKey = "lab-land", *VyrnyScaredKey = "vyrny-scared", *LastPictureKey = "last-picture";
// clang-format on

}  // namespace content::films
