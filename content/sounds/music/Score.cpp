/*
 * Turns short score texts into timed notes and chords, arranges the chords into parts, and plays a
 * whole piece as stereo sound. Melody and Chords split their text with Words and read it from left
 * to right, counting time in beats; Held and Figure make notes from a harmony, and Struck repeats
 * notes already held. Perform then gives each track to a Performer, where beats become seconds,
 * brings the line to its level and adds one hall shared by all. Mistakes in a text are logged and
 * reading goes on with a default. A harmony must stay in time order, because its end and its
 * current chord are found by position.
 */
#include "content/sounds/music/Score.h"

#include "content/sounds/synth/Chance.h"
#include "content/sounds/synth/Loudness.h"
#include "engine/core/Log.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <map>
#include <span>
#include <utility>

namespace content::music {

// Two times closer than this count as the same beat, so three thirds that add up to 3.9999 still
// meet a bar line at 4.
constexpr double Instant = 0.01;  // beats; times are sums of fractions

// The notes of b go behind those of a without sorting, so the result need not be in time order.
// Struck can take it as it is because it looks at every note; Phrases could not.
Notes operator+(Notes a, const Notes& b) {
    a.insert(a.end(), b.begin(), b.end());
    return a;
}

Notes FromBar(int bar, Notes notes) {
    for (Note& note : notes) note.At += bar * BeatsInBar;
    return notes;
}

Harmony operator+(Harmony a, const Harmony& b) {
    // The last chord marks the end, and everything in b moves by that much: after two full bars, a
    // chord at beat 0 lands on beat 8.
    const double end = a.empty() ? 0 : a.back().At + a.back().Length;
    for (Chord chord : b) {
        chord.At += end;
        a.push_back(std::move(chord));
    }
    return a;
}

// ---- reading ----

/// Words between blanks; a bar line is a word, and so is all that stands in brackets.
static std::vector<std::string_view> Words(std::string_view text) {
    std::vector<std::string_view> words;
    for (size_t i = 0; i < text.size();) {
        if (text[i] == ' ') {
            ++i;
            continue;
        }
        size_t end = i + 1;
        if (text[i] != '|') {
            bool isInside = text[i] == '[';
            // Blanks inside brackets do not end the word, so "[D4 F#4]:2" stays whole. A bar line
            // ends it even there.
            for (; end < text.size() && text[end] != '|' && (isInside || text[end] != ' '); ++end) {
                if (text[end] == '[') isInside = true;
                if (text[end] == ']') isInside = false;
            }
        }
        words.push_back(text.substr(i, end - i));
        i = end;
    }
    return words;
}

static double Number(std::string_view text) {
    // from_chars leaves this 0 untouched when it fails, so an unreadable number counts as 0.
    // Characters after a valid number are ignored.
    double number = 0;
    if (std::from_chars(text.data(), text.data() + text.size(), number).ec != std::errc())
        engine::Log::Error("no number in a score: ", text);
    return number;
}

/// Reads "F#" or "Bb" off the front: 0 is C.
static int PitchClass(std::string_view& text) {
    constexpr std::array FromA{9, 11, 0, 2, 4, 5, 7};
    if (text.empty() || text[0] < 'A' || text[0] > 'G') {
        engine::Log::Error("no name of a note in a score: ", text);
        // Emptying the text ends the loop in Melody that eats names from it; otherwise the same
        // bad letter would come back for ever.
        text = {};
        return 0;
    }
    int pitch = FromA[size_t(text[0] - 'A')];
    text.remove_prefix(1);
    // The result may leave 0..11: "Cb" gives -1 and "B#" gives 12. Pitch needs it that way,
    // ReadChord folds it back.
    for (; !text.empty() && (text[0] == '#' || text[0] == 'b'); text.remove_prefix(1)) pitch += text[0] == '#' ? 1 : -1;
    return pitch;
}

// Takes one name and one octave digit off the front, so that the next name of a bracket follows.
// "A4" is 9 + 12 * 5 = 69, and "Cb4" is -1 + 60 = 59, the same key as B3.
static int Pitch(std::string_view& text) {
    const int name = PitchClass(text);
    const int octave = text.empty() ? 0 : text[0] - '0';
    if (!text.empty()) text.remove_prefix(1);
    return name + 12 * (octave + 1);
}

/// "!A4:.5": takes the accent off the front and the length off the end.
struct Word {
    std::string_view What;
    bool IsAccent = false;
    double Length;  ///< As the one before, if it tells none.

