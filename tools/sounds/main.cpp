// For whoever makes sounds.
#include "tools/sounds/Commands.h"

#include <cstdio>

// The first word picks the command, and what that command returns becomes the exit code of the
// program.
int main(int count, char** arguments) {
    // A missing argument reads as an empty view instead of going past the array: "sounds list" has
    // a count of 2, so arguments 2 and 3 are empty.
    const auto argument = [&](int i) { return i < count ? std::string_view(arguments[i]) : std::string_view(); };
    if (argument(1) == "list") return tools::List(argument(2), argument(3));
    if (argument(1) == "scenes") return tools::Scenes(argument(2), argument(3));
    if (argument(1) == "score") return tools::Score(argument(2));
    std::puts(
        "sounds list [PART OF A NAME [FOLDER]]      makes clips and tells their length, loudness and faults\n"
        "sounds scenes [PART OF A NAME [FOLDER]]    plays moments of the game and tells what is noticed in them\n"
        "sounds score [PART OF A NAME]              marks what a teacher would in the music\n"
        "With a folder, all that is played is written there.");
    // Reached with no command or an unknown one, so a calling script sees failure.
    return 1;
}
