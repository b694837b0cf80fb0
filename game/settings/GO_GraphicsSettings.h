/*
 * Describes the graphics page of the options: the keys under which its values are found, the
 * tables that turn a chosen level into a number, and the ways to read the result. The page
 * inherits building, loading, saving and applying from its base, and adds presets that set several
 * options at once and can go to and come from a file. Instance getters ask the options of this
 * page and build them if need be, while the static ones can be called by code that has no page at
 * hand. The screen tells the page when it shows or hides, and the page passes that on to its two
 * file buttons.
 */
#pragma once
#include "engine/core/Fresh.h"
#include "game/foundation/assets/Holders.h"
#include "game/population/CityProfiles.h"
#include "game/settings/GO_GraphicsPreset.h"
#include "game/settings/GO_SettingsPage.h"

#include <algorithm>
#include <array>
#include <map>

namespace engine {
class Button;
}

namespace game {

// An opaque declaration is enough to take the result by value in ShowResult. It fixes int as the
// underlying type, so the definition can't name another.
enum class PresetFileResult;

/// The page of options for how much the picture may cost.
class GO_GraphicsSettings : public GO_SettingsPage {
public:
    // Part of the place where values are kept: the shadows are stored under "[OPTIONS]
    // GRAPHICS/SHADOWS". With another text here the stored values would no longer be found.
    static constexpr const char* PAGE_KEY = "GRAPHICS";
    static constexpr OptionKey PRESET{"PRESET"};
    // Each text is both what Find looks for and the end of the storage key, so renaming one loses
    // the player's value. An option that presets shall decide about has to be in ALL_KEYS as well;
    // PRESET itself is not.
    static constexpr OptionKey TEXTURE_QUALITY{"TEXTURE_QUALITY", 1}, INTERIOR_MAPPING{"INTERIOR_MAPPING"},
        SHADOWS{"SHADOWS", 1}, SHADOW_RESOLUTION{"SHADOW_RESOLUTION", 1}, SHADOW_DISTANCE{"SHADOW_DISTANCE", 1},
        LOD{"LOD", 1}, LOD_UPDATE_RATE{"LOD_UPDATE_RATE", 1}, DRAW_DISTANCE{"DRAW_DISTANCE", 1},
        ANTI_ALIASING{"ANTI_ALIASING"}, MOTION_BLUR{"MOTION_BLUR"}, AMBIENT_OCCLUSION{"AMBIENT_OCCLUSION"},
        DEPTH_OF_FIELD{"DEPTH_OF_FIELD", 1}, BLOOM{"BLOOM"}, POPULATION_DENSITY{"POPULATION_DENSITY", 1},
        VEHICLE_DENSITY{"VEHICLE_DENSITY", 1}, INTERIOR_POPULATION{"INTERIOR_POPULATION"},
        DYNAMIC_CLOUD{"DYNAMIC_CLOUD", 1}, WATER_QUALITY{"WATER_QUALITY"}, DESTRUCTION_QUALITY{"DESTRUCTION_QUALITY"};
    /// What a preset decides about, and a preset file holds, in this order.
    static constexpr std::array ALL_KEYS{TEXTURE_QUALITY,
                                         INTERIOR_MAPPING,
                                         SHADOWS,
                                         SHADOW_RESOLUTION,
                                         SHADOW_DISTANCE,
                                         LOD,
                                         LOD_UPDATE_RATE,
                                         DRAW_DISTANCE,
                                         ANTI_ALIASING,
                                         MOTION_BLUR,
                                         AMBIENT_OCCLUSION,
                                         DEPTH_OF_FIELD,
                                         BLOOM,
                                         POPULATION_DENSITY,
                                         VEHICLE_DENSITY,
                                         INTERIOR_POPULATION,
                                         DYNAMIC_CLOUD,
                                         WATER_QUALITY,
                                         DESTRUCTION_QUALITY};
    static float DefaultOf(std::string_view key);  ///< 0 for any other key.
    static void ApplyLevelOfDetail(int level);     ///< Of `LODBiases`: how far away the city is shown, and how well.

