#pragma once
#include "content/people/Townsfolk.h"

namespace content {

/// A dog on a leash: trots beside whom it belongs to, stops to sniff, wags.
void AddDog(const Townsman& owner, engine::RandomSource& random);

}  // namespace content
