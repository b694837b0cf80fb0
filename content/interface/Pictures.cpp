/*
 * Turns bare names into textures from the .jpg files in content/pictures and keeps them in a map
 * for the rest of the run. A name that fails to load gets a black texture, and that is kept as
 * well.
 */
#include "content/interface/Pictures.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/platform/Files.h"
#include "engine/platform/Picture.h"
#include "engine/render/Texture.h"

#include <map>

namespace content {

using namespace engine;

static std::filesystem::path FileOf(std::string_view name) {
    return Files::Root() / "content/pictures" / Concat(name, ".jpg");
}

static std::shared_ptr<const Texture> Load(const std::string& name) {
    if (const auto picture = Picture::Load(FileOf(name))) return Texture::Create(*picture);
    Log::Warning("there is no picture ", name, " in content/pictures");
    return Texture::OfColor(Black);
}

bool Pictures::Has(std::string_view name) { return std::filesystem::exists(FileOf(name)); }

std::shared_ptr<const Texture> Pictures::Get(std::string_view name) {
    // Failures stay too: the warning comes once per name, and a file added later isn't noticed.
    static std::map<std::string, std::shared_ptr<const Texture>, std::less<>> pictures;
    const auto known = pictures.find(name);
    if (known != pictures.end()) return known->second;
    return pictures.emplace(name, Load(std::string(name))).first->second;
}

}  // namespace content
