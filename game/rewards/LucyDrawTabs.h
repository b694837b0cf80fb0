#pragma once
#include "engine/core/Event.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"
#include "game/rewards/RewardedAdProvider.h"

#include <string>
#include <vector>

namespace engine {
class Button;
}

namespace game {

class LucyDraw;
class TavroRewardedAd;

/// The draws that there are, one of which shows. It has the film that another draw costs.
class LucyDrawTabs : public Component, public OnlyOne<LucyDrawTabs> {
public:
    struct SingleTab {
        Ref<engine::Button> Button;  ///< None: the draw is reached in another way.
        Ref<LucyDraw> Board;
    };
    std::vector<SingleTab> Tabs;
    int DefaultTab = 0;
    Ref<TavroRewardedAd> RewardedAd;
    std::string Placement;  ///< Empty: the key of the draw.

    int CurrentTab() const { return _currentTab; }
    Ref<LucyDraw> CurrentBoard() const;
    bool IsDrawing() const;
    void SwitchTab(int index);  ///< Nothing while a light is on its way.
    Event<int> OnSwitched;

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnDestroyed() override;

    bool ShowFilm(const std::string& board, const RewardedAdProvider::Granted& granted);

    int _currentTab = -1;
};

}  // namespace game
