#pragma once
// Colours that things and places share. Magenta belongs to the hero and stands nowhere here.
#include "content/modelling/Ink.h"

namespace content::modelling::ink {

// What each copy colours for itself.
inline constexpr Ink Paint{0xFFFFFF, Finish::Paint}, Trim{0xFFFFFF, Finish::Trim}, Leaf = Trim;

inline constexpr Ink White{0xE2E0DA, Finish::Coat}, Steel{0xB4BAC2, Finish::Coat}, Enamel{0xD9482F, Finish::Coat},
    Brass{0xE3A93A, Finish::Coat}, Teal{0x21858F, Finish::Coat}, Coral{0xE05C42, Finish::Coat},
    Gold{0xF2B238, Finish::Coat}, Navy{0x385C8F, Finish::Coat}, Pane{0x1C2A38, Finish::Glass};
inline constexpr Ink Chalk{0xE2E0DA}, Dark{0x2A2D34}, Rubber{0x1E1F24}, Iron{0x3D4450}, Concrete{0xC9C3B6},
    Cream{0xEFE6D2}, Timber{0xB07A4A}, Bark{0x6E4E38};
inline constexpr Ink Lamp{0xFFF3D8, Finish::HeadLamp}, Beacon{0xFF3020, Finish::BlinkA}, Beam{0xFFC070, Finish::Beam};

// Of places.
inline constexpr Ink Granite{0xC9BFAC}, Sand{0xEDD49E}, Gravel{0xE0CBA2}, Road{0x75757D}, Line{0xF0EEE6},
    Wood{0xB98A5C}, Marble{0xE2E0DA, Finish::Flood}, Grass{0x669447, Finish::Lawn}, Paving{0xD2C9BA, Finish::Slabs},
    Pool{0x3FBFC4, Finish::Water}, GoldLight{0xFFC24A, Finish::Neon}, WhiteLight{0xFFF1D0, Finish::Neon};

}  // namespace content::modelling::ink
