#pragma once
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <algorithm>

namespace game {

/// Tells what lies in a box right now. The box is its object: place, turn, and its own scale as size.
class HitBox : public Component {
public:
    LayerMask m_LayerMask = 0;

    Ref<Collider> CheckHit() const;  ///< The first one.
    std::vector<Ref<Collider>> CheckHits(bool CheckTriggers) const;
    bool CheckHit(const Ref<Collider>& specificCol) const;
    /// The components of a kind that sit on what lies in it, each once.
    template <class T>
    std::vector<Ref<T>> CheckHits(bool CheckTriggers) const {
        std::vector<Ref<T>> found;
        for (const Ref<Collider>& collider : CheckHits(CheckTriggers))
            if (const Ref<T> component = collider->Object()->Get<T>();
                component && !std::ranges::count(found, component))
                found.push_back(component);
        return found;
    }
    template <class T>
    Ref<T> CheckHit(bool CheckTriggers) const {
        const std::vector<Ref<T>> found = CheckHits<T>(CheckTriggers);
        return found.empty() ? Ref<T>() : found.front();
    }
};

}  // namespace game
