// What one sees of a race on the HUD: the time that is left, and how many checkpoints. And of a fight in the arena: the
// time that it takes, and how many bats are left.
#include "content/Offered.h"
#include "content/interface/Panel.h"
#include "engine/core/Time.h"
#include "game/foundation/assets/Holders.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/races/TraversalChallengeManager.h"

namespace content {

using namespace engine;

/// One hears and sees the last seconds.
class CountsDown : public Component {
public:
    Ref<Text> Time;

private:
    void OnLateFrame() override {
        constexpr float Last = 10, Grows = 0.16f, Calms = 5;
        const auto races = game::TraversalChallengeManager::Instance();
        const int left = int(races->timeLeft);
        if (std::exchange(_left, left) != left && races->timeLeft < Last) {
            _beat = 1;
            game::AudioPlayer::PlayAudio("menu", "tick", 0);
        }
        _beat = MoveTowards(_beat, 0, Calms * engine::Time::Delta());
        Time->Object()->SetLocalScale(1 + Grows * _beat);
    }
    int _left = 0;
    float _beat = 0;
};

static Ref<SceneObject> MakeRaceBar() {
    const Panel root(NewTemplate("Race"));
    root.Add<RectTransform>()->SetPlace(Spot{C, 0, 0, 480, 104}.ToPlace());
    root.Add<LayoutElement>()->Set({.Preferred = {LayoutElement::AsContent, 104}});
    root.Add<Plate>()->Color = Glass;
    root.Add<CountsDown>()->Time = root.Text("Time", {TL, 44, 10, 260, 64}, "", type::Heading);
    root.Text("Left", {TR, 40, 10, 120, 64}, "", type::Heading, {.Color = Gold, .Align = TextAlign::Right});
    const Panel line = root.Group("Line", {B, 0, 14, All, 12});
    line.Bar("Fill", {C, 34, 0, All, 12});
    root.Icon("Flag", {TR, 112, 24, 36, 36}, "flag", Gold);
    return root.Object();
}

static Ref<SceneObject> MakeArenaBar() {
    const Panel root(NewTemplate("Arena"));
    root.Add<RectTransform>()->SetPlace(Spot{C, 0, 0, 480, 84}.ToPlace());
    root.Add<LayoutElement>()->Set({.Preferred = {LayoutElement::AsContent, 84}});
    root.Add<Plate>()->Color = Glass;
    root.Text("Time", {TL, 44, 10, 260, 64}, "", type::Heading);
    root.Text("Left", {TR, 40, 10, 120, 64}, "", type::Heading, {.Color = Gold, .Align = TextAlign::Right});
    root.Icon("Bat", {TR, 146, 20, 44, 44}, "bat", Gold);
    return root.Object();
}

static std::vector<game::PrefabHolder::Container> MakeBars() {
    return {{"bar", {MakeRaceBar()}}, {"arena", {MakeArenaBar()}}};
}
static const Category<game::PrefabHolder> Added{"race bar", MakeBars};

}  // namespace content
