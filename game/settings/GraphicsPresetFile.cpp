/*
 * Turns the graphics options into text with a "key = value" line for each, and such text back into
 * values. On the way out, Build lists the page's values and Export writes them to the cache folder
 * before the file picker is given that file. On the way in, ImportFrom reads the picked file,
 * Parse sorts its lines into values, unknown keys and missing keys, and the page takes the values.
 * Both ways report through done, which waits for the picker's answer unless the export can't even
 * be written.
 */
#include "game/settings/GraphicsPresetFile.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/core/TextSlices.h"
#include "engine/platform/Clock.h"
#include "engine/platform/Files.h"
#include "engine/platform/services/FilePicker.h"
#include "game/foundation/GameVersion.h"
#include "game/settings/GO_GraphicsSettings.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace game {

using engine::Concat, engine::FilePicker, engine::Files, engine::Log, engine::Trimmed;

namespace {

constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";
// A file of exactly 65536 bytes still passes; one byte more and ImportFrom refuses it before
// Parse.
constexpr size_t MostBytes = 64 * 1024;

/// The whole text is one number; a sign, spaces and an exponent are fine.
template <class T>
std::optional<T> ToNumber(std::string_view text) {
    text = Trimmed(text);
    // from_chars takes a minus but no plus, so the plus goes first. "+-5" keeps its plus and
    // fails, or it would be read as -5.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // Text left over makes it no number: "2x" stops at the x, and "1.5" as an int stops at the
    // point. from_chars also reads "inf" and "nan" as floats, which isfinite turns away.
    return error == std::errc() && end == text.data() + text.size() && std::isfinite(double(value))
               ? std::optional(value)
               : std::nullopt;
}

bool IsKnown(std::string_view key) {
    return std::ranges::any_of(GO_GraphicsSettings::ALL_KEYS,
                               [key](const OptionKey& option) { return key == std::string_view(option); });
}

/// A repeated key keeps its first place and takes the last value.
void Put(GraphicsPresetFile::Content& content, std::string_view key, float value) {
    // Unknown keys aren't merged: one that stands twice in the file is listed twice.
    if (!IsKnown(key)) return void(content.UnknownKeys.emplace_back(key));
    const auto known = std::ranges::find(content.Values, key, &std::pair<std::string, float>::first);
    if (known == content.Values.end())
        content.Values.emplace_back(key, value);
    else
        known->second = value;
}

std::string Listed(const std::vector<std::string>& keys) {
    std::string all;
    // The space comes before each key, so the text can follow directly on the colon of a log
    // message.
    for (const std::string& key : keys) all += " " + key;
    return all;
}

}  // namespace

std::string GraphicsPresetFile::Build(const Ref<GO_GraphicsSettings>& page) {
    std::string time = engine::Clock::Now().Write();
    time.resize(std::min(time.size(), size_t(19)));  // whole seconds
    std::ranges::replace(time, 'T', ' ');
    std::string text = Concat(HEADER, "\n", VERSION_KEY, " = ", FORMAT_VERSION, "\n", GAME_VERSION_KEY, " = ",
                              GameVersion, "\n", EXPORTED_KEY, " = ", time, " UTC\n\n",
                              "# The graphics options of Vantrel. Import them on its page of graphics options.\n\n");
    // Every known key is written, even one still at its default, since Parse would report an
    // absent one as missing.
    for (const OptionKey& option : GO_GraphicsSettings::ALL_KEYS)
        text += Concat(option.Key, " = ", page ? page->GetValue(option) : option.Default, "\n");
    return text;
}

