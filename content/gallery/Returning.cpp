// From the menu into the game and back, ten times: each round tells what there is, so that one sees what stays behind.
#include "content/gallery/Gallery.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/scene/Application.h"
#include "engine/scene/Scene.h"
#include "game/foundation/loading/Stopwatch.h"

#include <fstream>

namespace content {

using namespace engine;

namespace {

constexpr int Rounds = 10;
constexpr double Stay = 0.5;  // seconds in each scene

/// Of memory that is in use.
int Megabytes() {
    // The file counts in pages, and 256 of them make a megabyte where a page has 4 KB. If it can't
    // be read, both numbers stay 0 and so does the result.
    constexpr long PagesPerMegabyte = 256;
    long whole = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> whole >> resident;
    return int(resident / PagesPerMegabyte);
}

// Counts the given objects and everything below them: one root with two childless children gives 1
// + 2 = 3.
int CountObjects(std::span<SceneObject* const> objects) {
    int count = int(objects.size());
    for (const SceneObject* object : objects) count += CountObjects(object->Children());
    return count;
}

class Traveller : public Component {
    void OnStarted() override {
        // Travel runs on this object, so it has to outlast the scenes that it loads.
        Object()->KeepAcrossScenes();
        StartRoutine(Travel());
    }
    void OnFrame() override {
        // The time since the last call of OnFrame, thus a whole frame with all that happened in
        // it.
        _longestFrame = std::max(_longestFrame, _frame.Milliseconds());
        _frame.Restart();
    }

    Routine Travel() {
        for (int round = 1; round <= Rounds; ++round)
            for (const char* scene : {"Menu", "Game"}) {
                // Reset before the load, so the number covers both the loading and the half second
                // after it.
                _longestFrame = 0;
                const SceneLoad load = Scene::LoadInSlices(scene);
                co_await Done(load);
                co_await RealSeconds(Stay);
                Log::Info("round ", round, ", ", scene, ": ", CountObjects(Scene::Roots()), " objects, ",
                          AudioSource::All().size(), " sounds, ", Megabytes(), " MB, longest frame ",
                          RoundToInt(_longestFrame), " ms");
            }
        // Reached after ten rounds of two scenes, twenty loads in all.
        Application::Quit();
    }

    game::Stopwatch _frame;
    float _longestFrame = 0;
};

Routine Build() {
    NewObject("Traveller")->Add<Traveller>();
    co_return;
}

const GalleryScene Added{"Returning", Build};

}  // namespace
}  // namespace content
