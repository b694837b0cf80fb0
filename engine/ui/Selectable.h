#pragma once
#include "engine/ui/EventSystem.h"
#include "engine/ui/Graphic.h"

namespace engine {

/// An element that keys, pad and pointers can select: what buttons, sliders and text fields have in common.
class Selectable : public Component, public PressHandler, public HoverHandler {
public:
    struct StateTints {
        Color Normal = White, Selected = White, Pressed = White;
        Color Disabled{1, 1, 1, 0.4f};
        float FadeTime = 0.1f;          ///< Real seconds.
    };

    bool Interactable = true;
    Ref<Graphic> TargetGraphic;         ///< Takes the tints and the pointers; that of its own object when there is none.
    StateTints Tints;
    /// Where keys and pad go from here instead of to the nearest element: left, right, up, down.
    struct Neighbours { Ref<Selectable> Left, Right, Up, Down; } Next;

    bool IsInteractable() const;        ///< Itself, and all canvas groups that hold it.
    bool IsSelected() const;

    /// Keys and pad: a slider moves instead of leaving the selection to its neighbour. False: not used.
    virtual bool OnNavigate(Vec2 direction) { return false; }
    virtual void OnConfirm() {}

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateFrame() override;        // fades the tint
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;

private:
    Color StateTint() const;

    int _pressedBy = 0;                 // how many pointers hold it down
};

class Button : public Selectable, public ClickHandler {
public:
    Event<> OnClick;

    void Click();                       ///< As if the player had; nothing when it isn't interactable.
    void OnConfirm() override { Click(); }

private:
    void OnPointerClick(const PointerEvent& event) override { Click(); }
};

/// On or off.
class Toggle : public Selectable, public ClickHandler {
public:
    Ref<Graphic> Mark;                  ///< Shows while it is on.
    Event<bool> OnChanged;

    bool IsOn() const { return _on; }
    void Set(bool on);                  ///< Raises the event when it changes.
    void OnConfirm() override;

private:
    void OnCreated() override;
    void OnPointerClick(const PointerEvent& event) override;

    bool _on = false;
};

}  // namespace engine