    // The accent must go first and the length last, so that What keeps only the names. What still
    // points into the score text, which has to outlive the Word.
    Word(std::string_view text, double before) : What(text), Length(before) {
        if (What.starts_with('!')) {
            IsAccent = true;
            What.remove_prefix(1);
        }
        if (const size_t colon = What.find(':'); colon != What.npos) {
            Length = Number(What.substr(colon + 1));
            What = What.substr(0, colon);
        }
    }
    double Force(double usual) const { return std::min(1., usual + (IsAccent ? 0.2 : 0)); }
};

/// A phrase lies between two rests. It is sung towards its middle, and its end comes to rest.
static void Phrase(std::span<Note> phrase) {
    constexpr double Softest = 0.82, Swell = 0.24;
    // Needs at least one note, and the notes in time order: the first and the last give the span
    // by which each note is placed.
    const double from = phrase.front().At, length = phrase.back().At - from + phrase.back().Length;
    for (Note& note : phrase) {
        const double where = (note.At - from) / length;
        // The factor starts near 0.93, peaks at 1.06 when 28 % of the phrase is over, and stays at
        // 0.82 from 68 % on, where min holds the sine at its zero.
        note.Force =
            std::min(1., note.Force * (Softest + Swell * std::sin(synth::Pi * std::min(1., where * 1.25 + 0.15))));
    }
}

static void Phrases(Notes& notes) {
    size_t first = 0;
    // Runs one step past the last note so that the final phrase is closed too. The size is tested
    // first, which keeps notes[i] in range; without notes the loop never starts.
    for (size_t i = 1; i <= notes.size(); ++i) {
        const bool isEnd = i == notes.size() || notes[i].At > notes[i - 1].At + notes[i - 1].Length + Instant;
        if (!isEnd) continue;
        Phrase(std::span(notes).subspan(first, i - first));
        first = i;
    }
}

Notes Melody(std::string_view text, int higher) {
    Notes notes;
    double at = 0, length = 1, force = 0.7;
    int bars = 0;
    for (const std::string_view written : Words(text)) {
        if (written == "|") {
            // Only a check: the beat count is not corrected, so a bar that is too short shifts
            // everything after it.
            if (std::fabs(at - ++bars * BeatsInBar) > Instant)
                engine::Log::Error("bar ", bars, " ends at beat ", at, " in ", text);
            continue;
        }
        if (written.starts_with('<')) {
            force = Number(written.substr(1));
            continue;
        }
        Word word(written, length);
        // Rests hand on their length as well: after "_:2" a plain "A4" lasts 2 beats.
        length = word.Length;
        // Names in a bracket all start at the same beat, since time moves on once per word. A rest
        // adds no note but still takes its time, and that gap is where Phrases cuts.
        for (std::string_view& names = word.What; !names.empty() && names != "_";) {
            if (names[0] == '[' || names[0] == ']' || names[0] == ' ')
                names.remove_prefix(1);
            else
                notes.push_back({at, length, Pitch(names) + higher, word.Force(force)});
        }
        at += length;
    }
    // Has to wait until all notes are there, because the shape of a phrase depends on where it
    // ends.
    Phrases(notes);
    return notes;
}

static std::vector<int> StepsOf(std::string_view kind) {
    // Semitones above the root. "m9", "maj9", "9sus" and "13" leave the root out of the tones, so
    // there it is found only in the bass, and not even there if a slash names another.
    static const std::map<std::string_view, std::vector<int>> kinds{
        {"", {0, 4, 7}},         {"m", {0, 3, 7}},        {"5", {0, 7}},           {"+", {0, 4, 8}},
        {"dim", {0, 3, 6}},      {"sus", {0, 5, 7}},      {"6", {0, 4, 7, 9}},     {"m6", {0, 3, 7, 9}},
        {"7", {0, 4, 7, 10}},    {"m7", {0, 3, 7, 10}},   {"maj7", {0, 4, 7, 11}}, {"7sus", {0, 5, 7, 10}},
        {"m7b5", {0, 3, 6, 10}}, {"add9", {0, 2, 4, 7}},  {"madd9", {0, 2, 3, 7}}, {"m9", {2, 3, 7, 10}},
        {"maj9", {2, 4, 7, 11}}, {"9sus", {2, 5, 7, 10}}, {"13", {4, 9, 10, 2}}};
    const auto found = kinds.find(kind);
    if (found != kinds.end()) return found->second;
    engine::Log::Error("unknown chord in a score: ", kind);
    return {0, 4, 7};
}

static Chord ReadChord(std::string_view text) {
    const size_t slash = text.find('/');
    std::string_view over = slash == text.npos ? "" : text.substr(slash + 1), name = text.substr(0, slash);
    // Takes the root off the front, and what is left of the name is the kind that StepsOf looks
    // up, so this must come first.
    const int root = PitchClass(name);
    Chord chord{};
    for (const int step : StepsOf(name)) chord.Tones.push_back((root + step + 12) % 12);
    // "G/B" has the tones 7, 11 and 2 over the bass 11. The bass need not be one of the tones.
    // Adding 12 before the remainder keeps a "Cb" from going negative.
    chord.Bass = ((over.empty() ? root : PitchClass(over)) + 12) % 12;
    return chord;
}

Harmony Chords(std::string_view text) {
    Harmony all, bar, before;
    int bars = 0;
    // Times are known only once the bar is complete: two chords in bar 1 get 2 beats each, at 4
    // and 6. An empty bar adds no chord but still counts.
    const auto close = [&] {
        const double length = BeatsInBar / double(bar.size());
        for (size_t i = 0; i < bar.size(); ++i) {
            bar[i].At = bars * BeatsInBar + double(i) * length;
            bar[i].Length = length;
            all.push_back(bar[i]);
        }
        before = std::exchange(bar, {});
        ++bars;
    };
    for (const std::string_view word : Words(text)) {
        if (word == "|")
            close();
        else if (word == "%")
            bar = before;
        else
            bar.push_back(ReadChord(word));
    }
    // The last bar may lack its bar line; if it has one, nothing is left here and no bar is added.
    if (!bar.empty()) close();
    return all;
}

// ---- arranging ----

bool Belongs(const Chord& chord, int pitch) { return std::ranges::find(chord.Tones, pitch % 12) != chord.Tones.end(); }

// The harmony must not be empty. A beat before the first chord gets the first, one after the end
// the last. The reference points into the harmony and lives no longer than it does.
const Chord& ChordAt(const Harmony& harmony, double beat) {
    const Chord* chord = &harmony.front();
    for (const Chord& later : harmony)
        if (later.At <= beat + Instant) chord = &later;
    return *chord;
}

static double EndOf(const Harmony& harmony) { return harmony.back().At + harmony.back().Length; }

/// What it costs to go from one position of the hands to the next: far ways, leaps, all in one direction.
static double Effort(const std::vector<int>& from, const std::vector<int>& to, int low, int high) {
    // Twice the distance between the middle of the position and the middle of the range. It weighs
    // fully for the first chord and little afterwards, just enough to keep the hands from drifting
    // away.
    const double offCentre = std::abs(to.front() + to.back() - (low + high));
    if (from.empty()) return offCentre;
    double effort = 0.15 * offCentre;
    int up = 0, down = 0;
    // Both positions must have the same number of voices. From 60 64 67 to 60 65 69 costs 0 + 1 +
    // 2, without the surcharge for moving all one way, since one voice stays.
    for (size_t i = 0; i < from.size(); ++i) {
        const int way = to[i] - from[i];
        effort += std::abs(way) + (std::abs(way) > 5 ? 4 : 0);
        up += way > 0;
        down += way < 0;
    }
    return effort + (up == int(from.size()) || down == int(from.size()) ? 3 : 0);
}

/// The close position of a chord that is reached most easily.
static std::vector<int> Nearest(const Chord& chord, const std::vector<int>& hands, int voices, int low, int high) {
    std::vector<int> best;
    double least = 1e9;
    for (int lowest = low; lowest <= high; ++lowest) {
        std::vector<int> position;
        for (int pitch = lowest; pitch <= high && int(position.size()) < voices; ++pitch)
            if (Belongs(chord, pitch)) position.push_back(pitch);
        // A higher start can only find fewer tones, so the search is over. If nothing fits at all,
        // the result is empty, the chord stays silent and the next one starts afresh.
        if (int(position.size()) < voices) break;
        const double effort = Effort(hands, position, low, high);
        // Equal effort keeps the earlier, lower position. This also skips repeats, as starts
        // between two chord tones give the same position.
        if (effort >= least) continue;
        least = effort;
        best = position;
    }
    return best;
}

Notes Held(const Harmony& harmony, int voices, int low, int high, double force) {
    constexpr double Longest = 8;  // beats; then it is played anew
    Notes notes;
    std::vector<int> hands;
    for (const Chord& chord : harmony) {
        hands = Nearest(chord, hands, voices, low, high);
        for (const int pitch : hands) {
            // A voice that keeps its pitch is lengthened instead of struck again. With one chord
            // for three bars of 4 beats, the first notes grow to 8, and the third bar gets new
            // ones.
            const auto held = std::find_if(notes.rbegin(), notes.rend(), [&](const Note& note) {
                return note.Pitch == pitch && std::fabs(note.At + note.Length - chord.At) < Instant &&
                       note.Length < Longest - Instant;
            });
            if (held != notes.rend())
                held->Length += chord.Length;
            else
                notes.push_back({chord.At, chord.Length, pitch, force});
        }
    }
    return notes;
}

/// The bass of a chord is number 1, and its tones above that are counted on.
static int Tone(const Chord& chord, int number, int low) {
    // For G/B with low at 40, number 1 climbs to 47, number 2 is 50 and number 3 is 55. Numbers
    // above 1 need a chord with tones, or the count would never end.
    int pitch = low;
    while (pitch % 12 != chord.Bass) ++pitch;
    while (number > 1)
        if (Belongs(chord, ++pitch)) --number;
    return pitch;
}

Notes Figure(const Harmony& harmony, std::string_view figure, int low, double force) {
    struct Step {
        double At, Length;
        int Tone;
        double Force;
    };
    std::vector<Step> steps;
    double length = 0.5, total = 0;
    for (const std::string_view text : Words(figure)) {
        const Word word(text, length);
        length = word.Length;
        if (word.What != "_") steps.push_back({total, length, int(Number(word.What)), word.Force(force)});
        total += length;
    }
    // A figure repeats after whole bars: 6 beats of steps begin anew every 8. It must fill some
    // time, for a total of 0 would leave the loop below standing still.
    const double every = std::ceil(total / BeatsInBar - Instant) * BeatsInBar, end = EndOf(harmony);
    Notes notes;
    for (double bar = 0; bar < end - Instant; bar += every)
        for (const Step& step : steps) {
            const double at = bar + step.At;
            // The tone is looked up at the beat where it sounds, so one figure follows chords that
            // change within it. Steps past the end are dropped, but a last note may ring beyond
            // it.
            if (at < end) notes.push_back({at, step.Length, Tone(ChordAt(harmony, at), step.Tone, low), step.Force});
        }
    return notes;
}

Notes Struck(const Notes& held, std::string_view steps, double length, double force) {
    double end = 0;
    // The note that ends last need not be the last in the list, so all are asked.
    for (const Note& note : held) end = std::max(end, note.At + note.Length);
    Notes notes;
    for (double bar = 0; bar < end - Instant; bar += BeatsInBar)
        for (size_t i = 0; i < steps.size(); ++i) {
            if (steps[i] == '.') continue;
            const double at = bar + double(i) * BeatsInBar / double(steps.size()), harder = steps[i] == 'X' ? 0.15 : 0;
            // Both tests lean the same way by an Instant: at a chord change the new notes are
            // struck and the old ones, which end there, are not.
            for (const Note& note : held)
                if (note.At <= at + Instant && note.At + note.Length > at + Instant)
                    notes.push_back({at, length, note.Pitch, std::min(1., force + harder)});
        }
    return notes;
}

// Drums share this one value, so Performer tells their takes apart by length and force alone.
constexpr int NoPitch = 60;

Notes Drummed(std::string_view steps, int fromBar, int bars) {
    // Sixteen characters make steps of a quarter beat. Force is the digit over 9, so '9' gives 1
    // and '3' a third.
    const double length = BeatsInBar / double(steps.size());
    Notes notes;
    for (int bar = fromBar; bar < fromBar + bars; ++bar)
        for (size_t i = 0; i < steps.size(); ++i)
            if (steps[i] != '.')
                notes.push_back({bar * BeatsInBar + double(i) * length, length, NoPitch, (steps[i] - '0') / 9.});
    return notes;
}

Notes AtBars(std::initializer_list<int> bars, double length, double beatsBefore) {
    Notes notes;
    // Bars count from 0: bar 8 with 4 beats before it starts at beat 28, which suits a sound that
    // leads into the bar.
    for (const int bar : bars) notes.push_back({bar * BeatsInBar - beatsBefore, length, NoPitch, 0.8});
    return notes;
}

// ---- playing ----

namespace {

/// Plays each note in two takes and uses them again, by turns or left and right.
class Performer {
public:
    // Keeps references only, so piece and track must outlive the performer.
    Performer(const Piece& piece, const Track& track) : _piece(piece), _track(track) {}

