// `5 call words fit` goes through all languages on the page that shows, and reports what is cut or leaves its plate. It
// takes six seconds at ten pictures a second, after which the language is the one from before.
#include "content/interface/Shapes.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/input/Script.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/language/LanguageInfo.h"
#include "game/language/LanguageManager.h"

namespace content {

using namespace engine;
using game::Language, game::LanguageInfo, game::LanguageManager;

namespace {

bool IsSeen(const Text& text) {
    float alpha = text.Get().empty() ? 0 : text.Color.a;
    for (const SceneObject* object = text.Object(); object; object = object->Parent())
        if (const Ref<CanvasGroup> group = object->Get<CanvasGroup>()) alpha *= group->Alpha;
    return alpha > 0.05f;
}

/// What its words lie on: the next plate around them.
Ref<RectTransform> GroundOf(const Text& text) {
    for (const SceneObject* object = text.Object()->Parent(); object; object = object->Parent())
        if (object->Get<Plate>()) return object->Get<RectTransform>();
    return nullptr;
}

bool Leaves(const Text& text) {
    constexpr float Pixel = 1;
    const Ref<RectTransform> ground = GroundOf(text);
    if (!ground) return false;
    const Rect words = text.Object()->Get<RectTransform>()->ScreenArea(), plate = ground->ScreenArea();
    return words.Min.x < plate.Min.x - Pixel || words.Max.x > plate.Max.x + Pixel;
}

class WordsFit : public Component {
    void OnStarted() override { StartRoutine(Check()); }
    Routine Check() {
        constexpr int FramesToSettle = 2;
        const Language before = LanguageManager::CurrentLanguage();
        for (const Language language : LanguageInfo::AllCodes()) {
            LanguageManager::SaveLanguage(language);
            for (int i = 0; i < FramesToSettle; ++i) co_await NextFrame();
            for (const Ref<Text>& text : Scene::All<Text>())
                if (IsSeen(*text) && (!text->Fits() || Leaves(*text)))
                    Log::Error("too long in ", LanguageInfo::TextCode(language), ": ", text->Get());
        }
        LanguageManager::SaveLanguage(before);
        Destroy(Object());
    }
};

void Begin() { NewObject("words fit")->Add<WordsFit>(); }
const bool Added = (Script::Offer("words fit", &Begin), true);

}  // namespace
}  // namespace content
