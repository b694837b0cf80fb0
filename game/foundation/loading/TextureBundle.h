#pragma once
#include "engine/core/Event.h"
#include "engine/core/RoutineHandle.h"
#include "game/foundation/loading/TextureBundleBindings.h"

#include <functional>

namespace game {

enum class TextureBundleState {
    Idle,
    Disabled,  ///< Content has no bindings: there is nothing to load.
    Loading,
    Ready,  ///< Materials show their textures.
    Unloading,
    Failed,  ///< `TextureBundle::LastError` tells why. The next load tries again.
};

struct TextureBundleProgress {
    TextureBundleState State;
    float Value;  ///< 0..1
    int Loaded, Total;
    std::string TextureName;
};

/// Brings the textures that lie in one file beside the program, some milliseconds in each frame, and gives them to the
/// materials. It begins with the program; a loading screen waits for `EnsureLoadedAsync` and shows how far it is.
class TextureBundle {
public:
    static constexpr float DefaultBudgetMs = 4;   ///< In each frame.
    static constexpr int DefaultConcurrency = 8;  ///< Textures on their way at once.
    using OnProgress = std::function<void(float share)>;
    using OnTexture = std::function<void(const std::string& name)>;

    static TextureBundleState State() { return Now.State; }
    static float Progress() { return Now.Value; }
    static const std::string& CurrentTextureName() { return Now.TextureName; }
    static int LoadedCount() { return Now.Loaded; }  ///< Missing ones included.
    static int TotalCount() { return Now.Total; }
    static bool IsReady() { return State() == TextureBundleState::Ready; }
    static bool IsDisabled() { return State() == TextureBundleState::Disabled; }
    static bool IsBusy() { return Busy; }
    static std::string StatusLine();
    static inline Event<const TextureBundleProgress&> ProgressChanged;

    static inline std::string LastError, BundlePath;
    static inline bool Verbose = false;  ///< Tells of each texture in the log.

    // Routines that the caller runs.

    /// Nothing more to do when it is ready.
    static Routine EnsureLoadedAsync(OnProgress onProgress = {}, OnTexture onTexture = {},
                                     float budgetMs = DefaultBudgetMs, int concurrency = DefaultConcurrency);
    static Routine LoadAsync(OnProgress onProgress = {}, OnTexture onTexture = {}, float budgetMs = DefaultBudgetMs,
                             int concurrency = DefaultConcurrency);
    static Routine ReloadAsync(OnProgress onProgress = {}, OnTexture onTexture = {}, float budgetMs = DefaultBudgetMs,
                               int concurrency = DefaultConcurrency);
    static Routine UnloadAsync();

    // The same by themselves, whatever becomes of the scene. `onDone` follows also when it failed.

    static void Load(std::function<void()> onDone = {});
    static void Reload(std::function<void()> onDone = {});
    static void Unload(std::function<void()> onDone = {});

    /// Once, before the first scene.
    static void Startup();

private:
    class Work;  // marks it as busy
    struct Callbacks {
        OnProgress Progress;
        OnTexture Texture;
    };

    static Routine Begin();
    static Routine Run(Callbacks callbacks, float budgetMs, int concurrency);
    static Routine LoadTextures(Callbacks callbacks, float budgetMs, int concurrency);
    static Routine ApplyBindings(Callbacks callbacks, float budgetMs);
    static void Report(TextureBundleState state, float progress, std::string name = {},
                       const Callbacks& callbacks = {});
    static void Fail(std::string reason);
    static void LetGo();

    static inline TextureBundleProgress Now{};
    static inline bool Busy = false;
};

}  // namespace game
