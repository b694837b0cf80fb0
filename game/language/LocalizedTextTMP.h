#pragma once
#include "game/language/LocalizedText.h"

namespace engine {
class Text;
}

namespace game {

/// The plain one: the sentence as it is, in a text whose alignment nobody touches.
class LocalizedTextTMP : public LocalizedText {
public:
    void RefreshText(Language languageCode) override;

private:
    void OnCreated() override;

    Ref<Text> textMesh;
};

}  // namespace game
