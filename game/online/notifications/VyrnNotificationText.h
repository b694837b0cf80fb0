#pragma once
#include "engine/scene/Resources.h"
#include "game/foundation/chance/ShuffleBag.h"
#include "game/language/Sentence.h"

#include <vector>

namespace game {

/// Who writes, and what: one of several texts, each before any comes again.
struct NotificationLines {
    std::shared_ptr<Sentence> Title;
    std::vector<std::shared_ptr<Sentence>> Messages;

    bool IsValid() const { return Title && !Messages.empty(); }
    std::string GetTitle(Language language) const;
    std::string GetMessage(Language language);

private:
    ShuffleBag<std::shared_ptr<Sentence>> _messageBag;
};

/// For who has been away: the city writes to the one it knows.
struct AbsenceLines {
    NotificationLines Neutral, Hero, Villain;

    NotificationLines& Resolve(int reputation, int threshold);
};

/// What the game says to a player who isn't there.
class VyrnNotificationText : public DataAsset {
public:
    std::shared_ptr<Sentence> ChannelName, ChannelDescription;
    NotificationLines Comeback, DailyReward, LuckyDraw;
    AbsenceLines EarlyAbsence, MidAbsence, LateAbsence, LongAbsence;

    AbsenceLines& Absence(int day);
};

}  // namespace game
