#pragma once
#include <cstdint>

#include "content/figures/Figure.h"

namespace content {

/// Eight people who read at once, each with one strong colour: for the foreground, and to judge changes by.
std::vector<Look> Townspeople();

/// From whom a stranger is drawn.
enum class Crowd { Anybody, Women, Men, Swat, Thugs, Researchers };

/// Somebody nobody knows: the same seed gives the same person. Upper and lower clothes and shoes are dyed, in this
/// order: one body can be many people.
Look RandomPerson(uint64_t seed, Crowd from = Crowd::Anybody);

}  // namespace content
