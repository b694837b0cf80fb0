#include "content/scenes/game/GameScene.h"
#include "content/story/Chapters.h"
#include "engine/scene/Application.h"
#include "engine/scene/Scene.h"
#include "game/hero/VyrnController.h"
#include "game/language/LanguageManager.h"
#include "game/session/GameLoadManager.h"
#include "game/session/progress/VariablePass.h"
#include "game/view/CamControl.h"

namespace content {

/// Unless a script has begun the story by then.
static void ChooseFreeMode() { game::VariablePass::Current()->_freeMode = StorySlot() == 0; }

/// It stands over the square: who lands there would see two grey walls straight ahead.
static void LookUpAtArch() {
    constexpr float Up = -15, Square = 20;  // degrees, metres
    if (engine::Distance(game::VyrnController::Instance()->Object()->Position(), HeroStart) > Square) return;
    game::CamControl& camera = *game::CamControl::Instance();
    camera.SetYawPitch(camera.Object()->EulerAngles().y, Up, false);
}

engine::Ref<game::GameLoadManager> AddSession() {
    engine::NewObject("Language")->Add<game::LanguageManager>();
    const auto session = engine::NewObject("Session")->Add<game::GameLoadManager>();
    session->SaveSlot = StorySlot();
    session->ChapterHandoverDelay = 7;  // first one reads what the last one has brought
    session->StartUpIntros = {{.Label = "He lands on the square", .Key = "arrival"}};
    if (game::VariablePass::Current()->_freeMode)  // chapters begin where he knows his way
        for (const char* elsewhere : {"arrival on the hospital", "arrival in the park", "arrival before the heads"})
            session->StartUpIntros.push_back({.Label = elsewhere, .Key = elsewhere});
    session->OnIntroEnd.Add(session.Raw(), &LookUpAtArch);
    const bool nobodyChose = engine::Scene::Index() < 0;
    session->PlayIntroInFreeMode = !nobodyChose;
    if (nobodyChose) engine::Application::AfterFirstScene.Add(&ChooseFreeMode);
    return session;
}

}  // namespace content
