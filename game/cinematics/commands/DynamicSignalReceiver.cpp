/*
 * Turns the commands of a timeline marker into calls of game functions. OnMarker looks up each
 * name in a fixed table and hands the whole call to the SequenceCommand found there, which reads
 * the argument itself. Empty names are skipped and unknown ones logged, and the loop goes on.
 */
#include "game/cinematics/commands/DynamicSignalReceiver.h"

#include "engine/animation/Animator.h"
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "game/cinematics/commands/SequenceCommand.h"
#include "game/cinematics/commands/SequenceCommands.h"
#include "game/sky/TavroSkyStaticPreset.h"

#include <map>

namespace game {

static const std::map<std::string_view, SequenceCommand>& Commands() {
    using namespace SequenceCommands;
    // Built at the first call and then kept. The keys are views of string literals, which last as
    // long as the program; a view of a temporary string would dangle.
    static const std::map<std::string_view, SequenceCommand> commands{
        {"DebugLog", DebugLog},
        {"TriggerLightning", TriggerLightning},
        {"SwitchLighting", SwitchLighting},
        {"HeadLookIK", HeadLookIK},
        {"NulliteStoneSpawn", NulliteStoneSpawn},
        {"CreateSequenceHeadBlast", CreateSequenceHeadBlast},
        {"CreateSequenceBodyBlast", CreateSequenceBodyBlast},
        {"SetThermalLaser", SetThermalLaser},
        {"ResetLaser", ResetLaser},
    };
    return commands;
}

void DynamicSignalReceiver::OnMarker(const Marker& marker, Director&) {
    const auto* commands = marker.As<DynamicMethodMarker>();
    if (!commands) return;
    for (const MethodCallData& call : commands->methodCalls) {
        if (call.methodName.empty()) continue;
        // The match is exact, capitals included.
        const auto found = Commands().find(call.methodName);
        if (found == Commands().end())
            Log::Error("sequences know no command ", call.methodName);
        else
            Guarded(*this, "in the command " + call.methodName, [&] { found->second(call); });
    }
}

}  // namespace game
