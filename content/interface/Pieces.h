#pragma once
// What all screens are made of: lines of a menu, buttons, tiles, rows of options, hints at the lower edge,
// boxes. Each can be selected by pointer, keys and pad, and the cape finds its place on it.
#include "content/interface/CapeFocus.h"
#include "content/interface/KeyHint.h"
#include "content/interface/Panel.h"
#include "engine/ui/Slider.h"

namespace game {
class LocalizedGlyvex;
}

namespace content {

/// A text for which the game has sentences later.
engine::Ref<game::LocalizedGlyvex> Localized(const engine::Ref<engine::Text>& text);

/// Put it behind the plates of a screen: there the cape lies.
engine::Ref<CapeFocus> PutCape(const Panel& screen);

/// Lines stand in a column, one below the other; the cape comes from the window's edge and ends behind the words.
Panel Menu(const Panel& panel, const Spot& spot);
engine::Ref<engine::Button> MenuLine(const Panel& menu, std::string name, const Words& words,
                                     const engine::TextStyle& style = type::Heading, std::string_view icon = {});

/// A quiet plate with words in its middle.
engine::Ref<engine::Button> PutButton(const Panel& panel, std::string name, const Spot& spot, const Words& words,
                                      std::string_view icon = {});
/// Whatever stands on the panel already can be pressed and selected as a whole.
engine::Ref<engine::Button> MakeButton(const Panel& panel);
/// A quiet plate for whatever is put on it.
engine::Ref<engine::Button> PutTile(const Panel& panel, std::string name, const Spot& spot);

// Rows of options. The row itself is a button, its first child the name, its second what changes the value, with the
// value's text as that one's last child.
engine::Ref<engine::Button> ChoiceRow(const Panel& list, std::string name, const Words& words, const Words& value);
engine::Ref<engine::Slider> SliderRow(const Panel& list, std::string name, const Words& words, float share,
                                      std::string_view value);

/// Lower right: what keys do here. By touch only what can be pressed is there.
struct Prompt {
    engine::Name Input;
    content::Words Words;
};
Panel PutPrompts(const Panel& screen, std::span<const Prompt> prompts);
/// One that pointers can press as well; keys pass it by.
engine::Ref<engine::Button> PutPromptButton(const Panel& panel, const Spot& spot, const Prompt& prompt);
/// Lower right: choose, and the way back as a button.
engine::Ref<engine::Button> PutBackPrompt(const Panel& screen);

}  // namespace content
