#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"
#include "game/online/notices/NoticeFeed.h"

namespace engine {
class Button;
class CanvasGroup;
class Image;
class RawImage;
class Text;
}  // namespace engine

namespace game {

class LocalizedGlyvex;

/// What the game's authors have to say, on a page of the main menu. It opens by itself for who hasn't seen it. The feed
/// is asked for at most once an hour; in between, the last one counts, also after a new start.
class TAVRO_Notice : public Component, public OnlyOne<TAVRO_Notice> {
public:
    std::string feedUrl;         ///< That of the backend when it is empty.
    int cooldown = 60;           ///< Minutes that a feed is good for.
    int cooldownInterval = 120;  ///< Seconds between two questions at least, whoever wants to know.
    int popupPriority = 40;
    float popupFetchGrace = 8;  ///< Seconds that the greeting waits for the feed.

    std::shared_ptr<NoticeBoard> debugBoard;  ///< What a developer tries; the feed counts all the same.

    Ref<SceneObject> Announcement, noAnnouncement;  ///< One of them shows.
    Ref<Button> refresh;
    Ref<LocalizedGlyvex> titleText, contentText;
    Ref<Text> timeText;
    Ref<RawImage> mediaImage;
    Ref<CanvasGroup> mediaFrame;  ///< It comes when the picture is there.
    Ref<SceneObject> mediaPlace;  ///< The room for it, which a notice without a picture doesn't need.
    Ref<Button> actionButton;
    Ref<LocalizedGlyvex> actionButtonText;

    static constexpr const char *TIME_KEY = "_TAVRO_NOTICE", *DATA_KEY = "_TAVRO_NOTICE_DATA",
                                *SEEN_KEY = "_TAVRO_NOTICE_SEEN";

    void FetchMessage(bool forceRefresh, bool silent);
    void ForceRefresh() { FetchMessage(true, false); }
    void ClearCooldowns();
    const std::optional<NoticePayload>& Current() const { return _current; }
    bool IsNews() const { return _isNews; }  ///< The player should see it, and hasn't yet.
    void MarkSeen();

private:
    void OnStarted() override;

    bool IsFetchDue();
    Routine FetchRoutine(bool silent);
    void Apply(const std::string& feed);
    void Display(const std::string& feed);
    void DisplayNotice(std::optional<NoticePayload> notice);
    Routine ShowPicture(std::string address);
    void OpenMore();
    void Greet();
    Routine GreetWhenFetched();

    std::optional<NoticePayload> _current;
    bool _isNews = false;
    double _nextFetchTime = -10;  // game time
    RoutineHandle _fetch, _picture, _greeting;
};

}  // namespace game
