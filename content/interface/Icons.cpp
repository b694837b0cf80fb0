#include "content/interface/Icons.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/jobs/Jobs.h"
#include "engine/platform/Files.h"
#include "engine/render/Texture.h"

#include <algorithm>
#include <map>
#include <sstream>

namespace content {

using namespace engine;

namespace {

constexpr int Cell = 64, Columns = 10;   // texels of an icon, icons in a row
constexpr float Units = 32, Around = 2;  // of an icon, and room around it
constexpr float Spread = 4;              // units from the edge to the brightest and darkest texel
constexpr float Corner = 0.35f;          // polygons reach so much further than their corners

// ---- shapes ----

struct IconShape {
    char Kind;
    bool Cuts;
    std::vector<float> Numbers;
};
using IconDrawing = std::vector<IconShape>;

float ToSegment(Vec2 point, Vec2 from, Vec2 to) {
    const Vec2 way = to - from;
    const float length = glm::dot(way, way), t = length > 0 ? Clamp01(glm::dot(point - from, way) / length) : 0;
    return glm::distance(point, from + way * t);
}

std::span<const Vec2> Points(const std::vector<float>& numbers, size_t first) {
    return {reinterpret_cast<const Vec2*>(numbers.data() + first), (numbers.size() - first) / 2};
}

float ToBox(Vec2 point, Vec2 center, Vec2 size, float radius) {
    const Vec2 q = glm::abs(point - center) - size * 0.5f + radius;
    return std::min(std::max(q.x, q.y), 0.f) + glm::length(glm::max(q, Vec2(0))) - radius;
}

float ToLine(Vec2 point, std::span<const Vec2> line, float width) {
    float nearest = 1e9f;
    for (size_t i = 1; i < line.size(); ++i) nearest = std::min(nearest, ToSegment(point, line[i - 1], line[i]));
    return nearest - width / 2;
}

float ToArc(Vec2 point, Vec2 center, float radius, float width, float from, float to) {
    const Vec2 way = point - center;
    const float middle = Radians((from + to) / 2), half = Radians((to - from) / 2);
    const float off = std::remainder(std::atan2(way.y, way.x) - middle, 2 * Pi);
    if (std::fabs(off) <= half) return std::fabs(glm::length(way) - radius) - width / 2;
    const float end = middle + std::copysign(half, off);
    return glm::distance(way, radius * Vec2(std::cos(end), std::sin(end))) - width / 2;
}

float ToPolygon(Vec2 point, std::span<const Vec2> corners) {
    float nearest = 1e9f;
    bool inside = false;
    for (size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
        const Vec2 a = corners[i], b = corners[j];
        nearest = std::min(nearest, ToSegment(point, a, b));
        if ((a.y > point.y) != (b.y > point.y) && point.x < (b.x - a.x) * (point.y - a.y) / (b.y - a.y) + a.x)
            inside = !inside;
    }
    return inside ? -nearest : nearest;
}

/// From a point to the edge of a shape; negative inside.
float Distance(const IconShape& shape, Vec2 point) {
    const std::vector<float>& n = shape.Numbers;
    switch (shape.Kind) {
        case 'c': return glm::distance(point, Vec2(n[0], n[1])) - n[2];
        case 'o': return std::fabs(glm::distance(point, Vec2(n[0], n[1])) - n[2]) - n[3] / 2;
        case 'b': return ToBox(point, {n[0], n[1]}, {n[2], n[3]}, n[4]);
        case 'l': return ToLine(point, Points(n, 1), n[0]);
        case 'a': return ToArc(point, {n[0], n[1]}, n[2], n[3], n[4], n[5]);
        default: return ToPolygon(point, Points(n, 0)) - (shape.Cuts ? 0 : Corner);
    }
}

float Distance(const IconDrawing& drawing, Vec2 point) {
    float distance = 1e9f;
    for (const IconShape& shape : drawing)
        distance =
            shape.Cuts ? std::max(distance, -Distance(shape, point)) : std::min(distance, Distance(shape, point));
    return distance;
}

// ---- the table ----

size_t LeastNumbers(char kind) {
    switch (kind) {
        case 'c': return 3;
        case 'o': return 4;
        case 'b':
        case 'l': return 5;
        case 'p':
        case 'a': return 6;
        default: return ~size_t(0);
    }
}

/// One shape, as "-c 16,19 2.4". False: it isn't one.
bool ReadShape(const std::string& text, IconDrawing& drawing) {
    std::istringstream words(text);
    std::string kind, word;
    words >> kind;
    IconShape shape{kind.empty() ? ' ' : kind.back(), kind.starts_with('-'), {}};
    while (words >> word) {
        std::ranges::replace(word, ',', ' ');
        std::istringstream numbers(word);
        for (std::string number; numbers >> number;) shape.Numbers.push_back(float(ToNumber(number).value_or(0)));
    }
    if (shape.Numbers.size() < LeastNumbers(shape.Kind)) return false;
    drawing.push_back(std::move(shape));
    return true;
}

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
            if (const size_t copy = part.find("= "); copy != part.npos) {
                const auto original = std::ranges::find(Names, part.substr(copy + 2));
                if (original == Names.end()) return false;
                drawing = Drawings[size_t(original - Names.begin())];
            } else if (!ReadShape(part, drawing)) {
                return false;
            }
        }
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
    const int count = int(table.Names.size()), rows = (count + Columns - 1) / Columns, width = Columns * Cell;
    std::vector<std::byte> texels(size_t(width * rows * Cell));
    ParallelFor(count, 1, [&](int icon) {
        const int left = icon % Columns * Cell, low = icon / Columns * Cell;
        for (int y = 0; y < Cell; ++y)
            for (int x = 0; x < Cell; ++x) {
                const Vec2 place =
                    (Vec2(x, Cell - 1 - y) + 0.5f) * ((Units + 2 * Around) / Cell) - Around;  // y is down in the table
                const float light = 128 - Distance(table.Drawings[size_t(icon)], place) * (127 / Spread);
                texels[size_t((low + y) * width + left + x)] = std::byte(std::clamp(ToInt(light), 0, 255));
            }
    }).Complete();
    return Texture::Create(
        {.Width = width, .Height = rows * Cell, .Format = TextureFormat::R8, .Filter = TextureFilter::Linear}, texels);
}

std::map<std::string, std::shared_ptr<const Sprite>, std::less<>> MakeSprites() {
    const std::shared_ptr<const Texture> texture = DrawAll();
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
