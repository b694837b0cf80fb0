/*
 * Runs the flight to the white roof as coroutines beside normal play. Begin puts one LastMinute
 * component into the scene, for today or a later day, and OnStarted launches the routines that
 * talk, guide, turn the sun and wait. Waits is the main line: it builds the pair if Cast has not
 * run, sets _hasArrived once the hero is close and slow, may show the last picture, and destroys
 * the object when he is far away. Cast must come before Says or Now, which use what it builds. Sun
 * and clock are global, so OnDestroyed restores them after today's flight.
 */
#include "content/story/chapter7/LastMinute.h"

#include "content/city/Spots.h"
#include "content/story/Films.h"
#include "content/story/cast/Cast.h"
#include "content/story/chapter7/Signals.h"
#include "content/texts/Texts.h"
#include "engine/animation/Animator.h"
#include "engine/animation/BodyGoals.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Fresh.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/Scene.h"
#include "game/cinematics/SequenceHolder.h"
#include "game/cinematics/SequenceInstance.h"
#include "game/cinematics/SequenceManager.h"
#include "game/cinematics/subtitles/SubtitlePlayer.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/hero/VyrnController.h"
#include "game/hero/VyrnState.h"
#include "game/hud/CelebrationBox.h"
#include "game/session/GameLoadManager.h"
#include "game/session/GameManager.h"
#include "game/sky/TavroSkyControl.h"
#include "game/view/CamControl.h"

namespace content {
namespace {

using namespace staging;
using engine::Ref, engine::SceneObject, engine::Up;

constexpr float West = 270;
const Mien Glad = Face({{FaceShape::Smile, 46}, {FaceShape::Cheeks, 24}, {FaceShape::BrowsUp, 10}});

/// On the compass, where it rises.
float UsualSunrise() {
    // Read once, at the first call, and kept. TurnSunToBridge asks for it before it writes the
    // longitude, so its own changes never end up in here.
    static const float usual = game::TavroSkyControl::Instance()->longitude;
    return usual;
}

class LastMinute : public engine::Component {
public:
    // Begin sets this after Add has returned, so OnStarted has to run later than that to see a
    // later day.
    bool IsToday = true;  ///< He has their ice cream in his hand. Else it is another day, and they wait all the same.

    static inline Ref<LastMinute> Only;

private:
    void OnStarted() override {
        // Today, or as long as the picture is unseen, the pair is built at once, since GuidesHim
        // needs her voice from far away. Otherwise Waits builds them when he comes near.
        if (MayBringPicture()) {
            Cast();
            StartRoutine(GuidesHim());
            SendUpStars(SpotCalled("on eye").Feet + Up * 2.f, *Object());
        }
        if (IsToday) {
            TurnSunToBridge(1);
            game::GameManager::SetTimeOfDayAuto(false);  // he flies into the sunrise, not into noon
            StartRoutine(CallsHim());
        }
        StartRoutine(Waits());
        StartRoutine(SaysWhoCalls());
    }
    void OnDestroyed() override {
        // It hangs on the hero, not on this object, and would stay with him.
        if (_radio) engine::Destroy(_radio->Object());
        // A waiting instance that Begin replaces by today's leaves here, so it can't take the sun
        // away from its successor.
        if (!IsToday || engine::Scene::Leaving()) return;
        TurnSunToBridge(0);
        game::GameManager::SetTimeOfDayAuto(true);
    }

