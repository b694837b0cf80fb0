#pragma once
#include "engine/ui/EventSystem.h"
#include "engine/ui/Graphic.h"

#include <functional>

namespace engine {

/// An element that keys, pad and pointers select: what buttons, sliders and text fields have in common.
class Selectable : public Component, public PressHandler, public HoverHandler {
public:
    struct StateTints {
        Color Normal = White, Selected = White, Pressed = White;
        Color Disabled{1, 1, 1, 0.4f};
        float FadeTime = 0.1f;  ///< Real seconds.
    };

    bool Interactable = true;
    /// Takes the tints, whatever colour the game gives it, and stops pointers. That of its own object when none is set.
    Ref<Graphic> TargetGraphic;
    StateTints Tints;
    /// Pointing at this one selects that one, and keys pass it by: a row and its slider.
    Ref<Selectable> SelectInstead;
    Ref<Selectable> NextLeft, NextRight, NextUp, NextDown;  ///< Where keys lead instead of to the nearest.

    bool IsInteractable() const;  ///< It and all canvas groups that hold it.
    bool IsReachable() const;     ///< And nothing lies over it, such as a message box.
    bool IsPressed() const { return _pressedBy > 0; }

    /// Keys and pad. A slider moves instead of handing the selection on; false: it is handed on.
    virtual bool OnNavigate(Vec2 /*direction*/) { return false; }
    virtual void OnConfirm() {}

    Ref<Selectable> Neighbour(Vec2 direction) const;
    /// The uppermost that can be reached, from the left. `counts` leaves some out.
    static Ref<Selectable> First(const std::function<bool(const Selectable&)>& counts = {});
    /// Some have come in this frame. What lies over them isn't known before they have been shown.
    static bool HaveCome();

protected:
    void OnStarted() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateFrame() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerEnter(const PointerEvent&) override {}
    void OnPointerExit(const PointerEvent&) override {}

private:
    Color WantedTint() const;

    int _pressedBy = 0;  // pointers that hold it down
};

class Button : public Selectable, public ClickHandler {
public:
    Event<> OnClick;
    Name Shortcut;  ///< A named input that clicks it as long as it can be reached: "Back".

    static void ClickShortcuts();                ///< Called for keys and pad.
    static bool WasTakenByShortcut(Name input);  ///< In this frame it has clicked a button and is done with.
    void Click();  ///< As the player does it: nothing happens while it isn't interactable.
    void OnConfirm() override { Click(); }

private:
    void OnPointerClick(const PointerEvent&) override { Click(); }
};

/// On or off.
class Toggle : public Selectable, public ClickHandler {
public:
    Ref<Graphic> Mark;      ///< Shows while it is on.
    Event<bool> OnChanged;  ///< By the player or by code.

    bool IsOn() const { return _on; }
    void Set(bool on);
    void OnConfirm() override;

private:
    void OnStarted() override;
    void OnPointerClick(const PointerEvent&) override { OnConfirm(); }

    bool _on = false;
};

}  // namespace engine
