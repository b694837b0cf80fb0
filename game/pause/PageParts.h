#pragma once
// How the menus for which the game stops change what their pages are made of. Whatever returns a bool tells whether it
// has changed anything: then the page needs a new layout. Parts that content has left out are passed over.
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <memory>

namespace engine {
class Image;
}

namespace game {
class LocalizedText;
class Sentence;
}  // namespace game

namespace game::PageParts {

bool Show(const Ref<SceneObject>& object, bool show);
bool Show(const Ref<Component>& part, bool show);
/// Without a sentence the text goes.
bool Say(const Ref<LocalizedText>& text, const std::shared_ptr<Sentence>& sentence);
/// None when there is no such child.
Ref<Image> ImageOf(const SceneObject& object, size_t child);

}  // namespace game::PageParts
