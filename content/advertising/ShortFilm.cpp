/*
 * Shows a short film in place of an ad and tells the caller whether it was seen to the end.
 * ShowOwnFilms puts Show in place; Show builds the screen under one root object and starts the
 * routine Run, which changes shots, bar and seconds until the time is up. Run, the button and the
 * destruction of the object can each end it, and Done holds the answer that is still owed. The
 * game is paused meanwhile, so all timing here uses real time.
 */
#include "content/advertising/ShortFilm.h"

#include "content/interface/Arrives.h"
#include "content/interface/Pieces.h"
#include "content/interface/Screens.h"
#include "content/previews/Previews.h"
#include "content/texts/Texts.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/platform/services/StandIns.h"
#include "engine/ui/Canvas.h"
#include "engine/video/VideoPlayer.h"
#include "game/foundation/Controls.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/menus/play/PlayScreenAds.h"

#include <cmath>

namespace content {

using namespace engine;

namespace {

constexpr float ShotTime = 2.5f;  // seconds; as long as each of the films is
constexpr float LastWord = 0.4f;  // seconds that the full bar stays

/// Who pays for it, and three films of what the hero can do.
struct Company {
    static constexpr int ShotCount = 3;
    const char* Name;
    const char* Shots[ShotCount];
};
constexpr Company Companies[] = {{"roadworks", {"burst", "turbo", "fire"}},
                                 {"icecream", {"frost", "wind", "hug"}},
                                 {"taxi", {"carry", "kind-grip", "turbo"}}};

/// Holds the game while it shows, and ends itself. Who leaves it early has not seen it.
class ShortFilm : public Component {
public:
    // Is set as long as the caller waits for an answer; End empties it.
    std::function<void(bool seen)> Done;
    Ref<VideoPlayer> Player;
    std::shared_ptr<Texture> Picture;
    Ref<Text> SecondsLeft;
    Ref<Bar> Way;

    void Show(const Company& company, int shots) { StartRoutine(Run(company, shots)); }
    void Leave() { End(false); }

private:
    void OnEnabled() override { game::InputManager::Input()->PointFor(this); }
    void OnFrame() override {  // a scene that follows begins without this pause
        if (!game::TavroTimeManager::isInternalPaused()) game::TavroTimeManager::SetInternalPause(true, this);
    }
    // Done is still set here only if something other than End destroyed the film, and that counts
    // as not seen.
    void OnDestroyed() override {
        if (Done) Done(false);
    }

    // The company comes as a copy, which the routine keeps for as long as it runs.
    Routine Run(Company company, int shots) {
        const float length = ShotTime * float(shots);
        // -1 is neither a shot nor a number of seconds, so the first round starts shot 0 and
        // writes the seconds.
        int shot = -1, shown = -1;
        for (float time = 0; time < length; time += Time::UnscaledDelta()) {
            // Plays only when the shot changes: at 2.6 s, 2.6 / 2.5 gives shot 1. The exchange has
            // stored the new number by the time the next line uses it. As time stays below length,
            // it stays below the number of shots.
            if (std::exchange(shot, int(time / ShotTime)) != int(time / ShotTime))
                Player->Play(Preview(company.Shots[shot]), Picture, false);
            Way->FillAmount = time / length;
            // Rounded up: three shots begin with 8 for 7.5 s, and the last second shows 1, never
            // 0. The text is set only when the number changes.
            const int left = int(std::ceil(length - time));
            if (std::exchange(shown, left) != left) SecondsLeft->Set(Concat(left));
            co_await NextFrame();
        }
        Way->FillAmount = 1;
        co_await RealSeconds(double(LastWord));
        End(true);
    }
    void End(bool seen) {
        // Taking Done out first makes a second call do nothing, and keeps OnDestroyed from
        // answering again.
        const auto done = std::exchange(Done, nullptr);
        if (!done) return;
        game::TavroTimeManager::SetInternalPause(false, this);
        Destroy(Object());
        // Comes last and from the local copy, so whatever the caller starts now finds the pause
        // lifted.
        done(seen);
    }
};

void Show(Ads::Kind kind, const std::string& placement, std::function<void(bool)> done) {
    // Counts on over the whole run, so the companies take turns and the fourth film is from the
    // first company again.
    static size_t next = 0;
    const Company& company = Companies[next++ % std::size(Companies)];
    const Ref<SceneObject> root = NewObject("Short film");
    // The film outlasts a change of scene; End destroys this object.
    root->KeepAcrossScenes();
    const auto film = root->Add<ShortFilm>();
    film->Done = std::move(done);

    const Panel screen = Panel::Screen("Screen", int(Order::ShortFilm), root);
    screen.Veil(1)->Color = Ink;
    PutCape(screen);
    const Panel frame = screen.Group("Frame", {T, 0, 70, 1280, 720});
    // The same 16:9 as the frame of 1280 × 720 that it fills.
    film->Picture = Texture::Create(Texture::Settings{.Width = 480, .Height = 270});
    frame.Picture("Picture", {}, film->Picture)->Lean = 0;
    film->Player = frame.Add<VideoPlayer>();
    const Panel left = frame.Group("Left", {TR, 0, 0, 108, 84});
    left.Plate("Back", {}, Glass);
    film->SecondsLeft = left.Text("Seconds", {}, "", type::Heading, {.Align = TextAlign::Center});
    film->Way = frame.Bar("Way", {B, 0, -14, All, 14}, Gold);

    const std::string name = Concat("advert/", company.Name);
    const Panel words = screen.Group("Words", {B, 0, 44, 1280, 214});
    words.Text("From", {TL, 0, 0, 800, 46}, Say(name), type::Label, {.Color = Gold});
    words.Text("Words", {TL, 0, 46, 800, 124}, Say(name + "/words"), type::Heading, {.Lines = 2});
    // The line about a gift is left out for ads without a reward, and for rewarded ones at this
    // one placement.
    const bool givesSomething = kind == Ads::Kind::Rewarded && placement != game::PlayScreenAds::Placement;
    if (givesSomething)
        words.Text("Gift", {TL, 0, 170, 800, 44}, Say("advert/gift"), type::Small, {.Color = Glove.WithAlpha(Soft)});
    const Ref<Button> leave = PutButton(words, "Leave", {TR, 0, 68, 400, 80}, Say("advert/leave"));
    leave->OnClick.Add(film.Raw(), &ShortFilm::Leave);
    leave->Shortcut = game::Controls::Back;
    // A rewarded ad shows all three shots, 7.5 s; any other only the first, 2.5 s. The full bar
    // adds 0.4 s to both.
    film->Show(company, kind == Ads::Kind::Rewarded ? Company::ShotCount : 1);
}

}  // namespace

void ShowOwnFilms() { StandIns::ShowFilm = Show; }

}  // namespace content
