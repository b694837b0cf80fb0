// What a thing sounds like that falls or is thrown, by what it is made of: "tables/impacts/metal" and so on.
#include "content/Offered.h"
#include "game/foundation/assets/CollideSFXData.h"

namespace content {

static std::shared_ptr<engine::DataAsset> Impacts(const char* surface) {
    constexpr float Soft = 1.5f, Middle = 6, Hard = 15;  // m/s from which on
    const auto data = std::make_shared<game::CollideSFXData>();
    for (const auto& [name, speed] : {std::pair("-soft", Soft), {"-middle", Middle}, {"-hard", Hard}})
        data->Impacts.push_back({{"impact", std::string(surface) + name}, {0, speed * speed}});
    data->Volume = 0.7f;
    data->Pitch = {0.92f, 1.08f};
    data->SpacialDistance = {4, 120};
    return data;
}

static const Offered AddedImpacts[] = {{"tables/impacts/stone", [] { return Impacts("stone"); }},
                                       {"tables/impacts/metal", [] { return Impacts("metal"); }},
                                       {"tables/impacts/glass", [] { return Impacts("glass"); }},
                                       {"tables/impacts/wood", [] { return Impacts("wood"); }},
                                       {"tables/impacts/earth", [] { return Impacts("earth"); }},
                                       {"tables/impacts/water", [] { return Impacts("water"); }}};

}  // namespace content
