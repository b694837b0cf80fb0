/*
 * Loads textures from one archive over many frames, binds them to materials or to the global
 * shader values, and takes them back on unloading. Startup fetches the bindings and may start a
 * load; a load opens the archive, requests textures by number and then applies the bindings. The
 * archive, the textures and the bindings are shared by all routines here, so loading and unloading
 * take turns through the busy mark. State and progress go out through one reporting function, to
 * the callbacks of the caller and to the event.
 */
#include "game/foundation/loading/TextureBundle.h"

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/platform/Files.h"
#include "engine/scene/Scene.h"
#include "game/foundation/helpers/KeptAcrossScenes.h"
#include "game/foundation/loading/Stopwatch.h"
#include "game/foundation/loading/TextureBundleFile.h"

#include <algorithm>

namespace game {

namespace {

using enum TextureBundleState;

constexpr const char* UsualFileName = "textures.bundle";
constexpr float LeastReadMs = 0.5f;
// How far the whole is when a phase begins.
constexpr float Opening = 0.12f, Reading = 0.2f, Binding = 0.9f;

// These belong together: the bindings refer to textures by their place in the list below, so they
// must stay until the textures have been taken back.
std::shared_ptr<TextureBundleBindings> Bindings;
std::shared_ptr<TextureArchive> Archive;
std::vector<std::shared_ptr<Texture>> Textures;  // by number; empty places for those that are missing

/// What runs here goes on when the scene changes.
class TextureBundleRunner : public Component, public OnlyOne<TextureBundleRunner> {
public:
    static void Run(Routine routine) {
        KeptAcrossScenes<TextureBundleRunner>("texture bundle")->StartRoutine(std::move(routine));
    }
};

// A failed load ends its routine normally and leaves the reason in the state, which is why the
// callback still follows.
Routine Finish(Routine routine, std::function<void()> onDone) {
    co_await std::move(routine);
    if (onDone) onDone();
}

/// The pairs of a property and its texture that are there.
template <class Act>
void ForEachBound(const TextureBundleBindings::Binding& binding, Act act) {
    // Needs a binding that passes HasTarget, since the material is dereferenced here without a
    // test.
    ShaderValues& values = binding.IsForAll ? Shader::Globals() : *binding.Material;
    for (size_t i = 0; i < std::min(binding.Properties.size(), binding.Textures.size()); ++i) {
        const int number = binding.Textures[i];
        // Passes over numbers outside the list and textures that are missing, so taking back also
        // works after a load that was broken off halfway.
        if (number < 0 || size_t(number) >= Textures.size() || !Textures[size_t(number)]) continue;
        const PropertyId property(binding.Properties[i]);
        // Global values take any property, a material just those that its shader knows.
        if (binding.IsForAll || binding.Material->Knows(property)) act(values, property, Textures[size_t(number)]);
    }
}

bool HasTarget(const TextureBundleBindings::Binding& binding) { return binding.IsForAll || binding.Material; }

}  // namespace

/// While one is there, others wait.
class TextureBundle::Work {
public:
    Work() { Busy = true; }
    Work(const Work&) = delete;
    ~Work() {
        // A load that ran to its end has already left the Loading state. If it is still set, the
        // routine was destroyed or left by an exception, and what had been loaded is let go.
        Busy = false;
        if (State() == Loading) Fail("it was stopped");
    }
};

std::string TextureBundle::StatusLine() {
    switch (State()) {
        case Loading: return Concat("Textures: ", LoadedCount(), " of ", TotalCount(), ", ", CurrentTextureName());
        case Ready: return Concat("Textures: ", LoadedCount(), " loaded");
        case Failed: return Concat("Textures failed: ", LastError);
        case Disabled: return "There are no textures to load";
        case Unloading: return "Textures are being released";
        case Idle: break;
    }
    return "No textures are loaded";
}

// The state is written before anyone is told, so a listener that asks for State or Progress sees
// the new values. An empty name clears the current texture and skips the texture callback.
void TextureBundle::Report(TextureBundleState state, float progress, std::string name, const Callbacks& callbacks) {
    Now.State = state;
    Now.Value = Clamp01(progress);
    Now.TextureName = std::move(name);
    if (callbacks.Progress) callbacks.Progress(Now.Value);
    if (callbacks.Texture && !Now.TextureName.empty()) callbacks.Texture(Now.TextureName);
    ProgressChanged(Now);
}

void TextureBundle::Fail(std::string reason) {
    // The reason is set and the textures are gone before the report, so listeners to the Failed
    // state find both in order. The progress stays where it stopped.
    LastError = std::move(reason);
    LetGo();
    Report(Failed, Progress());
    if (!Scene::Leaving()) Log::Error("the textures cannot be loaded: ", LastError);  // else nobody waits for them
}

/// Takes the textures back from the materials, unless these show others by now, and closes the file.
void TextureBundle::LetGo() {
    if (Bindings)
        for (const TextureBundleBindings::Binding& binding : Bindings->Bindings)
            if (HasTarget(binding))
                ForEachBound(binding, [](ShaderValues& values, PropertyId property, const auto& texture) {
                    // Comparing first protects a texture that someone else has set on the same
                    // property since.
                    if (values.GetTexture(property) == texture) values.Remove(property);
                });
    // Must follow the loop above, which finds the textures by number in this list.
    Textures.clear();
    Archive = nullptr;
    Now.Loaded = 0;
}

// ---- loading ----

void TextureBundle::Startup() {
    // Comes before the bindings are dropped, as they are needed to find the materials.
    LetGo();
    Bindings = nullptr;
    Now = {};
    Busy = false;
    LastError = BundlePath = {};
    TextureBundleRunner::Run(Begin());
}

Routine TextureBundle::Begin() {
    const auto request = Resources::LoadLater<TextureBundleBindings>(TextureBundleBindings::ResourcePath);
    co_await Done(request);
    Bindings = request.Asset();
    // If the bindings don't ask for a load at startup, the state stays Idle until someone calls
    // for one.
    if (!Bindings)
        Report(Disabled, 1);
    else if (Bindings->LoadOnStartup)
        co_await LoadAsync();
}

Routine TextureBundle::LoadAsync(OnProgress onProgress, OnTexture onTexture, float budgetMs, int concurrency) {
    // Several callers may wait here. Whoever comes after a successful load finds it ready below
    // and gets a full share at once; after a failure the next one tries again.
    co_await Until([] { return !Busy; });
    if (IsReady() || IsDisabled()) {
        Report(State(), 1);
        if (onProgress) onProgress(1);
        co_return;
    }
    // Lives in the frame of the routine, so the busy mark holds across all waits inside Run and
    // falls when the routine ends or is destroyed.
    const Work work;
    co_await Run({onProgress, onTexture}, budgetMs, concurrency);
}

Routine TextureBundle::EnsureLoadedAsync(OnProgress onProgress, OnTexture onTexture, float budgetMs, int concurrency) {
    return LoadAsync(std::move(onProgress), std::move(onTexture), budgetMs, concurrency);
}

// Takes the callbacks by value, because a reference to the caller's temporary would not last
// beyond the first wait.
Routine TextureBundle::Run(Callbacks callbacks, float budgetMs, int concurrency) {
    LastError = {};
    Now.Loaded = 0;
    Report(Loading, 0, {}, callbacks);
    // A load may be asked for before Begin has the bindings, or after it found none.
    if (!Bindings) {
        const auto request = Resources::LoadLater<TextureBundleBindings>(TextureBundleBindings::ResourcePath);
        co_await Done(request);
        Bindings = request.Asset();
    }
    if (!Bindings) {
        Report(Disabled, 1, {}, callbacks);
        co_return;
    }
    Now.Total = Bindings->TextureCount();
    // With no textures listed, no file is opened and the state goes straight to Ready.
    if (Now.Total > 0) {
        const std::string& name = Bindings->BundleFileName;
        const std::filesystem::path file = Files::Program() / (name.empty() ? UsualFileName : name);
        if (!std::filesystem::exists(file)) {
            Fail(Concat("there is no file ", file.string()));
            co_return;
        }
        BundlePath = file.string();
        Report(Loading, Opening, {}, callbacks);
        TextureBundleFile::Opened opened = TextureBundleFile::Open(file);
        if (!opened.Archive) {
            Fail(Concat(BundlePath, ": ", opened.Fault));
            co_return;
        }
        // Must be set before the next step, which requests its textures from it.
        Archive = std::move(opened.Archive);
        co_await LoadTextures(callbacks, budgetMs, concurrency);
        co_await ApplyBindings(callbacks, budgetMs);
    }
    Report(Ready, 1, {}, callbacks);
    Log::Info(LoadedCount(), " textures loaded");
}

Routine TextureBundle::LoadTextures(Callbacks callbacks, float budgetMs, int concurrency) {
    struct Coming {
        int Number;
        TextureArchive::Request Request;
    };
    std::vector<Coming> coming;
    Textures.assign(size_t(TotalCount()), nullptr);
    Stopwatch watch;
    for (int next = 0; next < TotalCount() || !coming.empty();) {
        // Fills up the free places, so that at most `concurrency` requests are under way; a value
        // below 1 counts as 1, or nothing would ever be requested.
        for (; next < TotalCount() && coming.size() < size_t(std::max(1, concurrency)); ++next) {
            coming.push_back({next, Archive->Load(Bindings->Addresses[size_t(next)])});
            Now.TextureName = Bindings->NameAt(next);
            if (callbacks.Texture) callbacks.Texture(Now.TextureName);
        }
        const size_t arrived = std::erase_if(coming, [](const Coming& texture) {
            if (!texture.Request.IsDone()) return false;
            const std::shared_ptr<Texture>& found = texture.Request.Texture();
            const std::string name = Bindings->NameAt(texture.Number);
            if (!found)
                Log::Warning("the bundle has no texture ", name, " at ", Bindings->Addresses[size_t(texture.Number)]);
            else if (Verbose)
                Log::Info("texture ", name, ": ", found->Width(), " x ", found->Height());
            // A missing texture leaves its place empty but still counts as arrived, so the total
            // is reached and the numbers of the others don't shift.
            Textures[size_t(texture.Number)] = found;
            return true;
        });
        Now.Loaded += int(arrived);
        // Run comes here just for a total above zero, so this never divides by zero.
        const float share = float(LoadedCount()) / float(TotalCount());
        // With 10 of 20 textures there, the whole stands at 0.2 + 0.5 * 0.7 = 0.55.
        Report(Loading, Lerp(Reading, Binding, share), CurrentTextureName(), callbacks);
        // Goes on in the same frame only if something arrived and time is left. With no arrivals
        // it waits for the next frame instead of spinning.
        if (arrived > 0 && watch.Milliseconds() < std::max(budgetMs, LeastReadMs)) continue;
        co_await NextFrame();
        watch.Restart();
    }
}

Routine TextureBundle::ApplyBindings(Callbacks callbacks, float budgetMs) {
    int skipped = 0;
    Stopwatch watch;
    const size_t count = Bindings->Bindings.size();
    for (size_t i = 0; i < count; ++i) {
        const TextureBundleBindings::Binding& binding = Bindings->Bindings[i];
        if (HasTarget(binding))
            ForEachBound(binding,
                         [](ShaderValues& values, PropertyId property, const std::shared_ptr<Texture>& texture) {
                values.Set(property, std::shared_ptr<const Texture>(texture));
            });
        else
            ++skipped;
        // The time is checked after the work, so even a budget of 0 gets one binding done in each
        // frame.
        if (watch.Milliseconds() < budgetMs) continue;
        // Fills the last stretch: after the first 50 of 100 bindings it reports just under 0.95.
        Report(Loading, Lerp(Binding, 1, float(i) / float(count)), {}, callbacks);
        co_await NextFrame();
        watch.Restart();
    }
    if (skipped > 0) Log::Warning(skipped, " bindings of textures have no material");
}

// ---- letting go ----

Routine TextureBundle::UnloadAsync() {
    co_await Until([] { return !Busy; });
    // Also true after a failure, which has already let everything go; the state then stays Failed.
    if (!Archive) co_return;
    const Work work;
    Report(Unloading, 0);
    co_await NextFrame();  // for whoever shows it
    LetGo();
    Report(Idle, 0);
}

Routine TextureBundle::ReloadAsync(OnProgress onProgress, OnTexture onTexture, float budgetMs, int concurrency) {
    if (IsDisabled()) {
        if (onProgress) onProgress(1);
        co_return;
    }
    // Unloading has given up the busy mark by the time it returns, so the load after it doesn't
    // wait for itself. Another load may slip in between; this one then waits and finds the
    // textures ready.
    co_await UnloadAsync();
    co_await LoadAsync(onProgress, onTexture, budgetMs, concurrency);
}

void TextureBundle::Load(std::function<void()> onDone) {
    TextureBundleRunner::Run(Finish(LoadAsync(), std::move(onDone)));
}
void TextureBundle::Reload(std::function<void()> onDone) {
    TextureBundleRunner::Run(Finish(ReloadAsync(), std::move(onDone)));
}
void TextureBundle::Unload(std::function<void()> onDone) {
    TextureBundleRunner::Run(Finish(UnloadAsync(), std::move(onDone)));
}

}  // namespace game
