#pragma once
#include "engine/video/VideoClip.h"

#include <initializer_list>
#include <memory>
#include <string_view>

namespace content {

/// A short film of the game for its menus, by the name of its file in this folder. The game films itself, 480x270 at 30
/// pictures a second; a script says when, for how many seconds:
///
///     2 film burst 3
std::shared_ptr<engine::VideoClip> Preview(std::string_view name);
/// Several of them, one after the other.
std::shared_ptr<engine::VideoClip> Preview(std::initializer_list<std::string_view> names);

}  // namespace content
