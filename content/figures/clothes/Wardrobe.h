#pragma once
#include "content/figures/clothes/Outfit.h"

/// Clothes to choose from. They combine with `+`, from the inside out: `Jeans(Navy) + TShirt(Orange) +
/// Sneakers(White)`.
namespace content::wear {

// For the legs
Outfit Jeans(Color colour), Trousers(Color colour), Leggings(Color colour), Shorts(Color colour), Skirt(Color colour);
// For the trunk
Outfit TShirt(Color colour), Shirt(Color colour), Blouse(Color colour), Hoodie(Color colour),
    Dress(Color colour, Color belt);
Outfit Jacket(Color colour, Color shirt), Blazer(Color colour, Color top), Coat(Color colour),
    OpenCoat(Color colour, Color below);
Outfit Tie(Color colour), Vest(Color colour), TankTop(Color colour), Overall(Color colour),
    ChestBand(Outfit top, Color band);
// For the feet
Outfit Sneakers(Color colour), Shoes(Color colour), Boots(Color colour), Socks(Color colour);
// For the hands
Outfit Gloves(Color colour);

}  // namespace content::wear
