#pragma once
#include "engine/platform/Json.h"

namespace engine {

/// How long each phase of a frame takes. The frame loop names them as it goes; nothing is measured until somebody asks.
///
/// `cpu` is the time of the calling thread plus an eighth of that of all others: on a busy machine it says more than
/// the clock on the wall.
class Timings {
public:
    static void Start();  ///< Forgets what was measured before.
    static void BeginFrame();
    static void Enter(const char* phase);  ///< From here on time counts for this phase; a literal.
    static void EndFrame();

    /// For each phase and the whole frame: median, 95th percentile and maximum in milliseconds;
    /// and the slowest frames, each with the phase that took longest in it.
    static Json Report();
};

}  // namespace engine
