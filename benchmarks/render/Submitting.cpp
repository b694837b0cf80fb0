// What it costs the game's thread to hand things to the graphics card, beside a bare loop of the same GL calls. That
// may take 1.3 times as long.
#include "benchmarks/Graphics.h"
#include "engine/FrameLoop.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/render/Camera.h"
#include "engine/render/InstancedBatch.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/gpu/GpuInstances.h"
#include "engine/render/gpu/MaterialCache.h"
#include "engine/scene/Scene.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace engine::detail;

namespace {

// Counts the processor time of the calling thread alone, so waiting and work that the driver does
// on other threads stay out of the result.
double ThreadSeconds() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

// Gives a new mesh at each call, so two calls never share buffers. It has one triangle, and
// BareDraw::Issue counts on its three corners.
std::shared_ptr<Mesh> Sliver() {
    MeshData data;
    data.Positions = {{0, 0, 0}, {0, 0.01f, 0}, {0.01f, 0, 0}};
    data.Corners = {0, 1, 2};
    return Mesh::Create(std::move(data));
}

// Places differ in x and y only; z is 30 for all of them, and none is turned.
Mat4 Anywhere() { return ToMatrix({{Random::Range(-9.f, 9.f), Random::Range(-9.f, 9.f), 30}, NoRotation}); }

Routine Nothing() { co_return; }

/// A camera in an empty scene, with a small picture: painting is not what is measured.
void LookAtNothing() {
    Graphics::Open();
    Scene::Register("nothing", Nothing);
    Scene::Load("nothing");
    FrameLoop::Run(0.02);
    const auto camera = NewObject("camera")->Add<Camera>();
    camera->IsMain = true;
    camera->Target = RenderTarget::Create(16, 16);
}

/// One draw as plain GL calls.
struct BareDraw {
    GLuint Program;
    GpuMesh::Drawable Mesh;
    // One PlaceRows for each instance, in a buffer of its own that Bare fills.
    GLuint Places;
    BoundValues Values;
    int Instances;

    // Sets all the state for each draw, even what the draw before has set already. It goes past
    // the engine, so whoever calls it has to call Gl::Forget before the engine draws again.
    void Issue() const {
        glUseProgram(Program);
        glBindVertexArray(Mesh.Layout);
        glBindVertexBuffer(VertexBinding::Moving, Mesh.MovingBuffer, 0, sizeof(MovingVertex));
        glBindVertexBuffer(VertexBinding::Places, Places, 0, sizeof(PlaceRows));
        glBindBufferRange(GL_UNIFORM_BUFFER, Unit::MaterialBlock, Values.Buffer, GLintptr(Values.Offset),
                          GLsizeiptr(Values.Size));
        // The 3 is the corner count of a Sliver; of a larger mesh only the first triangle would
        // show.
        glDrawElementsInstanced(GL_TRIANGLES, 3, Mesh.CornerType, nullptr, Instances);
    }
};

// Takes program and values from the material's own cache, so both sides draw with the same ones.
// All of this happens before the measuring, and what is left for Issue is the calls alone.
BareDraw Bare(const Mesh& mesh, const Material& material, std::span<const PlaceRows> places) {
    BareDraw draw{material.Cache().ProgramOf(material, 0, ShaderCode::Stage::Picture, 0).Name,
                  GpuMesh::Of(mesh),
                  0,
                  {},
                  int(places.size())};
    draw.Values = material.Cache().ValuesOf(material, 0);
    glGenBuffers(1, &draw.Places);
    glBindBuffer(GL_ARRAY_BUFFER, draw.Places);
    // glBufferData copies the bytes, so the caller's places may go as soon as this returns.
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(places.size_bytes()), places.data(), GL_STATIC_DRAW);
    return draw;
}

/// Takes turns, so that a busy machine slows both.
template <class Engine>
void Compare(benchmark::State& state, const std::vector<BareDraw>& draws, Engine engine) {
    // Sums over all rounds, not a mean of each round's ratio: a single odd round then weighs no
    // more than the time it took.
    double engineSum = 0, bareSum = 0;
    for (auto _ : state) {
        const double begin = ThreadSeconds();
        engine();
        const double middle = ThreadSeconds();
        for (const BareDraw& draw : draws) draw.Issue();
        // Still within the bare time: handing the calls over is part of what they cost.
        glFlush();
        const double end = ThreadSeconds();
        // The bare draws have changed program, layout and buffers behind the engine's back.
        Gl::Forget();
        // Comes after the last reading of the clock, so neither side pays for the painting, and
        // the next round starts with nothing left to paint.
        glFinish();
        Rendering::FinishCameras();
        // Only the engine's share is reported as time; the bare loop shows up in the counter
        // alone.
        state.SetIterationTime(middle - begin);
        engineSum += middle - begin;
        bareSum += end - middle;
    }
    // 1.2 means that the engine took a fifth longer than the bare calls.
    state.counters["of the bare loop"] = engineSum / bareSum;
}

// 200 draws with 500 instances each, 100,000 triangles in all. Every batch has a mesh of its own,
// while the material is the same for all.
void Submit200BatchesOf500(benchmark::State& state) {
    LookAtNothing();
    const auto material = Material::Create("Surface");
    std::vector<std::unique_ptr<InstancedBatch>> batches;
    std::vector<BareDraw> draws;
    for (int i = 0; i < 200; ++i) {
        std::vector<Mat4> places(500);
        for (Mat4& place : places) place = Anywhere();
        batches.push_back(std::make_unique<InstancedBatch>(Sliver(), material));
        batches.back()->SetPlaces(places);
        // The same places in the form that the shader's buffer takes, so both sides draw the same
        // picture.
        const std::vector<PlaceRows> rows(places.begin(), places.end());
        draws.push_back(Bare(*batches.back()->Mesh, *material, rows));
    }
    Compare(state, draws, [&] {
        // Each batch is handed in anew in every round, before the cameras draw, so that is
        // measured as well.
        for (const auto& batch : batches) batch->Draw();
        Rendering::DrawCameras();
    });
}
BENCHMARK(Submit200BatchesOf500)->UseManualTime()->Unit(benchmark::kMillisecond);

/// A hundred meshes in ten materials: no two are alike.
void Submit1000Renderers(benchmark::State& state) {
    LookAtNothing();
    std::vector<std::shared_ptr<Mesh>> meshes;
    for (int i = 0; i < 100; ++i) meshes.push_back(Sliver());
    std::vector<BareDraw> draws;
    for (int i = 0; i < 10; ++i) {
        const auto material = Material::Create("Surface");
        // Every mesh meets every material once, which gives 10 × 100 renderers and as many bare
        // draws of one instance.
        for (const auto& mesh : meshes) {
            const auto renderer = NewObject("thing")->Add<MeshRenderer>();
            const Mat4 place = Anywhere();
            renderer->Object()->SetPose(PoseOf(place));
            renderer->Mesh = mesh;
            renderer->Materials = {material};
            const PlaceRows rows(place);
            // The span points at a local of this turn of the loop; Bare has copied it into a
            // buffer before it ends.
            draws.push_back(Bare(*mesh, *material, {&rows, 1}));
        }
    }
    Compare(state, draws, [] { Rendering::DrawCameras(); });
}
BENCHMARK(Submit1000Renderers)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
