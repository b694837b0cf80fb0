// Questions to the player over a paused city: each answer brings the next one.
#include "content/gallery/Backdrop.h"
#include "content/gallery/Gallery.h"
#include "engine/core/Routine.h"
#include "engine/platform/Watch.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/session/message/MessageBoxInstance.h"

namespace content {

using namespace engine;
using game::MessageBoxInstance, game::VyrnResource;

namespace {

// Two boxes that call each other up: okay on the offer leads to the refusal, okay there leads back
// to the offer, and cancel simply offers again. So there is a question on the screen after each
// answer, without end.
class Questions : public Component {
    void OnStarted() override {
        game::TavroTimeManager::SetPause(true);
        // Lets the count be read from outside under this name, to see that a click has arrived.
        Watch::Add("answers", this, [this] { return _answers; });
        Offer();
    }

    void Offer() {
        const Ref<MessageBoxInstance> box =
            MessageBoxInstance::CreateMessageBox(VyrnResource::Data()->PurchaseConfirmMessage);
        box->OnOkayClick = {this, &Questions::Refuse};
        box->OnCancleClick = {this, &Questions::Offer};
    }
    void Refuse() {
        // Counts only the offers that were accepted; cancelling leaves the number as it is.
        ++_answers;
        MessageBoxInstance::CreateMessageBox(VyrnResource::Data()->NotEnoughCreditsMessage)->OnOkayClick = {
            this, &Questions::Offer};
    }

    int _answers = 0;
};

Routine Build() {
    // The questions pause the time, so they come only when the city stands.
    co_await PutCityBehind();
    NewObject("questions")->Add<Questions>();
}

const GalleryScene Added{"Messages", Build};

}  // namespace
}  // namespace content