    // ---- what the levels of options mean ----

    static constexpr float LODUpdateIntervals[] = {0.03f, 0.02f, 0};  ///< Seconds.
    static constexpr float LODBiases[] = {0.6f, 0.7f, 0.85f, 1, 1.5f};
    static constexpr float DrawDistances[] = {1000, 1500, 2000, 3000};  ///< Metres.
    static constexpr CITY_POPULATION_PROFILE POPULATION_Profile[] = {{15, 4}, {20, 5}, {25, 6}, {35, 8}};
    static constexpr CITY_TRAFFIC_PROFILE VEHICLE_Profile[] = {
        {10, 2, 3, 4, 0}, {18, 3, 4, 7, 1}, {23, 5, 5, 10, 2}, {30, 6, 6, 12, 3}};

    // ---- set in content ----

    std::shared_ptr<GO_GraphicsPreset> PresetAsset;
    std::shared_ptr<GO_OptionText> Preset;
    Ref<Button> ExportButton, ImportButton;  ///< They show while the page does.
    static constexpr const char *MESSAGE_CATEGORY = "General", *MESSAGE_ID = "Graphics Preset";
    /// Each may be missing: then the message of this kind is taken from there.
    MessageSelector Message_Exported, Message_Imported, Message_InvalidFile, Message_NewerFile, Message_MissingSettings,
        Message_Failed;
    std::shared_ptr<GO_OptionText> TextureQuality, InteriorMapping, Shadows, ShadowResolution, ShadowDistance,
        LevelOfDetail, LODUpdateRate, DrawDistance, AntiAliasing, MotionBlur, AmbientOcclusion, DepthOfField, Bloom,
        PopulationDensity, VehicleDensity, InteriorPopulation, DynamicCloud, WaterQuality, DestructionQuality;

    // ---- what others read ----

    static bool Get_AmbientOcclusionEnabled() { return IsOn(AMBIENT_OCCLUSION); }
    static bool Get_BloomEnabled() { return IsOn(BLOOM); }
    static bool Get_DepthOfFieldEnabled() { return IsOn(DEPTH_OF_FIELD); }
    static bool Get_InteriorPopulationEnabled() { return IsOn(INTERIOR_POPULATION); }
    // Read takes the live value if the scene has this page, so a change counts before it is saved.
    // Otherwise the stored number comes back without being clamped.
    static float Get_MotionBlurValue() { return Read(PAGE_KEY, MOTION_BLUR); }  ///< 0..1
    static int Get_AntiAliasingIndex();                                         ///< Off, FXAA, SMAA, TAA.
    static const CITY_POPULATION_PROFILE& Get_PopulationProfile();
    static const CITY_TRAFFIC_PROFILE& Get_VehicleProfile();
    static float Get_LODUpdateInterval();  ///< Seconds between two looks at the distances of all that moves.
    static float Get_LODBias();

    int PresetCustomIndex() const { return PresetAsset ? PresetAsset->CustomIndex() : 0; }
    int PresetIndex() { return GetIndex(PRESET); }
    // Without the asset there are no presets to be on, so the values count as the player's own
    // whatever index is held. The test comes first because PresetCustomIndex would answer 0 then,
    // which looks like a real place.
    bool CustomPreset() { return !PresetAsset || PresetIndex() == PresetCustomIndex(); }

