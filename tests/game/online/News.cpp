// What the backend tells the game: notices, events, codes. It may say anything, or nothing.
#include "engine/core/Text.h"
#include "engine/platform/Clock.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/services/Network.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/TextField.h"
#include "game/language/LocalizedText.h"
#include "game/menus/LoadingOverlay.h"
#include "game/online/Backend.h"
#include "game/online/EventManager.h"
#include "game/online/notices/TAVRO_Notice.h"
#include "game/rewards/Redeemer.h"
#include "game/session/message/MessageBoxInstance.h"
#include "game/session/progress/ProgressStore.h"
#include "tests/Journal.h"
#include "tests/TestServer.h"

#include <gtest/gtest.h>

#include <mutex>

using namespace game;

namespace {

/// The game's own server, which says what the test wants.
class Backends : public testing::Test {
protected:
    Backends() {
        engine::Preferences::DeleteAll();
        engine::Network::Pretend = true;
        Backend::Use(_server.Address);
        engine::Clock::Set(Noon);
    }
    ~Backends() override {
        Backend::Use("");
        engine::Clock::FollowSystem();
        engine::Network::Pretend.reset();
    }
    void Say(TestServer::Answer answer) {
        const std::lock_guard lock(_guard);
        _answer = std::move(answer);
    }
    /// Lets it answer, and counts what it was asked.
    int Wait() {
        // Thirty frames make 1.5 seconds of game time, and the sleeps add at least 60 milliseconds
        // of real time in which the server can answer.
        for (int i = 0; i < 30; ++i) {
            RunFrames(1, 0.05f);
            usleep(2000);
        }
        const std::lock_guard lock(_guard);
        // Reading also sets the count to zero, so each call returns just the questions since the
        // last one.
        return std::exchange(_asked, 0);
    }
    std::string Address() const { return _server.Address; }

    const engine::Moment Noon = engine::Moment::Of({2030, 5, 1, 12}, engine::Zone::Universal);

private:
    std::mutex _guard;
    TestServer::Answer _answer;
    int _asked = 0;
    // Declared last, so it is destroyed first: its handler uses the lock, the answer and the
    // count, which must outlive it.
    TestServer _server{[this](const TestServer::Question& question) {
        const std::lock_guard lock(_guard);
        ++_asked;
        return question.Path.starts_with("/slow") ? TestServer::Answer{"404 Not Found"} : _answer;
    }};
};

/// A new start of the menu.
template <class T>
Ref<T> Begin() {
    // The old instance goes at once, but the preferences stay, so the new one finds what an
    // earlier start has stored.
    if (T::Instance()) DestroyNow(T::Instance()->Object());
    return engine::NewObject("news")->Add<T>();
}

std::string Feed(std::string_view notices, int schema = 1) {
    return engine::Concat("{\"schema\":", schema, ",\"notices\":[", notices, "]}");
}

std::string Shown() { return TAVRO_Notice::Instance()->Current() ? TAVRO_Notice::Instance()->Current()->id : "none"; }

}  // namespace

TEST_F(Backends, NoticesAreAskedForOnceAnHour) {
    Say({.Body = Feed(R"({"id":"a","title":{"def":"A"}},{"id":"b","priority":5,"title":{"def":"B"}})")});
    Begin<TAVRO_Notice>();
    EXPECT_EQ(Wait(), 1);
    // b stands second in the feed but has priority 5, so it is the one shown.
    EXPECT_EQ(Shown(), "b");
    EXPECT_TRUE(TAVRO_Notice::Instance()->IsNews());
    TAVRO_Notice::Instance()->MarkSeen();
    TAVRO_Notice::Instance()->ForceRefresh();
    EXPECT_EQ(Wait(), 0) << "he has just asked";
    EXPECT_FALSE(LoadingOverlay::IsShowing());

    // At 50 minutes a new start must live on the stored feed: no question, the same notice, and
    // MarkSeen remembered. At 65 minutes the hour is over, so it asks, gets the 500 and still has
    // stored text.
    engine::Clock::Set(Noon + 50 * 60);
    Say({"500 Broken"});
    Begin<TAVRO_Notice>();
    EXPECT_EQ(Wait(), 0);
    EXPECT_EQ(Shown(), "b");
    EXPECT_FALSE(TAVRO_Notice::Instance()->IsNews());
    engine::Clock::Set(Noon + 65 * 60);
    Begin<TAVRO_Notice>();
    EXPECT_EQ(Wait(), 1);
    EXPECT_NE(engine::Preferences::Text(TAVRO_Notice::DATA_KEY), "") << "a failure changes nothing";
}

