#include "content/interface/HeroStage.h"

#include "content/figures/clips/Standing.h"
#include "content/hero/Hero.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/platform/Display.h"
#include "engine/render/Environment.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Painter.h"
#include "game/hero/suits/SuitEquip.h"

namespace content {

using namespace engine;

namespace {

constexpr Vec3 Place{-2600, 900, 0};     // above everything, where no shadow falls
constexpr float Facing = 168;            // degrees: he looks a little past the player
constexpr float Width = 860, Finer = 2;  // canvas units; pixels drawn for each that shows
constexpr float TurnRate = 7;            // of the remaining way, a second

std::shared_ptr<const StateGraph> Stands() {
    static const auto graph = std::make_shared<const StateGraph>(
        StateGraph{.Layers = {{.Name = "Base",
                               .States = {{"Stand", clips::Stand({}, 1)},
                                          {.Row = "Power", .Motion = clips::Cheer(0), .Then = {"Stand", 0.3f}}}}}});
    return graph;
}

/// Only the stage's own camera sees these: others would, and it would see hills and clouds. Who sits for his portrait
/// is on the second one.
constexpr int Layer = 30, PortraitLayer = 29;

void SetLayer(SceneObject& object, int layer) {
    object.SetLayer(layer);
    for (SceneObject* child : object.Children()) SetLayer(*child, layer);
}

/// Mouse and fingers turn him, and bring him nearer.
class Turnable : public Component, public DragHandler {
public:
    Ref<HeroStage> Stage;

private:
    void OnDrag(const PointerEvent& event) override {
        constexpr float DegreesPerWindow = 500;
        constexpr float WaysPerWindow = 2;
        Stage->Turn(-event.Delta.x / float(Display::Size.x) * DegreesPerWindow);
        Stage->Approach(event.Delta.y / float(Display::Size.y) * WaysPerWindow);
    }
};

Environment Outside;

}  // namespace

Ref<HeroStage> HeroStage::Put(const Panel& panel) {
    const Ref<HeroStage> stage = NewObject("stage")->Add<HeroStage>();
    stage->Build();
    const Panel window = panel.Group("Hero", {C, 0, 0, Width, All});
    stage->_picture = window.Add<RawImage>();
    stage->_picture->Material = Painter::MaterialOf("Figure");
    stage->_picture->StopsPointers = true;
    stage->_picture->Texture = stage->_camera->Target;
    window.Add<Turnable>()->Stage = stage;
    return stage;
}

void HeroStage::Build() {
    _disc = NewObject("disc", Object());
    _disc->SetPosition(Place);
    _disc->SetEulerAngles({0, Facing, 0});
    _bodies.resize(content::Suits().size());
    for (size_t i = 0; i < _bodies.size(); ++i) _portraits.push_back(RenderTarget::Create(320, 320));
    _light = NewObject("stage light")->Add<engine::Light>();
    _light->Intensity = 2.4f;
    _light->Shadows = engine::Light::Edge::None;
    _light->SetEnabled(false);
    _camera = NewObject("stage camera")->Add<Camera>();
    _camera->FieldOfView = 22;
    _camera->Far = 40;
    _camera->Layers = 1u << Layer;
    _camera->SetEnabled(false);
    _camera->Clear = Camera::Ground::Color;
    _camera->Background = Transparent;
    _camera->Target = RenderTarget::Create(640, 720);
    Camera::OnBeforeRender.Add(this, &HeroStage::Light);
    Camera::OnAfterRender.Add(this, &HeroStage::Unlight);
}

void HeroStage::OnStarted() { StartRoutine(Prepare()); }

void HeroStage::OnDestroyed() {
    Camera::OnBeforeRender.Remove(this, &HeroStage::Light);
    Camera::OnAfterRender.Remove(this, &HeroStage::Unlight);
}

void HeroStage::Light(Camera& camera) {
    if (&camera != _camera.Raw()) return;
    Outside = Environment::Current;
    Environment::Current.Fog.On = false;
    Environment::Current.AmbientSky = {0.42f, 0.50f, 0.66f};
    Environment::Current.AmbientEquator = {0.30f, 0.33f, 0.44f};
    Environment::Current.AmbientGround = {0.22f, 0.18f, 0.24f};
    _light->SetEnabled(true);
}

void HeroStage::Unlight(Camera& camera) {
    if (&camera != _camera.Raw()) return;
    Environment::Current = Outside;
    _light->SetEnabled(false);
}

/// Camera and light go round him instead: his cape would fly over his shoulder, and hang there, if he turned so fast.
void HeroStage::Aim(float height, float distance) {
    const Quat around = FromEuler(0, -_angle, 0);
    _camera->Object()->SetPose({Place + around * Vec3(0, height, -distance), around});
    _light->Object()->SetEulerAngles({38, 32 - _angle, 0});
}

/// Made when it is first shown: it takes a moment.
const Person& HeroStage::BodyIn(int suit) {
    Person& body = _bodies[size_t(suit)];
    if (body.Object) return body;
    const Suit& design = content::Suits()[size_t(suit)];
    body = Embody(NewObject(design.Name, _disc), HeroLook(design));
    body.Animator->Graph = Stands();
    body.Animator->UnscaledTime = true;
    if (body.Cape) body.Cape->UnscaledTime = true;
    SetLayer(*body.Object, Layer);
    return body;
}

void HeroStage::Dress(int suit) {
    if (_worn >= 0) BodyIn(_worn).Object->SetActive(false);
    _worn = suit;
    BodyIn(suit).Object->SetActive(true);
}

bool HeroStage::IsShown() const { return _picture->Object()->IsActive(); }

/// Nothing of it is needed before the menu opens.
Routine HeroStage::Prepare() {
    co_await Until([this] { return IsShown(); });
    Dress(_next);
    _ready = true;
    for (int i = 0; i < int(_bodies.size()); ++i) co_await TakePortrait(i);
}

Routine HeroStage::TakePortrait(int suit) {
    do {
        co_await Until([this] { return IsShown(); });
        co_await NextFrame();
        SceneObject& sitter = *BodyIn(suit).Object;
        if (suit != _worn) SetLayer(sitter, PortraitLayer);
        sitter.SetActive(true);
        for (int frame = 0; frame < 4; ++frame) co_await NextFrame();  // his cape hangs down meanwhile
    } while (!IsShown());
    SceneObject& sitter = *BodyIn(suit).Object;
    const float angle = std::exchange(_angle, 0);
    _camera->Layers = 1u << sitter.Layer();
    Aim(1.55f, 2.5f);
    _camera->Render(_portraits[size_t(suit)]);
    _camera->Layers = 1u << Layer;
    _angle = angle;
    SetLayer(sitter, Layer);
    sitter.SetActive(suit == _worn);
}

void HeroStage::LoadSuit(const std::shared_ptr<game::SuitData>& suit) {
    const auto all = game::SuitEquip::AllSuits();
    const auto found = std::ranges::find(all, suit);
    if (found != all.end()) Wear(int(found - all.begin()));
}

/// He raises his fists and grins; the light goes with it.
void HeroStage::PowerUpSeq() {
    if (_isNear && _ready) BodyIn(_next).Animator->CrossFade("Power", 0.15f);
}

void HeroStage::Wear(int suit) {
    if (suit == std::exchange(_next, suit) || !_ready) return;
    _closer = 0;
    _spin += 360;
}

void HeroStage::LateUpdateMe() {
    if (!_ready) return;
    const bool shows = IsShown();
    _disc->SetActive(shows);
    _camera->SetEnabled(shows);
    if (!shows) return;
    const Vec2 shown = _picture->Object()->Get<RectTransform>()->ScreenArea().Size() * Finer;
    _camera->Target->Resize(std::max(16, int(shown.x)), std::max(16, int(shown.y)));

    const float step = _spin * (1 - std::exp(-TurnRate * Time::UnscaledDelta()));
    _spin -= step;
    _angle += step;
    const float fromFront = std::fabs(std::remainder(_angle, 360.f));
    if (_worn != _next && (fromFront > 130 || std::fabs(_spin) < 100)) Dress(_next);

    const Vec2 window(Display::Size);
    const float room = Clamp01((window.x / window.y - 1.35f) / 0.4f);  // narrow windows show him from afar
    _near = Lerp(_near, _isNear ? room : 0, 1 - std::exp(-6 * Time::UnscaledDelta()));
    const float closer = std::max(_near, _closer);
    Aim(Lerp(1.05f, 1.33f + 0.15f * _closer, closer), Lerp(5.8f, 3.9f - 1.2f * _closer, closer));
}

}  // namespace content
