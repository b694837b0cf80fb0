/*
 * Accompanies the hero's flight to the park. Way waits for the flight step of the prologue, begins
 * once, and then compares the distance left with a table of moments: a helicopter that overtakes
 * him, a line of his own, and three burning vehicles thrown at him. Helicopter and vehicles are
 * moved by components of their own, which ask for his position in every picture and so keep up
 * with him at any speed. Fires and visitors are children of Way's object, and that is destroyed
 * when the chapter has moved on.
 */
#include "content/story/chapter1/park/Way.h"

#include "content/chases/Chases.h"
#include "content/chases/Loudspeaker.h"
#include "content/city/CityPlan.h"
#include "content/effects/Effects.h"
#include "content/story/Chapters.h"
#include "content/story/chapter1/park/Park.h"
#include "content/traffic/VehicleTemplate.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "game/cinematics/SequenceManager.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/VyrnController.h"
#include "game/session/GameManager.h"
#include "game/story/Chapter1Prologue.h"

#include <algorithm>
#include <array>

namespace content::park {

using namespace engine;

namespace {

Vec3 Here() { return game::VyrnController::Instance()->Object()->Position(); }
// Up has to come first: for a way along +z this gives +x, his right hand. The way is levelled, so
// climbing or diving does not tilt it.
Vec3 RightOf(Vec3 way) { return glm::cross(Up, game::X0Z_Normalize(way)); }

/// Comes beside him, says what it has to say, and is gone.
class Overtakes : public Component {
    // The direction is fixed here, so the helicopter does not swing about when he turns. OnFrame
    // is called at once so that it takes its place beside him before it is first seen.
    void OnStarted() override {
        _way = game::X0Z_Normalize(Mutant - Here());
        SayByLoudspeaker("subtitle/way/signed-out", "Something has left without signing out.");
        OnFrame();
    }
    void OnFrame() override {
        constexpr float Comes = 1.8f, Notices = 4.2f, Leaves = 5.4f;  // seconds
        constexpr Vec3 far{85, 45, 190}, beside{7, 0.5f, 15};         // metres to his right, above and before him
        constexpr float Eager = 26, Nose = 35, Lean = 34;             // m/s²; degrees
        // Old and new age are compared, so the second line is spoken just once, in the picture
        // that passes 4.2 s.
        const float was = std::exchange(_age, _age + Time::Delta());
        if (was < Notices && _age >= Notices) SayByLoudspeaker("subtitle/way/so-have-you", "So have you.");
        const float gone = std::max(_age - Leaves, 0.f), turns = SmoothStep(0, 1, gone / 1.2f);
        // It comes in within 1.8 s and holds its place beside him. One second after Leaves it is
        // 26 metres further right, 10.4 higher and 7.8 further back.
        const Vec3 off =
            Lerp(far, beside, SmoothStep(0, 1, _age / Comes)) + Vec3(1, 0.4f, -0.3f) * (Eager * gone * gone);
        const float looks = _age < Leaves ? -Nose * SmoothStep(0, 1, (_age - Notices + 0.6f) / 0.6f) : 0;
        Object()->SetPosition(Here() + RightOf(_way) * off.x + Up * off.y + _way * off.z);
        Object()->SetRotation(LookRotation(_way) * FromEuler(12, looks + 80 * turns, -Lean * turns));
    }

