#pragma once
#include "engine/core/Fresh.h"
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <vector>

namespace engine {
class RectTransform;
class Text;
}  // namespace engine

namespace game {

/// Shows how many credits the player has, wherever it is put.
class CreditsText : public Component {
public:
    Ref<Text> Credits;              ///< The first text below it when it isn't set.
    Ref<RectTransform> LayoutRoot;  ///< What makes room for longer numbers; found when it isn't set.

    static void UpdateCreditsText();  ///< All of them.

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnStarted() override { Show(); }
    void OnDisabled() override { _layoutRoutine->Stop(); }
    void OnDestroyed() override;

    void Show();
    void Relayout();
    Routine RelayoutLater();

    static inline std::vector<Ref<CreditsText>> _liveTexts;
    Fresh<RoutineHandle> _layoutRoutine;
};

/// The highest rectangle of a layout above a text, below its canvas; the text's own when there is none.
Ref<RectTransform> LayoutRootOf(const Text& text);
/// "12,480"
std::string WithThousands(int number);

}  // namespace game
