#pragma once
#include "engine/input/Script.h"
#include "engine/platform/Window.h"
#include "engine/video/VideoWriter.h"

#include <filesystem>
#include <fstream>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {

/// Runs the frame loop from a start to an end: in a window for a player, or headless with a script in his place. Then
/// it leaves pictures, `timings.json` and `state.jsonl` behind. Tests build a scene and use the same.
class Driver {
public:
    struct Settings {
        bool Headless = false;
        std::string Scene;        ///< By name; none: whatever has been asked for already.
        double Seconds = 0;       ///< 0: until the player or the script quits.
        int FramesPerSecond = 0;  ///< Fixed: every clock moves by exactly 1/n a frame. 0: the clock on the wall.
        Int2 Size{1280, 720};
        bool AsLastTime = false;  ///< Full screen, unless the player has gone back to a window. Needs a graphics card.
        std::optional<engine::Script> Script;
        std::filesystem::path Out;  ///< None: nothing is written.
    };
    explicit Driver(Settings settings);
    ~Driver();

    void Run();                ///< To the end.
    void Run(double seconds);  ///< So long, at a fixed frame rate.
    bool Step();               ///< One frame. False once the end has come.

    static int Errors();  ///< Logged since the last driver began, also while it ended.

private:
    void FollowForeground();
    void RestWhileMinimized();
    double FrameTime();
    bool IsOver() const;
    void TakePicture(const std::string& name);
    void TakePictures();
    void BeginFilm(const std::string& name, double seconds);
    void WriteState();
    void WriteTimings();
    void WriteMaterials();

    Settings _settings;
    std::unique_ptr<Window> _window;
    double _time = 0, _lastClock = 0, _nextState = 0;
    bool _hasEnded = false;
    std::vector<std::string> _picturesAsked, _picturesDue;
    std::unique_ptr<VideoWriter> _film;
    int _filmFrames = 0;  ///< That are still to come.
    std::ofstream _state;
};

}  // namespace engine
