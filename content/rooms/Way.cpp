#include "content/rooms/Way.h"

#include "content/places/Pupil.h"
#include "content/rooms/Indoors.h"
#include "content/rooms/Rooms.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/platform/Watch.h"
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

constexpr Mood Morning{{1, 0.88f, 0.66f}, {0.38f, 0.36f, 0.40f}, 1.5f};

class Way : public Component {
public:
    Ref<SceneObject> Blades, Lift, Beyond;
    Ref<game::SpawnRoomQuest> LastRoom;
    Ref<Indoors> Rooms;

private:
    void OnDisabled() override {
        if (!Scene::Leaving()) content::OpenPupil(0);
    }
    void OnStarted() override {
        LastRoom->OnComplete.Add(this, [this] { StartRoutine(OpenPupil()); });
        Watch::Add("way out", this, [this] { return _isOut; });
    }

    Routine OpenPupil() {
        constexpr float Takes = 3.2f, Pause = 0.8f;
        co_await Seconds(double(Pause));
        game::AudioPlayer::PlayAudio({"foe", "stone-move"}, Object()->ToWorld({0, 20, 0}), 1, 0.8f, 30, 200);
        game::CameraFeel::CameraShake("impact", "punch", 0);
        Rooms->Lighting->Hour = 6.9f;
        Beyond->SetActive(false);
        for (float t = 0; t < 1;) {
            t = std::min(1.f, t + Time::Delta() / Takes);
            const float share = SmoothStep(0, 1, t);
            SlideBlades(*Blades, share), content::OpenPupil(share);
            Rooms->Brighten(Morning, share);
            co_await NextFrame();
        }
        StartRoutine(Carry());
    }

    Vec3 Hero() const { return Object()->ToLocal(game::GameManager::Instance()->VyrnPosition()); }

    bool IsOnLift() const {
        const Vec3 at = Hero() - Lift->LocalPosition();
        return glm::length(Vec2(at.x, at.z)) < LiftRadius && at.y > 0.8f && at.y < 3;
    }

    /// It rises as long as he is on it, and else comes back for him. Who hovers up to the pupil needs none.
    Routine Carry() {
        constexpr float High = 27.4f, Takes = 7, InPupil = 26;  // metres, seconds
        const Vec3 down = Lift->LocalPosition();
        for (float t = 0; t < 1;) {
            co_await NextFrame();
            const bool isOn = IsOnLift();
            if (!isOn && Hero().y > InPupil) break;
            if (isOn && t == 0)
                game::AudioPlayer::PlayAudio({"foe", "stone-move"}, Lift->Position(), 0.8f, 1.3f, 20, 200);
            t = Clamp01(t + (isOn ? 1 : -1) * Time::Delta() / Takes);
            const Vec3 next = down + Up * SmoothStep(0, High, t);
            const float step = next.y - Lift->LocalPosition().y;
            if (isOn) game::VyrnController::Instance()->Move(Up * step);  // first, or he would sink into it
            Lift->SetLocalPosition(next);
        }
        GoOut();
    }
    void GoOut() {
        Rooms->GoOut();
        _isOut = true;
    }

    bool _isOut = false;
};

}  // namespace

void AddWay(const Ref<Indoors>& rooms, const Ref<SceneObject>& blades, const Ref<SceneObject>& lift,
            const Ref<SceneObject>& beyond, const Ref<game::SpawnRoomQuest>& lastRoom) {
    const auto way = rooms->Object()->Add<Way>();
    way->Blades = blades;
    way->Lift = lift;
    way->Beyond = beyond;
    way->LastRoom = lastRoom;
    way->Rooms = rooms;
}

}  // namespace content::laboratory
