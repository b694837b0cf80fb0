/*
 * Lets three landmarks break: the bridge, the big wheel and the carousel on the pier. For each,
 * MakeBreakable starts a Falling, whose pieces fill an asset when they are done, and builds a
 * template that plays this asset. Invisible targets carry the colliders and name the component
 * that owns them. When a target is destroyed, the wheel and the carousel hide their whole form and
 * put a copy of the template in its place; the bridge's sections and templates are handed to
 * BridgeDestruction. The wheel and the carousel can also be made whole again.
 */
#include "content/destruction/Landmarks.h"

#include "content/city/CityMap.h"
#include "content/destruction/BrokenModel.h"
#include "content/effects/Effects.h"
#include "content/modelling/Assembly.h"
#include "content/modelling/Inks.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/physics/Collider.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "game/city/WorldManager.h"
#include "game/destruction/BridgeDestruction.h"
#include "game/destruction/FerrisDestruction.h"
#include "game/destruction/PropDestruction.h"
#include "game/destruction/fracture/FractureCellVATPlayer.h"
#include "game/destruction/props/PropFadeout.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"
#include "game/population/CityAliveManager.h"

#include <cmath>
#include <list>

namespace content {

using namespace engine;
using game::PropDestruction;

namespace {

std::shared_ptr<Material> BrokenPlace(const Place& place) {
    const std::shared_ptr<Material> material = modelling::Surfaces(place.Name, "PLACE").Full;
    material->SetKeyword("BROKEN", true);
    material->Set("Trim", place.Trim);
    material->Set("FadeDistance", 1e5f);
    return material;
}

void Frighten(const SceneObject& place) {
    constexpr float Seen = 120;  // metres
    game::Terror::Frighten(place.Position(), Seen);
}

/// What the hero and explosions hit. It still needs a collider.
Ref<PropDestruction> AddTarget(const Ref<SceneObject>& parent, const Ref<Component>& owner) {
    const Ref<SceneObject> object = NewObject("target", parent);
    object->SetTag(game::GameConstants::NO_WATER_SPLASH_TAG);
    object->SetLayer(game::Layers::Ground);
    const auto target = object->Add<PropDestruction>();
    target->DestructionLinkSource = owner;
    target->Health = 6;  // blasts of the beam
    return target;
}

// Boxes are written as a middle and half sizes here, while the collider is given the full size.
void AddBox(SceneObject& object, const Bounds& box) {
    const auto solid = object.Add<BoxCollider>();
    solid->SetCenter(box.Center);
    solid->SetSize(box.Size());
}

Ref<PropDestruction> AddTarget(const Ref<SceneObject>& parent, const Bounds& box, const Ref<Component>& owner) {
    const Ref<PropDestruction> target = AddTarget(parent, owner);
    AddBox(*target->Object(), box);
    return target;
}

/// A fracture in work, and the asset that it fills.
struct Falling {
    std::shared_ptr<Fracture::Asset> Asset = std::make_shared<Fracture::Asset>();
    // Stays declared after Asset, which its callback fills and which therefore has to exist first.
    FractureToCome Pieces;

