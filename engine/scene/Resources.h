#pragma once
// Data assets: what content knows about the game in tables and settings, found by path.
//
//     Resources::Register("suits/classic", MakeClassicSuit);
//     if (auto suit = Resources::Load<SuitData>("suits/classic")) ...
#include "engine/core/Ref.h"

#include <functional>
#include <memory>

namespace engine {

/// Shared by everybody who asks for it, as long as the program runs. Changes stay in memory.
class DataAsset : public Referable {
public:
    std::string Name;
    std::string Description() const override { return Name; }

protected:
    DataAsset() = default;
    DataAsset(const DataAsset& other) : Referable(), Name(other.Name) {}  // a copy is an asset of its own
};

namespace detail {
struct AssetOnItsWay {
    std::string Path;
    std::shared_ptr<DataAsset> Asset;
    bool IsDone = false;
};
}  // namespace detail

/// Asked in later frames, it tells when its asset is there.
template <class T>
class AssetRequest {
public:
    bool IsDone() const { return _state->IsDone; }
    /// None before that, when there is no such asset, and when it is of another type.
    std::shared_ptr<T> Asset() const { return std::dynamic_pointer_cast<T>(_state->Asset); }

private:
    friend class Resources;
    explicit AssetRequest(std::shared_ptr<detail::AssetOnItsWay> state) : _state(std::move(state)) {}
    std::shared_ptr<detail::AssetOnItsWay> _state;
};

class Resources {
public:
    /// Content tells how an asset is made; that happens when somebody first asks for it.
    static void Register(std::string path, std::function<std::shared_ptr<DataAsset>()> make);

    /// None when there is no such asset, or it is of another type.
    template <class T>
    static std::shared_ptr<T> Load(std::string_view path) {
        return std::dynamic_pointer_cast<T>(Get(path));
    }
    /// The same in one of the next frames, so that many of them don't hold up one.
    template <class T>
    static AssetRequest<T> LoadLater(std::string_view path) {
        return AssetRequest<T>(Request(path));
    }

private:
    friend class FrameLoop;
    static std::shared_ptr<DataAsset> Get(std::string_view path);
    static std::shared_ptr<detail::AssetOnItsWay> Request(std::string_view path);
    static void ServeRequests();
};

}  // namespace engine