    // Builds the two and their props on a stage of their own below this object, so they can be
    // switched off together and go when it goes. Run it once: Waits looks at _mira to see whether
    // it has been.
    void Cast() {
        const CitySpot& roof = SpotCalled("on eye");
        _stage = engine::NewObject("two on the roof", Object());
        *_scene = std::make_unique<Screenplay>(_stage);
        Screenplay& s = **_scene;
        _mira = &cast::Mira(s, roof.Feet + Vec3(2.4f, 0, -1.3f), West);
        _child = &cast::Vyrny(s, roof.Feet + Vec3(2.2f, 0, -0.5f), West);
        s.Brings(cast::Helmet(s), cast::OnHead(*_child));
        // A function instead of a fixed place, so the cone keeps to his hand wherever he flies. On
        // later days _cone stays null, and the code for his arm, the lifting and the handing over
        // tests for that.
        if (IsToday) _cone = &s.Brings(cast::Cone(s), [](float) { return InHisHand(); });
        const Point him = [](float) { return Hero().Position() + Up * 0.7f; };
        for (Role* one : {_mira, _child}) one->Looks(him, 1, 0.2f).Feels(Glad, 0);
        const Ref<engine::Animator> body = game::VyrnController::Instance()->AnimatedBody;
        if (IsToday && body) body->OnGoals.Add(this, &LastMinute::HoldItOut);
    }
    /// They live without a film: nobody cuts, nobody holds the hero. Films bring their own.
    void OnLateFrame() override {
        if (!*_scene) return;
        const bool isPlayed = !game::VyrnState::Instance()->cutsceneMode;
        if (_stage->IsSwitchedOn() != isPlayed) _stage->SetActive(isPlayed);
        // Their clock stands still during a film, so whatever they were doing goes on afterwards
        // where it stopped.
        if (!isPlayed) return;
        (*_scene)->Now += engine::Time::Delta();
        (*_scene)->Live(Now());
        if (_cone) _cone->Object()->SetLocalScale(SizeOfCone());
        KeepHisHandFull();
    }
    /// With their ice cream in it he picks up nobody. Who falls into his arms all the same can be set down.
    void KeepHisHandFull() {
        // With somebody in his arms the ban is off, or he couldn't put them down. It is worked out
        // anew in each played frame, so it ends by itself on arrival.
        const bool isFull = _cone && !_hasArrived && !game::VyrnState::Instance()->isLiftingSomething();
        game::InputManager::Input()->SetDisableLift(isFull, this);
    }

    /// From behind him nobody would see it as it is; in her hand everybody does.
    float SizeOfCone() {
        constexpr float Large = 1.5f, Takes = 1;  // seconds
        // One unit of scale takes a second, so from 1 to 1.5 it grows for half a second, and after
        // the arrival it shrinks back just as fast.
        return _size = engine::MoveTowards(_size, _hasArrived ? 1 : Large, engine::Time::Delta() / Takes);
    }

    float Now() const { return (*_scene)->Now; }
    static SceneObject& Hero() { return *game::VyrnController::Instance()->Object(); }
    static engine::Pose InHisHand() {
        const Ref<engine::Animator> body = game::VyrnController::Instance()->AnimatedBody;
        const Ref<SceneObject> hand = body ? body->Bone(engine::HumanBone::LeftHand) : nullptr;
        constexpr float ByItsTip = 0.015f;  // metres: a fist would hide it
        // Without rotation the cone stands upright however the hand turns. Lacking a body or a
        // hand bone, it falls back to where he is.
        return hand ? engine::Pose{hand->ToWorld({0.04f, -0.085f, 0}) - Up * ByItsTip, engine::NoRotation}
                    : engine::Pose{Hero().Position()};
    }

    /// To his side, upright, whatever else he does: from behind his own arm would hide it.
    void HoldItOut(engine::BodyGoals& goals) {
        using engine::HumanBone;
        constexpr float Takes = 0.35f, Fist = 0.62f;     // seconds; as in the films
        constexpr Vec3 FromChest{-0.50f, 0.04f, 0.20f};  // metres
        const game::VyrnState& is = *game::VyrnState::Instance();
        // Whatever else needs his arm clears this, and the arm is then given back over 0.35 s
        // instead of snapping.
        const bool isFree = _cone && !_hasArrived && !is.cutsceneMode && !is.isAttacking && !is.isLaserBlasting &&
                            !is.isLiftingSomething() && !is.isNulliteState && !is.IsDead();
        _heldOut = engine::MoveTowards(_heldOut, isFree ? 1 : 0, engine::Time::Delta() / Takes);
        // At zero the goals stay untouched and the animation has the arm to itself.
        if (_heldOut <= 0) return;
        const float share = engine::SmoothStep(0, 1, _heldOut);
        const engine::Animator& body = *game::VyrnController::Instance()->AnimatedBody;
        // Only his heading counts: if he pitches or rolls in flight, the hand stays level.
        const engine::Quat heads = engine::FromEuler(0, Hero().EulerAngles().y, 0);
        const Vec3 palm = heads * Vec3(1, 0, 0), fingers = heads * Vec3(0, 0, 1);
        engine::BodyGoals::Limb& hand = goals.LeftHand;
        hand.Position = body.Bone(HumanBone::UpperChest)->ToWorld(FromChest);
        // The columns say where the hand's own axes point. At heading 0 the palm is +x and the
        // fingers are +z, so the cross product gives +y. Taking the third column from the first
        // two keeps this a pure rotation, which quat_cast needs.
        hand.Rotation = glm::quat_cast(engine::Mat3(palm, -fingers, glm::cross(palm, -fingers)));
        hand.Bend = heads * Vec3(-0.55f, -1, -0.35f);
        hand.Weight = hand.RotationWeight = share;
        // Each joint is blended from its animated rotation towards its full curl times Fist: the
        // 80 degrees of the fingers become 49.6.
        for (const auto& [bone, degrees] : {std::pair(HumanBone::LeftFingers, 80.f),
                                            {HumanBone::LeftFingersTip, 95.f},
                                            {HumanBone::LeftIndex, 74.f},
                                            {HumanBone::LeftIndexTip, 88.f}})
            goals.Turn(bone,
                       engine::Slerp(body.Bone(bone)->LocalRotation(), engine::FromEuler(0, 0, degrees * Fist), share));
    }