    Vec3 _way{0};
    float _age = 0;  // seconds
};

/// Comes out of the park in a high arc, passes him however fast he is, and comes down behind him.
class Thrown : public Component {
public:
    Vec3 Past{0};  ///< Metres from him where they meet.

private:
    void OnStarted() override { _from = Object()->Position(); }
    void OnFrame() override {
        constexpr float Meets = 2.6f, High = 30, Falls = 20;  // seconds, metres, m/s²
        // When time stands still there is nothing to move, and Land would get a ray without
        // length.
        if (Time::Delta() <= 0) return;
        _age += Time::Delta();
        const Vec3 was = Object()->Position();
        if (_age < Meets) {
            // Half the time brings it three quarters of the way. The arc is highest, 30 metres, at
            // half the way, which is already after about 0.8 s. The goal is worked out from where
            // he is now, so it meets him at 2.6 s whatever he does.
            const float left = 1 - _age / Meets, way = 1 - left * left;  // slower near him: he sees what it is
            Object()->SetPosition(Lerp(_from, Here() + Past, way) + Up * (4 * High * way * (1 - way)));
            // Written anew until they meet, so the last value is the one it flies on with: 70 m/s
            // past him and 25 down.
            _speed = game::X0Z_Normalize(Here() - _from) * 70.f - Up * 25.f;
        } else {
            _speed -= Up * (Falls * Time::Delta());
            Object()->SetPosition(was + _speed * Time::Delta());
            Land(was);
        }
        Object()->SetRotation(FromEuler(230 * _age, 40 * _age, 95 * _age));
    }

    // Looks along the whole stretch since the last picture, because at over 70 m/s it could pass
    // through the ground between two of them. The object must have been moved already. Where
    // nothing is hit, it bursts once it is below the sea.
    void Land(Vec3 was) {
        constexpr float Sea = -3;
        const Vec3 way = Object()->Position() - was;
        const Hit hit = Physics::CastRay(was, way, glm::length(way), game::GlobalAssets::GroundMask);
        if (!hit && Object()->Position().y > Sea) return;
        const Vec3 place = hit ? hit.Point : was;
        Destroy(Instantiate(Effect("explosion"), Pose{place}), 6);
        game::AudioPlayer::PlayAudio("impact", "metal-hard", -1, place, 1, 0.8f, 40, 500);
        Destroy(Object());
    }

    Vec3 _from{0}, _speed{0};
    float _age = 0;  // seconds
};

/// What it finds in the streets: a van, a lorry and a bus. Made once.
const std::array<Ref<SceneObject>, 3>& Handy() {
    // The order is that of the numbers given to Throw: 0 van, 1 lorry, 2 bus.
    constexpr float SeenFrom = 1500;  // metres
    static const auto make = [](const char* name) { return VehicleTemplate(*FindVehicle(name), SeenFrom).Object; };
    static const std::array<Ref<SceneObject>, 3> made{make("van"), make("lorry"), make("bus")};
    return made;
}

/// From the first stroke over the bay until he is in the park.
class Way : public Component {
    void OnFrame() override {
        const Ref<game::MainQuestProgress> chapter = game::MainQuestProgress::ActiveChapter;
        constexpr int Flight = int(game::PrologueStep::FlightTutorial);
        if (!chapter || chapter->CurrentStep < Flight || game::SequenceManager::Instance()->IsBusy()) return;
        // Takes the fires and everything still in flight with it, as they hang on this object.
        if (chapter->CurrentStep > Flight) return Destroy(Object());
        if (!std::exchange(_hasBegun, true)) Begin();
        Rest();
        // A loop and not a single test: if he is only 1000 metres away when it begins, the first
        // three moments happen at once. _next moves on before the call, so none comes twice.
        const float left = Distance(Here(), Mutant);
        while (_next < std::size(Moments) && left < Moments[_next].Left) (this->*Moments[_next++].Happens)();
    }

    void Begin() {
        SetFires();
        Handy();  // not in mid-flight: they take a moment to make
        DoctorsHelicopter();
    }

    /// A year of sleep: on this morning he gets his breath back sooner.
    void Rest() const {
        // Not while he is drained: then his own rules decide when he recovers. Otherwise it adds
        // 25 a second, up to his maximum.
        constexpr float Sooner = 25;  // energy a second
        game::VyrnState& hero = *game::VyrnState::Instance();
        if (!hero.isEnergyDrained()) hero.Energy = std::min(hero.Energy + Sooner * Time::Delta(), hero.MaxEnergy);
    }

    // ---- what it left ----

