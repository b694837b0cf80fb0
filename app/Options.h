#pragma once
#include "engine/Driver.h"

namespace app {

/// What stands behind `./play`. Throws on what it doesn't understand.
struct Options {
    bool Help = false;
    bool ListScenes = false;
    engine::Driver::Settings Run;

    static Options Read(int count, char** arguments);
    void GoHeadless();  ///< With an end, and a place for what it writes.

    static const char* const Usage;
};

}  // namespace app
