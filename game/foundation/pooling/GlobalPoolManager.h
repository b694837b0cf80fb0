#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"

#include <vector>

namespace game {

class ITimedPool {
public:
    virtual ~ITimedPool() = default;
    virtual void Tick(double currentTime) = 0;  ///< Game time.
};

/// Lets the time of all pools run whose things return by themselves. It lives as long as the program.
class GlobalPoolManager : public Component, public OnlyOne<GlobalPoolManager> {
public:
    static Ref<GlobalPoolManager> Instance();  ///< Made by the first who asks.
    static Ref<GlobalPoolManager> Existing();  ///< None if nobody has: for clean-up.

    void Register(ITimedPool* pool) { _pools.push_back(pool); }
    void Unregister(ITimedPool* pool);

private:
    void OnFrame() override;

    std::vector<ITimedPool*> _pools;
};

}  // namespace game
