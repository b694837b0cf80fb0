// Marks in the music what a teacher would, and tells who of the players is heard.
#include "tools/sounds/Commands.h"

#include "content/sounds/music/Score.h"
#include "content/sounds/synth/Loudness.h"

#include <cmath>
#include <cstdio>
#include <string>

namespace tools {

using namespace content::music;
using content::synth::Hearing, content::synth::Stereo;

namespace {

// Pitches count semitones as MIDI does: 60 is C4 (60 / 12 - 1 = 4) and 69 is A4. They must not be
// negative.
std::string NameOf(int pitch) {
    static const char* const names[] = {"C", "C#", "D", "Eb", "E", "F", "F#", "G", "Ab", "A", "Bb", "B"};
    return names[pitch % 12] + std::to_string(pitch / 12 - 1);
}

const Note* At(const Notes& notes, double beat) {
    // The first note that sounds at this beat, or null in a rest. The 0.01 settles the borders: at
    // beat 2 a note that ends there is over, and one that starts there counts.
    for (const Note& note : notes)
        if (note.At <= beat + 0.01 && note.At + note.Length > beat + 0.01) return &note;
    return nullptr;
}

// The note with the next later start, whatever the order of the list; null after the last one.
// Notes that start together with this one don't count.
const Note* After(const Notes& notes, const Note& note) {
    const Note* next = nullptr;
    for (const Note& later : notes)
        if (later.At > note.At + 0.01 && (!next || later.At < next->At)) next = &later;
    return next;
}

/// A long note on the beat belongs to the chord, or moves on by a step.
void MarkForeignNotes(const Piece& piece, const Notes& tune) {
    int strong = 0, inside = 0;
    for (const Note& note : tune) {
        // Strong means at least 0.9 beats long and starting on a whole beat.
        if (note.Length < 0.9 || std::fabs(note.At - std::round(note.At)) > 0.01) continue;
        ++strong;
        const Chord& chord = ChordAt(piece.Chords, note.At);
        // The bass is asked for separately, as it need not be a note of the chord. It is compared
        // without its octave.
        if (note.Pitch % 12 == chord.Bass || Belongs(chord, note.Pitch)) {
            ++inside;
            continue;
        }
        const Note* next = After(tune, note);
        // Two semitones are the widest step: B to C passes, B to D is told. A foreign note at the
        // very end has nowhere to go and is told too.
        if (!next || std::abs(next->Pitch - note.Pitch) > 2)
            std::printf("  beat %g: %s is foreign to the chord and does not resolve by step\n", note.At,
                        NameOf(note.Pitch).c_str());
    }
    std::printf("  %d of %d long notes on the beat belong to the chord\n", inside, strong);
}

/// Tune and bass must not move side by side at each change of chord.
void MarkParallels(const Piece& piece, const Notes& tune) {
    for (size_t i = 1; i < piece.Chords.size(); ++i) {
        const Chord &from = piece.Chords[i - 1], &to = piece.Chords[i];
        // Just before the change, to catch the note that still sounds over the old chord.
        const Note *before = At(tune, to.At - 0.1), *now = At(tune, to.At);
        // In a rest, or if one of the two stays where it is, nothing moves in parallel.
        if (!before || !now || from.Bass == to.Bass || before->Pitch == now->Pitch) continue;
        // Distance in semitones without the octave; the 12 keeps it from going negative. G over C
        // is (67 - 0 + 12) % 12 = 7, and A over D is (69 - 2 + 12) % 12 = 7 as well: parallel
        // fifths.
        const int first = (before->Pitch - from.Bass + 12) % 12, second = (now->Pitch - to.Bass + 12) % 12;
        if (first != second || (first != 0 && first != 7)) continue;
        std::printf("  beat %g: parallel %s between tune and bass\n", to.At, first == 0 ? "octaves" : "fifths");
    }
}

/// Each player against all the others.
void TellWhoIsHeard(const Piece& piece) {
    std::vector<Stereo> alone;
    Stereo all;
    for (const Track& track : piece.Tracks) {
        // A copy of the piece with a single track, so chords and tempo stay the same for each
        // player.
        Piece solo = piece;
        solo.Tracks = {track};
        alone.push_back(Perform(solo, true));
        all.Add(alone.back());
    }
    for (size_t i = 0; i < alone.size(); ++i) {
        // The sum without this player. Add changes what it is called on, so it works on a copy;
        // the sum is needed again for the next one.
        const Hearing mine(alone[i]), others(Stereo(all).Add(alone[i], 0, -1));
        const Notes& notes = piece.Tracks[i].Written;
        size_t heard = 0;
        // A note stands out if it rises above the others in at least two bands during its first
        // 0.3 s.
        for (const Note& note : notes)
            heard += mine.BandsAbove(others, piece.Seconds(note.At), piece.Seconds(note.At) + 0.3) > 1;
        // Rounded down: 2 of 3 give 66. Each track needs at least one note, as their number is the
        // divisor.
        std::printf("  %-16s %3zu %% of the notes stand out\n", piece.Tracks[i].Player->Name,
                    100 * heard / notes.size());
    }
}

}  // namespace

int Score(std::string_view part) {
    for (const Composition& composition : Compositions()) {
        if (std::string_view(composition.Name).find(part) == std::string_view::npos) continue;
        const Piece piece = composition.Write();
        std::printf("%s: %d bars, %.1f s\n", composition.Name, piece.Bars, piece.Seconds(piece.Bars * BeatsInBar));
        TellWhoIsHeard(piece);
        // Without a tune there is nothing to hold against chords and bass; otherwise Tune is the
        // index of its track.
        if (piece.Tune == NoTune) continue;
        const Notes& tune = piece.Tracks[size_t(piece.Tune)].Written;
        MarkForeignNotes(piece, tune);
        MarkParallels(piece, tune);
    }
    return 0;
}

}  // namespace tools
