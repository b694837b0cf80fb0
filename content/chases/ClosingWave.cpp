/*
 * Builds a wave in two halves that rises, shuts, stands and collapses by the clock of one
 * component. RaiseWave makes the object, its halves and the drops above; from then on ClosingWave
 * moves the halves by _age and destroys the object at the end. OnWave gives the shape to the mesh,
 * the splashes and the test whether the hero goes through, so a change there reaches all three.
 */
#include "content/chases/ClosingWave.h"

#include "content/effects/Effects.h"
#include "content/effects/Emitter.h"
#include "engine/core/Time.h"
#include "engine/render/MeshRenderer.h"
#include "game/hero/VyrnController.h"
#include "game/view/CameraFeel.h"

#include <cmath>

namespace content {

using namespace engine;

namespace {

constexpr float HalfWide = 38, High = 13, Gap = 7;                   // metres
constexpr float Rises = 1, Shuts = 0.35f, Stands = 4, Falls = 0.5f;  // seconds

/// How far it leans ahead, and how high it is there: a belly, and a crest that looks back.
Vec3 OnWave(float across, float up) {
    // 13 m in the middle, nothing at both ends. The max keeps pow from a negative base, which
    // would give NaN.
    const float high = High * std::pow(std::max(1 - across * across, 0.f), 0.6f);
    // In the middle it leans 3.7 m ahead at up = 0.5, and 4.6 m back at up = 1.
    const float leans = 5 * std::sin(up * 2.4f) - 8 * up * up * up;
    return {across * HalfWide, high * std::sin(up * 1.75f), leans * high / High - 7 * across * across};
}

std::shared_ptr<Mesh> HalfWave(float side) {
    constexpr int Columns = 24, Rows = 12;
    MeshData wave;
    for (int row = 0; row <= Rows; ++row)
        for (int column = 0; column <= Columns; ++column) {
            const float across = side * float(column) / Columns, up = float(row) / Rows;
            wave.Positions.push_back(OnWave(across, up));
            wave.Uvs.push_back({across * HalfWide, up});
            if (!row || !column) continue;
            // A row has 25 points, so at row 1, column 1 the corner is 26 and the one below it 1:
            // the triangles are 0, 25, 26 and 0, 26, 1.
            const auto corner = uint32_t(row * (Columns + 1) + column), below = corner - Columns - 1;
            wave.AddTriangle(below - 1, corner - 1, corner);
            wave.AddTriangle(below - 1, corner, below);
        }
    wave.RecalculateNormals();
    return Mesh::Create(std::move(wave), "standing wave");
}

/// Drops that hang in the air above it.
const Emitter Hanging{.Name = "drops",
                      .Of = Emitter::Stuff::Lumps,
                      .Count = 60,
                      .Over = 0.3f,
                      .Delay = WaveCloses,
                      .Radius = 6,
                      .Speed = {0, 0.02f},
                      .Life = {3.9f, 4.1f},
                      .Size = {0.1f, 0.34f},
                      .Growth = Curve{{0, 0}, {0.06f, 1}, {0.97f, 1}, {1, 0}},
                      .From = Color::Hex(0xDBFAFC),
                      .To = Color::Hex(0xDBFAFC)};

class ClosingWave : public Component {
public:
    Ref<MeshRenderer> Halves[2];

private:
    // The side on which he starts. From 0 the first product in MeetHero could not be negative, and
    // a crossing in the first frame would be missed.
    void OnStarted() override { _behind = Hero().z; }

    void OnLateFrame() override {
        _age += Time::Delta();
        // It is up after 1 s, shuts between 1.4 and 1.75 s, stands until 5.4 s and is gone at 5.9
        // s.
        const float up = SmoothStep(0, 1, _age / Rises), shut = SmoothStep(0, 1, (_age - WaveCloses) / Shuts);
        const float falls = Clamp01((_age - WaveCloses - Stands) / Falls);
        for (const float side : {-1.f, 1.f}) {
            // Index 0 is the half towards -x, as RaiseWave fills them. At first each stands 7 m
            // out, which leaves a gap of 14 m.
            SceneObject& half = *Halves[side > 0]->Object();
            half.SetLocalPosition({side * Gap * (1 - shut), 0, 0});
            // The square lets it sink slowly at first: halfway through the fall three quarters
            // still stand. The floor keeps the scale from 0, which has no inverse.
            half.SetLocalScale({1, std::max(up * (1 - falls * falls), 0.01f), 1});
        }
        _look.Set("Open", 1 - shut);
        MeetHero();
        for (const Ref<MeshRenderer>& half : Halves) half->SetBlock(_look);
        if (falls > 0 && !_breaks) Break();
        if (falls >= 1) Destroy(Object());
    }

    Vec3 Hero() const { return Object()->Pose().ToLocal(game::VyrnController::Instance()->Object()->Position()); }

    void MeetHero() {
        const Vec3 here = Hero();
        // Guesses from his height how far up the wave he is: at 6.5 m in the middle up is 0.35,
        // where the water is 7.5 m high.
        const Vec3 there = OnWave(std::clamp(here.x / HalfWide, -1.f, 1.f), Clamp01(here.y / High) * 0.7f);
        const float behind = here.z - there.z;
        // His side has changed since the last frame: from -3 to 2 the product is -6. Beyond 34.2 m
        // aside or 11.7 m up he goes past it or over it.
        const bool passes = behind * _behind < 0 && std::abs(here.x) < HalfWide * 0.9f && here.y < High * 0.9f;
        // Kept before the return, else who went around the edge would count as passing once he is
        // back within it.
        _behind = behind;
        if (!passes || _breaks) return;
        const Vec3 place = Object()->Pose().ToWorld({here.x, here.y, there.z});
        _look.Set("Hole", Vec4(place, 2.6f));
        Destroy(Instantiate(Effect("big splash"), {place, NoRotation}), 4);
        game::CameraFeel::ShockWave(place, 4, true);
        game::CameraFeel::FOVModifier(16, 0.4f, "wave");
        game::CameraFeel::CameraShake("hero", "knee", 0);
    }

    void Break() {
        _breaks = true;
        for (const float across : {-0.6f, -0.2f, 0.2f, 0.6f})
            Destroy(Instantiate(Effect("big splash"), {Object()->Pose().ToWorld(OnWave(across, 0)), NoRotation}), 4);
    }

    PropertyBlock _look;
    float _age = 0;     // seconds
    float _behind = 0;  // metres that the hero has still to go, negative before he is through
    bool _breaks = false;
};

}  // namespace

void RaiseWave(const Pose& where) {
    static const std::shared_ptr<Mesh> halves[] = {HalfWave(-1), HalfWave(1)};
    static const auto water = Material::Create("ClosingWave");
    const Ref<SceneObject> object = NewObject("standing wave");
    object->SetPose(where);
    const auto wave = object->Add<ClosingWave>();
    for (const int i : {0, 1}) {
        wave->Halves[i] = NewObject("half", object)->Add<MeshRenderer>();
        wave->Halves[i]->Mesh = halves[i];
        wave->Halves[i]->Materials = {water};
        wave->Halves[i]->CastShadows = Shadows::Off;
    }
    // They hang on the object and not on a half, whose scale would squash them. Their delay ends
    // as the wave begins to shut.
    for (const float across : {-0.45f, 0.f, 0.45f}) {
        const Ref<SceneObject> drops = NewObject("drops", object);
        drops->SetLocalPosition(OnWave(across, 1) + Up * 2.f);
        Add(Hanging, drops);
    }
}

}  // namespace content
