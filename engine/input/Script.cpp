/*
 * Plays input from a text file in which each line gives a time in seconds, a command and what
 * belongs to it. `Parse` turns the lines into steps sorted by time, with their arguments already
 * read, so mistakes in writing throw before anything runs. `Feed`, given the current time in each
 * frame, runs the steps that are due and spreads slow turns of the view over the frames; what they
 * do goes mostly to `InputFeed` and counts from its next `BeginFrame`. Failed expectations are
 * logged, and the script goes on.
 */
#include "engine/input/Script.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/input/Input.h"
#include "engine/platform/Files.h"
#include "engine/platform/Watch.h"
#include "engine/scene/Scene.h"

#include <algorithm>
#include <map>
#include <stdexcept>

namespace engine {

/// One line, word by word.
class Script::Reader {
public:
    // `place` is the script's name and line number, and stands in front of every message.
    Reader(std::string_view line, std::string place) : _rest(line), _place(std::move(place)) {}

    // For lines that make no sense; ends the reading. `Report` is for what goes wrong while
    // playing and only logs.
    [[noreturn]] void Fail(const std::string& problem) const { throw std::runtime_error(_place + ": " + problem); }

    void Report(const std::string& problem) const { Log::Error(_place, ": ", problem); }

    // Skips blanks as it looks, which `Word` and `Rest` rely on. If only blanks are left, the
    // search finds nothing and the whole remainder goes.
    bool IsAtEnd() {
        _rest.remove_prefix(std::min(_rest.find_first_not_of(" \t\r"), _rest.size()));
        return _rest.empty();
    }
    std::string Word(const char* what) {
        if (IsAtEnd()) Fail(Concat("expected ", what, ", found the end of the line"));
        const std::string word(_rest.substr(0, _rest.find_first_of(" \t\r")));
        _rest.remove_prefix(word.size());
        return word;
    }
    float Number(const char* what) {
        const std::string word = Word(what);
        const std::optional<double> number = ToNumber(word);
        if (!number) Fail(Concat("expected ", what, ", found \"", word, "\""));
        return float(*number);
    }
    Vec2 Point() {
        const float x = Number("x in pixels");
        return {x, Number("y in pixels")};
    }
    Control Key() {
        const std::string name = Word("a key or button");
        const std::optional<Control> key = ControlNamed(name);
        if (!key) Fail(Concat("there is no key or button called ", name));
        return *key;
    }
    std::string FileName(const char* what) {
        const std::string name = Word(what);
        if (name.find('/') != std::string::npos) Fail(Concat(what, " is no path"));
        return name;
    }
    // Trims both ends but keeps the blanks between words. Nothing is left afterwards, so the check
    // for too much on a line passes.
    std::string Rest() {
        IsAtEnd();
        const std::string rest(_rest.substr(0, _rest.find_last_not_of(" \t\r") + 1));
        _rest = {};
        return rest;
    }

private:
    // Looks into the script's text without owning it. Actions that keep a copy of the reader run
    // when that text may be gone, so they may only call `Fail` and `Report`.
    std::string_view _rest;
    std::string _place;
};

namespace {

// Made at the first call, so offers can be made while other statics are still being set up.
std::map<std::string, Delegate<void()>, std::less<>>& Offers() {
    static std::map<std::string, Delegate<void()>, std::less<>> offers;
    return offers;
}

/// What a `Watch` shows, as a script would write it.
std::string Shown(const Json& value) {
    const std::string* text = value.Text();
    return text ? *text : value.Write();
}

bool IsAsExpected(const Json& value, char relation, const std::string& expected) {
    // If both are numbers they are compared as numbers, so 5 equals 5.0; otherwise the written
    // forms must match. Larger and smaller are false unless both are numbers.
    const std::optional<double> number = value.Number(), limit = ToNumber(expected);
    if (relation == '<') return number && limit && *number < *limit;
    if (relation == '>') return number && limit && *number > *limit;
    return number && limit ? *number == *limit : Shown(value) == expected;
}

// Press and release enter the queue together; `BeginFrame` holds the release back for a frame, so
// the click is seen.
void Click(Vec2 place) {
    InputFeed::MoveMouse(place, place - Input::MousePosition());
    InputFeed::Set(Control::MouseLeft, 1);
    InputFeed::Set(Control::MouseLeft, 0);
}

}  // namespace

/// Each reads what follows its word and returns what to do when the time has come.
struct Script::Commands {
    using Action = std::function<void(Script&)>;
    using ByWord = std::map<std::string, std::function<Action(Reader&)>, std::less<>>;
    static const ByWord All;

