/*
 * Draws the goods of the shop windows into one picture, a tile for each shop. Every shop is
 * described by four short texts, one for each colour; Read turns them into shapes, and Brightness
 * stores how far a texel is from the nearest of them. The four colours fill the four channels of
 * the same texel. Shops are worked on in parallel, which needs no locks since each writes only to
 * its own tile.
 */
#include "content/city/ShopWindows.h"

#include "content/modelling/FlatShape.h"
#include "engine/core/Log.h"
#include "engine/jobs/Jobs.h"

#include <algorithm>
#include <array>
#include <sstream>

namespace content {

namespace {

using engine::Vec2, modelling::FlatShape;

/// Shapes of four colours, each over the ones before it, on 48 × 24 units: x to the right, y down to where the goods
/// stand. The middle, from (16, 8) on, is the shop's sign as well.
struct ShopWindow {
    const char *Name, *Teal, *Gold, *Coral, *Cream;
};
// The place in this list decides the tile: the sixth shop, index 5, is in column 1 of row 1 and
// starts at texel (256, 128). The number of shops must be a multiple of Columns, or the last row
// would have no room. Neighbouring literals join into one text, so a shape may be split between
// source lines as long as its blanks and semicolons remain.
constexpr ShopWindow Windows[] = {
    {"bakery", "p 34,17 45,17 43,24 36,24; b 7.5,22.8 12,2.4 0.5",
     "b 24,17.5 15,11 5; l 3 37,17 35.5,7; l 3 40,17 40,5; l 3 43,17 44.5,8", "b 7.5,17 10,2.6 0.4; c 7.5,11 1.5",
     "l 1.6 19,14 21,19; l 1.6 23,13.5 25,18.5; l 1.6 27,13.5 29,18.5; b 7.5,14 8,3.4 1; b 7.5,20 10,3.4 0.4"},
    {"books", "b 4,17 3.4,14 0.3; b 36,18 3.4,12 0.3; p 16.5,11 24,13 31.5,11 31.5,22.5 24,24 16.5,22.5",
     "b 7.8,18 3.4,12 0.3; b 43.6,18.5 3.4,11 0.3", "b 11.5,16 3.2,16 0.3; b 39.8,16.5 3.4,15 0.3",
     "p 17.5,9.5 23.6,11.5 23.6,22 17.5,20.5; p 30.5,9.5 24.4,11.5 24.4,22 30.5,20.5; b 11.5,12 3.2,1.2 0; b 39.8,12 "
     "3.4,1.2 0; "
     "b 4,13 3.4,1.2 0"},
    {"barber", "b 8,14 5,16 0.2; b 40,14 5,16 0.2; l 2.4 19,9.5 26.5,19; l 2.4 29,9.5 21.5,19",
     "b 8,5.2 6,2.4 1; b 8,22.8 6,2.4 1; b 40,5.2 6,2.4 1; b 40,22.8 6,2.4 1", "o 20,21 2.3 1.6; o 28,21 2.3 1.6",
     "p 5.9,10 10.1,7.4 10.1,10 5.9,12.6; p 5.9,15.5 10.1,12.9 10.1,15.5 5.9,18.1; p 37.9,10 42.1,7.4 42.1,10 "
     "37.9,12.6; "
     "p 37.9,15.5 42.1,12.9 42.1,15.5 37.9,18.1"},
    {"clothes", "p 4,6 7,5 9,5 12,6 14.5,11 12,12 11,10.5 11,19 5,19 5,10.5 4,12 1.5,11; b 8,22 1,5 0",
     "p 37,6 40,5 42,5 45,6 46.5,13 44.5,13.6 44,11 44.5,21 37.5,21 38,11 37.5,13.6 35.5,13; b 41,22.5 1,4 0",
     "p 21,8.5 22.5,8.5 24,10 25.5,8.5 27,8.5 26.8,13.5 31,23 17,23 21.2,13.5", "b 24,14 5.6,1.4 0.3; b 41,13 1,14 0"},
    {"flowers",
     "l 1.2 24,16 24,24; p 24,23 18.5,18.5 19,22.5; p 24,23 29.5,18.5 29,22.5; l 1.2 7,12 7,19; l 1.2 40,12 40,19; "
     "l 1 4,14 6,19; l 1 43,14 41,19",
     "c 7,10.5 2.8; c 37,13 2.4; c 43.5,12.5 2.6; b 40,21.5 8,5 1",
     "c 24,10.6 2.5; c 21,12.8 2.5; c 27,12.8 2.5; c 22.2,16 2.5; c 25.8,16 2.5; c 3.5,13 2.4; c 10.8,13 2.4; c 40,9.5 "
     "3; b 7,21.5 8,5 1",
     "c 24,13.6 2; c 7,10.5 1; c 40,9.5 1.1"},
    {"coffee", "b 8,18.5 9,9 3; l 1.8 12,18 15,14; a 3.6,18 3 1.4 90 270; b 8,13 4,1.8 0.6",
     "l 1.3 21.5,12 22.5,10.3 21.5,8.6; l 1.3 25.5,12 26.5,10.3 25.5,8.6; b 40,19 9,3 1; b 40,13.5 6,2.6 1",
     "p 17.5,13.5 28.5,13.5 27.5,20.5 25.5,22 20.5,22 18.5,20.5; o 29,16.8 2.3 1.4; c 40,11 1.3",
     "b 23,23 14,1.6 0.7; b 23,17 8,2 0; b 40,21.2 12,1 0.3; b 40,15.8 8,1 0.3; b 40,22.8 1.4,2.4 0"},
    {"fruit", "p 24.5,10 29.5,7.6 28,11; b 40,21.5 13,5 0.4",
     "b 8,21.5 13,5 0.4; c 36,17 2.3; c 40.2,17 2.3; c 44.4,17 2.3; c 38,13.4 2.3; "
     "c 42.3,13.4 2.3",
     "c 21,16 4.6; c 27,16 4.6; c 22.6,19 4.6; c 25.4,19 4.6; c 4,17 2.3; c 8,17 2.3; c 12,17 2.3; c 6,13.4 2.3; c "
     "10,13.4 2.3; c 8,9.8 2.3",
     "l 1.4 19,15 20,13.4"},
    {"toys", "b 5,21 6,6 0.5; p 36,22 46,22 46,16 42,16 42,12 38,12 38,16 36,16",
     "c 24,12.2 4.4; c 20.2,8.8 1.9; c 27.8,8.8 1.9; c 24,19.5 4.6; "
     "l 2.8 20,17 17.5,19.5; l 2.8 28,17 30.5,19.5; b 11,21.5 5,5 0.5",
     "c 8,14.5 3.6; c 38,22 2; c 44,22 2; b 44,14 1.8,5 0; c 24,12.6 1",
     "c 24,19.5 2.4; b 40,14 2,2 0; l 1.2 4.8,13.4 11.2,15.6; c 22.2,11 0.6; c 25.8,11 0.6"},
    {"music",
     "l 2 25.5,16 30.5,8.5; b 31,8 2.6,2.6 0.6; c 37,21 2.6; c 44,19 2.6; l 1.2 39,21 39,9 46,7 46,19; l 2.2 39,9.5 "
     "46,7.5",
     "c 21.5,19.5 4.4; c 25,16 3.3; b 8,12 13,1.4 0.6; b 8,23 13,1.4 0.6", "b 8,17.5 12,9.6 0.4; c 23,18 1.5",
     "l 1 3,13 6,22 9,13 12,22 13.5,16"},
    {"bicycles", "o 19.5,19.5 3.6 1.2; o 28.5,19.5 3.6 1.2; o 41,17 6 1.4; c 41,17 1",
     "p 3,20 3.5,15.5 6,13 10,13 13,16 13.5,20",
     "l 1.3 19.5,19.5 22.3,14 27,14 23.8,19.5 19.5,19.5; l 1.3 28.5,19.5 26.6,11.5 28.6,11; l 1.3 23.8,19.5 21.6,12.2",
     "l 1.4 20,12 23,12; l 0.6 41,12 41,22; l 0.6 36,17 46,17; l 1 6,14.5 5.6,19; l 1 9.5,14.5 10,19"},
    {"ice cream", "c 21.4,13 3; c 7,13 2.5; c 41,9.5 2.5",
     "p 19.5,15.5 28.5,15.5 24,24; p 4,15 10,15 7,23; p 38,15 44,15 41,23",
     "c 26.6,13 3; c 7,9.5 2.5; c 41,13 2.5; c 24,8.2 0.9",
     "c 24,11 2.7; l 0.6 22,16.5 25.5,20.5; l 0.6 26,16.5 22.5,20.5; b 24,15.4 9,1 0.4"},
    {"fish", "p 17,16 20,12.5 25,12 28,14.8 31.5,11.5 31,16.5 31.5,21 28,17.6 25,20.4 20,19.6",
     "p 2,20 4.5,17.5 8.5,17.5 10.5,19.4 13.5,17 13.5,23 10.5,20.8 8.5,22.6 4.5,22.6",
     "p 35,20 37.5,17.5 41.5,17.5 43.5,19.4 46.5,17 46.5,23 43.5,20.8 41.5,22.6 37.5,22.6; p 4,14 6,12 9,12 10.5,13.4 "
     "13,11.5 13,16 10.5,14.6 9,16 6,16",
     "c 20.4,15.2 0.8; l 0.8 23.6,13.5 24.4,16 23.6,18.6; b 24,23.6 47,1.6 0.5; c 5,19.4 0.5; c 38,19.4 0.5"},
};

constexpr int Columns = 4, Width = 256, Height = 128;  // texels of a picture
// One texel is 48 / 256 = 0.1875 units wide, which makes the 128 rows just 24 units high. Changing
// Width or Height alone would cut the drawings off or leave a blank strip.
constexpr float Units = 48;                            // across it
// This is 16 texels. A larger spread gives wider slopes but coarser steps of distance, as all of
// it must fit into one byte.
constexpr float Spread = 3;                            // units from an edge to the brightest and darkest texel

using Drawing = std::vector<FlatShape>;

Drawing Read(const char* text) {
    Drawing drawing;
    std::istringstream shapes(text);
    for (std::string words; std::getline(shapes, words, ';');) {
        // A text that cannot be read is logged and left out, and the other shapes of the drawing
        // stay. All but the first begin with the blank after the semicolon.
        std::optional<FlatShape> shape = FlatShape::Read(words);
        if (shape)
            drawing.push_back(std::move(*shape));
        else
            engine::Log::Error("not a shape: ", words);
    }
    return drawing;
}

uint8_t Brightness(const Drawing& drawing, Vec2 place) {
    // Starting at Spread limits the distance outside, and makes an empty drawing dark everywhere.
    // The minimum joins overlapping shapes into one.
    float distance = Spread;
    for (const FlatShape& shape : drawing) distance = std::min(distance, shape.Distance(place));
    // An edge is 128 and 3 units outside it is 1; 1.5 units outside gives 64.5, cut to 64.
    // Distances below 0 are brighter, and the clamp holds those beyond -3 at 255, where the byte
    // would overflow.
    return uint8_t(std::clamp(128 - distance * (127 / Spread), 0.f, 255.f));
}

}  // namespace

engine::Picture ShopWindows() {
    constexpr int Rows = int(std::size(Windows)) / Columns;
    engine::Picture picture{Columns * Width, Rows * Height, {}};
    picture.Pixels.resize(size_t(picture.Width) * size_t(picture.Height) * 4);
    engine::ParallelFor(int(std::size(Windows)), 1, [&](int shop) {
        const ShopWindow& window = Windows[shop];
        // The order sets the channels: teal in red, gold in green, coral in blue and cream in
        // alpha. Alpha is thus a drawing like the rest and not an opacity.
        const std::array colors{Read(window.Teal), Read(window.Gold), Read(window.Coral), Read(window.Cream)};
        for (int y = 0; y < Height; ++y)
            for (int x = 0; x < Width; ++x) {
                // Rows are stored from the top down, as y in the drawings runs, so nothing is
                // flipped.
                const int row = shop / Columns * Height + y, column = shop % Columns * Width + x;
                uint8_t* const to = &picture.Pixels[size_t(row * picture.Width + column) * 4];
                // The middle of the texel, in units: the first one lies at 0.09375.
                const Vec2 place = (Vec2(x, y) + 0.5f) * (Units / Width);
                for (size_t color = 0; color < colors.size(); ++color) to[color] = Brightness(colors[color], place);
            }
    }).Complete();
    return picture;
}

}  // namespace content
