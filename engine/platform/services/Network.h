#pragma once
#include <optional>

namespace engine {

/// What the operating system knows of the network. Whether a server can be reached is for a request to find out.
class Network {
public:
    static bool IsReachable();

    /// For tests, and for a game whose servers are all inside the program.
    static inline std::optional<bool> Pretend;
};

}  // namespace engine
