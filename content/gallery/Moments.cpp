/*
 * Holds a table of short sound mixes and plays one of them. When the player starts, it makes one
 * audio source for each cue, in the order of the table; then in each frame it works out every
 * source's volume from its own clock and starts or stops it. Cue and source belong together by
 * their index alone, so neither list may change in length or order while it plays. The moment has
 * to be chosen before the player starts.
 */
#include "content/gallery/Moments.h"

#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

namespace content {

using engine::AudioSource, engine::Ref, engine::SoundClip;

// The table is built at the first call and stays, so the span and pointers into it remain valid.
// The values follow the order of Cue's fields: {0, "traffic/car-loop-2", 0.35f, -0.5f, 4, 0.5f, 2,
// 1.2f, 0.2f} starts at 0 s half to the left, comes in within 0.5 s, holds until 4 s and is gone
// at 6 s, at a pitch of 1.2 and by then at a fifth of its loudness. A new field belongs at the end
// of Cue, or these lines shift.
std::span<const Moment> Moments() {
    // clang-format off
    static const Moment moments[] = {
        {"flight", 19, {
            {0, "music/city-day", 0.35f, 0, 19, 0.5f, 1.5f}, {0, "air/street-day", 1, 0, 9, 0.3f, 5},
            {0, "air/murmur", 1, 0.2f, 5, 0.3f, 3}, {0, "traffic/car-loop-2", 0.35f, -0.5f, 4, 0.5f, 2, 1.2f, 0.2f},
            {0.5f, "hero/step-stone-1"}, {0.95f, "hero/step-stone-2"}, {1.4f, "hero/step-stone-3"},
            {1.85f, "hero/step-stone-4"}, {2.2f, "hero/cape-up-1"}, {2.5f, "hero/take-off", 0.8f},
            {2.6f, "hero/wind", 0.5f, 0, 16.6f, 1, 0.2f, 1, 2}, {2.8f, "hero/cape-loop", 0.7f, 0, 16.6f, 0.5f, 0.2f},
            {5, "air/high", 1, 0, 16, 3, 2}, {6.4f, "speech/hero/quest-3"}, {8, "hero/turbo-start", 0.7f},
            {8.3f, "hero/sonic-boom", 0.75f}, {8.5f, "hero/turbo-loop", 0.7f, 0, 15, 0.6f, 1},
            {10.5f, "traffic/siren-loop", 0.14f, -0.7f, 16, 1, 2},
            {12, "traffic/helicopter-loop", 0.5f, -0.8f, 14.5f, 1, 1.2f}, {16.5f, "hero/land-hero", 0.8f},
            {16.6f, "hero/cape-down-2"}, {17.2f, "speech/young-man/praise-1", 0.7f, 0.5f}}},
        {"street", 16, {
            {0, "music/city-day", 0.3f, 0, 16, 0.5f, 1}, {0, "air/street-day", 1, 0, 16},
            {0, "air/murmur", 1, 0.3f, 16}, {0, "air/park-day", 1, 0, 16},
            {0, "traffic/car-loop-1", 0.15f, -0.8f, 5, 0.5f, 2, 1.3f, 2.5f},
            {4, "traffic/truck-loop", 0.12f, 0.8f, 11, 0.5f, 2, 1.1f, 3},
            {9, "traffic/bike-loop", 0.12f, -0.7f, 14, 0.5f, 2, 1.5f, 3}, {0.4f, "hero/step-stone-1"},
            {0.95f, "hero/step-stone-2"}, {1.5f, "hero/step-stone-3"}, {2.05f, "hero/step-stone-4"},
            {2.6f, "hero/step-stone-5"}, {3.15f, "hero/step-stone-6"}, {3.3f, "people/grunt-man-2", 0.5f, 0.4f},
            {3.6f, "speech/young-man/bold-1", 0.9f, 0.4f}, {6, "traffic/horn-1", 0.3f, 0.6f, 6.5f, 0.02f, 0.06f},
            {6.9f, "traffic/horn-1", 0.3f, 0.6f, 7.7f, 0.02f, 0.06f}, {8, "speech/heavy-man/drive-1", 0.8f, -0.3f},
            {11.5f, "speech/old-woman/bold-1", 1, 0.1f}, {15, "menu/click"}}},
        {"chase", 22, {
            {0, "music/pursuit-1", 0.5f, 0, 22, 0.5f, 1}, {0, "music/pursuit-2", 0.5f, 0, 22, 5, 1},
            {9.9f, "music/pursuit-3", 0.5f, 0, 22, 1.5f, 1}, {0, "air/street-day", 1, 0, 22},
            {0.3f, "menu/heat", 0.6f}, {1, "traffic/siren-loop", 0.35f, -0.5f, 13, 0.5f, 1},
            {4, "traffic/yelp-loop", 0.25f, 0.6f, 12, 0.5f, 1}, {3, "hero/woosh-1"},
            {3.15f, "hero/punch-1", 0.4f, 0.1f}, {3.7f, "hero/woosh-2"}, {3.85f, "hero/punch-3", 0.4f, -0.1f},
            {3.95f, "people/grunt-man-1", 0.6f}, {4.8f, "speech/thug/struggle-1", 0.9f, -0.2f},
            {7, "hero/charge-start", 0.4f}, {7.4f, "hero/charge-loop", 0.6f, 0, 9, 0.3f, 0.1f},
            {8.6f, "hero/charge-full", 0.4f}, {9.1f, "hero/punch-charged-1", 0.45f},
            {9.4f, "traffic/crash-hard-1", 0.7f, 0.3f}, {10.5f, "weapons/gunshot-1", 0.5f, -0.6f},
            {10.7f, "weapons/gunshot-2", 0.5f, -0.6f}, {10.95f, "weapons/gunshot-3", 0.5f, -0.5f},
            {11.1f, "foe/ricochet-1", 0.8f, 0.3f}, {11.5f, "traffic/helicopter-loop", 0.6f, 0.3f, 20, 3, 2},
            {12.5f, "beam/heat-start"}, {12.6f, "beam/heat-loop", 1, 0, 15.6f, 0.1f, 0.08f},
            {15.6f, "beam/heat-stop"}, {15.5f, "destruction/explosion-3", 0.9f, 0.2f},
            {16.2f, "destruction/glass-3", 0.4f, -0.4f}, {18.5f, "speech/officer/curse-1", 1, -0.3f}}},
        {"collapse", 15, {
            {0, "air/street-day", 1, 0, 15}, {0, "air/murmur", 1, 0, 2, 0.3f, 1},
            {0.6f, "destruction/wall-1", 0.9f, 0.1f}, {1.5f, "destruction/collapse-start"},
            {2.4f, "people/crowd-scream-1", 0.5f, -0.4f}, {3.6f, "speech/woman/panic-1", 1, 0.4f},
            {5.6f, "destruction/collapse-loop", 1, 0, 11.5f, 1, 1.6f}, {7.5f, "people/scream-woman-1", 0.45f, -0.6f},
            {10.6f, "destruction/collapse-end", 0.9f}, {11.6f, "destruction/debris-1", 0.5f, 0.5f},
            {13, "speech/young-woman/panic-1", 0.9f, -0.3f}}},
        {"voices", 42, {
            {0, "speech/hero/quest-1"}, {2.6f, "speech/hero/retort-1"}, {5, "speech/young-man/bold-1"},
            {7.3f, "speech/clerk/timid-1"}, {10.3f, "speech/heavy-man/drive-1"}, {13.5f, "speech/old-man/curse-1"},
            {17, "speech/woman/praise-1"}, {20.8f, "speech/woman/panic-1"}, {23, "speech/young-woman/panic-1"},
            {25.5f, "speech/old-woman/bold-1"}, {29, "speech/boy/praise-1"}, {31.5f, "speech/thug/struggle-1"},
            {34.5f, "speech/officer/curse-1"}, {37.5f, "speech/young-man/praise-1"}}},
    };
    // clang-format on
    return moments;
}

/// It lasts as long and claims the same place, but makes no sound.
static std::shared_ptr<SoundClip> WithoutSound(const SoundClip& clip) {
    // Frequency, channels and length are taken over, which is what makes the silent clip last as
    // long as the real one.
    engine::Samples samples{.Frequency = clip.Frequency(), .Channels = clip.Channels(), .Frames = clip.SampleCount()};
    // One value for each channel of each frame. The empty parentheses at the end set them all to
    // zero; without them the memory would hold noise.
    samples.Values = std::shared_ptr<const int16_t[]>(new int16_t[samples.Frames * size_t(samples.Channels)]());
    const auto silent = std::make_shared<SoundClip>(clip.Name, samples);
    silent->Group = clip.Group;
    return silent;
}

// Sets up everything that stays the same for a cue; volume, start and stop are left to OnFrame.
void MomentPlayer::OnStarted() {
    constexpr float Distance = 3, Widest = 60;  // metres, degrees
    for (const Cue& cue : What->Cues) {
        const Ref<engine::SceneObject> object = engine::NewObject(cue.Sound, Object());
        // Side turns the source around the listener at a fixed distance: -1 is 60 degrees to the
        // left, and 0.5 is 30 degrees to the right, about 1.5 m aside and 2.6 m ahead.
        object->SetLocalPosition(engine::AngleAxis(cue.Side * Widest, engine::Up) * engine::Forward * Distance);
        const Ref<AudioSource> source = object->Add<AudioSource>();
        const auto clip = engine::Resources::Load<SoundClip>(std::string("sounds/") + cue.Sound);
        // The source is added at the end of the loop, so here the size of the list is the index of
        // the current cue. With Missing at -1 no cue matches and all of them sound.
        source->Resource = int(_sources.size()) == Missing ? WithoutSound(*clip) : clip;
        source->Positional = cue.Side != 0;
        // The sources stand exactly at this distance, so for a listener at the player's own place
        // nothing is taken off the volume of the cue.
        source->MinDistance = Distance;
        source->Pitch = cue.Pitch;
        // An end time is what marks a loop; a cue without one plays through once.
        source->Loop = cue.Until > 0;
        _sources.push_back(source);
    }
}

void MomentPlayer::OnFrame() {
    // Takes the time at which this frame begins and moves the clock on in one step. The clock
    // starts at 0, so cues at 0 come in the first frame.
    const float before = std::exchange(_time, _time + engine::Time::Delta());
    for (size_t i = 0; i < _sources.size(); ++i) {
        const Cue& cue = What->Cues[i];
        AudioSource& source = *_sources[i];
        // The end of a loop is Until plus the fade, so left reaches 0 only when the sound has died
        // away.
        const float since = before - cue.At, left = cue.Until + cue.FadeOut - before;
        // How far a loop has got between its start and the end of its fade. A sound that plays
        // once stays at 0, so Grows does nothing to it.
        const float share = source.Loop ? since / (cue.Until + cue.FadeOut - cue.At) : 0;
        // The smaller of the two ramps wins, held between 0 and 1. For the car loop above at 5 s,
        // that is 5 / 0.5 against 1 / 2, so 0.5. FadeIn and FadeOut of a loop must be greater than
        // 0, since both are divisors.
        const float fade = source.Loop ? std::clamp(std::min(since / cue.FadeIn, left / cue.FadeOut), 0.f, 1.f) : 1;
        // For the same loop at 5 s the share is 5/6, so the last factor is 1 - 0.8 * 5/6, about
        // 0.33, and the volume 0.35 * 0.5 * 0.33, about 0.06. It is set before Play, so a loop
        // starts at the quiet end of its fade.
        source.Volume = cue.Volume * fade * (1 + (cue.Grows - 1) * std::clamp(share, 0.f, 1.f));
        if (since >= 0 && since < engine::Time::Delta()) source.Play();
        if (source.Loop && left <= 0) source.Stop();
    }
}

}  // namespace content
