// Where scene objects are. World poses are worked out when somebody asks, and kept until something above changes.
#include "engine/core/Log.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <stdexcept>

namespace engine {

// ---- watching what moves ----

constexpr int MaxWatches = 8, BitsPerWatch = 4;
// Eight watches of four bits fill the 32 bits of an object's `_watched` and `_news`. The place in
// this array decides which four are whose: place 2 has a shift of 8.
static MoveWatch* Watches[MaxWatches];

MoveWatch::MoveWatch() {
    const auto free = std::ranges::find(Watches, nullptr);
    if (free == std::end(Watches)) throw std::logic_error("more than eight MoveWatches");
    *free = this;
    _shift = int(free - Watches) * BitsPerWatch;
}
MoveWatch::~MoveWatch() { Watches[_shift / BitsPerWatch] = nullptr; }

void MoveWatch::Add(SceneObject& object) {
    object.Refresh();  // only a fresh object notices its next change
    object._watched |= 15u << _shift;
    object._news &= ~(15u << _shift);
}

void MoveWatch::Remove(SceneObject& object) {
    object._watched &= ~(15u << _shift);
    object._news &= ~(15u << _shift);
}

// The result points into `_taken`, so it holds until the next call.
std::span<const MoveWatch::News> MoveWatch::Take() {
    _taken.clear();
    for (const Ref<SceneObject>& noted : _noted) {
        SceneObject* object = noted.Raw();
        const uint32_t news = object ? object->_news >> _shift & 15 : 0;
        // Also skips a second entry of the same object, which comes about when it is removed and
        // added again between two calls: the first entry has used up the bits.
        if (!news) continue;  // gone, or no longer watched
        object->_news &= ~(15u << _shift);
        // Changed stops at an object that is already outdated, so without this the next move would
        // go unnoticed.
        object->Refresh();
        _taken.push_back({object, uint8_t(news)});
    }
    _noted.clear();
    return _taken;
}

void SceneObject::Note(uint32_t what) {
    // The multiplication copies the four bits into the share of all eight watches: 2 becomes
    // 0x22222222. What remains is what a watch wants and has not been told yet.
    const uint32_t news = _watched & ~_news & what * 0x11111111u;
    if (!news) return;
    for (int i = 0; i < MaxWatches; ++i) {
        const uint32_t mine = 15u << i * BitsPerWatch;
        // An object enters the list with its first news; later kinds just add bits to the same
        // entry.
        if (news & mine && !(_news & mine)) Watches[i]->_noted.push_back(this);
    }
    _news |= news;
}

void SceneObject::Changed(uint32_t what) {
    // Recompute refreshes the parent too, so no fresh object lies below an outdated one. Another
    // kind still goes down: after Moved, a Scaled runs through the tree once more.
    if ((_outdated & what) == what) return;  // then all below knows as well
    _outdated |= what;
    Note(what);
    for (SceneObject* child : _children) child->Changed(what);
}

void SceneObject::SetLayer(int layer) {
    if (layer == _layer || layer < 0 || layer > 31) return;
    _layer = uint8_t(layer);
    // The layer has no part in the pose and is not handed down, so nothing becomes outdated.
    Note(MoveWatch::Relayered);
}

// ---- the place in the parent ----

/// What code sets is kept bit by bit, unless it would distort: rotations multiplied over and over drift from length 1.
static Quat Sound(Quat rotation) {
    // This is the squared length less 1: a length of 1.001 gives about 0.002 and is normalised.
    const float drift = glm::dot(rotation, rotation) - 1;
    return std::abs(drift) < 1e-5f ? rotation : Normalised(rotation);
}

void SceneObject::SetLocalPosition(Vec3 position) {
    if (position == _localPosition || !IsFinite(position)) return;
    _localPosition = position;
    Changed(MoveWatch::Moved);
}
void SceneObject::SetLocalRotation(Quat rotation) {
    if (rotation == _localRotation) return;
    _localRotation = Sound(rotation);
    Changed(MoveWatch::Moved);
}
void SceneObject::SetLocalPose(const engine::Pose& pose) {
    SetLocalPosition(pose.Position);
    SetLocalRotation(pose.Rotation);
}
void SceneObject::SetLocalScale(Vec3 scale) {
    if (scale == _localScale || !IsFinite(scale)) return;
    _localScale = scale;
    Changed(MoveWatch::Scaled);
}

// ---- the place in the world ----

/// The same turn, seen in a space whose marked axes are turned round.
static Quat Mirrored(Quat q, uint8_t axes) {
    // Bits 1, 2 and 4 stand for x, y and z. With x alone turned round, q.x stays while q.y and q.z
    // change sign; with all three, nothing changes. Applied twice it gives back the same rotation.
    const float x = axes & 1 ? -1 : 1, y = axes & 2 ? -1 : 1, z = axes & 4 ? -1 : 1;
    return axes ? Quat(q.w, q.x * y * z, q.y * x * z, q.z * x * y) : q;
}

void SceneObject::Recompute() const {
    _outdated = 0;
    _toWorld = ToMatrix({_localPosition, _localRotation}, _localScale);
    _rotation = _localRotation;
    // One bit for each negative axis: a scale of (-1, 1, -2) gives 5.
    _mirrored = uint8_t((_localScale.x < 0) | (_localScale.y < 0) << 1 | (_localScale.z < 0) << 2);
    if (!_parent) return;
    const SceneObject& parent = _parent->Refresh();
    _toWorld = parent._toWorld * _toWorld;
    // The rotation is kept apart from the matrix, which also holds scale and mirroring. A mirrored
    // parent reverses some turns of its child, so the local rotation is converted before it is
    // joined on.
    _rotation = parent._rotation * Mirrored(_localRotation, parent._mirrored);
    // Two mirrorings along the same axis cancel out.
    _mirrored ^= parent._mirrored;
}

Vec3 SceneObject::WorldScale() const {
    // Taking the rotation out leaves the scale on the diagonal. Below a turned parent with uneven
    // scale there is also shear, which lies beside the diagonal and is left out.
    const Mat3 alongAxes = glm::mat3_cast(Inverse(Rotation())) * Mat3(_toWorld);
    return {alongAxes[0][0], alongAxes[1][1], alongAxes[2][2]};
}

Vec3 SceneObject::ToLocal(Vec3 worldPoint) const {
    const Mat3 axes(ToWorldMatrix());
    const Vec3 way = worldPoint - Vec3(_toWorld[3]);
    const float volume = glm::determinant(axes);
    // A volume of 0 has no inverse. The fallback divides axis by axis and gives 0 on a flat one: a
    // scale of (2, 0, 1) and a `flat` of (4, 3, 5) give (2, 0, 5).
    if (volume != 0) return glm::inverse(axes) * way;
    const Vec3 scale = WorldScale(), flat = Inverse(_rotation) * way;  // squeezed to nothing along some axis
    return {scale.x ? flat.x / scale.x : 0, scale.y ? flat.y / scale.y : 0, scale.z ? flat.z / scale.z : 0};
}

void SceneObject::SetPosition(Vec3 position) { SetLocalPosition(_parent ? _parent->ToLocal(position) : position); }
void SceneObject::SetRotation(Quat rotation) {
    if (!_parent) return SetLocalRotation(rotation);
    const SceneObject& parent = _parent->Refresh();
    // Undoes the step in Recompute: first the parent's rotation is taken off, then the mirroring,
    // which is its own inverse.
    SetLocalRotation(Mirrored(Inverse(parent._rotation) * rotation, parent._mirrored));
}
void SceneObject::SetPose(const engine::Pose& pose) {
    SetPosition(pose.Position);
    SetRotation(pose.Rotation);
}

void SceneObject::RotateAround(Vec3 worldPoint, Vec3 worldAxis, float degrees) {
    const Quat turn = AngleAxis(degrees, worldAxis);
    SetPose({worldPoint + turn * (Position() - worldPoint), turn * Rotation()});
}
void SceneObject::LookAt(Vec3 worldPoint, Vec3 up) {
    const Vec3 way = worldPoint - Position();
    // At the point itself there is no direction to look in, and the rotation stays.
    if (Normalised(way) != Vec3(0)) SetRotation(LookRotation(way, up));
}

// ---- the hierarchy ----

SceneObject* SceneObject::Root() {
    SceneObject* root = this;
    while (root->_parent) root = root->_parent;
    return root;
}

bool SceneObject::IsBelow(const SceneObject& other) const {
    for (const SceneObject* o = this; o; o = o->_parent)
        if (o == &other) return true;
    return false;
}

Ref<SceneObject> SceneObject::Find(std::string_view path) const {
    const size_t slash = path.find('/');
    for (SceneObject* child : _children) {
        if (child->Name != path.substr(0, slash)) continue;
        if (slash == path.npos) return child;
        if (Ref<SceneObject> found = child->Find(path.substr(slash + 1))) return found;
    }
    return {};
}

void SceneObject::SetParent(Ref<SceneObject> under, bool keepWorldPose) {
    SceneObject* parent = under.Raw();
    if (_gone || parent == _parent) return;
    // IsBelow counts the object itself, so this refuses both itself and its descendants as parent.
    // Otherwise the walks up to the root would not end.
    if (parent && parent->IsBelow(*this)) {
        Log::Error(Name, " cannot be put below itself, into ", parent->Name);
        return;
    }
    // Taken before Detach, because both are worked out through the old parent.
    const engine::Pose world = Pose();
    const Vec3 scale = WorldScale();
    detail::Stage& stage = parent ? detail::World::StageOf(*parent) : detail::World::StageOf(*this);
    detail::World::Detach(*this);
    detail::World::Attach(*this, parent, stage);
    Changed(MoveWatch::Moved | MoveWatch::Scaled | MoveWatch::Reparented);
    if (keepWorldPose) {
        SetPose(world);
        const Vec3 above = parent ? parent->WorldScale() : Vec3(1);
        // A world scale of 6 below a parent of 2 becomes 3. Where the parent is flat no local
        // scale could restore it, so the world value is used as it is.
        SetLocalScale({above.x ? scale.x / above.x : scale.x, above.y ? scale.y / above.y : scale.y,
                       above.z ? scale.z / above.z : scale.z});
    }
    // Comes last, so that whatever it calls finds the object in its final place.
    detail::World::Activate(*this);
}

int SceneObject::SiblingIndex() const {
    // An object that is no longer among them gets their count as its index.
    const auto& siblings = detail::World::Siblings(*this);
    return int(std::ranges::find(siblings, this) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
    auto& siblings = detail::World::Siblings(*this);
    const auto from = std::ranges::find(siblings, this);
    if (from == siblings.end()) return;  // on its way out
    const auto to = siblings.begin() + std::clamp(index, 0, int(siblings.size()) - 1);
    // Moves one and keeps the order of the others: in a, b, c, d, taking b to 3 gives a, c, d, b.
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
    Note(MoveWatch::Reparented);
}

}  // namespace engine
