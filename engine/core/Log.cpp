/*
 * Passes each text on to one reader the first time it comes. The texts already seen and the
 * current reader are shared by all threads, under one mutex.
 */
#include "engine/core/Log.h"

#include <cstdio>
#include <mutex>
#include <unordered_set>

namespace engine {

static std::mutex Guard;  // workers log too
static std::unordered_set<std::string>& Written() {
    static std::unordered_set<std::string> texts;
    return texts;
}

static void Print(Log::Level level, const std::string& text) {
    constexpr const char* Marks[]{"", "warning: ", "error: "};
    std::fprintf(stderr, "%s%s\n", Marks[int(level)], text.c_str());
}
static Log::Reader Current = Print;

void Log::Write(Level level, std::initializer_list<TextPart> parts) {
    if (level < Lowest) return;
    const std::string text = Concat(parts);
    Reader reader;
    {
        const std::lock_guard lock(Guard);
        // The level does not count: a warning worded like an earlier info is dropped.
        if (!Written().insert(text).second) return;
        reader = Current;
    }
    // Outside the lock, so that a reader may log too.
    reader(level, text);
}

Log::Reader Log::SetReader(Reader reader) {
    const std::lock_guard lock(Guard);
    return std::exchange(Current, reader ? reader : Print);
}

void Log::Forget() {
    const std::lock_guard lock(Guard);
    Written().clear();
}

}  // namespace engine
