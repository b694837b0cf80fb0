/*
 * Shows the hero in menus, as a live figure that can be turned and as one still portrait per suit.
 * PutHeroStage builds a figure far from the city, a camera and a suit renderer, and joins them to
 * a picture on the screen and an area that takes drags. SuitPortraits seats one figure per suit
 * beside that place, waits some frames, renders each into its own target and destroys the figures.
 * Both use the same camera set-up, whose light changes the global environment just while that
 * camera renders.
 */
#include "content/interface/HeroStage.h"

#include "content/figures/Person.h"
#include "content/figures/clips/Standing.h"
#include "content/hero/Hero.h"
#include "content/interface/pause/PauseMenu.h"
#include "engine/core/Routine.h"
#include "engine/input/Input.h"
#include "engine/render/Drawing.h"
#include "engine/render/Environment.h"
#include "engine/render/Light.h"
#include "engine/render/Rendering.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Painter.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/hero/suits/SuitCustomRenderer.h"
#include "game/hero/suits/SuitEquip.h"

#include <bit>

namespace content {

using namespace engine;
using game::SuitCustomRenderer;

namespace {

constexpr Vec3 Place{-2600, 900, 0};  // above everything, where no shadow falls
constexpr float FromFront = 192;      // degrees: he looks a little past the player

// One graph, shared by the hero and the sitters. ViewOf asks for "Stand" by name, so the two have
// to agree; the cheer leads back into it.
std::shared_ptr<const StateGraph> Stands() {
    static const auto graph = std::make_shared<const StateGraph>(
        StateGraph{.Layers = {{.Name = "Base",
                               .States = {{"Stand", clips::Stand({}, 1)},
                                          {.Row = "Power", .Motion = clips::Cheer(0), .Then = {"Stand", 0.3f}}}}}});
    return graph;
}

/// At a camera: it sees clear air, and the same light at any hour.
class StageLight : public Component {
private:
    void OnCreated() override {
        _light = NewObject("stage light", Object())->Add<Light>();
        _light->Object()->SetLocalEulerAngles({38, 32, 0});
        _light->Intensity = 2.4f;
        _light->Shadows = Light::Edge::None;
        _light->SetEnabled(false);
    }
    void OnEnabled() override {
        Camera::OnBeforeRender.Add(this, &StageLight::Shine);
        Camera::OnAfterRender.Add(this, &StageLight::Rest);
    }
    void OnDisabled() override {
        Camera::OnBeforeRender.Remove(this, &StageLight::Shine);
        Camera::OnAfterRender.Remove(this, &StageLight::Rest);
    }
    void Shine(Camera& camera) {
        // The hooks are called for other cameras too, and those must leave the environment alone.
        if (camera.Object() != Object()) return;
        Environment& now = Environment::Current;
        // Same order as in the std::tie of Rest. Three of the four have the same type, so a swap
        // would compile and mix up the ambient colours.
        _outside = {now.Fog.On, now.AmbientSky, now.AmbientEquator, now.AmbientGround};
        now.Fog.On = false;
        now.AmbientSky = {0.42f, 0.50f, 0.66f};
        now.AmbientEquator = {0.30f, 0.33f, 0.44f};
        now.AmbientGround = {0.22f, 0.18f, 0.24f};
        _light->SetEnabled(true);
    }
    // Undoes Shine after the same camera's render, so what is drawn next has the city's fog and
    // ambient light again.
    void Rest(Camera& camera) {
        if (camera.Object() != Object()) return;
        Environment& now = Environment::Current;
        std::tie(now.Fog.On, now.AmbientSky, now.AmbientEquator, now.AmbientGround) = _outside;
        _light->SetEnabled(false);
    }