    // The callback keeps `this` and a reference to the place. So a Falling must not move once
    // made, and the place must outlive it; hence the statics and the std::list below.
    Falling(const Place& place, Vec3 low, Vec3 high, std::function<Fracture()> make)
        : Pieces(std::move(make),
                 [=, this, &place](const Fracture& made) { made.Fill(*Asset, BrokenPlace(place), low, high); }) {}
};

class WaitsForPieces : public Component {  // they may still be in work
public:
    Falling* Pieces = nullptr;

private:
    // Pieces is set just after Add, so this counts on running in the copies of a template and not
    // in the template itself.
    void OnCreated() override { Pieces->Pieces.Finish(); }
};

Ref<SceneObject> MakeFalling(const char* name, Falling& pieces) {
    const Ref<SceneObject> object = NewTemplate(name);
    object->Add<WaitsForPieces>()->Pieces = &pieces;
    const auto player = object->Add<game::FractureCellVATPlayer>();
    // The asset may still be empty now. Template and Falling share it, so the pieces appear in it
    // once Finish has run.
    player->asset = pieces.Asset;
    player->loop = false;
    player->targetRenderer = object->Add<MeshRenderer>();
    player->targetRenderer->IsEndless = true;
    return object;
}

// ---- the great bridge ----

constexpr float SectionLength = 50, Deck = 2.6f, HalfWidth = 10, Parapet = 1.25f;  // metres

/// It sags, tears in its middle and falls into the sea, where it sinks slowly.
Fracture BreakSection(const MeshData& mesh, float middle, float water) {
    constexpr float Step = 1 / 60.f, Gravity = 9.8f, Sinks = 5;
    constexpr int Frames = 120;
    // Added so that sections at negative places give a positive number, as a negative float must
    // not be cast to an unsigned one: -75 becomes 425. The same section thus breaks the same way
    // each time.
    RandomSource random(uint64_t(middle + 500));
    Cutter cutter;
    // 27 seeds, nine along and three across. They stand about 5.6 metres apart along the section
    // and stray by up to 0.35 of that, so neighbours don't change places.
    for (int i = 0; i < 9; ++i)
        for (int k = 0; k < 3; ++k)
            cutter.Seeds.emplace_back(middle + (float(i) - 4 + random.Range(-0.35f, 0.35f)) * SectionLength / 9, -1,
                                      (float(k) - 1 + random.Range(-0.3f, 0.3f)) * 6.4f);
    const float half = SectionLength / 2 - 0.1f;
    Fracture broken =
        cutter.Cut(mesh, {{{middle - half, -Deck + 0.3f, -5}, {middle + half, -0.05f, 5}}}, SectionLength);
    struct Piece {
        Vec3 Place, Speed{0}, Spin;
        Quat Turn = NoRotation;
        float Holds;
    };
    std::vector<Piece> pieces;
    // Holds is how many seconds a piece hangs on before it falls. In the middle that is 0.4 to
    // 0.75, at 20 metres from it 1.1 to 1.45, so the tear runs from the middle to both ends. The
    // last part of Spin has opposite signs on the two sides and grows with the distance.
    for (const Fracture::Cell& cell : broken.Cells)
        pieces.push_back(
            {.Place = cell.Middle,
             .Spin = {random.Range(-0.5f, 0.5f), random.Range(-0.2f, 0.2f), (cell.Middle.x - middle) * -0.03f},
             .Holds = 0.4f + std::abs(cell.Middle.x - middle) * 0.035f + random.Range(0.f, 0.35f)});
    broken.BeginMotion(Frames, 15);
    // Motion is reckoned in steps of 1/60 second and each fourth is written, which gives the 15
    // frames a second named above and 8 seconds in all. Frame 0 is written before anything moves,
    // so it matches the unbroken section.
    for (int step = 0, frame = 0; frame < Frames; ++step) {
        if (step % 4 == 0) {
            for (size_t i = 0; i < pieces.size(); ++i) broken.Write(frame, int(i), pieces[i].Place, pieces[i].Turn);
            ++frame;
        }
        for (Piece& piece : pieces) {
            if (float(step) * Step < piece.Holds) continue;
            piece.Speed.y -= Gravity * Step;
            // Under water the speed nears -Sinks by 12 percent a step. Gravity still pulls, so it
            // settles at about 6.2 metres a second and not at 5. Spin loses 1.5 percent a step,
            // which leaves some 40 percent after a second.
            if (piece.Place.y < water) {
                piece.Speed.y = std::lerp(piece.Speed.y, -Sinks, 0.12f);
                piece.Spin *= 0.985f;
            }
            piece.Place += piece.Speed * Step;
            // A small turn by the spin over one step. It is not quite of unit length, so without
            // normalizing the error would grow from step to step and distort the piece. Multiplied
            // from the left, it turns about the axes of the section, not those of the piece.
            piece.Turn = glm::normalize(
                Quat(1, piece.Spin.x * Step / 2, piece.Spin.y * Step / 2, piece.Spin.z * Step / 2) * piece.Turn);
        }
    }
    return broken;
}

/// Where what falls meets the sea.
class FallsIntoSea : public Component {
public:
    float Middle = 0;  ///< Metres along it.
    Vec2 Half{22, 6};  ///< How far it reaches, in metres along it and across.
    int Splashes = 8;
    double After = 2.3;  ///< Seconds.

private:
    void OnStarted() override {
        Light::RenewShadows();
        StartRoutine(Splash());
    }
    Routine Splash() {
        constexpr float Lasts = 5, LoudWithin = 80, HeardWithin = 700, Deep = 0.6f;  // seconds, metres, pitch
        const Vec3 deck = Object()->ToWorld({Middle, 0, 0});
        co_await Seconds(After);
        for (int i = 0; i < Splashes; ++i) {  // from the middle to both ends
            // Odd numbers go one way and even ones the other. With 8 splashes and 22 metres they
            // fall at 0, 2.75, -5.5, 8.25 and so on up to 19.25.
            const float along = float(i % 2 ? i : -i) / float(Splashes) * Half.x;
            const Vec3 place(deck.x + along, CityMap::SeaLevel, deck.z + Random::Range(-Half.y, Half.y));
            const Ref<SceneObject> splash = Instantiate(Effect("big splash"), Pose{place, NoRotation});
            splash->SetLocalScale(Random::Range(1.2f, 1.8f));
            Destroy(splash, Lasts);
            game::AudioPlayer::PlayAudio("hero", "splash", 1, place, 1, Random::Range(Deep, 1.f), LoudWithin,
                                         HeardWithin);
            co_await Seconds(0.08);
        }
    }
};

void BreakBridge(const Place& place, game::ChunkLOD_MultiLocal& forms) {
    // The sections are hidden at all three levels of detail; other parts of the bridge stay as
    // they are.
    for (const Ref<SceneObject>& form : {forms.lod0, forms.lod1, forms.lod2})
        for (SceneObject* const part : form->Children())
            if (part->Name.starts_with("section")) part->SetActive(false);  // what follows takes their place

    const Ref<SceneObject> deck = NewObject("deck", forms.Object()->Parent());
    deck->SetLocalPose({place.At, AngleAxis(place.Turn, Up)});
    const auto bridge = deck->Add<game::BridgeDestruction>();
    bridge->CollapseShake = {"effects", "building hole", 1};
    const modelling::Surfaces surfaces(place.Name, "PLACE");
    const auto show = [&](const char* name, MeshData mesh) {
        const Ref<SceneObject> object = NewObject(name, deck);
        const auto renderer = object->Add<MeshRenderer>();
        // Split needs the mesh, so it comes before the move in the next line.
        renderer->Materials = surfaces.Split(mesh);
        renderer->Mesh = Mesh::Create(std::move(mesh), name);
        renderer->IsEndless = true;
        return object;
    };
    const modelling::DetailScope scope(DetailLevel::Near);
    const Model model = place.Make(DetailLevel::Near);
    const std::vector<MeshData> meshes = model.MeshesOfParts();
    // Static, as templates keep pointers to its elements after this function returns. A list, as
    // adding to it leaves the earlier ones where they are.
    static std::list<Falling> falling;
    MeshData whole;
    for (size_t i = 0; i < meshes.size(); ++i) {
        if (!model.Parts[i].Name.starts_with("section")) continue;
        const float middle = model.Parts[i].Pivot.x;
        MeshData mesh = meshes[i];
        // Brings the section from its own pivot into the metres of the deck, which the cuts, the
        // targets and the whole deck share.
        mesh.Transform(ToMatrix({model.Parts[i].Pivot, NoRotation}));
        // `show` splits each mesh anew, the sections as well as the whole deck.
        mesh.Submeshes.clear();
        mesh.Uvs.resize(mesh.VertexCount());  // pieces have some
        whole.Append(mesh);
        // The corners, also in metres of the deck, reach 15 metres beyond each end of the section
        // and 60 down. The mesh is captured as a copy because the original is moved away below,
        // and the water is counted from the height of the deck.
        Falling& pieces = falling.emplace_back(
            place, Vec3(middle - 40, -60, -30), Vec3(middle + 40, 5, 30),
            [mesh, middle, water = CityMap::SeaLevel - place.At.y] { return BreakSection(mesh, middle, water); });
        const Ref<SceneObject> template_ = MakeFalling("falling section", pieces);
        template_->Add<FallsIntoSea>()->Middle = middle;
        game::BridgeDestruction::Part& section = bridge->Parts.emplace_back();
        section.PartSwap = show("section", std::move(mesh));
        section.Destruction = template_;
        section.PartDestruction =
            AddTarget(deck, {{middle, -Deck / 2, 0}, {SectionLength / 2, Deck / 2, HalfWidth}}, bridge);
        // They go onto the target of the deck itself, so a hit on a parapet counts for its
        // section. Their lower side is at 0, where the box of the deck ends.
        for (const float side : {-1.f, 1.f})  // its parapets
            AddBox(*section.PartDestruction->Object(),
                   {{middle, Parapet / 2, side * 9.4f}, {SectionLength / 2, Parapet / 2, 0.15f}});
    }
    bridge->FullBridge = show("whole deck", std::move(whole));
}

// ---- the big wheel ----

/// It leans, breaks off its axle and falls into the sea.
class BigWheel : public Component, public game::IPropDestroyListener {
public:
    Ref<SceneObject> Whole, Broken;  ///< The second one is a template.

private:
    void OnEnabled() override { OnPropDestroy = {this, &BigWheel::Fall}; }
    void Fall(Ref<PropDestruction> target) {
        // Switched off first, so that what has fallen can't be hit again. The whole wheel is
        // hidden later, by OnFrame.
        target->Object()->SetActive(false);
        Object()->Get<game::FerrisDestruction>()->DestroyProp();
        _falling = Instantiate(Broken, Object()->Pose());
        Frighten(*Object());
        Light::RenewShadows();
    }
    // Follows Destroyed instead of acting in Fall, so the wheel comes back, and its remains go, as
    // soon as something else clears that flag. Shadows are renewed on a change and not each frame.
    void OnFrame() override {
        const Ref<game::FerrisDestruction> wheel = Object()->Get<game::FerrisDestruction>();
        if (!wheel) return;  // a plain copy that sinks
        const bool isWhole = !wheel->Destroyed;
        if (Whole->IsSwitchedOn() == isWhole) return;
        Whole->SetActive(isWhole);
        Light::RenewShadows();
        if (isWhole && _falling) Destroy(_falling);
    }

