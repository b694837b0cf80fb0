#include "content/foes/swarms/Onslaught.h"

#include "content/foes/Showdown.h"
#include "content/foes/swarms/Mother.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "game/enemies/LarvaBunch.h"
#include "game/hero/VyrnController.h"
#include "game/hero/VyrnState.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/view/CamControl.h"
#include "game/view/CameraFeel.h"

#include <algorithm>
#include <limits>

namespace content {

using namespace engine;

namespace {

constexpr float Queens = 12;  // and larger ones: when she goes, all go

Vec3 Hero() { return game::VyrnController::Instance()->Object()->Position(); }

class Onslaught : public Component {
public:
    Ref<game::LarvaBunch> Brood;

private:
    /// Where a mother was.
    struct Fire {
        Vec3 Place;
        float Reach;  ///< Metres.
        int Children;
    };

    void OnStarted() override {
        _rim = Brood->SpawnPoints;
        Brood->OnDead.Add(this, [this] {
            for (const Ref<Mother>& mother : std::vector(_mothers))
                mother->Target->TakeDamage(mother->Target->Health, false);
        });
        StartRoutine(Lead());
        StartRoutine(BurnWithTheirMothers());
        StartRoutine(CatchUp());
    }
    /// Whoever rather strikes the small ones would have struck the last of them before she comes.
    void OnFrame() override {
        constexpr int Hers = 30;
        if (!_hasSheCome) Brood->TargetCount = std::max(Brood->TargetCount, Brood->KilledCount() + Hers);
    }

    Routine Lead() {
        constexpr int First = 14, Second = 34;                            // killed when the next ones come
        constexpr float Small = 6, Health = 140, Large = 15, Most = 420;  // a second of his beam takes 100
        constexpr double Breath = 2.5, Silence = 4.5;                     // seconds
        const Quat view = FromEuler(0, Camera::Main()->Object()->EulerAngles().y, 0);
        ComeFromAhead(view);
        co_await Killed(First);
        Send(view * Vec3(30, 14, 170), Small, Health);
        co_await AllHaveBurst();
        co_await Killed(Second);
        Send(view * Vec3(-150, -40, 60), Small, Health);
        co_await Seconds(Breath);
        Send(view * Vec3(150, 50, -20), Small, Health);
        co_await AllHaveBurst();
        Brood->MaxCount = 1;  // it grows still
        foes::HushShowdown(Silence);
        co_await Seconds(Silence);
        game::CameraFeel::BrightnessModifier(-0.22f, 6, Curve{{0, 0}, {0.2f, 1}, {0.6f, 1}, {1, 0}}, "her shadow");
        const Ref<Light> sun = Light::Sun();
        Send((sun ? -sun->Object()->Forward() : view * Forward) * 330.f, Large, Most);
        _hasSheCome = true;
    }

    /// Whoever flies off would be alone for minutes: they are slow, and nothing shows him where they are.
    Routine CatchUp() {
        constexpr float Beside = 60, Eager = 0.3f, Fastest = 60;  // metres; a second; m/s
        constexpr double Looks = 0.25;                            // seconds
        const float calm = Brood->MoveSpeed;
        while (true) {
            const auto all = Object()->InChildren<game::VyrnCombatTarget>();
            float nearest = all.empty() ? 0 : std::numeric_limits<float>::max();
            for (const auto& one : all) nearest = std::min(nearest, Distance(one->Object()->Position(), Hero()));
            Brood->MoveSpeed = std::clamp(Eager * (nearest - Beside), calm, Fastest);
            co_await Seconds(Looks);
        }
    }

    Routine Killed(int count) {
        co_await Until([this, count] { return Brood->KilledCount() >= count; });
    }
    /// Or he has struck so many others that nobody waits for it.
    Routine AllHaveBurst() {
        constexpr int Enough = 110;
        co_await Until([this] { return (_mothers.empty() && _fires.empty()) || Brood->KilledCount() >= Enough; });
    }

    void ComeFromAhead(Quat view) {
        constexpr float Far = 60, Wide = 16, High = 9;  // metres
        ComeFromAllSides();
        Brood->SpawnPoints.clear();
        for (int i = -2; i <= 2; ++i) {
            const Ref<SceneObject> place = NewObject("they come from here", Object());
            place->SetPosition(Hero() + view * Vec3(Wide * float(i), i % 2 ? High : -High, Far));
            Brood->SpawnPoints.push_back(place);
        }
    }

