/*
 * Films a second body of the hero into a texture and lays that on the Viewport. SwitchView only
 * sets goals for angle, offset and size; UpdateMe replaces two of them while a finger may zoom in
 * the suits' view, and LateUpdateMe glides towards them and lets Place move camera and figure.
 * Dissolving works on the Viewport's material and not on the body, so it also hides changes of
 * suit or pose. Around the render of its own camera the global environment is swapped and put
 * back. OnStarted has to run first, as it finds the animator and makes the material and the
 * picture.
 */
#include "game/hero/suits/SuitCustomRenderer.h"

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/platform/Display.h"
#include "game/cinematics/face/ShapeKeyAnimatorMediator.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/foundation/helpers/TextureUtils.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/hero/suits/SuitData.h"
#include "game/hero/suits/SuitEquip.h"

#include <bit>

namespace game {

static const PropertyId DissolveProperty = "Dissolve";
static const Name PowerUpState = "Power";
static constexpr float FullTurn = 360, FullGrin = 100;

// ---- coming and going ----

void SuitCustomRenderer::OnEnabled() {
    _dragging = false;
    // These events come for other cameras too; the handlers pick out their own.
    Camera::OnBeforeRender.Add(this, &SuitCustomRenderer::BeforeRender);
    Camera::OnAfterRender.Add(this, &SuitCustomRenderer::AfterRender);
}

void SuitCustomRenderer::OnStarted() {
    if (_suit) _animator = _suit->AnimatedBody;
    if (!_animator) Log::Error(*this, " has nobody to show");
    if (!Viewport) Log::Error(*this, " has no picture to show him in");
    if (_animator && controller) _animator->Graph = controller;
    if (ImageMaterial && Viewport) {
        // A copy, so that dissolving leaves ImageMaterial untouched. It has to exist before
        // LoadSuit, which starts to dissolve him in.
        Viewport->Material = _material = ImageMaterial->Copy();
        SetDissolve(0);
    }
    if (LoadSavedSuitOnStart) LoadSuit(SuitEquip::SavedSuit());
    BuildPicture();
    SwitchView(Resting, true);
    SuddenSetCurrentView();
    ShowAll(_enable);
}

void SuitCustomRenderer::OnDisabled() {
    _dragging = false;
    Camera::OnBeforeRender.Remove(this, &SuitCustomRenderer::BeforeRender);
    Camera::OnAfterRender.Remove(this, &SuitCustomRenderer::AfterRender);
    // If this is disabled between the two render events, AfterRender no longer comes, and the
    // whole scene would keep the preview's light.
    RestoreRendering();
}

void SuitCustomRenderer::OnDestroyed() {
    if (_camera) _camera->Target = nullptr;
    if (!Viewport) return;
    Viewport->Texture = nullptr;
    Viewport->Material = nullptr;
}

void SuitCustomRenderer::SetEnable(bool enable) {
    if (enable == _enable) return;
    if (!enable) {
        // Done while he is still active, so that he is already at rest in the first view when he
        // is shown again, with no glide or spin left over.
        SwitchView(Resting);
        SuddenSetCurrentView();
    }
    _enable = enable;
    ShowAll(enable);
}

void SuitCustomRenderer::ShowAll(bool shown) {
    if (_animator) _animator->Object()->SetActive(shown);
    if (_pivot) _pivot->SetActive(shown);
    if (_camera) _camera->SetEnabled(shown);
}

void SuitCustomRenderer::BuildPicture() {
    _screen = Display::Size;
    // A window of 1920 x 1080 at a scale of 0.75 gives 1440 x 810. The lower bound of 1 keeps a
    // window without a size from asking for an empty texture or dividing by zero in the aspect.
    const int width = std::max(1, RoundToInt(_resolutionScale * float(_screen.x)));
    const int height = std::max(1, RoundToInt(_resolutionScale * float(_screen.y)));
    TextureUtils::EnsureRenderTexture(_picture, width, height, TextureFormat::Rgba8, RenderTarget::DepthKind::Float32);
    if (_camera) {
        _camera->Aspect = float(width) / float(height);
        _camera->Target = _picture;
    }
    if (Viewport) Viewport->Texture = _picture;
}

void SuitCustomRenderer::RefreshReset() {
    BuildPicture();
    if (_senarios.empty()) return;
    // Takes the camera's goals from the first view, but leaves currentSenario and the animation as
    // they are.
    const Senario& first = _senarios.front();
    _offset = _currentOffset = first._offset;
    _orthoSize = first._orthoSize;
    _yawPitch = first._yawPitch;
    SuddenSetCurrentView();
    if (_animator) _animator->Object()->SetEulerAngles({0, 1, 0});
}

// ---- how he is seen ----

const SuitCustomRenderer::Senario* SuitCustomRenderer::Now() const {
    // Null for an index outside the list, such as the -1 at the start, so callers have to check.
    return currentSenario >= 0 && currentSenario < int(_senarios.size()) ? &_senarios[size_t(currentSenario)] : nullptr;
}

void SuitCustomRenderer::SwitchView(int index, bool forceNoSpin) {
    // The grin is reset below in any case, but a sequence cut off in the middle could leave him
    // dissolved for good.
    if (_powerUp) {  // it may have hidden him, or be about to
        _powerUp.Stop();
        _dissolve.Stop();
        SetDissolve(0);
    }
    _powerGrin = false;
    // Kept even when there is no such view: the camera then holds its old goals, and Now() is null
    // until the next switch.
    currentSenario = index;
    const Senario* view = Now();
    if (!view) return Log::Error(*this, " has no view ", index);
    _yawPitch = view->_yawPitch;
    _offset = view->_offset;
    _orthoSize = view->_orthoSize;
    if (_animator) _animator->Play(Name(view->_animationName));
    // 0 starts the turn and FullTurn means that it is over. An instant view does not spin, because
    // SuddenSetCurrentView puts the angle back to FullTurn.
    if (view->_spin && !forceNoSpin) _spinAngle = 0;
    ApplyWind();
    if (view->_instant) SuddenSetCurrentView();
    // In the suits' view he starts 0.35 of the way from _zoomSenario to the view itself; the
    // others do not use it.
    _dragZoom = 0.35f;
    _dragRotate = 0;
}

void SuitCustomRenderer::SuddenSetCurrentView() {
    // Rotation and size come before Place, which reckons the position from both.
    Object()->SetRotation(FromEuler(_yawPitch.x, _yawPitch.y, 0));
    if (_camera) _camera->OrthographicSize = _orthoSize;
    _currentOffset = _offset;
    _spinAngle = FullTurn;
    Place();
}

/// Camera and figure, where they are on their ways now.
void SuitCustomRenderer::Place() {
    Vec3 way = _currentOffset;
    // Turns his place in the picture into metres for the camera. At x = 0.25, size 1 and aspect
    // 1.6 it moves (1 - 0.5) * 1 * 1.6 = 0.8 to its right, so he appears left of the middle; 0.5
    // gives 0.
    if (_camera) way.x = (1 - 2 * way.x) * _camera->OrthographicSize * _camera->Aspect;
    if (_pivot) Object()->SetPosition(_pivot->Position() + Object()->Rotation() * way);
    if (_animator) _animator->Object()->SetEulerAngles({0, _dragRotate - _spinAngle, 0});
}

void SuitCustomRenderer::UpdateMe() {
    if (_screen != Display::Size) BuildPicture();
    if (!_enable || !DragArea || currentSenario != Suits || !Now()) return;
    const float near = Clamp01(_dragZoom);
    _orthoSize = Lerp(_zoomSenario._orthoSize, Now()->_orthoSize, near);
    _offset = Lerp(_zoomSenario._offset, Now()->_offset, near);
    FollowFinger();
}

void SuitCustomRenderer::FollowFinger() {
    if (Input::Touches().empty()) return;
    const Touch& finger = Input::Touches().front();
    // Only where the touch began counts: one that starts outside DragArea does nothing even when
    // it slides in, and one that starts inside may leave it.
    if (finger.Phase == TouchPhase::Began)
        _dragging = DragArea->Contains(finger.Position);
    else if (finger.Phase == TouchPhase::Ended)
        _dragging = false;
    else if (_dragging)
        Drag(finger.Delta);
}

void SuitCustomRenderer::Drag(Vec2 pixels) {
    constexpr float WayPerPixel = 0.001f, DegreesPerPixel = 0.05f;
    // The full zoom takes 1000 pixels. A move of 100 pixels to the right from 0 gives -5 degrees,
    // which Repeat turns into 355.
    _dragZoom = Clamp01(_dragZoom + WayPerPixel * pixels.y);
    _dragRotate = Repeat(_dragRotate - DegreesPerPixel * pixels.x, FullTurn);
}

void SuitCustomRenderer::LateUpdateMe() {
    if (!_enable || !_animator) return;
    constexpr float Follows = 5, Spins = 4;  // of the way, a second
    // A share of the way that is left: at 60 frames a second 5 / 60, about 0.08. The clamp keeps a
    // long frame from overshooting. Unscaled time lets it glide while the game stands still.
    const float step = Time::UnscaledDelta(), follows = Clamp01(Follows * step);
    Object()->SetRotation(Slerp(Object()->Rotation(), FromEuler(_yawPitch.x, _yawPitch.y, 0), follows));
    if (_camera) _camera->OrthographicSize = Lerp(_camera->OrthographicSize, _orthoSize, follows);
    _currentOffset = Lerp(_currentOffset, _offset, follows);
    Place();
    // Aims one degree too far, because a share of the remaining way would creep up to 360 and not
    // get there; the minimum then stops it exactly at FullTurn.
    if (_spinAngle < FullTurn) _spinAngle = std::min(FullTurn, Lerp(_spinAngle, FullTurn + 1, Clamp01(Spins * step)));
    ShowGrin(step);
}

void SuitCustomRenderer::ShowGrin(float step) {
    const Ref<SkinnedMeshRenderer> face = _suit->EquippedFace();
    if (_teethGrinKey < 0 || !face || !Now()) return;
    // Only the grin of the power-up grows gradually; otherwise the weight jumps to that of the
    // view.
    _grinWeight = _powerGrin ? Lerp(_grinWeight, FullGrin, Clamp01(TeethGrinLerpSpeed * step)) : Now()->_teethGrin;
    face->SetBlendWeight(_teethGrinKey, _grinWeight);
}

// ---- what he wears ----

void SuitCustomRenderer::LoadSuit(const std::shared_ptr<SuitData>& suit) {
    if (!suit || !suit->Template || !_suit)
        return Log::Error(*this, " cannot show ", suit ? suit->DataAsset::Name : "a suit that is missing");
    _suit->Equip(suit);
    LoadedSuit = suit;
    _teethGrinKey = suit->Template->TeethGrinKey;
    if (const Ref<SkinnedMeshRenderer> face = _suit->EquippedFace())
        if (const auto mediator = face->Object()->Get<ShapeKeyAnimatorMediator>()) mediator->SetEnabled(false);
    // Needed after every Equip, since it reaches only the renderers that are there at that moment.
    ApplyPreviewLayer();
    PrepareCape();
    DissolveIn();
}

void SuitCustomRenderer::LoadSuitByIndex(int index) {
    const auto all = SuitEquip::AllSuits();
    if (index < 0 || index >= int(all.size())) return Log::Error(*this, " cannot show a suit ", index);
    LoadSuit(all[size_t(index)]);
}

void SuitCustomRenderer::ApplyPreviewLayer() {
    const Ref<Animator> body = _suit ? _suit->AnimatedBody : nullptr;
    if (!body) return;
    if (!LayerDatabase::isAvailable(PreviewLayer))
        return Log::Error(*this, ": there is no layer ", PreviewLayer, " to show him on");
    // The place of the lowest bit set is the layer's number: a mask of 256 gives 8. With several
    // layers in the mask the lowest one is taken.
    const int layer = std::countr_zero(LayerDatabase::GetMask(PreviewLayer));
    for (const Ref<Transform>& root : {Ref<Transform>(body->Object()), _suit->PartsRoot}) {
        if (!root) continue;
        for (const Ref<Renderer>& shown : root->InChildren<Renderer>(true)) {
            shown->Object()->SetLayer(layer);
            shown->CastShadows = Shadows::Off;
            shown->ReceiveShadows = false;
        }
        for (const Ref<SkinnedMeshRenderer>& mesh : root->InChildren<SkinnedMeshRenderer>(true))
            mesh->SkinUnseen = true;
    }
}

/// It hangs as if he stood still, however he is turned, also while the game does.
void SuitCustomRenderer::PrepareCape() {
    const Ref<Cape> cape = _suit->EquippedCape();
    if (!cape) return;
    cape->MotionWeight = 0;
    cape->UnscaledTime = cape->IndependentWind = true;
    cape->WindRelativeTransform = WindRelativeTransform ? WindRelativeTransform : Ref<Transform>(Object());
    // A new cape needs the wind of the view that is already shown. At the start there is no view
    // yet, and SwitchView brings the wind later.
    ApplyWind();
}

void SuitCustomRenderer::ApplyWind() {
    const Ref<Cape> cape = _suit ? _suit->EquippedCape() : nullptr;
    if (const Senario* view = Now(); view && cape)
        cape->Wind = {view->_windMain, view->_windTurbulence, view->_windDirectionAngleX, view->_windDirectionAngleY};
}

// ---- he appears and vanishes ----

void SuitCustomRenderer::SetDissolve(float share) {
    if (_material) _material->Set(DissolveProperty, share);
}

void SuitCustomRenderer::Dissolve(float from, float to) {
    // Two of these at once would both write the same property.
    _dissolve.Stop();
    // Without a running object or a duration there is nothing to animate, so the end value is set
    // at once.
    if (IsActiveAndEnabled() && DissolveDuration > 0)
        StartRoutine(_dissolve, DissolveRoutine(from, to));
    else
        SetDissolve(to);
}

Routine SuitCustomRenderer::DissolveRoutine(float from, float to) {
    // Set before the first wait, so that no frame shows the old value.
    SetDissolve(from);
    for (float time = 0; time < DissolveDuration;) {
        co_await NextFrame();
        time += Time::UnscaledDelta();
        SetDissolve(Lerp(from, to, Clamp01(time / DissolveDuration)));
    }
}

void SuitCustomRenderer::PowerUpSeq() {
    if (currentSenario != Skills || !_animator) return;
    _powerUp.Stop();
    // A sequence stopped halfway may have left the grin on.
    _powerGrin = false;
    StartRoutine(_powerUp, PowerUpRoutine());
}

Routine SuitCustomRenderer::PowerUpRoutine() {
    constexpr float Gathers = 1.25f, GrinUntil = 0.65f, Until = 0.75f;  // seconds, lengths of the state
    constexpr float OverHead = 1.35f;                                   // metres up to the middle of the picture
    // Time counts in lengths of the state, so 0.65 is 65 per cent of it, however long it lasts.
    const auto isPast = [this](float lengths) { return _animator->Current(0).Time > lengths; };
    _dissolve.Stop();
    // Hidden first and shown again a frame later, so that the jump into the new pose is not seen.
    SetDissolve(1);
    // These are goals that LateUpdateMe glides to. UpdateMe does not overwrite them, since it sets
    // them only in the suits' view.
    _orthoSize = _zoomSenario._orthoSize;  // from farther off, so that his raised fists are seen
    _offset = SetY(_zoomSenario._offset, OverHead);
    _animator->Play(PowerUpState, 0);
    co_await NextFrame();
    DissolveIn();
    co_await RealSeconds(Gathers);
    _powerGrin = true;
    while (!isPast(GrinUntil)) co_await NextFrame();
    _powerGrin = false;
    while (!isPast(Until)) co_await NextFrame();
    DissolveOut();
    // As long as the dissolving takes, so that the pose changes back when he is gone.
    co_await RealSeconds(DissolveDuration);
    if (const Senario* view = Now()) {  // and there he stands again
        _orthoSize = view->_orthoSize;
        _offset = view->_offset;
        _animator->Play(Name(view->_animationName));
    }
    DissolveIn();
}

// ---- the light of his picture ----

void SuitCustomRenderer::BeforeRender(Camera& camera) {
    // A second call before the restore would save the preview's own light as that of the scene.
    if (&camera != _camera.Raw() || _saved.IsApplied) return;
    Environment& now = Environment::Current;
    // The two switches are saved as well: if one is flipped before the restore, exactly what was
    // changed is still put back.
    _saved = {true, OverrideAmbient, DisableShadows, now.Ambient, now.AmbientSky, now.ShadowDistance};
    if (OverrideAmbient) {
        now.Ambient = Environment::AmbientKind::Flat;
        now.AmbientSky = AmbientColor;
    }
    if (DisableShadows) now.ShadowDistance = 0;
}

void SuitCustomRenderer::AfterRender(Camera& camera) {
    if (&camera == _camera.Raw()) RestoreRendering();
}

void SuitCustomRenderer::RestoreRendering() {
    // AfterRender and OnDisabled may both come here; only the first call after a swap restores, so
    // later changes to the scene are not overwritten by old values.
    if (!std::exchange(_saved.IsApplied, false)) return;
    Environment& now = Environment::Current;
    if (_saved.HasAmbient) {
        now.Ambient = _saved.Ambient;
        now.AmbientSky = _saved.Sky;
    }
    if (_saved.HasShadows) now.ShadowDistance = _saved.ShadowDistance;
}

}  // namespace game
