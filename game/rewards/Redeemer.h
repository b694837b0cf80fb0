#pragma once
#include "engine/core/Delegate.h"
#include "engine/core/RoutineHandle.h"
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

class RewardBox;

/// Takes codes that are worth something. The backend knows which; each counts once. Whatever the player does after
/// sending one, it isn't lost: its answer is waited for across scenes, and paid out when it comes.
class Redeemer : public Component, public OnlyOne<Redeemer> {
public:
    struct CustomRedeem {
        int Id = 0;  ///< The backend's `coins`, below 1.
        std::shared_ptr<SuitData> Suit;
        std::string UnlockKey;                 ///< A preference that becomes 1.
        std::shared_ptr<Sentence> RewardName;  ///< Those of the suit when they aren't set.
        std::shared_ptr<const Sprite> RewardIcon;
    };

    Ref<engine::TextField> CodeInput;
    Ref<engine::Button> SubmitButton;
    int MinimumLength = 8;  ///< Shorter ones are nobody's.
    std::vector<CustomRedeem> CustomRewards;
    Ref<SceneObject> RewardPopup, SuitPopup;  ///< A hidden `RewardBox` for credits, and one for the others.
    std::shared_ptr<Sentence> RedeemedSentence, CreditsSentence;
    std::shared_ptr<const Sprite> CreditsIcon;
    bool CloseOnSuccess = true;  ///< Once he has seen what he got.

    static constexpr const char* USED_KEY = "_INTERNAL_REDEEM";

    bool IsSubmitting() const { return _submitting; }  ///< The window stays open as long as this holds.
    void Submit();
    /// While the window waits. What this starts is over before a box tells what it was worth.
    Delegate<RoutineHandle(Prize)> OnRedeemed;

private:
    friend class CodeOnItsWay;
    void OnStarted() override;

    void Clean(std::string text);
    Routine Send(std::string code);
    Ref<RewardBox> TellOf(const Prize& prize) const;
    void Close();

    bool _submitting = false;
};

}  // namespace game
