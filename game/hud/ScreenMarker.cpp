/*
 * Makes a copy of the marker template on the HUD and moves it over a target in the world.
 * OnStarted builds the copy, and until _root exists UpdateMarker does nothing. UpdateMarker
 * projects the target, decides between hiding, standing on it and waiting at the edge, then pushes
 * the place clear of other HUD parts before it fades the marker and tells the distance. The
 * SCREEN_ statics are shared by all markers and hold pixels; UpdateMarker reads them without
 * refreshing them, so RefreshScreenMetrics must run when the window or the canvas scale changes.
 */
#include "game/hud/ScreenMarker.h"

#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Rendering.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/control/ScreenButton.h"
#include "game/foundation/helpers/CanvasGroupExtensions.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/hero/VyrnState.h"
#include "game/hud/GameplayHUD.h"
#include "game/hud/Marker2D_Blinker.h"
#include "game/hud/MinimapRenderer.h"
#include "game/session/GameManager.h"

#include <algorithm>
#include <cmath>

namespace game {

namespace {

constexpr float FadeSpeed = 6;        // per second
constexpr float LargestEdge = 0.25f;  // share of half the window
// He flies where he looks: what lies there must not cover it. What fills up is whom he hunts.
constexpr float MiddleAlpha = 0.2f, MiddleRadius = 0.05f;  // share of the window's smaller side

}  // namespace

// ---- the room that markers have ----

void ScreenMarker::RefreshScreenMetrics() {
    static Vec2 knownWindow(0);
    static float knownScale = 0;
    const Ref<GameplayHUD> hud = GameplayHUD::Instance();
    const Ref<Canvas> canvas =
        hud && hud->IndicatorPanel ? hud->IndicatorPanel->Object()->InParents<Canvas>() : nullptr;
    const float scale = canvas ? canvas->Root()->ScaleFactor() : 1;
    const Vec2 window(Rendering::WindowSize()), half = window / 2.f;
    // The statics are worked out anew only after a change, so frequent calls cost little.
    if (window == knownWindow && Approximately(scale, knownScale)) return;
    knownWindow = window;
    knownScale = scale;
    // In a 1920 by 1080 window at scale 1 the edge is min(45, 135) = 45 and the bounds are 915 by
    // 495 from the centre. In a 320 by 240 window the share wins: min(45, 30) = 30.
    SCREEN_EDGE = std::min(scale * BOUNDS, std::min(half.x, half.y) * LargestEdge);
    SCREEN_CENTER = Vec3(half, 0);
    SCREEN_BOUNDS = Vec3(half - SCREEN_EDGE, 0);
}

// ---- its life ----

void ScreenMarker::OnEnabled() {
    // _root is made in OnStarted, so it can still be empty here.
    if (_root) _root->SetActive(true);
    MinimapRenderer::RegisterMarker2D(this);
}

void ScreenMarker::OnDisabled() {
    if (_root) _root->SetActive(false);
    MinimapRenderer::UnRegisterMarker2D(this);
}

void ScreenMarker::OnDestroyed() {
    if (_root) Destroy(_root);
}

void ScreenMarker::OnStarted() {
    if (!Settings) {
        Log::Error("a marker on the screen without settings: ", Object()->Name);
        return;
    }
    const Ref<GameplayHUD> hud = GameplayHUD::Instance();
    if (!hud || !hud->IndicatorPanel) return;
    RefreshScreenMetrics();
    _camera = GameManager::Instance()->MainCamera;
    _root = SelectorSpawner::SpawnChildSelector(hud->IndicatorPanel->Object(), Settings->Marker2D);
    if (!_root) return;
    const auto parts = _root->Children();
    _icon = parts[0]->Get<Image>();
    _icon->Sprite = Settings->Marker;
    _icon->Color = Settings->MarkerColor;
    _arrow = parts[1];
    if (const Ref<Image> arrow = _arrow->FirstInChildren<Image>(true)) arrow->Color = Settings->AeroColor;
    _blinker = Marker2D_Blinker::Attach(this, parts[2], Settings->Blinkable);
    _distance = _root->Get<MarkerDistance>();
    _group = _root->GetOrAdd<CanvasGroup>();
    _group->Interactable = _group->BlocksPointers = false;
    // Both flags start as true so that the two calls below differ from them and really hide the
    // parts; with false they would return at once.
    _isShown = _isArrowShown = true;
    Show(false);
    ShowArrow(false);
    _blinksWhenShown = Settings->BlinkOnStart;
}

/// Below what an incident or a boss shows at the upper edge.
static float BelowBars(const GameplayHUD& hud, Vec2 place, float room) {
    if (!hud.QuestTopBar) return place.y;
    for (const SceneObject* bar : hud.QuestTopBar->Children()) {
        const Ref<RectTransform> rect = bar->Get<RectTransform>();
        if (!rect || !bar->IsActive()) continue;
        const auto corners = rect->Corners();
        // Corner 0 is the lower left and corner 2 the upper right, with y growing upwards. The
        // minimum lets the lowest bar win: with a room of 36, bars whose lower edges are at 980
        // and 940 bring a marker from 1000 to 944 and then to 904.
        if (place.x > corners[0].x - room && place.x < corners[2].x + room)
            place.y = std::min(place.y, corners[0].y - room);
    }
    return place.y;
}

/// The hero's bars, the map and the stars of the police lie over what is behind them: a marker stands below them. At
/// the window's upper edge it slides along that until it is beside the map.
Vec2 ScreenMarker::BesideHud(Vec2 place, bool isInSight) {
    const Ref<GameplayHUD> hud = GameplayHUD::Instance();
    if (!hud) return place;
    // A marker held at the left or right edge can't slide sideways, so it goes down like one in
    // sight. The 1 allows a pixel of rounding: with centre 960 and bounds 915 this holds from x =
    // 1874 on and up to x = 46.
    const bool goesDown = isInSight || std::abs(place.x - SCREEN_CENTER.x) >= SCREEN_BOUNDS.x - 1;
    const Vec2 room = Vec2(1.1f, 0.8f) * SCREEN_EDGE;  // for the distance, too
    // It captures place by reference, so a later test sees where the steps before have put the
    // marker.
    const auto isBehind = [&](const std::array<Vec2, 4>& corners) {
        const Vec2 low = corners[0] - room, high = corners[2] + room;
        return place.x > low.x && place.x < high.x && place.y > low.y && place.y < high.y;
    };
    if (hud->BarContainer) {
        const auto corners = hud->BarContainer->Object()->Get<RectTransform>()->Corners();
        if (isBehind(corners)) place.y = corners[0].y - room.y;
    }
    if (hud->GameplayMinimap) {
        constexpr float Room = 1.6f;  // of the map's radius
        const auto corners = hud->GameplayMinimap->Object()->Get<RectTransform>()->Corners();
        const Vec2 middle = (corners[0] + corners[2]) / 2.f, off = glm::abs(place - middle);
        const float radius = Room * (corners[2].x - corners[0].x) / 2;
        // The marker moves to the rim of a circle around the map, straight down or straight left.
        // For a map 200 pixels wide the radius is 160; a marker 96 pixels to the side of its
        // middle ends 128 below it, as 160² - 96² = 128². The length test keeps the root's
        // argument positive, and goesDown lets only one of the two moves happen.
        if (glm::length(off) < radius && goesDown) place.y = middle.y - std::sqrt(radius * radius - off.x * off.x);
        if (glm::length(off) < radius && !goesDown) place.x = middle.x - std::sqrt(radius * radius - off.y * off.y);
    }
    if (!hud->HeatStars.empty() && hud->HeatStars[0]->Object()->IsActive()) {
        const auto corners = Ref<SceneObject>(hud->HeatStars[0]->Object()->Parent())->Get<RectTransform>()->Corners();
        if (isBehind(corners)) place.y = corners[0].y - room.y;
    }
    return place;
}

// ---- following its target ----

/// What is behind him stands at a side, so that he turns round; over his head it would seem to lie ahead. What is
/// steeply above or below him stays there.
static Vec3 BesideIfBehind(Vec3 seen) {
    constexpr float Rises = 0.3f;  // of the way to the side
    const Vec2 off(seen - ScreenMarker::SCREEN_CENTER);
    const bool isSteep = std::abs(off.y) > 2 * ScreenMarker::SCREEN_CENTER.y;
    if (seen.z >= 0 || isSteep) return seen;
    // With a centre height of 540 and a point behind at 400 to the side and 500 up, most is 120
    // and the result is y = 660. The direction then leads mainly to the side edge.
    const float most = Rises * std::abs(off.x);
    return SetY(seen, ScreenMarker::SCREEN_CENTER.y + std::clamp(off.y, -most, most));
}

void ScreenMarker::UpdateMarker() {
    if (!_root || !_camera) return;
    if (!Visible || !Target) return Show(false);
    const Vec3 seen = _camera->WorldToScreen(Target->ToWorld(Offset));
    const bool isInSight = GameUtils::IsInsideCamera(seen, SCREEN_EDGE);
    if (isInSight ? Settings->DisableOnScreen : !Settings->ClampOffScreen) return Show(false);

    ShowArrow(!isInSight);
    Show(true);
    Vec3 place(Vec2(seen), 0);
    if (!isInSight) {
        // Straight behind the camera there is no direction; any will do.
        const bool isBehind = seen.z < 0 && Approximately(Vec2(seen), Vec2(SCREEN_CENTER));
        // Vec3(0) is the window's lower left corner, which gives the arrow a definite direction
        // when the point falls on the centre.
        const auto edge = GameUtils::GetArrowIndicatorPositionAndAngle(isBehind ? Vec3(0) : BesideIfBehind(seen),
                                                                       SCREEN_CENTER, Vec2(SCREEN_BOUNDS));
        place = edge.Position;
        _arrow->SetLocalEulerAngles({0, 0, Degrees(edge.Angle)});
    }
    place = Vec3(BesideHud(Vec2(place), isInSight), 0);
    // This comes after BesideHud because it can only lower the marker further, starting from the
    // place found there.
    if (const Ref<GameplayHUD> hud = GameplayHUD::Instance())
        place.y = BelowBars(*hud, Vec2(place), 0.8f * SCREEN_EDGE);
    _root->SetPosition(place);
    FadeNearMiddle(Vec2(place), isInSight);
    TellDistance(Vec2(place));
}

/// Of markers that lie on each other only one has room for its distance.
static bool HasRoom(const ScreenMarker* marker, Vec2 place) {
    static uint32_t frame = 0;
    static std::vector<std::pair<const ScreenMarker*, Vec2>> told;  // in this frame
    // The list is shared by all markers and emptied by the first call of a new frame. Whoever asks
    // first gets the room: with an edge of 45 the plate is 90 by 45 pixels, so after a marker at
    // (500, 300) one at (560, 320) is refused.
    if (std::exchange(frame, Time::Frame()) != Time::Frame()) told.clear();
    const Vec2 plate = Vec2(2, 1) * ScreenMarker::SCREEN_EDGE;
    for (const auto& [other, there] : told)
        if (other != marker && glm::all(glm::lessThan(glm::abs(there - place), plate))) return false;
    told.emplace_back(marker, place);
    return true;
}

void ScreenMarker::TellDistance(Vec2 place) {
    constexpr float High = 1.4f;  // of the way up to the middle
    if (!_distance) return;
    // Zero metres makes MarkerDistance hide its plate, so a marker without room needs no call of
    // its own.
    const float metres = HasRoom(this, place) ? Distance(_camera->Object()->Position(), Target->ToWorld(Offset)) : 0;
    _distance->Show(metres, place.y > High * SCREEN_CENTER.y);
}

void MarkerDistance::Show(float metres, bool isHighUp) {
    constexpr float Far = 100, Step = 10, Away = 46;  // metres; canvas units off the icon
    // 99 metres give 0 and hide the plate, while 236 give 240.
    const int rounded = metres < Far ? 0 : int(Step) * RoundToInt(metres / Step);
    // The plate is placed before the early return, since the marker can cross to the upper part of
    // the window while the rounded distance stays the same.
    Plate->SetAnchoredPosition({0, isHighUp ? -Away : Away});
    // _shown starts at -1, which no rounded distance equals, so the first call sets the plate's
    // state even for 0.
    if (std::exchange(_shown, rounded) == rounded) return;
    Plate->Object()->SetActive(rounded > 0);
    if (rounded > 0) Metres->Set(Concat(rounded, " m"));
}

void ScreenMarker::FadeNearMiddle(Vec2 place, bool isInSight) {
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    const Vec2 center(SCREEN_CENTER);
    // In a window 1080 pixels high and wider than that, the radius is 54 pixels. A marker that has
    // a fill never fades here.
    const bool isInTheWay = isInSight && !_fill && hero && hero->isFlightClipAbs &&
                            glm::distance(place, center) < 2 * std::min(center.x, center.y) * MiddleRadius;
    _group->Alpha = MoveTowards(_group->Alpha, isInTheWay ? MiddleAlpha : 1, FadeSpeed * Time::Delta());
}

void ScreenMarker::Show(bool shown) {
    // UpdateMarker calls this again and again with the same value. Without this return the alpha
    // would jump back to 1 each time and undo the fade near the middle.
    if (shown == _isShown) return;
    _isShown = shown;
    _group->Alpha = shown ? 1 : 0;
    _group->BlocksPointers = shown && _button;  // fingers look around beneath what isn't there
    // The exchange uses up the wish to blink, so showing the marker again later doesn't repeat it.
    if (shown && std::exchange(_blinksWhenShown, false)) BlinkDelayed(Settings->BlinkOnStartDelay);
}

void ScreenMarker::ShowArrow(bool shown) {
    if (shown == _isArrowShown) return;
    _isArrowShown = shown;
    _arrow->SetActive(shown);
    // Once the arrow goes, the icon returns whatever the setting says.
    const bool hasIcon = !shown || !Settings->OnlyAeroOffScreen;
    _icon->Object()->SetActive(hasIcon);
    if (_fill) _fill->Object()->SetActive(hasIcon);
}

// ---- what it can do beside that ----

void ScreenMarker::AddButton(std::shared_ptr<const Sprite> icon, std::string_view input) {
    SwitchIcon(std::move(icon));
    // A second call changes only the picture, which SwitchIcon has done by now.
    if (std::exchange(_hasButton, true) || !_root) return;
    // The face is copied from the icon before the icon's object gets its Button, so the copy has
    // none of its own.
    const Ref<SceneObject> holder = _icon->Object(), face = Instantiate(holder, holder);
    face->Get<RectTransform>()->SetAnchoredPosition(Vec2(0));
    _button = face->Get<Image>();
    _button->Sprite = _buttonIcon;
    _button->Color = White;
    _button->StopsPointers = true;
    _group->Interactable = true;
    // Show has set this while there was no _button, so a marker already on the screen has to catch
    // up here.
    _group->BlocksPointers = _isShown;
    holder->Add<Button>()->TargetGraphic = _button;
    if (!input.empty()) face->Add<ScreenButton>()->Input = input;  // nearest to the finger: it gets the press
}

void ScreenMarker::SwitchIcon(std::shared_ptr<const Sprite> icon) {
    _buttonIcon = std::move(icon);
    if (_button) _button->Sprite = _buttonIcon;
}

void ScreenMarker::SetIconScale(float scale) {
    if (_button) _button->Object()->SetLocalScale(scale);
}

void ScreenMarker::SetFill(float share) {
    if (!_root) return;
    if (!_fill) {
        const Ref<SceneObject> icon = _icon->Object();
        // The copy is taken before the icon is darkened and so keeps the icon's colour. The dark
        // icon remains as the ground on which the copy fills upwards: a share of 0.25 covers the
        // lowest quarter.
        _fill = Instantiate(icon, _root)->Get<Image>();
        _fill->Fill = Image::Filling::Up;
        _icon->Color = Black.WithAlpha(0.3f);
    }
    _fill->FillAmount = share;
}

void ScreenMarker::BlinkDelayed(float delay) { StartRoutine(BlinkWhenShown(delay)); }

Routine ScreenMarker::BlinkWhenShown(float delay) {
    // The blinker is made in OnStarted; the frame's wait gives a marker that has just been created
    // time to get there.
    co_await NextFrame();
    if (!_blinker) co_return;
    // The delay counts from the moment the marker shows, not from the call.
    co_await Until([marker = Ref<ScreenMarker>(this)] { return marker->_isShown; });
    _blinker->BlinkDelayed(delay);
}

}  // namespace game
