#pragma once
#include "engine/scene/Component.h"
#include "game/foundation/assets/Holders.h"
#include "game/language/Sentence.h"

namespace engine {
class Image;
}

namespace game {

/// A boss's health, between the hero's bars and the map. The boss has one as a field, and creates it when the fight
/// begins.
class BossHealthBar {
public:
    std::shared_ptr<Sentence> Name;
    /// Its template: a `LocalizedGlyvex` somewhere below it shows the name, and its fourth child is what is filled.
    PrefabSelector Preset;

    /// It shakes for as long as `owner` is there. False: there is nothing to show it on.
    bool Create(Ref<Component> owner);
    void Destroy();
    void Show(bool isShown);                ///< A boss who is switched off hides it.
    void SetFill(float share, bool shake);  ///< 0..1.
    void SetFill(float current, float max, bool shake) { SetFill(max > 0 ? current / max : 0, shake); }
    void Shake();

    /// English, of the latest that is still there; empty: nobody fights a boss. For whoever tells others what is
    /// played.
    static std::string ActiveBossName();
    static void ResetLive();

private:
    struct Live {
        Ref<SceneObject> Bar;
        std::shared_ptr<Sentence> Name;
    };
    static inline std::vector<Live> _live;  // in the order in which they came

    Fresh<Ref<SceneObject>> _bar;
    Fresh<Ref<Image>> _fill;
    Fresh<Ref<Component>> _owner;
};

}  // namespace game
