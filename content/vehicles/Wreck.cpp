/*
 * Turns a vehicle's near model into its burnt wreck. WreckOf takes the body apart, either into car
 * doors and lids or into chunks, then Crusher dents and blackens the pieces. Other parts with a
 * form are burnt but keep their shape, unless their name rules them out. The crusher is measured
 * on the whole body before anything is cut, so loose pieces are bent by the same rule as the rest.
 */
#include "content/modelling/Inks.h"
#include "content/vehicles/Vehicles.h"

#include <algorithm>
#include <cmath>

namespace content {

using namespace modelling;

namespace {

/// Uneven by place, -1..1.
float Uneven(Vec3 p) { return std::sin(p.x * 2.7f + 1.3f * std::sin(p.z * 1.9f)) * std::sin(p.z * 2.3f + p.y * 3.1f); }

/// Burnt and crumpled metal in place of a vehicle that took up that room.
class Crusher {
public:
    // Dents grow with height up to 0.10: a body 1 high gets 0.07, one of 1.43 or more the full
    // 0.10. The body needs some height, since Crush divides by it.
    Crusher(Vec3 low, Vec3 high)
        : _middle((low + high) / 2.f), _size(high - low), _dent(std::min(0.10f, _size.y * 0.07f)) {}

    // The shift depends on a point's place alone, so faces that share a corner stay joined.
    Solid Crush(Solid s) const {
        return Burn(std::move(s)).Map([this](Vec3 p) {
            // 0 up to half the height, 1 at the top. A roof 2 high comes down by 0.1 to 0.3,
            // depending on the unevenness.
            const float top = std::clamp((p.y - _middle.y) / (_size.y / 2), 0.f, 1.f);  // roofs come down
            return p + Vec3(Uneven({p.z, p.x, p.y}) * 1.2f, Uneven(p), Uneven({p.y, p.z, p.x})) * _dent -
                   Vec3(0, top * _size.y * 0.10f * (1 + 0.5f * Uneven(p * 0.6f)), 0);
        });
    }

    /// Patches of paint stay.
    static Solid Burn(Solid s) {
        const Color soot{0.27f, 0.235f, 0.21f};
        for (Solid::Face& face : s.Faces) {
            // Brings -1..1 to 0..1.
            const float chance = 0.5f + 0.5f * Uneven(face.Middle() * 1.7f);
            const bool isPaint = (face.Ink.Finish == Finish::Paint || face.Ink.Finish == Finish::Trim) &&
                                 chance > 0.55f && face.Normal().y < 0.5f;
            // Relies on the order of the finishes: Glass and whatever comes after it count as
            // glass here.
            const bool isGlass = face.Ink.Finish >= Finish::Glass;
            // The colour is darkened first and then drawn towards soot: wholly for glass, a
            // quarter for surviving paint, and between 0.5 and 1 for the rest. A chance of 0.2
            // gives 0.6.
            face.Ink.Color = engine::Lerp(face.Ink.Color * 0.6f, soot,
                                          isGlass   ? 1
                                          : isPaint ? 0.25f
                                                    : 0.5f + 0.5f * chance);
            // Burnt glass is no longer seen through.
            face.Ink.Color.a = 1;
            if (!isPaint) face.Ink.Finish = Finish::Plain;
        }
        return s;
    }

private:
    Vec3 _middle, _size;
    float _dent;
};

void AddPiece(Model& wreck, std::string name, const Solid& form) {
    // A cut that met no faces leaves no part behind. The others turn about the middle of their own
    // bounds.
    if (form.Faces.empty()) return;
    wreck.Begin(std::move(name), (form.Low() + form.High()) / 2.f);
    wreck += form;
}

/// Cuts doors and lids out of a car.
std::vector<std::pair<const char*, Solid>> TakeApart(Solid& body, Vec3 low, Vec3 high) {
    // Measures are shares of the body's size, so they fit cars of different lengths. Each Peel
    // takes its faces out of the body, and what remains is the shell.
    const Vec3 size = high - low;
    const float half = size.x * 0.36f, middle = (low.z + high.z) / 2;
    const auto lid = [&](float front, float back) {
        return std::vector<Vec2>{{-half, front}, {half, front}, {half, back}, {-half, back}};
    };
    // For a body 4 long about z = 0 the door reaches from 0.72 to -0.24. The bonnet ends at 0.92
    // and so stays clear of it.
    const float hinge = middle + 0.18f * size.z, handle = middle - 0.06f * size.z, sill = low.y + 0.20f * size.y,
                roof = low.y + 0.92f * size.y;
    const std::vector<Vec2> door{{hinge, sill}, {hinge, roof}, {handle, roof}, {handle, sill}};
    std::vector<std::pair<const char*, Solid>> parts;
    parts.emplace_back("door left", body.Peel(Side::Left, door));
    parts.emplace_back("door right", body.Peel(Side::Right, door));
    parts.emplace_back("bonnet", body.Peel(Side::Top, lid(high.z - 0.06f * size.z, middle + 0.23f * size.z)));
    parts.emplace_back("boot", body.Peel(Side::Top, lid(low.z + 0.04f * size.z, low.z + 0.14f * size.z)));
    return parts;
}

}  // namespace

Model WreckOf(const VehicleDesign& design, int chunks) {
    constexpr Ink inside = ink::Dark.Shade(0.6f);
    const DetailScope scope(DetailLevel::Near);
    const Model whole = design.Make(DetailLevel::Near);
    Solid body = whole.Parts[0].Form;
    const Vec3 low = body.Low(), high = body.High();
    const Crusher crusher(low, high);
    Model wreck;
    if (chunks == 1) {
        // Comes before the body is crushed, as doors and lids must be gone from it by then.
        const auto parts = TakeApart(body, low, high);
        wreck += crusher.Crush(body.Lined(inside));
        for (const auto& [name, part] : parts) AddPiece(wreck, name, crusher.Crush(Solid(part).Lined(inside)));
    } else {
        const std::vector<Solid> pieces = body.Shatter(chunks, 5, inside);
        // The first piece becomes the wreck's main part; the others follow as "chunk 1" and so on.
        wreck += crusher.Crush(pieces[0]);
        for (size_t i = 1; i < pieces.size(); ++i)
            AddPiece(wreck, "chunk " + std::to_string(i), crusher.Crush(pieces[i]));
    }
    for (size_t i = 1; i < whole.Parts.size(); ++i) {  // wheels, rotors and sirens keep their names; riders are gone
        const Model::Part& part = whole.Parts[i];
        // Parts without faces, such as the lorry's hitch, are mere points and drop out.
        if (part.Form.Faces.empty() || part.Name == "beam" || part.Name == "wake" || part.Name == "rider") continue;
        // Begun without the part it hung on: a motorbike's front wheel no longer follows the
        // handlebar.
        wreck.Begin(part.Name, part.Pivot);
        wreck += Crusher::Burn(part.Form);
    }
    return wreck;
}

}  // namespace content
