/*
 * Builds Bruna's place on the promenade: wall, cart, bench and lantern, and herself behind the
 * cart. `PutSolid` shows each model and gives it a box to bump into, and `Keeps` switches her on
 * and off with the distance of the camera and with cutscenes. Cart, bench and lantern are modelled
 * about their own origin and then placed. The wall is modelled where it stands, because `Stroke`
 * answers in world coordinates, which films can use too.
 */
#include "content/story/cast/Stand.h"

#include "content/figures/clips/Standing.h"
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "engine/animation/StateGraph.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "game/cinematics/face/ShapekeyOverride.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnState.h"

namespace content::cast {

using namespace modelling;
using modelling::Finish;

namespace {

// `Finish` is the models' own here, by the using declaration above. In Cast.cpp the bare name
// means that of people's clothes, and `Put` translates from one to the other.
constexpr Ink Mint{0x6FCBA8, Finish::Coat}, Cream{0xF6F0DF, Finish::Coat}, Wall{0xF3EFE6}, Cap{0xDCD5C6},
    Blue{0x2B64A0}, Faded{0x8DA6C2};

// ---- what stands there ----

Solid Wheel(Vec3 hub) {
    Solid wheel = Hoop(hub, engine::Forward, 0.27f, 0.025f, 24, ink::Dark);
    for (int i = 0; i < 8; ++i) {
        const float angle = float(i) * FullTurn / 8;
        wheel += Bar(hub, hub + Vec3(0.26f * std::sin(angle), 0.26f * std::cos(angle), 0), 0.010f, Cream, 4);
    }
    // A drum grows along y from its base. The turn lays it along the axle, and half its length
    // back centres it on the hub.
    return wheel + Drum(0.04f, 0.06f, 10, ink::Brass).Turn(90, 0, 0).At(hub - Vec3(0, 0, 0.03f));
}

/// It is as wide as she can reach; guests stand before its -x side.
Model CartModel() {
    Model m;
    constexpr float Wide = 0.34f, Long = 0.80f, Low = 0.30f, High = 0.98f;
    constexpr int Stripes = 16;
    for (int i = 0; i < Stripes; ++i) {
        // Sixteen stripes over 1.6 m make 0.1 m each; the first goes from -0.8 to -0.7.
        const float from = -Long + 2 * Long * float(i) / Stripes, to = from + 2 * Long / Stripes;
        m += Box({-Wide, Low, from}, {Wide, High, to}, i % 2 ? Cream : Mint);
    }
    m += Box({-Wide - 0.05f, High, -Long - 0.05f}, {Wide + 0.05f, High + 0.05f, Long + 0.05f}, Cream);
    for (const float z : {-0.54f, -0.18f, 0.18f, 0.54f})  // her kinds of ice, under lids
        m += Drum(0.125f, 0.035f, 20, ink::Steel).At(0.05f, High + 0.05f, z) +
             Drum(0.018f, 0.035f, 8, ink::Dark).At(0.05f, High + 0.085f, z);
    // The wheel is modelled facing z, with its hub as high as its radius so that it stands on the
    // ground. It is turned to face x before it is moved outside the counter; the other way round,
    // the turn would swing it off its place.
    for (const float x : {-Wide - 0.05f, Wide + 0.05f}) m += Wheel({0, 0.27f, 0}).Turn(0, 90, 0).At(x, 0, 0.36f);
    // Wheels carry one end only, the one with the handle; these two legs carry the other.
    m += Bar({-0.2f, 0, -0.62f}, {-0.2f, Low, -0.62f}, 0.025f, ink::Dark, 6) +
         Bar({0.2f, 0, -0.62f}, {0.2f, Low, -0.62f}, 0.025f, ink::Dark, 6);
    for (const float x : {-0.22f, 0.22f}) m += Bar({x, 0.86f, Long}, {x, 0.92f, Long + 0.42f}, 0.018f, ink::Brass, 6);
    m += Bar({-0.22f, 0.92f, Long + 0.42f}, {0.22f, 0.92f, Long + 0.42f}, 0.022f, ink::Timber, 6);

    // a parasol, and a cone that one sees from the sea
    constexpr float Brim = 2.12f, Top = 2.55f, Reach = 1.25f;
    m += Bar({0.2f, High, 0.72f}, {0.2f, Top + 0.08f, 0.72f}, 0.022f, ink::Timber, 8);
    // Even, so that the last panel and the first differ in colour where they meet.
    constexpr int Panels = 12;
    for (int i = 0; i < Panels; ++i) {
        const auto edge = [](int at, float out, float high) {
            // Panel `i` ends at the edge where `i + 1` begins, and both get it from here, so no
            // gap opens between them. The offset puts the ring round the pole.
            return Polar(out, float(at) * FullTurn / Panels, high) + Vec3(0.2f, 0, 0.72f);
        };
        const Ink ink = i % 2 ? Cream : Mint;
        m += Sheet({edge(i, 0.001f, Top), edge(i, Reach, Brim), edge(i + 1, Reach, Brim)}, ink);
        m += Sheet({edge(i, Reach, Brim), edge(i, Reach + 0.02f, Brim - 0.16f),
                    edge(i + 1, Reach + 0.02f, Brim - 0.16f), edge(i + 1, Reach, Brim)},
                   ink);
    }
    m += Lathe({{0.01f, 0}, {0.075f, 0.26f}}, 14, Ink(0xC98A45)).Smooth(40).At(-0.1f, High + 0.05f, -0.78f) +
         Blob(Vec3(0.19f), 14, Cream).At(-0.1f, High + 0.36f, -0.78f);
    return m;
}

// The back is on the +x side, so whoever sits here looks towards -x, the side from which the
// cart's guests come.
Model BenchModel() {
    Model m;
    for (int i = 0; i < 4; ++i)
        m += Box({-0.24f + 0.125f * float(i), 0.43f, -0.85f}, {-0.135f + 0.125f * float(i), 0.47f, 0.85f}, Mint);
    for (int i = 0; i < 3; ++i)
        m += Box({0.27f, 0.58f + 0.13f * float(i), -0.85f}, {0.30f, 0.68f + 0.13f * float(i), 0.85f}, Mint);
    for (const float z : {-0.68f, 0.68f})
        m += Bar({-0.18f, 0, z}, {-0.18f, 0.43f, z}, 0.025f, ink::Iron, 6) +
             Bar({0.24f, 0, z}, {0.30f, 0.98f, z}, 0.025f, ink::Iron, 6) +
             Bar({-0.2f, 0.42f, z}, {0.26f, 0.42f, z}, 0.02f, ink::Iron, 6);
    return m;
}

Model LanternModel() {
    Model m;
    m += Lathe({{0.12f, 0}, {0.10f, 0.12f}, {0.045f, 0.3f}, {0.035f, 3}, {0.07f, 3.08f}}, 10, ink::Iron).Smooth(40) +
         Blob(Vec3(0.34f), 14, ink::Cream).At(0, 3.22f, 0);
    return m;
}

/// Four upright, and the fifth across them. What is a year old has been rained on.
Model WallModel() {
    using namespace stand;
    Model m;
    constexpr float Thick = 0.3f;
    // Begins 0.4 m below zero, so that no gap shows at its foot.
    m += Box({WallFace, -0.4f, WallFrom}, {WallFace + Thick, WallHigh, WallTo}, Wall) +
         Box({WallFace - 0.05f, WallHigh, WallFrom - 0.05f},
             {WallFace + Thick + 0.05f, WallHigh + 0.09f, WallTo + 0.05f}, Cap) +
         Box({WallFace - 0.03f, -0.4f, WallFrom - 0.03f}, {WallFace, 0.16f, WallTo + 0.03f}, Cap);
    constexpr float Half = 0.013f, Tall = 0.30f, Off = 0.004f;
    for (int day = 0; day < Days; ++day) {
        // Already a world position. For that reason the whole wall is, and it is put down with an
        // empty pose.
        const Vec3 at = Stroke(day);
        const float slant = 0.02f * (staging::Chance(day) - 0.5f),
                    top = Tall * (0.46f + 0.1f * staging::Chance(day, 1));
        // Counted from the first day, not from today. The newest stroke is number 364, and 364 % 5
        // = 4, so it closes a group.
        const bool isFifth = (Days - 1 - day) % 5 == 4;
        const Vec3 foot = isFifth ? Vec3(0, -0.12f, 0.20f) : Vec3(0, -Tall / 2, slant),
                   head = isFifth ? Vec3(0, 0.12f, -0.26f) : Vec3(0, top, -slant),
                   side = isFifth ? Vec3(0, Half, Half * 0.6f) : Vec3(0, 0, Half), out(-Off, 0, 0);
        Ink chalk = Blue;
        // Today's stroke is pure blue, and the one of 364 days ago is almost wholly faded.
        chalk.Color = staging::Mix(Blue.Color, Faded.Color, float(day) / Days);
        m += Sheet({at + foot - side + out, at + head - side + out, at + head + side + out, at + foot + side + out},
                   chalk);
    }
    return m;
}

// ---- in the city ----

void PutSolid(const char* name, const Model& model, const Ref<SceneObject>& parent, const engine::Pose& place) {
    const Ref<SceneObject> object = Put(name, model, parent);
    object->SetPose(place);
    object->SetLayer(game::Layers::Building);
    // `Put` has given its own mesh away to the renderer, so the model is asked for another one to
    // measure.
    const engine::MeshData mesh = model.Mesh();
    // Inside out at first, so that the first corner sets both. The model needs at least one
    // corner, or the box stays inside out.
    Vec3 low(1e9f), high(-1e9f);
    for (const Vec3& corner : mesh.Positions) low = glm::min(low, corner), high = glm::max(high, corner);
    // The height is counted in the model's own coordinates. This cuts the cart, the lantern and
    // the cap of the wall to 1.9 m and leaves the bench as it is.
    high.y = std::min(high.y, stand::WallHigh);  // nobody stands on a parasol
    const auto box = object->Add<engine::BoxCollider>();
    box->SetCenter((low + high) * 0.5f);
    box->SetSize(high - low);
}

/// She is there for whoever comes near. Films cast her anew.
class Keeps : public engine::Component {
public:
    // Must be set before the first frame, as `OnFrame` uses it unasked.
    Ref<SceneObject> Her;

private:
    void OnFrame() override {
        constexpr float Seen = 160;  // metres
        // Needs a `VyrnState` and a main camera in each frame in which it runs. A cutscene hides
        // her at once, however near the camera is, so that she is not seen beside the one the film
        // casts.
        const bool isThere = !game::VyrnState::Instance()->cutsceneMode &&
                             engine::Distance(engine::Camera::Main()->Object()->Position(), stand::Hers) < Seen;
        if (Her->IsActive() != isThere) Her->SetActive(isThere);
    }
};

}  // namespace

Vec3 stand::Stroke(int daysAgo) {
    constexpr float Last = 11.6f, Apart = 0.085f, Group = 0.56f, High = 1.32f;
    // The group is counted back from today, the place within it forward from the first day. They
    // agree only because `Days` is a multiple of five; with 366, groups would be torn apart.
    const int number = Days - 1 - daysAgo, group = daysAgo / 5, within = number % 5;
    // The fifth shares the place of the fourth, as it lies across. 0 and 1 day ago both give 11.6,
    // 4 days ago gives 11.855, and 5 days ago begins the next group at 12.16. The oldest is at
    // about 52.2, still short of `WallTo`, so more days or wider gaps need a longer wall.
    return {WallFace, High, Last + Group * float(group) + Apart * float(3 - std::min(within, 3))};
}

void AddBrunasStand() {
    const Ref<SceneObject> place = engine::NewObject("Bruna's stand");
    PutSolid("wall of strokes", WallModel(), place, {});
    PutSolid("cart", CartModel(), place, {stand::Cart});
    PutSolid("bench", BenchModel(), place, {stand::Bench});
    PutSolid("lantern", LanternModel(), place, {stand::Lantern});
    const Ref<SceneObject> her = engine::NewObject("Bruna", place);
    her->SetPose({stand::Hers, engine::FromEuler(0, 270, 0)});
    // Built once and shared, however often the stand is added. It has a single state, so she never
    // leaves her pose.
    static const auto states = std::make_shared<const engine::StateGraph>(engine::StateGraph{
        .Layers = {
            {.Name = "Base", .States = {{"Waits", clips::HandOnHip({.Female = 1, .Heavy = 0.6f, .Old = 0.4f})}}}}});
    const Person body = Embody(her, BrunaLook());
    body.Animator->Graph = states;
    // The apron is cut for 1.80 m; at her 1.55 m this gives 0.86.
    PutApron(body, BrunaLook().Height / 1.8f);
    const auto smile = body.Face->Object()->Add<game::ShapekeyOverride>();
    smile->_overrides = {{int(FaceShape::Smile), 80}, {int(FaceShape::Cheeks), 40}, {int(FaceShape::BrowsUp), 25}};
    // Hidden until `Keeps` has looked at camera and cutscene, so she does not flash up in the
    // first frame.
    her->SetActive(false);
    // Sits on the place and not on her, so that it still runs when she is switched off and can
    // bring her back.
    place->Add<Keeps>()->Her = her;
}

}  // namespace content::cast
