/*
 * Builds a small china figure over an ordinary human body: the body supplies the bones and the
 * values of the face, while hard shells take the place of its skin. `Vyrny` casts the body, hides
 * its skins, measures the distances between its joints and hangs shells on the bones through
 * `Doll`, so the shells move with whatever moves the bones. Lids, shut eyes and mouth are separate
 * shells, which a callback poses from the face's values. `BeforeEye` works out where a hand goes
 * before one of the eyes, and `Reaches` makes a loose arm of the same china, with its fingers as a
 * second object.
 */
#include "content/foes/Kit.h"
#include "content/story/cast/Cast.h"
#include "engine/animation/Rig.h"

namespace content::cast {

namespace {

using namespace modelling;
using enum engine::HumanBone;
using modelling::Finish, modelling::Side;

constexpr Ink China{0xF3EDE2, Finish::Coat}, Blush{0xE27A66, Finish::Coat}, Gold{0xE0A63A, Finish::Coat},
    Lips{0xB5524A, Finish::Coat}, Cloth{0xB9CCD4}, Hollow{0x1A1428, Finish::Coat}, Lit{0x1F9A9C, Finish::Glow},
    Rim{0x0B4450, Finish::Glow}, Core{0x0C2A33, Finish::Coat}, Glint{0xFFFFFF, Finish::Glow};

/// Shells that sit on the bones of a body and hide it.
struct Doll {
    const staging::Actor& Is;
    // Read once, when the doll is made. It uses `Is`, so it has to stay declared after it: members
    // are initialised in that order.
    Vec3 Foot = Is.Is().Object->Position();

