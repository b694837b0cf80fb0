#pragma once
#include "engine/scene/SceneObject.h"
#include "game/quests/QuestBar.h"

namespace game {

class GenericPedestrian;
class RuntimeManualSpawner;
class ScreenMarker;

/// Somebody in a chapter whom the hero has to get into his arms. It ends as soon as he holds him, and only tells how;
/// what that means is up to the chapter.
class PersonInDanger : public DispatchedBehaviour {
public:
    bool AutoStart = false;                   ///< In its first frame, right here.
    Ref<RuntimeManualSpawner> victimSpawner;  ///< Makes somebody when nobody is given.

    bool IsRunning() const { return _isRunning; }

protected:
    /// Him, or somebody made for it. False: there is nobody, which is an error.
    bool Take(Ref<GenericPedestrian> victim);
    bool IsInHeroesArms() const;
    void ShowMarker(const Ref<ScreenMarker>& marker, Vec3 offset) const;
    void HideMarker(const Ref<ScreenMarker>& marker) const;

    void OnDestroyed() override;

    Ref<GenericPedestrian> _victim;
    QuestBar _bar;
    Fresh<bool> _isRunning{false}, _victimFromSpawner{false};
};

}  // namespace game
