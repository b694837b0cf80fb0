// What is said. A new line needs nothing but a row here; it is found as "sounds/speech/" and its name.
#include "content/sounds/speech/Lines.h"

namespace content::speech {

static const SpokenLine Lines[] = {
    {"hero/quest-1", Hero, Calm, "Somebody needs a hand down there."},
    {"hero/quest-2", Hero, Calm, "Right. Let's see what this is about."},
    {"hero/quest-3", Hero, Calm, "On my way."},
    {"hero/retort-1", Hero, Calm, "That was not very polite."},
    {"hero/retort-2", Hero, Calm, "You were saying?"},

    {"young-man/bump-1", YoungMan, Shouting, "Hey! Watch where you're flying!"},
    {"young-man/praise-1", YoungMan, Shouting, "It's him! It is really him!"},
    {"clerk/bump-1", Clerk, Calm, "Excuse me, some of us walk to work."},
    {"heavy-man/drive-1", HeavyMan, Shouting, "Come on, move it! I have fish in the back!"},
    {"old-man/curse-1", OldMan, Calm, "In my day, people stayed on the ground."},
    {"woman/praise-1", Woman, Calm, "Thank you for yesterday. You saved my brother."},
    {"woman/panic-1", Woman, Afraid, "Run! It's coming down!"},
    {"young-woman/panic-1", YoungWoman, Afraid, "Somebody help! Please!"},
    {"old-woman/bump-1", OldWoman, Calm, "Careful, young man. And tie your cape."},
    {"boy/praise-1", Boy, Shouting, "Wow! Can you take me up there?"},
    {"thug/struggle-1", Thug, Shouting, "Put me down! I said put me down!"},
    {"officer/curse-1", Officer, Shouting, "You there, in the cape. Land at once."},
};

std::span<const SpokenLine> AllLines() { return Lines; }

}  // namespace content::speech
