#pragma once
#include "engine/render/Light.h"

#include <memory>
#include <vector>

namespace engine {
class Material;
}

namespace content {

/// The upper floors of a house across the street: five windows in a row, four rows, and in their middle a shop with a
/// sign. Who lives there turns on the light.
class LitHouse : public engine::Component {
public:
    static constexpr int Columns = 5, Rows = 4, Windows = 14;
    static constexpr float Apart = 1.25f, SignHeight = 0.36f;  ///< Metres; from window to window.

    static engine::Ref<LitHouse> Put(const engine::Pose& place);  ///< Its front looks backward from there.

    engine::Vec3 Sign() const;              ///< Its middle.
    engine::Vec3 ShopFloor() const;         ///< Where something can stand, seen from the house.
    engine::Vec3 SillOf(int window) const;  ///< They count clockwise from the upper left.

    /// Only this one is bright; the others fade, and the shop waits in the dusk. -1: a quiet evening, here and there
    /// somebody is at home.
    void Light(int window) { _lit = window; }

private:
    struct Pane {
        std::shared_ptr<engine::Material> Room;
        float Brightness = 0;
    };
    void OnFrame() override;

    std::vector<Pane> _panes;
    engine::Ref<engine::Light> _lamp;  // in the shop
    int _lit = -1;
};

}  // namespace content
