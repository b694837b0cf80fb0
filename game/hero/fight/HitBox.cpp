/*
 * Asks physics for the colliders inside the object's box at the moment of the call and keeps no
 * result; the single-hit forms are built on the list and include triggers.
 */
#include "game/hero/fight/HitBox.h"

namespace game {

std::vector<Ref<Collider>> HitBox::CheckHits(bool CheckTriggers) const {
    std::vector<Ref<Collider>> found;
    // The query takes half sizes: a scale of 2 reaches 1 metre each way from the centre.
    Physics::OverlapBox(found, Object()->Position(), Object()->LocalScale() / 2.f, Object()->Rotation(), m_LayerMask,
                        CheckTriggers ? Triggers::Included : Triggers::Ignored);
    return found;
}

Ref<Collider> HitBox::CheckHit() const {
    const std::vector<Ref<Collider>> found = CheckHits(true);
    return found.empty() ? Ref<Collider>() : found.front();
}

bool HitBox::CheckHit(const Ref<Collider>& specificCol) const {
    const std::vector<Ref<Collider>> found = CheckHits(true);
    return std::ranges::find(found, specificCol) != found.end();
}

}  // namespace game
