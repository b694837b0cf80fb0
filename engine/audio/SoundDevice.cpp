/*
 * Drives OpenAL with a fixed set of sources that are made at opening and used again and again.
 * Take copies samples into a buffer, Begin puts it on a free source, Change and End adjust that
 * source, and Render lets all of this take effect together. Opened silently, the device mixes into
 * memory within Render, by exactly the time it is given. The mutex covers opening, closing and the
 * buffers, which other threads may touch; the voices have no lock and must be used from one
 * thread.
 */
#include "engine/audio/SoundDevice.h"

#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioOutput.h"
#include "engine/audio/SoundClip.h"
#include "engine/core/Log.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx.h>
#include <sndfile.h>

#include <array>
#include <atomic>
#include <cmath>
#include <cstring>
#include <mutex>
#include <utility>
#include <vector>

namespace engine {

namespace {

constexpr float FadeOut = 0.06f;       // seconds; the library mixes ahead by less
constexpr float Nearness = 1.5f;       // metres within which a sound is all around
constexpr float Breadth = 0.7f;        // of its distance, at least: nothing is heard by one ear alone
constexpr float AllAround = 5;         // metres on the map within which a wide one loses its direction
constexpr float FlatMonoGain = 1.19f;  // undoes what the library takes off in the middle

struct Voice {
    ALuint Source = 0;
    std::shared_ptr<SoundUpload> Sound;  // none: the voice is free
    VoiceSettings Settings;
    bool IsEnding = false;
    float Left = 0;  // seconds until an ending one is free
};

ALCdevice* Opened = nullptr;
ALCcontext* Context = nullptr;
// Only counts up, so the number of an upload from an earlier opening never fits again.
std::atomic<int> Openings = 0;
std::atomic<bool> IsUsable = false;
std::mutex Use;  // held while the device is opened or closed, and while it gets samples

Echoes Room;
bool IsRoomNarrow = false;            // all echoes come from ahead
ALuint RoomEffect = 0, RoomSlot = 0;  // none until there are walls

std::array<Voice, 2 * SoundDevice::MaxVoices> AllVoices;  // some still fade out when others begin
std::vector<ALuint> Beginning;

bool Exact = false;
double Owed = 0;  // the part of a sample that is still to be mixed
std::vector<float> Mixed;
SNDFILE* Recording = nullptr;

}  // namespace

struct SoundUpload {
    ALuint Buffer = 0;
    int Frequency = 1;
    int Channels = 1;
    int MadeIn = 0;  // the library frees it together with the device

