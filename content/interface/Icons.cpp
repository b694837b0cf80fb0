/*
 * Reads icon drawings from a text table, turns them into one texture whose texels hold the
 * distance to the edge, and hands out sprites that show parts of it. The table is read when it is
 * first needed and then kept; the first call of Get draws the texture and cuts the sprites. An
 * icon's number in the table decides its cell in the texture, so drawing and cutting must count in
 * the same order.
 */
#include "content/interface/Icons.h"

#include "content/modelling/FlatShape.h"
#include "engine/core/Log.h"
#include "engine/jobs/Jobs.h"
#include "engine/platform/Files.h"
#include "engine/render/Texture.h"

#include <algorithm>
#include <map>
#include <sstream>

namespace content {

using namespace engine;
using modelling::FlatShape;

namespace {

constexpr int Cell = 64, Columns = 10;   // texels of an icon, icons in a row
constexpr float Units = 32, Around = 2;  // of an icon, and room around it
constexpr float Spread = 4;              // units from the edge to the brightest and darkest texel

using IconDrawing = std::vector<FlatShape>;

// Below 0 inside the drawing, above 0 outside. Shapes count in their order: a cut takes from what
// came before it, and a shape after the cut fills again.
float Distance(const IconDrawing& drawing, Vec2 point) {
    float distance = 1e9f;
    for (const FlatShape& shape : drawing)
        distance = shape.Cuts ? std::max(distance, -shape.Distance(point)) : std::min(distance, shape.Distance(point));
    return distance;
}

// ---- the table ----

struct IconTable {
    std::vector<std::string> Names;
    std::vector<IconDrawing> Drawings;

    IconTable() {
        const std::filesystem::path file = Files::Root() / "content/interface/Icons.txt";
        std::istringstream lines(Files::Read(file).value_or(""));
        int number = 0;
        for (std::string line; std::getline(lines, line);) {
            ++number;
            if (!line.empty() && line[0] != '#' && !ReadIcon(line))
                Log::Error(file.string(), ":", number, ": not an icon: ", line);
        }
    }

private:
    bool ReadIcon(const std::string& line) {
        std::istringstream words(line);
        std::string name, part;
        words >> name;
        IconDrawing drawing;
        while (std::getline(words, part, ';')) {
            // A part with "= name" takes over another icon's drawing. That icon must stand on an
            // earlier line, and its drawing replaces the parts before it on this line, so the copy
            // belongs first.
            if (const size_t copy = part.find("= "); copy != part.npos) {
                const auto original = std::ranges::find(Names, part.substr(copy + 2));
                if (original == Names.end()) return false;
                drawing = Drawings[size_t(original - Names.begin())];
            } else if (std::optional<FlatShape> shape = FlatShape::Read(part)) {
                drawing.push_back(std::move(*shape));
            } else {
                return false;
            }
        }
        // Both lists grow together, after the last part was read, so a refused line leaves neither
        // a name without a drawing nor half an icon.
        Names.push_back(name);
        Drawings.push_back(std::move(drawing));
        return true;
    }
};

const IconTable& Table() {
    static const IconTable table;
    return table;
}

// ---- the texture ----

std::shared_ptr<const Texture> DrawAll() {
    const IconTable& table = Table();
    // Rounds up to whole rows: 23 icons take (23 + 9) / 10 = 3 rows, a texture of 640 by 192
    // texels.
    const int count = int(table.Names.size()), rows = (count + Columns - 1) / Columns, width = Columns * Cell;
    std::vector<std::byte> texels(size_t(width * rows * Cell));
    // Each icon writes just its own cell, so they can be drawn at once. Complete waits for them
    // before the texels are used.
    ParallelFor(count, 1, [&](int icon) {
        const int left = icon % Columns * Cell, low = icon / Columns * Cell;
        for (int y = 0; y < Cell; ++y)
            for (int x = 0; x < Cell; ++x) {
                const Vec2 place =
                    (Vec2(x, Cell - 1 - y) + 0.5f) * ((Units + 2 * Around) / Cell) - Around;  // y is down in the table
                // The edge is 128. At 4 units inside it is 128 + 127 = 255, at 4 units outside it
                // is 1, and what lies further off is clamped.
                const float light = 128 - Distance(table.Drawings[size_t(icon)], place) * (127 / Spread);
                texels[size_t((low + y) * width + left + x)] = std::byte(std::clamp(ToInt(light), 0, 255));
            }
    }).Complete();
    return Texture::Create(
        {.Width = width, .Height = rows * Cell, .Format = TextureFormat::R8, .Filter = TextureFilter::Linear}, texels);
}

std::map<std::string, std::shared_ptr<const Sprite>, std::less<>> MakeSprites() {
    const std::shared_ptr<const Texture> texture = DrawAll();
    // The sprite leaves out the room around: 2 of 36 units on each side, about 3.6 of 64 texels.
    const Vec2 cell = Vec2(Cell) / texture->Size(), around = cell * (Around / (Units + 2 * Around));
    std::map<std::string, std::shared_ptr<const Sprite>, std::less<>> sprites;
    for (int i = 0; i < int(Table().Names.size()); ++i) {
        const Vec2 corner = Vec2(i % Columns, i / Columns) * cell;
        sprites[Table().Names[size_t(i)]] =
            std::make_shared<const Sprite>(Sprite{.Texture = texture,
                                                  .Part = {corner + around, corner + cell - around},
                                                  .Size = Vec2(Units),
                                                  .Outline = Spread});
    }
    return sprites;
}

}  // namespace

std::shared_ptr<const Sprite> Icons::Get(std::string_view name) {
    static const auto sprites = MakeSprites();
    const auto found = sprites.find(name);
    if (found != sprites.end()) return found->second;
    Log::Error("no icon is called ", name);
    return nullptr;
}

const std::vector<std::string>& Icons::Names() { return Table().Names; }

}  // namespace content
