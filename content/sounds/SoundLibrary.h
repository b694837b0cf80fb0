#pragma once

namespace content {

/// All sounds of the game. They are made by code, once, and kept in the cache folder; one that is wanted before it was
/// made is made at once. Each is a resource:
///
///     Resources::Load<Sound>("sounds/hero/punch")             all variants in one container
///     Resources::Load<SoundClip>("sounds/hero/punch-2")       one of them
///     AudioSelector{"hero", "punch", 1}                       the same as game code names it
class SoundLibrary {
public:
    /// Names them to `Resources` and sets up the mixer.
    static void Register();

    /// Makes beside the game what the cache lacks, first what the player hears first.
    static void MakeMissing();

    /// Removes from the cache what older versions of the game made.
    static void RemoveOld();
};

}  // namespace content
