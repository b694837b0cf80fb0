/*
 * Registers scenes by name and takes the game from one to the next. Loading just puts a scene on
 * its way as `Next`; ChangeScene then steps its builder within a time budget, collecting the
 * objects in a stage of their own, and when the builder is done and activation allowed, it clears
 * the old scene and moves the new roots into the running world. The searches at the end walk that
 * running world.
 */
#include "engine/scene/Scene.h"

#include "engine/core/Log.h"
#include "engine/core/SteppedRoutine.h"
#include "engine/scene/Application.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <ctime>

namespace engine {
namespace detail {

constexpr float ProgressWhenBuilt = 0.9f;
constexpr double SliceTime = 0.004;  // seconds of building in a frame that must still be shown
constexpr double WholeTime = 10;     // what waits for something that only frames bring goes on after them

/// A scene that is being built, or waits for leave to begin.
struct SceneOnItsWay {
    int Index;
    double TimePerFrame;
    std::optional<SteppedRoutine> Builder;
    Stage Objects{};
    JobHandle WaitsFor{};
    float Progress = 0;
    bool MayActivate = true;
};

struct RegisteredScene {
    std::string Name;
    Scene::Builder Build;
};
static std::vector<RegisteredScene>& Scenes() {
    static std::vector<RegisteredScene> scenes;
    return scenes;
}

static std::shared_ptr<SceneOnItsWay> Next;
static int Current = -1;
static bool HasBegun = false, IsLeaving = false;

/// It was never shown, so it goes without a word.
static void Drop(SceneOnItsWay& scene) {
    // The builder goes first: locals in its coroutine may still refer to the objects.
    scene.Builder.reset();
    World::Discard(scene.Objects);
}

static std::shared_ptr<SceneOnItsWay> Begin(int index, double timePerFrame) {
    if (index < 0 || index >= int(Scenes().size())) return nullptr;
    // While a builder runs, `Next` is the scene being built and cannot be destroyed under its own
    // code. ChangeScene drops it once Build has returned.
    if (Next && !World::Building) Drop(*Next);
    Next = std::make_shared<SceneOnItsWay>(index, timePerFrame);
    Next->Builder.emplace(Scenes()[size_t(index)].Build());
    return Next;
}

/// Seconds that this thread has worked. By the clock on the wall a busy machine would begin a scene some frames later.
static double Worked() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

static void Build(SceneOnItsWay& scene) {
    const double begin = Worked();
    bool goesOn = true;
    World::Building = &scene.Objects;
    try {
        // Time is checked between steps, not within them. With a budget of 4 ms and steps of 3 ms,
        // two steps run: after the first 3 ms are used, after the second 6. A wait set by WaitFor
        // ends the loop as well.
        while (goesOn && scene.WaitsFor.IsDone() && Worked() - begin < scene.TimePerFrame)
            goesOn = scene.Builder->Step();
    } catch (...) {
        Report(Concat("building scene ", Scenes()[size_t(scene.Index)].Name));
        // A builder that failed counts as finished: what it had built until then is activated.
        goesOn = false;
    }
    World::Building = nullptr;
    if (goesOn) return;
    scene.Builder.reset();
    scene.Progress = ProgressWhenBuilt;
}

static void Leave(bool keptToo) {
    IsLeaving = true;
    World::Clear(World::Running, keptToo);
    IsLeaving = false;
}

static void Activate(SceneOnItsWay& scene) {
    Leave(false);
    // Set after leaving, so that hooks of the old scene still see their own index.
    Current = scene.Index;
    const std::vector<SceneObject*> roots = std::exchange(scene.Objects.Roots, {});
    // All roots are attached before the first is activated, so that hooks can find the objects of
    // the whole scene.
    for (SceneObject* root : roots) World::Attach(*root, nullptr, World::Running);
    World::Activate(roots);
    scene.Progress = 1;
}

void ChangeScene() {
    if (!Next) return;
    if (!std::exchange(HasBegun, true)) Application::BeforeFirstScene();

    // Holds the scene itself, because its builder may load another one and so replace `Next` in
    // the middle of Build.
    const std::shared_ptr<SceneOnItsWay> scene = Next;
    if (scene->Builder) Build(*scene);
    if (Next != scene) return Drop(*scene);  // its builder asked for another
    if (scene->Builder || !scene->MayActivate) return;
    Next = nullptr;  // its hooks may ask for another
    // Read before Activate sets `Current`.
    const bool first = Current < 0;
    Activate(*scene);
    if (first) Application::AfterFirstScene();
}

void LeaveLastScene() {
    if (Next) Drop(*std::exchange(Next, nullptr));
    Leave(true);
    World::RunDestruction();
    // With both of these reset, a scene loaded later counts as the first again, and Application's
    // two calls around it come again.
    Current = -1;
    HasBegun = false;
}

static int IndexOf(std::string_view name) {
    const auto found = std::ranges::find(Scenes(), name, &RegisteredScene::Name);
    return found == Scenes().end() ? -1 : int(found - Scenes().begin());
}

}  // namespace detail

using namespace detail;

float SceneLoad::Progress() const { return _state ? _state->Progress : 0; }
void SceneLoad::AllowActivation(bool allow) {
    if (_state) _state->MayActivate = allow;
}

void Scene::Register(std::string name, Builder build) {
    // A known name keeps its index and gets the new builder.
    if (const int index = IndexOf(name); index >= 0)
        Scenes()[size_t(index)].Build = build;
    else
        Scenes().push_back({std::move(name), build});
}
int Scene::Count() { return int(Scenes().size()); }
int Scene::Index() { return Current; }
const std::string& Scene::Name(int index) { return Scenes().at(size_t(index)).Name; }
const std::string& Scene::Name() {
    static const std::string none;
    return Current < 0 ? none : Scenes()[size_t(Current)].Name;
}

bool Scene::Load(std::string_view name) { return Load(IndexOf(name)); }
bool Scene::Load(int index) { return Begin(index, WholeTime) != nullptr; }
SceneLoad Scene::LoadInSlices(std::string_view name) {
    SceneLoad load;
    load._state = Begin(IndexOf(name), SliceTime);
    return load;
}
void Scene::SetProgress(float share) {
    // Half of the way shows as 0.45, since building fills the bar up to 0.9 and activation gives
    // the rest. A smaller share than before is ignored.
    if (World::Building) Next->Progress = std::max(Next->Progress, Clamp01(share) * ProgressWhenBuilt);
}
Routine Scene::WaitFor(JobHandle job) {
    const bool inSlices = World::Building && Next->TimePerFrame == SliceTime;
    // Outside a sliced build nobody would come back for the rest, so this blocks until the job is
    // done.
    if (!inSlices) job.Complete();
    if (job.IsDone()) co_return;
    // This is what holds the builder back: Build takes no step until the job is done. NextFrame
    // just returns control to Build, since SteppedRoutine::Step does not ask whether a wait is
    // due.
    Next->WaitsFor = job;
    co_await NextFrame();
}
bool Scene::Leaving() { return IsLeaving; }

// ---- finding things ----

std::span<SceneObject* const> Scene::Roots() { return World::Running.Roots; }

/// Parents before children; ends when `visit` returns true.
template <class Visit>
static bool VisitActive(std::span<SceneObject* const> objects, const Visit& visit) {
    // An inactive object hides everything below it, as its children are not visited.
    for (SceneObject* o : objects)
        if (o->IsActive() && (visit(o) || VisitActive(o->Children(), visit))) return true;
    return false;
}

Ref<SceneObject> Scene::FirstTagged(engine::Name tag) {
    Ref<SceneObject> found;
    VisitActive(Roots(), [&](SceneObject* o) {
        if (o->Tag() == tag) found = o;
        return bool(found);
    });
    return found;
}

std::vector<Ref<SceneObject>> Scene::AllTagged(engine::Name tag) {
    std::vector<Ref<SceneObject>> found;
    VisitActive(Roots(), [&](SceneObject* o) {
        if (o->Tag() == tag) found.push_back(o);
        return false;
    });
    return found;
}

Ref<SceneObject> Scene::Find(std::string_view path) {
    const size_t slash = path.find('/');
    for (SceneObject* root : Roots()) {
        if (root->Name != path.substr(0, slash)) continue;
        if (slash == path.npos) return root;
        // Several roots may share a name, so a dead end under one goes on to the next. For "a/b/c"
        // the root is "a", and "b/c" is looked for below it.
        if (Ref<SceneObject> found = root->Find(path.substr(slash + 1))) return found;
    }
    return {};
}

}  // namespace engine