    Vec3 At(HumanBone bone) const { return Is.Bone(bone)->Position() - Foot; }
    Ref<SceneObject> Sit(const char* name, HumanBone bone, const Solid& form) const {  // `form` as seen from its joint
        Model model;
        model += form;
        const Ref<SceneObject> shell = Put(name, model, Is.Bone(bone));
        // Brings the shell onto its joint. Callers that want it elsewhere, like the mouth and the
        // lids, set a local position afterwards.
        shell->SetLocalPose({});
        return shell;
    }
    /// Round at both ends, thickest in its upper third.
    Ref<SceneObject> Limb(const char* name, HumanBone from, HumanBone to, float thick, float thin) const {
        // Measured along the world's axes but used as a form in the bone's own, so it takes for
        // granted that the two agree while the shells are built.
        const Vec3 way = At(to) - At(from);
        std::vector<Vec3> path;
        std::vector<float> radii;
        for (int i = 0; i <= 10; ++i) {
            // The sixth power keeps the middle nearly straight and rounds just the ends: 1 at
            // share 0.5, 0.86 at 0.1, 0 at both tips, where the floor below keeps the radius from
            // vanishing.
            const float share = float(i) / 10,
                        round = std::sqrt(std::max(0.f, 1 - std::pow(std::abs(share * 2 - 1), 6.f)));
            // Runs from -0.08 to 1.08 of the way, so that neighbouring limbs overlap at their
            // shared joint and no gap opens there when it bends.
            path.push_back(way * (share * 1.16f - 0.08f));
            radii.push_back(std::max(0.0005f, round * staging::Mix(thick, thin, share)));
        }
        return Sit(name, from, Tube(path, radii, 16, China).Smooth(60));
    }
};

/// All measures count from the middle between the eyes, in hundredths of their distance.
Solid Ball(float u) {
    const auto at = [u](float x, float y, float z = 0) { return Vec3(x, y, z) * u; };
    Solid ball = Blob(at(260, 262, 258), 40, China,
                      {{at(62, -60, 78), 34 * u, 7 * u},
                       {at(-62, -60, 78), 34 * u, 7 * u},
                       {at(0, -96, 70), 26 * u, 5 * u},
                       {at(0, 54, 96), 60 * u, 5 * u}})
                     .Smooth(70);
    for (const float side : {-1.f, 1.f}) {
        std::vector<Vec2> cheek;
        // Eighteen steps of 20 degrees; the last stops short of a full turn, so that the first
        // point isn't doubled.
        for (int i = 0; i < 18; ++i) {
            const float turn = float(i) * FullTurn / 18;
            cheek.push_back(Vec2(side * 70, -62) * u + Vec2(std::cos(turn), std::sin(turn)) * (18 * u));
        }
        ball.Decal(Side::Front, cheek, Blush, 0.5f * u, 0.05f);
    }
    foes::AddCrack(ball, Side::Front, {Vec2(44, 62) * u, Vec2(26, 76) * u, Vec2(34, 92) * u, Vec2(18, 106) * u},
                   3.2f * u, Gold, 0.6f * u);
    // Nose and ears are blobs half sunk in the ball: an ear's middle lies at 128, and the ball
    // itself ends at 130.
    ball += Blob(at(24, 20, 20), 12, China).At(at(0, -34, 128));
    for (const float side : {-1.f, 1.f}) ball += Blob(at(22, 52, 40), 12, China).At(at(side * 128, -14, 0));
    // One radius for each point. The first point, at a height of 126, lies inside the ball, whose
    // top is at 131, so the root of the curl is hidden.
    ball += Tube({at(0, 126, 6), at(4, 156, 16), at(20, 170, 42), at(12, 168, 68), at(-12, 152, 70), at(-10, 138, 52)},
                 {13 * u, 12 * u, 10 * u, 8 * u, 6 * u, 2 * u}, 10, Gold)
                .Smooth(60);
    return ball;
}

/// What one sees of a shut eye: a line from corner to corner, at such a height there and in its middle.
Solid Lashes(float u, float corners, float middle) {
    // `Wide` is half the line's width. `Out` is the radius of the sphere it lies on, one more than
    // the 41.5 of a lid, so that the line shows on top of it.
    constexpr float Wide = 31, Out = 42.5f;
    std::vector<Vec3> path;
    std::vector<float> radii;
    for (int i = -6; i <= 6; ++i) {
        // Squaring gives a parabola: -4 and -12 make a line that sags in sleep, -16 and 5 an arch
        // that laughs.
        const float x = float(i) / 6, y = staging::Mix(middle, corners, x * x);
        // The depth follows from the sphere. The root stays real for both pairs in use: a laughing
        // corner gives 1806 - 961 - 256 = 589, so about 24 ahead. Much larger values of `Wide` or
        // the heights would make it negative.
        path.push_back(Vec3(x * Wide, y, std::sqrt(Out * Out - x * x * Wide * Wide - y * y)) * u);
        radii.push_back((2.6f - 1.6f * x * x) * u);
    }
    return Tube(path, radii, 8, Hollow).Smooth(60);
}

}  // namespace

// The order matters: the body has to be cast before there are bones to measure, and every size
// below comes from those measures, so a change of `look` carries over to the shells.
Role& Vyrny(Screenplay& s, Vec3 place, float facing) {
    content::Look look;
    look.Height = 0.52f, look.Build = {0.3f, 0.4f, 0};
    look.Proportions = {.Legs = 0.56f,
                        .Arms = 0.72f,
                        .Trunk = 0.62f,
                        .Neck = 0.12f,
                        .Shoulders = 0.9f,
                        .Limbs = 1.2f,
                        .Head = 2.5f,
                        .Hands = 1.3f,
                        .Feet = 1.3f};
    look.Hair = HairStyle::None();
    static const speech::Speaker voice{"vyrny", speech::Larynx::Woman, 1.3, 340, 1.5, 1.15, 0.2};
    Role& role = s.Cast("vyrny", look, voice, place, facing);
    role.Soles = "film/small-step-";
    const Person& person = role.Acts->Is();
    // The skins are only hidden: the bones go on carrying the shells, and the values of the face
    // are still read below.
    for (const auto& skin : {person.Body, person.Face}) skin->Object()->SetActive(false);

    const Doll doll{*role.Acts};
    const Vec3 left = doll.At(LeftEye), right = doll.At(RightEye), neck = doll.At(Head);
    const float u = std::abs(left.x - right.x) / 100;  // see `Ball`
    const Vec3 between = (left + right) * 0.5f - neck;
    // The centre of the ball, seen from the head's joint: 98 behind the eyes. With half its depth
    // being 129, its front comes 31 before them.
    const Vec3 middle = between + Vec3(0, 8, -98) * u;
    doll.Sit("head", Head, Ball(u).At(middle));
    // A shell of its own, because it is scaled while the film runs; as part of the ball it
    // couldn't open alone.
    const Ref<SceneObject> mouth = doll.Sit("mouth", Head, Blob(Vec3(34, 9, 12) * u, 14, Lips));
    mouth->SetLocalPosition(middle + Vec3(0, -72, 107) * u);

    std::vector<Ref<SceneObject>> lids, asleep, laughing;
    for (const HumanBone eye : {LeftEye, RightEye}) {
        const float side = doll.At(eye).x > 0 ? 1.f : -1.f;
        // Shifts eyeball, lid and lashes alike. They hang on different bones, so without the same
        // shift the lid wouldn't close around the ball.
        const Vec3 out(side * 4 * u, -4 * u, 2 * u);
        const auto disc = [&](float radius, float ahead, Ink ink) {
            return Blob(Vec3(2 * radius, 2 * radius, 10) * u, 20, ink).At(Vec3(0, 0, ahead) * u);
        };
        // This hangs on the eye's bone and turns with the gaze. The fronts of the discs lie at 36,
        // 37.5 and 40, each before the last, and all within the lid's 41.5.
        doll.Sit("eye", eye,
                 (Blob(Vec3(72) * u, 24, Hollow) + disc(26, 31.0f, Rim) + disc(22, 32.5f, Lit) + disc(11, 35.0f, Core) +
                  Blob(Vec3(8) * u, 8, Glint).At(Vec3(9, 10, 39) * u))
                     .At(out));
        // Half a hollow ball: the lower half is dropped, and the callback swings the upper one
        // forward over the eye. It hangs on the head, so that the gaze doesn't turn it.
        const Solid lid = Blob(Vec3(83) * u, 24, China).Drop([](Vec3, Vec3 at) { return at.y < 0; });
        lids.push_back(doll.Sit("lid", Head, lid));
        lids.back()->SetLocalPosition(doll.At(eye) - neck + out);
        asleep.push_back(doll.Sit("lashes", Head, Lashes(u, -4, -12)));
        laughing.push_back(doll.Sit("lashes", Head, Lashes(u, -16, 5)));
        for (const auto& lashes : {asleep.back(), laughing.back()})
            lashes->SetLocalPosition(lids.back()->LocalPosition());
    }

    // Half the distance between the shoulders, and the height from hips to neck: the units for
    // trunk, limbs and hands.
    const float wide = std::abs(doll.At(LeftUpperArm).x - doll.At(RightUpperArm).x) / 2,
                tall = doll.At(Neck).y - doll.At(Hips).y;
    doll.Sit("belly", Spine,
             Blob({wide * 2.25f, tall * 1.45f, wide * 2.0f}, 24, China).At(0, tall * 0.28f, wide * 0.1f));
    doll.Sit("nappy", Hips, Blob({wide * 2.35f, tall * 0.85f, wide * 2.1f}, 20, Cloth));
    // Where two limbs meet, the thin end of one nearly matches the thick end of the next: 0.40 to
    // 0.41 here, 0.50 to 0.52 at the knee.
    doll.Limb("arm", RightUpperArm, RightLowerArm, wide * 0.42f, wide * 0.40f),
        doll.Limb("arm", LeftUpperArm, LeftLowerArm, wide * 0.42f, wide * 0.40f);
    doll.Limb("forearm", RightLowerArm, RightHand, wide * 0.41f, wide * 0.30f),
        doll.Limb("forearm", LeftLowerArm, LeftHand, wide * 0.41f, wide * 0.30f);
    doll.Limb("thigh", RightUpperLeg, RightLowerLeg, wide * 0.58f, wide * 0.50f),
        doll.Limb("thigh", LeftUpperLeg, LeftLowerLeg, wide * 0.58f, wide * 0.50f);
    doll.Limb("shin", RightLowerLeg, RightFoot, wide * 0.52f, wide * 0.42f),
        doll.Limb("shin", LeftLowerLeg, LeftFoot, wide * 0.52f, wide * 0.42f);
    for (const HumanBone hand : {RightHand, LeftHand}) {
        const float side = doll.At(hand).x > 0 ? 1.f : -1.f;
        Solid palm = Blob(Vec3(0.34f, 0.62f, 0.56f) * wide, 14, China).At(0, -0.3f * wide, 0);
        for (int i = 0; i < 3; ++i)
            palm += Blob(Vec3(0.2f, 0.36f, 0.2f) * wide, 10, China).At(0, -0.62f * wide, (float(i) - 1) * 0.18f * wide);
        // The thumb: tilted, set ahead of the palm and, by `-side`, a little towards the middle of
        // the body, so that the hands mirror each other.
        palm += Blob(Vec3(0.18f, 0.34f, 0.2f) * wide, 10, China)
                    .Turn(-40, 0, 0)
                    .At(-side * 0.06f * wide, -0.3f * wide, 0.34f * wide);
        doll.Sit("hand", hand, palm);
    }
    for (const HumanBone foot : {RightFoot, LeftFoot}) {
        const float high = doll.At(foot).y;
        // The lower edge lies at 0.85 + 0.2 = 1.05 times the ankle's height below it, so the sole
        // dips slightly under the ground instead of hovering.
        Solid sole = Blob({wide * 0.78f, high * 1.7f, wide * 1.35f}, 16, China).At(0, -high * 0.2f, wide * 0.3f);
        doll.Sit("foot", foot, sole);
    }

    // The lists and shells are captured by value, as the locals are gone when this runs. The actor
    // is a bare pointer and has to outlive the callback.
    s.Always([=, acts = role.Acts.get()](float) {
        constexpr float Open = -30, Shut = 88;
        const auto shape = [&](FaceShape is) { return acts->Shape(is); };
        // Sadness lowers the lids but can't shut them: 100 of it gives 35, which turns a lid to
        // about 11 degrees. The cap keeps a blink of 90 with a sadness of 50 from going past
        // `Shut`.
        const float startled = shape(FaceShape::BrowsUp),
                    shut = std::min(100.f, shape(FaceShape::Blink) + 0.35f * shape(FaceShape::Sad));
        for (const Ref<SceneObject>& lid : lids)
            lid->SetLocalRotation(engine::FromEuler(staging::Mix(Open - 0.2f * startled, Shut, shut / 100), 0, 0));
        // At most one of the two pairs of lines shows, and none while the eyes are open, since the
        // lines don't move with the lids.
        const bool isShut = shut > 90, laughs = shape(FaceShape::Smile) > 30;
        for (const Ref<SceneObject>& line : asleep) line->SetActive(isShut && !laughs);
        for (const Ref<SceneObject>& line : laughing) line->SetActive(isShut && laughs);
        // The vowels open it along with the jaw: a jaw of 100 makes the mouth 4.5 times as tall, a
        // smile of 100 half as wide again.
        const float open = shape(FaceShape::Jaw) + shape(FaceShape::A) + 0.7f * shape(FaceShape::E) +
                           0.8f * shape(FaceShape::O),
                    smile = shape(FaceShape::Smile) / 100;
        mouth->SetLocalScale(Vec3(1 + 0.5f * smile - 0.003f * shape(FaceShape::O), 1 + 0.035f * open, 1));
    });
    return role;
}

staging::Hold BeforeEye(const Role& vyrny, staging::Side side, float below) {
    const bool isLeft = side == staging::Side::Left;
    // Worked out anew at each call, so that the hand follows the head. The directions come from
    // the head and not from the eye, so a wandering gaze doesn't twist the hand.
    return [=, acts = vyrny.Acts.get()](float) {
        constexpr float Ahead = 0.052f;  // they are as large as plums
        const engine::Quat turn = acts->Bone(Head)->Rotation();
        const Vec3 eye = acts->Bone(isLeft ? LeftEye : RightEye)->Position();
        return staging::Grip{eye + turn * Vec3(0, -below, Ahead), turn * Vec3(isLeft ? 0.3f : -0.3f, 1, 0),
                             turn * -engine::Forward, 0.05f};
    };
}

SmallHand Reaches(Screenplay& s) {
    Model arm, fingers;
    arm += Tube({{0, -0.46f, -0.03f}, {0, -0.12f, 0}, {0, -0.03f, 0}, {0, 0.006f, 0}}, {0.034f, 0.034f, 0.026f, 0.014f},
                18, China)
               .Smooth(60) +
           Blob({0.058f, 0.060f, 0.036f}, 18, China).At(0, 0.022f, 0) +
           Blob({0.020f, 0.044f, 0.022f}, 12, China).Turn(0, 0, 42).At(-0.032f, 0.026f, 0.012f);
    for (int i = -1; i <= 1; ++i)
        fingers += Blob({0.019f, 0.046f, 0.020f}, 12, China)
                       .Turn(0, 0, float(i) * -9)
                       .At(float(i) * 0.0175f, 0.018f - 0.002f * std::abs(i), 0);
    SmallHand hand{Put("small arm", arm, s.Stage()), {}};
    // A child of the arm, placed at the knuckles, so that turning this one object bends all
    // fingers together. The arm has to exist first.
    hand.Fingers = Put("small fingers", fingers, hand.Arm);
    hand.Fingers->SetLocalPose({{0, 0.044f, 0}});
    return hand;
}

}  // namespace content::cast
