/*
 * Builds the title page and gives its canvas group to the menu manager as the touch-to-start
 * panel. A small component on the page looks at the input each frame, shows the hint for keys or
 * the one for touch, and makes its letters fade and return.
 */
#include "content/scenes/menu/MenuScene.h"
#include "content/texts/Texts.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/menus/MainMenuManager.h"

namespace content {

using namespace engine;

namespace {

/// "Press any key", or "Tap to start" for fingers. It breathes.
class StartHint : public Component {
public:
    Ref<SceneObject> ForKeys, ForTouch;

private:
    void OnFrame() override {
        ForKeys->SetActive(!Input::ByTouch());
        ForTouch->SetActive(Input::ByTouch());
        // The cosine is squared, so alpha swings between 0.45 and 1 about every 1.2 seconds (pi /
        // 2.6). Time is wrapped at 1000 before it becomes a float, which would lose fine steps as
        // it grows.
        const float breath = std::cos(float(std::fmod(Time::UnscaledNow(), 1000)) * 2.6f);
        for (const Ref<SceneObject>& words : {ForKeys, ForTouch})
            words->Get<Text>()->Color.a = 0.45f + 0.55f * breath * breath;
    }
};

}  // namespace

void PutTitle(const Panel& screen, game::MainMenuManager& menu) {
    const auto [page, group] = PutMenuPage(screen, "Title");
    menu.TouchToStartPanel = group;
    TextStyle name = type::Title;
    name.Size = 216;
    page.Text("Name", {TL, 142, 210, 1200, 220}, "Vantrel", name);
    const Panel plate = page.Row("Start", {TL, 138, 452, Fit, 60}, {.Padding = {30, 30}});
    plate.Add<Plate>()->Color = Glass;
    const auto hint = plate.Add<StartHint>();
    hint->ForKeys = plate.Text("Keys", {C, 0, 0, Fit, 60}, Say("menu/any_key"), type::Label)->Object();
    hint->ForTouch = plate.Text("Touch", {C, 0, 0, Fit, 60}, Say("menu/tap"), type::Label)->Object();
}

}  // namespace content
