#include "content/scenes/game/GameScene.h"
#include "content/story/Chapters.h"
#include "engine/scene/Application.h"
#include "engine/scene/Scene.h"
#include "game/language/LanguageManager.h"
#include "game/session/GameLoadManager.h"
#include "game/session/progress/VariablePass.h"

namespace content {

/// Unless a script has begun the story by then.
static void ChooseFreeMode() { game::VariablePass::Current()->_freeMode = StorySlot() == 0; }

engine::Ref<game::GameLoadManager> AddSession() {
    engine::NewObject("Language")->Add<game::LanguageManager>();
    const auto session = engine::NewObject("Session")->Add<game::GameLoadManager>();
    session->SaveSlot = StorySlot();
    session->StartUpIntros = {{.Label = "He lands on the square", .Key = "arrival"}};
    const bool nobodyChose = engine::Scene::Index() < 0;
    session->PlayIntroInFreeMode = !nobodyChose;
    if (nobodyChose) engine::Application::AfterFirstScene.Add(&ChooseFreeMode);
    return session;
}

}  // namespace content
