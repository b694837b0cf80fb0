#pragma once
#include "engine/core/Ref.h"

namespace game {
class LanguageSelectorScreen;
}

namespace content {

/// The list of all languages, to be copied for who wants to ask.
engine::Ref<game::LanguageSelectorScreen> LanguageListTemplate();

/// The game speaks and writes what the player picks from it.
void OpenLanguageList();

}  // namespace content
