/*
 * Throws a bed or a cabinet that flies until it meets the hero or a wall, or has been in the air
 * for 7 seconds. ThrowFreight makes the object and gives it its velocity; from then on Freight
 * moves it in each frame and looks for a hit along the whole step, not just at its end. The hero
 * comes first: a hit on him bursts the thing and holds him up, and no wall is looked for.
 */
#include "content/chases/Freight.h"

#include "content/effects/Effects.h"
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"

#include <cmath>

namespace content {

using namespace engine;

namespace {

std::shared_ptr<Mesh> Bed() {
    using namespace modelling;
    Model bed;
    bed += Box({1.3f, 0.35f, 2.7f}, ink::White) + Box({1, 0.22f, 0.6f}, ink::Chalk).At(0, 0.26f, 1);
    bed += Box({1.32f, 0.2f, 1.3f}, ink::Teal).At(0, 0.12f, -0.6f);
    for (const float end : {-1.4f, 1.4f}) bed += Box({1.4f, 1.1f, 0.09f}, ink::Steel).At(0, 0.05f, end);
    for (const float side : {-0.6f, 0.6f})
        for (const float end : {-1.3f, 1.3f}) bed += Box({0.12f, 0.6f, 0.3f}, ink::Dark).At(side, -0.6f, end);
    return Mesh::Create(bed.Mesh(), "bed");
}

std::shared_ptr<Mesh> Cabinet() {
    using namespace modelling;
    Model cabinet;
    cabinet += Box({1.1f, 2.5f, 1.2f}, ink::Teal);
    for (int i = 0; i < 4; ++i) {
        // The back of a drawer stays at 0.45 whatever `out` is: shut it reaches to 0.71, open to
        // 1.75.
        const float up = -0.93f + 0.62f * float(i), out = i == 2 ? 0.55f : 0.03f;  // one stands open
        cabinet += Box({1, 0.54f, 0.2f + 2 * out}, ink::White).At(0, up, 0.55f + out);
        cabinet += Box({0.4f, 0.07f, 0.08f}, ink::Dark).At(0, up, 0.68f + 2 * out);
    }
    return Mesh::Create(cabinet.Mesh(), "cabinet");
}

/// Flies until it meets something.
class Freight : public Component {
public:
    Vec3 Velocity{0};

private:
    void OnFrame() override {
        constexpr float Air = 0.85f, Weight = 0.32f;  // a second; of what it should weigh: one must see it come
        const float seconds = Time::Delta();
        const Vec3 was = Object()->Position();
        // The exponential takes the same share at any frame rate: after a second about 43% of the
        // speed is left, apart from what gravity adds.
        Velocity = Velocity * std::exp(-Air * seconds) + Physics::Gravity * (Weight * seconds);
        Object()->SetPosition(was + Velocity * seconds);
        Object()->SetRotation(Object()->Rotation() * FromEuler(150 * seconds, 70 * seconds, 0));
        // HoldUp comes after the object is given up, which works because it touches the hero
        // alone.
        if (MeetsHero(was)) return Burst(), HoldUp();
        constexpr LayerMask Walls = 1u << game::Layers::Ground | 1u << game::Layers::Building;
        // The ray covers the step just made, from where it was, so a thin wall between two frames
        // is still met.
        if (Physics::CastRay(was, Velocity, glm::length(Velocity) * seconds, Walls, Triggers::Ignored)) Burst();
    }

    /// He may have flown through where it is between two frames.
    bool MeetsHero(Vec3 was) {
        constexpr float Touches = 2.1f;  // metres
        const game::VyrnController& hero = *game::VyrnController::Instance();
        const Vec3 now = hero.Object()->Position(), way = now - Object()->Position(), from = _hero - was;
        const Vec3 along = way - from;
        // Seen from the thing, he goes straight from `from` to `way`, and share is where he comes
        // nearest. From 3 m before it to 3 m behind it share is 0.5 and the distance 0: a hit,
        // though both ends are beyond 2.1 m.
        const float share = Clamp01(-glm::dot(from, along) / std::max(SquaredLength(along), 1e-4f));
        // A zero _hero means that there is no last place yet, so the first frame doesn't count.
        const bool meets = _hero != Vec3(0) && glm::length(from + along * share) < Touches;
        _hero = now;
        return meets;
    }

    void HoldUp() const {
        constexpr float Push = 26;  // m/s
        game::VyrnController& hero = *game::VyrnController::Instance();
        hero.SmallHitReaction(0, "thrown at", false);
        hero.AddForce(hero.Object()->Forward() * -Push);
    }

    void Burst() {
        for (const char* effect : {"paper", "splinters"})
            Destroy(Instantiate(Effect(effect), {Object()->Position(), NoRotation}), 4);
        game::AudioPlayer::PlayAudio("impact", "metal-hard", -1, Object()->Position(), 1, 1, 12, 200);
        Destroy(Object());
    }

    Vec3 _hero{0};  // where he was
};

}  // namespace

void ThrowFreight(const Pose& from, Vec3 velocity) {
    static const std::shared_ptr<Mesh> things[] = {Bed(), Cabinet()};
    static const auto material = Material::Create("Model", "freight");
    // Counts on from throw to throw, so bed and cabinet take turns.
    static size_t next = 0;
    constexpr double Lasts = 7;  // seconds
    const Ref<SceneObject> thing = NewObject("freight");
    thing->SetPose(from);
    thing->SetLocalScale(1.35f);
    const auto renderer = thing->Add<MeshRenderer>();
    renderer->Mesh = things[next++ % std::size(things)];
    renderer->Materials = {material};
    thing->Add<Freight>()->Velocity = velocity;
    Destroy(thing, Lasts);
}

}  // namespace content
