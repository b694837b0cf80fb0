/*
 * Flies a paper plane from the distance to the camera and then unfolds a letter with two answers.
 * Put builds the plane and the card, and OnStarted hides both. Send fills in the words and starts
 * Fly, which ends by starting Unfold; either answer runs Unfold backwards. _isHere spans the whole
 * visit, from Send until the card is folded up or the flight is broken off, and callers wait on it
 * through IsHere.
 */
#include "content/scenes/menu/gifts/PaperPlane.h"

#include "content/interface/Pieces.h"
#include "content/interface/Screens.h"
#include "content/modelling/Assembly.h"
#include "content/texts/Texts.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/Controls.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/menus/MainMenuManager.h"

namespace content {

using namespace engine;

namespace {

constexpr float FlightTime = 2.2f, UnfoldTime = 0.24f;  // seconds
// Seen from the camera, in metres: over the towers, down, and up again into his hand.
constexpr Vec3 Way[] = {{-16, 9, 62}, {5, -4.5f, 24}, {0.9f, -1.4f, 7}, {0.02f, -0.28f, 2.1f}};

// A cubic Bézier curve through the first and last point of Way, drawn towards the two between. Fly
// also asks for values slightly below 0 and above 1, where the curve simply runs on.
Vec3 Along(float t) {
    const float r = 1 - t;
    return r * r * r * Way[0] + 3 * r * r * t * Way[1] + 3 * r * t * t * Way[2] + t * t * t * Way[3];
}

Ref<SceneObject> FoldPlane() {
    constexpr modelling::Ink Paper{0xF7F3E8, modelling::Finish::Glow};  // the only white thing in the dusk
    // The nose points along positive z, the way LookRotation turns it when flying.
    constexpr Vec3 Nose{0, 0, 0.17f}, Keel{0, -0.05f, -0.13f};
    modelling::Model plane;
    for (const float side : {-1.f, 1.f}) {
        const Vec3 fold{side * 0.014f, 0.005f, -0.13f}, tip{side * 0.12f, 0.03f, -0.13f};
        plane += modelling::Sheet({Nose, fold, tip}, side < 0 ? Paper : Paper.Shade(0.9f));
        plane += modelling::Sheet({Nose, Keel, fold}, Paper.Shade(0.78f));
    }
    return modelling::Assemble(plane, modelling::Surfaces("paper plane"));
}

/// Who has gone on to another page isn't held up there.
bool IsMenuOpen() {
    const Ref<game::MainMenuManager> menu = game::MainMenuManager::Instance();
    return menu && menu->CurrentScreen() == game::MenuScreen::MainMenu;
}

}  // namespace

Ref<PaperPlane> PaperPlane::Put() {
    const Panel screen = Panel::Screen("Letter", int(Order::Lessons));
    const Ref<PaperPlane> made = screen.Add<PaperPlane>();
    made->_plane = FoldPlane();
    const Panel all = screen.Group("All", {});
    all.Add<CanvasGroup>();
    all.Veil(0.34f);
    // Has to remain the last child of "All", because Unfold scales whatever comes last there.
    const Panel card =
        all.Column("Card", {C, 0, 150, 860, Fit},
                   {.Padding = {58, 58, 36, 36}, .Spacing = 8, .Across = 0, .Stretches = true, .Lean = Slope});
    card.Add<Plate>()->Color = Slate;
    PutCape(card);
    made->_from = Localized(card.Text("From", {C, 0, 0, Fit, Fit}, "", type::Label, {.Color = Gold}));
    made->_words = Localized(card.Text("Words", {C, 0, 0, Fit, Fit}, "", type::Body, {.Lines = 4}));
    const Panel answers = card.Row("Answers", {C, 0, 0, 0, 106}, {.Padding = {0, 0, 26, 0}, .Spacing = 16});
    // Without words for now: Send writes them into _yesWords with each letter, while those of
    // "Later" stay the same.
    made->_yes = PutButton(answers, "Yes", {C, 0, 0, 360, 80}, "");
    made->_yesWords = Localized(made->_yes->Object()->FirstInChildren<Text>(true));
    made->_later = PutButton(answers, "Later", {C, 0, 0, 360, 80}, Say("letter/later"));
    made->_later->Shortcut = game::Controls::Back;
    // The whole group and not just the card, so that the veil comes and goes with it.
    made->_card = all.Object();
    return made;
}

void PaperPlane::OnStarted() {
    _yes->OnClick.Add(this, &PaperPlane::Agree);
    _later->OnClick.Add(this, &PaperPlane::Close);
    _plane->SetActive(false);
    _card->SetActive(false);
}

void PaperPlane::Send(const Letter& letter) {
    // Kept as a copy, since OnYes is called long after Send has returned, when the caller's letter
    // may be gone.
    _letter = letter;
    _from->SetSentence(letter.From);
    _words->SetSentence(letter.Words);
    _yesWords->SetSentence(letter.Yes);
    // Set here and not in the routine, so that whoever asks right after Send already finds the
    // plane busy.
    _isHere = true;
    StartRoutine(Fly());
}

Routine PaperPlane::Fly() {
    _plane->SetActive(true);
    game::AudioPlayer::PlayAudio("Interface", "Slide", 0, 0.5f, 0.7f);
    // Leaving the main menu ends the flight early. As time stays below FlightTime, the base of the
    // power below stays positive; after half the time, 1.1 seconds, t is already about 0.69.
    for (float time = 0; time < FlightTime && IsMenuOpen(); time += Time::UnscaledDelta()) {
        // Quick from afar, and slow where one can see it.
        const float t = 1 - std::pow(1 - time / FlightTime, 1.7f);
        const Pose eye = Camera::Main()->Object()->Pose();
        const Vec3 ahead = Along(std::min(t + 0.02f, 1.02f)) - Along(t), before = Along(t) - Along(t - 0.02f);
        // How much the path bends sideways, in proportion to the length of the step; the lower
        // bound of 0.05 keeps a tiny step from blowing it up. The plane leans by it, at most 55 to
        // either side, with a slight sway on top.
        const float turns = (ahead.x - before.x) * 900 / std::max(glm::length(ahead), 0.05f);
        const Quat flies =
            LookRotation(ahead) * FromEuler(0, 0, std::clamp(-turns, -55.f, 55.f) + 5 * std::sin(time * 9));
        // The camera's pose is read anew each frame, so the path moves along with it.
        _plane->SetPose({eye.ToWorld(Along(t)), eye.Rotation * flies});
        // Seven times its size from 28 metres on, 1.75 times at 7 metres, and its true size from 4
        // metres inwards.
        _plane->SetLocalScale(std::clamp(Along(t).z / 4, 1.f, 7.f));  // one is to see it come
        co_await NextFrame();
    }
    _plane->SetActive(false);
    // If he has left the page, the letter is dropped without a card, and IsHere turns false, so
    // that nothing waits for an answer that can't come.
    _isHere = IsMenuOpen();
    if (!_isHere) co_return;
    game::AudioPlayer::PlayAudio("Interface", "Blink", 0);
    _card->SetActive(true);
    StartRoutine(Unfold(0, 1));
    // The card has been active for a frame before the selection goes to one of its buttons.
    co_await NextFrame();
    EventSystem::Select(_later->Object());
}

// From 0 to 1 it opens, from 1 to 0 it closes. The movement is quick at first: halfway through the
// time, seven eighths of it is done.
Routine PaperPlane::Unfold(float from, float to) {
    const Ref<CanvasGroup> group = _card->Get<CanvasGroup>();
    for (float t = 0; t <= 1; t += Time::UnscaledDelta() / UnfoldTime) {
        const float open = Lerp(from, to, 1 - (1 - t) * (1 - t) * (1 - t));
        group->Alpha = open;
        _card->Children().back()->SetLocalScale({0.2f + 0.8f * open, 0.75f + 0.25f * open, 1});
        co_await NextFrame();
    }
    // The loop may stop short of t = 1, so the end values are set outright.
    group->Alpha = to;
    _card->Children().back()->SetLocalScale(1);
    _card->SetActive(to > 0);
    // When closing, this turns false only after the card has gone, so the next letter doesn't meet
    // one that is still folding.
    _isHere = to > 0;
}

void PaperPlane::Close() { StartRoutine(Unfold(1, 0)); }

void PaperPlane::Agree() {
    // Close merely starts the folding; OnYes follows without waiting for it to end.
    Close();
    _letter.OnYes();
}

}  // namespace content
