#pragma once
// One row of a timeline: clips that begin and end, markers that are passed. Content writes `TrackOf` some plain struct.
#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

#include <any>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace engine {

class Director;

/// A moment on a track. `What` is a `Signal`, which is called, or anything else, which the receivers at the bound
/// object get (at the director's, if none is bound).
struct Marker {
    double Time;
    std::any What;

    template <class T>
    const T* As() const {
        return std::any_cast<T>(&What);
    }
};
using Signal = Delegate<void()>;

/// A component that markers reach.
class MarkerReceiver {
public:
    virtual ~MarkerReceiver() = default;
    virtual void OnMarker(const Marker& marker, Director& director) = 0;
};

/// What rarely differs between clips. Where two clips overlap, the first fades into the second by itself.
struct ClipShape {
    double ClipIn = 0;  ///< Seconds of its own that it leaves out at its beginning.
    double Speed = 1;
    double EaseIn = 0, EaseOut = 0;  ///< Seconds.
};

/// When a clip is on.
struct ClipSpan {
    double From, To;
    ClipShape Shape;
};

/// Where one clip is at this moment. Outside of its time the weight is 0.
struct ClipTiming {
    float Weight = 0;
    double Time = 0;    ///< In the clip's own seconds,
    double Length = 0;  ///< as is this,
    double Delta = 0;   ///< and what has passed since the frame before.
};

/// What a track's mixer is told in every frame, once for all of its clips.
struct TrackFrame {
    engine::Director& Director;
    int TrackId;  ///< Another one for each track of each copy.
    Ref<Referable> Bound;
    double Time;   ///< Of the director.
    float Delta;   ///< Frame time; 0 when it is only shown again.
    bool Playing;  ///< And not paused.

    /// What the track is bound to, or the first component of that type at or below it: a track of the lens can be bound
    /// to the rig that carries the camera.
    template <class T>
    Ref<T> As() const {
        if (auto* found = dynamic_cast<T*>(Bound.Raw())) return found;
        const Ref<SceneObject> object = Object();
        if constexpr (std::is_same_v<T, SceneObject>)
            return object;
        else
            return object ? FirstIn<T>(*object) : Ref<T>();
    }
    Ref<SceneObject> Object() const;  ///< The bound one, or that of the bound component.

private:
    template <class T>
    static Ref<T> FirstIn(const SceneObject& object) {
        Ref<T> found = object.Get<T>();
        for (auto child = object.Children().begin(); !found && child != object.Children().end(); ++child)
            found = FirstIn<T>(**child);
        return found;
    }
};

/// What all tracks have in common, whatever their clips are.
class Track {
public:
    std::string Name;
    Ref<Referable> Bound;  ///< An object or a component; may be exchanged at any time.
    std::vector<Marker> Markers;

    int Id() const { return _id; }
    std::span<const ClipSpan> Spans() const { return _spans; }
    Ref<SceneObject> BoundObject() const;

    virtual ~Track() = default;
    virtual std::unique_ptr<Track> Clone() const = 0;

protected:
    enum class ClipCall { Created, Started, Stopped, Destroyed };
    enum class MixerCall { Paused, Stopped, Destroyed };

    Track(std::string name, Ref<Referable> bound, std::vector<Marker> markers)
        : Name(std::move(name)), Bound(std::move(bound)), Markers(std::move(markers)) {}
    Track(const Track& other) : Name(other.Name), Bound(other.Bound), Markers(other.Markers), _spans(other._spans) {}

    std::vector<ClipSpan> _spans;

private:
    friend class Director;

    // What a play does, in this order. An exception ends only the call of one clip.
    void Open(const Director& player);
    void LeaveClips(double time, double duration);
    void EnterClips(double time, double duration);
    void Show(const TrackFrame& frame, double speed);
    void Pause();
    void Close();

    virtual void MakeClips() = 0;
    virtual void Tell(size_t clip, ClipCall call) = 0;
    virtual void SetTiming(size_t clip, const ClipTiming& timing) = 0;
    virtual bool Mix(const TrackFrame& frame) = 0;  // false: there is no mixer
    virtual void ShowClip(size_t clip, const TrackFrame& frame) = 0;
    virtual void TellMixer(MixerCall call) = 0;
    virtual void DropClips() = 0;

    template <class F>
    void Guard(F&& call);
    float WeightOf(size_t clip, double time) const;

    static inline int Last = 0;
    int _id = ++Last;
    const Director* _player = nullptr;
    std::vector<char> _active;  // clips that are on; empty while nothing plays
};

