/*
 * Builds small models out of simple solids and puts them on the stage of a film. Most are finished
 * once they are put there and are left to the caller to place. The stethoscope differs: it hangs
 * on a role's head and on a point that may move, so it gives the screenplay functions that place
 * its cords and its end anew for each moment.
 */
#include "content/story/chapter3/Olm.h"

#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"

namespace content::olm {

using namespace modelling;

Ref<SceneObject> RowingBoat(Screenplay& s) {
    constexpr Ink Planks{0x8FA9A6}, Inside{0xC79A62}, Bench{0xA87B48}, Oar{0xD9B27A};
    Model boat;
    // Each row is a cut across the boat: its place along the length, then half-widths and heights
    // from keel to rim. From stern to bow it measures 1.75 + 1.95 = 3.7 metres.
    Solid hull = Skin({{-1.75f, {{0.25f, -0.04f}, {0.42f, 0.15f}, {0.52f, 0.46f}}},
                       {-0.80f, {{0.35f, -0.12f}, {0.60f, 0.14f}, {0.70f, 0.40f}}},
                       {0.30f, {{0.35f, -0.14f}, {0.62f, 0.14f}, {0.72f, 0.39f}}},
                       {1.25f, {{0.20f, -0.08f}, {0.36f, 0.17f}, {0.48f, 0.46f}}},
                       {1.95f, {{0.01f, 0.10f}, {0.03f, 0.32f}, {0.06f, 0.62f}}}},
                      Planks);
    // Takes off the deck, or the boat would be closed on top. A face must look up and also lie
    // above 0.3, which spares the flat ones near the keel.
    hull.Drop([](Vec3 normal, Vec3 middle) { return normal.y > 0.75f && middle.y > 0.3f; });
    boat += hull.Lined(Inside);
    // A floor 3 centimetres thick. Its lower side is at 0.03, just above the origin, which is
    // where the sea reaches.
    boat += Hull(Both({{0.32f, 0.03f, -1.6f},
                       {0.48f, 0.03f, -0.7f},
                       {0.48f, 0.03f, 0.3f},
                       {0.22f, 0.03f, 1.25f},
                       {0.32f, 0.06f, -1.6f},
                       {0.48f, 0.06f, -0.7f},
                       {0.48f, 0.06f, 0.3f},
                       {0.22f, 0.06f, 1.25f}}),
                 Inside.Shade(0.8f)) +  // keeps the sea out of it
            Box({-0.58f, 0.30f, -1.25f}, {0.58f, 0.33f, -0.98f}, Bench) +
            Box({-0.46f, 0.30f, 0.85f}, {0.46f, 0.33f, 1.1f}, Bench);
    for (const float side : {-1.f, 1.f}) {  // shipped
        // The oars lie inside along the boat and come closer together towards the bow. Each blade
        // starts 5 centimetres before the end of its shaft, so that no gap shows.
        const Vec3 from(side * 0.40f, 0.40f, -1.4f), to(side * 0.30f, 0.43f, 0.6f);
        boat += Bar(from, to, 0.02f, Oar, 6) +
                Box({-0.07f, -0.008f, 0}, {0.07f, 0.008f, 0.5f}, Oar).At(to - Vec3(0, 0, 0.05f));
    }
    return cast::Put("rowing boat", boat, s.Stage());
}

// Made of a stiff part and two cords: the tubes belong to the head and turn with it, while the
// cords run from there to the hand and from the hand down to `listensTo`. The hand itself isn't
// moved here; the caller has to hold it `CordHeld` above that point.
void GiveStethoscope(Screenplay& s, const Role& who, Point listensTo) {
    constexpr Ink Rubber{0x8E2F2A, modelling::Finish::Coat}, Steel{0xC9CED4, modelling::Finish::Coat};
    constexpr Vec3 Meet{0, -0.15f, 0.15f};  // below his chin, seen from his head
    const auto part = [](const char* name, const Solid& form, const Ref<SceneObject>& parent) {
        Model model;
        model += form;
        return cast::Put(name, model, parent);
    };
    const Ref<SceneObject> head = who.Acts->Bone(HumanBone::Head);
    Solid ears;
    for (const float side : {-1.f, 1.f})
        ears +=
            Tube({{side * 0.082f, 0.075f, 0.012f}, {side * 0.088f, 0.02f, 0.05f}, {side * 0.05f, -0.09f, 0.13f}, Meet},
                 {0.005f}, 6, Steel);
    part("tubes", ears, head)->SetLocalPose({});
    const auto join = [&](const Point& from, const Point& to) {
        // The cord is one metre long along its forward axis, so its length on that axis is also
        // its scale: from the hand to the ear it is 0.5. The other two axes stay at 1 and keep it
        // equally thin.
        const Ref<SceneObject> cord = part("cord", Bar(Vec3(0), engine::Forward, 0.006f, Rubber, 6), s.Stage());
        // Copies both points, since the function is called long after the references handed to
        // `join` have ended.
        s.Brings(cord, [=](float t) {
            const Vec3 begin = from(t), way = to(t) - begin;
            cord->SetLocalScale({1, 1, glm::length(way)});
            return engine::Pose{begin, engine::LookRotation(way)};
        });
    };
    const Point held = [=](float t) { return listensTo(t) + engine::Up * CordHeld; };
    join([=](float) { return head->ToWorld(Meet); }, held), join(held, listensTo);
    s.Brings(part("ear", Drum(0.026f, 0.014f, 18, Steel), s.Stage()),
             [=](float t) { return engine::Pose{listensTo(t)}; });
}

Ref<SceneObject> Trickle(Screenplay& s) {
    std::vector<Vec3> way;
    std::vector<float> radii;
    for (int i = 0; i <= 24; ++i) {  // it breaks up on its way
        const float down = float(i) / 24;
        // The sway is multiplied by `down`, so the water leaves exactly at the origin and wavers
        // more the deeper it falls, down to 1.25 metres.
        way.push_back({0.006f * std::sin(down * 19) * down, -1.25f * down, 0.006f * std::cos(down * 15) * down});
        // Thins to half and swells in ripples that grow on the way. As `down` is at most 1, the
        // last factor can't fall below 0. At the end it is 0.006 * 0.5 * 0.7, about 2 millimetres.
        radii.push_back(0.006f * (1 - 0.5f * down) * (1 + down * std::sin(down * 60)));
    }
    Model water;
    water += Tube(way, radii, 8, Ink(0xCFE2EA, modelling::Finish::Gem)).Smooth(60);
    return cast::Put("trickle", water, s.Stage());
}

Ref<SceneObject> Handkerchief(Screenplay& s) {
    constexpr Ink Linen{0xF1EEE6}, Hem{0x6E8FA8}, Violet{0x8A48FF, modelling::Finish::Gem};
    Model cloth;
    cloth += Box({-0.055f, 0, -0.055f}, {0.055f, 0.006f, 0.055f}, Linen) +
             Box({-0.050f, 0.006f, -0.052f}, {0.053f, 0.011f, 0.050f}, Linen.Shade(0.94f)) +
             Box({-0.048f, 0.0112f, -0.046f}, {0.047f, 0.0116f, -0.040f}, Hem) +
             Box({-0.048f, 0.0112f, 0.040f}, {0.047f, 0.0116f, 0.046f}, Hem);
    // Four stones in a zigzag, each smaller by 0.15 of the first: 1, 0.85, 0.7, 0.55.
    for (int i = 0; i < 4; ++i)
        cloth += Rock(Vec3(0.020f, 0.024f, 0.016f) * (1.f - 0.15f * float(i)), i, Violet, 9)
                     .At(0.014f * float(i) - 0.02f, 0.016f, 0.012f * float(i % 2 ? -1 : 1));
    const Ref<SceneObject> object = cast::Put("handkerchief", cloth, s.Stage());
    object->SetLocalScale(1.35f);
    return object;
}

Ref<SceneObject> SleepingGull(Screenplay& s) {
    constexpr Ink Feathers{0xF4F3EE}, Back{0x9BA5AE}, Tips{0x2B2E34}, Bill{0xE9A93A, modelling::Finish::Coat};
    Model gull;
    // The bill starts at the head and points back, towards negative z, into the feathers.
    gull += Blob({0.15f, 0.13f, 0.27f}, 18, Feathers).At(0, 0.062f, 0) +
            Blob({0.075f, 0.075f, 0.082f}, 14, Feathers).At(0.008f, 0.135f, 0.075f) +
            Bar({0.014f, 0.135f, 0.045f}, {0.022f, 0.122f, -0.015f}, 0.008f, Bill, 5);
    // The turns about the upright and the long axis change sign with the side, so that the wings
    // mirror each other.
    for (const float side : {-1.f, 1.f})
        gull +=
            Blob({0.045f, 0.095f, 0.25f}, 12, Back).Turn(8, side * 4, side * 16).At(side * 0.062f, 0.082f, -0.025f) +
            Spike({side * 0.045f, 0.075f, -0.11f}, {side * 0.012f, 0.082f, -0.24f}, 0.018f, Tips);
    return cast::Put("gull", gull, s.Stage());
}

}  // namespace content::olm