    // This getter and those below aren't const because GetIndex goes through Find, which builds
    // the options at the first call. An option that doesn't exist reads as index 0, so the tables
    // give their first entry and the switches read as off.
    int TextureQualityIndex() { return GetIndex(TEXTURE_QUALITY); }
    bool InteriorMappingEnabled() { return GetIndex(INTERIOR_MAPPING) == 1; }
    // Only the third choice counts as soft; indexes 0 and 1 both give false.
    bool SoftShadows() { return GetIndex(SHADOWS) == 2; }
    int ShadowResolutionIndex() { return GetIndex(SHADOW_RESOLUTION); }
    int ShadowDistanceIndex() { return GetIndex(SHADOW_DISTANCE); }
    int LODIndex() { return GetIndex(LOD); }
    int LODUpdateRateIndex() { return GetIndex(LOD_UPDATE_RATE); }
    // Index 0 gives 0.03 seconds and index 2 gives 0, so a higher level means a shorter wait.
    float LODUpdateInterval() { return EntryOf(LODUpdateIntervals, LODUpdateRateIndex()); }
    float LODBiasValue() { return EntryOf(LODBiases, LODIndex()); }
    float DrawDistanceValue() { return EntryOf(DrawDistances, GetIndex(DRAW_DISTANCE)); }
    int AntiAliasingIndex() { return GetIndex(ANTI_ALIASING); }
    float MotionBlurValue() { return GetValue(MOTION_BLUR); }
    bool AmbientOcclusionEnabled() { return GetIndex(AMBIENT_OCCLUSION) == 1; }
    bool DepthOfFieldEnabled() { return GetIndex(DEPTH_OF_FIELD) == 1; }
    bool BloomEnabled() { return GetIndex(BLOOM) == 1; }
    int PopulationDensityIndex() { return GetIndex(POPULATION_DENSITY); }
    int VehicleDensityIndex() { return GetIndex(VEHICLE_DENSITY); }
    bool InteriorPopulationEnabled() { return GetIndex(INTERIOR_POPULATION) == 1; }
    int DynamicCloudIndex() { return GetIndex(DYNAMIC_CLOUD); }
    bool HighWaterQuality() { return GetIndex(WATER_QUALITY) == 1; }
    bool DetailedDestruction() { return GetIndex(DESTRUCTION_QUALITY) == 1; }

    /// The preset option names what the values are now.
    void SyncPresetToValues();
    static bool IsChosen();  ///< By the player, or at his first start for a slow card.
    /// What suits this machine; a first start begins with it.
    int FittingPreset() const;
    void ApplyPreset(int index);
    void ExportPreset();
    void ImportPreset();
    void ApplyImportedValues(const std::vector<std::pair<std::string, float>>& values);

    std::string PageKey() const override { return PAGE_KEY; }
    // Runs more than once in a scene: LoadAndApply calls it before it applies the values, and the
    // screen calls it again, without applying, when it makes the rows. It therefore has to bear
    // being repeated.
    void Load() override;
    void RevertToDefault() override;  ///< To what a first start begins with here.
    void OnPageShown() override { ShowFileButtons(true); }
    // The screen also calls this for pages that were never shown, for example when it first
    // collects its pages, so hiding what is already hidden must do no harm.
    void OnPageHidden() override { ShowFileButtons(false); }

private:
    // Takes the place of the base's version, which does nothing but build the options. Find still
    // builds them on demand.
    void OnCreated() override;
    void BuildOptions() override;
    void AddPreset();
    void AddPicture();
    void AddEffects();
    void AddCity();
    void NoticeCustomValues();
    void SetValues(const std::vector<GO_GraphicsPreset::Entry>& values, bool apply);
    void ApplyAmbientOcclusion(GO_Option& option);
    void ShowFileButtons(bool show);
    void ShowResult(PresetFileResult result, bool wasExport);

    template <size_t Count>
    static float EntryOf(const float (&table)[Count], int index) {
        // An index beyond either end gets the nearest entry: of the five LODBiases, 7 gives entry
        // 4, which is 1.5, and -1 gives 0.6. Count becomes an int before 1 is taken off, so that
        // clamp sees three values of one type.
        return table[std::clamp(index, 0, int(Count) - 1)];
    }
    static bool IsOn(const OptionKey& option);
    static int StoredIndex(const OptionKey& option, int count);

    Fresh<bool> _isApplyingPreset{false};
    Fresh<bool> _isOcclusionRefused{false};  // in the last change: this machine can't draw it
};

}  // namespace game
