// Pictures without a ground, for icons and covers. `2 call capture` in a script takes one of any scene, `2 call capture
// keys` lets one do it by hand: see game/tools/capture/TransparentCapture.h. The scene takes one of each suit and
// power.
#include "content/figures/Person.h"
#include "content/figures/clips/Standing.h"
#include "content/gallery/Gallery.h"
#include "content/hero/Hero.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/input/Script.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "game/hero/laser/ILaserInstance.h"
#include "game/session/catalogue/VyrnProjectile.h"
#include "game/session/catalogue/VyrnResource.h"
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

/// He wears one suit after the other and uses one power after the other, and is taken in each.
class Sitting : public engine::Component {
    void OnStarted() override {
        _capture = AddCapture();
        _capture->cropSize = {512, 512};
        StartRoutine(TakeAll());
    }

    engine::Routine TakeAll() {
        for (const Suit& suit : Suits()) {
            const Person hero = Sit(suit, 205);
            co_await engine::Seconds(Settles);
            co_await Take(engine::Concat("suit ", suit.Name));
            engine::Destroy(hero.Object);
        }
        for (const auto& power : game::VyrnResource::Data()->Projectiles) co_await TakePower(power);
    }

    /// From the side: what comes out of him leads out of the picture.
    engine::Routine TakePower(std::shared_ptr<game::VyrnProjectile> power) {
        constexpr float Aside = 0.3f, Down = 0.08f;  // metres; of his way
        const Person hero = Sit(Suits().front(), 118);
        hero.Object->SetPosition({-Aside, 0, 0});
        const Ref<engine::SceneObject> head = hero.Animator->Bone(engine::HumanBone::Head);
        const Ref<game::ILaserInstance> beam = engine::Instantiate(power->ProjectilePrefab, head);
        beam->Object()->SetLocalPose(power->Offset);
        const engine::Vec3 ahead = hero.Object->Forward() - engine::Up * Down;
        for (double time = 0; time < Settles; time += engine::Time::Delta()) {
            beam->SetTarget(beam->Object()->Position() + ahead * beam->Distance);
            beam->ManualUpdate();
            co_await engine::EndOfFrame();
        }
        co_await Take(engine::Concat("power ", power->DataAsset::Name));
        engine::Destroy(hero.Object);
    }

    static Person Sit(const Suit& suit, float turned) {
        const Person hero = Embody(NewObject(suit.Name), HeroLook(suit));
        hero.Object->SetRotation(engine::FromEuler(0, turned, 0));
        hero.Animator->Graph = std::make_shared<engine::StateGraph>(
            engine::StateGraph{.Layers = {{.Name = "Base", .States = {{"Only", clips::Stand({}, 1)}}}}});
        return hero;
    }

    engine::Routine Take(std::string name) {
        const std::string file = engine::Concat(TransparentCapture::Folder(), "/", name, ".png");
        const engine::Picture picture = co_await _capture->Take();
        if (!picture.SavePng(file)) engine::Log::Error("cannot write the picture ", file);
    }

    static constexpr double Settles = 1;  // seconds, for cape and breath
    Ref<TransparentCapture> _capture;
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
