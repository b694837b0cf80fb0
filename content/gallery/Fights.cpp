// The foes fight: each act is a scene of its own, with the hero in front and the game's camera behind him.
#include "content/city/CityScene.h"
#include "content/effects/Effects.h"
#include "content/effects/Flash.h"
#include "content/effects/Nullite.h"
#include "content/figures/Shaping.h"
#include "content/foes/Acts.h"
#include "content/gallery/Gallery.h"
#include "content/scenes/game/GameScene.h"
#include "content/sky/Sky.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/lines/Ribbon.h"
#include "engine/render/particles/ParticleSystem.h"
#include "engine/scene/Resources.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/session/GameManager.h"
#include "game/view/CamControl.h"

#include <cmath>
#include <optional>

namespace content {

using namespace engine;
using foes::Puppet, foes::Motion;

namespace {

using State = game::VyrnState::State;
// The hero starts here, raised by his height, and the foe stands straight along +z from him,
// turned by 180 degrees. So +z in the world leads away from the hero, while +z in the foe's own
// space leads towards him.
constexpr Vec3 Place{75, 0, -60};  // open, sunlit, nothing behind the foe but calm walls
// The motion tables count 30 frames a second; f turns such frames into seconds, as in PunchHits *
// f for how long a warning lasts.
constexpr float Middle = 0.9f, f = 1 / 30.f;
constexpr Color Violet = Color::Hex(0x8A48FF), EmberLight = Color::Hex(0xFF7A24), Acid = Color::Hex(0xD2FF3C);

// ---- what announces ----

/// A lump of light in a hand, a mouth, a joint: it grows while an attack gathers.
class Ember : public Component {
public:
    Ref<Light> Shines;
    // Show only stores Size; the late frame turns it into scale and light. Most is the light's
    // intensity at Size 1.
    float Size = 0, Most = 1;  ///< Metres; what it lights up at full size.
    std::optional<Quat> Turn;  ///< None: it whirls.
    void Show(float size) { Size = size; }

private:
    void OnLateFrame() override {
        // Two sines of unrelated speed make the flicker look irregular. Together they swing by at
        // most 0.16, so the factor stays between 0.84 and 1.16.
        const float flickers = 1 + 0.1f * std::sin(float(Time::Now()) * 47) + 0.06f * std::sin(float(Time::Now()) * 83);
        // The floor keeps the scale above zero: an ember at Size 0 is a speck of a millimetre, not
        // a degenerate transform. The mutant's fire can even ask for a little less than zero, as a
        // sine is added to its heat.
        Object()->SetLocalScale(std::max(0.001f, Size * flickers));
        Object()->SetLocalRotation(Turn ? *Turn : FromEuler(0, float(Time::Now()) * 200, float(Time::Now()) * 140));
        // The light grows with the lump but stops gaining at Size 1.5. Golem crystals with Most
        // 0.25 that reach 1.9 shine with 0.25 * 1.5 = 0.375 before the flicker.
        Shines->Intensity = Most * std::min(Size, 1.5f) * flickers;
    }
};

// The mesh is built at unit size, so that Size alone decides how large it looks. A new ember has
// Size 0 and stays dark until somebody calls Show; at is in the space of the part that carries it.
Ref<Ember> AddEmber(const Ref<SceneObject>& on, Vec3 at, Color color, float range = 9, float most = 0.15f) {
    const modelling::DetailScope scope(modelling::DetailLevel::Near);
    modelling::Model model;
    const auto ink = [&](Color c) {
        modelling::Ink i(0, modelling::Finish::Glow);
        i.Color = c;
        return i;
    };
    model += modelling::Rock(Vec3(1), 3, ink(color * 0.55f + White * 0.45f), 12);
    for (int i = 0; i < 12; ++i) {  // short flames round a white middle
        // Steps of 2.4 radians, about the golden angle, with evenly spaced heights spread the
        // twelve flames over a ball without visible rows. The first has y = 1 - 1/12 = 0.917 and r
        // = 0.4, the last y = -0.917.
        const float a = float(i) * 2.4f, y = 1 - 2 * (float(i) + 0.5f) / 12, r = std::sqrt(1 - y * y);
        const Vec3 out(r * std::cos(a), y, r * std::sin(a));
        model += modelling::Spike(out * 0.3f, out * 0.58f, 0.3f, ink(color));
    }
    const Ref<SceneObject> object = NewObject("ember", on);
    object->SetLocalPosition(at);
    const auto shown = object->Add<MeshRenderer>();
    shown->Mesh = Mesh::Create(model.Mesh());
    shown->Materials = {Material::Create("Model")};
    shown->CastShadows = Shadows::Off;
    const Ref<Ember> ember = object->Add<Ember>();
    // The light hangs beside the ember on the same parent, not below it, so the ember's scaling
    // and whirling don't reach it.
    ember->Shines = NewObject("light", on)->Add<Light>();
    ember->Shines->Object()->SetLocalPosition(at);
    ember->Shines->Kind = Light::Shape::Point;
    ember->Shines->Color = color, ember->Shines->Range = range, ember->Most = most, ember->Shines->Intensity = 0;
    return ember;
}

/// Nullite grows out of his knuckles: the same promise as a glow, but with an outline that reads from afar.
Ref<Ember> AddCrystals(const Ref<SceneObject>& on, Vec3 at, Vec3 way) {
    // AddEmber still supplies the object, the light and the flicker; its mesh is then replaced by
    // this one. The crystals are modelled pointing up, and Turn later tips them over.
    const modelling::DetailScope scope(modelling::DetailLevel::Near);
    modelling::Model model;
    const modelling::Ink ink(0x9A58FF, modelling::Finish::Gem);
    for (int i = 0; i < 9; ++i) {
        // The square root spreads the points evenly over a disc instead of crowding them in the
        // middle: r goes from 0 for the first to 0.85 for the ninth.
        const float a = float(i) * 2.4f, r = 0.9f * std::sqrt(float(i) / 9);
        const Vec3 out = glm::normalize(Vec3(r * std::cos(a), 0.9f, r * std::sin(a)));
        // Crystals get shorter towards the rim, and i % 3 breaks the regular outline. The third
        // has 1.15 - 0.21 + 0.4 = 1.34, the seventh 1.15 - 0.37 = 0.78.
        const float length = 1.15f - 0.5f * r + 0.2f * float(i % 3);
        model += modelling::Tube({out * 0.1f, out * (length * 0.7f), out * length}, {0.13f, 0.17f, 0.01f}, 5, ink);
    }
    const Ref<Ember> ember = AddEmber(on, at, Violet, 7, 0.25f);
    ember->Object()->Get<MeshRenderer>()->Mesh = Mesh::Create(model.Mesh());
    // FromTo carries the modelled up direction onto way. Having a Turn at all also stops the
    // whirling, which would tear the crystals off the line of the knuckles.
    ember->Turn = FromTo(Up, way);
    return ember;
}

/// The place where something will come down, and when.
class Warning : public Component {
public:
    float Lasts = 1;
    Color Tint = Violet;

private:
    // The block is set once at the start as well, so the mark has its tint and progress before the
    // first late frame.
    void OnStarted() override { Show(); }
    void OnLateFrame() override { _age += Time::Delta(), Show(); }
    void Show() {
        static const PropertyId comes("Comes"), tint("Tint");
        PropertyBlock block;
        // The first number runs from 0 to 1 while the blow comes. The second stays 1 until then
        // and drops to 0 within the next 0.1 s. With Lasts 1, an age of 1.05 gives 1 and 0.5.
        block.Set(comes, Vec4(Clamp01(_age / Lasts), 1 - Clamp01((_age - Lasts) / 0.1f), 0, 0));
        block.Set(tint, Vec4(Tint));
        Object()->Get<MeshRenderer>()->SetBlock(block);
    }
    float _age = 0;
};

// Only x and z of the place count: the mark always lies just above the ground, whatever height the
// caller passes. The caller has to choose seconds so that they end with the blow, since nothing
// else ties the two together.
Ref<SceneObject> Warn(Vec3 at, float radius, float seconds, Color tint = Violet) {
    MeshData form;
    // The square reaches 2.5 units to each side and is scaled by the radius, so a radius of 2.6
    // covers 6.5 m each way from the centre.
    for (const auto& [x, z] : {std::pair(-2.5f, -2.5f), {-2.5f, 2.5f}, {2.5f, 2.5f}, {2.5f, -2.5f}})
        form.Positions.push_back({x, 0, z});
    form.Corners = {0, 1, 2, 0, 2, 3};
    const Ref<SceneObject> mark = NewObject("warning");
    mark->SetPosition({at.x, 0.06f, at.z});
    mark->SetLocalScale(radius);
    const auto shown = mark->Add<MeshRenderer>();
    shown->Mesh = Mesh::Create(std::move(form), "warning");
    shown->Materials = {Material::Create("Warning")};
    shown->CastShadows = Shadows::Off;
    const auto warning = mark->Add<Warning>();
    warning->Lasts = seconds, warning->Tint = tint;
    // The extra 0.12 s lets the fade of 0.1 s finish before the mark goes.
    Destroy(mark, seconds + 0.12f);
    return mark;
}

// An unknown effect is skipped without a word. The scale replaces the design's own, which is why 1
// means leaving it as it is. The copy is removed after the given seconds, so an effect that burns
// longer needs a larger number, as the giant hand gets.
void Show(std::string_view effect, Vec3 at, float scale = 1, Quat turn = NoRotation, float seconds = 5) {
    const Ref<SceneObject> design = Effect(effect);
    if (!design) return;
    const Ref<SceneObject> shown = Instantiate(design, {at, turn});
    if (scale != 1) shown->SetLocalScale(scale);
    Destroy(shown, seconds);
}

/// A sound from the fight, heard as far as it matters.
Ref<AudioSource> Hear(std::string_view name, Vec3 at, float volume = 1, float pitch = 1) {
    const auto source = NewObject("sound")->Add<AudioSource>();
    source->Object()->SetPosition(at);
    source->Resource = Resources::Load<SoundClip>("sounds/" + std::string(name));
    source->Positional = true;
    source->MinDistance = 14, source->MaxDistance = 260;
    source->Volume = volume, source->Pitch = pitch;
    source->Play();
    // The sound has an object of its own and loses it after 6 s, finished or not. Who keeps the
    // returned reference for longer has to test it first, as Blasts does with its charge.
    Destroy(Ref<SceneObject>(source->Object()), 6);
    return source;
}

// ---- the stage ----

class Fight : public Component {
public:
    // Build fills these fields right after creating the component and before it first waits.
    // OnStarted and OnFrame use them without a check, so they must be set by then.
    Ref<game::VyrnController> Hero;
    Ref<game::CamControl> Camera;
    Ref<Puppet> Foe;
    // HeroHeight also decides each frame whether he hovers or stands, so an act can send him into
    // the air by changing it. It doesn't move him; that takes a Dash.
    float HeroHeight = 0, Pitch = 0;

protected:
    // Play is the script of the act and runs as a routine across frames, while OnFrame poses the
    // foe. The two meet in the motion, its frame, and the fields that Idle and Then read.
    virtual Routine Play() = 0;
    virtual void Idle() = 0;  ///< The pose on which everything else comes.
    // Called after the motion and the flinch but before Foe->Pose(), so it can still add to the
    // pose. Fights with several foes pose all of them here.
    virtual void Then() {}

