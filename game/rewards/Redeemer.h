#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"
#include "game/language/Sentence.h"
#include "game/rewards/Prize.h"

#include <string>
#include <vector>

namespace engine {
class Button;
class TextField;
}  // namespace engine

namespace game {

/// Takes codes that are worth something. The backend knows which; each counts once. Whatever the player does after
/// sending one, it isn't lost: its answer is waited for across scenes, and paid out when it comes.
class Redeemer : public Component, public OnlyOne<Redeemer> {
public:
    struct CustomRedeem {
        int Id = 0;  ///< The backend's `coins`, below 1.
        std::shared_ptr<SuitData> Suit;
        std::string UnlockKey;  ///< A preference that becomes 1.
    };

    Ref<engine::TextField> CodeInput;
    Ref<engine::Button> SubmitButton;
    int MinimumLength = 8;  ///< Shorter ones are nobody's.
    std::vector<CustomRedeem> CustomRewards;

    static constexpr const char* USED_KEY = "_INTERNAL_REDEEM";

    bool IsSubmitting() const { return _submitting; }  ///< The window stays open as long as this holds.
    void Submit();
    Event<Prize> OnRedeemed;  ///< While the window waits.

private:
    friend class CodeOnItsWay;
    void OnStarted() override;

    void Clean(std::string text);
    Routine Send(std::string code);

    bool _submitting = false;
};

}  // namespace game
