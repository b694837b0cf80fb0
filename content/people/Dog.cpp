/*
 * Builds a dog from generated meshes and moves it by arithmetic alone, without a clip. AddDog
 * hangs the parts together, hands them to the component and sets the animal down beside its owner.
 * From then on each late frame chases a spot in the owner's space, derives the gait from the speed
 * reached and lastly stretches the leash from hand to neck. The component uses its references
 * without a test, so they must all be set before its first late frame.
 */
#include "content/people/Dog.h"

#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "engine/animation/Animator.h"
#include "engine/core/Time.h"

#include <cmath>

namespace content {
namespace {

using engine::NewObject;
using namespace modelling;

constexpr float Hip = 0.36f, Knees = 0.16f;  // metres above the ground

class Dog : public engine::Component {
public:
    Ref<SceneObject> Owner, Hand, Leash, Neck, Head, Tail;
    std::array<Ref<SceneObject>, 4> Legs;  // left and right in front, then behind
    engine::RandomSource Chance{1};

private:
    void OnLateFrame() override {
        // The cap keeps a long frame from throwing the dog forward; it also holds the turning
        // share, 6 * dt, at 0.3 or less.
        const float dt = std::min(engine::Time::Delta(), 0.05f), now = float(engine::Time::Now());
        if (dt <= 0) return;
        if (now > _until) {
            // Two sniffs never follow each other: after one the dog goes on for 2 to 7 s, and only
            // then has an even chance of the next.
            _sniffs = !_sniffs && Chance.Chance(0.5f);
            _until = now + (_sniffs ? Chance.Range(0.8f, 2.2f) : Chance.Range(2.f, 7.f));
            // A new place in the owner's space, on the side of negative x, from slightly behind to
            // 1.2 m ahead. It moves and turns with the owner until the next choice.
            _beside = {Chance.Range(-0.95f, -0.6f), 0, Chance.Range(-0.2f, 1.2f)};
        }
        const Vec3 at = Object()->Position(), target = Owner->ToWorld(_beside);
        Vec3 way = target - at;
        way.y = 0;
        const float far = glm::length(way), pulled = engine::Distance(at, Owner->Position());
        // A sniffing dog stands until the owner is 1.7 m away, then it follows even with its nose
        // down. Otherwise speed grows with the distance to its spot: 0.75 m off gives 1.2 m/s, and
        // within 0.25 m it rests.
        const float wanted = _sniffs && pulled < 1.7f ? 0 : std::clamp((far - 0.25f) * 2.4f, 0.f, 3.2f);
        // Gains at most 5 m/s each second and loses at most 7, so it brakes harder than it starts.
        _speed += std::clamp(wanted - _speed, -7 * dt, 5 * dt);
        // Close to its spot the direction there is too short to be steady, so the dog takes the
        // owner's heading instead.
        const engine::Quat turned = far > 0.3f ? engine::LookRotation(way) : Owner->Rotation();
        if (_speed > 0.1f || far > 0.5f) Object()->SetRotation(engine::Slerp(Object()->Rotation(), turned, 6 * dt));
        const float trot = std::min(_speed / 1.3f, 1.f);
        // Counts strides, which lengthen with speed: at 1.3 m/s one is 0.656 m, which makes about
        // two each second. A standing dog keeps its phase, so its legs start again without a jump.
        _phase += _speed * dt / (0.5f + 0.12f * _speed);
        const auto wave = [&](float phase) { return std::sin((_phase + phase) * 2 * engine::Pi); };
        const Vec3 place = at + Object()->Forward() * (_speed * dt);
        // The height is set outright, not added to, so the bounce can't build up; the ground is
        // taken to be y = 0. The absolute value gives two hops for each stride.
        Object()->SetPosition({place.x, 0.018f * trot * std::abs(wave(0.1f)), place.z});
        constexpr float Beats[] = {0, 0.5f, 0.5f, 0};  // legs that stand across from each other go together
        for (size_t i = 0; i < 4; i++) Legs[i]->SetLocalEulerAngles({30 * trot * wave(Beats[i]), 0, 0});
        _nose += ((_sniffs ? 62.f : 0.f) - _nose) * std::min(1.f, 6 * dt);
        Head->SetLocalEulerAngles(
            {_nose + 4 * wave(0.2f) * trot, _sniffs ? 12 * std::sin(now * 5) : 14 * std::sin(now * 0.9f), 0});
        Tail->SetLocalEulerAngles({-25, 26 * std::sin(now * (_sniffs ? 9.f : 15.f)), 0});

        const Vec3 hand = Hand->ToWorld({0, -0.08f, 0}), neck = Neck->Position();
        Leash->SetPose({hand, engine::LookRotation(neck - hand)});
        // The leash mesh is 1 m long along z, so its z scale is the length in metres. Both ends
        // are exact, whatever the distance.
        Leash->SetLocalScale({1, 1, engine::Distance(hand, neck)});
    }

