#include "content/rooms/Way.h"

#include "content/places/Pupil.h"
#include "content/rooms/Rooms.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/platform/Watch.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scene.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hero/VyrnController.h"
#include "game/rooms/SpawnRoomQuest.h"
#include "game/session/GameManager.h"
#include "game/sky/TavroSkyStaticPreset.h"
#include "game/view/CameraFeel.h"

namespace content::laboratory {

using namespace engine;

namespace {

/// The light of a room: from its ceiling, and from everywhere.
struct Mood {
    Color Above, Around;
    float Strength;
};
constexpr Mood Alarm{{1, 0.86f, 0.80f}, {0.115f, 0.10f, 0.13f}, 0.42f},
    Deep{{0.60f, 0.80f, 1}, {0.06f, 0.10f, 0.17f}, 0.32f}, Dome{{0.75f, 0.95f, 1}, {0.09f, 0.15f, 0.17f}, 0.42f},
    Morning{{1, 0.88f, 0.66f}, {0.38f, 0.36f, 0.40f}, 1.5f};

Mood Between(const Mood& a, const Mood& b, float share) {
    return {Lerp(a.Above, b.Above, share), Lerp(a.Around, b.Around, share), Lerp(a.Strength, b.Strength, share)};
}

class Way : public Component {
public:
    Ref<SceneObject> Blades, Lift;
    Ref<game::SpawnRoomQuest> LastRoom;
    std::shared_ptr<game::TavroSkyStaticPreset> Lighting;

private:
    void OnEnabled() override { ShadeFrom(false); }
    void OnDisabled() override {
        if (Scene::Leaving()) return;
        ShadeFrom(true);
        content::OpenPupil(0);
    }
    void OnStarted() override {
        LastRoom->OnComplete.Add(this, [this] { StartRoutine(OpenPupil()); });
        Watch::Add("way out", this, [this] { return _isOut; });
    }

    /// The building round the rooms would keep their light away, and its roof lies in the hall.
    void ShadeFrom(bool building) {
        const Ref<SceneObject> place = Scene::Find("places/laboratory");
        if (!place) return;
        for (const Ref<MeshRenderer>& part : place->InChildren<MeshRenderer>(true))
            part->CastShadows = building ? Shadows::On : Shadows::Off;
        for (const Ref<MeshCollider>& solid : place->InChildren<MeshCollider>(true)) solid->SetEnabled(building);
        Light::RenewShadows();
    }

    void OnFrame() override {
        constexpr float Fades = 6;  // metres about each door
        const float at = Object()->ToLocal(game::GameManager::Instance()->VyrnPosition()).z;
        const auto past = [&](float door) { return Clamp01((at - door) / Fades + 0.5f); };
        Mood mood = Between(Between(Alarm, Deep, past(DoorsAt[0])), Dome, past(DoorsAt[1]));
        mood = Between(mood, Morning, _morning);
        Lighting->SunColor = mood.Above;
        Lighting->AmbientColor = mood.Around;
        Lighting->SunIntensity = mood.Strength;
    }

    Routine OpenPupil() {
        constexpr float Takes = 3.2f, Pause = 0.8f;
        co_await Seconds(double(Pause));
        game::AudioPlayer::PlayAudio({"foe", "stone-move"}, Object()->ToWorld({0, 20, 0}), 1, 0.8f, 30, 200);
        game::CameraFeel::CameraShake("impact", "punch", 0);
        Lighting->Hour = 6.9f;
        for (float t = 0; t < 1;) {
            t = std::min(1.f, t + Time::Delta() / Takes);
            const float share = SmoothStep(0, 1, t);
            SlideBlades(*Blades, share), content::OpenPupil(share);
            _morning = share;
            co_await NextFrame();
        }
        StartRoutine(Carry());
    }

    /// As soon as he stands on it.
    Routine Carry() {
        constexpr float High = 27.4f, Takes = 7, Waits = 0.5f;
        const Vec3 down = Lift->LocalPosition();
        co_await Until([this] {
            const Vec3 at = Object()->ToLocal(game::GameManager::Instance()->VyrnPosition());
            return glm::length(Vec2(at.x, at.z)) < LiftRadius - 0.8f && at.y < 3;
        });
        co_await Seconds(double(Waits));
        game::AudioPlayer::PlayAudio({"foe", "stone-move"}, Lift->Position(), 0.8f, 1.3f, 20, 200);
        for (float t = 0; t < 1;) {
            t = std::min(1.f, t + Time::Delta() / Takes);
            const Vec3 next = down + Up * SmoothStep(0, High, t);
            const float step = next.y - Lift->LocalPosition().y;
            game::VyrnController::Instance()->Move(Up * step);  // first, or he would sink into it
            Lift->SetLocalPosition(next);
            co_await NextFrame();
        }
        ShadeFrom(true);
        Lighting->OverrideLighting = false;
        _isOut = true;
    }

    float _morning = 0;
    bool _isOut = false;
};

}  // namespace

std::shared_ptr<game::TavroSkyStaticPreset> AddWay(const Ref<SceneObject>& wing, const Ref<SceneObject>& blades,
                                                   const Ref<SceneObject>& lift,
                                                   const Ref<game::SpawnRoomQuest>& lastRoom) {
    const auto way = wing->Add<Way>();
    way->Blades = blades;
    way->Lift = lift;
    way->LastRoom = lastRoom;
    way->Lighting = std::make_shared<game::TavroSkyStaticPreset>();
    way->Lighting->Hour = 12;
    way->Lighting->OverrideLighting = true;
    return way->Lighting;
}

}  // namespace content::laboratory