    Animator& Body() { return *Hero->AnimatedBody; }
    Vec3 At() { return Hero->Object()->Position(); }
    // Gives the world position of a point in the part's own space, as the part stands at this
    // moment. Called again a few frames later, it follows the motion.
    Vec3 PlaceOf(std::string_view part, Vec3 off = Vec3(0)) { return Foe->Part(part)->ToWorld(off); }

    /// Plays a table, and returns at a frame of it; `co_await Until(30)` goes on from there.
    void Begin(const Motion& motion) { _motion = &motion, _frame = 0, _speed = 1; }
    // Also returns when no motion is left, because OnFrame drops a finished one. Waiting for a
    // frame beyond the end therefore can't hang. The margin of 0.01 absorbs rounding in the summed
    // frame.
    Routine Until(float frame) {
        while (_motion && _frame < frame - 0.01f) co_await NextFrame();
    }
    Routine ToEnd() { return Until(_motion ? _motion->Length() : 0); }
    /// Both stand still for some frames; light and dust go on.
    void Stop(float frames) { _stops = frames; }
    // A flinch runs on its own frame count on top of whatever motion plays. A second call starts
    // it over from the beginning.
    void Flinch(const Motion& motion) { _flinch = &motion, _flinchFrame = 0; }

    // Runs on while Stop holds the motion, so what Idle derives from it keeps moving.
    float Seconds = 0;
    // Keeps its last value after the motion has ended, and that value is at least the motion's
    // length. A loop on Frame() therefore ends for any mark up to the length; a mark beyond it
    // would never be reached unless Keeps is set. Begin sets it back to 0.
    float Frame() const { return _frame; }

    /// The hero gets out of the way, as a player would.
    void Dash(Vec3 by, float seconds) { StartRoutine(Dashes(by, seconds)); }

private:
    Routine Dashes(Vec3 by, float seconds) {
        const Vec3 from = At();
        for (float t = 0; t < 1; t += Time::Delta() / seconds) {
            // Fast at first, then slowing: at half the time he has covered 1 - 0.25 = 75 % of the
            // way. Each frame writes a position counted from the start, so of two dashes at once
            // the later write wins.
            Hero->Object()->SetPosition(from + by * (1 - (1 - t) * (1 - t)));
            co_await NextFrame();
        }
        // The loop leaves before t reaches 1, so the exact end is set here.
        Hero->Object()->SetPosition(from + by);
    }
    void OnStarted() override {
        // With the controller off, the act moves him through Dash, and OnFrame writes the state
        // that his animation needs.
        Hero->SetEnabled(false);
        Camera->SetYawPitch(0, Pitch, true);
        StartRoutine(Play());
    }
    void OnFrame() override {
        const float dt = Time::Delta();
        // Written every frame from HeroHeight, so that a change in the middle of an act reaches
        // state, animator and layer weight together.
        game::VyrnState& state = *game::VyrnState::Instance();
        const bool inAir = HeroHeight > 0;
        state.state = inAir ? State::Hover : State::Locomotion;
        state.isGrounded = !inAir;
        Body().Set("Grounded", !inAir);
        Body().Set("Mode", inAir ? 1 : 0);
        Body().SetLayerWeight(game::AnimatorLayers::Air, inAir ? 1 : 0);
        Seconds += dt;
        // Stops count in table frames: Stop(3) holds the motion for 0.1 s. Otherwise the condition
        // itself advances the frame, also when Keeps prevents the motion from being dropped, so
        // its parts can't change places.
        if (_stops > 0)
            _stops -= dt * 30;
        else if (_motion && (_frame += dt * 30 * _speed) >= _motion->Length() && !Keeps)
            _motion = nullptr;
        // The pose is built anew each frame: back to rest, then Idle, the motion, the flinch and
        // the shake are laid over each other, and Pose applies the sum. Without Rest the additions
        // would pile up from frame to frame.
        Foe->Rest();
        Idle();
        if (_motion) _motion->Play(*Foe, _frame);
        if (_flinch) {
            // Not held by Stop: the body still gives way to a blow while the motion stands.
            _flinch->Play(*Foe, _flinchFrame += dt * 30);
            if (_flinchFrame > _flinch->Length()) _flinch = nullptr;
        }
        // During a stop the body trembles by 5 cm to either side, changing sides 30 times a second
        // by the parity of the elapsed frames.
        if (_stops > 0) Foe->Add("body", foes::MoveX, 0.05f * (int(Seconds * 30) % 2 ? 1.f : -1.f));
        Then();
        Foe->Pose();
    }

    // Only the address is kept, so a motion handed to Begin or Flinch must live on for as long as
    // it plays. A temporary would not do.
    const Motion* _motion = nullptr;
    const Motion* _flinch = nullptr;
    float _frame = 0, _flinchFrame = 0, _speed = 1, _stops = 0;

protected:
    // Has to be set before the motion ends. The motion then stays in place and Frame() goes on
    // counting past its length.
    bool Keeps = false;  ///< Stays in the last pose.
};

// ---- the golem ----

enum class GolemAct { Walk, Punch, Slam, Rock, Stones, Hurt, Dies };

class GolemFight : public Fight {
public:
    // Set by the builder directly after the component is added; Play reads it once to pick the
    // script.
    GolemAct Act;

private:
    void Idle() override {
        // Walking halves the breathing, so that the two don't fight over the same parts.
        foes::golem::Breathe(*Foe, Seconds, 1 - 0.5f * _walks);
        if (_walks > 0) foes::golem::Walk(*Foe, _steps, _walks);
        if (_turns > 0) foes::golem::Turn(*Foe, _steps, _turns);
    }
    void Then() override {
        // The flash of a bounced blow dies away at the same pace at any frame rate: half is left
        // after 0.1 s, about 6 % after 0.4 s.
        _bounces *= std::exp(-7 * Time::Delta());
        _eyes->Show(_glow), _core->Show(_heart);
    }

    // Side 0 is the left foot, 1 the right. The foot's place is brought down to 5 cm above the
    // ground, where the dust belongs.
    void Footfall(int side) {
        const Vec3 at = PlaceOf(side ? "foot right" : "foot left") * Vec3(1, 0, 1) + Up * 0.05f;
        Show("giant step", at);
        Hear(side ? "foe/giant-step-1" : "foe/giant-step-2", at, 0.8f);
        game::GameManager::CameraShake("hero", "jolt", 3);
    }
    Routine Steps(int count, bool turning = false) {
        using namespace foes::golem;
        int last = int(_steps);
        // The steps add up over several calls, so a turn after four steps goes on with the proper
        // foot. The whole part of _steps counts feet set down, the fraction is the phase within a
        // step.
        const float end = _steps + float(count);
        while (_steps < end) {
            const float dt = Time::Delta(), done = end - _steps;
            float& weight = turning ? _turns : _walks;
            // The weight grows by 2.2 a second and is led back to 0 over the last 0.7 of a step.
            // It scales both the pose and the way covered, so that he doesn't slide when his legs
            // hardly swing.
            weight = MoveTowards(weight, done < 0.7f ? 0.f : 1.f, dt * 2.2f);
            // Cut off at the end, so that _steps lands on the whole number exactly. That triggers
            // the last footfall and also ends the loop.
            _steps = std::min(end, _steps + dt * 30 / StepFrames);
            if (turning)
                Foe->Object()->SetRotation(Foe->Object()->Rotation() *
                                           FromEuler(0, _by / float(count) * dt * 30 / StepFrames, 0));
            else
                Foe->Object()->Translate(Foe->Object()->Forward() * (Stride / 2 * weight * dt * 30 / StepFrames));
            // The whole part has changed, so the step numbered last is complete, and its parity
            // names the foot: step 0 is the left one, step 1 the right.
            if (int(_steps) != last) Footfall(last % 2), last = int(_steps);
            co_await NextFrame();
        }
        _walks = _turns = 0;
    }

    Routine Play() override {
        // Both embers have to exist before the first wait, since Then shows them on every frame.
        _eyes = AddEmber(Foe->Part("chest"), Vec3(0, 1.85f, 1.3f), Violet, 5, 0.2f);
        _core = AddEmber(Foe->Part("body"), Vec3(0, 0.5f, 0.2f), Violet, 5, 0.08f);
        // The engine's name is needed here: plain Seconds would mean the clock in Fight.
        co_await engine::Seconds(1);
        switch (Act) {
            case GolemAct::Walk: co_await Walks(); break;
            case GolemAct::Punch: co_await Punches(); break;
            case GolemAct::Slam: co_await Slams(); break;
            case GolemAct::Rock: co_await ThrowsRock(); break;
            case GolemAct::Stones: co_await Summons(); break;
            case GolemAct::Hurt: co_await Hurts(); break;
            case GolemAct::Dies: co_await Dies(); break;
        }
    }
    Routine Walks() {
        co_await Steps(4);
        // The degrees for the whole turn, read by Steps, which shares them out: 50 over three
        // steps gives 16.7 a step.
        _by = 50;
        co_await Steps(3, true);
    }

