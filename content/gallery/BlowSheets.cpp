// Every clip of a fight, a picture a second: its moments side by side, from the side and from the front.
#include "content/figures/People.h"
#include "content/figures/Person.h"
#include "content/gallery/Gallery.h"
#include "content/hero/Hero.h"
#include "content/hero/clips/Blows.h"
#include "content/hero/clips/Feats.h"
#include "content/hero/clips/HeroClips.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"

namespace content {
namespace {

using engine::NewObject, engine::Ref, engine::SceneObject;
using hero::f;

struct Sheet {
    engine::Clip Clip;
    int Step = 2;  ///< Frames between two moments.
    // Fills the graph's "Target" parameter; the sheets listed below all leave it at 0.
    float Gap = 0;
    // Seconds into the clip at which the first moment is taken; only BreaksFree starts later than
    // 0, ten frames in.
    float From = 0;
};

std::vector<Sheet> Sheets() {
    using enum hero::Blow;
    std::vector<Sheet> all;
    for (int i = 0; i < hero::BlowCount; ++i) all.push_back({hero::Strike(hero::Blow(i)), 2});
    for (int i = 0; i < hero::BlowCount; ++i) all.push_back({hero::Strike(hero::Blow(i), true), 2});
    all.push_back({hero::DrawBack(), 4});
    all.push_back({hero::ChargedBlow(), 2});
    all.push_back({feats::HeaveCar(), 3});
    all.push_back({feats::HurlCar(), 3});
    all.push_back({feats::Grab(), 2});
    all.push_back({feats::Catch(), 3});
    all.push_back({feats::Skids(), 4});
    all.push_back({feats::ThrownBack(), 3});
    all.push_back({feats::Tumbles(), 3});
    all.push_back({feats::SlamsIntoWall(), 3});
    all.push_back({feats::BreaksFree(), 4, 0, 10 * f});
    for (int i = 0; i < 6; ++i) all.push_back({victims::Reels(victims::Reel(i)), 2});
    return all;
}

// A floor is 40 wide, so sheets 80 apart leave a gap of 40 between neighbours.
constexpr float BetweenSheets = 80, Apart = 1.5f;
constexpr int Moments = 8;

class SheetShow : public engine::Component {
public:
    Ref<engine::Camera> Camera;

private:
    void OnFrame() override {
        // Rounding the time down makes the camera jump once a second instead of gliding: at 3.4 s
        // it stands before sheet 3, at x = 240. The order of the list is thus the order of the
        // pictures.
        const Vec3 place(BetweenSheets * std::floor(float(engine::Time::Now())), 0, 0);
        Camera->Object()->SetPosition(place + Vec3(0, 2.5f, 40));
        Camera->Object()->LookAt(place + Vec3(0, -0.1f, 0));
    }
};

// Lays out one clip as two rows of frozen bodies. They share one graph, whose only state is the
// clip.
void Show(const Sheet& sheet, Ref<SceneObject> stage, Ref<engine::Animator>& first) {
    const auto graph = std::make_shared<engine::StateGraph>(
        engine::StateGraph{.Parameters = {{"Target", engine::ParameterKind::Float, sheet.Gap}},
                           .Layers = {{.Name = "Base", .States = {{"Only", sheet.Clip}}}}});
    for (int row = 0; row < 2; ++row)
        for (int i = 0; i < Moments; ++i) {
            // `first` refers to a variable of Build, so the body is made once, for the first
            // sheet, and the moments of all sheets are instances of it.
            if (!first) {
                Look look = HeroLook();
                look.Cape.reset();
                first = Embody(engine::NewTemplate("moment"), look).Animator;
            }
            const Ref<engine::Animator> moment = engine::Instantiate(first, stage);
            moment->Graph = graph;
            // Centred on the stage: with eight moments x runs from 5.25 down to -5.25. The second
            // row sinks by 2.45, the height at which Build lays the second floor.
            moment->Object()->SetLocalPosition({((Moments - 1) / 2.f - float(i)) * Apart, row ? -2.45f : 0, 0});
            moment->Object()->SetLocalEulerAngles({0, row ? -35.f : -90.f, 0});
            // With a Step of 3, moment 2 shows the clip six frames after From. The extra half
            // millisecond puts it just past the frame, so that rounding cannot leave it just
            // before.
            moment->Play("Only", 0, {.Seconds = sheet.From + float(i * sheet.Step) * f + 0.0005f});
            // Holds the pose; otherwise the moments would play on and no longer stand Step frames
            // apart.
            moment->Speed = 0;
        }
}

engine::Routine Build() {
    const Ref<engine::Light> sun = NewObject("sun")->Add<engine::Light>();
    sun->Color = {1.9f, 1.76f, 1.55f};
    sun->Object()->SetRotation(engine::LookRotation({-0.55f, -0.85f, -0.62f}));
    const auto floor = engine::Material::Create("Surface");
    floor->Set("Tint", Color::Hex(0xc8c4bc));

    Ref<engine::Animator> first;
    float at = 0;
    for (const Sheet& sheet : Sheets()) {
        const Ref<SceneObject> stage = NewObject("sheet");
        stage->SetPosition({at, 0, 0});
        at += BetweenSheets;
        Show(sheet, stage, first);
        for (const float height : {0.f, -2.45f}) {
            engine::MeshData ground;
            ground.Positions = {{-20, 0, -3}, {-20, 0, 1}, {20, 0, 1}, {20, 0, -3}};
            ground.Corners = {0, 1, 2, 0, 2, 3};
            const auto shown = NewObject("floor", stage)->Add<engine::MeshRenderer>();
            shown->Object()->SetLocalPosition({0, height, 0});
            shown->Mesh = engine::Mesh::Create(ground);
            shown->Materials = {floor};
        }
    }
    const auto show = NewObject("camera")->Add<SheetShow>();
    show->Camera = show->Object()->Add<engine::Camera>();
    show->Camera->IsMain = true;
    show->Camera->FieldOfView = 7.3f;
    show->Camera->Clear = engine::Camera::Ground::Color;
    show->Camera->Background = Color::Hex(0xa8c6e8);
    // Nothing is awaited here, but this statement is what makes the function a coroutine.
    co_return;
}

const GalleryScene Added{"BlowSheets", Build};

}  // namespace
}  // namespace content
