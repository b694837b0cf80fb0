/*
 * Finds shaders by name, reads each from its file once and keeps it for the rest of the run.
 * `Find` is the way in for everybody, `CompileAll` included, and `InUse` reports from the same
 * map. Apart from that, the values and keyword switches that hold for all materials live here, in
 * statics made at first use.
 */
#include "engine/render/Shader.h"

#include "engine/core/Log.h"
#include "engine/render/gpu/ShaderCode.h"

#include <algorithm>
#include <map>

namespace engine {

namespace {

// `std::less<>` lets `Find` search with a `string_view` without building a string.
std::map<std::string, std::shared_ptr<const Shader>, std::less<>>& Known() {
    static std::map<std::string, std::shared_ptr<const Shader>, std::less<>> shaders;
    return shaders;
}

// One bit for each keyword, by its index over the whole program.
std::vector<uint64_t>& KeywordBits() {
    static std::vector<uint64_t> bits;
    return bits;
}

std::filesystem::path FileOf(std::string_view name) {
    // The first folder that has the file wins, so a shader there hides one of the same name in a
    // later folder.
    for (const std::filesystem::path& folder : detail::ShaderFolders())
        if (const auto file = folder / (std::string(name) + ".glsl"); std::filesystem::exists(file)) return file;
    return {};
}

}  // namespace

Shader::Shader(std::unique_ptr<detail::ShaderCode> code) : _code(std::move(code)) {}
Shader::~Shader() = default;

std::shared_ptr<const Shader> Shader::Find(std::string_view name) {
    const auto found = Known().find(name);
    if (found != Known().end()) return found->second;
    const std::filesystem::path file = FileOf(name);
    // A failed name is not remembered: each further call searches the folders and reports it
    // again. `Missing` itself yields null, or the call would go round forever.
    if (file.empty()) {
        Log::Error("no shader is called ", name);
        return name == "Missing" ? nullptr : Find("Missing");
    }
    auto shader =
        std::make_shared<const Shader>(std::make_unique<detail::ShaderCode>(detail::ShaderSource::Read(file)));
    return Known().emplace(name, std::move(shader)).first->second;
}

bool Shader::Exists(std::string_view name) { return !FileOf(name).empty(); }

std::vector<std::string> Shader::CompileAll() {
    std::vector<std::string> faults;
    for (const std::filesystem::path& folder : detail::ShaderFolders()) {
        if (!std::filesystem::is_directory(folder)) continue;
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
            // Only the folder directly above the file counts. Shared files and parts are no
            // shaders by themselves and are passed over.
            const bool isShared = file.path().parent_path().filename() == "shared";
            if (file.path().extension() != ".glsl" || isShared || detail::ShaderSource::Read(file.path()).IsPart())
                continue;
            // The name keeps its subfolders: `sky/Clouds.glsl` becomes `sky/Clouds`, just as
            // `FileOf` puts it together again.
            const auto name = std::filesystem::relative(file.path(), folder).replace_extension().generic_string();
            const std::shared_ptr<const Shader> shader = Find(name);
            for (int pass = 0; pass < shader->PassCount(); ++pass)
                std::ranges::copy(shader->Code().Test(pass, 0, detail::ShaderCode::Stage::Picture),
                                  std::back_inserter(faults));
        }
    }
    return faults;
}

std::vector<Shader::Variant> Shader::InUse() {
    std::vector<Variant> variants;
    for (const auto& [name, shader] : Known())
        for (const auto& [pass, keywords] : shader->Code().InUse()) {
            Variant& variant = variants.emplace_back(Variant{name, pass, {}});
            const auto& known = shader->Code().Source().Keywords;
            // Here a bit stands for the place in this shader's own keyword list, not for the index
            // that `SetKeyword` uses. A mask of 5 means the first and the third keyword.
            for (size_t i = 0; i < known.size(); ++i)
                if (keywords >> i & 1) variant.Keywords.push_back(known[i]);
        }
    return variants;
}

ShaderValues& Shader::Globals() {
    static ShaderValues values;
    return values;
}

void Shader::SetKeyword(KeywordId keyword, bool on) {
    auto& bits = KeywordBits();
    // Index 70 lies in word 1 at bit 6. New words come in as zero, so keywords between are off.
    const size_t word = size_t(keyword.Index()) / 64;
    if (word >= bits.size()) bits.resize(word + 1);
    const uint64_t bit = uint64_t(1) << (keyword.Index() % 64);
    bits[word] = on ? bits[word] | bit : bits[word] & ~bit;
}

bool Shader::IsKeywordOn(KeywordId keyword) {
    const auto& bits = KeywordBits();
    const size_t word = size_t(keyword.Index()) / 64;
    // A keyword beyond the last word was never set and counts as off; asking does not make the
    // list grow.
    return word < bits.size() && bits[word] >> (keyword.Index() % 64) & 1;
}

const std::string& Shader::Name() const { return _code->Source().Name; }
int Shader::PassCount() const { return int(_code->Source().Passes.size()); }
int Shader::Queue() const { return _code->Source().Queue; }

// A property may be an ordinary field or one given for each instance; either counts.
bool Shader::Declares(PropertyId property) const { return _code->Field(property) || _code->IsInstanced(property); }
bool Shader::Declares(KeywordId keyword) const {
    return std::ranges::find(_code->Source().Keywords, keyword) != _code->Source().Keywords.end();
}

}  // namespace engine