    Routine Punches() {
        using namespace foes::golem;
        Begin(foes::golem::Punch());
        Hear("foe/stone-move-1", PlaceOf("chest"), 0.8f), Hear("foe/roar-2", PlaceOf("chest"), 0.5f);
        const Ref<Ember> fist = AddCrystals(Foe->Part("hand right"), {0, -0.6f, 0.2f}, {0, -1, 0.2f});
        // In the golem's own space: 1.1 m to his side and 4.4 m ahead, towards the hero. The
        // warning starts with the motion at frame 0, so PunchHits * f lets it run out as the fist
        // lands.
        const Vec3 at = Foe->Object()->ToWorld({1.1f, 0, 4.4f});
        Warn(at, 2.6f, PunchHits * f);
        for (; Frame() < PunchHits - 1; co_await NextFrame()) {
            fist->Show(1.9f * Rising(4, 26, Frame()));
            // The condition holds on all later frames too; _dashed makes sure he jumps once.
            if (Frame() > 22 && !_dashed) _dashed = true, Dash({-4.5f, 0, -1.5f}, 0.25f);
        }
        co_await Until(PunchHits);
        Strike(PlaceOf("hand right", {0, -0.6f, 0.4f}), 0.75f, 2);
        fist->Show(0);
        co_await ToEnd();
    }
    // One impact for fist, slam, rock and fall. A scale below 0.9 gets the lighter sound and
    // shake: the punch with 0.75 is light, the slam with 1.25 heavy, and 0.9 itself already counts
    // as heavy.
    void Strike(Vec3 at, float scale, float stops) {
        // Whatever height the caller's point has, the impact lies on the ground. The point is a
        // copy, so the caller's own stays as it was.
        at.y = 0.05f;
        Hear(scale < 0.9f ? "destruction/wall-1" : "destruction/wall-2", at), Hear("foe/giant-step-3", at);
        Show("giant slam", at, scale);
        Show("nullite burst", at + Up * 0.3f);
        game::GameManager::CrackGround(at + Up * 0.3f);
        game::GameManager::CameraShake("hero", scale < 0.9f ? "jolt" : "flight", scale < 0.9f ? 0 : 1);
        Stop(stops);
    }

    Routine Slams() {
        using namespace foes::golem;
        Begin(Slam());
        Hear("foe/stone-move-2", PlaceOf("chest"), 0.8f), Hear("foe/roar-1", PlaceOf("chest"), 0.7f);
        const Ref<Ember> fists = AddCrystals(Foe->Part("hand right"), {0, -0.6f, 0.2f}, {0, -1, 0.2f}),
                         left = AddCrystals(Foe->Part("hand left"), {0, -0.6f, 0.2f}, {0, -1, 0.2f});
        Warn(Foe->Object()->ToWorld({0, 0, 4.2f}), 7.5f, SlamHits * f);
        for (; Frame() < SlamHits - 1; co_await NextFrame()) {
            fists->Show(1.9f * Rising(8, 36, Frame())), left->Show(fists->Size);
            // Here _dashed guards the dust that trickles from his raised hand, so that it is shown
            // once. The leap below has its own guard.
            if (Frame() > 12 && !_dashed) _dashed = true, Show("trickle", PlaceOf("hand left"), 1.5f);
            // HeroHeight serves as the guard: it is 0 until he leaps and 5 afterwards. The new
            // height makes OnFrame switch him to hovering, while the Dash is what lifts him. All
            // of it is joined by commas and belongs to the condition.
            if (Frame() > 32 && HeroHeight == 0)
                HeroHeight = 5, Dash({0, 4.5f, -5}, 0.35f), Camera->SetYawPitch(0, 7, false),
                Body().Play("Hover", game::AnimatorLayers::Air);
        }
        co_await Until(SlamHits);
        // The slam lands midway between both hands as they are at the frame of impact, not at the
        // point that was marked.
        const Vec3 at = Lerp(PlaceOf("hand left"), PlaceOf("hand right"), 0.5f);
        Strike(at, 1.25f, 3);
        fists->Show(0), left->Show(0);
        game::GameManager::ShockWave(at, 6, false);
        co_await ToEnd();
    }

    Routine ThrowsRock() {
        using namespace foes::golem;
        Begin(foes::golem::Throw());
        co_await Until(Grabs);
        const Vec3 hand = Lerp(PlaceOf("hand left"), PlaceOf("hand right"), 0.5f) * Vec3(1, 0, 1);
        Show("giant slam", hand, 0.35f);
        game::GameManager::CameraShake("hero", "jolt", 1);
        co_await Until(Grabs + 5);
        game::GameManager::CrackGround(hand + Up * 0.3f);
        co_await Until(Tears);
        Hear("foe/stone-move-3", PlaceOf("chest"));
        // Fixed at the moment the rock comes loose. He moves away later, so the rock comes down
        // where he stood.
        const Vec3 target = At() - Up * Middle;
        const Ref<Puppet> rock = foes::Stage("thrown rock", Vec3(0), 0);
        rock->Stands = false;
        // Keeps the rock midway between the hands, 1.5 units out from each. It has to run every
        // frame while he holds it, since the rock isn't a child of either hand.
        const auto inHand = [&] {
            rock->Object()->SetPosition(
                Lerp(PlaceOf("hand left", {0, -1.5f, 0.2f}), PlaceOf("hand right", {0, -1.5f, 0.2f}), 0.5f));
        };
        rock->Object()->SetLocalScale(1.5f);
        Show("trickle", hand + Up, 1.5f);
        Show("landing", hand);
        // The flight is reckoned at 18 m/s: 18 m take one second. The mark has to cover both the
        // rest of the throwing motion and the flight, hence the sum below.
        const float distance = Distance(PlaceOf("hand right"), target), flies = distance / 18;
        Warn(target, 2.4f, (Throws - Tears) * f + flies);
        // The rock was staged at the origin. As there is no wait between that and the first call
        // here, it is in his hands before a frame passes.
        for (; Frame() < Throws; co_await NextFrame()) inHand();
        Hear("foe/stone-throw-1", PlaceOf("chest"));
        // The rules: an arc, 6 m high for each 10 m.
        const Vec3 from = rock->Object()->Position();
        for (float u = 0; u < 1; u += Time::Delta() / flies) {
            // Height is a straight line down to 0.9 m plus an arc. 4u(1 - u) is 0 at both ends and
            // 1 in the middle, so the arc rises 0.3 of the distance above the line: 5.4 m for 18
            // m.
            const Vec3 at(Lerp(from.x, target.x, u),
                          from.y + u * (0.9f - from.y) + 4 * u * (1 - u) * distance * 0.6f * 0.5f,
                          Lerp(from.z, target.z, u));
            rock->Object()->SetPose({at, FromEuler(350 * u, 60 * u, 0)});
            if (u > 0.45f && !_dashed) _dashed = true, Dash({-5.5f, 0, 0}, 0.3f);
            co_await NextFrame();
        }
        DestroyNow(Ref<SceneObject>(rock->Object()));
        Strike(target, 0.6f, 0);
        co_await ToEnd();
    }

