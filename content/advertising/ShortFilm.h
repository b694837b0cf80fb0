#pragma once
// Advertising without advertisers: companies of the city show what they do with him around.

namespace content {

/// From here on a film of the game's own shows wherever an ad would.
void ShowOwnFilms();

/// Who shows ads, for the whole run; each scene that has a place for them asks for it.
void AddAds();

}  // namespace content
