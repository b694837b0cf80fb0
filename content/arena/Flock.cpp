// Bats by the dozen that only fly, and the ring in their middle through which one enters the arena.
#include "content/Offered.h"
#include "content/arena/Arena.h"
#include "content/effects/LightRing.h"
#include "content/foes/BakedClip.h"
#include "content/foes/swarms/BatClips.h"
#include "content/incidents/Incidents.h"
#include "content/interface/hud/Markers.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/InstancedBatch.h"
#include "engine/render/Light.h"
#include "game/session/PhysicsTriggerEvent.h"

#include <array>
#include <cmath>

namespace content {

using namespace engine;

// Wing frame of the baked clip, handed to the material anew for each draw.
static const PropertyId FrameIndex = "Frame";

// Deals the bats out by index into eight groups, each of which shares one wing frame and goes out
// as one instanced draw. The list must not be empty, since the first place is read unasked.
void DrawBats(std::span<const Mat4> places, float time) {
    constexpr int Moments = 8;                   // of their wings; each costs a draw
    constexpr float SeenFrom = 3000, Wings = 2;  // metres
    static const game::VATClip clip = foes::BatFlies();
    static const std::shared_ptr<Material> material = foes::BakedMaterial(*clip.Asset, SeenFrom);
    // Kept between calls so that the lists needn't grow anew each frame. They must be empty again
    // when the function ends.
    static std::array<std::vector<Mat4>, Moments> together;
    // Starts at the first bat instead of the world's origin, which would otherwise be counted in
    // and stretch the bounds.
    Bounds around{Vec3(places.front()[3]), Vec3(0)};
    for (size_t i = 0; i < places.size(); ++i) {
        together[i % Moments].push_back(places[i]);
        // The length of the first column is the bat's scale, so one of size 1.4 widens the bounds
        // by 2.8 m around its place.
        around.Include({Vec3(places[i][3]), Vec3(glm::length(places[i][0]) * Wings)});
    }
    PropertyBlock block;
    for (int i = 0; i < Moments; ++i) {
        std::vector<Mat4>& bats = together[size_t(i)];
        if (bats.empty()) continue;
        // Counted in whole wing beats; each group runs an eighth of a beat ahead of the one
        // before.
        const float beat = time / clip.Duration() + float(i) / Moments;
        // Only the fraction of the beat picks the frame: with 21 frames, a beat of 3.5 gives 0.5 *
        // 20, frame 10.
        block.Set(FrameIndex, std::floor((beat - std::floor(beat)) * float(clip.FrameCount() - 1)));
        DrawInstances(bats, {.Mesh = clip.Asset->mesh, .Material = material, .Block = &block, .Around = around});
        // Without this the next call would draw the old places along with the new ones.
        bats.clear();
    }
}

namespace {

/// They circle in a funnel: wide and slow above, narrow and fast below.
class Flock : public Component {
    static constexpr int Count = 48;

    // Places come from the time and the bat's number alone, so frames skipped while the camera is
    // far leave nothing to catch up on.
    void OnLateFrame() override {
        constexpr float Far = 1600;  // metres
        const Vec3 middle = Object()->Position();
        const Ref<Camera> camera = Camera::Main();
        // No camera counts as too far, and nothing is drawn.
        const float away = camera ? Distance(camera->Object()->Position(), middle) : Far;
        if (away >= Far) return;
        // Up to 350 m they keep the size 1.4; beyond that they grow with the distance, to 4 at
        // 1000 m.
        const float size = std::max(1.4f, away * 0.004f);  // one shall see them from the streets, each for itself
        const float time = float(Time::Now());
        for (int i = 0; i < Count; ++i) {
            const float share = float(i) / Count, radius = Lerp(12, 48, share) + 2 * std::sin(time * 0.7f + float(i));
            const float speed = Lerp(16, 12, share);  // m/s
            const float angle = time * speed / radius + float(i) * 2.4f;
            // A quarter turn on from the way out, towards growing angles: at angle 0 the bat is
            // out along x and flies along z.
            const Vec3 out{std::cos(angle), 0, std::sin(angle)}, ahead{-out.z, 0, out.x};
            const float height = Lerp(-16, 34, share) + 3 * std::sin(time * 0.9f + float(i) * 1.7f);
            // The tilt is applied first, so it goes about the bat's own line of flight; the other
            // way round, all would tilt about one axis of the world.
            const Quat turn = LookRotation(ahead) * FromEuler(0, 0, 24);
            _places[size_t(i)] = ToMatrix({middle + out * radius + Up * height, turn}, Vec3(size));
        }
        DrawBats(_places, time);
    }
    std::array<Mat4, Count> _places;
};

/// It looks at whoever comes.
class Turns : public Component {
    void OnLateFrame() override {
        const Ref<Camera> camera = Camera::Main();
        if (camera) Object()->SetRotation(LookRotation(Object()->Position() - camera->Object()->Position()));
    }
};

}  // namespace

// The flock sits on the entrance itself and circles about its position. The rings get an object of
// their own, so that turning them to the camera leaves the entrance as it stands.
Ref<SceneObject> PutArenaEntrance(const Ref<SceneObject>& parent) {
    constexpr float Radius = 8;
    const Ref<SceneObject> entrance = NewObject("Entrance", parent);
    const auto zone = entrance->Add<SphereCollider>();
    zone->SetTrigger(true);
    zone->SetRadius(Radius);
    entrance->Add<game::PhysicsTriggerEvent>();
    PutPlaceOnMap(entrance, "bat");
    entrance->Add<Flock>();

    const Ref<SceneObject> rings = NewObject("Rings", entrance);
    rings->Add<Turns>();
    // As wide as the trigger, so the ring shows how far the zone reaches.
    PutLightRing(rings, Radius, 1, Ember);
    PutLightRing(NewObject("Inner", rings), Radius - 1.2f, 0.3f, Glove);
    const auto light = NewObject("Light", entrance)->Add<Light>();
    light->Kind = Light::Shape::Point;
    light->Color = Ember;
    light->Range = 30;
    light->Intensity = 2;
    return entrance;
}

static std::vector<game::PrefabHolder::Container> MakeBar() {
    return {{"bar", {MakeIncidentBar({.Stages = {"bat"}})}}};
}
static const Category<game::PrefabHolder> Added{"arena", MakeBar};

}  // namespace content
