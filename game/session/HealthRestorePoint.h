#pragma once
#include "engine/physics/Touch.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/Holders.h"

namespace game {

class MessageBoxInstance;

/// A place in the city where the hero can have his health back for credits. He is asked when he enters while he has
/// something to restore.
class HealthRestorePoint : public DispatchedBehaviour, public TriggerListener {
public:
    float Radius = 3;           ///< Metres.
    int Cost = 250;             ///< Credits.
    float RestoreHealth = 100;  ///< How far he is healed.
    Ref<SceneObject> Visual;    ///< Shown only while there is something to restore.
    MessageSelector OfferMessage;
    MessageSelector NotEnoughCreditsMessage;  ///< Empty: the one that all shops have.

    bool HasSomethingToRestore() const;
    void Offer();

    void UpdateMe() override;
    void OnTriggerEntered(const Ref<Collider>& other) override;

private:
    void OnCreated() override;
    void OnOkay();
    void OnCancel();
    bool Charge() const;

    Ref<MessageBoxInstance> _openOffer;
    bool _isVisualShown = true;
};

}  // namespace game