    synth::Stereo Play() {
        constexpr double LateAtMost = 0.007;  // seconds; hands are not machines
        synth::Stereo line;
        for (const Note& note : _track.Written) {
            // Lateness and loudness belong to the single note and not to the take, which is shared
            // by many.
            const double at = _piece.Seconds(note.At) + synth::Between(0, LateAtMost),
                         loudness = synth::Between(0.93, 1);
            if (_track.IsSection) {
                line.Add(Take(note, 0), at, loudness, -0.9);
                line.Add(Take(note, 1), at + synth::Between(0, LateAtMost), loudness, 0.9);
            } else {
                line.Add(Take(note, ++_turn % 2), at, loudness, _track.Side);
            }
        }
        return line;
    }

private:
    const synth::Signal& Take(const Note& note, size_t number) {
        // Length and force are cut to coarse steps so that similar notes share a take: forces 0.7
        // and 0.74 both give 8. The first note to ask decides how it sounds. References stay valid
        // because a map does not move its entries.
        synth::Signal& take = _takes[{note.Pitch, int(note.Length * 48), int(note.Force * 12)}][number];
        // A new entry starts empty, and that marks a take not yet played.
        if (take.Size() == 0) {
            // Pitch 69 is A4 at 440 Hz, and 12 steps double it, so 57 gives 220.
            const double frequency = 440 * std::exp2((note.Pitch - 69) / 12.);
            take = _track.Player->Play(frequency, _piece.Seconds(note.Length), note.Force);
        }
        return take;
    }

