/*
 * Supplies the default name, model and settings for each translation provider from one table that
 * is indexed by the enum's value. Default copies them into a new preset, while Label falls back on
 * the table when a preset has no name.
 */
#include "game/tools/translation/TranslatorPreset.h"

#include "engine/core/Enum.h"
#include "engine/core/TextSlices.h"

namespace game {

namespace {

struct About {
    std::string_view Name, Model;
};

/// In the order of `TranslatorProvider`.
constexpr About Providers[] = {
    {"Google, free", ""},
    {"Google Cloud", ""},
    {"Claude", TranslatorSettings::DEFAULT_CLAUDE_MODEL},
    {"ChatGPT", TranslatorSettings::DEFAULT_OPENAI_MODEL},
    {"Ollama", TranslatorSettings::DEFAULT_OLLAMA_MODEL},
};
// A provider without a row, or a row without a provider, stops the build here.
static_assert(std::size(Providers) == EnumValues<TranslatorProvider>().size());

About AboutOf(TranslatorProvider type) {
    // A negative number turns huge as size_t, so one test catches both ends; the result is then
    // empty.
    return size_t(type) < std::size(Providers) ? Providers[size_t(type)] : About{};
}

}  // namespace

TranslatorPreset TranslatorPreset::Default(TranslatorProvider type) {
    return {.Name = std::string(DefaultName(type)),
            .Enabled = true,
            .Type = type,
            .Server = std::string(TranslatorSettings::DEFAULT_SERVER),
            .Model = std::string(DefaultModel(type)),
            .Merge = true,
            .Parallel = TranslatorSettings::DEFAULT_PARALLEL};
}

std::string_view TranslatorPreset::DefaultName(TranslatorProvider type) { return AboutOf(type).Name; }
std::string_view TranslatorPreset::DefaultModel(TranslatorProvider type) { return AboutOf(type).Model; }
// The view points into Name or the table, so it holds only while the preset lives and Name is
// unchanged.
std::string_view TranslatorPreset::Label() const { return Trimmed(Name).empty() ? DefaultName(Type) : Name; }

}  // namespace game
