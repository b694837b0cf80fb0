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
    enum class Given { Yes, No, Failed };  ///< No: the player has thought better of it.

    /// Where all files lie, if the player isn't asked for a place; else empty.
    virtual std::filesystem::path Folder() const { return {}; }
    static std::string TypeOf(std::string_view extension);  ///< "txt": "text/plain". Empty: it isn't known.
    static std::string ExtensionOf(std::string_view type);  ///< The other way round.

    virtual void Export(const std::filesystem::path& file, Delegate<void(Given)> done) = 0;
    /// `type` may be empty: any. None: the player chose nothing.
    virtual void Pick(const std::string& type, Delegate<void(std::optional<std::filesystem::path>)> done) = 0;

    /// The windows of the player's desktop; none if it has no program for them.
    static std::unique_ptr<FilePicker> MakeForDesktop();
    static std::unique_ptr<FilePicker> MakeStandIn();
};

}  // namespace engine