    float _until = 0, _speed = 0, _phase = 0, _nose = 0;
    bool _sniffs = false;
    Vec3 _beside{-0.7f, 0, 0.5f};
};

std::shared_ptr<engine::Mesh> MeshOf(const Solid& solid) {
    Model model;
    model += solid;
    return engine::Mesh::Create(model.Mesh(), "dog");
}

struct Forms {
    std::shared_ptr<engine::Mesh> Body, Head, Tail, Leg, Leash;
    Forms() {
        const Ink coat(0xFFFFFF, modelling::Finish::Paint), dark(0x2A211C), pale(0xF0E6D6);
        Body = MeshOf(Spindle({{-0.34f, 0.03f, 0.04f, 0.40f},
                               {-0.28f, 0.10f, 0.11f, 0.39f},
                               {-0.05f, 0.10f, 0.11f, 0.39f},
                               {0.16f, 0.12f, 0.15f, 0.38f},
                               {0.27f, 0.08f, 0.10f, 0.43f},
                               {0.33f, 0.05f, 0.06f, 0.47f}},
                              8, coat) +
                      Hoop({0, 0.47f, 0.30f}, {0, 0.5f, 1}, 0.075f, 0.014f, 8, Ink(0xD83A3A)));
        Solid head = Spindle({{-0.06f, 0.04f, 0.05f, 0.05f},
                              {0.0f, 0.075f, 0.075f, 0.06f},
                              {0.08f, 0.06f, 0.06f, 0.05f},
                              {0.12f, 0.036f, 0.036f, 0.03f},
                              {0.20f, 0.028f, 0.03f, 0.025f}},
                             8, coat);
        for (const float x : {-1.f, 1.f})
            head += Box({0.02f, 0.09f, 0.05f}, dark).At(x * 0.072f, 0.01f, 0.0f) +
                    Box({0.012f, 0.016f, 0.012f}, dark).At(x * 0.045f, 0.075f, 0.085f);
        Head = MeshOf(head + Box({0.03f, 0.022f, 0.02f}, dark).At(0, 0.03f, 0.2f));
        Tail = MeshOf(Tube({{0, 0, 0}, {0, 0.06f, -0.1f}, {0, 0.17f, -0.17f}}, {0.022f, 0.018f, 0.008f}, 5, coat));
        // Modelled downwards from the hip, so that turning the leg's object swings it there. It
        // hangs at height Hip, which puts the paw at the ground; whoever changes Hip moves both.
        Leg = MeshOf(
            Tube({{0, 0.02f, 0}, {0, -Hip + Knees, 0.015f}, {0, -Hip + 0.03f, 0}}, {0.042f, 0.025f, 0.02f}, 5, coat) +
            Box({0.05f, 0.035f, 0.075f}, pale).At(0, -Hip, 0.012f));
        Leash = MeshOf(Bar({0, 0, 0}, {0, 0, 1}, 0.005f, Ink(0xC03030), 3));
    }
};

}  // namespace

void AddDog(const Townsman& owner, engine::RandomSource& random) {
    // Meshes and material are made at the first call and shared by all dogs. The coat differs
    // through the property block below.
    static const Forms forms;
    static const auto material = engine::Material::Create("Model");
    constexpr uint32_t Coats[] = {0xB98A58, 0x3B332E, 0xE8DCC6, 0x8A5A34};
    engine::PropertyBlock look;
    look.Set("Paint", Color::Hex(Coats[random.Range(0, 4)]));
    const auto add =
        [&](const char* name, const std::shared_ptr<engine::Mesh>& mesh, Vec3 place, Ref<SceneObject> parent) {
        const Ref<SceneObject> object = NewObject(name, parent);
        object->SetLocalPosition(place);
        // The neck has no mesh: it is only a point that moves with the body, for the leash to end
        // at.
        if (!mesh) return object;
        const auto renderer = object->Add<engine::MeshRenderer>();
        renderer->Mesh = mesh;
        renderer->Materials = {material};
        renderer->SetBlock(look);
        return object;
    };
    const Ref<SceneObject> body = add("dog", forms.Body, {}, owner.Object->Parent());
    const auto dog = body->Add<Dog>();
    // A copy: what the dog draws later doesn't advance the caller's source.
    dog->Chance = random;
    dog->Owner = owner.Object;
    dog->Hand = owner.Animator->Bone(engine::HumanBone::LeftHand);
    dog->Neck = add("neck", nullptr, {0, 0.52f, 0.30f}, body);
    dog->Head = add("head", forms.Head, {0, 0.50f, 0.34f}, body);
    dog->Tail = add("tail", forms.Tail, {0, 0.43f, -0.33f}, body);
    // Hangs beside the body, not below it, since its pose comes from two figures.
    dog->Leash = add("leash", forms.Leash, {}, owner.Object->Parent());
    constexpr Vec3 Hips[] = {{-0.07f, Hip, 0.17f}, {0.07f, Hip, 0.17f}, {-0.065f, Hip, -0.24f}, {0.065f, Hip, -0.24f}};
    for (size_t i = 0; i < 4; i++) dog->Legs[i] = add("leg", forms.Leg, Hips[i], body);
    // Without this the dog would start at the origin of the owner's parent and have to run from
    // there.
    body->SetPosition(owner.Object->ToWorld({-0.8f, 0, 0.4f}));
}

}  // namespace content
