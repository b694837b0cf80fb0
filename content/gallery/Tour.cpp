#include "content/gallery/Tour.h"

#include "engine/core/Time.h"
#include "game/city/drawing/GPURendererManager.h"

namespace content {

void Tour::OnStarted() { _begin = engine::Time::UnscaledNow(); }

void Tour::OnFrame() {
    const int number = int(engine::Time::UnscaledNow() - _begin + 1e-3);
    if (std::exchange(_number, number) == number) return;
    Begin(size_t(number));
    game::GPURendererManager::ForceRender();  // the city must not show its levels for the last view
}

float Tour::Passed() const { return float(engine::Time::UnscaledNow() - _begin + 1e-3) - float(_number); }

}  // namespace content