PresetFileResult GraphicsPresetFile::Parse(std::string_view text, Content& content) {
    content = {};
    if (text.starts_with(ByteOrderMark)) text.remove_prefix(ByteOrderMark.size());
    const std::vector<std::string_view> lines = engine::Split(text, '\n');
    // Blank lines may come before the header, but nothing else, not even a "#" line.
    const auto header = std::ranges::find_if(lines, [](std::string_view line) { return !Trimmed(line).empty(); });
    if (header == lines.end() || Trimmed(*header) != HEADER) return PresetFileResult::NotAPresetFile;

    // Without a version line the file counts as version 1, and an unreadable version becomes 0.
    // Neither is above FORMAT_VERSION, so neither makes the file a newer one.
    int version = 1;
    for (auto line = header + 1; line != lines.end(); ++line) {
        const std::string_view entry = Trimmed(*line);
        const size_t equals = entry.find('=');
        if (entry.starts_with('#') || equals == entry.npos || equals == 0) continue;
        // "SHADOWS = 2" has its sign at 8, which gives the key "SHADOWS" and the value " 2";
        // ToNumber trims the latter. A known key whose value is no number isn't stored and so ends
        // up among the missing ones.
        const std::string_view key = Trimmed(entry.substr(0, equals)), value = entry.substr(equals + 1);
        if (key == VERSION_KEY)
            version = ToNumber<int>(value).value_or(0);
        else if (key == GAME_VERSION_KEY || key == EXPORTED_KEY)
            continue;
        else if (const std::optional<float> number = ToNumber<float>(value))
            Put(content, key, *number);
    }
    for (const OptionKey& option : GO_GraphicsSettings::ALL_KEYS)
        if (!std::ranges::count(content.Values, option.Key, &std::pair<std::string, float>::first))
            content.MissingKeys.emplace_back(option.Key);
    // NewerFile goes before MissingSettings when both hold. The content is filled in either case,
    // so the caller can still use it.
    if (version > FORMAT_VERSION || !content.UnknownKeys.empty()) return PresetFileResult::NewerFile;
    return content.MissingKeys.empty() ? PresetFileResult::Ok : PresetFileResult::MissingSettings;
}

void GraphicsPresetFile::Export(const Ref<GO_GraphicsSettings>& page, Delegate<void(PresetFileResult)> done) {
    const std::filesystem::path file = Files::Cache() / FILE_NAME;
    // The mark stands in front of the header, so Parse has to take it off before it compares the
    // first line.
    if (!Files::Write(file, std::string(ByteOrderMark) + Build(page))) {
        Log::Error("the graphics options can't be written to ", file.string());
        return done(PresetFileResult::WriteFailed);
    }
    FilePicker::Get().Export(file, {page.Raw(), [done](FilePicker::Given given) {
                                        done(given == FilePicker::Given::Yes      ? PresetFileResult::Ok
                                             : given == FilePicker::Given::Failed ? PresetFileResult::WriteFailed
                                                                                  : PresetFileResult::Cancelled);
                                    }});
}

static PresetFileResult ImportFrom(const std::filesystem::path& file, const Ref<GO_GraphicsSettings>& page) {
    std::error_code error;
    // With an error code the check doesn't throw: a path that is gone or is a folder gives false
    // and ends as ReadFailed.
    const bool isFile = std::filesystem::is_regular_file(file, error);
    const std::optional<std::string> text = isFile ? Files::Read(file) : std::nullopt;
    if (!text) {
        Log::Error("the graphics options can't be read from ", file.string());
        return PresetFileResult::ReadFailed;
    }
    if (text->size() > MostBytes) return PresetFileResult::NotAPresetFile;
    GraphicsPresetFile::Content content;
    const PresetFileResult result = GraphicsPresetFile::Parse(*text, content);
    // Only this result leaves the page untouched. NewerFile and MissingSettings go on, and the
    // values that were found are applied.
    if (result == PresetFileResult::NotAPresetFile) return result;
    if (!content.UnknownKeys.empty()) Log::Warning("unknown graphics options:", Listed(content.UnknownKeys));
    if (!content.MissingKeys.empty()) Log::Warning("missing graphics options:", Listed(content.MissingKeys));
    if (page) page->ApplyImportedValues(content.Values);
    return result;
}

void GraphicsPresetFile::Import(const Ref<GO_GraphicsSettings>& page, Delegate<void(PresetFileResult)> done) {
    const std::string type = FilePicker::TypeOf(EXTENSION_NAME);
    if (type.empty()) Log::Warning("this system has no type for ", EXTENSION, " files: all are offered");
    FilePicker::Get().Pick(type, {page.Raw(), [page, done](std::optional<std::filesystem::path> file) {
                                      // No file means that nothing was picked; the page keeps its
                                      // values.
                                      done(file ? ImportFrom(*file, page) : PresetFileResult::Cancelled);
                                  }});
}

}  // namespace game