    /// As long as she lives, others come from her back, one by one.
    void Send(Vec3 from, float size, float health) {
        constexpr float Post = 3.2f, Near = 9;  // metres, and as many for each of her size
        const Ref<Mother> mother =
            PutMother(Object(), Hero() + from, glm::normalize(from) * (Near + Post * size), size, health);
        mother->OnBurst.Add(this, [this, raw = mother.Raw()] { Lose(*raw); });
        _mothers.push_back(mother);
        Log::Info("brood: a mother comes after ", Brood->KilledCount(), " at ", float(Time::Now()), " s");
        HatchOnThem();
        StartRoutine(ShowHer(mother));
    }

    /// Unless he rather looks elsewhere.
    Routine ShowHer(Ref<Mother> mother) {
        constexpr float Takes = 2.2f, Turns = 110;  // seconds, degrees a second
        for (float left = Takes; left > 0 && mother; left -= Time::Delta()) {
            game::CamControl::Instance()->LeadView(mother->Object()->Position(), Turns);
            co_await NextFrame();
        }
    }

    void HatchOnThem() {
        constexpr float Every = 1.2f, EveryOfHers = 2.4f;  // seconds
        constexpr int Most = 9;
        Brood->SpawnPoints.clear();
        for (const Ref<Mother>& mother : _mothers) Brood->SpawnPoints.push_back(mother->Object());
        const bool isHers = !_mothers.empty() && _mothers.back()->Size >= Queens;
        Brood->SpawnInterval = isHers ? EveryOfHers : Every;  // most of them are to burn with her
        Brood->MaxCount = Most;
    }

    void Lose(const Mother& mother) {
        constexpr float Children = 1.4f, Reach = 2;  // for each of her size; metres, too
        GiveBack();
        Log::Info("brood: a mother bursts after ", Brood->KilledCount(), " at ", float(Time::Now()), " s");
        std::erase_if(_mothers, [&](const Ref<Mother>& one) { return one.Raw() == &mother; });
        _fires.push_back({mother.Object()->Position(), Reach * mother.Size, int(Children * mother.Size)});
        if (mother.Size < Queens) return;
        constexpr float Everywhere = 1000;
        _fires.back() = {mother.Object()->Position(), Everywhere, Brood->TargetCount};
        foes::SlowDown();
    }

    /// What is won gives back some of what it took.
    static void GiveBack() {
        constexpr float Heals = 12;
        game::VyrnState& hero = *game::VyrnState::Instance();
        if (hero.IsDead()) return;
        hero.Energy = game::VyrnState::MaxEnergy;
        hero.Health = std::min(hero.Health + Heals, game::VyrnState::MaxHealth);
    }

    /// Whoever is still on her back comes out of the fire, and doesn't get far.
    Routine BurnWithTheirMothers() {
        while (true) {
            co_await Until([this] { return !_fires.empty(); });
            const Fire fire = _fires.front();
            const Ref<SceneObject> place = NewObject("she was here", Object());
            place->SetPosition(fire.Place);
            const int last = std::min(Brood->TotalSpawned() + fire.Children, Brood->TargetCount);
            Brood->SpawnPoints = {place};
            Brood->SpawnInterval = 0;
            Brood->MaxCount = Brood->TargetCount;
            co_await Until([this, last] { return Brood->TotalSpawned() >= last; });
            co_await Burn(fire);
            Destroy(place);
            _fires.erase(_fires.begin());
            if (_mothers.empty())
                ComeFromAllSides();
            else
                HatchOnThem();
        }
    }

    /// From the middle outwards, each by itself.
    Routine Burn(Fire fire) {
        constexpr double Flees = 0.25, Between = 0.035;  // seconds
        co_await Seconds(Flees);
        std::vector<std::pair<float, Ref<game::VyrnCombatTarget>>> near;
        for (const auto& larva : Object()->InChildren<game::VyrnCombatTarget>())
            if (const float away = Distance(larva->Object()->Position(), fire.Place);
                away < fire.Reach && !larva->SnapClosestPoint)
                near.push_back({away, larva});
        std::ranges::sort(near, {}, [](const auto& one) { return one.first; });
        for (const auto& [away, larva] : near) {
            if (larva) larva->TakeDamage(larva->Health, false);
            co_await Seconds(Between);
        }
    }

    void ComeFromAllSides() {
        constexpr float Every = 0.15f;  // seconds
        constexpr int Most = 16;
        Brood->SpawnPoints = _rim;
        Brood->SpawnInterval = Every;
        Brood->MaxCount = Most;
    }

    std::vector<Ref<Transform>> _rim;  // where they come from by themselves
    std::vector<Ref<Mother>> _mothers;
    std::vector<Fire> _fires;  // those who have burst
    bool _hasSheCome = false;  // the largest, and last
};

}  // namespace

void LeadOnslaught(const Ref<game::LarvaBunch>& brood) { brood->Object()->Add<Onslaught>()->Brood = brood; }

}  // namespace content
