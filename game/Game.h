#pragma once

namespace engine {}
namespace game { using namespace engine; }      // a name of the game's own hides the engine's
