#pragma once
// Advertising without advertisers: companies of the city show what they do with him around.

namespace content {

/// From here on a film of the game's own shows wherever an ad would.
void ShowOwnFilms();

}  // namespace content
