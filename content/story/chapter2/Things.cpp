/*
 * Makes things for the chapter's films: the passing of a year and its ticks, a hiss, the path of a
 * wiping hand, and a helicopter with a window. `PassesAYear` is the one curve of time, so strokes
 * drawn with it and ticks made from it keep step while both take the same seconds. `PutCopter`
 * repaints the vehicle's design, cuts its windows, then hangs the parts below one object.
 */
#include "content/modelling/Inks.h"
#include "content/sounds/synth/Elements.h"
#include "content/story/cast/Stand.h"
#include "content/story/chapter2/Vanilla.h"
#include "content/vehicles/Vehicles.h"

namespace content {

using engine::Vec3;

float PassesAYear(float share) { return staging::Eased(0.06f + 0.94f * engine::Clamp01(share)); }

Recipe AYearOfStrokes(float seconds) {
    const auto ticks = [seconds] {
        synth::Signal year(seconds + 0.6);
        int passed = 0;
        // Walks the year in about 2000 small steps and taps once for each day passed since the
        // last step; the inner loop catches up if one step passes several. Counted from 0, strokes
        // 4, 9, 14 and so on are lower and louder, like the fifth of a tally.
        for (float t = 0; t < 1; t += 0.0005f)
            for (const int now = int(PassesAYear(t) * cast::stand::Days); passed < now; ++passed)
                year.Add(synth::Tap(0.002).HighPass(passed % 5 == 4 ? 1500 : 2600), t * seconds,
                         passed % 5 == 4 ? 0.9 : 0.4);
        return year.Room(0.4, 0.6, 0.15);
    };
    return Once("film/a-year", Kind::Clicks, 1, ticks, 2);
}

Recipe Hiss() {
    return Looped(
        "film/hiss", Kind::Clicks,
        [] {
        synth::Signal hiss = synth::Noise(4).BandPass(3400, 0.6).Loop(4).Full() * 0.4;
        // The sine shifts each tap by up to 0.07: the second comes at 0.15 - 0.065 = 0.085. The
        // last stays below 3.82, within the 4 of the noise.
        for (int i = 0; i < 26; ++i) hiss.Add(synth::Tap(0.002), 0.15 * i + 0.07 * std::sin(i * 5.1), 0.25);
        return hiss;
        },
        -1);
}

staging::Hold Wipes() {
    return [](float t) {
        const Vec3 round(0.10f * std::sin(t * 3.1f), 0, 0.22f * std::cos(t * 3.1f));
        return staging::Grip{
            cast::stand::Cart + Vec3(0.24f, 1.10f, 0.12f) + round * 0.6f, {-1, -0.1f, 0}, {0, -1, 0}, 0.15f};
    };
}

Copter PutCopter(staging::Screenplay& s, staging::Side window) {
    using namespace modelling;
    constexpr float Size = 1.2f, y = 1.35f;
    constexpr Ink Hull{0xE9E6DE, modelling::Finish::Coat}, Stripe{0x2F6F8F, modelling::Finish::Coat};
    Model design = FindVehicle("helicopter")->Make(DetailLevel::Near);
    for (Model::Part& part : design.Parts)
        for (Solid::Face& face : part.Form.Faces)
            if (face.Ink.Finish == modelling::Finish::Paint)
                face.Ink = Hull;
            else if (face.Ink.Finish == modelling::Finish::Trim)
                face.Ink = Stripe;
    const bool isLeft = window == staging::Side::Left;
    const std::vector<engine::Vec2> outline{
        {1.95f, y - 0.20f}, {1.25f, y + 0.70f}, {0.72f, y + 0.76f}, {0.72f, y - 0.26f}};
    const Solid pane = design.Parts[0].Form.Peel(isLeft ? modelling::Side::Left : modelling::Side::Right, outline);
    design.Parts[0].Form.Peel(isLeft ? modelling::Side::Right : modelling::Side::Left, outline);  // one sees the sky
    design.Parts[0].Form.Lined(Ink(0x23262C));

    Copter copter{engine::NewObject("helicopter", s.Stage())};
    copter.Object->SetLocalScale(Size);
    // Shifts the form back by its pivot and the object out to it: the part stays where it was, but
    // turns about its own axis.
    const auto put = [&](const char* name, const Solid& form, Vec3 pivot) {
        Model model;
        model += Solid(form).At(-pivot);
        const engine::Ref<engine::SceneObject> object = cast::Put(name, model, copter.Object);
        object->SetLocalPose({pivot});
        return object;
    };
    Solid rim = pane;  // from inside one sees its frame alone
    for (size_t i = 0; i < outline.size(); ++i) {
        const auto on = [&](engine::Vec2 at) { return Vec3(isLeft ? -0.92f : 0.92f, at.y, at.x); };
        rim += Bar(on(outline[i]), on(outline[(i + 1) % outline.size()]), 0.015f, ink::Dark);
    }
    copter.Pane = put("pane", rim, Vec3(0));
    for (const Model::Part& part : design.Parts) {
        const auto object = put(part.Name.c_str(), part.Form, part.Pivot);
        if (part.Name == "rotor")
            s.Always([object](float t) { object->SetLocalRotation(engine::FromEuler(0, 1500 * t, 0)); });
        if (part.Name == "tail rotor")
            s.Always([object](float t) { object->SetLocalRotation(engine::FromEuler(1900 * t, 0, 0)); });
    }
    return copter;
}

}  // namespace content
