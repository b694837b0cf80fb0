#include "content/story/chapter7/LastMinute.h"

#include "content/city/Spots.h"
#include "content/story/cast/Cast.h"
#include "content/texts/Texts.h"
#include "engine/animation/Animator.h"
#include "engine/core/Fresh.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "game/cinematics/subtitles/SubtitlePlayer.h"
#include "game/hero/VyrnController.h"

namespace content {
namespace {

using namespace staging;
using engine::Ref, engine::SceneObject, engine::Up;

constexpr float West = 270;
const Mien Glad = Face({{FaceShape::Smile, 46}, {FaceShape::Cheeks, 24}, {FaceShape::BrowsUp, 10}});

class LastMinute : public engine::Component {
private:
    void OnStarted() override {
        const CitySpot& roof = SpotCalled("on eye");
        *_scene = std::make_unique<Screenplay>(Ref<SceneObject>(Object()));
        Screenplay& s = **_scene;
        _mira = &cast::Mira(s, roof.Feet + Vec3(2.4f, 0, -1.3f), West);
        Role& child = cast::Vyrny(s, roof.Feet + Vec3(2.2f, 0, -0.5f), West);
        s.Brings(cast::Helmet(s), cast::OnHead(child));
        _cone = &s.Brings(cast::Cone(s), [this](float) { return InHisHand(); });
        const Point him = [](float) { return Hero().Position() + Up * 0.7f; };
        for (Role* one : {_mira, &child}) one->Looks(him, 1, 0.2f).Feels(Glad, 0);
        StartRoutine(CallsHim());
        StartRoutine(Waits());
    }
    /// They live without a film: nobody cuts, nobody holds the hero.
    void OnLateFrame() override {
        (*_scene)->Now += engine::Time::Delta();
        (*_scene)->Live(Now());
    }

    float Now() const { return (*_scene)->Now; }
    static SceneObject& Hero() { return *game::VyrnController::Instance()->Object(); }
    static engine::Pose InHisHand() {
        const Ref<engine::Animator> body = game::VyrnController::Instance()->AnimatedBody;
        const Ref<SceneObject> hand = body ? body->Bone(engine::HumanBone::LeftHand) : nullptr;
        const Vec3 before = Hero().Rotation() * Vec3(-0.04f, -cast::ConeGrip, 0.08f);  // his arm would hide it
        return hand ? engine::Pose{hand->ToWorld({0, -0.09f, 0.02f}) + before, engine::NoRotation}
                    : engine::Pose{Hero().Position()};
    }

    engine::Routine CallsHim() {
        constexpr double Minute = 60, Pause = 2.4;  // seconds
        co_await engine::Seconds(Minute);
        if (_hasArrived) co_return;
        Says("minute", "That was one minute.", true);
        co_await engine::Seconds(Pause);
        Says("time", "Take your time. It's only ice cream.", true);
    }

    engine::Routine Waits() {
        constexpr float Near = 7, Gone = 250;  // metres
        const auto away = [this] { return engine::Distance(Hero().Position(), _mira->Acts->BodyAt(Now()).Position); };
        co_await engine::Until([=] { return away() < Near; });
        _hasArrived = true;
        _cone->Go(Now(), 0.7f, Carried(*_mira, {0.2f, 1.25f, 0.32f}));
        _mira->Holds(staging::Side::Right, cast::GripOf(*_cone, *_mira, staging::Side::Right), 0.5f);
        co_await engine::Seconds(0.9);
        Says("early", "You're early.", false);
        co_await engine::Until([=] { return away() > Gone; });
        Destroy(Ref<SceneObject>(Object()));
    }

    void Says(const char* key, const char* words, bool byRadio) {
        const auto line = std::make_shared<game::SubtitleData>();
        _mira->ByRadio = byRadio;
        line->audioClip = _mira->Voiced(words, speech::Calm, 0);
        line->subtitles = {{0, Say(engine::Concat("subtitle/story/7/", key))}};
        if (const Ref<game::SubtitlePlayer> player = game::SubtitlePlayer::Instance()) player->Add(line);
    }

    engine::Fresh<std::unique_ptr<Screenplay>> _scene;
    Role* _mira = nullptr;
    Thing* _cone = nullptr;
    bool _hasArrived = false;
};

}  // namespace

void BeginLastMinute() { engine::NewObject("the last minute")->Add<LastMinute>(); }

}  // namespace content