    // Arriving silences the calls but not the sky. The clock runs again after 60 + 2.4 + 20 = 82.4
    // s, and in the next 90 s the sun's path slides back to the usual one.
    engine::Routine CallsHim() {
        constexpr double Minute = 60, Pause = 2.4, Dawn = 20, Turns = 90;  // seconds
        co_await engine::Seconds(Minute);
        if (!_hasArrived) Says("minute", "That was one minute.", true);
        co_await engine::Seconds(Pause);
        if (!_hasArrived) Says("time", "Take your time. It's only ice cream.", true);
        co_await engine::Seconds(Dawn);
        game::GameManager::SetTimeOfDayAuto(true);
        for (float left = 1; left > 0; left -= engine::Time::Delta() / float(Turns)) {
            TurnSunToBridge(left);
            co_await engine::NextFrame();
        }
        // The loop ends before it has passed on an exact 0.
        TurnSunToBridge(0);
    }

    /// Nobody has to know the way, and nobody is called back for long who would rather look at his city.
    engine::Routine GuidesHim() {
        constexpr double Begins = 4, Lets = 8, Watches = 2, Between = 8;  // seconds
        constexpr int Most = 12;
        co_await engine::Seconds(Begins);
        if (_hasArrived) co_return;
        Says("star", "The white roof. Under the yellow star.", true);
        if (!IsToday) co_return;  // he may have other things to do
        co_await engine::Seconds(Lets);
        // Only spoken words count towards Most. A round without a word still waits two seconds, so
        // the loop never spins.
        for (int said = 0; said < Most && !_hasArrived;) {
            const Vec3 before = Hero().Position();
            co_await engine::Seconds(Watches);
            const Vec3 now = Hero().Position();
            static constexpr RadioWord OverRoofs{"up", "Up. Over the roofs."};
            constexpr float Stands = 6;  // metres: he is looking round
            const Vec3 roof = SpotCalled("on eye").Feet;
            // More than 6 m within the two seconds, so over 3 m/s on average, and the roof out of
            // sight. This goes before WordFor, which judges by the way to the roof and his mean
            // velocity.
            const bool isLost = engine::Distance(now, before) > Stands && HidesBehindTowers(roof);
            const RadioWord* word = isLost ? &OverRoofs : WordFor(roof - now, (now - before) / float(Watches));
            // He may have arrived during the two seconds, so the loop's own test is too old here.
            if (!word || _hasArrived) continue;
            Says(word->Key, word->Words, true);
            ++said;
            co_await engine::Seconds(Between);
        }
    }

    static constexpr float Stops = 10;  // m/s: who is faster only flies past

