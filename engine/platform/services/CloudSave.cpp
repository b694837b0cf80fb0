#include "engine/platform/services/CloudSave.h"

#include "engine/core/Text.h"
#include "engine/platform/services/AccountServer.h"

namespace engine {

namespace {

class ServerCloudSave final : public CloudSave {
public:
    Task<bool> Save(Values values) override {
        const FormFields form(values.begin(), values.end());
        co_await AccountServer::Ask(AccountServer::SavePath, form, Authentication::Get().SessionToken());
        co_return true;
    }

    Task<Values> Load(std::vector<std::string> keys) override {
        FormFields form;
        for (std::string& key : keys) form.emplace_back("key", std::move(key));
        const Json answer =
            co_await AccountServer::Ask(AccountServer::LoadPath, form, Authentication::Get().SessionToken());
        // Whoever took nonsense for "nothing lies there" would write over it.
        if (answer.Object().empty() && answer.Write() != "{}") throw RequestFailure("the server's answer is no object");
        Values values;
        for (const auto& [key, value] : answer.Object()) {
            if (!value.Text()) throw RequestFailure(Concat("the server has no text under ", key));
            values.emplace(key, *value.Text());
        }
        co_return values;
    }
};

}  // namespace

std::unique_ptr<CloudSave> CloudSave::MakeStandIn() { return std::make_unique<ServerCloudSave>(); }

}  // namespace engine
