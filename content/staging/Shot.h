#pragma once
// In the words of a cameraman:
//
//     Close(mara).Lens(85).From(205).Pushes(0.06f).Lit(60, 20, Pale, 1.2f)
#include "content/staging/Lamps.h"
#include "content/staging/Moves.h"

#include <string>

namespace content::staging {

class Role;

/// What one sees from one cut to the next.
struct Shot {
    Point Subject;
    float Tall = 1;                                    ///< Metres between the lower and the upper edge, at the subject.
    const Role *Shoulder = nullptr, *Other = nullptr;  ///< Over whose shoulder.
    float Millimetres = 50, Compass = 180, Height = 0, Push = 0, Round = 0, Lift = 0, Aperture = 2.8f, Hand = 0.25f;
    float Side = 1, Tilt = 0, Tilted = 0;  ///< Degrees about its own axis, at the cut and at the end.
    Vec2 At{0.5f, 0.6f};
    Point Sharp;
    std::vector<std::pair<float, Point>> Pulls;  ///< Focus, seconds after the cut.
    std::vector<Lamp> Lamps;                     ///< For this shot alone; places as seen from the subject.
    std::string Name;

    Shot& Lens(float mm) { return Millimetres = mm, *this; }
    Shot& From(float compass) { return Compass = compass, *this; }          ///< 0 north of it, 90 east.
    Shot& Above(float metres) { return Height = metres, *this; }            ///< The subject.
    Shot& Frame(float right, float up) { return At = {right, up}, *this; }  ///< Where it stands, 0..1.
    Shot& Pushes(float share) { return Push = share, *this; }               ///< So much nearer at the end.
    Shot& Circles(float degrees) { return Round = degrees, *this; }
    Shot& Rises(float metres) { return Lift = metres, *this; }
    /// The world turns about the middle of the picture.
    Shot& Rolls(float from, float to) { return Tilt = from, Tilted = to, *this; }
    Shot& Stop(float aperture) { return Aperture = aperture, *this; }
    Shot& Focus(Point where) { return Sharp = std::move(where), *this; }
    Shot& Pull(float after, Point to) { return Pulls.emplace_back(after, std::move(to)), *this; }
    Shot& Shaky(float degrees) { return Hand = degrees, *this; }
    /// A lamp that the audience never sees: from where on the compass, how steep, and its light.
    Shot& Lit(float compass, float steep, Color light, float strength, float soft = 0.35f);

    /// Where the camera stands, and how it is set.
    struct View {
        Pose Eye;
        float FieldOfView, Focus;  ///< Degrees; metres.
    };
    /// `t` seconds into the scene, `since` the cut, in a picture so much wider than high.
    View ViewAt(float t, float since, float lasts, float aspect) const;
};

Shot Frame(Point what, float tall);
inline Shot Wide(Point what) { return Frame(std::move(what), 3.6f).Lens(24).Stop(5.6f); }
Shot Medium(const Role& who);
Shot Close(const Role& who);
/// `side` 1: past his right ear.
Shot Over(const Role& shoulder, const Role& other, float side = 1);

}  // namespace content::staging