TEST_F(Backends, NoticesMayBeNonsense) {
    // In the long feed the first five drop out: expired before Noon, not published until 2031, for
    // another platform, for a later version, and without title or content. An expiry date that
    // can't be read counts as none, so odd stays, and it wins over later by coming first.
    const struct {
        std::string Body;
        const char* Shown;
    } feeds[] = {{"<html>", "none"},
                 {Feed(R"({"id":"a","title":{"def":"A"}})", 2), "none"},
                 {Feed(R"({"id":"old","title":{"def":"A"},"expiresAt":"2030-04-30T00:00:00Z"},
                          {"id":"soon","title":{"def":"A"},"publishedAt":"2031-01-01T00:00:00Z"},
                          {"id":"phone","title":{"def":"A"},"platforms":["Android"]},
                          {"id":"newer","title":{"def":"A"},"minVersion":"99.1"},
                          {"id":"mute","buttonText":{"def":"A"}},
                          {"id":"odd","content":{"def":"A"},"expiresAt":"never","maxVersion":"99"},
                          {"id":"later","content":{"def":"A"}})"),
                  "odd"},
                 {std::string(300 << 10, 'x'), "odd"},  // too large: as if nothing had come
                 {"{}", "none"}};
    for (const auto& [body, shown] : feeds) {
        Say({.Body = body});
        // The clock stands at Noon for all rows, so without this the hourly limit would keep later
        // rows from asking.
        Begin<TAVRO_Notice>()->ClearCooldowns();
        TAVRO_Notice::Instance()->ForceRefresh();
        Wait();
        if (body.size() < 1000) EXPECT_EQ(Shown(), shown) << body;
    }
}

// Parts compare as numbers, so 1.10 is above 1.9. A missing part counts as zero, a letter after a
// number is ignored, and beta ranks below 0.1. Swapping the two sides must flip the sign.
TEST_F(Backends, VersionsCompareByTheirNumbers) {
    const struct {
        const char *A, *B;
        int Result;
    } cases[] = {{"1.10", "1.9", 1}, {"1.2", "1.2.0", 0}, {"2", "1.99.99", 1}, {"1.3b", "1.3", 0}, {"beta", "0.1", -1}};
    for (const auto& [a, b, result] : cases) {
        EXPECT_EQ(NoticeVersionUtil::CompareVersions(a, b), result) << a << " " << b;
        EXPECT_EQ(NoticeVersionUtil::CompareVersions(b, a), -result) << b << " " << a;
    }
}

TEST_F(Backends, AFeedComesBackAsItWasWritten) {
    NoticeBoard board;
    const auto title = std::make_shared<Sentence>("Hello");
    title->Translations = {{Language::FR, "Salut"}, {Language::DE, " "}};
    // One of the five survives: the second repeats an id, the third has a blank one, the fourth
    // has no text and the fifth is off. The platform named twice comes back once.
    board.notices = {{.id = "a", .title = title, .platforms = {NoticePlatform::Linux, NoticePlatform::Linux}},
                     {.id = "a", .title = title},
                     {.id = " ", .title = title},
                     {.id = "empty"},
                     {.id = "off", .enabled = false, .title = title}};
    const std::optional<NoticeFeed> feed = NoticeFeed::Read(NoticeFeedBuilder::BuildJson(board, false));
    ASSERT_TRUE(feed && feed->notices.size() == 1 && feed->Pick());
    EXPECT_EQ(feed->notices[0].platforms, std::vector<std::string>{"Linux"});
    const std::shared_ptr<Sentence> read = feed->notices[0].title.ToSentence();
    EXPECT_EQ(read->ToShow(Language::FR), "Salut");
    // A blank translation counts as none, so German falls back to the default text.
    EXPECT_EQ(read->ToShow(Language::DE), "Hello");
}

