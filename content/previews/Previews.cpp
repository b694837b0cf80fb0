#include "content/previews/Previews.h"

#include "engine/core/Text.h"
#include "engine/platform/Files.h"

namespace content {

std::shared_ptr<engine::VideoClip> Preview(std::string_view name) {
    return std::make_shared<engine::VideoClip>(engine::Files::Root() / "content/previews" /
                                               engine::Concat(name, ".mp4"));
}

}  // namespace content
