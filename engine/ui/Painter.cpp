/*
 * Collects shapes and letters as quads in window pixels, sorted into batches that can be drawn
 * together. `Now` is the view in force: it places, fades and masks whatever is added, so it has to
 * be set before. Shapes and lines of text both drop what is too faint, work out the area they
 * cover and ask for a batch with that area. A batch is shared only where this doesn't change what
 * lies over what.
 */
#include "engine/ui/Painter.h"

#include "engine/core/Byte.h"
#include "engine/render/Material.h"
#include "engine/ui/text/Letters.h"

#include <algorithm>
#include <map>

namespace engine {
namespace {

constexpr float Invisible = 0.004f;  // less than one step of 255

Color FromTag(uint32_t rgba) { return Color::Hex(rgba >> 8, float(rgba & 0xFF) / 255); }

}  // namespace

// ---- views ----

Vec2 CanvasView::FromWindow(Vec2 pixel) const {
    // Solves pixel = Center + Right * x + Up * y for x and y. With Right (2, 0) and Up (0, 2), a
    // pixel (10, 6) away from the center is the point (5, 3). A view squeezed to nothing has no
    // answer and gives a point far away from any usual rectangle.
    const Vec2 way = pixel - Center;
    const float area = Right.x * Up.y - Right.y * Up.x;
    if (area == 0) return Vec2(1e9f);
    return Vec2(way.x * Up.y - way.y * Up.x, Right.x * way.y - Right.y * way.x) / area;
}

bool CanvasView::MaskShows(Vec2 pixel) const {
    // Shifts the pixel back along the slope, so that slanted edges can be compared as upright
    // ones: with a slope of 0.5, pixel (110, 20) counts as 100. The right edge no longer belongs
    // to the mask.
    const float leaning = pixel.x - Slant.z * pixel.y;
    return Mask.Contains(pixel) && leaning >= Slant.x && leaning < Slant.y;
}

// ---- painting ----

const std::shared_ptr<Material>& Painter::MaterialOf(std::string_view shader) {
    // One material for each name, since batches are matched by pointer. A map doesn't move its
    // entries, so the returned references stay good when others are added.
    static std::map<std::string, std::shared_ptr<Material>, std::less<>> materials;
    const auto found = materials.find(shader);
    return found != materials.end() ? found->second : materials.emplace(shader, Material::Create(shader)).first->second;
}

/// The last batch of this kind, unless something drawn after it lies where the new shape comes. None: nobody would
/// see it.
std::vector<Painter::Quad>* Painter::Find(const std::shared_ptr<Material>& material,
                                          const std::shared_ptr<const Texture>& texture, Rect area) {
    // Only the part that can be seen counts, so hidden overlaps don't split batches.
    area = {glm::max(area.Min, glm::max(Now.Mask.Min, Vec2(0))), glm::min(area.Max, glm::min(Now.Mask.Max, _window))};
    if (area.Min.x >= area.Max.x || area.Min.y >= area.Max.y) return nullptr;
    const auto liesOver = [&](const Rect& other) { return area.Overlaps(other); };
    // From the latest batch backwards. A matching one may take the shape even if they overlap,
    // because its quads keep their order. Any other that overlaps ends the search: in an older
    // batch, the shape would be drawn beneath it. So a second button joins the first one's batch
    // past the text on the first, as long as that text isn't where the second goes.
    for (size_t i = _layer->Used; i-- > 0;) {
        Batch& batch = _layer->Batches[i];
        if (batch.Material == material && batch.Texture == texture && batch.Masked == Now.Masked) {
            batch.Areas.push_back(area);
            batch.Bounds = {glm::min(batch.Bounds.Min, area.Min), glm::max(batch.Bounds.Max, area.Max)};
            return &batch.Quads;
        }
        if (liesOver(batch.Bounds) && std::ranges::any_of(batch.Areas, liesOver)) break;
    }
    // Batches beyond `Used` are left from before and are taken again, so everything in them has to
    // be set anew.
    if (_layer->Used == _layer->Batches.size()) _layer->Batches.emplace_back();
    Batch& batch = _layer->Batches[_layer->Used++];
    batch.Material = material;
    batch.Texture = texture;
    batch.Masked = Now.Masked;
    batch.Bounds = area;
    batch.Areas.assign(1, area);
    batch.Quads.clear();
    return &batch.Quads;
}

void Painter::Add(const std::shared_ptr<Material>& material, const ShapeNumbers& shape,
                  const std::shared_ptr<const Texture>& texture) {
    Color first = shape.First;
    first.a *= Now.Alpha;
    if (first.a < Invisible) return;
    Quad quad{};
    quad.Center = Now.ToWindow(shape.Center);
    // `Axis` is a direction, (1, 0) for a shape that isn't turned. With (0, 1) its right points
    // along the view's up, and its up along the view's left.
    quad.Right = Now.Right * shape.Axis.x + Now.Up * shape.Axis.y;
    quad.Up = Now.Up * shape.Axis.x - Now.Right * shape.Axis.y;
    const Vec2 half = shape.Size * 0.5f + shape.Room;
    // Half of the upright box around the turned shape, and a pixel more: half sizes of 10 and 10
    // turned by 45 degrees reach about 14.1 + 1. It includes `Room`, as something may be drawn
    // there too.
    const Vec2 reach = glm::abs(quad.Right) * half.x + glm::abs(quad.Up) * half.y + 1.f;
    std::vector<Quad>* const quads = Find(material, texture, {quad.Center - reach, quad.Center + reach});
    if (!quads) return;
    quad.Size = shape.Size;
    quad.Room = shape.Room;
    quad.Fill = shape.Fill;
    quad.Extra = shape.Extra;
    quad.A = shape.A;
    quad.B = shape.B;
    quad.Mask = Now.Mask;
    quad.Slant = Now.Slant;
    quad.First = ToBytes(first);
    quad.Second = ToBytes(shape.Second);
    quad.Third = ToBytes(shape.Third);
    quads->push_back(quad);
}

void Painter::AddLine(const ShapedText& text, const ShapedLine& line, const LineLook& look) {
    Color color = look.Color;
    color.a *= Now.Alpha;
    if (color.a < Invisible || line.Begin == line.End) return;
    // A texel of a bitmap is a pixel of the window unless the text grows, shrinks or turns.
    Quad quad{};
    // One texel in window pixels: letters rasterised at 40 for an em of 20, in a view that
    // doubles, come out at exactly 1. Nearly exact axes are replaced by exact ones; others get a
    // texel of room around each letter.
    quad.Right = Now.Right * (look.Em / look.Raster);
    quad.Up = Now.Up * (look.Em / look.Raster);
    const Vec2 off = glm::abs(quad.Right - Vec2(1, 0)) + glm::abs(quad.Up - Vec2(0, 1));
    const bool exact = off.x + off.y < 1e-3f;
    if (exact)
        quad.Right = {1, 0}, quad.Up = {0, 1};
    else
        quad.Room = Vec2(1);

    const Vec2 em(look.Em),
        middle = look.Feet + Vec2(line.Width + look.Gap * float(line.Gaps), text.Highest + text.Lowest) * em * 0.5f;
    // A little more than the line measures, 0.6 em in width and 0.3 em in height, for letters that
    // reach beyond their own space.
    const Vec2 half =
        Vec2(line.Width + look.Gap * float(line.Gaps) + 0.6f, text.Highest - text.Lowest + 0.3f) * em * 0.5f;
    const Vec2 center = Now.ToWindow(middle), reach = glm::abs(Now.Right) * half.x + glm::abs(Now.Up) * half.y;
    quad.Mask = Now.Mask;
    quad.Slant = Now.Slant;

    std::shared_ptr<const Texture> page;
    // All quads of a batch share one texture, so the letters of a line must come from a single
    // page. Each attempt begins with an empty `_line`.
    do {  // again from the start if the page is full in the middle of the line
        page = Letters::Page();
        LayLetters(text, line, look, color, quad, exact);
    } while (page != Letters::Page());
    // The keyword changes the material itself, so the stretched one is created apart from the
    // shared one in `MaterialOf`.
    static const std::shared_ptr<Material> sharp = MaterialOf("CanvasLetters"), stretched = [] {
        auto material = Material::Create("CanvasLetters");
        material->SetKeyword("STRETCHED", true);
        return material;
    }();
    if (std::vector<Quad>* const quads = Find(exact ? sharp : stretched, page, {center - reach, center + reach}))
        quads->insert(quads->end(), _line.begin(), _line.end());
}

// `quad` comes as a copy that already holds axes, room and mask; the loop sets only what differs
// between letters.
void Painter::LayLetters(const ShapedText& text, const ShapedLine& line, const LineLook& look, Color color, Quad quad,
                         bool exact) {
    Vec2 begin = Now.ToWindow(look.Feet);
    // Rounded once for the whole line, so that its letters stand on the same row of pixels.
    if (exact) begin.y = float(Round(begin.y));
    const uint32_t own = ToBytes(color);
    _line.clear();
    for (uint32_t i = line.Begin; i < line.End; ++i) {
        const ShapedLetter& letter = text.Letters[i];
        Vec2 pen = begin + (quad.Right * (letter.X + look.Gap * float(letter.Word)) + quad.Up * letter.Y) * look.Raster;
        int quarter = 0;
        if (exact) {
            // Letters stand on whole pixels, and the rest goes into the bitmap as the nearest
            // quarter: 10.4 becomes pixel 10 with quarter 2, while 10.9 becomes pixel 11 with
            // quarter 0.
            const float whole = std::floor(pen.x + 0.125f);
            quarter = std::clamp(ToInt((pen.x + 0.125f - whole) * 4), 0, 3);
            pen = {whole, float(Round(pen.y))};
        }
        const Letters::Bitmap bitmap = Letters::Get(letter, look.Raster * letter.Size, quarter);
        if (!bitmap.Width) continue;
        quad.Size = {bitmap.Width, bitmap.Height};
        // `Left` leads from the pen to the left edge and `Top` up to the upper edge: a bitmap of 8
        // x 12 with `Left` 1 and `Top` 12 has its center 5 to the right and 6 above.
        quad.Center =
            pen + quad.Right * (float(bitmap.Left) + quad.Size.x / 2) + quad.Up * (float(bitmap.Top) - quad.Size.y / 2);
        quad.A = {bitmap.At, bitmap.Width, bitmap.Height, 0};
        // 0 means that the letter has no colour of its own. One that has still fades with the
        // line.
        quad.First = letter.Color ? ToBytes(FromTag(letter.Color) * Color{1, 1, 1, color.a}) : own;
        _line.push_back(quad);
    }
}

}  // namespace engine