    /// In each stretch of his way the highest roof burns.
    void SetFires() {
        // Looks at a strip 75 metres to either side of his way that ends 260 metres before the
        // park. With 1000 metres to go it is 740 long, which makes six stretches; a house at its
        // very end falls into 740 / 130, number 5, the last.
        constexpr float Stretch = 130, Aside = 75, Ends = 260, Towers = 57;  // metres
        const Vec3 from = Here(), way = game::X0Z_Normalize(Mutant - from), right = RightOf(way);
        const float length = std::max(glm::dot(Mutant - from, way) - Ends, 0.f);
        std::vector<const CityPlan::Building*> highest(size_t(length / Stretch) + 1);
        for (const CityPlan::Building& house : CityPlan::Whole().Buildings) {
            const Vec3 off = house.Place - from;
            const float along = glm::dot(off, way);
            if (along < 0 || along > length || std::abs(glm::dot(off, right)) > Aside) continue;
            if (!IsFlat(house) || Top(house) < Towers) continue;
            const CityPlan::Building*& best = highest[size_t(along / Stretch)];
            if (!best || Top(house) > Top(*best)) best = &house;
        }
        for (const CityPlan::Building* const house : highest)
            if (house) Burn(*house);
    }

    static float Top(const CityPlan::Building& house) {
        return house.Place.y + BuildingDesigns()[size_t(house.Design)].Size().y;
    }
    static bool IsFlat(const CityPlan::Building& house) {
        constexpr std::array<std::string_view, 3> flat{"glass slab", "ribbons", "bands"};
        return std::ranges::count(flat, BuildingDesigns()[size_t(house.Design)].Name) > 0;
    }

    void Burn(const CityPlan::Building& house) {
        constexpr float Size = 7;
        const Vec3 roof(house.Place.x, Top(house), house.Place.z);
        Instantiate(Effect("fire"), Pose{roof}, Object())->SetLocalScale(Size);
    }

    // ---- what he meets ----

    void SendHelicopter() {
        constexpr double Lasts = 10;  // seconds
        const Ref<SceneObject> copter = Instantiate(DoctorsHelicopter(), Object());
        HearMotor(*copter, "sounds/traffic/helicopter-loop");
        copter->Add<Overtakes>();
        Destroy(copter, Lasts);
    }

    void HeUnderstands() { game::GameManager::Vyrn_PlayVoice(HeroLine(1, "OfCourse"), 0); }

    void Throw(size_t what, Vec3 past) {
        constexpr float Reach = 420;  // metres
        const Vec3 here = Here(), way = game::X0Z_Normalize(Mutant - here);
        // Starts 420 metres ahead, or at the park if that is nearer, and at height 10 however high
        // he flies: from 80 it goes down by 70.
        const Vec3 from = here + way * std::min(Reach, Distance(here, Mutant)) - Up * (here.y - 10);
        const Ref<SceneObject> thing = Instantiate(Handy()[what], Pose{from}, Object());
        Instantiate(Effect("fire"), thing)->SetLocalScale(2.5f);
        thing->Add<Thrown>()->Past = RightOf(way) * past.x + Up * past.y + way * past.z;
        game::AudioPlayer::PlayAudio("foe", "roar", -1, 0.6f, 0.8f);
    }
    // Metres to his right, above and before him: the van passes on the right, the lorry on the
    // left, the bus on the right and higher than both.
    void ThrowVan() { Throw(0, {7, 4, 16}); }
    void ThrowLorry() { Throw(1, {-9, 5, 18}); }
    void ThrowBus() { Throw(2, {5, 11, 22}); }

    struct Moment {
        float Left;  ///< Metres to the park.
        void (Way::*Happens)();
    };
    // Has to be sorted from far to near, since OnFrame looks only at the next entry; one out of
    // order would hold up those behind it.
    static constexpr Moment Moments[]{{2550, &Way::SendHelicopter},
                                      {1500, &Way::HeUnderstands},
                                      {1180, &Way::ThrowVan},
                                      {880, &Way::ThrowLorry},
                                      {580, &Way::ThrowBus}};

    size_t _next = 0;
    bool _hasBegun = false;
};

}  // namespace

void PutWay(const Ref<SceneObject>& parent) { NewObject("the way to the park", parent)->Add<Way>(); }

}  // namespace content::park