    Routine Summons() {
        using namespace foes::golem;
        Begin(Summon());
        Hear("foe/roar-3", PlaceOf("chest"));
        for (; Frame() < Stones; co_await NextFrame()) _heart = 1.6f * Rising(0, 26, Frame());
        Strike(Foe->Object()->Position() + Vec3(0, 0, -1.5f), 1, 3);
        game::GameManager::ShockWave(Foe->Object()->Position(), 3, true);
        // Places relative to the golem, all with negative z, so the stones come up between him and
        // the hero.
        for (const Vec3& at : {Vec3(-6.5f, 0, -2), Vec3(6, 0, -3.5f), Vec3(-3, 0, -6.5f)}) {
            StartRoutine(Rise(Foe->Object()->Position() + at));
            // Each stone rises in a routine of its own while this one goes on. A stone joins
            // _stones 0.3 s after its start, so after this wait even the third is in the list that
            // the breaking loop empties.
            co_await engine::Seconds(0.45);
        }
        co_await ToEnd();
        for (int i = 0; i < 2; ++i) {  // blows ring, threads light up, and he doesn't even look
            Show("ward", PlaceOf("chest", {0, 0.8f, 1.9f}), 2, FromEuler(0, 180, 0));
            Hear(i ? "foe/shield-1" : "foe/shield-2", PlaceOf("chest"));
            // Rise reads this to swell the threads; Then lets it fade.
            _bounces = 1;
            co_await engine::Seconds(0.4);
        }
        // The last stone breaks: he stands there without protection.
        while (!_stones.empty()) {
            // Taken from the back, so the stone raised last breaks first. Destroying it also ends
            // the loop in Rise that draws its thread.
            const Ref<SceneObject> stone = _stones.back();
            _stones.pop_back();
            Show("nullite burst", stone->Position() + Up * 1.5f, 2);
            Hear("destruction/glass-3", stone->Position()), Hear("destruction/wall-3", stone->Position(), 0.6f);
            Show("landing", stone->Position(), 0.7f);
            game::GameManager::CameraShake("impact", "punch", 1);
            Destroy(stone);
            Flinch(foes::golem::Flinch());
            co_await engine::Seconds(0.4);
        }
        Begin(Sags());
        Hear("foe/roar-3", PlaceOf("chest"), 0.6f, 0.8f);
        for (; Frame() < Sags().Length(); co_await NextFrame())
            _heart = 2.4f * Rising(0, 12, Frame()) * (1 - Rising(60, 80, Frame()));
    }
    Routine Rise(Vec3 at) {
        // Made when the first stone is needed and kept for all later ones; each stone is a copy of
        // it.
        static const Ref<SceneObject> design = MakeNulliteStone();
        Warn(at, 1.6f, 0.3f);
        co_await engine::Seconds(0.3);
        const Ref<SceneObject> stone = Instantiate(design, {at, FromEuler(0, at.x * 70, 0)});
        _stones.push_back(stone);
        Hear("foe/nullite-rise", at);
        Show("landing", at, 0.8f);
        game::GameManager::CameraShake("hero", "jolt", 3);
        // It shoots up from 4 m below the ground within 0.2 s and slows as it arrives: at half the
        // time 4 * 0.25 = 1 m is still missing.
        for (float t = 0; t < 1; t += Time::Delta() / 0.2f)
            stone->SetPosition(at - Up * (4 * (1 - t) * (1 - t))), co_await NextFrame();
        stone->SetPosition(at);
        // A thread of light binds him to it: blows do nothing while one is left.
        const auto line = stone->Add<Line>();
        line->InWorld = true, line->StartWidth = 0.10f, line->EndWidth = 0.26f;
        line->StartColor = line->EndColor = Color::Hex(0xB48CFF);
        // Lives as long as the stone does. The ends are set anew each frame because his body keeps
        // moving, and the widths follow _bounces: a fresh blow widens 0.1 to 0.5 and 0.26 to 0.76.
        while (stone) {
            line->Points = {stone->Position() + Up * 3.f, PlaceOf("body", {0, 0.5f, 0})};
            line->StartWidth = 0.1f + 0.4f * _bounces, line->EndWidth = 0.26f + 0.5f * _bounces;
            co_await NextFrame();
        }
    }
    Routine Hurts() {
        for (int i = 0; i < 3; ++i) {
            Flinch(foes::golem::Flinch());
            Show("heavy blow", PlaceOf("chest", {0.4f, 1.2f, 1.4f}), 2);
            Show("trickle", PlaceOf("chest", {0, 0.5f, 1.2f}));
            game::GameManager::CameraShake("impact", "punch", 0);
            co_await engine::Seconds(0.5);
        }
    }
    Routine Dies() {
        using namespace foes::golem;
        // Without this he would go back to his breathing pose as soon as the fall has played.
        Keeps = true;
        // The full name is needed: plain Dies() would be this routine, not the table.
        Begin(foes::golem::Dies());
        Show("nullite burst", PlaceOf("body", {0, 0.5f, 0.8f}), 2);
        Stop(6);
        // The core flips between 1.2 and 2.6 every two frames of the motion. While a stop holds
        // the motion, the flicker holds too.
        for (; Frame() < Knees; co_await NextFrame()) _heart = 1.2f + 1.4f * (int(Frame() / 2) % 2 ? 1.f : 0.f);
        Strike(Foe->Object()->Position() + Vec3(0, 0, -0.8f), 0.9f, 2);
        for (; Frame() < Falls; co_await NextFrame()) {
            // Slower flicker now, every five frames, and fading out between the knees and eight
            // frames before the fall.
            _heart = 2.2f * (1 - Rising(Knees, Falls - 8, Frame())) * (int(Frame() / 5) % 2 ? 1.f : 0.5f);
            _glow = 0.6f * (1 - Rising(Falls - 30, Falls - 10, Frame()));
        }
        // He lies on his back, so the impact is 5 units behind him in his own space.
        Strike(Foe->Object()->ToWorld({0, 0, -5}), 1.4f, 2);
        co_await engine::Seconds(0.35);
        // What held him together is gone.
        std::vector<Vec3> ways(Foe->PartCount());
        // A fixed seed: the pieces fly the same way each time the scene runs.
        RandomSource random{7};
        for (Vec3& way : ways) way = Vec3(random.Range(-3.f, 3.f), random.Range(2.f, 6.f), random.Range(-3.f, 3.f));
        std::vector<Ref<SceneObject>> parts;
        // The number of pieces was read before the first one is released, so ways and parts match
        // index by index.
        for (size_t i = 0; i < ways.size(); ++i) parts.push_back(Foe->Release(i));
        Show("nullite burst", Foe->Object()->ToWorld({0, 1, -4}), 3);
        Show("giant slam", Foe->Object()->ToWorld({0, 0, -4}), 1.3f);
        for (float t = 0; t < 1.6f; t += Time::Delta()) {
            for (size_t i = 0; i < ways.size(); ++i) {
                const Ref<SceneObject>& part = parts[i];
                // A piece near the ground rests once it moves downwards. Asking for the direction
                // too lets pieces that start low fly up first.
                if (part->Position().y < 0.55f && ways[i].y < 0) continue;
                part->Translate(ways[i] * Time::Delta());
                // The spin is made from the piece's own velocity, so fast pieces also tumble
                // faster and no second set of random numbers is needed.
                part->Rotate(Vec3(ways[i].z, ways[i].x, ways[i].y) * (30 * Time::Delta()));
                ways[i].y -= 20 * Time::Delta();
            }
            co_await NextFrame();
        }
    }

    Ref<Ember> _eyes, _core;
    // _glow and _heart are the sizes of the two embers that Then shows; the scripts only set
    // numbers. _walks and _turns are weights from 0 to 1, _by the degrees of a turn.
    float _glow = 0, _heart = 0, _steps = 0, _walks = 0, _turns = 0, _by = 0, _bounces = 0;
    bool _dashed = false;
    std::vector<Ref<SceneObject>> _stones;
};

// ---- what flies ----

/// Homes until it is near, then goes straight on: who moves late enough, gets away.
class Homing : public Component {
public:
    // Gives the first direction and must not be zero, as the rotation is taken from it.
    Vec3 Velocity{0};
    // Speed is the limit while homing, Turns how sharply it can bend, Misses the distance at which
    // it stops steering.
    float Speed = 18, Turns = 70, Misses = 6;  ///< m/s, degrees a second, metres.
    // Used on every frame without a check, so it has to be set at once and outlive the shot.
    Ref<SceneObject> Target;
    std::string_view Ends = "ember hit";

private:
    void OnFrame() override {
        const float dt = Time::Delta();
        const Vec3 to = Target->Position() - Object()->Position();
        // Once false, it stays false: a shot that has come near never steers again, even if the
        // target gets away from it.
        _homes = _homes && glm::length(to) > Misses;
        if (_homes) {
            const Quat turn = RotateTowards(LookRotation(Velocity), LookRotation(to), Turns * dt);
            // Gains 40 m/s each second up to Speed. The missile starts at 9 and reaches 24 after
            // 15 / 40 = 0.375 s; a fireball launched at 20 is brought down to 18 on its first
            // homing frame.
            Velocity = turn * Forward * std::min(Speed, glm::length(Velocity) + 40 * dt);
        }
        Object()->SetPose({Object()->Position() + Velocity * dt, LookRotation(Velocity)});
        _age += dt;
        // Ends near the ground, near the target, or after 4 s, so that none flies on for ever. The
        // distance is the one measured before this frame's move.
        if (Object()->Position().y < 0.6f || glm::length(to) < 1.1f || _age > 4) {
            Show(Ends, Object()->Position(), 1.3f);
            game::GameManager::CameraShake("impact", "flash", 3);
            Destroy(Ref<SceneObject>(Object()));
        }
    }
    bool _homes = true;
    float _age = 0;
};

Ref<Homing> Launch(std::string_view design, Vec3 from, Vec3 way, float speed, const Ref<SceneObject>& target,
                   std::string_view trail) {
    const Ref<Puppet> shown = foes::Stage(design, from, 0);
    shown->Stands = false;
    shown->Object()->SetRotation(LookRotation(way));
    const auto homing = shown->Object()->Add<Homing>();
    // The caller may still change Speed, Turns and Misses on the returned component, as the
    // missile does. The starting speed is given separately, so a shot can start slowly.
    homing->Velocity = Normalised(way) * speed, homing->Target = target;
    // A child of the shot, half a unit behind its middle, so it follows without further care and
    // goes when the shot goes.
    Instantiate(Effect(trail), Ref<SceneObject>(shown->Object()))->SetLocalPosition(Vec3(0, 0, -0.5f));
    const auto light = shown->Object()->Add<Light>();
    light->Kind = Light::Shape::Point, light->Color = EmberLight, light->Range = 5, light->Intensity = 0.1f;
    return homing;
}

// ---- the mutant ----

enum class MutantAct { Shot, Barrage, Blast, Punch, Hurt, Dies };

class MutantFight : public Fight {
public:
    MutantAct Act;

private:
    void Idle() override { foes::mutant::Hover(*Foe, Seconds, 1); }
    // The slow sine lets the fire in his chest breathe even while _heat stands still.
    void Then() override { _fire->Show(_heat + 0.06f * std::sin(Seconds * 2.1f)); }
    Vec3 Hand() { return PlaceOf("hand right", {0, -0.45f, 0.4f}); }

