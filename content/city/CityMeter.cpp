/*
 * Shows a live text on the load of the city. The enabled state of one CanvasGroup is the switch:
 * F3 flips it, and a caller holding Shown() can do the same. Each frame OnFrame reads that state,
 * builds the panel when it is first needed, shows or hides it to match, and fills it with a fresh
 * Report() while it is visible.
 */
#include "content/city/CityMeter.h"

#include "content/Scenes.h"
#include "content/interface/Palette.h"
#include "content/interface/Panel.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"
#include "engine/input/Input.h"
#include "engine/render/Rendering.h"
#include "engine/ui/Canvas.h"
#include "game/city/drawing/CityRenderers.h"
#include "game/city/drawing/StaticLODManager.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/online/presence/DiscordPresenceManager.h"

#include <algorithm>

namespace content {

using engine::Concat, engine::ToText, game::ChunkLODLevel, game::GPURendererManager;

void CityMeter::OnCreated() {
    _shown = Object()->Add<engine::CanvasGroup>();
    _shown->SetEnabled(false);
}

void CityMeter::OnFrame() {
    // HasTools guards only the key; enabling the group through Shown() works without it.
    if (HasTools && engine::Input::WasPressed(engine::Control::F3)) _shown->SetEnabled(!_shown->IsEnabled());
    const bool isShown = _shown->IsEnabled();
    // Built on the first frame that has to show it, so a session that leaves the meter closed
    // creates no panel or text.
    if (isShown && !_text) {
        const Panel panel = Panel::Screen("city meter", 900, Object()).Group("list", {TL, 690, 40, 860, 264});
        panel.Plate("back", {}, Glass);
        _text = panel.Text("text", {TL, 40, 16, 800, 232}, "", type::Small,
                           {.Lines = 7, .Height = engine::VerticalAlign::Top});
    }
    if (!_text) return;
    _text->Object()->Parent()->SetActive(isShown);
    if (isShown) _text->Set(Report());
}

std::string CityMeter::Report() const {
    std::string text = "chunks";
    const auto chunks = game::TavroChunksGlobal::Instance()->AllChunks();
    // Goes through the enum itself, so a new level appears in the report without a change here. A
    // level without chunks shows 0.
    for (const ChunkLODLevel level : engine::EnumValues<ChunkLODLevel>())
        text += Concat("  ", engine::EnumName(level), " ",
                       std::ranges::count(chunks, level, [](const auto& chunk) { return chunk->CurrentLOD; }));

    const GPURendererManager& manager = *GPURendererManager::Instance();
    const auto sum = [](const auto& batches) {
        int count = 0;
        for (const auto& batch : batches) count += batch->Count();
        return count;
    };
    const engine::Rendering::Counts drawn = engine::Rendering::Drawn();
    text += Concat("\nprops ", sum(manager.Batches()), " of ", game::StaticLODManager::Instance()->ItemCount(),
                   "\nbuildings ", sum(manager.DynamicBatches()), "  boxes ",
                   game::CityRenderers::Instance()->BuildingRenderer->BoxCount(), "\ndraws ", drawn.Draws,
                   "  instances ", drawn.Instances, "  triangles ", drawn.Triangles, "\nsteps ");
    for (const float time : manager.TickTimes) text += Concat(ToText(time, 2), "  ");
    text += "ms";
    // Can be null; the report then ends with the step times.
    const auto presence = game::DiscordPresenceManager::Instance();
    return presence ? text + "\n" + presence->Describe() : text;
}

}  // namespace content
