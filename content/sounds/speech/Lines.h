#pragma once
// What is said in the streets. The words stand in the files of texts as "subtitle/WHO/WHAT/1", "…/2" and so on, with
// those whom `Groups` in Lines.cpp names: a new one there is spoken by all of them, and read in 29 languages.
#include "content/sounds/speech/Speakers.h"

#include <string>
#include <vector>

namespace content::speech {

struct SpokenLine {
    std::string Name;  ///< "woman/praise-1": the clip is "sounds/speech/" and this.
    const Speaker& Who;
    const Mood& How;
    std::string Text;  ///< Its key.
    std::string_view English() const;
};
const std::vector<SpokenLine>& AllLines();

}  // namespace content::speech
