// What the interface sounds like.
#include "content/Offered.h"
#include "engine/audio/SoundClip.h"
#include "game/foundation/assets/Holders.h"

namespace content {

using engine::Resources, engine::Sound;

// Loads the clips in the order of the names and keeps that order, so a clip's place in its list is
// what tells it from its neighbours.
static std::vector<std::shared_ptr<Sound>> Menu(std::initializer_list<const char*> names) {
    std::vector<std::shared_ptr<Sound>> sounds;
    for (const char* name : names) sounds.push_back(Resources::Load<Sound>(std::string("sounds/menu/") + name));
    return sounds;
}

// Within a row the order counts as much as the name: in "Generic", 0 is the click and 1 is the way
// back, so a new clip belongs at the end of its row. A clip may stand in more than one row, as
// "click", "slide-in" and "quest-failed" do.
static Category<game::AudioHolder>::Containers MakeSounds() {
    return {
        {"Generic", Menu({"click", "back"})},  // in the order of `game::UISound`
        {"Pause", Menu({"open", "close"})},
        {"Suit", Menu({"toggle-on"})},
        {"Purchase", Menu({"buy"})},
        {"Slide", Menu({"slide-in"})},
        {"Blink", Menu({"popup"})},
        {"Waypoint", Menu({"marker-set", "click"})},  // set, and a marker tapped
        {"CelebrationBox", Menu({"credits", "quest-done", "quest-failed", "reputation-up", "reputation-down"})},
        {"Call", Menu({"call"})},
        {"Gift", Menu({"gift-look", "gift-open", "gift-coin", "win"})},
        {"Draw", Menu({"window-on", "window-note", "window-stays"})},
        {"QTE", Menu({"prompt", "prompt-done", "prompt-missed"})},
        {"Screens", Menu({"dead", "quest-failed"})},
        {"ProgressBar", Menu({"progress-loop", "collect", "progress-full", "slide-in", "slide-out"})},
    };
}

// Nothing refers to this by name; constructing it is what hands the rows over.
static const Category<game::AudioHolder> Added{"Interface", MakeSounds};

}  // namespace content
