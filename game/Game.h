#pragma once

namespace engine {}
namespace game {
using namespace engine;
}  // namespace game
