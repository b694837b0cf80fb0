/*
 * Picks the words of a notification: the days away choose a group, reputation a set within it, and
 * a shuffle bag the message.
 */
#include "game/online/notifications/VyrnNotificationText.h"

namespace game {

std::string NotificationLines::GetTitle(Language language) const {
    return Title ? Title->GetSentence(language) : std::string();
}

std::string NotificationLines::GetMessage(Language language) {
    // Filled at the first request; later calls go on drawing from the same bag.
    if (!_messageBag.isInitialized()) _messageBag.Initialize(Messages);
    const std::shared_ptr<Sentence> message = _messageBag.GetNext();
    return message ? message->GetSentence(language) : std::string();
}

NotificationLines& AbsenceLines::Resolve(int reputation, int threshold) {
    // With a threshold of 250, 250 is a hero, −250 a villain and 249 neutral. A set without title
    // or messages falls back to Neutral.
    if (reputation >= threshold && Hero.IsValid()) return Hero;
    if (reputation <= -threshold && Villain.IsValid()) return Villain;
    return Neutral;
}

AbsenceLines& VyrnNotificationText::Absence(int day) {
    if (day <= 1) return EarlyAbsence;
    if (day <= 3) return MidAbsence;
    return day <= 5 ? LateAbsence : LongAbsence;
}

}  // namespace game
