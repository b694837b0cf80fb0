#pragma once
#include "engine/core/Delegate.h"
#include "engine/core/Maths.h"

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// A player written down: a line for each thing that it does, seconds first. What follows a # is a comment.
///
///     0.5 axis MoveY 1            2   key Escape              3 touch 1 down 200 300
///     2   press Attack            2   key LeftShift down      3 touch 1 move 260 300
///     2.2 release Attack          2   mouse 640 360           3 touch 1 up
///     3   look 40 -5              2   click 640 360           4 picture roofs
///     3   look 90 0 0.5           2   wheel -2                5 type A name
///     2   film landing 3          4 scene Golem               9 quit
///
/// What the scene shows of itself by `Watch` can be expected, and what content offers can be called into it:
///
///     5 expect hero Flight        9 expect speed > 50         5 call Golem
///
/// `axis`, `press` and `release` take named inputs, `key` takes any `Control` (without down or up it is tapped). `look`
/// turns the view right and up by degrees, at once or over some seconds. Places are pixels from the lower left. `film`
/// records for so many seconds. `expect` compares text, or a number by =, < or >; what is otherwise is an error in the
/// log, which fails a headless run.
class Script {
public:
    /// Both throw on a line that they don't understand, with its file and number.
    static Script Load(const std::filesystem::path& file);
    static Script Parse(std::string_view text, std::string name = "script");

    /// Makes `call NAME` do something in the running scene; until the owner of `call` goes, if it has one.
    static void Offer(std::string name, Delegate<void()> call);
    static std::vector<std::string> Offered();  ///< What can be called now.
    static void Call(std::string_view name);    ///< Nothing happens when nobody offers it.

    /// Feeds what is due before the frame that begins at `time`.
    void Feed(double time);
    bool HasQuit() const { return _hasQuit; }
    double Length() const;  ///< Until its last line.

    std::function<void(const std::string& name)> OnPicture;
    std::function<void(const std::string& name, double seconds)> OnFilm;

private:
    struct Step {
        double Time;
        std::function<void(Script&)> Do;
    };
    struct Turn {
        double Until;
        Vec2 Left;  ///< Degrees.
    };
    class Reader;
    struct Commands;

    void FeedTurns(double time);

    std::vector<Step> _steps;
    size_t _next = 0;
    std::vector<Turn> _turns;
    double _lastTime = 0;
    bool _hasQuit = false;
};

}  // namespace engine
