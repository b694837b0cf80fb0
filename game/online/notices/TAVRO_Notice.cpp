/*
 * Fetches the feed of notices, keeps it in the preferences and fills the page in the main menu
 * with the best one. FetchMessage either starts FetchRoutine or, while the stored feed is fresh,
 * shows that one; both ways end in DisplayNotice, which sets `_current` and `_isNews` and starts
 * the picture. Greet queues a popup that waits for a running fetch and opens the page if there is
 * news. The handles `_fetch`, `_picture` and `_greeting` tell what is under way.
 */
#include "game/online/notices/TAVRO_Notice.h"

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/platform/Desktop.h"
#include "engine/platform/Http.h"
#include "engine/platform/Picture.h"
#include "engine/platform/Preferences.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/menus/LoadingOverlay.h"
#include "game/menus/MainMenuManager.h"
#include "game/menus/MenuPopupQueue.h"
#include "game/online/Backend.h"
#include "game/online/BackendApi.h"

#include <cstdio>

namespace game {

namespace {

// Nobody knows what a server sends: nothing larger than a notice needs.
const HttpLimits FeedLimits{.Seconds = 15, .Bytes = 256 << 10}, PictureLimits{.Seconds = 20, .Bytes = 4 << 20};
// A small file can unpack to a huge picture, so the decoder gets a limit of its own beside the one
// in bytes.
constexpr int LongestPictureSide = 2048;
constexpr double SettlesIn = 1;        // seconds that the player sees that something happens
// Alpha gains 1.2 a second, so the picture is fully there after about 0.83 seconds.
constexpr float ComesInSecond = 1.2f;  // of the picture

// Day, month and year come in local time and without leading zeros, such as 3.5.2024. Without a
// readable date the text is empty.
std::string DayOf(const std::string& published) {
    const std::optional<Moment> moment = Moment::Read(published);
    if (!moment) return {};
    const Date date = moment->In(Zone::Local);
    char text[32];
    std::snprintf(text, sizeof text, "%d.%d.%d", date.Day, date.Month, date.Year);
    return text;
}

}  // namespace

void TAVRO_Notice::OnStarted() {
    if (refresh) refresh->OnClick.Add(this, &TAVRO_Notice::ForceRefresh);
    if (actionButton) actionButton->OnClick.Add(this, &TAVRO_Notice::OpenMore);
    // The fetch has to start before Greet, whose CanShow looks at `_fetch` to know that news may
    // still come.
    FetchMessage(false, true);
    Greet();
}

// ---- asking ----

void TAVRO_Notice::FetchMessage(bool forceRefresh, bool silent) {
    // One fetch at a time: while it runs, even a forced call does nothing. A forced call skips
    // IsFetchDue and with it the stored feed, but FetchRoutine still keeps to `_nextFetchTime`.
    if (_fetch) return;
    if (forceRefresh || IsFetchDue()) StartRoutine(_fetch, FetchRoutine(silent));
}

// More than a question: when the answer is no, the stored feed has been put on the page; when it
// is yes and nothing shows yet, the page is set to empty until the feed comes. A missing or
// unreadable time counts as due. With a cooldown of 60 the stored feed is good for 3600 seconds.
bool TAVRO_Notice::IsFetchDue() {
    constexpr double SecondsPerMinute = 60;
    const std::optional<Moment> fetched = Moment::Read(Preferences::Text(TIME_KEY));
    if (!fetched || Clock::Now() > *fetched + cooldown * SecondsPerMinute) {
        if (!_current) DisplayNotice(std::nullopt);
        return true;
    }
    Display(Preferences::Text(DATA_KEY));
    return false;
}

Routine TAVRO_Notice::FetchRoutine(bool silent) {
    // The cover belongs to the coroutine and goes when that ends, so it stays through all the
    // waits below.
    const std::optional<CoveredScreen> covered = silent ? std::nullopt : std::optional<CoveredScreen>(std::in_place);
    if (Time::Now() > _nextFetchTime) {
        const std::string address = feedUrl.empty() ? Backend::Host() + std::string(Backend::NoticePath) : feedUrl;
        const HttpRequest request = HttpRequest::Get(
            BackendApi::ApiUri(address, {{std::string(Backend::SchemaField), Concat(NoticeVersionUtil::Version)}}),
            FeedLimits);
        while (!request.IsDone()) co_await NextFrame();
        if (request.Outcome() == HttpRequest::Success)
            Apply(request.Body());
        else
            Log::Warning("no feed of notices: ", request.Error());
        // This is set after failures too, so a server that doesn't answer isn't asked again at
        // once. A failure leaves the page and the stored feed as they were.
        _nextFetchTime = Time::Now() + cooldownInterval;
    }
    // Also when no request was made because the last one is too recent; the button would seem dead
    // otherwise.
    if (!silent) co_await Seconds(SettlesIn);
}

// Only a feed with content sets the time. An empty one takes the notice off the page and deletes
// the stored feed, so that it doesn't come back at the next start.
void TAVRO_Notice::Apply(const std::string& feed) {
    if (feed.empty() || feed == Backend::EmptyFeed) {
        DisplayNotice(std::nullopt);
        Preferences::Delete(DATA_KEY);
    } else {
        Display(feed);
        Preferences::Set(TIME_KEY, std::string_view(Clock::Now().Write()));
        Preferences::Set(DATA_KEY, std::string_view(feed));
    }
    Preferences::Flush();
}

// With SEEN_KEY gone, a notice that was seen counts as news again, though only from the next
// DisplayNotice on.
void TAVRO_Notice::ClearCooldowns() {
    for (const char* key : {TIME_KEY, DATA_KEY, SEEN_KEY}) Preferences::Delete(key);
    Preferences::Flush();
    _nextFetchTime = 0;
}

// ---- showing ----

void TAVRO_Notice::Display(const std::string& text) {
    const std::optional<NoticeFeed> feed = text.empty() ? std::nullopt : NoticeFeed::Read(text);
    const NoticePayload* const best = feed ? feed->Pick() : nullptr;
    // `best` points into `feed`, which ends with this method, so the notice is copied.
    DisplayNotice(best ? std::optional(*best) : std::nullopt);
}

void TAVRO_Notice::DisplayNotice(std::optional<NoticePayload> notice) {
    _current = std::move(notice);
    // Only the last seen id is kept: after A and then B were seen, A would be news again.
    // `_isNews` is true only with a notice in `_current`, and MarkSeen relies on that.
    _isNews = _current && (_current->showAlways || _current->id != Preferences::Text(SEEN_KEY));
    if (Announcement) Announcement->SetActive(_current.has_value());
    if (noAnnouncement) noAnnouncement->SetActive(!_current);
    // The old picture must stop before anything else is filled in, even when no notice follows, or
    // it could arrive on the page of another one.
    _picture.Stop();
    if (!_current) return;
    if (titleText) titleText->SetSentence(_current->title.ToSentence());
    if (contentText) contentText->SetSentence(_current->content.ToSentence());
    if (timeText) timeText->Set(DayOf(_current->publishedAt));
    if (actionButton) actionButton->Object()->SetActive(_current->HasAction());
    if (actionButtonText) actionButtonText->SetSentence(_current->buttonText.ToSentence());
    if (mediaFrame) mediaFrame->Alpha = 0;
    if (mediaPlace) mediaPlace->SetActive(!_current->media.empty());
    if (!_current->media.empty()) StartRoutine(_picture, ShowPicture(_current->media));
}

// The address comes by value because the coroutine outlives the call and needs a copy of its own.
Routine TAVRO_Notice::ShowPicture(std::string address) {
    const HttpRequest request = HttpRequest::Get(address, PictureLimits);
    while (!request.IsDone()) co_await NextFrame();
    const std::optional<Picture> picture = request.Outcome() == HttpRequest::Success
                                               ? Picture::DecodeForeign(request.Body(), LongestPictureSide)
                                               : std::nullopt;
    if (!picture) {
        // A request that succeeded has no error to tell, so an empty one means that the decoder
        // refused the data.
        Log::Warning("a notice goes without its picture: ",
                     request.Error().empty() ? "it is none, or too large" : request.Error());
        if (mediaPlace) mediaPlace->SetActive(false);
        co_return;
    }
    if (!mediaImage || !mediaFrame) co_return;
    mediaImage->Texture = Texture::Create(*picture);
    while (mediaFrame->Alpha < 1) {
        mediaFrame->Alpha = std::min(mediaFrame->Alpha + ComesInSecond * Time::UnscaledDelta(), 1.f);
        co_await NextFrame();
    }
}

/// Only web addresses open, whatever the feed says.
void TAVRO_Notice::OpenMore() {
    if (_current) Desktop::OpenLink(_current->moreInfo);
}

// ---- greeting ----

void TAVRO_Notice::MarkSeen() {
    // The exchange lets only the first call write; later ones return until DisplayNotice finds
    // news again.
    if (!std::exchange(_isNews, false)) return;
    Preferences::Set(SEEN_KEY, std::string_view(_current->id));
    Preferences::Flush();
}

void TAVRO_Notice::Greet() {
    // The queue keeps these functions, so they hold a Ref and ask whether the page still exists.
    const Ref<TAVRO_Notice> self(this);
    MenuPopupQueue::Enqueue({.Id = "notice",
                             .Priority = popupPriority,
                             .CanShow = [self] { return self && (self->_fetch || self->IsNews()); },
                             .Show = [self] { self->StartRoutine(self->_greeting, self->GreetWhenFetched()); },
                             .IsBusy =
                                 [self] {
        const Ref<MainMenuManager> menu = MainMenuManager::Instance();
        return self && (self->_greeting || (menu && menu->CurrentScreen() == MenuScreen::Notice));
                             }});
}

Routine TAVRO_Notice::GreetWhenFetched() {
    // It waits only while a fetch runs, for 8 seconds unless set otherwise, and in unscaled time,
    // so a paused game doesn't hold it up. With a stored feed there is no fetch and it goes on at
    // once.
    for (double left = popupFetchGrace; _fetch && left > 0; left -= double(Time::UnscaledDelta())) co_await NextFrame();
    if (!IsNews()) co_return;
    MarkSeen();
    if (const Ref<MainMenuManager> menu = MainMenuManager::Instance()) menu->OpenNotice();
}

}  // namespace game
