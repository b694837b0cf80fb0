// The people of the game, a picture a second: the hero among townspeople, faces, a crowd, and how they walk, run and
// fly.
#include "content/figures/People.h"
#include "content/figures/Person.h"
#include "content/figures/clips/Mishaps.h"
#include "content/figures/clips/Standing.h"
#include "content/gallery/Gallery.h"
#include "content/hero/Hero.h"
#include "content/hero/clips/HeroClips.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "game/foundation/tables/ShaderIds.h"

namespace content {
namespace {

using engine::NewObject, engine::Ref, engine::SceneObject;

// Sets out ten small stages in a row along x and moves one camera from stage to stage, a second at
// each. Build makes the light, the floor and the stages, then has the Show functions fill them
// with people, each given a graph that holds a single clip. SlideShow then picks the picture from
// the clock. The two sides share only the stage number and this spacing: stage i stands at x = 60
// * i, so both must count in the same order.
constexpr float BetweenSlides = 60;  // metres

struct Slide {
    Vec3 Eye, LooksAt;
    float FieldOfView;
};
// The order here is the order of the stages filled in Build, so a new picture needs its entry and
// its Show call at the same index. Eye and LooksAt are relative to the stage, not to the world.
constexpr Slide Slides[] = {
    {{0, 1.35f, 9.5f}, {0, 0.95f, 0}, 27},     // the cast
    {{0, 1.66f, 5}, {0, 1.56f, 0}, 17},        // faces
    {{0, 2.6f, 8.2f}, {0, 0.75f, -1.5f}, 38},  // a crowd
    {{0, 1.3f, 12}, {0, 0.9f, 0}, 23},         // walking
    {{0, 1.3f, 12}, {0, 0.9f, 0}, 21},         // walking, from the front
    {{0, 1.3f, 12}, {0, 0.9f, 0}, 28},         // running
    {{0, 1.3f, 12}, {0, 0.9f, 0}, 23},         // running, from the front
    {{0, 2, 12}, {0, 1.2f, 0}, 29},            // the hero in flight
    {{0, 1.35f, 9.5f}, {0, 0.95f, 0}, 27},     // what can cover people
    {{0, 0.7f, 12}, {0, 0.4f, 0}, 15},         // under something heavy
};

class SlideShow : public engine::Component {
public:
    // Must be set before the first frame, as OnFrame uses it unchecked.
    Ref<engine::Camera> Camera;

private:
    void OnFrame() override {
        // Whole seconds, wrapped by the number of slides: at 12.7 s this gives 12 % 10 = 2, the
        // crowd, whose stage is at x = 120.
        const size_t number = size_t(engine::Time::Now()) % std::size(Slides);
        const Slide& slide = Slides[number];
        const Vec3 place(BetweenSlides * number, 0, 0);
        Camera->FieldOfView = slide.FieldOfView;
        Camera->Object()->SetPosition(place + slide.Eye);
        // Turned after it is moved, since the direction to the target depends on where the camera
        // stands.
        Camera->Object()->LookAt(place + slide.LooksAt);
    }
};

// ShowMotion plays the state by its name, "Only", so the two strings must stay the same.
std::shared_ptr<const engine::StateGraph> Only(const engine::Clip& clip) {
    return std::make_shared<engine::StateGraph>(
        engine::StateGraph{.Layers = {{.Name = "Base", .States = {{"Only", clip}}}}});
}

/// The wind of somebody's own speed.
void Blow(const Person& person) {
    // Needs a person with a Cape. The wind is relative to the person's own object, so it turns
    // along when the caller turns them.
    person.Cape->IndependentWind = true;
    person.Cape->Wind = {.Main = 60, .Turbulence = 0.4f, .DirectionAngleX = -12, .DirectionAngleY = 180};
    person.Cape->WindRelativeTransform = person.Object;
}

void Smile(const Person& person, float much) { person.Face->SetBlendWeight(int(FaceShape::Smile), much); }

// Age counts for only part of the manner: an Age of 1 becomes 0.6.
clips::Manner MannerOf(const Look& look) { return {look.Build.Female, look.Build.Fat, 0.6f * look.Face.Age}; }

engine::Clip Pastime(int which, const clips::Manner& manner) {
    static constexpr engine::Clip (*All[])(const clips::Manner&) = {clips::HandOnHip, clips::Talk, clips::HandsFolded,
                                                                    clips::Wave, clips::ArmsCrossed};
    // The table has five entries and the sixth turn is plain standing, so 5 and 11 must be caught
    // before the lookup. A negative number would index outside the table.
    return which % 6 == 5 ? clips::Stand(manner) : All[which % 6](manner);
}

void ShowCast(Ref<SceneObject> stage) {
    std::vector<Look> looks = Townspeople();
    // Index 4 is the middle of the row, because the loop places i = 4 at x = 0, and the same index
    // picks the hero's own stance below.
    looks.insert(looks.begin() + 4, HeroLook());
    for (int i = 0; i < int(looks.size()); i++) {
        const Person person = Embody(NewObject("somebody", stage), looks[i]);
        person.Object->SetLocalPosition({(i - 4) * 0.88f, 0, 0});
        person.Animator->Graph = Only(i == 4 ? hero::Stand() : Pastime(i, MannerOf(looks[i])));
        Smile(person, 45);
    }
}

void ShowFaces(Ref<SceneObject> stage) {
    struct Expression {
        std::vector<std::pair<FaceShape, float>> Wears;
    };
    using enum FaceShape;
    const Expression expressions[] = {{{{Smile, 40}}},
                                      {{{A, 100}}},
                                      {{{O, 100}}},
                                      {{{Anger, 100}, {Grin, 80}}},
                                      {{{Smile, 100}, {E, 60}, {BrowsUp, 40}}}};
    const std::vector<Look> town = Townspeople();
    const Look looks[] = {HeroLook(), town[3], town[6], HeroLook(), town[1]};
    for (int i = 0; i < 5; i++) {
        const Person person = Embody(NewObject("somebody", stage), looks[i]);
        // Measured while the person still stands at the stage's origin, before the move below.
        // Eyes found at 1.50 lift the person by 0.12, so tall and short faces all come level at
        // 1.62.
        const float eyes = person.Animator->Bone(HumanBone::LeftEye)->Position().y;
        // Odd places step back by 0.25, which staggers the row.
        person.Object->SetLocalPosition({(2 - i) * 0.5f, 1.62f - eyes, -0.25f * (i % 2)});
        person.Object->SetLocalEulerAngles({0, (i - 2) * 9, 0});
        person.Animator->Graph = Only(clips::Stand());
        for (const auto& [shape, weight] : expressions[i].Wears) person.Face->SetBlendWeight(int(shape), weight);
    }
}

void ShowCrowd(Ref<SceneObject> stage) {
    constexpr int InRow = 10;
    constexpr Crowd Rows[] = {Crowd::Anybody, Crowd::Anybody, Crowd::Anybody, Crowd::Swat};
    int seed = 0;
    for (int row = 0; row < int(std::size(Rows)); row++)
        for (int i = 0; i < InRow; i++) {
            // The first three rows are anybody. The last holds four Swat, three Thugs and three
            // Researchers, by place in the row. The seed runs from 1 to 40, so each person gets a
            // different one.
            const Look look = RandomPerson(++seed, row < 3 || i < 4 ? Rows[row]
                                                   : i < 7          ? Crowd::Thugs
                                                                    : Crowd::Researchers);
            const Person person = Embody(NewObject("somebody", stage), look);
            // Odd rows shift by 0.45, about half the spacing, so that people show between those in
            // front of them.
            person.Object->SetLocalPosition({(i - 4.5f) * 0.95f + (row & 1) * 0.45f, 0, row * -1.5f});
            // Scatters the turns between -25 and 24 degrees without a random source: seed 1 gives
            // 37 - 25 = 12, seed 2 gives 24 - 25 = -1.
            person.Object->SetLocalEulerAngles({0, float(seed * 37 % 50) - 25, 0});
            person.Animator->Graph = Only(Pastime(seed * 7, MannerOf(look)));
            Smile(person, 40);
        }
}

/// Eight moments of a clip side by side.
void ShowMotion(Ref<SceneObject> stage, const Look& look, const engine::Clip& clip, float turned, float apart) {
    constexpr int Moments = 8;
    const auto graph = Only(clip);
    const Person first = Embody(NewObject("moment", stage), look);
    first.Animator->Graph = graph;
    Smile(first, 30);
    if (first.Cape) Blow(first);
    for (int i = 0; i < Moments; i++) {
        // The first person is dressed, given the graph and the smile before the loop, so that the
        // copies start from a finished one.
        const Ref<engine::Animator> moment = i == 0 ? first.Animator : engine::Instantiate(first.Animator, stage);
        moment->Object()->SetLocalPosition({(3.5f - i) * apart, 0, 0});
        moment->Object()->SetLocalEulerAngles({0, turned, 0});
        // Starts each at its own eighth of the clip, from 0 to 0.875, and the zero speed below
        // holds it there.
        moment->Play("Only", 0, {.Lengths = float(i) / Moments});
        moment->Speed = 0;
    }
}

void ShowFlight(Ref<SceneObject> stage) {
    constexpr hero::FlightShape Shapes[] = {{30}, {80}, {80, -1}, {80, 1}, {80, 0, 1}};
    for (int i = 0; i < int(std::size(Shapes)); i++) {
        const Person hero = Embody(NewObject("hero", stage), HeroLook());
        hero.Object->SetLocalPosition({(2 - i) * 1.9f, 0.5f, 0});
        hero.Object->SetLocalEulerAngles({0, -50, 0});
        Blow(hero);
        // The shape is captured by value because the clip is called long after this function and
        // its loop have ended.
        hero.Animator->Graph = Only({10, [shape = Shapes[i]](float t) { return hero::Flying(t, shape); }});
    }
}

/// Each of them a little, and wholly.
void ShowCovered(Ref<SceneObject> stage) {
    using Ids = game::ShaderIds;
    const std::pair<engine::PropertyId, float> cover[] = {
        {Ids::_BlinkFresnelOpacity, 0.5f}, {Ids::_BlinkFresnelOpacity, 5},
        {Ids::MaterialIds::_Ice, 0.4f},    {Ids::MaterialIds::_Ice, 1},
        {Ids::MaterialIds::_Burn, 0.4f},   {Ids::MaterialIds::_Burn, 1},
        {Ids::_BackBlood, 0.4f},           {Ids::_BackBlood, 1}};
    const std::vector<Look> town = Townspeople();
    for (int i = 0; i < int(std::size(cover)); ++i) {
        // Halving and doubling i gives both strengths of a cover to the same person: 0 and 1 take
        // town[0], 2 and 3 take town[2], up to town[6].
        const Person person = Embody(NewObject("somebody", stage), town[size_t(i / 2) * 2]);
        const auto& [what, much] = cover[i];
        person.Object->SetLocalPosition({(3.5f - float(i)) * 0.95f, 0, 0});
        // Turned nearly round, so that the back is towards the camera.
        if (what == Ids::_BackBlood) person.Object->SetLocalEulerAngles({0, 160, 0});
        person.Animator->Graph = Only(clips::Stand());
        engine::PropertyBlock block;
        block.Set(what, much);
        // A person can be made of several renderers, and each needs the block or part of the body
        // would stay uncovered.
        for (const auto& part : person.Object->InChildren<engine::SkinnedMeshRenderer>(true)) part->SetBlock(block);
    }
}

engine::Routine Build() {
    const Ref<engine::Light> sun = NewObject("sun")->Add<engine::Light>();
    sun->Color = {1.9f, 1.76f, 1.55f};
    // Shines down and towards negative z, the way the camera looks, so it lights the sides that
    // face the viewer.
    sun->Object()->SetRotation(engine::LookRotation({-0.55f, -0.85f, -0.62f}));

    engine::MeshData ground;
    // Must reach under every stage: the last stands at x = 540, and the floor runs to 600.
    ground.Positions = {{-40, 0, -40}, {-40, 0, 40}, {600, 0, 40}, {600, 0, -40}};
    ground.Corners = {0, 1, 2, 0, 2, 3};
    const auto floor = NewObject("floor")->Add<engine::MeshRenderer>();
    floor->Mesh = engine::Mesh::Create(ground);
    floor->Materials = {engine::Material::Create("Surface")};
    floor->Materials[0]->Set("Tint", Color::Hex(0xc8c4bc));

    std::vector<Ref<SceneObject>> stages;
    for (size_t i = 0; i < std::size(Slides); i++) {
        stages.push_back(NewObject("slide"));
        stages.back()->SetPosition({BetweenSlides * i, 0, 0});
    }
    const std::vector<Look> town = Townspeople();
    ShowCast(stages[0]);
    ShowFaces(stages[1]);
    ShowCrowd(stages[2]);
    ShowMotion(stages[3], town[0], clips::Walk(), -90, 1.05f);
    ShowMotion(stages[4], town[1], clips::Walk({.Female = 1}), -25, 0.9f);
    ShowMotion(stages[5], HeroLook(), clips::Run(), -75, 1.25f);
    ShowMotion(stages[6], town[6], clips::Run(), -25, 1);
    ShowFlight(stages[7]);
    ShowCovered(stages[8]);
    ShowMotion(stages[9], town[3], clips::PinnedDown(), -40, 1.5f);

    const auto show = NewObject("camera")->Add<SlideShow>();
    show->Camera = show->Object()->Add<engine::Camera>();
    show->Camera->IsMain = true;
    show->Camera->Clear = engine::Camera::Ground::Color;
    show->Camera->Background = Color::Hex(0xa8c6e8);
    // There is nothing to wait for, but this keyword is what makes the function a coroutine that
    // returns a Routine.
    co_return;
}

const GalleryScene Added{"Figures", Build};

}  // namespace
}  // namespace content
