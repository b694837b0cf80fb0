#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"
#include "game/online/presence/DiscordActivity.h"

#include <memory>
#include <vector>

namespace game {

/// Somebody who knows what the player is doing.
class PresenceProvider {
public:
    virtual ~PresenceProvider() = default;
    virtual int Priority() const { return 0; }  ///< The highest one that has an answer is believed.
    virtual bool TryBuild(DiscordActivity& activity) = 0;
};

/// Mode, chapter, and what happens just now.
class GamePresenceProvider : public PresenceProvider {
public:
    bool TryBuild(DiscordActivity& activity) override;
};

/// Keeps in mind what the player is doing. Nothing is ever sent: this game has no way to a chat service. Developers see
/// it with F3, and headless runs write it down.
class DiscordPresenceManager : public Component, public OnlyOne<DiscordPresenceManager> {
public:
    static constexpr const char* ENABLED_KEY = "_Internal_DiscordPresence";
    static bool Enabled();
    static void SetEnabled(bool enabled);

    static void Register(std::shared_ptr<PresenceProvider> provider);
    static void Unregister(const std::shared_ptr<PresenceProvider>& provider);
    static void Refresh();  ///< Now; it looks by itself every two seconds.

    const DiscordActivity& LastBuilt() const { return _lastBuilt; }
    std::string Describe() const;  ///< "Free Mode · Free Roaming"

private:
    void OnCreated() override;
    void OnEnabled() override;

    Routine Poll();
    void Rebuild();

    static inline std::vector<std::shared_ptr<PresenceProvider>> _providers;  // the highest priority first
    DiscordActivity _lastBuilt;
};

}  // namespace game