    Ref<Light> _light;
    std::tuple<bool, Color, Color, Color> _outside;
};

Ref<Camera> AddStageCamera(const Ref<SceneObject>& object, LayerMask layers) {
    const auto camera = object->Add<Camera>();
    camera->Far = 40;
    camera->Layers = layers;
    camera->Clear = Camera::Ground::Color;
    camera->Background = Transparent;
    camera->SetEnabled(false);
    // On the camera's own object, because StageLight knows its camera by comparing objects.
    object->Add<StageLight>();
    return camera;
}

/// Fingers turn him by themselves.
class TurnedByMouse : public Component, public DragHandler {
public:
    Ref<SuitCustomRenderer> Stage;

private:
    void OnDrag(const PointerEvent& event) override {
        constexpr Vec2 Reach{8, 2.5f};
        // A move of 10 by 10 arrives as 80 by 25: sideways counts over three times as much as up
        // and down.
        if (!Input::ByTouch()) Stage->Drag(event.Delta * Reach);
    }
};

/// `height` metres above his soles is the middle of what is seen.
SuitCustomRenderer::Senario ViewOf(float height, float half) {
    constexpr float Middle = 0.484f;  // of the picture: beside the longer texts
    return {._animationName = "Stand",
            ._orthoSize = half,
            ._yawPitch = {0, FromFront},
            ._offset = {Middle, height, -6},
            ._windMain = 5,
            ._windTurbulence = 0.5f,
            ._windDirectionAngleY = 60};
}
SuitCustomRenderer::Senario Whole() { return ViewOf(1.05f, 1.13f); }
SuitCustomRenderer::Senario FromNear() { return ViewOf(1.33f, 0.76f); }

/// Beside the skills a narrow window has no room for him from near.
class KeepsHisDistance : public Component {
public:
    Ref<SuitCustomRenderer> Stage;

private:
    void OnFrame() override {
        // std::exchange stores the new state and gives the old one, so the rest runs just when it
        // changes. The field starts false: a window narrow from the beginning is dealt with in the
        // first frame.
        if (std::exchange(_isNarrow, IsNarrow()) == IsNarrow()) return;
        Stage->_senarios[SuitCustomRenderer::Skills] = _isNarrow ? Whole() : FromNear();
        if (Stage->currentSenario == SuitCustomRenderer::Skills) Stage->SwitchView(SuitCustomRenderer::Skills);
    }
    bool _isNarrow = false;
};

}  // namespace

Ref<SuitCustomRenderer> PutHeroStage(const Panel& screen, const Panel& place) {
    const Ref<SceneObject> hero = NewObject("hero on show");
    hero->SetPosition(Place);
    const Person person = Embody(NewObject("body", hero), HeroLook());
    person.Animator->UnscaledTime = true;
    if (person.Cape) person.Cape->Object()->SetActive(false);  // each suit brings its own
    const auto suits = hero->Add<game::SuitEquip>();
    suits->EquipSavedSuitOnStart = false;
    suits->PartsRoot = person.Object;
    suits->DefaultBody = person.Body;

    const auto stage = NewObject("stage")->Add<SuitCustomRenderer>();
    stage->_suit = suits;
    stage->controller = Stands();
    stage->_pivot = hero;
    stage->_camera = AddStageCamera(stage->Object(), game::LayerDatabase::GetMask(stage->PreviewLayer));
    stage->_camera->Orthographic = true;
    stage->_resolutionScale = 1.5f;  // smooth edges
    stage->OverrideAmbient = false;  // StageLight has three colours
    stage->Viewport = screen.Group("Picture", {}).Add<RawImage>();
    stage->ImageMaterial = Painter::MaterialOf("Figure");

    stage->_senarios = {Whole(), FromNear(), ViewOf(1.36f, 0.78f)};
    stage->_senarios[SuitCustomRenderer::Suits]._spin = true;
    stage->_zoomSenario = ViewOf(0.835f, 1.41f);

    const Ref<Signal> area = place.Add<Signal>();
    area->StopsPointers = true;
    place.Add<TurnedByMouse>()->Stage = stage;
    place.Add<KeepsHisDistance>()->Stage = stage;
    stage->DragArea = place.Rect();
    return stage;
}

// ---- portraits ----

static Vec3 SeatOf(int suit) {
    constexpr float Apart = 6;
    // Suit 0 sits at x = -2560 and suit 2 at -2548. Six metres keep neighbours out of a picture,
    // which covers about one metre at the sitter's distance.
    return Place + Vec3(40 + Apart * float(suit), 0, 0);
}

void SuitPortraits::OnCreated() {
    constexpr int Layer = 29;  // nobody else's camera sees who sits
    // Made at once, in the order of Suits(), since they can be on show before anything is rendered
    // into them.
    for (size_t i = 0; i < Suits().size(); ++i) _pictures.push_back(RenderTarget::Create(320, 320));
    _camera = AddStageCamera(NewObject("portrait camera"), 1u << Layer);
    _camera->FieldOfView = 22;
}

void SuitPortraits::OnEnabled() { StartRoutine(TakeAll()); }

void SuitPortraits::Dismiss() {
    for (const Ref<SceneObject>& sitter : std::exchange(_sitters, {})) Destroy(sitter);
}

void SuitPortraits::Seat(int suit) {
    const Person person = Embody(NewObject("sitter"), HeroLook(Suits()[size_t(suit)]));
    _sitters.push_back(person.Object);
    person.Object->SetPosition(SeatOf(suit));
    person.Animator->Graph = Stands();
    person.Animator->UnscaledTime = true;
    if (person.Cape) person.Cape->UnscaledTime = true;
    // The mask has a single bit, 1 << 29, so counting its trailing zeros gives layer 29 back. On
    // another layer the camera wouldn't see the figure.
    for (const Ref<Renderer>& shown : person.Object->InChildren<Renderer>(true))
        shown->Object()->SetLayer(std::countr_zero(_camera->Layers));
}

Routine SuitPortraits::TakeAll() {
    if (_areTaken) co_return;
    if (Rendering::IsStarted())
        for (const auto& picture : _pictures) {  // they are shown already, and nobody knows what is in new memory
            Drawing::SetTarget(picture);
            Drawing::Clear(Transparent);
        }
    for (int suit = 0; suit < int(_pictures.size()); ++suit) {
        // One figure per frame. With five suits the pictures are taken after nine frames, when the
        // first has stood for eight and the last for four.
        co_await NextFrame();
        Seat(suit);
    }
    for (int frame = 0; frame < 4; ++frame) co_await NextFrame();  // the last cape hangs down meanwhile
    const Quat facing = FromEuler(0, FromFront, 0);
    for (int suit = 0; suit < int(_pictures.size()); ++suit) {
        // The camera stands 2.5 metres from the sitter and 1.55 metres up, about 0.5 aside and 2.4
        // in front, and looks along `facing` back at him.
        _camera->Object()->SetPose({SeatOf(suit) + Vec3(0, 1.55f, 0) + facing * Vec3(0, 0, -2.5f), facing});
        _camera->Render(_pictures[size_t(suit)]);
    }
    // Set after the last picture, so a run that ends early is begun again at the next OnEnabled.
    _areTaken = true;
    Dismiss();
}

}  // namespace content
