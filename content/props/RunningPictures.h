#pragma once
#include <memory>
#include <vector>

namespace engine {
class Texture;
}

namespace content {

/// What runs on the animated billboards of the city, back and forth. Each picture holds three banners, one above the
/// other: the board shows one of them for a while.
const std::vector<std::shared_ptr<engine::Texture>>& RunningPictures();

}  // namespace content
