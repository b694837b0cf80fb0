#pragma once
#include "engine/core/Maths.h"

#include <optional>
#include <string>
#include <vector>

namespace content::modelling {

/// A flat shape from a few words: icons and pictures are drawn with them. Any unit, degrees.
///
///     p x,y x,y …          polygon              c x,y r              disc
///     l w x,y x,y …        line of width w      o x,y r w            ring of width w
///     b x,y w,h r          box, centre, corners rounded by r
///     a x,y r w from to    arc, clockwise from the right when y points down
///
/// A minus before it says that it cuts.
struct FlatShape {
    char Kind;
    bool Cuts;
    std::vector<float> Numbers;

    static std::optional<FlatShape> Read(const std::string& words);
    float Distance(engine::Vec2 point) const;  ///< To its edge; negative inside.
};

}  // namespace content::modelling
