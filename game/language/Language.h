#pragma once
#include "game/Game.h"

namespace game {

// clang-format off
/// The languages of the game's texts. The numbers are stored.
enum class Language {
    EN, ZH_CN, ES, PT_BR, RU, JA, KO, DE, FR, ID,
    TR, TH, VI, AR, HI, TA, HE, IT, PL, MS,
    BN, MY, HR, EL, ML, NE, RO, TL, UK,
};
// clang-format on

}  // namespace game
