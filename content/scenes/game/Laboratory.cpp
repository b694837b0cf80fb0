// What stands ready for the fights on foot. `2 call laboratory` begins them, `2 call clear laboratory` plays them.
#include "content/rooms/Wing.h"
#include "content/scenes/game/GameScene.h"
#include "content/story/Films.h"
#include "engine/core/Text.h"
#include "engine/input/Script.h"
#include "game/cinematics/SequenceInstance.h"
#include "game/hero/VyrnController.h"
#include "game/hud/GameplayHUD.h"
#include "game/rooms/SpawnRoomQuest.h"
#include "game/view/CamControl.h"

namespace content {

namespace {

// Offers two script calls for each room of the wing, one to begin there and one to have it played.
// The end of the film with LabKey also begins the first room.
class LaboratoryFights : public engine::Component {
public:
    // Has to be filled before OnCreated runs, which counts the rooms in First to know what to
    // offer.
    laboratory::Wing Wing;

private:
    void OnCreated() override {
        game::SequenceInstance::OnAnySequenceEnd.Add(this, [this](engine::Ref<game::SequenceInstance> film) {
            if (film->SourceKey == films::LabKey) Begin(0);  // he puts the ice cream down, and the player has him
        });
        for (size_t room = 0; room < Wing.First.size(); ++room) {
            // Room 0 is plain "laboratory"; room 1 becomes "laboratory 2", and its second call
            // "clear laboratory 2".
            const std::string name = room ? engine::Concat("laboratory ", room + 1) : "laboratory";
            engine::Script::Offer(name, {this, [this, room] { Begin(room); }});
            engine::Script::Offer("clear " + name, {this, [this, room] {
                                                        Begin(room);
                                                        laboratory::AddVisitor(Wing);
                                                    }});
        }
    }
    // Places the hero and prepares the rooms first; the wing becomes active last, when AutoStart
    // is set and the skipped rooms are off.
    void Begin(size_t room) {
        game::VyrnController& hero = *game::VyrnController::Instance();
        game::VyrnState::Instance()->CanBePursuit = false;
        hero.SetPositionForced(Wing.Begins[room] + engine::Up);
        hero.SetRotationForced(engine::FromEuler(0, Wing.Turn, 0));
        game::CamControl::Instance()->SuddenCenter();
        game::GameplayHUD::SetMinimapVisible(false);
        Wing.First[room]->AutoStart = true;
        // Follows ConnectedRoom from the very first room and switches off each one before the
        // chosen room. For room 0 nothing is switched off. The chosen room must be on that chain,
        // or the walk would run off its end.
        for (auto before = Wing.First[0]; before != Wing.First[room]; before = before->ConnectedRoom)
            before->Object()->SetActive(false);
        Wing.Object->SetActive(true);
    }
};

}  // namespace

void AddLaboratory() {
    engine::NewObject("laboratory's keeper")->Add<LaboratoryFights>()->Wing = laboratory::AddWing();
}

}  // namespace content