    // The name is read while parsing but looked up only when the step runs, because on-screen
    // controls come and go.
    static Action SetNamed(Reader& line, float value) {
        const std::string input = line.Word("the name of an input");
        return [input, value, line](Script&) {
            if (!Input::Exists(Name(input))) line.Fail("there is no input called " + input);
            InputFeed::Set(Name(input), value);
        };
    }
};

const Script::Commands::ByWord Script::Commands::All{
    {"press", [](Reader& line) { return SetNamed(line, 1); }},
    {"release", [](Reader& line) { return SetNamed(line, 0); }},
    {"axis",
     [](Reader& line) -> Action {
         // `SetNamed` reads the name itself, yet the value behind it is needed first. So the copy
         // stays at the name while `line` moves past both, and `Parse` finds nothing left over.
         Reader atName = line;
         line.Word("the name of an axis");
         return SetNamed(atName, line.Number("its value"));
     }},
    {"look",
     [](Reader& line) -> Action {
         const float right = line.Number("degrees to the right"), up = line.Number("degrees up");
         const double seconds = line.IsAtEnd() ? 0 : line.Number("seconds");
         return [=](Script& self) {
             if (!Input::IsInPlay()) Log::Warning("a script looks around, but play does not have the input");
             // `_lastTime` is already the time of this frame here. With 0 seconds the turn is due
             // at once, and the same `Feed` completes it.
             self._turns.push_back({self._lastTime + seconds, {right, up}});
         };
     }},
    {"key",
     [](Reader& line) -> Action {
         const Control key = line.Key();
         const std::string how = line.IsAtEnd() ? "" : line.Word("down or up");
         if (!how.empty() && how != "down" && how != "up") line.Fail("expected down or up, found \"" + how + "\"");
         return [=](Script&) {
             // Without down or up both are sent: a tap that lasts one frame.
             if (how != "up") InputFeed::Set(key, 1);
             if (how != "down") InputFeed::Set(key, 0);
         };
     }},
    {"mouse",
     [](Reader& line) -> Action {
         const Vec2 place = line.Point();
         // The movement is worked out when the step runs, from where the pointer is then.
         return [=](Script&) { InputFeed::MoveMouse(place, place - Input::MousePosition()); };
     }},
    {"click",
     [](Reader& line) -> Action {
         const Vec2 place = line.Point();
         return [=](Script&) { Click(place); };
     }},
    {"wheel",
     [](Reader& line) -> Action {
         const float notches = line.Number("notches");
         return [=](Script&) { InputFeed::TurnWheel(notches); };
     }},
    {"touch",
     [](Reader& line) -> Action {
         const int finger = int(line.Number("the number of a finger"));
         const std::string how = line.Word("down, move or up");
         // Lifting needs no place, so this returns before one is read.
         if (how == "up") return [=](Script&) { InputFeed::TouchUp(finger); };
         if (how != "down" && how != "move") line.Fail("expected down, move or up, found \"" + how + "\"");
         const Vec2 place = line.Point();
         return [=](Script&) { (how == "down" ? InputFeed::TouchDown : InputFeed::TouchMove)(finger, place); };
     }},
    {"type", [](Reader& line) -> Action { return [text = line.Rest()](Script&) { InputFeed::Write(text); }; }},
    {"picture",
     [](Reader& line) -> Action {
         const std::string picture = line.FileName("a picture's name");
         return [=](Script& self) {
             if (self.OnPicture) self.OnPicture(picture);
         };
     }},
    {"film",
     [](Reader& line) -> Action {
         const std::string film = line.FileName("a film's name");
         const double seconds = line.Number("seconds");
         return [=](Script& self) {
             if (self.OnFilm) self.OnFilm(film, seconds);
         };
     }},
    {"expect",
     [](Reader& line) -> Action {
         // Copied before the words are read, to report the place later.
         const Reader place = line;
         std::string name = line.Word("what is shown"), expected = line.Rest();
         if (expected.empty()) line.Fail("expected what " + name + " should be");
         char relation = '=';
         // In `player health > 5` the first word is `player` and the rest `health > 5`. The sign
         // is found at 7, so the name becomes `player health` and 5 is expected. Without a sign,
         // as in `door open`, the rest is compared for equality.
         if (const size_t at = expected.find_first_of("=<>"); at != std::string::npos) {  // the name may have spaces
             relation = expected[at];
             if (at > 0) name += " " + expected.substr(0, expected.find_last_not_of(' ', at - 1) + 1);
             expected = expected.substr(std::min(expected.find_first_not_of(' ', at + 1), expected.size()));
         }
         return [=](Script&) {
             const Json value = Watch::Read(name);
             if (!IsAsExpected(value, relation, expected))
                 place.Report(Concat("expected ", name, " ", relation, " ", expected, ", found ", Shown(value)));
         };
     }},
    {"call",
     [](Reader& line) -> Action {
         const Reader place = line;
         const std::string name = line.Rest();
         if (name.empty()) line.Fail("expected what to call");
         return [=](Script&) {
             const auto offer = Offers().find(name);
             // An offer with an empty delegate counts as none. What the call throws is logged with
             // the line, so the script goes on.
             if (offer != Offers().end() && offer->second) try {
                     return offer->second();
                 } catch (const std::exception& error) { return place.Report(Concat(name, ": ", error.what())); }
             std::string all;
             for (const std::string& other : Offered()) all += " " + other;
             place.Report(Concat("nobody offers \"", name, "\"; there are", all));
         };
     }},
    {"scene",
     [](Reader& line) -> Action {
         const Reader place = line;
         const std::string name = line.Rest();
         return [=](Script&) {
             Log::Info(name);  // what is logged next belongs to it
             if (!Scene::Load(name)) place.Report("no scene is called " + name);
         };
     }},
    {"quit", [](Reader&) -> Action { return [](Script& self) { self._hasQuit = true; }; }},
};

Script Script::Load(const std::filesystem::path& file) {
    const std::optional<std::string> text = Files::Read(file);
    if (!text) throw std::runtime_error("cannot read the script " + file.string());
    return Parse(*text, file.string());
}

Script Script::Parse(std::string_view text, std::string name) {
    Script script;
    // Empty lines and comments count as well, so that the number fits the file.
    for (int number = 1; !text.empty(); ++number) {
        const size_t end = std::min(text.find('\n'), text.size());
        const std::string_view line = text.substr(0, end);
        // The last line may have no line break; then nothing is left and the loop ends.
        text.remove_prefix(std::min(end + 1, text.size()));

        // Cuts off comments before any command reads the line, so not even `type` can write a `#`.
        Reader reader(line.substr(0, line.find('#')), Concat(name, ":", number));
        if (reader.IsAtEnd()) continue;
        const double time = reader.Number("seconds");
        const std::string what = reader.Word("what to do");
        const auto command = Commands::All.find(what);
        if (command == Commands::All.end()) reader.Fail("nobody knows how to \"" + what + "\"");
        // Reads the arguments now; only the returned action waits for its time.
        script._steps.push_back({time, command->second(reader)});
        if (!reader.IsAtEnd()) reader.Fail("too much on this line: \"" + reader.Rest() + "\"");
    }
    // Stable, so steps of the same time run in the order of the file: a down stays before its up.
    std::ranges::stable_sort(script._steps, {}, &Step::Time);
    return script;
}

// A second offer of the same name replaces the first, and an empty delegate withdraws it.
void Script::Offer(std::string name, Delegate<void()> call) {
    Offers().insert_or_assign(std::move(name), std::move(call));
}

std::vector<std::string> Script::Offered() {
    std::vector<std::string> names;
    for (const auto& [name, call] : Offers())
        if (call) names.push_back(name);
    return names;
}

// Does nothing if nobody offers the name, while the command `call` reports it. Exceptions reach
// the caller.
void Script::Call(std::string_view name) {
    const auto offer = Offers().find(name);
    if (offer != Offers().end() && offer->second) offer->second();
}

// The steps are sorted, so the last one is the latest. A slow turn that it starts goes on beyond
// this.
double Script::Length() const { return _steps.empty() ? 0 : _steps.back().Time; }

void Script::Feed(double time) {
    // Must come before the steps: it needs `_lastTime` from the frame before, and turns that begin
    // now have no share yet.
    FeedTurns(time);
    constexpr double Rounding = 1e-6;  // frame times are sums of 1/60
    // Without the allowance, a step at 0.5 would come a frame late when the sum is 0.4999999.
    while (_next < _steps.size() && _steps[_next].Time <= time + Rounding && !_hasQuit) {
        _lastTime = time;
        // `_next` moves on before the action runs, so a step that throws isn't repeated.
        _steps[_next++].Do(*this);
    }
    // Turns whose time is over get all that is left, so rounding and uneven frames don't change
    // where the view ends up.
    std::erase_if(_turns, [&](Turn& turn) {
        if (turn.Until > time) return false;
        // Degrees become counts of the mouse: 5.5 degrees at 0.055 each are 100. The position
        // stays, only the movement is fed.
        InputFeed::MoveMouse(Input::MousePosition(), turn.Left / Input::MouseDegrees);
        return true;
    });
    _lastTime = time;
}

/// Each frame turns by its share of what is left.
void Script::FeedTurns(double time) {
    for (Turn& turn : _turns) {
        // `Feed` finishes these. Skipping them also keeps the divisor below above zero as long as
        // time doesn't run backwards.
        if (turn.Until <= time) continue;
        // For 90 degrees in one second, the frame at 0.25 takes a quarter, 22.5. At 0.5 it takes
        // 0.25 / 0.75, a third of the remaining 67.5, which is 22.5 again.
        const Vec2 now = turn.Left * float((time - _lastTime) / (turn.Until - _lastTime));
        InputFeed::MoveMouse(Input::MousePosition(), now / Input::MouseDegrees);
        turn.Left -= now;
    }
}

}  // namespace engine
