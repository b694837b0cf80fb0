/*
 * Puts short-lived images on a parent rectangle of the screen and takes each through its life.
 * Learn fills the list of categories at the start, so an effect asked for before that finds none.
 * The AddEffect calls turn their input into a point counted from the middle of the parent and hand
 * it to Spawn, which chooses a look, gives the copy a material of its own and enters it in
 * _effects. UpdateMe then advances the entries until their lifetime has run out and they are
 * destroyed and dropped.
 */
#include "game/hud/UIScreenEffectsManager.h"

#include "engine/animation/SimpleAnimation.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Time.h"
#include "engine/platform/Display.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/ui/Image.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hero/VyrnState.h"
#include "game/session/GameManager.h"

#include <algorithm>
#include <numeric>

namespace game {

static const PropertyId FrameIndex = "Frame", Dissolved = "Dissolve";

void UIScreenEffectsManager::OnStarted() {
    _camera = GameManager::Instance()->MainCamera;
    for (const auto& data : effectCategoryAssets) Learn(data);
}

void UIScreenEffectsManager::Learn(const std::shared_ptr<ScreenEffectCategory>& data) {
    if (!data) return;
    // Spawn looks a category up by its id alone, so the first one with an id is kept and later
    // ones are refused.
    const bool isTaken = std::ranges::any_of(
        _categories, [&](const Category& other) { return other.Data->categoryID == data->categoryID; });
    if (data->categoryID.empty() || isTaken) {
        Log::Warning("effects on the screen need an id of their own, and this is none: \"", data->categoryID, "\"");
        return;
    }
    // The bag holds indexes into configs: three configs give 0, 1 and 2. A category without
    // configs gets an empty bag, but Spawn turns back before drawing from it.
    std::vector<int> looks(data->configs.size());
    std::iota(looks.begin(), looks.end(), 0);
    _categories.push_back({data, ShuffleBag<int>(std::move(looks))});
}

void UIScreenEffectsManager::TriggerHeatEffect() {
    if (!Instance() || !Instance()->HeatTriggerEffects) return;
    Instance()->HeatTriggerEffects->Play();
    if (const Ref<AudioSource> sound = Instance()->HeatTriggerEffects->Object()->Get<AudioSource>()) {
        // Stopped first, so that a trigger while the sound still plays begins it anew.
        sound->Stop();
        sound->Play();
    }
}

// ---- where ----

void UIScreenEffectsManager::AddEffect_Viewport(std::string_view categoryID, int configIndex, float x, float y) {
    // On a parent of 800 by 600, the point (0.75, 0.5) becomes (200, 0).
    if (parent && _camera) Spawn(categoryID, configIndex, (Vec2(x, y) - 0.5f) * parent->Size());
}

/// Pixels from the lower left.
std::optional<Vec3> UIScreenEffectsManager::OnScreen(Vec3 worldPosition) const {
    if (!parent || !_camera) return {};
    return _camera->WorldToScreen(worldPosition);
}

void UIScreenEffectsManager::AddEffect_DirectScreen(std::string_view categoryID, int configIndex, Vec3 worldPosition) {
    const std::optional<Vec3> seen = OnScreen(worldPosition);
    if (!seen) return;
    // A negative depth means that the point lies behind the camera, where the projection comes out
    // mirrored. It is mirrored back through the middle: in a window 1000 wide, 300 becomes 700.
    const Vec2 window(Display::Size), point = seen->z < 0 ? window - Vec2(*seen) : Vec2(*seen);
    // Going through a share of the window makes the result fit a parent of another size: 700 of
    // 1000 lies 0.2 right of the middle, which is 160 on a parent 800 wide.
    Spawn(categoryID, configIndex, (point / window - 0.5f) * parent->Size());
}

void UIScreenEffectsManager::AddEffect_RectUtility(std::string_view categoryID, int configIndex, Vec3 worldPosition) {
    // A value from OnScreen also means that parent is set, so it is used here without another
    // check.
    if (const std::optional<Vec3> seen = OnScreen(worldPosition))
        Spawn(categoryID, configIndex, parent->FromScreen(Vec2(*seen)));
}

// ---- their life ----

/// `point` counts from the middle of the parent.
void UIScreenEffectsManager::Spawn(std::string_view categoryID, int configIndex, Vec2 point) {
    // Requests during a cutscene are dropped, not kept for later. Effects that are already there
    // go on.
    if (const Ref<VyrnState> hero = VyrnState::TryGetInstance(); hero && hero->cutsceneMode) return;
    const auto category =
        std::ranges::find(_categories, categoryID, [](const Category& known) { return known.Data->categoryID; });
    if (category == _categories.end() || category->Data->configs.empty()) {
        Log::Warning("no effects on the screen under the id \"", categoryID, "\"");
        return;
    }
    const ScreenEffectCategory& data = *category->Data;
    // A negative index draws from the bag, and one beyond the end is cut to the last: with 4
    // configs, 9 gives 3. The check above makes sure that there is at least one config.
    const int look = configIndex < 0 ? category->Looks.GetNext() : std::min(configIndex, int(data.configs.size()) - 1);
    const ScreenEffectConfig& config = data.configs[size_t(look)];

    const Ref<SceneObject> object = Instantiate(config.Template, parent->Object());
    const Ref<Image> image = object->Get<Image>();
    // The image can only be checked on the finished copy, so a copy that fails is destroyed before
    // it gets into _effects.
    if (!image || !image->Material) {
        Log::Warning("an effect on the screen needs an image with a material: ", object->Name);
        Destroy(object);
        return;
    }
    object->SetLocalPosition(Vec3(point, 0));
    // Without a copy of its own, the frame and the dissolving of one effect would show on all that
    // share the material.
    image->Material = image->Material->Copy();
    image->Material->Set(Dissolved, 0);
    // Frames that aren't animated get one at random for their whole life. Range leaves out its
    // upper end, hence the + 1: frames 2 to 5 need Range(2, 6).
    image->Material->Set(FrameIndex, config.Frames && !config.Animate
                                         ? Random::Range(config.StartEndFrames.x, config.StartEndFrames.y + 1)
                                         : config.StartEndFrames.x);
    // The last two are plain pointers. The category is kept alive by _categories, but the config
    // lies inside its configs, so that list must not change while effects are on the screen.
    _effects.push_back({object, image->Material, &data, &config});
    if (!SelectorUtil::isNull(data.sfx)) AudioPlayer::PlayAudio(data.sfx, 0.8f, Random::Range(0.95f, 1.f));
}

void UIScreenEffectsManager::UpdateMe() {
    std::erase_if(_effects, [this](ScreenEffectInstance& effect) { return !Advance(effect); });
}

// Returns false once the lifetime is over, which makes UpdateMe drop the entry.
bool UIScreenEffectsManager::Advance(ScreenEffectInstance& effect) const {
    effect.Timer += Time::Delta();
    const ScreenEffectConfig& config = *effect.Config;
    const float left = effect.Category->effectLifetime - effect.Timer, dissolves = effect.Category->dissolveDuration;
    if (left <= 0) {
        if (effect.Object) Destroy(effect.Object);
        return false;
    }
    if (config.Frames && config.Animate) {
        // At 15 frames a second, half a second adds 7 frames, so an effect that starts at 2 shows
        // 9. Once the end frame is reached, it stays.
        const int frame = config.StartEndFrames.x + FloorToInt(effect.Timer * animationFPS);
        effect.Material->Set(FrameIndex, std::min(frame, config.StartEndFrames.y));
    }
    // With a lifetime of 3 seconds and a dissolve of 1, nothing happens up to second 2, and at 2.5
    // the value is 0.5. A duration of 0 never reaches the division, since left is above 0 here.
    if (config.Dissolve && left <= dissolves) effect.Material->Set(Dissolved, Clamp01(1 - left / dissolves));
    return true;
}

}  // namespace game
