// Too Many Teeth. Seven stone heads stare at whoever stands among them, and there were eight.
#include "content/foes/Fights.h"
#include "content/hero/HeroLooks.h"
#include "content/story/Chapters.h"
#include "content/story/Films.h"
#include "content/story/chapter4/Drawing.h"
#include "content/story/chapter4/HeldStones.h"
#include "content/texts/Texts.h"
#include "game/enemies/Nullem.h"
#include "game/hud/CelebrationBox.h"
#include "game/language/LanguageManager.h"
#include "game/story/Chapter4Nullem.h"

namespace content {
namespace {

using enum game::SideQuestType;

void Furnish(game::Chapter4Nullem& chapter) {
    AsksFor(chapter, {{PlaneFall, 1}, {Crime, 1}}, "stone");
    chapter.crimes = Objective(4, "crimes");
    chapter.toMoai = Objective(4, "toMoai");
    chapter.defeatNullem = Objective(4, "defeatNullem");
    chapter.beforeNullem = HeroLine(4, "beforeNullem");
    chapter.nullemIntro = HeroLine(4, "nullemIntro");
    chapter.nullemStone = HeroLine(4, "nullemStone");
    chapter.aboutMira = HeroLine(4, "aboutMira");

    chapter.NullemStartKey = films::NullemStartKey;
    chapter.NullemRegion = Region("at heads", 90);
    // GapLies points from the middle of the hill to the gap; half a turn more, 315 degrees, makes
    // the golem face back to the middle.
    const Fight<game::Nullem> fight = PutGolem({drawing::Guards, engine::FromEuler(0, drawing::GapLies + 180, 0)});
    chapter.NullemParent = fight.All;
    // Hangs under the fight's parent object, so it comes and goes with the fight.
    drawing::PutBlanket(fight.All);
    chapter.NullemBoss = fight.Foe;
    // The foe is captured by value, as `fight` is gone by the time it dies. Its position is read
    // only then, so the stones rise where it fell and not where it was put.
    fight.Foe->OnDead.Add(&chapter, [foe = fight.Foe] { HoldStones(foe->Object()->Position()); });

    chapter.OnChapterComplete.Wire(&chapter, [] {  // there is rock enough for a suit
        const std::shared_ptr<game::SuitData> stoneHead = SuitCalled("stone-head");
        // Without this, completing the chapter with the suit already owned would announce it
        // again.
        if (stoneHead->isUnlocked()) return;
        stoneHead->Unlock();
        const std::string what = Say("toast/new_suit")->ToShow(game::LanguageManager::CurrentLanguage()) + " ";
        // The suit is unlocked before this, so it is kept even where there is no box to show the
        // message.
        if (const auto messages = game::CelebrationBox::Instance())
            messages->CreateBox(stoneHead->Name, what, {}, 0, -1);
    });
}
const Chapter Added{&Furnish};

}  // namespace
}  // namespace content
