#pragma once
#include "content/interface/Pieces.h"
#include "engine/ui/Canvas.h"

namespace content {

/// The pages of a menu along its upper edge. A white plate flies to the open one, grows with its name and keeps the
/// name within itself.
///
/// The game says which one is open as it does for all tabs: it makes that button's image white, the others black.
class TabBar : public engine::Component {
public:
    std::vector<engine::Ref<engine::Button>> Tabs;  ///< Each with an image, the icon's below it.
    engine::Ref<engine::Text> Header;               ///< The game slides it in: x from −60 to 0, alpha from 0 to 1.

    static engine::Ref<TabBar> Put(const Panel& screen);
    void Add(std::string name, std::string_view icon);
    int OpenTab() const;

private:
    void OnLateFrame() override;
    float OpenWidth() const;

    Panel _row{nullptr}, _plate{nullptr};
    std::vector<float> _widths;
    float _left = 0, _right = 0;
    bool _placed = false;
};

}  // namespace content
