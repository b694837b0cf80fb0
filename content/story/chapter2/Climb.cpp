#include "content/story/chapter2/Climb.h"

#include "content/chases/Chases.h"
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "content/story/chapter2/Vanilla.h"
#include "content/traffic/VehicleTemplate.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "game/cinematics/SequenceManager.h"
#include "game/hero/VyrnController.h"
#include "game/hud/GameplayHUD.h"
#include "game/sky/CloudSpawner.h"
#include "game/sky/TavroSkyControl.h"
#include "game/story/MainQuestProgress.h"

#include <array>
#include <cmath>

namespace content::vanilla {

using namespace engine;

namespace {

std::shared_ptr<Mesh> Lump(int seed) {
    using namespace modelling;
    constexpr Ink Violet(0x6B49B8, modelling::Finish::Coat), Deep(0x4A2F86, modelling::Finish::Coat);
    Model lump;
    lump += Rock({2, 2.6f, 2.2f}, seed, Deep, 22);
    for (int i = 0; i < 5; ++i) {
        const float turn = 72 * float(i) + 23 * float(seed);
        lump += Rock({0.5f, 2.4f, 0.5f}, seed + i, Violet, 9).At(0, 1.3f, 0).Turn(35 + 14 * float(i % 3), turn, 0);
    }
    return Mesh::Create(lump.Mesh(), "lump");
}

Ref<SceneObject> Airliner() {
    constexpr float SeenFrom = 3000;  // metres
    static const Ref<SceneObject> made = [] {
        const auto plane = VehicleTemplate(*FindVehicle("airliner"), SeenFrom);
        plane.Part("gear")->SetActive(false);
        return plane.Object;
    }();
    return made;
}

Vec3 Hero() { return game::VyrnController::Instance()->Object()->Position(); }

/// A plane whose way leads past him, however fast he rises.
class Crosses : public Component {
public:
    Vec3 Past{0}, Side{0};  ///< Metres from him where they meet; where it flies.

private:
    void OnStarted() override { OnFrame(); }
    void OnFrame() override {
        constexpr float Meets = 2.4f, Speed = 75;  // seconds, m/s
        _age += Time::Delta();
        if (_age < Meets) _from = Hero() + Past;
        Object()->SetPosition(_from + Side * (Speed * (_age - Meets)));
    }

    Vec3 _from{0};
    float _age = 0;  // seconds
};

/// Ends as soon as he is back over the roofs.
class Climb : public Component {
    static constexpr size_t Lumps = 44;
    static constexpr float Wide = 380;                    // metres: the same lumps again and again
    static constexpr float Lowest = 620, Highest = 1400;  // metres up, where they hang
    static constexpr float NoClouds = 270;                // below, none are drawn

    void OnStarted() override {
        std::array<std::shared_ptr<Mesh>, 3> forms{Lump(3), Lump(8), Lump(14)};
        const auto material = Material::Create("Model");
        RandomSource random(71);
        _sky = NewObject("what hangs there", Object());
        for (size_t i = 0; i < Lumps; ++i) {
            const float high = std::pow(float(i) / Lumps, 0.8f);
            _places[i] = {random.Range(0.f, Wide), Lerp(Lowest, Highest, high), random.Range(0.f, Wide)};
            _sizes[i] = random.Range(2.5f, 8.f);
            const Ref<SceneObject> lump = NewObject("lump", _sky);
            lump->SetRotation(FromEuler(random.Range(-40.f, 40.f), random.Range(0.f, 360.f), 0));
            const auto renderer = lump->Add<MeshRenderer>();
            renderer->Mesh = forms[i % forms.size()];
            renderer->Materials = {material};
            renderer->CastShadows = Shadows::Off;
        }
        _hiss = Object()->Add<AudioSource>();
        _hiss->Resource = staging::Make(Hiss());
        _hiss->Loop = true;
        _hiss->Volume = 0;
        _hiss->Play();
        _was = Hero().y;
        GatherClouds();
        ThinAir();
    }
    void OnDestroyed() override {
        GatherClouds();
        ThinAir();
    }

    /// The film takes him the rest of the way, but he sees the sky grow dark; when he is back, as before.
    void ThinAir() {
        if (const auto sky = game::TavroSkyControl::Instance()) std::swap(sky->SpaceAtmosphereBlend, _air);
    }

