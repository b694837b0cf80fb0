#pragma once
#include "engine/core/Text.h"

namespace engine {

/// What the program tells its developer. Each text is written once in a run, however often it comes up, so errors
/// of content can be reported where they are met, also in a frame call.
///
///     Log::Warning("no lock on ", *door);
class Log {
public:
    enum class Level { Info, Warning, Error };

    template <class... Parts>
    static void Info(const Parts&... parts) {
        Write(Level::Info, {TextPart(parts)...});
    }
    template <class... Parts>
    static void Warning(const Parts&... parts) {
        Write(Level::Warning, {TextPart(parts)...});
    }
    template <class... Parts>
    static void Error(const Parts&... parts) {
        Write(Level::Error, {TextPart(parts)...});
    }

    static inline Level Lowest = Level::Info;  ///< What lies below is not written.

    /// Who gets each text; none: the standard error stream.
    using Reader = void (*)(Level level, const std::string& text);
    static Reader SetReader(Reader reader);  ///< Returns the one before.
    static void Forget();                    ///< Every text may come once more.

private:
    static void Write(Level level, std::initializer_list<TextPart> parts);
};

}  // namespace engine