    engine::Routine Waits() {
        constexpr float Seen = 350, Near = 12, Stays = 20, Gone = 250;  // metres
        const auto away = [] { return engine::Distance(Hero().Position(), SpotCalled("on eye").Feet); };
        co_await engine::Until([=] { return away() < Seen; });
        // On a later day with the picture already seen, this is the first time they are built.
        if (!_mira) Cast();
        StartRoutine(MindsHisLandings()), StartRoutine(TurnToHim());
        StartRoutine(ShowsThem());
        // Both at once: crossing the roof at 30 m/s doesn't count, and the wait goes on until he
        // slows down within 12 m.
        co_await engine::Until([=] { return away() < Near && Speed() < Stops; });
        // Ends the hints, lets his arm sink, shrinks the cone and allows lifting again, so it
        // comes before TakesIt.
        _hasArrived = true;
        if (_cone) TakesIt();
        co_await engine::Seconds(0.9);
        Says("early", "You're early.", false);
        if (MayBringPicture()) {
            co_await engine::Seconds(2.4);
            co_await engine::Until([=] { return away() < Stays; });  // not for who only flew past
            co_await ShowsLastPicture();
        }
        // Far beyond the 12 m of the arrival, so they don't vanish while he is still around the
        // roof.
        co_await engine::Until([=] { return away() > Gone; });
        Destroy(Object());
    }

    /// Whoever has never been there, and comes on a later day, sees it then.
    static constexpr const char* PictureSeen = "story/last picture";
    bool MayBringPicture() const { return IsToday || !engine::Preferences::Int(PictureSeen); }

    engine::Routine ShowsLastPicture() {
        const Ref<game::SequenceInstance> film = game::SequenceHolder::Spawn(films::LastPictureKey, true);
        if (!film) co_return;
        game::SequenceManager::Instance()->FadeToSequenceInstanced(film);
        co_await engine::Until([] { return game::VyrnState::Instance()->cutsceneMode; });  // unseen
        const Vec3 roof = SpotCalled("on eye").Feet;
        // To the places they have in the film. Their clock stands still until it ends, so these
        // moves are done in the first played frame and they stand where the last shot left them.
        _mira->Moves(roof + HerPlace, West, 0.001f), _child->Moves(roof + TheChilds, West, 0.001f);
        co_await game::SequenceManager::Instance()->EndOf(film);  // whoever leaves the game before sees it again
        engine::Preferences::Set(PictureSeen, 1);
        engine::Preferences::Flush();
    }

    /// Once the story is told, nobody calls for help in its city any more.
    engine::Routine SaysWhoCalls() {
        constexpr double Later = 5;  // seconds
        constexpr float Stays = 4;
        co_await engine::Until([] {
            const Ref<game::GameLoadManager> session = game::GameLoadManager::Instance();
            return session && session->State == game::SessionState::StoryComplete &&
                   engine::Preferences::Int(PictureSeen) && !game::VyrnState::Instance()->cutsceneMode;
        });
        co_await engine::Seconds(Later);
        if (const auto messages = game::CelebrationBox::Instance())
            messages->CreateBox(Say("toast/free_flight"), {}, {}, Stays, -1);
    }

    static float Speed() { return game::VyrnController::Instance()->Speed(); }  // m/s

    /// He came to see them, and the roof is wide.
    engine::Routine ShowsThem() {
        constexpr float Far = 45, Slow = 26, Turns = 130, Lasts = 3.5f;  // metres, m/s, degrees a second, seconds
        constexpr float Beside = 0.42f;                                  // of their way from him: he would hide them
        for (float left = Lasts; left > 0; co_await engine::NextFrame()) {
            const Vec3 them = _mira->At({0, 1.1f, 0})(Now());
            // Before he arrives the view may be led for as long as he is near and slow. Only from
            // then on do the 3.5 s run out.
            if (_hasArrived) left -= engine::Time::Delta();
            const Vec3 way = them - Hero().Position();
            if (glm::length(way) < Far && Speed() < Slow)
                game::CamControl::Instance()->LeadView(them - glm::cross(Up, way) * Beside, Turns);
        }
    }

    void TakesIt() {
        // The cone travels for 0.7 s and her hand reaches for it in 0.5 s, so she has hold of it
        // before it comes to rest.
        _cone->Go(Now(), 0.7f, Carried(*_mira, {0.2f, 1.25f, 0.32f}));
        _mira->Holds(staging::Side::Right, cast::GripOf(*_cone, *_mira, staging::Side::Right), 0.5f);
    }