TEST_F(Backends, EventsAreAskedForOnceADay) {
    // Plays one start of the game and returns the number of questions, a space and the names of
    // the events entered; "1 " means that it asked and nothing was entered.
    const auto begin = [this] {
        const Ref<EventManager> events = engine::NewObject("events")->Add<EventManager>();
        for (const char* name : {"Winter", "summer"}) {
            events->events.push_back({.EventName = name});
            events->events.back().OnEventEnter.Add(events.Raw(), [name] { Note(name); });
        }
        const int asked = Wait();
        DestroyNow(events->Object());
        return engine::Concat(asked, " ", TakeJournal());
    };
    Say({.Body = "oops"});
    EXPECT_EQ(begin(), "1 ");
    // The clock has not moved since the unreadable answer, so that answer did not use up the day's
    // question. Blanks and case in the event's name do not matter.
    Say({.Body = R"({"event":" SUMMER "})"});
    EXPECT_EQ(begin(), "1 summer");
    engine::Clock::Set(Noon + 23.9 * 3600);
    EXPECT_EQ(begin(), "0 summer");
    engine::Clock::Set(Noon - 3600);
    EXPECT_EQ(begin(), "0 summer") << "a clock that was set back";
    engine::Clock::Set(Noon + 25 * 3600);
    Say({"503 Busy"});
    // Once the day is over, the old event is not used as a stopgap when the server fails.
    EXPECT_EQ(begin(), "1 ");
}

TEST_F(Backends, CodesAreNeverLost) {
    const Ref<Redeemer> codes = Begin<Redeemer>();
    codes->CodeInput = codes->Object()->Add<engine::TextField>();
    codes->OnRedeemed = [](Prize prize) {
        Note(engine::Concat(prize.Credits));
        return engine::RoutineHandle();
    };
    RunFrames(1);
    ProgressStore::SetCredits(0);
    // The second Submit must add no question, hence the 1 in the results below. The boxes are
    // destroyed so that the next call reads just its own message.
    const auto send = [&](const char* code, const char* answer) {
        Say({.Body = answer});
        codes->CodeInput->Set(code);
        codes->Submit();
        codes->Submit();
        const int asked = Wait();
        std::string told;
        for (const Ref<MessageBoxInstance>& box : engine::Scene::All<MessageBoxInstance>()) {
            told = box->Content->Sentence->DefaultText;
            DestroyNow(box->Object());
        }
        return engine::Concat(asked, " ", TakeJournal(), told);
    };
    EXPECT_EQ(send("short", ""), "0 No such address. The postman looked everywhere.");
    // Spaces go and letters become capitals before a code is stored or compared, so this one is
    // kept as ONETWO34 and the next spelling of it is refused without a question.
    EXPECT_EQ(send("one two 34", R"({"status":"success","coins":" 250"})"), "1 250");
    EXPECT_EQ(engine::Preferences::Text(Redeemer::USED_KEY), "ONETWO34");
    EXPECT_EQ(send("oneTWO34", ""), "0 Already delivered. You opened it.");
    EXPECT_EQ(send("abcdefgh", R"({"status":"used"})"), "1 Already delivered. You opened it.");
    // The same code was just answered with "used" and is still sent again, so that refusal did not
    // put it among the stored codes.
    EXPECT_EQ(send("abcdefgh", R"({"status":"invalid"})"), "1 No such address. The postman looked everywhere.");
    EXPECT_EQ(send("abcdefgh", R"({"status":"success","coins":"many"})"),
              "1 No such address. The postman looked everywhere.");
    EXPECT_EQ(send("abcdefgh", "<html>"), "1 The postman mumbles. Send it again later.");
    Backend::Use("http://127.0.0.1:1");
    // The 0 is the count of the test server, which this question does not reach.
    EXPECT_EQ(send("abcdefgh", ""), "0 The postman isn’t back yet. If he still finds it, it is yours.");
    Backend::Use(Address());

    // He sends one and goes into the city.
    Say({.Body = R"({"status":"success","coins":"1000"})"});
    codes->CodeInput->Set("LEAVING1");
    codes->Submit();
    // The Redeemer goes before its answer has been handled, and the prize must still arrive: 250
    // from the first code and 1000 from this one make 1250.
    DestroyNow(codes->Object());
    Wait();
    EXPECT_EQ(ProgressStore::Credits(), 1250);
    EXPECT_FALSE(LoadingOverlay::IsShowing());
}
