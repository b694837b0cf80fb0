/*
 * Gives each texture number a readable name: its own if it has one, else its address, else a text
 * with the number.
 */
#include "game/foundation/loading/TextureBundleBindings.h"

#include "engine/core/Text.h"

namespace game {

std::string TextureBundleBindings::NameAt(int index) const {
    const auto find = [index](const std::vector<std::string>& names) {
        return index >= 0 && size_t(index) < names.size() ? names[size_t(index)] : std::string();
    };
    std::string name = find(TextureNames);
    if (name.empty()) name = find(Addresses);
    return name.empty() ? Concat("texture ", index) : name;
}

}  // namespace game
