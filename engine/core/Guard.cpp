/*
 * Logs the exception being handled, with its place and, if known, the object concerned.
 */
#include "engine/core/Guard.h"

#include "engine/core/Log.h"

#include <exception>

namespace engine::detail {

// Call it only inside a catch block: rethrowing without a current exception ends the program.
static std::string Caught() {
    try {
        throw;
    } catch (const std::exception& e) { return e.what(); } catch (...) {
        return "unknown exception";
    }
}

void Report(std::string_view where) { Log::Error(where, ": ", Caught()); }
void Report(const Referable& who, std::string_view where) { Log::Error(who, ", ", where, ": ", Caught()); }
void Report(SlotId who, std::string_view where) {
    const Place& place = Places[who.Index];
    // A slot whose object has gone is reported without it.
    if (place.Generation != who.Generation || !place.Address) return Report(where);
    Report(*reinterpret_cast<const Referable*>(place.Address), where);
}

}  // namespace engine::detail