    Routine Play() override {
        Foe->Stands = false;
        Foe->Object()->SetLocalScale(1.8f);
        // Kept in a field because Blasts later puts the smoke out and lights it again. All of this
        // is done before the first wait, as Then needs _fire.
        _vents = Instantiate(Effect("furnace"), Foe->Part("chest"));
        _vents->SetLocalPosition({0, 1.2f, -0.6f});
        _fire = AddEmber(Foe->Part("chest"), Vec3(0, 0.7f, 0.62f), EmberLight, 6, 0.05f);
        _palm = AddEmber(Foe->Part("hand right"), Vec3(0, -0.5f, 0.3f), EmberLight, 6, 0.05f);
        co_await engine::Seconds(1);
        switch (Act) {
            case MutantAct::Shot: co_await Shoots(); break;
            case MutantAct::Barrage: co_await Barrages(); break;
            case MutantAct::Blast: co_await Blasts(); break;
            case MutantAct::Punch: co_await Punches(); break;
            case MutantAct::Hurt: co_await Hurts(); break;
            case MutantAct::Dies: co_await Dies(); break;
        }
    }
    // Each ball homes on the hero, so way only gives the first direction and may point well past
    // him.
    void Fireball(Vec3 from, Vec3 way, float speed) {
        Launch("fireball", from, way, speed, Ref<SceneObject>(Hero->Object()), "ember trail")
            ->Object()
            ->SetLocalScale(1.6f);
        Show("ember sparks", from);
        Hear("beam/fire-start", from, 0.9f);
        game::GameManager::CameraShake("impact", "punch", 0);
    }
    Routine Shoots() {
        using namespace foes::mutant;
        for (int i = 0; i < 2; ++i) {
            Begin(Shot());
            for (; Frame() < foes::mutant::Shoots; co_await NextFrame()) _palm->Show(1.1f * Rising(0, 9, Frame()));
            _palm->Show(0);
            Fireball(Hand(), At() - Hand(), 20);
            // He lets the first shot come and dodges the second, 0.55 s after it was fired. Both
            // the wait and the Dash belong to the condition.
            if (i == 1) co_await engine::Seconds(0.55), Dash({5, 1, 0}, 0.25f);
            co_await ToEnd();
        }
    }
    Routine Barrages() {
        using namespace foes::mutant;
        Begin(Barrage());
        const Ref<Ember> other = AddEmber(Foe->Part("hand left"), Vec3(0, -0.5f, 0.3f), EmberLight, 6, 0.05f);
        Show("ember gathers", PlaceOf("chest", {0, 0.8f, 0.6f}), 0.8f);
        for (const char* hand : {"hand left", "hand right"})
            Destroy(Instantiate(Effect("furnace"), Foe->Part(hand)), 3.2f);
        for (; Frame() < BarrageBegins; co_await NextFrame()) {
            _palm->Show(1.4f * Rising(4, 30, Frame())), other->Show(1.4f * Rising(4, 30, Frame()));
            _heat = 1.1f * Rising(0, 30, Frame());
        }
        for (int i = 0; i < 6; ++i) {
            const float side = i % 2 ? -1.f : 1.f;
            // Hands take turns, and each ball starts wide to its own side, 9 to the left or right.
            // The rise falls from +5 for the first to -2.5 for the last, so the six fan out before
            // homing draws them in.
            Fireball(i % 2 ? PlaceOf("hand left") : Hand(), At() - Hand() + Vec3(side * 9, 5 - 1.5f * float(i), 0), 17);
            // Starts 0.28 s in and takes 1.4 s, so it ends together with the last of the six
            // waits, at 1.68 s.
            if (i == 1) Dash({9, 0, 2}, 1.4f);
            co_await engine::Seconds(0.28);
        }
        _palm->Show(0), other->Show(0), _heat = 0.2f;
        co_await ToEnd();
    }
    Routine Blasts() {
        using namespace foes::mutant;
        Begin(Blast());
        const Ref<AudioSource> charge = Hear("foe/blast-charge", PlaceOf("chest"));
        Show("ember gathers", PlaceOf("chest", {0, 0.6f, 0.8f}));
        const Ref<SceneObject> shell = Reach();
        for (; Frame() < Bursts; co_await NextFrame()) {
            // The heat grows until frame 40 and falls to 15 % after frame 43, just before the
            // burst.
            _heat = 1.7f * Rising(0, 40, Frame()) * (Frame() > 43 ? 0.15f : 1);  // a breath of dark before it
            if (Frame() > 43 && charge) charge->Stop();                          // and of silence
            shell->SetPosition(PlaceOf("chest"));
            // The hoops have a radius of 1, so the shell grows to 4 m by frame 34 and then stands.
            // It is not a child of the chest and has to be moved along each frame.
            shell->SetLocalScale(4 * Rising(0, 34, Frame()));
            if (Frame() > 30 && !_dashed) _dashed = true, Dash({0, 0.5f, -6}, 0.35f);
        }
        DestroyNow(shell);
        const Vec3 from = PlaceOf("chest");
        Show("ember blast", from, 1.1f);
        Hear("destruction/explosion-3", from);
        game::GameManager::ShockWave(from, 4, false);
        game::GameManager::CameraShake("hero", "flight", 1);
        for (int i = 0; i < 5; ++i) {
            // 1.2566 is a fifth of a full circle, so the five balls leave evenly spread. The 0.2
            // on the height tilts the whole ring upwards a little.
            const float a = float(i) * 1.2566f;
            Fireball(from + Up * 0.6f, Vec3(std::sin(a), std::cos(a) * 0.8f + 0.2f, -0.1f), 15);
        }
        _heat = 0;
        const Ref<ParticleSystem> smoke = _vents->FirstInChildren<ParticleSystem>();
        smoke->Stop();  // no fire on his back: now is the time
        // The smoke stays out until this frame of the motion. If the motion were shorter, Until
        // would return at its end, and the smoke would come back anyway.
        co_await Until(146);
        smoke->Play();
        _heat = 0.18f;
        co_await ToEnd();
    }
    /// Threads of light along a ball: so far the blast will reach.
    Ref<SceneObject> Reach() {
        const modelling::DetailScope scope(modelling::DetailLevel::Near);
        modelling::Model model;
        const modelling::Ink ink(0xFF9A3C, modelling::Finish::Glow);
        // Three hoops about axes some 60 degrees apart. The small z in each axis turns them
        // slightly, so that none is seen exactly from its edge.
        for (const Vec3& axis : {Vec3(0, 1, 0.12f), Vec3(0.86f, 0.5f, 0.1f), Vec3(-0.86f, 0.5f, 0.1f)})
            model += modelling::Hoop({0, 0, 0}, glm::normalize(axis), 1, 0.02f, 48, ink);
        const Ref<SceneObject> object = NewObject("reach");
        const auto shown = object->Add<MeshRenderer>();
        shown->Mesh = Mesh::Create(model.Mesh());
        shown->Materials = {Material::Create("Model")};
        shown->CastShadows = Shadows::Off;
        return object;
    }
    Routine Punches() {
        using namespace foes::mutant;
        Begin(foes::mutant::Punch());
        for (; Frame() < Lunges; co_await NextFrame()) {
            _palm->Show(1.6f * Rising(2, 24, Frame()));
            _heat = 0.8f * Rising(2, 24, Frame());
        }
        // The rules: 6 frames to him, wherever he is now.
        const Vec3 home = Foe->Object()->Position(), to = At() + Vec3(0, -3.6f, 5);
        Show("wind blast", PlaceOf("chest"), 2, FromEuler(0, 180, 0));
        Hear("foe/stone-throw-2", PlaceOf("chest"));
        const Ref<SceneObject> trail = Instantiate(Effect("ember trail"), Foe->Part("hand right"));
        // Begins after the target point was taken, so the blow goes where he was and he slips away
        // beside it.
        Dash({-4, 1.2f, -1}, 0.3f);
        // Speeds up all the way: at half of the 0.2 s he has covered a quarter of the distance.
        // The exact end is set after the loop.
        for (float t = 0; t < 1; t += Time::Delta() / 0.2f)
            Foe->Object()->SetPosition(Lerp(home, to, t * t)), co_await NextFrame();
        Foe->Object()->SetPosition(to);
        Show("heavy blow", Hand(), 1.6f, FromEuler(0, 180, 0));
        Show("ember blast", Hand(), 0.4f);
        Hear("destruction/explosion-1", Hand());
        game::GameManager::ShockWave(Hand(), 2, false);
        game::GameManager::CameraShake("hero", "jolt", 0);
        _palm->Show(0), _heat = 0.1f;
        Stop(2);
        co_await engine::Seconds(0.3);
        Destroy(trail);
        for (float t = 0; t < 1; t += Time::Delta() / 0.8f)
            Foe->Object()->SetPosition(Lerp(to, home, Rising(0, 1, t))), co_await NextFrame();
    }
    Routine Hurts() {
        for (int i = 0; i < 3; ++i) {
            Flinch(i % 2 ? foes::mutant::FlinchRight() : foes::mutant::FlinchLeft());
            Show("blow", PlaceOf("head", {i % 2 ? 0.3f : -0.3f, 0.3f, 0.6f}), 2.4f);
            Show("ember sparks", PlaceOf("chest", {0, 0.6f, 0.8f}));
            game::GameManager::CameraShake("impact", "punch", 0);
            // No motion plays during these three blows, so the stop holds nothing and just gives
            // the tremble.
            Stop(2);
            co_await engine::Seconds(0.38);
        }
        Begin(foes::mutant::Stagger());
        Show("heavy blow", PlaceOf("chest", {0, 0.6f, 0.8f}), 1.8f);
        game::GameManager::ShockWave(PlaceOf("chest"), 2, false);
        game::GameManager::CameraShake("impact", "punch", 1);
        Stop(5);
        const Vec3 from = Foe->Object()->Position();
        for (float t = 0; t < 1; t += Time::Delta() / 0.7f) {
            // Thrown back 15 m along +z, away from the hero. The cube makes it abrupt: 87.5 % of
            // the way, 13.1 m, is done at half the time.
            Foe->Object()->SetPosition(from + Vec3(0, 0, 15) * (1 - (1 - t) * (1 - t) * (1 - t)));
            _heat = 1.5f * Rising(0.3f, 1, t);
            co_await NextFrame();
        }
        co_await ToEnd();
    }
    Routine Dies() {
        Keeps = true;
        Begin(foes::mutant::Dies());
        const Ref<SceneObject> burns = Instantiate(Effect("ember trail"), Foe->Part("chest"));
        burns->SetLocalScale(2.5f);
        game::GameManager::CameraShake("impact", "punch", 1);
        Stop(8);
        for (; Frame() < 30; co_await NextFrame()) {
            _heat = (0.6f + 0.06f * Frame()) * (int(Frame() / 3) % 2 ? 1.f : 0.6f);
            // Small bursts around frames 4, 13 and 22 of the motion.
            if (int(Frame()) % 9 == 4) Show("ember blast", PlaceOf("chest", {0.4f, 0.5f, 0.4f}), 0.25f);
        }
        float falls = 0;
        while (Foe->Object()->Position().y > 0.3f) {
            // The fall is computed by hand, with 26 m/s gained each second. From the staged 12 -
            // 2.6 = 9.4 m down to 0.3 m it takes about 0.84 s, and the crash follows where he ends
            // up.
            falls += 26 * Time::Delta();
            Foe->Object()->Translate({0, -falls * Time::Delta(), 4 * Time::Delta()});
            _heat = std::max(0.f, _heat - Time::Delta());
            co_await NextFrame();
        }
        const Vec3 at = Foe->Object()->Position() * Vec3(1, 0, 1);
        Show("giant slam", at), Show("explosion", at + Up);
        game::GameManager::CrackGround(at + Up * 0.3f);
        game::GameManager::CameraShake("hero", "flight", 1);
        _heat = 0;
        co_await engine::Seconds(1);
    }

