#include "content/foes/Puppet.h"

#include "engine/render/MeshRenderer.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace content::foes {

using namespace engine;

static constexpr const char* Sides[] = {" left", " right"};

Ref<Puppet> Stage(const FoeDesign& design, Vec3 place, float turn) {
    const Ref<Puppet> puppet = NewObject(design.Name)->Add<Puppet>();
    puppet->Object()->SetPose({place, FromEuler(0, turn, 0)});
    puppet->_model = design.Make(modelling::DetailLevel::Near);
    const auto meshes = puppet->_model.MeshesOfParts();
    const auto material = Material::Create("Model");
    const auto& parts = puppet->_model.Parts;
    for (size_t i = 0; i < parts.size(); ++i) {
        const Ref<SceneObject> above =
            parts[i].Parent < 0 ? Ref<SceneObject>(puppet->Object()) : puppet->_objects[size_t(parts[i].Parent)];
        const Ref<SceneObject> object = NewObject(parts[i].Name, above);
        if (meshes[i].VertexCount()) {
            const auto shown = object->Add<MeshRenderer>();
            shown->Mesh = Mesh::Create(meshes[i]);
            shown->Materials = {material};
        }
        puppet->_objects.push_back(object);
        puppet->_numbers[parts[i].Name] = i;
    }
    puppet->_now.resize(parts.size());
    puppet->_turns.resize(parts.size(), NoRotation);
    puppet->Rest(), puppet->Pose();
    return puppet;
}

Ref<Puppet> Stage(std::string_view name, Vec3 place, float turn) {
    for (const FoeDesign& design : FoeDesigns())
        if (design.Name == name) return Stage(design, place, turn);
    return {};
}

size_t Puppet::Number(std::string_view name) const {
    const auto found = _numbers.find(name);
    return found == _numbers.end() ? 0 : found->second;
}

Ref<SceneObject> Puppet::Release(size_t part) {
    const Ref<SceneObject> object = std::exchange(_objects[part], Ref<SceneObject>());
    object->SetParent(nullptr);
    return object;
}

void Puppet::Rest() {
    for (auto& joints : _now) joints.fill(0);
    Feet = {};
}

void Puppet::Add(std::string_view part, Joint joint, float value) {
    if (!part.ends_with('*')) {
        _now[Number(part)][joint] += value;
        return;
    }
    const bool turnsRound = joint == TurnY || joint == TurnZ || joint == MoveX;
    for (const int side : {0, 1})
        _now[Number(std::string(part.substr(0, part.size() - 1)) + Sides[side])][joint] +=
            side == 0 && turnsRound ? -value : value;
}

/// Thigh and shin so that the foot stands where it should.
void Puppet::Reach(int side) {
    const auto number = [&](const char* part) { return Number(std::string(part) + Sides[side]); };
    const size_t thigh = number("thigh"), shin = number("shin"), foot = number("foot");
    const auto pivot = [this](size_t i) { return _model.Parts[i].Pivot; };
    const Vec3 a = pivot(shin) - pivot(thigh), b = pivot(foot) - pivot(shin);
    const Quat body = FromEuler({_now[0][TurnX], _now[0][TurnY], _now[0][TurnZ]});
    const Vec3 hip = pivot(0) + Vec3(_now[0][MoveX], _now[0][MoveY], _now[0][MoveZ]) + body * (pivot(thigh) - pivot(0));
    const float upper = glm::length(a), lower = glm::length(b);
    Vec3 way = pivot(foot) + Feet[size_t(side)].Off - hip;
    const float far = std::clamp(glm::length(way), std::abs(upper - lower) + 0.02f, (upper + lower) * 0.999f);
    way = glm::normalize(way);
    const auto aside = [](Vec3 u) { return glm::normalize(glm::cross(u, Forward - u * u.z)); };
    const float along = (upper * upper + far * far - lower * lower) / (2 * far);
    const Vec3 front = glm::normalize(Forward - way * way.z);
    const Vec3 toKnee = way * along + front * std::sqrt(std::max(0.f, upper * upper - along * along));
    const Vec3 toFoot = way * far - toKnee;
    const Vec3 before = aside(glm::normalize(a + b)), now = aside(way);
    const Quat turnsThigh = LookRotation(toKnee, now) * Inverse(LookRotation(a, before));
    const Quat turnsShin = LookRotation(toFoot, now) * Inverse(LookRotation(b, before));
    _turns[thigh] = Inverse(body) * turnsThigh;
    _turns[shin] = Inverse(turnsThigh) * turnsShin;
    _turns[foot] = Inverse(turnsShin) * FromEuler(Feet[size_t(side)].Pitch, 0, 0);
}

void Puppet::Pose() {
    std::ranges::fill(_turns, NoRotation);
    if (Stands) Reach(0), Reach(1);
    for (size_t i = 0; i < _objects.size(); ++i) {
        if (!_objects[i]) continue;
        const auto& part = _model.Parts[i];
        const auto& now = _now[i];
        const Vec3 above = part.Parent < 0 ? Vec3(0) : _model.Parts[size_t(part.Parent)].Pivot;
        _objects[i]->SetLocalPose({part.Pivot - above + Vec3(now[MoveX], now[MoveY], now[MoveZ]),
                                   _turns[i] * FromEuler(now[TurnX], now[TurnY], now[TurnZ])});
    }
}

/// The hips go first, then the trunk; hands are exactly where the table has them.
static float LeadOf(std::string_view part) {
    return part == "body" ? 2.5f : part == "chest" || part == "turret" ? 1.2f : part.starts_with("hand") ? -0.8f : 0.f;
}

Motion::Motion(std::vector<Beat> beats, std::vector<Row> rows) : _length(beats.back().At) {
    for (const Row& row : rows) {
        std::vector<Curve::Key> keys;
        for (size_t i = 0; i < beats.size(); ++i) keys.push_back({beats[i].At, row.Values[i]});
        for (size_t i = 1; i < beats.size(); ++i) {
            if (!beats[i].Strikes) continue;
            const float slope = (row.Values[i] - row.Values[i - 1]) / (beats[i].At - beats[i - 1].At);
            keys[i - 1].Out = 0, keys[i].In = 2.6f * slope, keys[i].Out = 0;
        }
        _tracks.push_back({std::string(row.Part), row.On, Curve(keys), LeadOf(row.Part)});
    }
}

void Motion::Play(Puppet& puppet, float frame, float weight) const {
    for (const Track& track : _tracks) puppet.Add(track.Part, track.On, track.Way.At(frame + track.Leads) * weight);
}

}  // namespace content::foes
