#pragma once

namespace content {

/// How many are about at an hour, and what they do: of a street of shops and cafés round the player.
struct Bustle {
    float Hour, People;
    float Groups, Sit, Window, Stand, Jog, Dogs;  ///< Groups of two or three who talk; single people.
    float Hurry;                                  ///< Times the usual pace.

    static Bustle At(float hour, float rain);
};

}  // namespace content
