#pragma once
// What several foes are made of.
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"

namespace content::foes {

using namespace modelling;

inline constexpr Ink Shell{0x3A364B, Finish::Coat}, Bone{0xD9D1BE, Finish::Coat}, Acid{0xD2FF3C, Finish::Glow},
    Gear{0x262631}, Nullite{0x8A48FF, Finish::Gem};

/// A crooked line on a surface, with thin ends: cracks, veins, gold seams.
void AddCrack(Solid& body, Side side, const std::vector<Vec2>& line, float width, Ink ink, float lift);

/// Makes a finished model larger, pivots included.
inline void Grow(Model& t, float by) {
    for (Model::Part& part : t.Parts) {
        part.Pivot *= by;
        part.Form.Scale(by);
    }
}

inline std::string Sided(std::string_view part, float side) {
    return std::string(part) + (side < 0 ? " left" : " right");
}

}  // namespace content::foes
