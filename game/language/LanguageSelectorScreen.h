#pragma once
#include "engine/core/Event.h"
#include "engine/core/Routine.h"
#include "engine/scene/Component.h"
#include "game/Game.h"
#include "game/language/Language.h"

#include <span>

namespace engine {
class Button;
}

namespace game {

/// All languages under the names that they give themselves. Who opens it learns which one the player picks; the game's
/// language is theirs to change.
class LanguageSelectorScreen : public Component {
public:
    Ref<Button> BackButton;
    Ref<Button> Template;              ///< Copied for each language.
    Event<Language> OnLanguageSelect;  ///< After the call that was given to `Open`.
    Event<> OnClose;
    Ref<SceneObject> Container;  ///< The template's parent when it isn't set.
    bool CloseOnSelect = true;
    bool DestroyOnClose = false;  ///< Then every pick closes it.
    bool FocusSelected = true;    ///< Keys begin at the language of the moment.

    Language Selected = Language::EN;
    std::span<const Language> Codes() const { return codes; }

    void Open();  ///< At the current language.
    void Open(Language current, Delegate<void(Language)> onSelected = nullptr);
    void Initiate();
    void Rebuild();
    void SetSelected(Language code);
    void Select(Language code);
    void Select(int index);
    void SelectAndApply(Language code);  ///< The game speaks it from then on.
    void Close();

private:
    void OnStarted() override;
    Routine FocusOnceShown();
    void AddEntry(const Ref<SceneObject>& parent, Language code);
    void Focus();

    std::vector<Ref<Button>> buttons;
    std::vector<Language> codes;
    Delegate<void(Language)> onSelected;
    bool initiated = false;
};

}  // namespace game