    /// With their eyes they follow him; whoever goes round them has them turn.
    engine::Routine TurnToHim() {
        constexpr float Far = 80, Aside = 50, Takes = 0.7f;  // metres, degrees, seconds
        while (true) {
            // Longer than one turn, so the pose read below is never that of a turn half done.
            co_await engine::Seconds(double(Takes) + 0.3);
            for (Role* one : {_mira, _child}) {
                const Pose stands = one->Acts->BodyAt(Now());
                const Vec3 way = game::X0Z(Hero().Position() - stands.Position);
                // Measured on the ground: when he hovers high above, only his level distance
                // counts.
                if (glm::length(way) > Far || engine::Angle(stands.Rotation * engine::Forward, way) < Aside) continue;
                one->Moves(stands.Position, engine::ToEuler(engine::LookRotation(way)).y, Takes);
            }
        }
    }

    /// As far as people in the street stumble from them.
    engine::Routine MindsHisLandings() {
        constexpr float Heard = 15;              // metres
        constexpr double Until = 2.6, Lets = 1;  // seconds
        while (true) {
            co_await engine::Until([] { return game::VyrnState::Instance()->isHeroLanding; });
            if (engine::Distance(Hero().Position(), SpotCalled("on eye").Feet) < Heard) {
                for (const staging::Side side : {staging::Side::Left, staging::Side::Right}) _child->Covers(side, 0.3f);
                co_await engine::Seconds(Until);
                for (const staging::Side side : {staging::Side::Left, staging::Side::Right}) _child->Lowers(side, 0.8f);
            }
            co_await engine::Seconds(Lets);
            // isHeroLanding can outlast the second above. Without this wait one landing would be
            // answered twice.
            co_await engine::Until([] { return !game::VyrnState::Instance()->isHeroLanding; });
        }
    }

    // The words go to her voice, the key to the subtitle: "minute" becomes
    // "subtitle/story/7/minute". By radio the line sounds from a source on the hero, made at the
    // first such call and then used again.
    void Says(const char* key, const char* words, bool byRadio) {
        const auto line = std::make_shared<game::SubtitleData>();
        _mira->ByRadio = byRadio;
        line->audioClip = _mira->Voiced(words, speech::Calm, 0);
        line->subtitles = {{0, Say(engine::Concat("subtitle/story/7/", key))}};
        const Ref<game::SubtitlePlayer> player = game::SubtitlePlayer::Instance();
        // Without a player the line is dropped.
        if (!player) return;
        if (!byRadio) return void(player->Add(line));
        constexpr int NamedOnly = -1;  // one doesn't see who speaks
        if (!_radio) _radio = engine::NewObject("his radio", &Hero())->Add<engine::AudioSource>();
        player->Add(line, _radio, Say("speaker/Mira"), NamedOnly);
    }

    engine::Fresh<std::unique_ptr<Screenplay>> _scene;
    Ref<SceneObject> _stage;
    Ref<engine::AudioSource> _radio;
    Role *_mira = nullptr, *_child = nullptr;
    Thing* _cone = nullptr;
    bool _hasArrived = false;
    float _heldOut = 0, _size = 1;
};

}  // namespace

void TurnSunToBridge(float share) {
    constexpr float East = 86;  // at half past six
    // The sky is tested first because UsualSunrise reads it unchecked. A share of 0.5 puts the
    // sunrise halfway between the usual longitude and East.
    if (const auto sky = game::TavroSkyControl::Instance()) sky->longitude = engine::Lerp(UsualSunrise(), East, share);
}

// Keeps a single instance. Today's replaces one that only waits, while a later day never replaces
// anything, and a second start of today's changes nothing.
static void Begin(bool isToday) {
    if (LastMinute::Only) {
        if (!isToday || LastMinute::Only->IsToday) return;
        engine::Destroy(LastMinute::Only->Object());  // whoever is told it again brings it again
    }
    LastMinute::Only = engine::NewObject("the last minute")->Add<LastMinute>();
    LastMinute::Only->IsToday = isToday;
}

void BeginLastMinute() { Begin(true); }
bool IsLastMinute() { return LastMinute::Only && LastMinute::Only->IsToday; }
void LetThemWait() { Begin(false); }

}  // namespace content
