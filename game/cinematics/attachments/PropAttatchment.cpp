/*
 * Puts a new copy of a held thing on a figure's bone and sets its local pose there. If the
 * animator, template or bone is missing, it logs an error and returns none before creating
 * anything.
 */
#include "game/cinematics/attachments/PropAttatchment.h"

namespace game {

static bool Contains(std::string_view text, std::string_view key) {
    const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 'a' - 'A') : c; };
    // A to Z are folded on both sides, so the key "guard" fits "Old_Guard_2".
    return !key.empty() && !std::ranges::search(text, key, {}, lower, lower).empty();
}

Ref<SceneObject> PropAttatchment::InstantiateAndAttach(const Ref<Animator>& animator) const {
    if (!animator || !PropPrefab) {
        Log::Error(Name, " cannot be held: there is no ", animator ? "template" : "figure");
        return {};
    }
    const std::string& figure = animator->Object()->Name;
    const Ref<SceneObject> bone = animator->Bone(AttachBone);
    if (!bone) {
        Log::Error(figure, " has no ", NameOf(AttachBone), " to hold ", Name);
        return {};
    }
    const auto special =
        std::ranges::find_if(KeywordOffsets, [&](const KeywordOffset& offset) { return Contains(figure, offset.Key); });
    const bool isSpecial = special != KeywordOffsets.end();
    const Ref<SceneObject> prop = Instantiate(PropPrefab, bone);
    // A match replaces both offsets: an entry that gives a position alone turns by zero, not by
    // the general rotation.
    prop->SetLocalPose({isSpecial ? special->PositionOffset : PositionOffset,
                        FromEuler(isSpecial ? special->RotationOffset : RotationOffset)});
    return prop;
}

}  // namespace game
