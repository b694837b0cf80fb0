/*
 * Makes video clips from the names of previews, given without folder or ending.
 */
#include "content/previews/Previews.h"

#include "engine/core/Text.h"
#include "engine/platform/Files.h"

namespace content {

// The braces choose the overload for lists; without them this would call itself forever.
std::shared_ptr<engine::VideoClip> Preview(std::string_view name) { return Preview({name}); }

std::shared_ptr<engine::VideoClip> Preview(std::initializer_list<std::string_view> names) {
    std::vector<std::filesystem::path> files;
    for (const std::string_view name : names)
        files.push_back(engine::Files::Root() / "content/previews" / engine::Concat(name, ".mp4"));
    return std::make_shared<engine::VideoClip>(std::move(files));
}

}  // namespace content