    Ref<Ember> _fire, _palm;
    Ref<SceneObject> _vents;
    float _heat = 0.18f;
    bool _dashed = false;
};

// ---- the mech ----

enum class MechAct { Walk, Burst, Missile, Punch, Hurt, Dies };

class MechFight : public Fight {
public:
    MechAct Act;

private:
    static constexpr float Size = 1.35f;  ///< At 5 m he is lost among trees.
    void Idle() override {
        // Standing and walking exclude each other: as soon as the walk has any weight, the
        // standing pose gets none.
        foes::mech::Stand(*Foe, Seconds, _walks > 0 ? 0.f : 1.f);
        if (_walks > 0) foes::mech::Walk(*Foe, _steps, _walks);
    }
    Routine Play() override {
        Foe->Object()->SetLocalScale(Size);
        co_await engine::Seconds(1);
        switch (Act) {
            case MechAct::Walk: co_await Walks(); break;
            case MechAct::Burst: co_await Fires(); break;
            case MechAct::Missile: co_await Launches(); break;
            case MechAct::Punch: co_await Punches(); break;
            case MechAct::Hurt: co_await Hurts(); break;
            case MechAct::Dies: co_await Dies(); break;
        }
    }
    Routine Walks() {
        using namespace foes::mech;
        int last = 0;
        while (_steps < 6) {
            _walks = MoveTowards(_walks, _steps > 5.3f ? 0.f : 1.f, Time::Delta() * 4);
            _steps += Time::Delta() * 30 / StepFrames;
            // Size is part of the way covered, because the scaled legs take longer strides.
            // Without it his feet would slide.
            Foe->Object()->Translate(Foe->Object()->Forward() *
                                     (Size * Stride / 2 * _walks * Time::Delta() * 30 / StepFrames));
            if (int(_steps) != last) {
                Show("giant step", PlaceOf(last % 2 ? "foot right" : "foot left") * Vec3(1, 0, 1) + Up * 0.05f, 1.5f);
                last = int(_steps);
            }
            co_await NextFrame();
        }
        _walks = 0;
    }
    Routine Tracer(Vec3 from, Vec3 to) {
        const auto line = NewObject("tracer")->Add<Line>();
        line->InWorld = true, line->StartWidth = 0.08f, line->EndWidth = 0.24f;
        line->StartColor = line->EndColor = Color::Hex(0xE6FF7A);
        const float length = Distance(from, to);
        // The streak runs at 90 m/s and is 6 m long, its front cut off at the target: 36 m take
        // 0.4 s. The impact is shown afterwards, so it comes with the shot's arrival and not with
        // its firing.
        for (float way = 0; way < length; way += 90 * Time::Delta()) {
            line->Points = {Lerp(from, to, way / length), Lerp(from, to, std::min(1.f, (way + 6) / length))};
            co_await NextFrame();
        }
        Show("bullet", to);
        DestroyNow(Ref<SceneObject>(line->Object()));
    }
    Routine Fires() {
        using namespace foes::mech;
        Begin(Burst());
        const Ref<Ember> bores = AddEmber(Foe->Part("barrels"), Vec3(0, 0, 1.25f), Acid, 6, 0.15f);
        // The table's mark needs its full name, since plain Fires is this routine.
        for (; Frame() < foes::mech::Fires; co_await NextFrame()) bores->Show(0.75f * Rising(2, 18, Frame()));
        const Vec3 from = Foe->Object()->Position();
        Dash({7, 0, 0}, 1.3f);
        RandomSource random{3};
        for (int i = 0; i < 12; ++i) {  // the first ones fall short: a line of dust that runs towards him
            const Vec3 muzzle = PlaceOf(i % 3 == 0 ? "muzzle 0" : i % 3 == 1 ? "muzzle 1" : "muzzle 2");
            // The share of the way grows by 0.07 a shot: 0.62 for the first, 0.97 from the sixth
            // on, so none lands on him exactly. At() is read again for each shot, so the line
            // follows him as he runs.
            const Vec3 to = Lerp(from, At() * Vec3(1, 0, 1), std::min(0.97f, 0.62f + 0.07f * float(i))) +
                            Vec3(random.Range(-0.3f, 0.3f), 0.05f, 0);
            // Started and not awaited: several tracers are in the air at once while the burst goes
            // on every 0.11 s.
            StartRoutine(Tracer(muzzle, to));
            Show("acid flash", muzzle, 1, NoRotation, 0.3f);
            Hear("weapons/gunshot-" + std::to_string(1 + i % 4), muzzle, 0.5f);
            bores->Show(i % 2 ? 0.3f : 0.9f);
            game::GameManager::CameraShake("impact", "flash", 0);
            co_await engine::Seconds(0.11);
        }
        bores->Show(0);
        Show("smoke puff", PlaceOf("muzzle 0"));
        co_await ToEnd();
    }
    Routine Launches() {
        using namespace foes::mech;
        Begin(Missile());
        const Ref<Ember> left = AddEmber(Foe->Part("pod left"), Vec3(0, 0.4f, 0.55f), Acid, 5, 0.15f),
                         right = AddEmber(Foe->Part("pod right"), Vec3(0, 0.4f, 0.55f), Acid, 5, 0.15f);
        // After frame 6 both pods blink, changing every three frames. The right one, from which
        // the missile leaves, is brighter.
        for (; Frame() < foes::mech::Launches; co_await NextFrame())
            left->Show(Frame() > 6 && int(Frame() / 3) % 2 ? 0.5f : 0.1f),
                right->Show(Frame() > 6 && int(Frame() / 3) % 2 ? 0.8f : 0.1f);
        left->Show(0), right->Show(0);
        Hear("foe/missile-start", PlaceOf("missile right"));
        // Leaves steeply upwards and slowly, then bends over towards him, which is why the turning
        // rate is raised to 150 degrees a second in the next step.
        const auto missile = Launch("missile", PlaceOf("missile right"), Vec3(0.25f, 1.5f, -0.5f), 9,
                                    Ref<SceneObject>(Hero->Object()), "ember trail");
        missile->Speed = 24, missile->Turns = 150, missile->Misses = 5;
        Show("wind blast", PlaceOf("missile right"), 0.8f, FromEuler(-90, 0, 0));
        game::GameManager::CameraShake("impact", "punch", 0);
        co_await engine::Seconds(1.05);
        Dash({-6, 0, 1}, 0.3f);
        co_await ToEnd();
        // The motion may be over before the missile is; this leaves time to see it come down.
        co_await engine::Seconds(1);
    }
    Routine Punches() {
        using namespace foes::mech;
        Begin(foes::mech::Punch());
        Hear("destruction/groan-1", PlaceOf("turret"), 0.7f, 1.5f);
        const Ref<Ember> fist = AddEmber(Foe->Part("fist left"), Vec3(0, -0.2f, 0.3f), Acid, 6, 0.15f);
        for (; Frame() < foes::mech::PunchHits; co_await NextFrame()) {
            fist->Show(1.3f * Rising(2, 18, Frame()));
            if (Frame() > 18 && !_dashed) _dashed = true, Dash({0, 0, -3.5f}, 0.25f);
        }
        const Vec3 at = PlaceOf("fist left", {0, -0.4f, 0.5f});
        Show("heavy blow", at, 1.6f, FromEuler(0, 180, 0));
        Hear("destruction/metal-1", at), Hear("destruction/wall-1", at);
        Show("landing", at * Vec3(1, 0, 1) + Up * 0.05f);
        game::GameManager::CameraShake("hero", "jolt", 0);
        game::GameManager::CrackGround(at * Vec3(1, 0, 1) + Up * 0.3f);
        fist->Show(0);
        Stop(2);
        co_await ToEnd();
    }
    Routine Hurts() {
        for (int i = 0; i < 3; ++i) {
            Flinch(foes::mech::Flinch());
            Show("heavy blow", PlaceOf("turret", {0.3f, 0.5f, 1.2f}), 2);
            Show("ember sparks", PlaceOf("turret", {0.3f, 0.5f, 1.2f}));
            game::GameManager::CameraShake("impact", "punch", 0);
            Stop(2);
            co_await engine::Seconds(0.5);
        }
    }
    Routine Dies() {
        Keeps = true;
        Begin(foes::mech::Dies());
        const Ref<Ember> heart = AddEmber(Foe->Part("turret"), Vec3(0, 0.6f, 0.6f), Acid, 6, 0.2f);
        Show("ember sparks", PlaceOf("turret", {0, 0.5f, 1.2f}), 2);
        Stop(5);
        for (; Frame() < 14; co_await NextFrame()) heart->Show(int(Frame() / 2) % 2 ? 1.f : 0.3f);
        Show("landing", PlaceOf("body") * Vec3(1, 0, 1)), game::GameManager::CameraShake("hero", "jolt", 0);
        // The light pulses ever stronger, from 0.08 * 14 = 1.1 to about 3.4 just before the
        // explosion.
        for (; Frame() < 43; co_await NextFrame()) heart->Show(int(Frame() / 2) % 2 ? 0.08f * Frame() : 0.3f);
        Show("explosion", PlaceOf("turret"), 1.3f);
        Show("giant slam", PlaceOf("body") * Vec3(1, 0, 1), 0.8f);
        game::GameManager::CameraShake("hero", "flight", 1);
        // Takes the mech and the ember on its turret away together. The fight sits on an object of
        // its own, so this routine goes on.
        Foe->Object()->SetActive(false);
        co_await engine::Seconds(1);
    }

