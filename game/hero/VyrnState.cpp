/*
 * Holds the hero's health, energy and conditions, which his abilities and his controller share,
 * and tells listeners when they change. Damage runs through `TakeDamage` to `OnDead(true)`, and
 * `Revive` or `GetUp` answer with `OnDead(false)`. Others write `state` directly, and `OnFrame`
 * reports the change. Waiting times are kept as the moment at which they end and compared with the
 * clock, so nothing has to count them down.
 */
#include "game/hero/VyrnState.h"

#include "engine/core/Time.h"
#include "engine/scene/Scene.h"
#include "game/foundation/assets/ValueHolder.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/hero/VyrnController.h"
#include "game/hero/skills/SkillUtils.h"
#include "game/hud/GameplayHUD.h"
#include "game/population/CityAliveManager.h"
#include "game/session/catalogue/VyrnProjectile.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/session/progress/ProgressStore.h"
#include "game/session/progress/VariablePass.h"
#include "game/settings/GO_GameSettings.h"
#include "game/view/CamControl.h"

namespace game {

static constexpr const char* NulliteDamage = "nullite state";  // a second, in the table of damage
static constexpr float InsideBuildingFor = 0.2f;               // seconds after the last contact with a tunnel
// About 46 degrees to either side.
static constexpr float LeavesHoleWithin = 0.7f;                // cosine between his heading and the tunnel

Ref<VyrnState> VyrnState::Instance() {
    if (!TryGetInstance()) {
        const Ref<SceneObject> object = NewObject("hero's state");
        // There may be no controller in the scene yet; `vyrn` is then empty until the controller
        // starts and enters itself.
        object->Add<VyrnState>()->vyrn = Scene::First<VyrnController>();
        object->SetSiblingIndex(1);
    }
    return TryGetInstance();
}

void VyrnState::OnCreated() { SetGoodMode(ProgressStore::GOOD_EVIL()); }

void VyrnState::OnFrame() {
    RecoverEnergy();
    // The table gives damage for a second, hence the share of this frame.
    if (isNulliteState)
        if (const Ref<VyrnResource> data = VyrnResource::Data(); data && data->DamageLookup)
            TakeDamage(data->DamageLookup->GetFloat(NulliteDamage) * Time::Delta());
    // Reported at most once a frame: a state that is changed and changed back in between is not
    // noticed.
    if (state != _lastReportedState) {
        _lastReportedState = state;
        OnStateChange(state);
    }
}

// ---- health ----

void VyrnState::TakeDamage(float damage) {
    // Written this way round, the test also turns away a damage that is not a number. As the dead
    // take no more, `OnDead(true)` comes once for each death.
    if (!(damage > 0) || IsDead() || cutsceneMode || IsSpared) return;
    Health = std::clamp(Health - damage * GO_GameSettings::DamageFactor(), 0.f, MaxHealth);
    if (IsDead()) OnDead(true);
}

void VyrnState::Revive() {
    constexpr double Catches = 5;  // seconds: he lies in the fire that felled him
    if (!IsDead() || RevivedOnce) return;
    // Spared before his health returns, so that no hit can fall in between.
    IsSpared.Set(true, this);
    After(Catches, {this, [this] { IsSpared.Set(false, this); }});
    RevivedOnce = true;
    SetNulliteState(false, true);
    Health = 1;
    GameplayHUD::HealthRestoreUpTo(MaxHealth, 2.5f);
    Health = MaxHealth;  // also when there is no bar that could fill
    // Last, so that listeners find him with full health.
    OnDead(false);
}

// Unlike `Revive` this does not use up his one return, and does not spare him afterwards.
void VyrnState::GetUp() {
    if (!IsDead()) return;
    Health = MaxHealth;
    OnDead(false);
}

bool VyrnState::InPursuit() {
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    return city && city->inHeat();
}

// ---- energy ----

void VyrnState::RecoverEnergy() {
    // Unlimited energy also ends a wait that has already begun. Otherwise nothing comes back
    // during that wait or while he charges a punch.
    if (VariablePass::UNLIMITED_ENERGY()) {
        _energyDrainedUntil = 0;
        Energy = MaxEnergy;
    } else if (!isEnergyDrained() && !isChargeAttacking) {
        Energy = std::clamp(Energy + Time::Delta() * ENERGY_RECOVERY_SPEED, 0.f, MaxEnergy);
    }
}

bool VyrnState::ConsumeEnergy(float value) {
    // What costs nothing succeeds, even when he is drained.
    if (!(value > 0) || VariablePass::UNLIMITED_ENERGY()) return true;
    // A refusal takes nothing: with 10 left and a price of 15 he keeps the 10.
    if (value > Energy) {
        if (isEnergyDrained()) HealthEnergyBarShake();
        return false;
    }
    Energy = std::clamp(Energy - value, 0.f, MaxEnergy);
    // Spending the last of it starts the same wait as overspending does.
    if (Energy <= 0) DrainEnergy();
    return true;
}

void VyrnState::DrainEnergy() {
    Energy = 0;
    _energyDrainedUntil = Time::Now() + ENERGY_FULL_DRAIN_WAIT_TIME;
}

void VyrnState::HealthEnergyBarShake() {
    if (const Ref<GameplayHUD> hud = GameplayHUD::Instance()) hud->PlayEnergyDrainedFeedback();
}

bool VyrnState::isEnergyDrained() const { return Time::Now() < _energyDrainedUntil; }
bool VyrnState::isCooldown() const { return Time::Now() < _cooldownUntil; }
void VyrnState::AddCooldown(float seconds) { _cooldownUntil = Time::Now() + seconds; }

float VyrnState::SkillEnergy::LevelValue(std::span<const float> table, std::string_view skillId) {
    if (table.empty()) return 0;
    // Levels outside the table take its nearest end: with 4 entries, level 7 reads the last.
    return table[size_t(std::clamp(SkillUtils::GetLevel(skillId), 0, int(table.size()) - 1))];
}

bool VyrnState::SkillEnergy::SpendEnergy(float value) {
    const Ref<VyrnState> hero = Instance();
    if (hero->ConsumeEnergy(value)) return true;
    // Who cannot pay loses the rest and has to wait. With 0.3 left and a price of 0.5 he ends at
    // 0. At 0 already, the wait is not begun again, so holding the button does not prolong it.
    if (hero->Energy > 0) hero->DrainEnergy();
    return false;
}

bool VyrnState::SkillEnergy::FlightBoost() {
    return SpendEnergy(LevelValue(FLIGHT_BOOST_LEVEL, FLIGHT_SKILL_ID) * Time::Delta());
}

float VyrnState::SkillEnergy::ChargePunch_Speed() {
    // Only names the price for this frame; nothing is spent.
    return LevelValue(CHARGE_PUNCH_LEVEL, CHARGE_PUNCH_SKILL_ID) * Time::Delta();
}

bool VyrnState::SkillEnergy::ChargePunch_Check() {
    // Only asks; `ChargePunch` is what spends.
    if (Instance()->Energy >= CHARGE_PUNCH) return true;
    HealthEnergyBarShake();
    return false;
}

bool VyrnState::SkillEnergy::ChargePunch() { return SpendEnergy(CHARGE_PUNCH); }

bool VyrnState::SkillEnergy::Laser(const std::shared_ptr<VyrnProjectile>& projectile) {
    // Without a projectile the laser is free.
    return !projectile || SpendEnergy(projectile->Consumption() * Time::Delta());
}

// ---- what he does ----

void VyrnState::SetGoodMode(bool good) {
    if (good == _goodMode) return;
    _goodMode = good;
    OnGoodModeChanged(good);
}

bool VyrnState::isLiftingSomething() const { return vyrn && vyrn->Lifting.HoldsSomething(); }
Ref<RigidBody> VyrnState::CurrentLiftingVehicle() const { return vyrn ? vyrn->Lifting.CurrentLiftingVehicle : nullptr; }
Ref<GenericPedestrian> VyrnState::CurrentLiftingPedestrian() const {
    return vyrn ? vyrn->Lifting.CurrentLiftingPed : nullptr;
}

void VyrnState::SetNulliteState(bool trapped, bool forceClear) {
    // The dead cannot be trapped, and repeating a state does not make a second prompt.
    if (trapped == isNulliteState || (trapped && IsDead())) return;
    isNulliteState = trapped;
    const Ref<GameplayHUD> hud = GameplayHUD::Instance();
    if (trapped) {
        if (vyrn) {
            vyrn->MoveIfInsideBuilding(nullptr);
            vyrn->Combat.Interrupt();
        }
        if (hud) hud->CreateNulliteState_QTE();
        return;
    }
    InputManager::ForceUnlockInputs();
    if (vyrn && vyrn->CameraController) vyrn->CameraController->MakeCenter();
    // Without `forceClear` the prompt is left as it is.
    if (hud && forceClear) hud->ClearNulliteState_QTE();
}

// ---- in a building ----

bool VyrnState::isInsideBuilding() const { return Time::Now() < _insideBuildingUntil; }
// Has to be renewed while the contact lasts, as it runs out after 0.2 seconds; no contact is
// needed to end it at once.
void VyrnState::SetInsideBuilding(bool inside) { _insideBuildingUntil = inside ? Time::Now() + InsideBuildingFor : 0; }

Vec3 VyrnState::GetPointOnBuildingHole(Vec3 targetPosition) const {
    // The point stays between the two ends, also for a position beyond them.
    return GameUtils::GetClosestPointOnFiniteLine(targetPosition, BuildingHoleA, BuildingHoleB);
}

void VyrnState::RegisterBuildingHoleExit(Vec3 direction) {
    _holeExitTime = Time::Now();
    _holeExitDirection = X0Z_Normalize(direction);
}

bool VyrnState::IsLeavingBuildingHole(Vec3 heading) const {
    // Counts only for the grace time after the exit, and only while he still heads roughly the way
    // he came out. Height plays no part in it.
    if (Time::Now() > _holeExitTime + BUILDING_HOLE_EXIT_GRACE) return false;
    return glm::dot(X0Z_Normalize(heading), _holeExitDirection) > LeavesHoleWithin;
}

}  // namespace game
