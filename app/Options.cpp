/*
 * Turns the words of the command line into the driver's settings, in one pass from left to right.
 * A word or value that doesn't fit ends the reading with an exception, whose text main prints.
 * What a headless run needs and wasn't given is filled in after the last word, so --headless may
 * stand anywhere among the options. main also calls GoHeadless by itself when there is no display,
 * on settings that were already read.
 */
#include "app/Options.h"

#include "engine/core/Text.h"

#include <span>
#include <stdexcept>

namespace app {

using engine::Concat;

// The text is included as the initializer, so usage.txt has to hold quoted C++ string literals,
// not bare text.
const char* const Options::Usage =
#include "app/usage.txt"
    ;

namespace {

constexpr double HeadlessSeconds = 5;
constexpr int HeadlessRate = 30;
constexpr int MostPixels = 16384;  // on a side

double Positive(std::string_view option, std::string_view text) {
    const std::optional<double> number = engine::ToNumber(text);
    // Asking for "not greater than 0" also turns down NaN, which a test for "at most 0" would let
    // through.
    if (!number || !(*number > 0))
        throw std::runtime_error(Concat(option, " needs a positive number, not \"", text, "\""));
    return *number;
}

engine::Int2 ReadSize(std::string_view text) {
    const size_t x = text.find('x');
    const std::optional<int> width = engine::ToWholeNumber(text.substr(0, x));
    // Without an x, x + 1 would wrap round to 0 and the whole text would be read again as the
    // height: "720" would pass for 720x720.
    const std::optional<int> height = x == text.npos ? std::nullopt : engine::ToWholeNumber(text.substr(x + 1));
    if (!width || !height || *width < 1 || *height < 1 || *width > MostPixels || *height > MostPixels)
        throw std::runtime_error(Concat("--size needs something like 1280x720, not \"", text, "\""));
    return {*width, *height};
}

}  // namespace

Options Options::Read(int count, char** arguments) {
    Options options;
    engine::Driver::Settings& run = options.Run;
    // Holds only as long as neither a scene, a size nor a headless run is asked for; each of these
    // clears it.
    run.AsLastTime = true;
    const std::span<char*> words(arguments + 1, size_t(count - 1));
    for (size_t i = 0; i < words.size(); ++i) {
        const std::string_view option = words[i];
        if (option == "--help" || option == "-h") {
            options.Help = true;
            continue;
        }
        if (option == "--scenes") {
            options.ListScenes = true;
            continue;
        }
        if (option == "--headless") {
            run.Headless = true;
            continue;
        }
        if (!option.starts_with("--")) throw std::runtime_error(Concat("unexpected \"", option, "\"; try --help"));
        if (i + 1 == words.size()) throw std::runtime_error(Concat(option, " needs a value; try --help"));
        // Takes the next word whatever it looks like, and moves i past it so that the loop doesn't
        // read it as an option.
        const std::string_view value = words[++i];
        if (option == "--scene")
            run.Scene = value, run.AsLastTime = false;
        else if (option == "--seconds")
            run.Seconds = Positive(option, value);
        else if (option == "--fps")
            run.FramesPerSecond = std::max(1, engine::RoundToInt(Positive(option, value)));
        else if (option == "--script")
            run.Script = engine::Script::Load(value);
        else if (option == "--out")
            run.Out = value;
        else if (option == "--size")
            run.Size = ReadSize(value), run.AsLastTime = false;
        else
            throw std::runtime_error(Concat("there is no option ", option, "; try --help"));
    }
    if (run.Headless) options.GoHeadless();
    return options;
}

void Options::GoHeadless() {
    Run.Headless = true;
    Run.AsLastTime = false;
    // 0 means that no rate was given. Read keeps to that by raising a rate such as 0.3, which
    // rounds to 0, to 1.
    if (Run.FramesPerSecond == 0) Run.FramesPerSecond = HeadlessRate;
    if (Run.Out.empty()) Run.Out = "out";
    if (Run.Scene.empty()) Run.Scene = "Game";
    // One second longer than the script, but at least 5: a script of 3 seconds gives 5, one of 12
    // gives 13.
    if (Run.Seconds == 0) Run.Seconds = std::max(HeadlessSeconds, Run.Script ? Run.Script->Length() + 1 : 0);
}

}  // namespace app
