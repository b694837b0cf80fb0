// For scripts: `2 call hunt the doctor` plays the second chapter of the story, from wherever it is. He flies to where
// he is wanted, stays with helicopters, brings the second one down and catches who falls out of it.
#include "content/players/Rescuer.h"
#include "engine/core/Enum.h"
#include "engine/input/Script.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Watch.h"
#include "engine/scene/Scene.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/Controls.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/VyrnController.h"
#include "game/hero/movement/VyrnInsideCheck.h"
#include "game/people/GenericPedestrian.h"
#include "game/quests/ChaseQuest.h"
#include "game/story/Chapter2Space.h"
#include "game/story/FallingNPCQuest.h"

#include <deque>

namespace content {
namespace {

using namespace engine;
namespace Controls = game::Controls;

// Steers a Rescuer that stays disabled, so only its hands and flying methods are used. In each
// frame the first thing that fits wins: a falling man, then the first chase, then the second, and
// at last a region that is active.
class DoctorHunt : public Component {
    void OnStarted() override {
        _player = Object()->Add<Rescuer>();
        _player->Hands.Late = 0.2f;
        _player->SetEnabled(false);  // incidents can wait
        Watch::Add("step", this, [] {
            const auto chapter = Chapter();
            return Json(chapter ? EnumName(chapter->ActiveStep) : "another chapter");
        });
    }

    // The cast gives null in another chapter, so whoever calls this has to test the result before
    // using it.
    static Ref<game::Chapter2Space> Chapter() {
        return dynamic_cast<game::Chapter2Space*>(game::MainQuestProgress::ActiveChapter.Raw());
    }

    void OnFrame() override {
        const Ref<game::Chapter2Space> story = Chapter();
        // Letting go here matters because keys stay pressed until somebody releases them; without
        // it he would fly on through the film.
        if (!story || game::VyrnState::Instance()->cutsceneMode) return _player->Hands.Rest();
        // A fall that runs but has nobody falling yet drops through to the chases and regions
        // below.
        if (Runs(story->DoctorFall) && story->DoctorFall->FallingNPC())
            Catch(story->DoctorFall->FallingNPC()->Object()->Position());
        else if (Runs(story->HeliChase1))
            Follow(*story->HeliChase1, false);
        else if (Runs(story->HeliChase2))
            Follow(*story->HeliChase2, true);
        else
            for (const auto& region : {story->SpaceRegion, story->BeachRegion, story->AirportRegion})
                if (region && region->Object()->IsActive())
                    return void(_player->FlyTo(region->Object()->Position(), 12));
    }

    static bool Runs(const Ref<Component>& what) { return what && what->Object()->IsActive(); }

    /// Straight at him while he is in sight; else where he was last seen.
    void Follow(const game::ChaseQuest& chase, bool shoots) {
        if (!chase.Root) return;
        const Vec3 here = Rescuer::Here(), him = chase.Root->Position() + chase.markerOffset;
        // One place is stored for each frame, so how far back 150 of them reach depends on the
        // frame rate: 2.5 seconds at 60 frames a second.
        _trail.push_front(him);
        if (_trail.size() > 150) _trail.pop_back();
        const auto isFree = [&](Vec3 place) {
            const Vec3 way = place - here;
            // The sphere stops 6 metres short, so what stands right at the place doesn't count as
            // in the way. For nearer places the length becomes 0 instead of negative.
            return !Physics::CastSphere(here, 1.5f, way, std::max(0.f, glm::length(way) - 6),
                                        game::GlobalAssets::GroundMask, Triggers::Ignored);
        };
        Vec3 to = him;
        // The newest come first, so he takes the latest place that he can reach. Those within 12
        // metres are passed over, as they would lead him nowhere. If none is free, he heads for
        // the man himself.
        for (const Vec3& place : _trail)
            if (Distance(place, here) > 12 && isFree(place)) {
                to = place;
                break;
            }
        const bool isNear = Distance(him, here) < 45;
        // To hit he has to look at the target itself, even if the way there leads around
        // something.
        if (shoots && isNear)
            _player->LookAt(him);
        else
            _player->Hands.Turn(to - here);
        _player->Hands.Hold(Controls::Boost);
        _player->Hands.Hold(Controls::Turbo, false);
        _player->Hands.Hold(Controls::Laser, shoots && isNear && Rescuer::Hero().state->Energy > 8);
    }

    /// Waits below him with open arms.
    void Catch(Vec3 him) {
        constexpr float Far = 45, Below = 9;  // metres
        // Only a chase decides about the laser, and none is followed during the fall; it would
        // otherwise stay pressed.
        _player->Hands.Hold(Controls::Laser, false);
        const Vec3 place = him - Up * Below;
        if (Distance(place, Rescuer::Here()) > Far)
            _player->FlyTo(place, Far);
        else
            _player->HoverTo(place, 1);
        // Floating in his place he is exactly 9 metres away, which is not yet near enough. Tapping
        // begins once the man has fallen closer than that.
        if (Distance(him, Rescuer::Here()) < Below) _player->Hands.Tap(Controls::Lift);
    }

    Ref<Rescuer> _player;
    std::deque<Vec3> _trail;  // his last places, the newest first
};

const struct Guide : Referable {
    Guide() {
        Script::Offer("hunt the doctor", {this, [] { NewObject("hunter")->Add<DoctorHunt>(); }});
    }
} Offered;

}  // namespace
}  // namespace content