    Ref<SceneObject> _falling;
};

/// A flat disc across one of its axes.
Ref<MeshCollider> AddDisc(const Ref<SceneObject>& object, Vec3 axis, Vec3 middle, float radius, float thickness) {
    constexpr int Corners = 24;
    const auto disc = std::make_shared<MeshData>();
    for (int i = 0; i < Corners; ++i)
        for (const float side : {-0.5f, 0.5f}) {
            // The first corner needs a direction across the axis, which is Up unless the axis
            // itself is Up. So an axis must be of unit length and either Up or at right angles to
            // it.
            const Vec3 out = AngleAxis(float(i) * 360 / Corners, axis) * (axis == Up ? Right : Up);
            disc->Positions.push_back(middle + out * radius + axis * (side * thickness));
        }
    // With a convex collider the 48 corners give the shape, so a plain fan over them is enough.
    for (uint32_t i = 2; i < disc->Positions.size(); ++i) disc->AddTriangle(0, i - 1, i);
    const auto solid = object->Add<MeshCollider>();
    solid->SetConvex(true);
    solid->SetMesh(disc);
    return solid;
}

void BreakWheel(const Place& place, game::ChunkLOD_MultiLocal& forms) {
    // Made at the first call and kept for good, as the template points to it. The place is
    // captured by reference and has to last as long.
    static Falling pieces(place, Vec3(-130, -10, -90), Vec3(60, 100, 90), [&place] {
        const modelling::DetailScope scope(DetailLevel::Near);
        Model model(Model::Build::InPieces);
        for (const Model::Part& part : place.Make(DetailLevel::Near).Parts) {
            if (part.Parent < 0)
                model += part.Form;
            else
                model.Piece(part.Name, part.Form, part.Name == "wheel" ? 18 : 1);
        }
        BrokenModel broken(model);
        broken.Ground = -12;
        broken.Topple(-Pi / 2);
        // A member isn't moved by a plain return, so without std::move the pieces would be copied.
        return std::move(broken.Pieces);
    });
    const Ref<SceneObject> object = NewObject("big wheel", forms.Object()->Parent());
    object->SetLocalPose({place.At, AngleAxis(place.Turn, Up)});
    const auto wheel = object->Add<game::FerrisDestruction>();
    const auto keeper = object->Add<BigWheel>();
    // The keeper stands beside the forms and not below them, because it switches them off and has
    // to go on running to switch them on again.
    keeper->Whole = forms.Object();
    keeper->Broken = MakeFalling("falling wheel", pieces);
    const auto splashes = keeper->Broken->Add<FallsIntoSea>();
    // The wheel falls towards negative x. Sixteen splashes over 40 metres are 2.5 metres apart and
    // follow each other within some 1.2 seconds.
    splashes->Middle = -60;
    splashes->Half = {40, 34};
    splashes->Splashes = 16;
    splashes->After = 4.5;
    const auto remains = keeper->Broken->Add<game::PropFadeout>();
    remains->LifeDuration = 60;
    remains->FadeDistance = 3000;
    wheel->PropDestruction = AddTarget(object, keeper);
    constexpr float Thickness = 7.6f;  // the sun in its middle, too
    wheel->Collider =
        AddDisc(wheel->PropDestruction->Object(), Right, {0, places::WheelHub, 0}, places::WheelRadius, Thickness);
}

// ---- the carousel ----

class Carousel : public Component, public game::IPropDestroyListener {
public:
    std::vector<Ref<SceneObject>> Forms;  ///< From near and from afar.
    Ref<SceneObject> Broken;              ///< A template.

private:
    void OnStarted() override {
        OnPropDestroy = {this, &Carousel::Fall};
        game::WorldManager::OnReset.Add(this, &Carousel::Mend);
    }
    void Fall(Ref<PropDestruction> target) {
        // Set before Show, which switches the target along with the forms.
        _struck = target;
        _remains = Instantiate(Broken, Forms.front()->Pose());  // as it has turned by now
        Show(false);
        Frighten(*Object());
        constexpr float Lasts = 4, LoudWithin = 10, HeardWithin = 200;  // seconds, metres
        const Vec3 middle = Object()->Position() + Up * 3.f;
        for (const char* flies : {"splinters", "smoke puff"})
            Destroy(Instantiate(Effect(flies), Pose{middle, NoRotation}), Lasts);
        game::AudioPlayer::PlayAudio("destruction", "room", 0, middle, 1, 1, LoudWithin, HeardWithin);
    }
    void Mend() {
        // A reset also comes when nothing was struck, and Show would then have no target. For the
        // same reason _struck is cleared after Show and not before.
        if (!_struck) return;
        _struck->ResetHealth();
        Show(true);
        _struck = {};
        if (_remains) Destroy(_remains);
    }
    void Show(bool whole) {
        for (const Ref<SceneObject>& form : Forms) form->SetActive(whole);
        _struck->Object()->SetActive(whole);
        Light::RenewShadows();
    }

