// For scripts: `2 call play story` plays the story from wherever it is, chapter after chapter, like somebody who has
// just bought the game. He watches films, reads cards, goes where he is wanted, answers calls, fights, follows,
// catches, and tries again what he has lost. The log tells when he began what. `2 call play step` leaves when that one
// is over. `tell the story` is a quicker way through it.
#include "content/foes/Fights.h"
#include "content/players/Rescuer.h"
#include "content/rooms/Wing.h"
#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/input/Script.h"
#include "engine/scene/Scene.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/Controls.h"
#include "game/foundation/helpers/KeptAcrossScenes.h"
#include "game/hero/VyrnController.h"
#include "game/hud/GameplayHUD.h"
#include "game/people/GenericPedestrian.h"
#include "game/quests/ChaseQuest.h"
#include "game/story/FallingNPCQuest.h"
#include "game/story/MainQuestProgress.h"
#include "game/story/SwimNPCQuest.h"
#include "game/tutorial/InstructionPanelManager.h"

#include <cmath>

namespace content {
namespace {

using namespace engine;
namespace Controls = game::Controls;

class Newcomer : public Component, public OnlyOne<Newcomer> {
public:
    bool StaysForOneStep = false;

private:
    enum class Doing {
        Waits,
        TriesAgain,
        Reads,
        Watches,
        BreaksFree,
        Catches,
        PullsOut,
        Follows,
        Fights,
        FightsInRooms,
        AnswersCalls,
        Goes
    };

    void OnCreated() override {
        _step = Step();
        _player = Object()->Add<Rescuer>();
        _player->Hands.Late = 0.2f;
        _player->SetEnabled(false);
    }

    void OnFrame() override {
        if (!game::VyrnController::Instance()) return;  // between two scenes
        if (StaysForOneStep && Step() != _step) return Destroy(Object());
        const Doing now = WhatIsOn();
        if (now != _doing) Begin(now);
        switch (now) {
            case Doing::TriesAgain: return Confirm(14);  // he may have to watch a short film to its end
            case Doing::Reads: return Confirm(0.8);
            case Doing::Catches: return Catch(_falls->FallingNPC()->Object()->Position());
            case Doing::PullsOut: return _player->PullOut(_swims->SwimmingNPC()->Object()->Position());
            case Doing::BreaksFree: return _player->Hands.Tap(Controls::Attack);
            case Doing::Goes: return void(_player->FlyTo(*_goal, 12));
            default: return;
        }
    }

    static int Step() {
        const auto story = game::MainQuestProgress::ActiveChapter;
        return story ? 10 * story->ChapterIndex + story->CurrentStep : 0;
    }

    // ---- what there is to do ----

    template <class T>
    static Ref<T> Running() {
        const Ref<T> one = Scene::First<T>();
        return one && one->IsRunning() ? one : nullptr;
    }

    Doing WhatIsOn() {
        const game::VyrnState& hero = *game::VyrnState::Instance();
        if (game::GameplayHUD::IsMissionFailedScreenUp() || hero.IsDead()) return Doing::TriesAgain;
        if (game::InstructionPanelManager::IsShowing()) return Doing::Reads;
        if (hero.cutsceneMode) return Doing::Watches;
        if (hero.isNulliteState) return Doing::BreaksFree;
        if ((_falls = Running<game::FallingNPCQuest>()) && _falls->FallingNPC()) return Doing::Catches;
        if ((_swims = Running<game::SwimNPCQuest>()) && _swims->SwimmingNPC()) return Doing::PullsOut;
        if (Running<game::ChaseQuest>()) return Doing::Follows;
        if (const Ref<SceneObject> foe = FightPutLast(); foe && foe->IsActive()) return Doing::Fights;
        if (const Ref<SceneObject> rooms = laboratory::Wing::Latest.Object; rooms && rooms->IsActive())
            return Doing::FightsInRooms;
        if (Rescuer::Quest()) return Doing::AnswersCalls;
        return (_goal = Rescuer::WhereHeIsWanted()) ? Doing::Goes : Doing::Waits;
    }

    // ---- how he does it ----

    void Begin(Doing what) {
        Log::Info("newcomer: ", EnumName(what), " at ", float(Time::Now()), " s, chapter ", Step() / 10, ", step ",
                  Step() % 10);
        _doing = what;
        _since = Time::UnscaledNow();
        _player->Hands.Rest();
        _player->SetEnabled(what == Doing::AnswersCalls);
        if (what == Doing::Fights) _player->Choose(Rescuer::Laser);
        if (what == Doing::Fights) Send("fight back", FightPutLast());
        if (what == Doing::FightsInRooms) Send("clear laboratory", laboratory::Wing::Latest.Object);
        if (what != Doing::Follows) return;
        const Ref<game::ChaseQuest> chase = Running<game::ChaseQuest>();
        const bool breaks = chase->Root && chase->Root->Get<game::PropDestruction>();
        Send(breaks ? "pursue armed" : "pursue", chase->Object());
    }

    /// Somebody who can do that, once for each of them.
    void Send(const char* player, const Ref<SceneObject>& against) {
        if (std::exchange(_against, against) != against) Script::Call(player);
    }

    /// Once in so many seconds.
    void Confirm(double every) {
        constexpr double Looks = 2.5, Presses = 0.2;  // seconds
        const double since = Time::UnscaledNow() - _since - Looks;
        _player->Hands.Hold(Controls::Confirm, since > 0 && std::fmod(since, every) < Presses);
    }

    /// Waits below him with open arms. Who is too late for that flies at him: floating he would never catch up.
    void Catch(Vec3 him) {
        constexpr float Far = 45, Below = 9;  // metres
        const Vec3 place = him - Up * Below;
        if (him.y < Rescuer::Here().y)
            _player->FlyTo(him, 1);
        else if (Distance(place, Rescuer::Here()) > Far)
            _player->FlyTo(place, Far);
        else
            _player->HoverTo(place, 1);
        if (Distance(him, Rescuer::Here()) < Below) _player->Hands.Tap(Controls::Lift);
    }

    Ref<Rescuer> _player;
    Ref<SceneObject> _against;
    Ref<game::FallingNPCQuest> _falls;
    Ref<game::SwimNPCQuest> _swims;
    std::optional<Vec3> _goal;
    Doing _doing = Doing::Waits;
    int _step = 0;
    double _since = 0;  // real time at which he began that
};

const struct Guide : Referable {
    Guide() {
        Script::Offer("play story", {this, [] { game::KeptAcrossScenes<Newcomer>("newcomer"); }});
        Script::Offer("play step", {this, [] { NewObject("newcomer")->Add<Newcomer>()->StaysForOneStep = true; }});
    }
} Offered;

}  // namespace
}  // namespace content