/// A clip as its mixer sees it.
template <class T>
struct ClipInput : ClipTiming {
    T& Clip;
    explicit ClipInput(T& clip) : Clip(clip) {}
};

struct NoClip {};   ///< For tracks that only carry markers,
struct NoMixer {};  ///< and for those whose clips act for themselves.

/// A track of one kind of clip. `Clip` is a plain struct that content fills. It may have any of
///     void Created(), Started(), Stopped(), Destroyed();              // `Created` may take its `ClipTiming`
///     void Frame(const TrackFrame&, const ClipInput<Clip>&);          // in each frame that it is on, without a mixer
/// A mixer sees all clips of the track in every frame, and may hear how the play ends:
///     void Frame(const TrackFrame&, std::span<ClipInput<Clip>>);
///     void Paused(), Stopped(), Destroyed();
/// Each play begins with fresh copies of the clips and a new mixer, so both may keep what they need.
template <class Clip, class Mixer = NoMixer>
class TrackOf final : public Track {
public:
    struct Row {
        double From, To;
        Clip What;
        ClipShape Shape{};
    };
    std::vector<Clip> Clips;

    TrackOf(std::string name, Ref<Referable> bound, std::vector<Row> rows, std::vector<Marker> markers = {})
        : Track(std::move(name), std::move(bound), std::move(markers)) {
        for (Row& row : rows) {
            Clips.push_back(std::move(row.What));
            _spans.push_back({row.From, row.To, row.Shape});
        }
    }
    TrackOf(std::string name, std::vector<Row> rows) : TrackOf(std::move(name), nullptr, std::move(rows)) {}
    TrackOf(std::string name, std::vector<Marker> markers)
        requires std::is_same_v<Clip, NoClip>
        : TrackOf(std::move(name), nullptr, {}, std::move(markers)) {}
    TrackOf(const TrackOf& other) : Track(other), Clips(other.Clips) {}  // a copy does not play

    std::unique_ptr<Track> Clone() const override { return std::make_unique<TrackOf>(*this); }

private:
    struct Play {
        explicit Play(const std::vector<Clip>& clips) : Clips(clips) {
            for (Clip& clip : Clips) Inputs.emplace_back(clip);
        }
        std::vector<Clip> Clips;
        std::vector<ClipInput<Clip>> Inputs;
        Mixer Mix{};
    };
    std::unique_ptr<Play> _play;

    void MakeClips() override { _play = std::make_unique<Play>(Clips); }
    void DropClips() override { _play = nullptr; }
    void SetTiming(size_t clip, const ClipTiming& timing) override {
        static_cast<ClipTiming&>(_play->Inputs[clip]) = timing;
    }

    void Tell(size_t index, ClipCall call) override {
        [[maybe_unused]] Clip& clip = _play->Clips[index];
        switch (call) {
            case ClipCall::Created:
                if constexpr (requires { clip.Created(_play->Inputs[index]); })
                    clip.Created(_play->Inputs[index]);
                else if constexpr (requires { &Clip::Created; })
                    clip.Created();
                break;
            case ClipCall::Started:
                if constexpr (requires { &Clip::Started; }) clip.Started();
                break;
            case ClipCall::Stopped:
                if constexpr (requires { &Clip::Stopped; }) clip.Stopped();
                break;
            case ClipCall::Destroyed:
                if constexpr (requires { &Clip::Destroyed; }) clip.Destroyed();
                break;
        }
    }
    bool Mix(const TrackFrame& frame) override {
        if constexpr (std::is_same_v<Mixer, NoMixer>)
            return false;
        else
            _play->Mix.Frame(frame, std::span(_play->Inputs));
        return true;
    }
    void ShowClip(size_t clip, const TrackFrame& frame) override {
        if constexpr (requires { &Clip::Frame; }) _play->Clips[clip].Frame(frame, _play->Inputs[clip]);
    }
    void TellMixer(MixerCall call) override {
        switch (call) {
            case MixerCall::Paused:
                if constexpr (requires { &Mixer::Paused; }) _play->Mix.Paused();
                break;
            case MixerCall::Stopped:
                if constexpr (requires { &Mixer::Stopped; }) _play->Mix.Stopped();
                break;
            case MixerCall::Destroyed:
                if constexpr (requires { &Mixer::Destroyed; }) _play->Mix.Destroyed();
                break;
        }
    }
};

}  // namespace engine