    float _steps = 0, _walks = 0;
    bool _dashed = false;
};

// ---- the infant ----

enum class InfantAct { Crawl, Slam, Breaks };

class InfantFight : public Fight {
public:
    InfantAct Act;

private:
    void Idle() override { foes::infant::Crawl(*Foe, Seconds, _steps, _crawls); }
    Routine Play() override {
        Foe->Stands = false;
        co_await engine::Seconds(1);
        switch (Act) {
            case InfantAct::Crawl: co_await Crawls(); break;
            case InfantAct::Slam: co_await Slams(); break;
            case InfantAct::Breaks: co_await Breaks(); break;
        }
    }
    Routine Crawls() {
        int last = 0;
        while (_steps < 3) {
            // The weight changes by 1 a second, so he needs a second to get going. From 2.6 steps
            // on it falls again.
            _crawls = MoveTowards(_crawls, _steps > 2.6f ? 0.f : 1.f, Time::Delta());
            _steps += Time::Delta() / 1.7f;
            // A step takes 1.7 s and covers 14 m at full weight.
            Foe->Object()->Translate(Foe->Object()->Forward() * (14 * _crawls * Time::Delta() / 1.7f));
            if (int(_steps) != last) Lands(last % 2 ? "hand right" : "hand left", 0.6f), last = int(_steps);
            co_await NextFrame();
        }
    }
    void Lands(std::string_view hand, float strong) {
        // The point lies 6 units ahead of the hand in its own space and is brought down to the
        // ground.
        const Vec3 at = PlaceOf(hand, {0, 0, 6}) * Vec3(1, 0, 1);
        Show("giant hand", at, 1, NoRotation, 6);
        Hear("destruction/collapse-start", at, strong), Hear("destruction/wall-2", at, strong, 0.7f);
        game::GameManager::CameraShake("hero", "flight", strong > 0.9f ? 1 : 0);
    }
    Routine Slams() {
        using namespace foes::infant;
        Begin(Slam());
        // The mark and the shock wave share this fixed point; the dust in Lands comes from where
        // the hand really is at that frame.
        const Vec3 at = Foe->Object()->ToWorld({22, 0, 41});
        Hear("destruction/groan-2", PlaceOf("arm right"));
        const Ref<SceneObject> mark = Warn(at, 15, SlamHits * f, Color::Hex(0x67F3DC));
        co_await Until(SlamHits);
        Lands("hand right", 1);
        game::GameManager::ShockWave(at, 5, false);
        Stop(3);
        co_await ToEnd();
    }
    /// A plate comes off: the cold light inside is seen, and he screams.
    Routine Breaks() {
        using namespace foes::infant;
        for (int i = 0; i < 2; ++i) {
            Flinch(foes::infant::Flinch());
            Show("heavy blow", PlaceOf("plate mask", {0, 0, 8}), 8);
            game::GameManager::CameraShake("impact", "punch", 1);
            Stop(2);
            co_await engine::Seconds(0.45);
        }
        Begin(Screams());
        Hear("foe/part-off-1", PlaceOf("plate mask")), Hear("foe/roar-3", PlaceOf("head"), 1, 0.7f);
        Show("landing", PlaceOf("plate mask", {0, 0, 8}), 4), Show("giant slam", PlaceOf("plate mask"), 3);
        game::GameManager::CameraShake("hero", "flight", 1);
        // Once released, the plate is moved by the loop below, while the scream goes on playing on
        // the rest of the body.
        const Ref<SceneObject> plate = Foe->Release("plate mask");
        Vec3 falls(5, 10, -9);
        // Ends 6 m above the ground, measured at the plate's own origin, and the dust is then
        // shown on the ground below it.
        while (plate->Position().y > 6) {
            falls.y -= 28 * Time::Delta();
            plate->Translate(falls * Time::Delta());
            plate->Rotate(Vec3(70, 12, 25) * Time::Delta());
            co_await NextFrame();
        }
        Show("giant hand", plate->Position() * Vec3(1, 0, 1), 1, NoRotation, 6);
        game::GameManager::CameraShake("hero", "jolt", 0);
        co_await ToEnd();
    }
    float _steps = 0, _crawls = 0;
};

// ---- drones ----

class DroneFight : public Fight {
    struct Drone {
        Ref<Puppet> Body;
        // Home is the place it sways around. Push is a shift away from it that fades, so a jolt
        // needs no way back written for it.
        Vec3 Home{0}, Push{0};
        // Calm 0 sways freely and 1 stands still. Recoil is the strength of a kick and fades by
        // itself; Turn is the sideways angle that goes with a Recoil of 1.
        float Phase = 0, Calm = 0, Recoil = 0, Turn = 0;
        Ref<Line> Aims;
    };

    void Idle() override {}
    void Then() override {
        const float dt = Time::Delta();
        for (size_t i = 0; i < _drones.size(); ++i) {
            Drone& d = _drones[i];
            // A drone that was shot down has no Body here any more, and its fall is left to Play.
            if (!d.Body) continue;
            const float sways = 1 - d.Calm, t = Seconds + d.Phase;
            // Push loses 63 % in a quarter of a second, Recoil in a twelfth.
            d.Push *= std::exp(-4 * dt), d.Recoil *= std::exp(-12 * dt);
            const Vec3 drift =
                Vec3(1.6f * std::sin(t * 1.3f), 0.9f * std::sin(t * 3), 0.8f * std::sin(t * 0.9f)) * sways;
            d.Body->Object()->SetPosition(d.Home + drift + d.Push);
            const Quat look = LookRotation(At() - d.Body->Object()->Position());
            // The cosine is the pace of the sideways drift, which runs on the sine of the same
            // angle. So it leans most where it moves fastest and is level at the turning points.
            d.Body->Object()->SetRotation(look * FromEuler(0, 0, -16 * std::cos(t * 1.3f) * sways));
            d.Body->Rest();
            d.Body->Add("recoil", foes::TurnX, -18 * d.Recoil), d.Body->Add("recoil", foes::TurnY, d.Turn * d.Recoil);
            d.Body->Add("recoil", foes::MoveZ, -0.3f * d.Recoil);
            // Kept below 360 degrees so that the angle stays exact however long the scene runs.
            d.Body->Add("rotor*", foes::TurnY, std::fmod(t * 1500, 360.f));
            d.Body->Add("gun*", foes::TurnX, -26 * sways);  // guns hang until it means it
            d.Body->Pose();
        }
    }
    Routine Play() override {
        // Build stages one foe for any fight. Here it is switched off and the drones made below
        // take its place; OnFrame still poses it, so it isn't destroyed.
        Foe->Object()->SetActive(false);
        const Vec3 homes[] = {{-4.5f, 3, 9}, {1.5f, 4.6f, 11}, {6.5f, 2.4f, 8.5f}};
        for (const Vec3& home : homes) {
            Drone d;
            d.Body = foes::Stage("drone", At() + home, 180), d.Body->Stands = false;
            // Home is fixed from where he stands at the start, so the drones don't follow when he
            // dashes. The x serves as a phase, so that no two sway alike.
            d.Home = At() + home, d.Phase = home.x;
            d.Aims = NewObject("aims")->Add<Line>();
            d.Aims->InWorld = true, d.Aims->StartWidth = 0.03f, d.Aims->EndWidth = 0.03f;
            d.Aims->StartColor = d.Aims->EndColor = Color::Hex(0xE6FF7A);
            _drones.push_back(d);
        }
        co_await engine::Seconds(1);
        for (size_t i = 0; i < 2; ++i) co_await Fires(i);  // one after the other, never together
        // The third is hit, and comes down.
        Show("heavy blow", _drones[2].Body->Object()->Position(), 1.5f);
        _drones[2].Push = {2, 1, 5}, _drones[2].Recoil = 2.5f, _drones[2].Turn = 70;
        co_await engine::Seconds(0.4);
        // Emptying the Body hands the wreck over: Then would otherwise set it back to its Home on
        // every frame.
        const Ref<Puppet> wreck = std::exchange(_drones[2].Body, Ref<Puppet>());
        const Ref<SceneObject> burns = Instantiate(Effect("ember trail"), Ref<SceneObject>(wreck->Object()));
        Show("ember hit", wreck->Object()->Position(), 2);
        for (Vec3 falls(3, 7, 6); wreck->Object()->Position().y > 0.5f; falls.y -= 24 * Time::Delta()) {
            wreck->Object()->Translate(falls * Time::Delta());
            wreck->Object()->Rotate(Vec3(400, 130, 260) * Time::Delta());
            co_await NextFrame();
        }
        Show("explosion", wreck->Object()->Position(), 0.4f), Show("landing", wreck->Object()->Position(), 0.7f);
        DestroyNow(Ref<SceneObject>(wreck->Object()));
        co_await engine::Seconds(1);
    }
    /// It stops swaying, its guns come up, a thread of light finds him. Half a second later it fires.
    Routine Fires(size_t i) {
        const Ref<Ember> light = AddEmber(_drones[i].Body->Part("body"), {0, 0.1f, 0.9f}, Acid, 5, 0.1f);
        for (float t = 0; t < 1; t += Time::Delta() / 0.55f) {
            _drones[i].Calm = Rising(0, 0.4f, t);
            const Vec3 gun = _drones[i].Body->Part("muzzle right")->Position();
            // The thread reaches for him between 0.1 and 0.5 of the time and then stays on him,
            // growing from 3 to 15 cm wide as the shot comes near.
            _drones[i].Aims->Points = {gun, Lerp(gun, At(), Rising(0.1f, 0.5f, t))};
            _drones[i].Aims->StartWidth = _drones[i].Aims->EndWidth = 0.03f + 0.12f * t * t;
            light->Show(0.7f * Rising(0, 0.8f, t));
            co_await NextFrame();
        }
        _drones[i].Aims->Points = {};
        light->Show(0);
        // Taken before the Dash, so all four shots go to where he was.
        const Vec3 aim = At();
        Dash({i ? -4.f : 4.f, 0, 0}, 0.3f);
        for (int shot = 0; shot < 4; ++shot) {
            const bool right = shot % 2 == 0;
            const Vec3 gun = _drones[i].Body->Part(right ? "muzzle right" : "muzzle left")->Position();
            // Carried on by 30 % beyond the aim, so the streaks pass the spot instead of ending in
            // the air there.
            StartRoutine(Tracer(gun, aim + (aim - gun) * 0.3f));
            Show("acid flash", gun, 1, NoRotation, 0.3f);
            Hear("weapons/gunshot-" + std::to_string(1 + shot % 4), gun, 0.4f, 1.2f);
            _drones[i].Recoil += 1, _drones[i].Turn = right ? -15 : 15;
            co_await engine::Seconds(0.16);
        }
        _drones[i].Push = {0, -0.8f, 2.5f};  // spent: it sinks back
        for (float t = 0; t < 1; t += Time::Delta() / 0.5f) _drones[i].Calm = 1 - t, co_await NextFrame();
        _drones[i].Calm = 0;
    }
    Routine Tracer(Vec3 from, Vec3 to) {
        const auto line = NewObject("tracer")->Add<Line>();
        line->InWorld = true, line->StartWidth = 0.05f, line->EndWidth = 0.16f;
        line->StartColor = line->EndColor = Color::Hex(0xE6FF7A);
        const float length = Distance(from, to);
        for (float way = 0; way < length; way += 60 * Time::Delta()) {
            line->Points = {Lerp(from, to, way / length), Lerp(from, to, std::min(1.f, (way + 3) / length))};
            co_await NextFrame();
        }
        DestroyNow(Ref<SceneObject>(line->Object()));
    }
    std::vector<Drone> _drones;
};

// ---- a swarm ----

/// Everybody flaps; who stops flapping, fires. That is what one sees among forty.
class SwarmFight : public Fight {
    struct Bat {
        Ref<Puppet> Body;
        Vec3 Slot{0};
        // Rears 0 flies in the ring and 1 has reared up to fire. The phase keeps the wings out of
        // step.
        float Phase = 0, Rears = 0;
        // Empty except for those that have fired.
        Ref<Ember> Throat;
    };