    Ref<PropDestruction> _struck;
    Ref<SceneObject> _remains;
};

void BreakCarousel(const Place& place, game::ChunkLOD_MultiLocal& forms) {
    static Falling pieces(place, Vec3(-20, -5, -20), Vec3(20), [&place] {
        const modelling::DetailScope scope(DetailLevel::Near);
        const Model whole = place.Make(DetailLevel::Near);
        // The place must have a part of this name, as the result of Find is used as an index
        // without a check.
        const Model::Part& part = whole.Parts[size_t(whole.Find("carousel"))];
        Model model(Model::Build::InPieces);
        // Moved back by its pivot, so that the pieces lie around the carousel's own middle. Fall
        // puts them at the pose of the form, which already holds that place.
        model.Piece("carousel", modelling::Solid(part.Form).At(-part.Pivot), 22, modelling::ink::Timber);
        BrokenModel broken(model);
        broken.Burst(0, 1.3f);
        return std::move(broken.Pieces);
    });
    const Ref<SceneObject> object = NewObject("carousel", forms.Object()->Parent());
    const auto carousel = object->Add<Carousel>();
    // The near level comes first, so Forms.front() is the near form, from which place and pose are
    // taken. At least one form must be found.
    for (const Ref<SceneObject>& form : {forms.lod0, forms.lod1, forms.lod2})
        for (SceneObject* const part : form->Children())
            if (part->Name == "carousel") carousel->Forms.push_back(part);
    object->SetPosition(carousel->Forms.front()->Position());
    carousel->Broken = MakeFalling("broken carousel", pieces);
    carousel->Broken->Add<game::PropFadeout>()->FadeDistance = 300;
    const Ref<PropDestruction> target = AddTarget(object, {{0, 4.8f, 0}, {6, 4.2f, 6}}, carousel);
    // From 4.6 to 9.4 metres up, and with a radius of 8 it juts out over the box, which reaches 6
    // to each side.
    AddDisc(target->Object(), Up, {0, 7, 0}, 8, 4.8f);  // its roof
}

}  // namespace

// Places with other names are left as they are. The given place has to outlive this call, since
// the work on the pieces keeps a reference to it.
void MakeBreakable(const Place& place, game::ChunkLOD_MultiLocal& forms) {
    const std::string_view name = place.Name;
    if (name == "great bridge") BreakBridge(place, forms);
    if (name == "sun wheel") BreakWheel(place, forms);
    if (name == "pier") BreakCarousel(place, forms);
}

}  // namespace content
