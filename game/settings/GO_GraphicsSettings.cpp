/*
 * Builds the graphics page, turns its levels into settings for rendering, the camera, the city and
 * its population, and keeps a preset option in step with the rest. Tables near the top hold the
 * values behind many of the levels, and static readers serve code that has no page. A preset
 * writes its values into the options under a shared flag; a change by the player outside that
 * moves the preset to custom. Loading, reverting and importing write values first and then match
 * them against the presets again. Export and import report their result in a message box.
 */
#include "game/settings/GO_GraphicsSettings.h"

#include "engine/core/Log.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/services/FilePicker.h"
#include "engine/render/Environment.h"
#include "engine/render/Quality.h"
#include "engine/render/Rendering.h"
#include "engine/ui/Selectable.h"
#include "game/cinematics/CamBloom.h"
#include "game/cinematics/CamDOF.h"
#include "game/city/WorldManager.h"
#include "game/city/drawing/GPURendererManager.h"
#include "game/city/drawing/StaticGenericRenderer.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/city/levels/LODComponent.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/population/CityAliveManager.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/session/message/MessageBoxInstance.h"
#include "game/settings/GameOptionsManager.h"
#include "game/settings/GraphicsPresetFile.h"
#include "game/sky/CloudSpawner.h"
#include "game/view/effects/CameraEffectsManager.h"

#include <algorithm>

