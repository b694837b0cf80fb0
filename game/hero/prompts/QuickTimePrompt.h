#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "game/Game.h"

namespace game {

/// What the prompts have in common: the world slows down, a ring tells when, and the player presses. It goes by itself
/// once it has succeeded or failed. All times are real seconds. It stands on an element of the interface that takes
/// pointers; keys and pads press it by the button that strikes.
class QuickTimePrompt : public Component, public PressHandler {
public:
    Ref<Image> Base, Ring;   ///< The inner disc; the ring that shrinks onto it.
    Ref<SceneObject> Cross;  ///< Shows when it has failed,
    Ref<SceneObject> Key;    ///< and this while a press counts.
    float Duration = 2;
    float TimeScale = 0.2f;  ///< How fast the world goes on meanwhile.

    Event<> onSuccess, onFail;  ///< One of the two, once.

    bool IsWaiting() const { return _isActive; }

protected:
    static constexpr float RingStart = 2;  // times the size of the base
    static constexpr Color RingAtStart{1, 1, 1, 0.05f}, RingAtEnd{1, 1, 1, 0.8f};
    static constexpr Color Calm{0, 0.65f, 1, 0.65f}, Failed{1, 0, 0, 0.25f}, Succeeded{0, 1, 0, 0.25f};
    enum Sound : int { Starts, Succeeds, Fails };

    void Begin(std::string_view id, float slowFor);
    virtual void Press() = 0;
    virtual std::vector<Ref<Image>> Rings() const { return {Ring}; }
    /// Raises the outcome, and everything ends but its fading.
    bool End(bool success);
    void PlaySound(Sound which) const;

    static Color RingColor(float scale) { return Lerp(RingAtEnd, RingAtStart, Clamp01(scale / RingStart)); }
    void Alert(float urgency);  ///< The base turns red in pulses, the sooner it ends the faster.
    void ReleaseTime();
    void OnDestroyed() override;

private:
    void OnPointerDown(const PointerEvent&) override;
    void OnFrame() override;
    virtual void Count() = 0;  // once a frame while it waits
    Routine Fade(bool in);
    void Show(float alpha, float scale);

    Fresh<bool> _isActive{false};
    Fresh<uint32_t> _pressedFrame{0u};
    std::string _slowMotion;  // its name for the time manager
};

}  // namespace game
