#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Resources.h"
#include "game/foundation/chance/ShuffleBag.h"

#include <string>
#include <vector>

namespace engine {
class Texture;
}

namespace game {

/// Colours for things that come in many: clothes, cars, containers.
class ColorHolder : public DataAsset {
public:
    class Palette {
    public:
        std::string Name;
        std::vector<Color> Colors;

        // Each one once before any comes again.
        Color GetShuffledColor();
        int GetShuffledIndex();
        Color GetRandomColor() const;

    private:
        ShuffleBag<Color> _colors;
        ShuffleBag<int> _indices;
    };

    bool OrderedIndexMatch = false;  ///< Entries with the same number go together: trousers with their jacket.
    std::vector<Palette> palettes;
    std::vector<std::shared_ptr<Texture>> generatedTextures;  ///< The palettes as shaders read them.
};

}  // namespace game
