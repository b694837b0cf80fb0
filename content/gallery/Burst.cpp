// Something that burns flies into a wall: flash, dust, sparks, broken pieces, and a black rim around the hole.
#include "content/city/CityScene.h"
#include "content/effects/Effects.h"
#include "content/gallery/Gallery.h"
#include "content/modelling/Masonry.h"
#include "content/sky/Sky.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"
#include "engine/render/lines/Ribbon.h"
#include "engine/render/particles/ParticleSystem.h"
#include "engine/scene/Scene.h"
#include "game/foundation/assets/Holders.h"

#include <cmath>

namespace content {

using namespace engine;

namespace {

constexpr Vec3 Middle{-301, 4.2f, -528};  // of the wall; the street runs along z
constexpr Vec2 Half{7, 4.2f};             // metres
constexpr float Thickness = 0.55f;
// A multiple of 8, so that some of the rays go exactly through the corners of the wall; with 24
// these are 3, 9, 15 and 21. Otherwise the outline would cut the corners off.
constexpr int Corners = 24;
const Facing Plaster{.Color = Color::Hex(0xEBCDA0)}, Brick{.Color = Color::Hex(0xB87056)};

/// A wall with a ragged hole, and the piece that is missing. Its front looks along -z.
struct Wall {
    // Both are built from the same hole, so the piece fits it without a gap.
    Masonry Rest, Piece;

    Wall() {
        // A fixed seed: the hole has the same shape in every run.
        RandomSource random(11);
        std::array<Vec3, Corners> hole, outline;
        for (int i = 0; i < Corners; ++i) {
            const float angle = float(i) * 2 * Pi / Corners;
            const Vec2 way(std::sin(angle), std::cos(angle));
            hole[size_t(i)] = Vec3(way * random.Range(2.2f, 3.1f), 0);
            // Dividing by the larger part puts the point on the edge of a square, and Half
            // stretches that to the wall. For i = 3, at 45 degrees, this gives (1, 1) and then the
            // corner (7, 4.2).
            outline[size_t(i)] = Vec3(way / std::max(std::abs(way.x), std::abs(way.y)) * Half, 0);
        }
        const Vec3 half(0, 0, Thickness / 2);
        for (size_t i = 0; i < Corners; ++i) {
            const size_t next = (i + 1) % Corners;
            const Vec3 a = hole[i], b = hole[next], c = outline[next], d = outline[i];
            for (const Vec3& side : {half, -half}) {
                Rest.Triangle(a + side, b + side, c + side, c, Plaster);
                Rest.Triangle(a + side, c + side, d + side, c, Plaster);
                // A fan around the middle, for the front and the back; the piece gets no rim.
                Piece.Triangle(side, a + side, b + side, Vec3(0), Plaster);
            }
            // The last point tells on which side the material lies. For the rim of the hole it is
            // further out than the rim, for the outer edge it is the middle, so the two strips
            // face opposite ways.
            for (const auto& [from, to, inside] : {std::tuple(a, b, a * 3.f), std::tuple(d, c, Vec3(0))}) {
                Rest.Triangle(from - half, from + half, to + half, inside, Brick);
                Rest.Triangle(from - half, to + half, to - half, inside, Brick);
            }
        }
    }
};

// Wall and piece get the same position, which is what puts the piece into the hole.
Ref<SceneObject> Stand(const Masonry& form, const char* name) {
    const Ref<SceneObject> object = NewObject(name);
    object->SetPosition(Middle);
    const Ref<MeshRenderer> renderer = object->Add<MeshRenderer>();
    renderer->Mesh = Mesh::Create(form.Mesh, name);
    renderer->Materials = {Material::Create("Thing")};
    return object;
}

class BurstShow : public Component {
public:
    Ref<SceneObject> Piece;

private:
    void OnStarted() override { StartRoutine(Show()); }

    // Repeats without end: the wall is whole for 0.3 s, the torch flies for about 0.55 s, and the
    // burst stays for 4 s.
    Routine Show() {
        for (;;) {
            Piece->SetActive(true);
            co_await Seconds(0.3);
            co_await Throw();
            Piece->SetActive(false);
            // Half a thickness before the middle, at z = -528.275, and turned round to look along
            // -z, out of the wall.
            const Pose front{Middle - Forward * (Thickness / 2), AngleAxis(180, Up)};
            const Ref<SceneObject> burst = Instantiate(Template("wall burst"), front),
                                   scorch = Instantiate(Template("scorch"), front);
            scorch->SetLocalScale(6.5f);
            co_await Seconds(4);
            // Both go before the next round, or the scorch would still be there when the wall is
            // whole again.
            Destroy(burst);
            Destroy(scorch);
        }
    }

    Routine Throw() {
        constexpr float FlightTime = 0.55f;
        const Vec3 from = Middle + Vec3(11, 8, -6);
        const Ref<SceneObject> torch = Instantiate(Template("fire"), Pose{from, NoRotation});
        const Ref<Trail> trail = torch->Add<Trail>();
        trail->Material = Material::Create("Beam");
        trail->Lifetime = 0.45f;
        trail->StartWidth = 0.9f;
        trail->EndWidth = 0.1f;
        trail->Colors = Gradient({{0, Color::Hex(0xFFB050)}, {1, Color::Hex(0xFF3010).WithAlpha(0)}});
        for (float t = 0; t < 1; t += Time::Delta() / FlightTime) {
            // A straight way with an arch on top that is 0 at both ends and highest halfway, 5 ×
            // 0.5 × 0.5 = 1.25 m.
            torch->SetPosition(Lerp(from, Middle, t) + Up * (5 * t * (1 - t)));
            co_await NextFrame();
        }
        // The loop ends without showing t = 1, so the last step is made here.
        torch->SetPosition(Middle);
        torch->Get<ParticleSystem>()->Stop();
        // Waits longer than the 0.45 s that the trail lives, so it can fade out instead of
        // vanishing with the torch.
        Destroy(torch, 0.6f);
    }

    static Ref<SceneObject> Template(std::string_view name) {
        return game::PrefabSelector("effects", std::string(name)).Asset();
    }
};

Routine Build() {
    const Ref<Camera> camera = NewObject("camera")->Add<Camera>();
    camera->IsMain = true;
    camera->FieldOfView = 55;
    camera->Object()->SetPose({Middle + Vec3(-5, -1.6f, -21), FromEuler(-3, 14, 0)});
    camera->Object()->Add<Bloom>();
    camera->Object()->Add<AntiAliasing>();
    AddSky(15);
    co_await AddCity();
    const Wall wall;
    Stand(wall.Rest, "wall");
    NewObject("show")->Add<BurstShow>()->Piece = Stand(wall.Piece, "piece");
    co_return;
}

const GalleryScene Added{"Burst", Build};

}  // namespace
}  // namespace content
