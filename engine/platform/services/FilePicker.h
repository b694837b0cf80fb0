#pragma once
#include "engine/core/Event.h"
#include "engine/platform/services/Service.h"

#include <filesystem>
#include <optional>
#include <string>

namespace engine {

/// The system's own windows for giving a file away and for choosing one.
class FilePicker : public Service<FilePicker> {
public:
    /// Where all files lie, if the player isn't asked for a place; else empty.
    virtual std::filesystem::path Folder() const { return {}; }
    virtual std::string TypeOf(const std::string& extension) const = 0;  ///< Empty when it knows none.

    virtual void Export(const std::filesystem::path& file, Delegate<void(bool)> done) = 0;
    /// `type` may be empty: any. None: the player chose nothing.
    virtual void Pick(const std::string& type, Delegate<void(std::optional<std::filesystem::path>)> done) = 0;

    static std::unique_ptr<FilePicker> MakeStandIn();
};

}  // namespace engine
