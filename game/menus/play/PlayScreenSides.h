#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/RectTransform.h"
#include "game/Game.h"

namespace engine {
class Graphic;
class HorizontalLayout;
class LayoutElement;
class Material;
}  // namespace engine

namespace game {

class PlayScreenSide;

/// The cards of the play screen, side by side. The one that is chosen grows wide and takes its colours.
class PlayScreenSides : public Component {
public:
    std::vector<Ref<PlayScreenSide>> Sides;           ///< All below it when empty.
    std::shared_ptr<Material> GrayscaleMaterial;      ///< Each cover gets a copy; else one of its own material.
    float UnselectedWidth = 1, SelectedWidth = 2.5f;  ///< Shares of the screen.
    float SelectedBarX = 0, UnselectedBarX = -500;    ///< Canvas units, as the heights below.
    Ref<RectTransform> CenterLine;                    ///< Stands between the first two cards.
    Ref<RectTransform> ChooseMode;                    ///< The question above them.
    float ChooseModeUnselectedY = 32, ChooseModeSelectedY = -75;
    float SelectedGrayscale = 1, UnselectedGrayscale = 0;  ///< 1: all its colours.
    Color SelectedColor = White, UnselectedColor = White;
    float Speed = 8;           ///< The share of the remaining way that is made in a second.
    int DefaultSelected = -1;  ///< When the screen opens; −1: none.

    Event<int> SelectionChanged;

    int SelectedIndex() const { return _selectedIndex; }  ///< −1: none.
    int IndexOf(const Ref<PlayScreenSide>& side) const;   ///< −1 when it isn't one of these.
    void Select(int index);
    void Select(const Ref<PlayScreenSide>& side) { Select(IndexOf(side)); }
    void Deselect() { Select(-1); }
    void SelectImmediate(int index);

private:
    struct SideEntry {
        Ref<PlayScreenSide> Side;
        Ref<LayoutElement> Layout;
        Ref<Graphic> Cover;
        std::shared_ptr<engine::Material> Material;
        float Weight = 0;  // how far it is open
        float Applied = -1;
    };

    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    void OnDestroyed() override;

    SideEntry MakeEntry(const Ref<PlayScreenSide>& side, int index);
    std::shared_ptr<Material> CopyMaterial(const Graphic& cover, const PlayScreenSide& side) const;
    void ApplySide(SideEntry& entry);
    void PlaceCenterLine();
    void UpdateChooseMode(float step);
    float WidthAt(float weight) const { return LerpUnclamped(UnselectedWidth, SelectedWidth, Clamp01(weight)); }

    std::vector<SideEntry> _sideEntries;
    Ref<RectTransform> _rect;
    Ref<HorizontalLayout> _layout;
    int _selectedIndex = -1;
    float _chooseModeY = 0;
};

}  // namespace game