    ~SoundUpload() {
        const std::lock_guard lock(Use);
        // Another opening may give the same buffer name to other samples, so a name is deleted
        // only in the opening it came from.
        if (MadeIn == SoundDevice::Opening()) alDeleteBuffers(1, &Buffer);
    }
};

// ---- opening ----

/// The library's own choice is audibly rough where engines and music change their speed.
static ALint BestResampler() {
    // Takes the first resampler whose name contains these words; a library without one falls back
    // to its default.
    for (ALint i = 0; i < alGetInteger(AL_NUM_RESAMPLERS_SOFT); ++i)
        if (std::strstr(alGetStringiSOFT(AL_RESAMPLER_NAME_SOFT, i), "11th order Sinc")) return i;
    return alGetInteger(AL_DEFAULT_RESAMPLER_SOFT);
}

static bool Prepare(const ALCint* attributes) {
    Context = alcCreateContext(Opened, attributes);
    if (!Context) {
        alcCloseDevice(std::exchange(Opened, nullptr));
        return false;
    }
    alcMakeContextCurrent(Context);
    alDistanceModel(AL_NONE);  // how loud a sound is, is decided elsewhere
    const ALint resampler = BestResampler();
    for (Voice& voice : AllVoices) {
        alGenSources(1, &voice.Source);
        // Positions are measured from the listener, as in VoiceSettings, so the listener itself
        // need not be moved.
        alSourcei(voice.Source, AL_SOURCE_RELATIVE, AL_TRUE);
        // OpenAL cuts the gain of a source at 1 unless told otherwise; a flat mono sound at full
        // volume already needs 1.19.
        alSourcef(voice.Source, AL_MAX_GAIN, 8);
        alSourcei(voice.Source, AL_SOURCE_RESAMPLER_SOFT, resampler);
    }
    // From here on changes are collected until Render lets them through.
    alDeferUpdatesSOFT();
    // Counted before IsUsable is set, so that Opening never gives the previous number for the new
    // device.
    ++Openings;
    IsUsable = true;
    return true;
}

bool SoundDevice::Open() {
    // Close locks Use itself, so it has to be finished before the lock is taken here.
    Close();
    const std::lock_guard lock(Use);
    Exact = false;
    Opened = alcOpenDevice(nullptr);
    // The limiter keeps loud moments from breaking up.
    const ALCint attributes[] = {ALC_FREQUENCY, AudioOutput::Frequency, ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0};
    return Opened && Prepare(attributes);
}

bool SoundDevice::OpenSilent(const std::filesystem::path& recording) {
    Close();
    const std::lock_guard lock(Use);
    Exact = true;
    Owed = 0;
    static const auto open = LPALCLOOPBACKOPENDEVICESOFT(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
    Opened = open(nullptr);
    // clang-format off
    // The limiter holds everything back by a thousandth of a second.
    const ALCint attributes[] = {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT,
                                 ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT,
                                 ALC_FREQUENCY, AudioOutput::Frequency,
                                 ALC_HRTF_SOFT, ALC_FALSE,
                                 ALC_OUTPUT_LIMITER_SOFT, recording.empty() ? ALC_FALSE : ALC_TRUE,
                                 0};
    // clang-format on
    if (!Opened || !Prepare(attributes)) return false;
    if (recording.empty()) return true;
    SF_INFO format{};
    format.samplerate = AudioOutput::Frequency;
    format.channels = 2;
    format.format = SF_FORMAT_WAV | SF_FORMAT_PCM_16;
    Recording = sf_open(recording.c_str(), SFM_WRITE, &format);
    if (!Recording) {
        Log::Error("cannot record to ", recording.string());
        return false;
    }
    // The mixed values can go beyond 1; they are cut off there instead of wrapping round to the
    // other sign in 16 bits.
    sf_command(Recording, SFC_SET_CLIPPING, nullptr, SF_TRUE);
    return true;
}

void SoundDevice::Close() {
    // This may destroy the last owner of an upload, whose destructor locks Use. It must stay ahead
    // of the lock below, or the thread would wait for itself.
    for (Voice& voice : AllVoices) voice = {};
    Beginning.clear();
    Mixed.clear();
    const std::lock_guard lock(Use);
    if (Recording) sf_close(std::exchange(Recording, nullptr));
    IsUsable = false;
    if (!Opened) return;
    Room = {};
    IsRoomNarrow = false;
    // Effect and slot go with the context; at 0, SetRoom makes new ones in the next device.
    RoomEffect = RoomSlot = 0;
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(std::exchange(Context, nullptr));
    alcCloseDevice(std::exchange(Opened, nullptr));
}

void SoundDevice::Hold(bool on) {
    static const auto pause = LPALCDEVICEPAUSESOFT(alcGetProcAddress(nullptr, "alcDevicePauseSOFT"));
    static const auto resume = LPALCDEVICERESUMESOFT(alcGetProcAddress(nullptr, "alcDeviceResumeSOFT"));
    if (Opened && !Exact && pause && resume) (on ? pause : resume)(Opened);
}

int SoundDevice::Opening() { return IsUsable ? Openings.load() : 0; }
bool SoundDevice::IsExact() { return Opened && Exact; }

bool SoundDevice::IsLost() {
    ALCint connected = ALC_TRUE;
    if (Opened && !Exact) alcGetIntegerv(Opened, ALC_CONNECTED, 1, &connected);
    return !connected;
}

// ---- samples ----

std::shared_ptr<SoundUpload> SoundDevice::Take(const Samples& samples) {
    // Keeps the device from being closed between the check and the end of the copy, as this may
    // run on a background thread.
    const std::lock_guard lock(Use);
    if (!Opened || !samples.Values) return nullptr;
    auto upload = std::make_shared<SoundUpload>();
    upload->Frequency = samples.Frequency;
    upload->Channels = samples.Channels;
    upload->MadeIn = Opening();
    alGenBuffers(1, &upload->Buffer);
    alBufferData(upload->Buffer, samples.Channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.Values.get(),
                 ALsizei(samples.Frames * samples.Channels * sizeof(int16_t)), samples.Frequency);
    return upload;
}

// ---- the room ----

void SoundDevice::SetRoom(const Echoes& room) {
    constexpr float SpeedOfSound = 343;
    // A switch to or from Mono counts as a change too, since it moves the echoes.
    if (!Opened || (room == Room && AudioOutput::Mono == IsRoomNarrow)) return;
    Room = room;
    IsRoomNarrow = AudioOutput::Mono;
    if (!RoomSlot) {
        alGenEffects(1, &RoomEffect);
        alEffecti(RoomEffect, AL_EFFECT_TYPE, AL_EFFECT_EAXREVERB);
        alGenAuxiliaryEffectSlots(1, &RoomSlot);
    }
    // There and back: with walls 10 metres away, 20 / 343 gives 0.058 seconds to the first
    // reflections and half of that to the reverberation. The limits below are those of the effect,
    // which refuses values outside them; the delay of the reflections reaches its own at about 51
    // metres.
    const float wayBack = 2 * room.Away / SpeedOfSound;
    alEffectf(RoomEffect, AL_EAXREVERB_GAIN, 1);
    alEffectf(RoomEffect, AL_EAXREVERB_GAINHF, 0.5f);
    alEffectf(RoomEffect, AL_EAXREVERB_DECAY_TIME, std::clamp(room.Seconds, 0.1f, 20.f));
    alEffectf(RoomEffect, AL_EAXREVERB_DECAY_HFRATIO, 0.55f);
    alEffectf(RoomEffect, AL_EAXREVERB_REFLECTIONS_GAIN, 0.5f);
    alEffectf(RoomEffect, AL_EAXREVERB_REFLECTIONS_DELAY, std::min(wayBack, 0.3f));
    alEffectf(RoomEffect, AL_EAXREVERB_LATE_REVERB_GAIN, 1);
    alEffectf(RoomEffect, AL_EAXREVERB_LATE_REVERB_DELAY, std::min(wayBack / 2, 0.1f));
    const float from[] = {0, 0, IsRoomNarrow ? 1.f : 0.f};
    for (const ALenum part : {AL_EAXREVERB_REFLECTIONS_PAN, AL_EAXREVERB_LATE_REVERB_PAN})
        alEffectfv(RoomEffect, part, from);
    // A slot takes a copy of the effect's values, so it must be given the effect again after each
    // change.
    alAuxiliaryEffectSloti(RoomSlot, AL_EFFECTSLOT_EFFECT, ALint(RoomEffect));
    alAuxiliaryEffectSlotf(RoomSlot, AL_EFFECTSLOT_GAIN, std::clamp(room.Loudness, 0.f, 1.f));
}

// ---- voices ----

static void Place(const Voice& voice) {
    const VoiceSettings& settings = voice.Settings;
    alSourcei(voice.Source, AL_DIRECT_CHANNELS_SOFT, !settings.IsPlaced);
    // Flat sounds, such as music, are sent to no slot and so get no echoes.
    const ALuint room = settings.IsPlaced ? RoomSlot : AL_EFFECTSLOT_NULL;
    alSource3i(voice.Source, AL_AUXILIARY_SEND_FILTER, ALint(room), 0, AL_FILTER_NULL);
    if (voice.Sound->Channels == 2) {
        // Right above or below it has no side; without this, the sides would change places with every step.
        const float aside = std::min(std::hypot(settings.Place.x, settings.Place.z) / AllAround, 1.f);
        // OpenAL counts these angles to the left, atan2 here to the right, hence the minus. A clip
        // 2 metres to the right turns by 90 degrees times 2/5, that is 36; with a Width of 60 its
        // left channel stands at −6 and its right one at −66 degrees.
        const float middle = -std::atan2(settings.Place.x, settings.Place.z) * aside,
                    half = glm::radians(settings.Width / 2);
        const float leftAndRight[] = {middle + half, middle - half};
        alSourcefv(voice.Source, AL_STEREO_ANGLES, leftAndRight);
    } else {
        const Vec3 place = settings.IsPlaced ? settings.Place : Vec3(0);
        // OpenAL looks along negative z, while Place counts ahead as positive.
        alSource3f(voice.Source, AL_POSITION, place.x, place.y, -place.z);
        // The radius widens the sound: at 1 metre it is 1.5, at 10 metres 7, and the two rules
        // meet at about 2.1 metres. A flat sound gets 0.
        alSourcef(voice.Source, AL_SOURCE_RADIUS, std::max(Nearness * settings.IsPlaced, Breadth * glm::length(place)));
    }
}

static void Apply(const Voice& voice) {
    const VoiceSettings& settings = voice.Settings;
    const bool isFlatMono = !settings.IsPlaced && voice.Sound->Channels == 1;
    alSourcef(voice.Source, AL_GAIN, settings.Gain * (isFlatMono ? FlatMonoGain : 1));
    alSourcef(voice.Source, AL_PITCH, settings.Pitch);
    alSourcei(voice.Source, AL_LOOPING, settings.Loop);
    Place(voice);
}

int SoundDevice::Begin(const std::shared_ptr<SoundUpload>& upload, double seconds, const VoiceSettings& settings) {
    for (size_t i = 0; i < AllVoices.size(); ++i) {
        Voice& voice = AllVoices[i];
        // An ending voice still holds its Sound, so it is not taken before FreeEnded has let it
        // go.
        if (voice.Sound) continue;
        voice.Sound = upload;
        voice.Settings = settings;
        voice.IsEnding = false;
        alSourcei(voice.Source, AL_BUFFER, ALint(upload->Buffer));
        alSourcei(voice.Source, AL_SAMPLE_OFFSET, ALint(seconds * upload->Frequency));
        Apply(voice);
        // Only noted here; Render starts all of these with one call.
        Beginning.push_back(voice.Source);
        return int(i);
    }
    return -1;
}

void SoundDevice::Change(int index, const VoiceSettings& settings) {
    Voice& voice = AllVoices[index];
    // Saves the calls to the library for a voice that stays as it is.
    if (voice.Settings == settings) return;
    voice.Settings = settings;
    Apply(voice);
}

double SoundDevice::TimeOf(int index) {
    const Voice& voice = AllVoices[index];
    ALint state = 0, frame = 0;
    alGetSourcei(voice.Source, AL_SAMPLE_OFFSET, &frame);
    alGetSourcei(voice.Source, AL_SOURCE_STATE, &state);
    // A voice begun since the last Render does not play yet and gives −1 as well, so ask only
    // after that Render.
    return state == AL_PLAYING ? double(frame) / voice.Sound->Frequency : -1;
}

void SoundDevice::End(int index) {
    Voice& voice = AllVoices[index];
    alSourcef(voice.Source, AL_GAIN, 0);
    voice.IsEnding = true;
    // Loudspeakers play on by themselves and need the time to fade. An exact device mixes the fade
    // within the next Render, before FreeEnded, so there is nothing left to wait for.
    voice.Left = Exact ? 0 : FadeOut;
}

static void FreeEnded(float seconds) {
    for (Voice& voice : AllVoices) {
        // Time runs only for ending voices: at 60 frames a second the 0.06 seconds are used up in
        // the fourth Render.
        if (!voice.IsEnding || (voice.Left -= seconds) > 0) continue;
        alSourceStop(voice.Source);
        // OpenAL exchanges the buffer of a stopped source only, and deletes a buffer only when no
        // source holds it. So the order is stop, detach, then drop Sound, which may delete it.
        alSourcei(voice.Source, AL_BUFFER, 0);
        voice.IsEnding = false;
        voice.Sound = nullptr;
    }
}

static void Mix(float seconds) {
    static const auto render = LPALCRENDERSAMPLESSOFT(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
    Owed += double(seconds) * AudioOutput::Frequency;
    // At 144 frames a second 306.25 samples are due each time: three frames get 306 and the fourth
    // 307. The small addition keeps a sum just under a whole number from losing a sample; Owed
    // then drops a little below 0 and evens out later.
    const int frames = int(Owed + 1e-3);  // a frame's length is rounded
    Owed -= frames;
    Mixed.resize(size_t(frames) * 2);
    if (frames > 0) render(Opened, Mixed.data(), frames);
    if (Recording) sf_writef_float(Recording, Mixed.data(), frames);
}

void SoundDevice::Render(float seconds) {
    if (!Opened) return;
    alSourcePlayv(ALsizei(Beginning.size()), Beginning.data());  // layers of music begin with the same sample
    Beginning.clear();
    // Has to come before Mix, or the mixed frame would lack the changes made for it.
    alProcessUpdatesSOFT();
    if (Exact) Mix(seconds);
    alDeferUpdatesSOFT();
    FreeEnded(seconds);
}

// Empty unless the device is exact. The span points into Mixed, so it is good only until the next
// Render or Close.
std::span<const float> SoundDevice::LastFrame() { return Mixed; }

}  // namespace engine
