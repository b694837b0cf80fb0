// Keeps what it hears for whoever looks at it here, and tells nobody else.
#include "engine/core/Enum.h"
#include "engine/core/Text.h"
#include "engine/platform/services/Analytics.h"
#include "engine/platform/services/StandIns.h"

namespace engine {

namespace {

constexpr size_t MostEvents = 1000;

class StandInAnalytics final : public Analytics {
public:
    bool IsInitialised() const override { return _isInitialised; }
    // Only IsInitialised looks at this flag: events that come before Initialise are kept as well.
    void Initialise() override { _isInitialised = true; }

    void SetDimension(int number, const std::string& value) override {
        Keep(Concat("dimension ", number, " = ", value));
    }
    void AddDesignEvent(const std::string& name, std::optional<float> value) override { Keep(name + Shown(value)); }
    void AddProgressEvent(Progress what, const std::string& mode, const std::string& part,
                          std::optional<int> score) override {
        Keep(Concat(EnumName(what), ' ', mode, ':', part, Shown(score)));
    }
    void AddResourceEvent(Flow flow, const std::string& currency, int amount, const std::string& itemType,
                          const std::string& itemId) override {
        // The amount is wrapped in an optional only to share the ending with the other events: 50
        // of "gold" for the item "sword" of type "shop" ends in "gold:shop:sword = 50".
        Keep(Concat(EnumName(flow), ' ', currency, ':', itemType, ':', itemId, Shown(std::optional(amount))));
    }

private:
    template <class T>
    static std::string Shown(std::optional<T> value) {
        // Tests whether there is a value, not what it is: a score of 0 is shown as " = 0", and
        // only a missing one adds nothing.
        return value ? Concat(" = ", *value) : "";
    }
    static void Keep(std::string event) {
        std::deque<std::string>& events = StandIns::AnalyticsEvents;
        events.push_back(std::move(event));
        // One comes in and at most one goes out, so the list stays at 1000: event 1001 pushes out
        // the first. The list belongs to StandIns and survives this object.
        if (events.size() > MostEvents) events.pop_front();
    }

    bool _isInitialised = false;
};

}  // namespace

std::unique_ptr<Analytics> Analytics::MakeStandIn() { return std::make_unique<StandInAnalytics>(); }

}  // namespace engine
