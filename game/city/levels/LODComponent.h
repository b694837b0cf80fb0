#pragma once
#include "engine/core/Delegate.h"
#include "engine/core/Fresh.h"
#include "engine/scene/Component.h"
#include "game/city/levels/LODProfile.h"

#include <algorithm>

namespace game {

/// Something that moves about the city and shows less detail from afar. `TavroLODManager` tells it when.
class LODComponent : public Component {
public:
    static constexpr float MIN_BIAS = 0.05f;
    static inline float BIAS = 1;  ///< Factor for all distances, an option.

    std::shared_ptr<LODProfile> lodProfile;
    Delegate<void(int)> OnLODChanged;  ///< The new level, from 0, all, to 3.
    Fresh<int> ManagerIndex{-1};       ///< Its place in the manager's lists.
    Fresh<int> CurrentLOD{-1};

    float Bias() const { return std::max(BIAS + (lodProfile ? lodProfile->biasOffset : 0), MIN_BIAS); }
    float BiasedMaxDistance() const { return lodProfile ? lodProfile->MaxDistance * Bias() : 0; }
    void SetLOD(int newLOD);
    /// Tells somebody the level, now if there is one and whenever it changes.
    void Tell(const Delegate<void(int)>& listener);

private:
    void OnEnabled() override;
    void OnDisabled() override;
};

}  // namespace game
