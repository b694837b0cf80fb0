/*
 * Turns a film's bare name into a new clip on the .mp4 of that name under content/films.
 */
#include "content/films/Films.h"

#include "engine/core/Text.h"
#include "engine/platform/Files.h"

namespace content {

std::shared_ptr<engine::VideoClip> Film(std::string_view name) {
    return std::make_shared<engine::VideoClip>(engine::Files::Root() / "content/films" / engine::Concat(name, ".mp4"));
}

}  // namespace content
