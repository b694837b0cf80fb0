#pragma once
#include "engine/core/Maths.h"

namespace content::modelling {

using engine::Color, engine::Mat4, engine::Vec2, engine::Vec3;

/// How a face behaves in the light. content/shaders/Model.glsl knows them by number.
enum class Finish : uint8_t {
    Plain,
    Coat,      ///< With a faint gloss: lacquer, hulls, porcelain.
    Paint,     ///< Gloss, in the colour that each copy has for itself.
    Trim,      ///< Flat, in the copy's second colour.
    Glass,     ///< Dark, mirrors the sky.
    HeadLamp,  ///< Weak by day, strong at night.
    TailLamp,
    BlinkA,  ///< Sirens and beacons: one half,
    BlinkB,  ///< and the other, in turn.
    Glow,    ///< Always shines in its own colour.
    Gem,     ///< Crystal and ember: shines, yet shows its facets.
    Beam,    ///< Light in the air at night, strongest at the part's pivot.
    Punched,
    Ribbon,
    Curtain,  ///< Walls with windows by formula, counted from the world's origin: single ones, bands, all of glass.
    Water,
    Lawn,
    Flood,   ///< Lit from below at night.
    Slabs,   ///< Ground of plates, 4 m wide.
    Neon,    ///< Weak by day, bright at night.
    Cloth,   ///< Moves in the wind.
    Signal,  ///< Traffic lights: they burn in turn, each known by its colour.
    Planks,  ///< A floor of boards that lie along z.
    Ashlar,  ///< Lit like `Flood`: a wall along z, of large stones.
    Thread,  ///< Lit like `Flood`: a smooth bar that is never thinner than a pixel.
};

/// It mirrors nothing, though it may shine by itself: the keyword MATTE of the shader.
constexpr bool IsMatte(Finish finish) {
    switch (finish) {
        case Finish::Plain:
        case Finish::Trim:
        case Finish::HeadLamp:
        case Finish::TailLamp:
        case Finish::Glow:
        case Finish::Lawn:
        case Finish::Flood:
        case Finish::Slabs:
        case Finish::Neon:
        case Finish::Cloth:
        case Finish::Signal:
        case Finish::Planks:
        case Finish::Ashlar:
        case Finish::Thread: return true;
        default: return false;
    }
}

/// What a face wears.
struct Ink {
    Color Color = engine::White;
    modelling::Finish Finish = Finish::Plain;

    constexpr Ink() = default;
    constexpr explicit Ink(uint32_t rgb, modelling::Finish finish = Finish::Plain)
        : Color(engine::Color::Hex(rgb)), Finish(finish) {}

    constexpr Ink Shade(float by) const {
        Ink ink = *this;
        ink.Color = {std::min(Color.r * by, 1.f), std::min(Color.g * by, 1.f), std::min(Color.b * by, 1.f), 1};
        return ink;
    }
};

}  // namespace content::modelling
