#include "content/scenes/game/GameScene.h"
#include "content/story/Chapters.h"
#include "engine/scene/Application.h"
#include "engine/scene/Scene.h"
#include "game/language/LanguageManager.h"
#include "game/session/GameLoadManager.h"
#include "game/session/progress/VariablePass.h"
#include "game/view/CamControl.h"

namespace content {

/// Unless a script has begun the story by then.
static void ChooseFreeMode() { game::VariablePass::Current()->_freeMode = StorySlot() == 0; }

/// It stands over the square where he lands: straight ahead one would see two grey walls.
static void LookUpAtArch() {
    constexpr float Up = -15;  // degrees
    game::CamControl& camera = *game::CamControl::Instance();
    camera.SetYawPitch(camera.Object()->EulerAngles().y, Up, false);
}

engine::Ref<game::GameLoadManager> AddSession() {
    engine::NewObject("Language")->Add<game::LanguageManager>();
    const auto session = engine::NewObject("Session")->Add<game::GameLoadManager>();
    session->SaveSlot = StorySlot();
    session->ChapterHandoverDelay = 7;  // first one reads what the last one has brought
    session->StartUpIntros = {{.Label = "He lands on the square", .Key = "arrival"}};
    session->OnIntroEnd.Add(session.Raw(), &LookUpAtArch);
    const bool nobodyChose = engine::Scene::Index() < 0;
    session->PlayIntroInFreeMode = !nobodyChose;
    if (nobodyChose) engine::Application::AfterFirstScene.Add(&ChooseFreeMode);
    return session;
}

}  // namespace content
