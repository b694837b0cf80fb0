#pragma once
#include "content/destruction/Fracture.h"
#include "content/modelling/Model.h"

namespace content {

/// A model that breaks into its parts, and how they fly. What is called "stays …", and the first part, remain standing;
/// what is called "leaves" scatters where it lands, and withers.
class BrokenModel {
public:
    Fracture Pieces;
    float Ground = 0;  ///< Metres above its foot, where pieces come to rest.

    explicit BrokenModel(const modelling::Model& model);

    void Burst(float azimuth, float force);  ///< To all sides, most to one.
    /// It falls over as a whole about its foot; what hits the ground breaks off.
    void Topple(float azimuth);

private:
    struct Piece;
    template <class Move>
    void Record(float seconds, Move move);
    std::vector<Piece> Start() const;
    float Height() const;
    void Fly(Piece& piece) const;

    std::vector<bool> _stays, _withers;
};

}  // namespace content
