#pragma once
#include "game/language/Sentence.h"

namespace game {

/// What a message box says and asks. What has no text is left out; buttons then keep the words of the box.
class MessageBoxData : public DataAsset {
public:
    std::shared_ptr<Sentence> Title, Content;
    bool OnlyOkayButton = false;
    std::shared_ptr<Sentence> OkayButton, CancleButton;
    bool ClickOkayForURL = false;
    std::string URL;  ///< Opened in the browser.
};

}  // namespace game
