#include "engine/platform/services/Network.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>

namespace engine {

bool Network::IsReachable() {
    if (Pretend) return *Pretend;
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return false;
    bool reachable = false;
    for (const ifaddrs* place = first; place; place = place->ifa_next) {
        const bool hasAddress =
            place->ifa_addr && (place->ifa_addr->sa_family == AF_INET || place->ifa_addr->sa_family == AF_INET6);
        constexpr unsigned Up = IFF_UP | IFF_RUNNING;
        reachable |= hasAddress && (place->ifa_flags & Up) == Up && !(place->ifa_flags & IFF_LOOPBACK);
    }
    freeifaddrs(first);
    return reachable;
}

}  // namespace engine
