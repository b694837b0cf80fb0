#pragma once
// What a tool that has texts translated needs to know. The game itself never asks anybody for a translation.
#include "engine/scene/Resources.h"
#include "game/Game.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace game {

/// Those after `GoogleCloud` are language models, which take instructions.
enum class TranslatorProvider : int32_t { FreeGoogle, GoogleCloud, Claude, ChatGPT, Ollama };

struct TranslatorPreset {
    std::string Name;  ///< Blank: the provider's.
    bool Enabled = false;
    TranslatorProvider Type = TranslatorProvider::FreeGoogle;
    std::string ApiKey;  ///< Whoever translates enters his own; none is ever stored with the game.
    std::string Server, Model;
    bool NoThink = false;                       ///< The model answers at once.
    bool Merge = false;                         ///< Several texts in one question.
    int Parallel = 0;                           ///< Questions at the same time.
    std::string Instruction, RetryInstruction;  ///< Blank: those of `TranslatorPrompt`.

    static TranslatorPreset Default(TranslatorProvider type);
    static std::string_view DefaultName(TranslatorProvider type);
    static std::string_view DefaultModel(TranslatorProvider type);  ///< Empty where there is no choice.

    bool IsLLM() const { return Type > TranslatorProvider::GoogleCloud; }
    std::string_view Label() const;
};

class TranslatorSettings : public DataAsset {
public:
    static constexpr std::string_view DEFAULT_SERVER = "http://localhost:11434";
    static constexpr std::string_view DEFAULT_CLAUDE_MODEL = "claude-opus-5", DEFAULT_OPENAI_MODEL = "gpt-4o-mini",
                                      DEFAULT_OLLAMA_MODEL = "qwen2.5:7b";
    static constexpr int DEFAULT_PARALLEL = 4;

    std::vector<TranslatorPreset> Presets;
    int Active = 0;  ///< The preset in use.
};

}  // namespace game
