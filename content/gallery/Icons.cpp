// Pictures without a ground, for icons and covers. `2 call capture` in a script takes one of any scene, `2 call capture
// keys` lets one do it by hand: see game/tools/capture/TransparentCapture.h. The scene takes one of each suit.
#include "content/figures/Person.h"
#include "content/figures/clips/Standing.h"
#include "content/gallery/Gallery.h"
#include "content/hero/Hero.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/input/Script.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "game/tools/capture/TransparentCapture.h"

#include <filesystem>

namespace content {
namespace {

using engine::NewObject, engine::Ref;
using game::TransparentCapture;

Ref<TransparentCapture> AddCapture() {
    std::filesystem::create_directories(TransparentCapture::Folder());
    return NewObject("capture")->Add<TransparentCapture>();
}

engine::Routine Capture(Ref<TransparentCapture> capture) {
    co_await capture->Save();
    engine::Destroy(capture->Object());
}

/// Wears one suit after the other, and is taken in each.
class Sitting : public engine::Component {
    void OnStarted() override { StartRoutine(TakeAll()); }

    engine::Routine TakeAll() {
        constexpr double Settles = 1;  // seconds, for the cape
        const Ref<TransparentCapture> capture = AddCapture();
        capture->cropSize = {512, 512};
        for (const Suit& suit : Suits()) {
            const Person hero = Embody(NewObject(suit.Name), HeroLook(suit));
            hero.Object->SetRotation(engine::FromEuler(0, 205, 0));
            hero.Animator->Graph = std::make_shared<engine::StateGraph>(
                engine::StateGraph{.Layers = {{.Name = "Base", .States = {{"Only", clips::Stand({}, 1)}}}}});
            co_await engine::Seconds(Settles);
            const std::string file = engine::Concat(TransparentCapture::Folder(), "/suit ", suit.Name, ".png");
            const engine::Picture picture = co_await capture->Take();
            if (!picture.SavePng(file)) engine::Log::Error("cannot write the picture ", file);
            engine::Destroy(hero.Object);
        }
    }
};

engine::Routine Build() {
    NewObject("sun")->Add<engine::Light>()->Object()->SetRotation(engine::FromEuler(40, -28, 0));
    const Ref<engine::Camera> camera = NewObject("camera")->Add<engine::Camera>();
    camera->IsMain = true;
    camera->Clear = engine::Camera::Ground::Color;
    camera->Background = Color::Hex(0xa8c6e8);
    camera->FieldOfView = 20;
    camera->Object()->SetPosition({0, 1.52f, -2.9f});  // head and chest
    NewObject("sitting")->Add<Sitting>();
    co_return;
}

const GalleryScene Added{"Icons", Build};

const struct Offers : engine::Referable {
    Offers() {
        engine::Script::Offer("capture", {this, [] {
                                              const Ref<TransparentCapture> capture = AddCapture();
                                              capture->StartRoutine(Capture(capture));
                                          }});
        engine::Script::Offer("capture keys", {this, [] { AddCapture(); }});
    }
} Offered;

}  // namespace
}  // namespace content
