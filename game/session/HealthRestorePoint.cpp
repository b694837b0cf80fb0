/*
 * Sells health to the hero at a place in the city. Entering the trigger opens an offer, and its
 * buttons lead to OnOkay or OnCancel, which both let go of the box so that it can be offered
 * again. HasSomethingToRestore is the shared test: it governs the visual, the offer and the final
 * purchase.
 */
#include "game/session/HealthRestorePoint.h"

#include "engine/core/Log.h"
#include "engine/physics/Collider.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/hero/VyrnState.h"
#include "game/hud/GameplayHUD.h"
#include "game/session/GameManager.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/session/message/MessageBoxInstance.h"
#include "game/session/progress/ProgressStore.h"
#include "game/session/progress/VyrnAnalytics.h"

#include <algorithm>

namespace game {

constexpr float BarSpeed = 2.5f;

void HealthRestorePoint::OnCreated() {
    // Negative values from content become 0: a cost of 0 makes the place free, and a negative one
    // can't pay the hero.
    Radius = std::max(0.f, Radius);
    Cost = std::max(0, Cost);
    const Ref<SphereCollider> zone = Object()->GetOrAdd<SphereCollider>();
    zone->SetTrigger(true);
    zone->SetRadius(Radius);
    // Starts from what the visual really shows, because UpdateMe switches it only when this mark
    // and the need differ.
    if (Visual) _isVisualShown = Visual->IsSwitchedOn();
}

/// While a chapter is replayed no credits change hands, so it has nothing to offer.
bool HealthRestorePoint::HasSomethingToRestore() const {
    // A free point still works during a replay, as no credits are involved.
    if (Cost > 0 && ProgressStore::IsReplaying()) return false;
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    return hero && !hero->IsDead() && hero->Health < RestoreHealth;
}

void HealthRestorePoint::UpdateMe() {
    if (!Visual || _isVisualShown == HasSomethingToRestore()) return;
    _isVisualShown = !_isVisualShown;
    Visual->SetActive(_isVisualShown);
}

void HealthRestorePoint::OnTriggerEntered(const Ref<Collider>& other) {
    if (other->Object()->Tag() == GameConstants::PLAYER_TAG) Offer();
}

void HealthRestorePoint::Offer() {
    // An offer still open blocks a second one when he leaves and enters again.
    if (_openOffer || !HasSomethingToRestore()) return;
    _openOffer = MessageBoxInstance::CreateMessageBox(OfferMessage);
    if (!_openOffer) {
        Log::Warning(Object()->Name, " has no message with which to offer health");
        return;
    }
    _openOffer->OnOkayClick = {this, &HealthRestorePoint::OnOkay};
    _openOffer->OnCancleClick = {this, &HealthRestorePoint::OnCancel};
}

void HealthRestorePoint::OnCancel() { _openOffer = nullptr; }

/// The game has gone on behind the box: he may have died or been healed since he was asked.
void HealthRestorePoint::OnOkay() {
    _openOffer = nullptr;
    // The order protects his credits: the need is tested first, and healing follows only a
    // successful charge.
    if (HasSomethingToRestore() && Charge()) GameplayHUD::HealthRestoreUpTo(RestoreHealth, BarSpeed);
}

bool HealthRestorePoint::Charge() const {
    if (Cost == 0) return true;
    // Asked beforehand so that a lack of credits gets its own message; CreditsLookup would merely
    // return false.
    if (!ProgressStore::CanSpend(Cost)) {
        const bool hasOwn = !NotEnoughCreditsMessage.id.empty();
        MessageBoxInstance::CreateMessageBox(hasOwn ? NotEnoughCreditsMessage
                                                    : VyrnResource::Data()->NotEnoughCreditsMessage);
        return false;
    }
    if (!GameManager::CreditsLookup(-Cost, true)) return false;
    VyrnAnalytics::CreditsSpent(Cost, VyrnAnalytics::ItemHealth, "RestorePoint");
    return true;
}

}  // namespace game
