#pragma once
#include <memory>

namespace engine {

/// Gives a service its place. Until something real takes over, a stand-in inside the program does the work, so that the
/// game plays whole without a network; `StandIns.h` lets tests steer it.
template <class T>
class Service {
public:
    static T& Get() {
        if (!Current()) Current() = T::MakeStandIn();
        return *Current();
    }
    /// None: the stand-in again, as new.
    static void Use(std::unique_ptr<T> service) { Current() = std::move(service); }

    virtual ~Service() = default;

private:
    static std::unique_ptr<T>& Current() {
        static std::unique_ptr<T> current;
        return current;
    }
};

}  // namespace engine
