// For whoever makes sounds.
#include "tools/sounds/Commands.h"

#include <cstdio>

int main(int count, char** arguments) {
    const auto argument = [&](int i) { return i < count ? std::string_view(arguments[i]) : std::string_view(); };
    if (argument(1) == "list") return tools::List(argument(2), argument(3));
    std::puts("sounds list [PART OF A NAME [FOLDER]]    makes clips, writes them if there is a folder, and tells their length,\n"
              "                                         loudness and faults");
    return 1;
}
