#pragma once
#include "engine/scene/Component.h"
#include "game/hud/QuestInstructionData.h"

#include <span>

namespace engine {
class CanvasGroup;
class Image;
class VerticalLayout;
}  // namespace engine

namespace game {

class LocalizedText;

/// A panel with the objective of the moment and how much of it is done. There may be several: they all show the same.
/// Needs a vertical layout and a canvas group on its object.
class QuestInstructionHUD : public Component {
public:
    Ref<LocalizedText> Title, Content;
    Ref<Image> Icon;
    Ref<Image> FillBar;  ///< Its parent comes and goes with it.
    // Canvas units around the content, and what the icon takes at the left and the bar below.
    int AllSidePadding = 8, IconPadding = 0, FillBarPadding = 0;

    // ---- what all of them show ----

    static void SetData(std::shared_ptr<QuestInstructionData> data);
    static void SetFillBar(bool enabled);
    static void SetFillBar(bool enabled, float value);  ///< 0..1, like the next.
    static void SetFillValue(float value);
    static void SetVisibleX(bool visible);
    static void Clear();
    static void ResetStatics();  ///< For the next game; panels that are still there show nothing new.

    static std::span<const Ref<QuestInstructionHUD>> All() { return _all; }
    static const std::shared_ptr<QuestInstructionData>& Data() { return _data; }
    static bool FillBarOn() { return _fillBarOn; }
    static float FillValue() { return _fillValue; }
    static bool Visible() { return _visible; }

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDestroyed() override;

    template <class... Step>
    static void ForAll(Step... steps);
    void Show();
    void ShowVisibility();
    void ShowContent();
    void ShowFillBar();
    void ShowFillValue();
    void ShowLayout();

    static inline std::vector<Ref<QuestInstructionHUD>> _all;
    static inline std::shared_ptr<QuestInstructionData> _data;
    static inline bool _fillBarOn = false, _visible = false;
    static inline float _fillValue = 0;
};

}  // namespace game