    /// Over his way they lie closer, so that he breaks through some; when he is back, as before.
    void GatherClouds() {
        const Ref<game::CloudSpawner> clouds = game::CloudSpawner::Instance();
        if (!clouds) return;
        std::swap(clouds->areaSize, _area);
        std::swap(clouds->minScale, _least);
        std::swap(clouds->maxScale, _most);
        std::swap(clouds->forwardOffset, _ahead);
        clouds->SetEnabled(false);
        clouds->SetEnabled(true);  // scatters them anew
    }

    void OnFrame() override {
        const Ref<game::MainQuestProgress> chapter = game::MainQuestProgress::ActiveChapter;
        if (!chapter || Time::Delta() <= 0) return;
        const Vec3 here = Hero();
        const bool isOnHisWay = chapter->CurrentStep == 0;
        if (!isOnHisWay && here.y < NoClouds) return Destroy(Object());
        const float rises = (here.y - std::exchange(_was, here.y)) / Time::Delta();
        Hang(here);
        if (!isOnHisWay) BringMapBack(here);
        _hiss->Volume = isOnHisWay ? 0.3f * SmoothStep(0, 1, (here.y - 200) / 1000) : 0;
        constexpr float Above = 230, Fast = 20;  // metres, m/s: the towers lie below him
        if (isOnHisWay && here.y > Above && rises > Fast && !std::exchange(_hasCrossed, true)) Cross();
    }

    /// They make room for him, as he does for them.
    void Hang(Vec3 here) {
        constexpr float Room = 15, InFilms = 45, Begins = 350, All = 700;  // metres
        // None may come between him and the camera of a film; afterwards they drift back.
        _room = game::SequenceManager::Instance()->IsBusy() ? InFilms : std::max(Room, _room - 6 * Time::Delta());
        const float shown = SmoothStep(0, 1, (here.y - Begins) / (All - Begins));
        _sky->SetActive(shown > 0);
        if (shown <= 0) return;
        const auto around = [](float place, float middle) {
            const float off = std::fmod(place - middle, Wide);
            return off + (off < -Wide / 2 ? Wide : off > Wide / 2 ? -Wide : 0);
        };
        size_t i = 0;
        for (SceneObject* const lump : _sky->Children()) {
            Vec2 off(around(_places[i].x, here.x), around(_places[i].z, here.z));
            const float away = glm::length(off), edge = SmoothStep(0, 1, (Wide / 2 - away) / 40);
            if (away < _room) off *= _room / std::max(away, 0.1f);
            lump->SetPosition({here.x + off.x, _places[i].y, here.z + off.y});
            lump->SetLocalScale(std::max(_sizes[i] * edge * shown, 0.001f));
            ++i;
        }
    }

    /// On his way down.
    void BringMapBack(Vec3 here) {
        constexpr float Below = 1200;  // metres
        const Signal now = here.y < Below ? Signal::Back : Signal::Lost;
        if (_signal == Signal::Back || std::exchange(_signal, now) == now) return;
        game::GameplayHUD::Instance()->SetMinimapNoise(now == Signal::Lost);
    }

    /// Right before his eyes, from one edge of the picture to the other.
    void Cross() {
        constexpr float Past = 55;    // metres
        constexpr double Lasts = 14;  // seconds
        const SceneObject& eye = *Camera::Main()->Object();
        const Ref<SceneObject> plane = Instantiate(Airliner(), {Vec3(0), LookRotation(eye.Right())});
        const auto crosses = plane->Add<Crosses>();
        crosses->Past = eye.Forward() * Past;
        crosses->Side = eye.Right();
        HearMotor(*plane, "sounds/traffic/jet-loop");
        Destroy(plane, Lasts);
    }

    Ref<SceneObject> _sky;
    std::array<Vec3, Lumps> _places;
    std::array<float, Lumps> _sizes;
    Vec3 _area{560, 0, 560}, _least{110, 70, 110}, _most{260, 150, 260};  // metres, of clouds
    float _ahead = 260;
    Vec2 _air{NoClouds + 80, 1150};  // metres up
    Ref<AudioSource> _hiss;
    float _was = 0;   // metres up
    float _room = 0;  // metres round him
    enum class Signal : uint8_t { AsItWas, Lost, Back } _signal = Signal::AsItWas;
    bool _hasCrossed = false;
};

}  // namespace

void PutClimb(const Ref<SceneObject>& parent) { NewObject("the way up", parent)->Add<Climb>(); }

}  // namespace content::vanilla
