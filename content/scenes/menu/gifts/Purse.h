#pragma once
#include "content/interface/Panel.h"

namespace content {

/// The player's credits in the corner of a screen. Coins fly there, and each counts when it arrives.
class Purse : public engine::Component {
public:
    static engine::Ref<Purse> Put(const Panel& screen);

    /// He has just got so many, and will see them come.
    void Expect(int credits) { _owed += credits; }
    /// They come from there, in window pixels.
    void Fly(int credits, engine::Vec2 from);

private:
    struct Coin {
        engine::Ref<engine::RectTransform> Shown;
        engine::Vec2 From{0}, Aside{0};
        float Time = 0;  // below 0 it waits
        int Worth = 0;
    };

    void OnDisabled() override;
    void OnLateFrame() override;
    void Arrive(Coin& coin);
    void Show();

    engine::Ref<engine::Text> _amount;
    engine::Ref<engine::RectTransform> _sign;
    std::vector<Coin> _coins;
    int _owed = 0, _shown = -1, _arrived = 0;
    float _jump = 0;
};

}  // namespace content
