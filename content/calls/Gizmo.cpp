// To put things in place while the game runs, in any scene: `1 call gizmo` in a script, then F5 lays the tool away and
// takes it up again. A click takes a thing, U what it belongs to; 1 moves, 2 turns, 3 scales, 4 does all, L changes
// between the world's axes and the thing's own. With Ctrl or Alt it goes in steps. After each change the log has a line
// for the code that builds the scene.
#include "content/modelling/Solid.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/input/Script.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/EventSystem.h"
#include "game/foundation/control/InputManager.h"
#include "game/tools/gizmo/Tavro_Transform_Gizmo.h"

#include <cmath>
#include <limits>

namespace content {

using namespace engine;
using game::Tavro_Transform_Gizmo, game::TransformType;

namespace {

// ---- what one clicks at ----

constexpr float Endless = std::numeric_limits<float>::infinity();

float WayTo(const Ray& ray, std::span<const Vec3> places, const std::vector<uint32_t>& corners) {
    float nearest = Endless;
    for (size_t i = 0; i + 2 < corners.size() && !places.empty(); i += 3) {
        const float way = modelling::DistanceToTriangle(ray.Origin, ray.Direction, places[corners[i]],
                                                        places[corners[i + 1]], places[corners[i + 2]]);
        if (way > 0) nearest = std::min(nearest, way);
    }
    return nearest;
}

bool MayMeet(const Ray& ray, const Bounds& bounds) {
    const Vec3 way = bounds.Center - ray.Origin;
    return glm::length(way - Project(way, ray.Direction)) <= glm::length(bounds.Extents);
}

Ref<SceneObject> ThingBehind(const Camera& camera, Vec2 pointer) {
    const Ray ray = camera.ScreenRay(pointer);
    Ref<SceneObject> thing;
    float nearest = Endless;
    const auto offer = [&](SceneObject* object, float way) {
        if (way < nearest) thing = object;
        nearest = std::min(nearest, way);
    };
    for (const Ref<Renderer>& renderer : Scene::All<Renderer>()) {
        SceneObject* const object = renderer->Object();
        const bool isSeen = renderer->IsActiveAndEnabled() && camera.Layers >> object->Layer() & 1;
        if (!isSeen || renderer->IsEndless || !MayMeet(ray, renderer->WorldBounds())) continue;
        if (const auto* stiff = dynamic_cast<const MeshRenderer*>(renderer.Raw()); stiff && stiff->Mesh) {
            const Vec3 from = object->ToLocal(ray.Origin);
            const Ray local{from, object->ToLocal(ray.Origin + ray.Direction) - from};  // a metre stays a metre
            offer(object, WayTo(local, stiff->Mesh->Data().Positions, stiff->Mesh->Data().Corners));
        }
        if (const auto* body = dynamic_cast<const SkinnedMeshRenderer*>(renderer.Raw()); body && body->Mesh)
            offer(object->Parent() ? object->Parent() : object,  // bones carry it, not its own place
                  WayTo(ray, body->WorldPositions(), body->Mesh->Data().Corners));
    }
    return thing;
}

// ---- what the log says ----

std::string InCode(float value) {
    const float rounded = std::round(value * 1000) / 1000;
    const std::string text = Concat(rounded == 0 ? 0.f : rounded);
    return text.find('.') == std::string::npos ? text : text + "f";
}

/// The shorter way round: -20, not 340.
Vec3 Shortest(Vec3 degrees) { return {DeltaAngle(0, degrees.x), DeltaAngle(0, degrees.y), DeltaAngle(0, degrees.z)}; }

std::string InCode(Vec3 v) { return Concat(InCode(v.x), ", ", InCode(v.y), ", ", InCode(v.z)); }

std::string PathOf(const SceneObject& object) {
    return object.Parent() ? Concat(PathOf(*object.Parent()), "/", object.Name) : object.Name;
}

std::string PlaceInCode(const SceneObject& object) {
    std::string code = Concat("object->SetLocalPose({{", InCode(object.LocalPosition()), "}, FromEuler(",
                              InCode(Shortest(object.LocalEulerAngles())), ")});");
    if (!Approximately(object.LocalScale(), Vec3(1)))
        code += Concat(" object->SetLocalScale({", InCode(object.LocalScale()), "});");
    return code;
}

// ---- the hand that holds the gizmo ----

class GizmoHand : public Component {
public:
    void Toggle() { Use(!_gizmo->IsEnabled()); }

private:
    void OnCreated() override {
        _gizmo = Object()->Add<Tavro_Transform_Gizmo>();
        _gizmo->scaleSnap = 0.25f;
        _gizmo->onTransformGizmoEndValid.Add(this, &GizmoHand::Tell);
        if (const Ref<game::InputManager> input = game::InputManager::Existing()) input->PointFor(_gizmo);
        Use(true);
    }
    /// Meanwhile the hero stands still: a pointer on the screen would also move his stick.
    void Use(bool use) {
        _gizmo->SetEnabled(use);
        if (const Ref<game::InputManager> input = game::InputManager::Existing()) input->SetDisableInputs(use, this);
    }
    /// After the gizmo has seen whether the pointer is on a handle.
    void OnLateFrame() override {
        if (Input::WasPressed(Control::F5)) Toggle();
        if (!_gizmo->IsEnabled() || _gizmo->isTransforming()) return;
        ReadKeys();
        const auto touches = Input::Touches();
        const bool clicks = touches.size() == 1 && touches[0].Phase == TouchPhase::Began;
        if (clicks && !EventSystem::IsOverInterface(touches[0].Position))
            _gizmo->target = ThingBehind(*_gizmo->myCamera(), touches[0].Position);
    }
    void ReadKeys() {
        constexpr std::pair<Control, TransformType> Kinds[] = {{Control::Digit1, TransformType::Move},
                                                               {Control::Digit2, TransformType::Rotate},
                                                               {Control::Digit3, TransformType::Scale},
                                                               {Control::Digit4, TransformType::All}};
        for (const auto& [key, kind] : Kinds)
            if (Input::WasPressed(key)) _gizmo->ChangeTransformType(kind);
        if (Input::WasPressed(Control::L)) _gizmo->ToggleSpace();
        if (Input::WasPressed(Control::U) && _gizmo->target && _gizmo->target->Parent())
            _gizmo->target = _gizmo->target->Parent();
    }
    /// A turn by hand is made of small ones, none of which is as long as a step.
    void StraightenTurn() {
        const bool snaps = Input::IsHeld(Control::LeftControl) || Input::IsHeld(Control::LeftAlt);
        if (!snaps || _gizmo->transformingType() != TransformType::Rotate) return;
        const float step = _gizmo->rotationSnap;
        _gizmo->target->SetLocalEulerAngles(glm::round(_gizmo->target->LocalEulerAngles() / step) * step);
    }
    /// Counted, since the log writes no line twice, and a thing may come back to where it was.
    void Tell() {
        if (!_gizmo->target) return;  // it went while it was held
        StraightenTurn();
        const SceneObject& thing = *_gizmo->target;
        Log::Info(PlaceInCode(thing), "  // ", PathOf(thing), ", change ", ++_changes);
    }

    Ref<Tavro_Transform_Gizmo> _gizmo;
    int _changes = 0;
};

void CallGizmo() {
    const Ref<SceneObject> camera = Camera::Main()->Object();
    if (const Ref<GizmoHand> hand = camera->Get<GizmoHand>()) return hand->Toggle();
    camera->Add<GizmoHand>();
}

const struct Offer {
    Offer() { Script::Offer("gizmo", &CallGizmo); }
} Offered;

}  // namespace
}  // namespace content
