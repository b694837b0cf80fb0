// A film of the story alone, without the city round it: within seconds, for those that play in rooms of their own.
// `SEQUENCE=lab` in the environment names it.
#include "content/gallery/Gallery.h"
#include "content/staging/Film.h"
#include "content/story/Films.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"

#include <algorithm>

namespace content {

static engine::Routine Build() {
    const char* const wanted = std::getenv("SEQUENCE");
    const std::string_view key = wanted ? wanted : films::LabKey;
    const auto all = staging::StoryFilm::All();
    const auto film = std::ranges::find(all, key, &staging::StoryFilm::Key);
    if (film == all.end()) {
        engine::Log::Error("the story has no film called ", key);
        co_return;
    }
    co_await staging::Perform((*film)->Write);
}

static const GalleryScene Added{"Stage", Build};

}  // namespace content