    void Idle() override {}
    void Then() override {
        for (Bat& b : _bats) {
            if (!b.Body) continue;
            const float t = Seconds + b.Phase, flaps = 1 - b.Rears;
            const Vec3 drift(2 * std::sin(t * 0.9f), 1.2f * std::sin(t * 1.7f), 2 * std::cos(t * 0.7f));
            // Counted from the fixed stage and not from the hero, so the ring stays in place when
            // he dodges.
            const Vec3 place = Place + Up * HeroHeight + b.Slot + drift * flaps;
            b.Body->Object()->SetPosition(
                Lerp(place, place + (At() - place) * 0.3f, b.Rears));  // it comes out of the ring
            b.Body->Object()->SetRotation(LookRotation(At() - b.Body->Object()->Position()));
            b.Body->Rest();
            // As it rears, the beat dies down and the wings are held at 46 degrees instead.
            b.Body->Add("wing*", foes::TurnZ, 38 * std::sin(t * 17) * flaps + 46 * b.Rears);
            // The tips follow the wings 1.1 radians late, which makes the beat look supple.
            b.Body->Add("wing tip*", foes::TurnZ, 30 * std::sin(t * 17 - 1.1f) * flaps + 16 * b.Rears);
            b.Body->Add("body", foes::TurnX, -34 * b.Rears);
            b.Body->Pose();
        }
    }
    Routine Play() override {
        Foe->Object()->SetActive(false);
        // The fixed seed settles where each bat is, and with it where the three firing ones are.
        // Another order of the calls below would change the whole swarm.
        RandomSource random{11};
        for (int i = 0; i < 26; ++i) {
            Bat b;
            const float angle = random.Range(-1.15f, 1.15f), r = random.Range(15.f, 26.f);
            // The angle stays within 66 degrees of straight ahead, so the ring is an arc before
            // the hero, 15 to 26 m away.
            b.Slot = {r * std::sin(angle), random.Range(-3.f, 9.f), r * std::cos(angle)};
            b.Body = foes::Stage("bat", Vec3(0), 0), b.Body->Stands = false, b.Phase = random.Range(0.f, 9.f);
            b.Body->Object()->SetLocalScale(1.6f);
            _bats.push_back(b);
        }
        co_await engine::Seconds(1);
        // Chosen by index, so they have to stay below the 26 made above. Each is awaited, so one
        // fires after the other.
        for (const size_t i : {size_t(3), size_t(8), size_t(14)}) co_await Fires(i);
    }
    Routine Fires(size_t i) {
        _bats[i].Throat = AddEmber(_bats[i].Body->Part("body"), {0, 0, 0.6f}, Color::Hex(0xFF5A3C), 5, 0.1f);
        Hear("foe/bat-1", _bats[i].Body->Object()->Position());
        for (float t = 0; t < 1; t += Time::Delta() / 0.6f) {
            _bats[i].Rears = Rising(0, 0.5f, t), _bats[i].Throat->Show(1.1f * Rising(0.1f, 0.9f, t));
            co_await NextFrame();
        }
        _bats[i].Throat->Show(0);
        const Vec3 from = _bats[i].Body->Object()->ToWorld({0, 0, 0.7f});
        Hear("foe/bat-shot-1", from);
        Launch("fireball", from, At() - from, 16, Ref<SceneObject>(Hero->Object()), "ember trail")
            ->Object()
            ->SetLocalScale(0.8f);
        Dash({i % 2 ? 4.f : -4.f, 0, 0}, 0.5f);
        for (float t = 0; t < 1; t += Time::Delta() / 0.4f) _bats[i].Rears = 1 - t, co_await NextFrame();
        _bats[i].Rears = 0;
    }
    std::vector<Bat> _bats;
};

template <class T>
Routine Build(std::string_view foe, float away, float height, float pitch, T set) {
    // The shared set-up of all fights. The hero must exist before the camera that takes him, and
    // set makes the fight itself. The wait for the city comes last, when the fight already has all
    // it needs.
    AddSession();
    AddSky(14.5f);
    const Ref<game::VyrnController> hero = AddHero(Place + Up * height);
    const auto fight = set();
    fight->Hero = hero;
    fight->Camera = AddCamera(hero);
    // Low and far enough to look up at a giant, and beside him: he must not hide whom he fights.
    auto& views = fight->Camera->properties;
    views[game::CamControl::OnFoot].offset = {1.5f, 1.25f, 5};
    views[game::CamControl::OnFoot].additionalValues = {2, 5, 5.6f, 6.4f};
    views[game::CamControl::Hovering].offset = {1.6f, 0.9f, 5.4f};
    fight->HeroHeight = height, fight->Pitch = pitch;
    // A foe of a hovering hero is staged 2.6 m below him, so the mutant at 12 comes to 9.4. The
    // infant is a giant and stays on the ground, and so do the foes of a standing hero.
    fight->Foe = foes::Stage(foe, Place + Vec3(0, height > 0 && foe != "infant" ? height - 2.6f : 0, away), 180);
    const auto ground = NewObject("ground")->Add<BoxCollider>();
    ground->SetSize({4000, 0.02f, 4000});
    ground->Object()->SetLayer(game::Layers::Ground);
    co_await AddCity();
}

template <int Act>
Routine BuildGolem() {
    // One distance for each act, in the order of GolemAct. A new act, or another order there,
    // needs the same change here.
    constexpr float away[] = {16, 6.5f, 8, 17, 13, 11, 12};
    // The act is a template argument, so the lambda captures nothing, and each act gets a plain
    // builder of its own without arguments.
    return Build("golem", away[Act], 0, -7, [] {
        const auto fight = NewObject("fight")->Add<GolemFight>();
        fight->Act = GolemAct(Act);
        return fight;
    });
}

// clang-format off
#define GOLEM(act) const GalleryScene Golem##act##Scene{"Golem" #act, BuildGolem<int(GolemAct::act)>};
// GOLEM(Walk), for instance, defines GolemWalkScene with the name "GolemWalk" and the builder
// BuildGolem<0>.
GOLEM(Walk) GOLEM(Punch) GOLEM(Slam) GOLEM(Rock) GOLEM(Stones) GOLEM(Hurt) GOLEM(Dies)
    // clang-format on

    template <int Act>
    Routine BuildMutant() {
    // In the order of MutantAct. All acts are played with the hero hovering at 12 m.
    constexpr float away[] = {17, 18, 7, 16, 6, 10};
    return Build("mutant", away[Act], 12, 0, [] {
        const auto fight = NewObject("fight")->Add<MutantFight>();
        fight->Act = MutantAct(Act);
        return fight;
    });
}
template <int Act>
Routine BuildMech() {
    // In the order of MechAct. The hero stands on the ground, and the camera looks along a pitch
    // of -3.
    constexpr float away[] = {18, 17, 18, 6.5f, 7, 9};
    return Build("mech", away[Act], 0, -3, [] {
        const auto fight = NewObject("fight")->Add<MechFight>();
        fight->Act = MechAct(Act);
        return fight;
    });
}
// clang-format off
#define MUTANT(act) const GalleryScene Mutant##act##Scene{"Mutant" #act, BuildMutant<int(MutantAct::act)>};
MUTANT(Shot) MUTANT(Barrage) MUTANT(Blast) MUTANT(Punch) MUTANT(Hurt) MUTANT(Dies)
#define MECH(act) const GalleryScene Mech##act##Scene{"Mech" #act, BuildMech<int(MechAct::act)>};
MECH(Walk) MECH(Burst) MECH(Missile) MECH(Punch) MECH(Hurt) MECH(Dies)
    // clang-format on

    template <int Act>
    Routine BuildInfant() {
    // One distance for all acts, since he is so large: 134 m away, with the hero at 26 m.
    return Build("infant", 134, 26, -9, [] {
        const auto fight = NewObject("fight")->Add<InfantFight>();
        fight->Act = InfantAct(Act);
        return fight;
    });
}
// clang-format off
#define INFANT(act) const GalleryScene Infant##act##Scene{"Infant" #act, BuildInfant<int(InfantAct::act)>};
INFANT(Crawl) INFANT(Slam) INFANT(Breaks)
    // clang-format on
    Routine BuildDrones() {
    // The name and distance serve the one puppet that DroneFight switches off; the height and
    // pitch are what count.
    return Build("drone", 12, 5, -4, [] { return NewObject("fight")->Add<DroneFight>(); });
}
const GalleryScene DronesScene{"DronesFight", BuildDrones};
Routine BuildSwarm() {
    return Build("bat", 12, 8, -6, [] { return NewObject("fight")->Add<SwarmFight>(); });
}
const GalleryScene SwarmScene{"SwarmFight", BuildSwarm};

}  // namespace
}  // namespace content