    const Piece& _piece;
    const Track& _track;
    std::map<std::array<int, 3>, std::array<synth::Signal, 2>> _takes;
    // Counts through the whole track, not for each pitch, so a note repeated at once gets the
    // other take.
    size_t _turn = 0;
};

}  // namespace

synth::Stereo Perform(const Piece& piece, bool loops) {
    constexpr double TuneLoudness = -20;  // LUFS, before the whole is brought to its level
    synth::Stereo dry, toHall;
    for (const Track& track : piece.Tracks) {
        const synth::Stereo line = Performer(piece, track).Play();
        // The finished line is measured, so an instrument's own loudness cancels out: a line at
        // -14 with a Level of -3 is changed by -20 - 3 + 14 = -9 dB.
        const double gain =
            synth::FromDecibels(TuneLoudness + track.Level - synth::Loudness(line, synth::Measure::Whole));
        dry.Add(line, 0, gain);
        // Includes the gain, so a track's share in the hall follows its level.
        toHall.Add(line, 0, gain * track.Hall);
    }
    synth::Stereo hall = synth::Hall(toHall, 2.1, 2.2, 5200, 0.022);
    hall.Each([](synth::Signal& side) { side.HighPass(180); });
    dry.Add(hall, 0, 0.8).Each([](synth::Signal& side) { side.HighPass(34); });
    // Must come last, when the hall is already mixed in. The loop length follows from Bars, not
    // from the last note: 8 bars at tempo 120 are 32 beats, or 16 s.
    if (loops) dry.Loop(piece.Seconds(piece.Bars * BeatsInBar));  // the hall rings on into the first bar
    return dry;
}

}  // namespace content::music