namespace game {

using engine::Environment, engine::Light, engine::Quality;

namespace {

// A level outside the table takes the nearest row: with four rows, 7 reads row 3 and -1 reads row
// 0.
template <class T, size_t Count>
const T& At(const T (&table)[Count], int index) {
    return table[std::clamp(index, 0, int(Count) - 1)];
}

/// Hands a value on if the scene has a camera for it.
template <class T>
void ToCamera(void (CameraEffectsManager::*operation)(T), T value) {
    if (const Ref<CameraEffectsManager> effects = CameraEffectsManager::Instance()) (effects.Raw()->*operation)(value);
}

// ---- what the levels of options mean ----

struct TextureLevel {
    int Smaller, Anisotropy;  // halvings
};
// Level 0 halves twice, so a side of 1024 texels becomes 256. From level 2 on textures keep their
// full size, and level 3 only adds anisotropy.
constexpr TextureLevel Textures[] = {{2, 1}, {1, 4}, {0, 4}, {0, 16}};
constexpr int ShadowSizes[] = {768, 1024, 1536, 2048};  // texels along a side of each map

/// Metres. The two highest levels have the map of the whole city, which costs nothing while the sun stands still: there
/// the number is that of the maps which are drawn again and again.
constexpr float ShadowDistances[] = {50, 100, 200, 400, 600};
// Counted from 0, so levels 3 and 4 get WholeCity as their shadow distance.
constexpr int FirstWithWholeCity = 3;
constexpr float WholeCity = 2000;

constexpr CHUNK_LOD_PROFILE ChunkLevels[] = {{1, 2, 8, 3}, {1, 3, 8, 4}, {2, 3, 10, 5}, {3, 4, 10, 6}, {4, 5, 12, 6}};
/// Pixels along a side for each of the window's. Without them far things would only flicker.
constexpr float Finer[] = {1, 1, 1, 1.4f, 2};
// Not in rising order: off is -1, low is preset 1 and high is preset 0.
constexpr int CloudPresets[] = {-1, 1, 0};

// Lets a value that is off by mere rounding still match its preset.
constexpr float Tolerance = 0.001f;  // of equal values

void SetTextures(int level) {
    Quality::Current.TextureSize = At(Textures, level).Smaller;
    Quality::Current.Anisotropy = At(Textures, level).Anisotropy;
}

void SetShadowDistance(int level) {
    Environment::Current.ShadowDistance = level >= FirstWithWholeCity ? WholeCity : At(ShadowDistances, level);
}

/// Houses, hills and the sea are seen at any distance; what stands in the streets ends at a share of its own.
void SetDrawDistance(int level) {
    constexpr auto& Distances = GO_GraphicsSettings::DrawDistances;
    ToCamera(&CameraEffectsManager::SetDrawDistance, At(Distances, level));
    // The share is taken of the last distance in the table, so the highest level gives 1. The bias
    // itself doesn't change here; it is passed on once REACH has its new value.
    StaticGenericRenderer::REACH = At(Distances, level) / *std::rbegin(Distances);
    GPURendererManager::OnLODBiasChanged(StaticGenericRenderer::BIAS);
}

/// Rooms behind windows.
void SetInteriorMapping(int index) {
    static const engine::PropertyId property = "InteriorMapping";
    static const engine::KeywordId keyword = "INTERIOR_MAPPING";
    const Ref<VyrnResource> resource = VyrnResource::Data();
    // Without the list there is nothing to set, so this logs and leaves. An empty list is logged
    // too, but then the loop simply has no work.
    if (!resource || SelectorUtil::isNull(resource->InteriorMappedMaterials))
        return engine::Log::Error("nobody says which materials have rooms behind their windows");
    const auto materials = resource->InteriorMappedMaterials.Assets();
    if (materials.empty()) engine::Log::Error("no material has rooms behind its windows");
    for (const std::shared_ptr<engine::Material>& material : materials) {
        if (!material) continue;
        material->Set(property, float(index));
        material->SetKeyword(keyword, index == 1);
    }
}

}  // namespace

// A key that isn't in ALL_KEYS counts as 0. AddPreset hands this to Match to learn which preset
// the defaults amount to.
float GO_GraphicsSettings::DefaultOf(std::string_view key) {
    const auto found =
        std::ranges::find(ALL_KEYS, key, [](const OptionKey& option) { return std::string_view(option); });
    return found == ALL_KEYS.end() ? 0 : found->Default;
}

// ---- what others read ----

int GO_GraphicsSettings::StoredIndex(const OptionKey& option, int count) {
    // A stored 9 with four profiles gives 3, so the readers below stay inside their tables.
    return std::clamp(RoundToInt(Read(PAGE_KEY, option)), 0, count - 1);
}
bool GO_GraphicsSettings::IsOn(const OptionKey& option) { return RoundToInt(Read(PAGE_KEY, option)) == 1; }
int GO_GraphicsSettings::Get_AntiAliasingIndex() { return RoundToInt(Read(PAGE_KEY, ANTI_ALIASING)); }
const CITY_POPULATION_PROFILE& GO_GraphicsSettings::Get_PopulationProfile() {
    return POPULATION_Profile[StoredIndex(POPULATION_DENSITY, std::size(POPULATION_Profile))];
}
const CITY_TRAFFIC_PROFILE& GO_GraphicsSettings::Get_VehicleProfile() {
    return VEHICLE_Profile[StoredIndex(VEHICLE_DENSITY, std::size(VEHICLE_Profile))];
}
float GO_GraphicsSettings::Get_LODUpdateInterval() {
    return LODUpdateIntervals[StoredIndex(LOD_UPDATE_RATE, std::size(LODUpdateIntervals))];
}
float GO_GraphicsSettings::Get_LODBias() { return LODBiases[StoredIndex(LOD, std::size(LODBiases))]; }

// ---- the page ----

void GO_GraphicsSettings::OnCreated() {
    GO_SettingsPage::OnCreated();
    if (ExportButton) ExportButton->OnClick.Add(this, &GO_GraphicsSettings::ExportPreset);
    if (ImportButton) ImportButton->OnClick.Add(this, &GO_GraphicsSettings::ImportPreset);
    // Both buttons start hidden, until this is called with true.
    ShowFileButtons(false);
}

void GO_GraphicsSettings::ApplyLevelOfDetail(int level) {
    const float bias = At(LODBiases, level);
    StaticGenericRenderer::BIAS = LODComponent::BIAS = bias;
    TavroChunksGlobal::APPLY_LOD_PROFILE(At(ChunkLevels, level));
    // Software rendering stays at one pixel for each of the window's. With a graphics card level 4
    // draws 2 along each side, which is four times as many pixels.
    Quality::Current.Finer = engine::Rendering::IsSoftware() ? 1 : At(Finer, level);
    GPURendererManager::OnLODBiasChanged(bias);
}

void GO_GraphicsSettings::BuildOptions() {
    AddPreset();
    AddPicture();
    AddEffects();
    AddCity();
    // Has to come after the others: it uses Find(key) unchecked for each entry of ALL_KEYS, so all
    // of those options must exist by now.
    NoticeCustomValues();
}

void GO_GraphicsSettings::AddPreset() {
    // Without presets the page has no preset option, which is why other functions test what
    // Find(PRESET) returns.
    if (!PresetAsset || PresetAsset->Count() == 0) return;
    // The default index is worked out: it is the first preset whose values equal the options'
    // defaults, or custom if there is none.
    GO_Option& preset =
        AddChoice(PRESET.Key, Preset, PresetAsset->BuildChoices(), PresetAsset->Match(&DefaultOf, Tolerance), nullptr);
    // Only a choice by the player writes the preset's values. The option has no apply function, so
    // SyncPresetToValues can move its index without overwriting the other options.
    preset.OnUserChanged = {this, [this](GO_Option& changed) { ApplyPreset(changed.Index()); }};
    AddSeparator();
}

void GO_GraphicsSettings::AddPicture() {
    using namespace OptionChoiceLists;
    AddChoice(TEXTURE_QUALITY, TextureQuality, LowToUltra, &SetTextures);
    AddChoice(INTERIOR_MAPPING, InteriorMapping, OffOn, &SetInteriorMapping);
    AddSeparator();
    AddChoice(SHADOWS, Shadows, OffHardSoft, [](int index) { Quality::Current.Shadows = Light::Edge(index); });
    AddChoice(SHADOW_RESOLUTION, ShadowResolution, LowToUltra, [](int index) {
        // With a graphics card each side is doubled, so level 1 gives 2048 texels in place of
        // 1024.
        const int finer = engine::Rendering::IsSoftware() ? 1 : 2;
        Quality::Current.ShadowSize = At(ShadowSizes, index) * finer;
    });
    AddChoice(SHADOW_DISTANCE, ShadowDistance, VeryLowToUltra, &SetShadowDistance);
    AddSeparator();
    AddChoice(LOD, LevelOfDetail, VeryLowToUltra, &ApplyLevelOfDetail);
    AddChoice(LOD_UPDATE_RATE, LODUpdateRate, LowMediumHigh,
              [](int index) { GPURendererManager::SET_UPDATE_INTERVAL(At(LODUpdateIntervals, index)); });
    AddChoice(DRAW_DISTANCE, DrawDistance, LowToUltra, &SetDrawDistance);
    AddSeparator();
}

void GO_GraphicsSettings::AddEffects() {
    using namespace OptionChoiceLists;
    AddChoice(ANTI_ALIASING, AntiAliasing, OptionChoiceLists::AntiAliasing,
              [](int index) { ToCamera(&CameraEffectsManager::SetAntiAliasing, index); });
    AddSlider(MOTION_BLUR, MotionBlur, [](float value) { ToCamera(&CameraEffectsManager::SetMotionBlur, value); });
    GO_Option& occlusion = AddChoice(AMBIENT_OCCLUSION, AmbientOcclusion, OffOn);
    // Gets the option itself and not just its index, because it may have to set the option back to
    // off.
    occlusion.OnApply = {this, &GO_GraphicsSettings::ApplyAmbientOcclusion};
    AddChoice(DEPTH_OF_FIELD, DepthOfField, OffOn, [](int index) {
        if (const Ref<CamDOF> depth = CamDOF::Instance()) depth->SetAvailable(index == 1);
    });
    AddChoice(BLOOM, Bloom, OffOn, [](int index) {
        // Both the camera effects and CamBloom must hear of a change.
        ToCamera(&CameraEffectsManager::SetBloom, index == 1);
        if (const Ref<CamBloom> bloom = CamBloom::Instance()) bloom->SetAvailable(index == 1);
    });
    AddSeparator();
}

void GO_GraphicsSettings::AddCity() {
    using namespace OptionChoiceLists;
    AddChoice(POPULATION_DENSITY, PopulationDensity, LowToUltra,
              [](int index) { CityAliveManager::APPLY_POPULATION_Profile(At(POPULATION_Profile, index)); });
    AddChoice(VEHICLE_DENSITY, VehicleDensity, LowToUltra,
              [](int index) { CityAliveManager::APPLY_VEHICLE_Profile(At(VEHICLE_Profile, index)); });
    AddChoice(INTERIOR_POPULATION, InteriorPopulation, OffOn);
    AddSeparator();
    AddChoice(DYNAMIC_CLOUD, DynamicCloud, OffLowHigh,
              [](int index) { CloudSpawner::SetPreset(At(CloudPresets, index)); });
    AddChoice(WATER_QUALITY, WaterQuality, LowHigh, [](int index) { WorldManager::SetWaterQuality(index == 1); });
    AddChoice(DESTRUCTION_QUALITY, DestructionQuality, LowHigh,
              [](int index) { GameConstants::DETAILED_DESTRUCTION = index == 1; });
}

/// On a machine that can't draw it the option goes back, and says why if the player was it.
void GO_GraphicsSettings::ApplyAmbientOcclusion(GO_Option& option) {
    // The flag outlasts this call: the handler in NoticeCustomValues reads it to tell the player.
    // The option is set back before the camera is told, so that the camera gets the corrected
    // index.
    _isOcclusionRefused = option.Index() == 1 && !GameOptionsManager::AO_Support();
    if (_isOcclusionRefused) option.SetIndex(0);
    ToCamera(&CameraEffectsManager::SetAmbientOcclusion, option.Index() == 1);
}

// ---- presets ----

/// Whatever the player changes by hand is a mix of his own.
void GO_GraphicsSettings::NoticeCustomValues() {
    for (const OptionKey& key : ALL_KEYS) {
        Find(key)->OnUserChanged = {this, [this](GO_Option&) {
                                        // Reads and clears the refusal in one step, so that one
                                        // refusal gives one message.
                                        if (std::exchange(*_isOcclusionRefused, false))
                                            GameOptionsManager::ShowAO_NotSupported();
                                        // The page may have no preset option, hence the test.
                                        // While a preset is being written the flag holds this
                                        // back, and an index already at custom isn't set again.
                                        const Ref<GO_Option> preset = Find(PRESET);
                                        if (!_isApplyingPreset && preset && preset->Index() != PresetCustomIndex())
                                            preset->SetIndex(PresetCustomIndex(), false, true);
                                    }};
    }
}

void GO_GraphicsSettings::ApplyPreset(int index) {
    // The custom index is one past the last preset, so the lookup gives null and the player's mix
    // stays as it is.
    const GO_GraphicsPreset::Preset* const preset = PresetAsset ? (*PresetAsset)[index] : nullptr;
    if (preset) SetValues(preset->Values, true);
}

void GO_GraphicsSettings::SetValues(const std::vector<GO_GraphicsPreset::Entry>& values, bool apply) {
    // Without the flag the first value written could count as a change by the player and send the
    // preset to custom halfway through.
    _isApplyingPreset = true;
    // Empty keys and keys without an option on this page are skipped, so a list may name settings
    // that the page doesn't have.
    for (const auto& [key, value] : values)
        if (const Ref<GO_Option> option = key.empty() ? nullptr : Find(key)) option->SetValue(value, false, apply);
    _isApplyingPreset = false;
}

void GO_GraphicsSettings::SyncPresetToValues() {
    // Matches what the options hold now, so the preset becomes custom if no preset agrees with
    // them within Tolerance.
    const Ref<GO_Option> preset = Find(PRESET);
    if (preset && PresetAsset)
        preset->SetIndex(PresetAsset->Match([this](std::string_view key) { return GetValue(key); }, Tolerance));
}

int GO_GraphicsSettings::FittingPreset() const {
    const OptionChoice wanted = engine::Rendering::IsSoftware() ? OptionChoice::Medium : OptionChoice::High;
    if (!PresetAsset) return 0;
    // If no preset bears the wanted label this is the number of presets, the same as custom, and
    // callers then write nothing.
    return int(std::ranges::find(PresetAsset->Presets, wanted, &GO_GraphicsPreset::Preset::Label) -
               PresetAsset->Presets.begin());
}

// A stored texture quality serves as the sign that the page was saved before.
bool GO_GraphicsSettings::IsChosen() { return Preferences::Has(SaveKeyOf(PAGE_KEY, TEXTURE_QUALITY)); }

void GO_GraphicsSettings::Load() {
    GO_SettingsPage::Load();
    // Whoever has chosen a quality keeps it, though it may stand for other values by now.
    const int wanted = IsChosen() ? PresetIndex() : FittingPreset();
    const GO_GraphicsPreset::Preset* const preset = PresetAsset ? (*PresetAsset)[wanted] : nullptr;
    // The values are set here without being applied. A stored custom index gives no preset, so the
    // values just loaded stay.
    if (preset) SetValues(preset->Values, false);
    SyncPresetToValues();
}

void GO_GraphicsSettings::RevertToDefault() {
    // The base restores the defaults first; the preset that fits the machine then overrides the
    // options it names, medium in software and high with a graphics card.
    GO_SettingsPage::RevertToDefault();
    ApplyPreset(FittingPreset());
    SyncPresetToValues();
}

// ---- files ----

void GO_GraphicsSettings::ShowFileButtons(bool show) {
    for (const Ref<Button>& button : {ExportButton, ImportButton}) {
        if (!button) continue;
        button->Object()->SetActive(show);
        // Showing or hiding a button changes the room that its holder needs, so the layout is
        // refreshed after SetActive.
        if (SceneObject* const holder = button->Object()->Parent())
            GameUtils::RefreshAllLayouts(holder->Get<engine::RectTransform>());
    }
}

void GO_GraphicsSettings::ExportPreset() {
    GraphicsPresetFile::Export(this, {this, [this](PresetFileResult result) { ShowResult(result, true); }});
}

void GO_GraphicsSettings::ImportPreset() {
    GraphicsPresetFile::Import(this, {this, [this](PresetFileResult result) { ShowResult(result, false); }});
}

void GO_GraphicsSettings::ShowResult(PresetFileResult result, bool wasExport) {
    const std::string folder = engine::FilePicker::Get().Folder().string();
    // A message set in content wins. The index into the common messages, and the place along with
    // it, are used only where none is set.
    const auto show = [](const MessageSelector& message, int index, const std::string& place = {}) {
        if (SelectorUtil::isNull(message))
            MessageBoxInstance::CreateMessageBox(MESSAGE_CATEGORY, MESSAGE_ID, index, place);
        else
            MessageBoxInstance::CreateMessageBox(message);
    };
    switch (result) {
        case PresetFileResult::Ok: return wasExport ? show(Message_Exported, 0, folder) : show(Message_Imported, 1);
        case PresetFileResult::Cancelled:
            // With no folder the player closed the dialog himself and needs no message.
            if (folder.empty()) return;
            return show(Message_Failed, 5, folder);  // he wasn't asked: there is no such file
        case PresetFileResult::NotAPresetFile: return show(Message_InvalidFile, 2);
        case PresetFileResult::NewerFile: return show(Message_NewerFile, 3);
        case PresetFileResult::MissingSettings: return show(Message_MissingSettings, 4);
        case PresetFileResult::ReadFailed:
        case PresetFileResult::WriteFailed: return show(Message_Failed, 5, folder);
    }
}

void GO_GraphicsSettings::ApplyImportedValues(const std::vector<std::pair<std::string, float>>& values) {
    if (values.empty()) return;
    std::vector<GO_GraphicsPreset::Entry> entries;
    for (const auto& [key, value] : values) entries.push_back({key, value});
    // Unlike Load, this applies the values at once. The preset is matched next, so that what Save
    // stores has an index that agrees with the values, and the rows are refreshed last.
    SetValues(entries, true);
    SyncPresetToValues();
    Save(true);
    if (const Ref<GameOptionsManager> screen = GameOptionsManager::Instance()) screen->RefreshRows();
}

}  // namespace game
