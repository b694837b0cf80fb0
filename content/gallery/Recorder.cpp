// The golem dies and is recorded; then he dies again and again, and what was recorded beside him.
#include "content/foes/Acts.h"
#include "content/foes/RecordedAct.h"
#include "content/gallery/Gallery.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"

namespace content {
namespace {

using namespace engine;
using foes::RecordedAct;

/// Shows a recording as a mesh without bones.
class Replay : public Component {
public:
    // Recorder and Original have to be set by the time OnStarted runs, which uses the recorder at
    // once.
    Ref<game::RuntimeVertexVATRecorder> Recorder;
    Ref<Animator> Original;

private:
    void OnStarted() override {
        if (const std::string fault = Recorder->StartRecording(); !fault.empty()) Log::Error(fault);
        StartRoutine(Show());
    }

    // Waits for the recording to end, builds a renderer from it, then plays the original and the
    // recording together, over and over.
    Routine Show() {
        co_await Until([this] { return !Recorder->IsRecording(); });
        const size_t frames = Recorder->Frames().size();
        Log::Info("recorded ", frames, " frames of ", Recorder->VertexCount(), " vertices");
        const auto shown = Object()->Add<MeshRenderer>();
        // A copy, so the source mesh keeps its bones. The recorded positions are of vertices that
        // are already posed, so weights and bind poses have no use here.
        MeshData mesh = Recorder->SourceMesh()->Data();
        mesh.Weights.clear();
        mesh.BindPoses.clear();
        // A mesh of its own, because SetVertices overwrites it with each picture.
        shown->Mesh = Mesh::Create(std::move(mesh), "recording");
        shown->Materials = {Recorder->SourceMaterial()};
        for (;;) {
            Original->Play(RecordedAct::State, 0);
            const double begin = Time::Now();
            // The frame follows from the time since begin, rounded to the nearest: at 30 frames a
            // second, 0.06 seconds give 1.8, plus 0.5, cut to frame 2. A slow picture therefore
            // skips recorded frames and doesn't fall behind the original. The round ends when the
            // index reaches the count.
            for (size_t now = 0; now < frames; now = size_t((Time::Now() - begin) * Recorder->captureFps + 0.5)) {
                const game::VertexAnimationFrame& frame = Recorder->Frames()[now];
                shown->Mesh->SetVertices(frame.positions, frame.normals);
                co_await NextFrame();
            }
        }
    }
};

Routine Build() {
    NewObject("sun")->Add<Light>()->Object()->SetRotation(FromEuler(40, -28, 0));
    const RecordedAct act(foes::GolemBody(), foes::golem::Dies());
    act.Figure->Object()->SetPose({{-6, 0, 0}, FromEuler(0, 150, 0)});
    const auto replay = NewObject("replay")->Add<Replay>();
    // Same height and turn as the original, 12 to the side, so that the two can be compared.
    replay->Object()->SetPose({{6, 0, 0}, FromEuler(0, 150, 0)});
    replay->Recorder = act.Recorder;
    replay->Original = act.Figure;

    const auto camera = NewObject("camera")->Add<Camera>();
    camera->IsMain = true;
    camera->Clear = Camera::Ground::Color;
    camera->Background = Color::Hex(0xa8c6e8);
    camera->FieldOfView = 30;
    camera->Object()->SetPosition({0, 9, -32});
    camera->Object()->LookAt({0, 4, 0});
    // Nothing is awaited here; this is what makes the function a coroutine.
    co_return;
}

const GalleryScene Added{"Recorder", Build};

}  // namespace
}  // namespace content
