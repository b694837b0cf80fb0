/*
 * Shows one of several draws at a time and supplies their films. From OnCreated on,
 * RewardedAdProvider calls ShowFilm here, which hands the request to RewardedAd and calls the
 * grant once the film was seen.
 */
#include "game/rewards/LucyDrawTabs.h"

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Selectable.h"
#include "game/online/ads/TavroAdUnit.h"
#include "game/rewards/LucyDraw.h"

#include <algorithm>

namespace game {

void LucyDrawTabs::OnCreated() {
    RewardedAdProvider::Provider = [this](const std::string& board, RewardedAdProvider::Granted granted) {
        return ShowFilm(board, granted);
    };
}

void LucyDrawTabs::OnDestroyed() {
    // If another instance has taken over, the provider belongs to that one and has to stay.
    if (Instance() == Ref<LucyDrawTabs>(this)) RewardedAdProvider::Provider = nullptr;
}

bool LucyDrawTabs::ShowFilm(const std::string& board, const RewardedAdProvider::Granted& granted) {
    if (!RewardedAd) return false;
    RewardedAd->ShowRewardedAd(Placement.empty() ? board : Placement,
                               {this, [granted](bool seen) {
                                    if (seen && granted) return granted();
                                    Log::Info("the film wasn't seen to its end: no draw");
                                }});
    // True means that the film was asked for, not that it was seen.
    return true;
}

void LucyDrawTabs::OnStarted() {
    for (int i = 0; i < int(Tabs.size()); ++i)
        if (Tabs[size_t(i)].Button) Tabs[size_t(i)].Button->OnClick.Add(this, [this, i] { SwitchTab(i); });
    // With 3 tabs a default of 5 becomes 2. Without tabs it becomes 0, which SwitchTab refuses, so
    // _currentTab stays -1.
    SwitchTab(std::clamp(DefaultTab, 0, std::max(int(Tabs.size()) - 1, 0)));
}

Ref<LucyDraw> LucyDrawTabs::CurrentBoard() const {
    return _currentTab < 0 ? Ref<LucyDraw>() : Tabs[size_t(_currentTab)].Board;
}

bool LucyDrawTabs::IsDrawing() const {
    return std::ranges::any_of(Tabs, [](const SingleTab& tab) { return tab.Board && tab.Board->IsDrawing(); });
}

void LucyDrawTabs::SwitchTab(int index) {
    if (index < 0 || index >= int(Tabs.size()) || index == _currentTab || IsDrawing()) return;
    _currentTab = index;
    if (CurrentBoard()) CurrentBoard()->RefreshBoard();
    OnSwitched(index);
}

}  // namespace game
