// What stays, and from where in the story on: a row in `Remains`, a function that builds it.
#include "content/story/Afterwards.h"

#include "content/foes/Foes.h"
#include "content/foes/Kit.h"
#include "content/modelling/Assembly.h"
#include "content/places/Places.h"
#include "content/places/StoneHeads.h"
#include "content/story/chapter4/Drawing.h"
#include "content/story/chapter7/LastMinute.h"
#include "engine/core/Routine.h"
#include "engine/physics/Collider.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnState.h"
#include "game/session/GameLoadManager.h"
#include "game/story/MainQuestObjectHandler.h"

namespace content {

using namespace modelling;
using engine::Component, engine::Ref, engine::SceneObject;

namespace {

using Here = const Ref<SceneObject>&;

/// In the light of the city, and one can stand on it.
Ref<SceneObject> PutSolid(Here parent, const char* name, const Model& model, Vec3 at) {
    const Ref<SceneObject> object = Assemble(model, Surfaces(name, "PLACE"), parent.Raw());
    object->SetPosition(at);
    object->SetLayer(game::Layers::Building);
    const auto drawn = object->Get<engine::MeshRenderer>();
    object->Add<engine::MeshCollider>()->SetMesh({drawn->Mesh, &drawn->Mesh->Data()});
    return object;
}

/// What the infant wore lies round the islet of the statue. One hears the sea in it.
void PutPlates(Here parent) {
    struct Plate {
        const char* Part;
        float Compass, Away, High;  ///< As seen from the statue; above the sea.
        Vec3 Turn;
    };
    constexpr float Sea = -3;
    // The face lies as it looked at her: up. Boats go round the other sides.
    constexpr Plate Plates[] = {{"plate mask", 14, 98, 8, {-28, 194, 7}},
                                {"plate crown", 45, 108, -3, {72, 75, 14}},
                                {"plate forearm left", 352, 92, 0, {78, 50, 0}},
                                {"plate thigh right", 62, 90, -1, {84, 150, 0}},
                                {"plate arm right", 334, 88, -1, {-70, 110, 20}}};
    const Model infant = FoeDesign{"infant", foes::Infant}.Make(DetailLevel::Middle);
    const Vec3 statue = FindPlace("statue")->At;
    for (const Plate& plate : Plates) {
        const Model::Part& part = infant.Parts[size_t(infant.Find(plate.Part))];
        Model model;
        model += Solid(part.Form).At(-part.Pivot).Turn(plate.Turn);
        PutSolid(parent, plate.Part, model,
                 statue + Polar(plate.Away, engine::Radians(plate.Compass), Sea + plate.High));
    }
}

/// It is gone while a film shows it: films bring their own.
class OnlyInPlay : public Component {
public:
    Ref<SceneObject> Shown;

private:
    void OnFrame() override {
        const bool isPlayed = !game::VyrnState::Instance()->cutsceneMode;
        if (Shown->IsSwitchedOn() != isPlayed) Shown->SetActive(isPlayed);
    }
};

void PutDrawing(Here parent) { parent->Add<OnlyInPlay>()->Shown = drawing::PutStone(parent); }

void PutEighthHead(Here parent) {
    Model head;
    places::EighthHead(head);
    PutSolid(parent, "the eighth head", head, FindPlace("stone heads")->At);
}

/// As deep as a head. Plaster has come off round it.
void PutDent(Here parent) {
    constexpr float Hit = 75, High = 32.1f;  // degrees: there he came from; metres up the tower
    constexpr Ink Brick(0xA8674A, Finish::Flood), Joint(0x8A5039, Finish::Flood), Rim(0xC98B68, Finish::Flood),
        Floor(0x6E4A3C), Shade(0x3B2A2A), Crack(0x54443F);
    // The rings of the tower that he met, turned so that the dent looks ahead.
    Solid wall = Lathe({{4.4f, 31}, {3.9f, 38}}, 14, Brick) + Lathe({{4.9f, 24}, {4.4f, 31}}, 14, Brick);
    wall.Turn(0, -Hit, 0);
    Solid seen;
    const auto paint = [&](const auto& draw) {
        Solid layer = wall;
        draw(layer);
        std::erase_if(layer.Faces, [](const Solid::Face& face) { return !face.IsDecal; });
        seen += layer;
    };
    const auto blot = [&](Vec2 middle, Vec2 size, int corners, Ink ink, float lift) {
        std::vector<Vec2> outline;
        for (int i = 0; i < corners; ++i) {
            const float angle = float(i) * FullTurn / float(corners);
            outline.push_back(middle + size * Vec2(std::sin(angle), std::cos(angle)));
        }
        paint([&](Solid& on) { on.Decal(Side::Front, outline, ink, lift); });
    };
    const std::vector<Vec2> cracks[] = {{{0.9f, 0.6f}, {1.7f, 1.5f}, {1.9f, 2.6f}, {2.7f, 3.4f}},
                                        {{-0.8f, 0.8f}, {-1.2f, 2.0f}, {-2.1f, 2.7f}},
                                        {{-1.1f, -0.2f}, {-2.2f, -0.5f}, {-2.9f, -1.5f}},
                                        {{0.2f, -1.1f}, {0.1f, -2.3f}, {0.9f, -3.3f}, {0.8f, -4.5f}},
                                        {{1.1f, -0.4f}, {2.3f, -0.9f}, {2.9f, -0.7f}}};
    for (std::vector<Vec2> crack : cracks) {
        for (Vec2& point : crack) point.y += High;
        paint([&](Solid& on) { foes::AddCrack(on, Side::Front, crack, 0.2f, Crack, 0.02f); });
    }
    blot({0.1f, High - 0.1f}, {1.5f, 1.3f}, 7, Brick, 0.03f);
    for (int i = -2; i <= 2; ++i) {
        const float low = High + 0.42f * float(i);
        paint([&](Solid& on) { on.Decal(Side::Front, {-1.1f, low}, {1.2f, low + 0.05f}, Joint, 0.04f); });
    }
    blot({0, High}, {0.80f, 0.90f}, 12, Rim, 0.05f);
    blot({0, High + 0.05f}, {0.72f, 0.80f}, 12, Shade, 0.06f);
    blot({0, High - 0.36f}, {0.50f, 0.30f}, 10, Floor, 0.07f);  // the light falls in from above
    Model dent;
    dent += seen.Turn(0, Hit, 0);
    Assemble(dent, Surfaces("a dent", "PLACE"), parent.Raw())->SetPosition(FindPlace("lighthouse")->At);
}

void PutThreePeople(Here parent) { drawing::PutOnGrave(parent); }

/// Whoever begins a chapter or story plus anew comes from the end of the story, too, but not to hear of it.
engine::Routine WaitOnRoof() {
    co_await engine::Until([] {
        const Ref<game::GameLoadManager> session = game::GameLoadManager::Instance();
        return session &&
               (session->State == game::SessionState::FreeRoam || session->State == game::SessionState::StoryComplete);
    });
    LetThemWait();
}

/// The first time he brings them something; see what the last film leaves.
void PutTwoOnRoof(Here parent) { parent->StartRoutine(WaitOnRoof()); }

struct Remainder {
    const char* Name;
    game::StoryPosition From;
    void (*Put)(Here parent);
};
constexpr Remainder Remains[] = {
    {"white plates in the shallows", {4, 0}, PutPlates},        {"a drawing on a stone", {4, 1}, PutDrawing},
    {"the eighth head in its gap", {5, 1}, PutEighthHead},      {"a dent in the lighthouse", {6, 0}, PutDent},
    {"three people on his gravestone", {8, 0}, PutThreePeople}, {"two on the white roof", {8, 0}, PutTwoOnRoof}};

/// Built when the city first needs it.
class Stays : public Component {
public:
    void (*Put)(Here parent) = nullptr;

private:
    void OnCreated() override { Put(Object()); }
};

}  // namespace

void AddWhatStays(game::GameLoadManager& session) {
    const Ref<SceneObject> all = engine::NewObject("what stays");
    const auto story = all->Add<game::MainQuestObjectHandler>();
    for (const Remainder& remainder : Remains) {
        const Ref<SceneObject> object = engine::NewObject(remainder.Name, all);
        object->SetActive(false);
        object->Add<Stays>()->Put = remainder.Put;
        story->Rules.push_back({.Label = remainder.Name, .From = remainder.From, .Objects = {object}});
    }
    // Which story is played is known only when the black goes; a chapter then writes where it is.
    for (engine::Event<>* begins : {&session.OnStoryComplete, &session.OnFreeRoamStart})
        begins->Add(story.Raw(), [story] { story->Refresh(false); });
}

}  // namespace content
