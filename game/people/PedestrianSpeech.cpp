// What people say: `AIPedestrianController`'s voice.
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "game/cinematics/subtitles/SubtitlePlayer.h"
#include "game/hero/VyrnState.h"
#include "game/people/AIPedestrianController.h"
#include "game/people/NPCBehaviourLimits.h"
#include "game/people/PedestrianFace.h"
#include "game/population/CityAliveManager.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/session/progress/ProgressStore.h"

#include <algorithm>
#include <array>

namespace game {

/// Strangers only marvel at him; thanks have to be earned. What he has been through in the story gets about, too.
static std::shared_ptr<SubtitleData> KindWordsFrom(PedestrianVoice& voice) {
    constexpr int KnownForDeeds = 10;  // reputation
    constexpr float Tells = 0.5f, Thanks = 0.5f;
    // Half of the time he tries the news of the chapter before the current one. If there is some
    // and the reputation is 10 or more, that leaves a quarter each for thanks and praise; without
    // news those two share all of it.
    if (Random::Value() < Tells)
        if (const auto news = voice.News(ProgressStore::GetMainQuest().CurrentChapter - 1)) return news;
    const bool thanks =
        ProgressStore::Reputation() >= KnownForDeeds && !voice.Thanking.empty() && Random::Value() < Thanks;
    return thanks ? voice.Thanks() : voice.Praise();
}

/// Nobody repeats what others have just said.
static std::shared_ptr<SubtitleData> PraiseFrom(PedestrianVoice& voice) {
    // The number of tries is limited because a voice may have few lines: the fourth is taken even
    // if it was heard before.
    constexpr int Draws = 4;
    // Static, hence shared by all who praise: it holds the last five lines of the whole street,
    // not those of one man.
    static std::array<std::string, 5> heard;
    static size_t oldest = 0;
    std::shared_ptr<SubtitleData> line;
    std::string words;
    for (int i = 0; i < Draws; ++i) {
        line = KindWordsFrom(voice);
        // Nothing to say: returned at once, without pushing a line out of `heard`.
        if (!line) return line;
        // Compared by the English words, so the same sentence counts as heard even when it comes
        // from another person's voice data.
        words = line->GetSubtitle(0, Language::EN);
        if (std::ranges::find(heard, words) == heard.end()) break;
    }
    // A ring: the sixth line goes to index 5 % 5 = 0 and replaces the first.
    heard[oldest++ % heard.size()] = std::move(words);
    return line;
}

static bool IsAloft() {
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    return hero && !hero->isGrounded;
}

// `_cursing` stays set when the words are over, so the source has to be playing as well.
// TryCurseRetort takes away `_lastCurse` and ends it, too.
bool AIPedestrianController::IsCursing() const { return _cursing && _lastCurse && _voice && _voice->IsPlaying(); }

void AIPedestrianController::PlayVoice(VoiceKind type, bool overlap) {
    if (!_face || !_face->voiceData || !_voice || IsBlockedBySequence() || state == State::Custom) return;
    // Without `overlap` he lets his present words finish and the new ones are lost; they are not
    // queued.
    if (!overlap && _voice->IsPlaying()) return;
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    const bool isWanted = city && city->inHeat();
    // Leaves before the flags below are touched, so praise that is refused does not disturb a
    // curse still being spoken.
    if (type == VoiceKind::Praise && (isWanted || Terror::IsShaken(Object()->Position()))) return;
    _cursing = false;
    _praising = type == VoiceKind::Praise;
    const bool isCry = type == VoiceKind::Panic || type == VoiceKind::Struggle;
    // Set anew each time, because all he says comes from the same source: an alarm would otherwise
    // leave its range to the talk that follows.
    _voice->MaxDistance = type == VoiceKind::Alarm ? AlarmCarries : isCry ? CryCarries : TalkCarries;
    PedestrianVoice& voice = *_face->voiceData;
    // Limits praise and curses only in their sound; the face below changes all the same. Panic
    // asks CAN_SPEAK alone, whatever the gender.
    const auto maySpeak = [this] { return gender != NPCGender::Unknown && NPCBehaviourLimits::CAN_SPEAK(); };
    switch (type) {
        case VoiceKind::BumpReaction: {
            // Indexed by the value of `attitude`, so the entries have to follow the order of
            // NPCAttitude, and a new attitude needs one here.
            constexpr FaceExpression byAttitude[] = {FaceExpression::Fear, FaceExpression::Neutral,
                                                     FaceExpression::Angry};
            Say(voice.BumpReaction.GetClip(attitude));
            _face->SwitchExpression(byAttitude[size_t(attitude)]);
            break;
        }
        case VoiceKind::Struggle:
            Say(voice.Struggling());
            _face->SwitchExpression(FaceExpression::Fear);
            break;
        case VoiceKind::WhileDriving: Say(voice.Driving()); break;
        case VoiceKind::Praise:
            if (maySpeak()) Say(PraiseFrom(voice));
            _face->SwitchExpression(FaceExpression::Smile);
            break;
        case VoiceKind::Curse:
            if (maySpeak()) {
                // Kept for TryCurseRetort, by which the hero may answer it.
                Say(_lastCurse = IsAloft() ? voice.CurseAloft() : voice.Curse());
                _cursing = true;
            }
            _face->SwitchExpression(FaceExpression::Angry);
            break;
        case VoiceKind::Panic:
            if (NPCBehaviourLimits::CAN_SPEAK()) Say(voice.Panic());
            _face->SwitchExpression(FaceExpression::Fear);
            break;
        case VoiceKind::Relief:
            Say(voice.Relief());
            _face->SwitchExpression(FaceExpression::Smile);
            break;
        case VoiceKind::Alarm:  // whoever else has just spoken
            Say(voice.Alarm());
            _face->SwitchExpression(FaceExpression::Fear);
            break;
        case VoiceKind::Grunt:
            // A grunt is no line with subtitles, so it goes straight to the source and not through
            // Say.
            _voice->Resource = voice.GruntClip();
            _voice->Play();
            break;
        default: Log::Error("people have nothing to say of kind ", int(type));
    }
}

void AIPedestrianController::Say(const std::shared_ptr<SubtitleData>& line) {
    const Ref<SubtitlePlayer> player = SubtitlePlayer::Instance();
    // Without a player nothing is heard either, since the player is given the source along with
    // the line.
    if (!player) return;
    const auto& speakers = VyrnResource::Data()->NPCGender_Speaker;
    // A gender beyond the end of the table is spoken without a speaker, instead of reading past
    // it.
    const bool isKnown = size_t(gender) < speakers.size();
    player->Add(line, _voice, isKnown ? speakers[size_t(gender)] : nullptr, isShooter);
}

}  // namespace game
