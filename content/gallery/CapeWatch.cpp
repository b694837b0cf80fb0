/*
 * Measures in each frame whether the body of a character pokes through his cape, and writes what
 * it finds to a file. Environment variables decide whether the watcher is added at all, whether it
 * logs, and whether it holds the main camera at a chosen view or stops the drawing. For the
 * measurement, cape and skin are drawn as small depth pictures from three directions behind him.
 * Body pixels that lie before the cape and are enclosed by it count as holes. The pictures belong
 * to the component and are cleared for each direction, while its counters run on over all frames.
 */
#include "content/gallery/CapeWatch.h"

#include "engine/animation/Animator.h"
#include "engine/animation/Cape.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/SkinnedMeshRenderer.h"

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <fstream>

namespace content {
namespace {

using namespace engine;

/// What is nearest to somebody far away, 1.5 cm a pixel.
struct Shape {
    // 200 pixels of 1.5 cm show 3 m. The report in Look subtracts 100, half of this, so the two
    // have to change together.
    static constexpr int Side = 200;
    static constexpr float Pixel = 0.015f;
    // 1e9 stands for empty; Holes takes anything below 1e8 as drawn.
    std::vector<float> Near = std::vector<float>(Side * Side, 1e9f);

    void Clear() { std::ranges::fill(Near, 1e9f); }
    // Takes x and y in pixels and z as depth, and keeps the smallest depth at each pixel, so the
    // order of the triangles does not matter.
    void Triangle(Vec3 a, Vec3 b, Vec3 c) {
        // Twice the area, with a sign that depends on the winding. Dividing by it below makes the
        // weights inside positive either way, so triangles seen from behind are drawn too.
        const float area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
        if (std::abs(area) < 1e-6f) return;
        // Whole coordinates are the points tested: a triangle from x = 3.2 to 5.9 covers columns 4
        // and 5. What lies outside the picture is cut off.
        const int x0 = std::max(0, int(std::ceil(std::min({a.x, b.x, c.x})))),
                  x1 = std::min(Side - 1, int(std::floor(std::max({a.x, b.x, c.x})))),
                  y0 = std::max(0, int(std::ceil(std::min({a.y, b.y, c.y})))),
                  y1 = std::min(Side - 1, int(std::floor(std::max({a.y, b.y, c.y}))));
        for (int y = y0; y <= y1; ++y)
            for (int x = x0; x <= x1; ++x) {
                const float u = ((b.x - x) * (c.y - y) - (b.y - y) * (c.x - x)) / area,
                            v = ((c.x - x) * (a.y - y) - (c.y - y) * (a.x - x)) / area, w = 1 - u - v;
                if (u < 0 || v < 0 || w < 0) continue;
                float& near = Near[size_t(y * Side + x)];
                near = std::min(near, u * a.z + v * b.z + w * c.z);
            }
    }
};

// Goes through known names because it has to turn the state's Name back into text. A state that is
// not in the list is reported as "?".
const char* NameOfClip(const Animator& body, int layer) {
    for (const char* name :
         {"Locomotion", "Sprint_Stop", "Turn_InPlace", "Fall", "SoftLand", "HeroLand", "CrashLand", "NulliteState",
          "LandBoost", "FlyStart", "Flight", "Turn180_L", "Turn180_R", "Brake", "Hover", "WallHit", "Null"})
        if (body.Current(layer).Name == Name(name)) return name;
    return "?";
}

class CapeWatch : public Component {
public:
    std::string File;
    // Degrees around him, degrees of tilt, and the distance. The camera is taken only if the
    // distance is above 0, so the default leaves it alone.
    Vec3 View{-1};
    bool Blind = false;  ///< Draws nothing: quick.

private:
    void OnStarted() override {
        if (View.z > 0) {
            Camera::OnBeforeRender.Add(this, &CapeWatch::TakeCamera);
            Camera::OnAfterRender.Add(this, &CapeWatch::GiveBack);
        }
        if (!File.empty()) StartRoutine(Watch());
    }
    // Moves the main camera for the rendering only; GiveBack restores the pose afterwards, so
    // whatever steers the camera finds it where it left it.
    void TakeCamera(Camera& camera) {
        if (!camera.IsMain) return;
        _kept = {camera.Object()->Position(), camera.Object()->Rotation()};
        const Vec3 at = Object()->Position() + Up * 0.1f;
        const float yaw = Object()->EulerAngles().y;
        const Quat way = FromEuler(View.y, yaw + View.x, 0);
        // Steps back from the point against the direction of view: "0 0 5" looks from 5 m behind
        // him, and the view turns with him.
        camera.Object()->SetPose({at - way * Forward * View.z, way});
    }
    void GiveBack(Camera& camera) {
        if (camera.IsMain) camera.Object()->SetPose(_kept);
    }

    Routine Watch() {
        std::ofstream out(File);
        for (;; ++_frames) {
            co_await EndOfFrame();
            if (Blind)
                for (Camera* const camera : Camera::All()) camera->Layers = 0;
            // While time stands still the same picture would be counted again and again.
            if (Time::Delta() > 0) Look(out);
            if (_frames % 60 == 0) {
                // Ending with std::endl also writes out the lines that Look has left in the
                // buffer.
                out << "# " << Time::Now() << " s: frames " << _seen << ", bare " << _bare << ", covered " << _hidden
                    << ", above " << _above << std::endl;
            }
        }
    }

    void Look(std::ostream& out) {
        const std::vector<Ref<Cape>> capes = Object()->InChildren<Cape>();
        if (capes.empty() || !capes.front()->ClothRenderer()) return;
        const Ref<Cape> cape = capes.front();
        const Ref<Rig> rig = Object()->InChildren<Rig>().front();
        const auto mesh = cape->Object()->Get<MeshRenderer>()->Mesh;
        if (!mesh) return;
        // The mean of chest and hips, so that a twist of the torso does not turn the view fully to
        // one side.
        const Vec3 back =
            -Normalised(rig->Bone(HumanBone::UpperChest)->Forward() + rig->Bone(HumanBone::Hips)->Forward());
        const Vec3 up = rig->Bone(HumanBone::UpperChest)->Up(), origin = rig->Bone(HumanBone::Spine)->Position();
        const Mat4& world = cape->Object()->ToWorldMatrix();
        const MeshData& cloth = mesh->Data();
        std::vector<Vec3> places;
        for (const Vec3& at : cloth.Positions) places.push_back(TransformPoint(world, at));
        // While the camera is too near he is not drawn, and his skin stays behind.
        const Vec3 head = rig->Bone(HumanBone::Head)->Position();
        float fromHead = 1e9f;
        for (const Ref<SkinnedMeshRenderer>& part : Object()->InChildren<SkinnedMeshRenderer>())
            for (const Vec3& vertex : part->WorldPositions()) fromHead = std::min(fromHead, Distance(vertex, head));
        // Skin that is in place has a vertex within 15 cm of the head bone. Frames that fail this
        // are not counted in _seen either.
        if (fromHead > 0.15f) return;
        ++_seen;

        int worst = 0, worstDrawn = 0;
        for (const float turned : {-35.f, 0.f, 35.f}) {
            const Vec3 toEye = AngleAxis(turned, up) * back, right = Normalised(glm::cross(up, toEye)),
                       high = glm::cross(toEye, right);
            // Gives pixels around the spine and the depth away from the eye: a point 0.3 m to the
            // right gets x = 0.3 / 0.015 + 100 = 120. `nearer` brings it closer to the eye.
            const auto seen = [&](Vec3 p, float nearer) {
                p -= origin;
                return Vec3(glm::dot(p, right) / Shape::Pixel + Shape::Side / 2,
                            glm::dot(p, high) / Shape::Pixel + Shape::Side / 2, -glm::dot(p, toEye) - nearer);
            };
            _cape.Clear(), _drawn.Clear(), _body.Clear();
            // Reads only the first half of the corners, which relies on that half covering the
            // whole cloth.
            for (size_t i = 0; i + 2 < cloth.Corners.size() / 2; i += 3) {
                const auto corner = [&](size_t k) { return cloth.Corners[i + k]; };
                // The offset fades out towards the collar, where the coordinate is 1: it is full
                // up to 5/6, and at 0.95 only 0.3 of it is left.
                const auto offset = [&](size_t k) { return Offset * Clamp01((1 - cloth.Uvs[corner(k)].y) * 6); };
                _cape.Triangle(seen(places[corner(0)], 0), seen(places[corner(1)], 0), seen(places[corner(2)], 0));
                _drawn.Triangle(seen(places[corner(0)], offset(0)), seen(places[corner(1)], offset(1)),
                                seen(places[corner(2)], offset(2)));
            }
            for (const Ref<SkinnedMeshRenderer>& part : Object()->InChildren<SkinnedMeshRenderer>()) {
                if (!part->Mesh || part->WorldPositions().empty()) continue;
                const auto skin = part->WorldPositions();
                const auto& corners = part->Mesh->Data().Corners;
                for (size_t i = 0; i + 2 < corners.size(); i += 3)
                    _body.Triangle(seen(skin[corners[i]], 0), seen(skin[corners[i + 1]], 0),
                                   seen(skin[corners[i + 2]], 0));
            }
            const int holes = Holes(_cape);
            // Has to come before `worst` is raised, and before the second call of Holes, which may
            // overwrite _hole.
            if (holes > worst) _whereWorst = Vec3(float(_hole % Shape::Side), float(_hole / Shape::Side), turned);
            worst = std::max(worst, holes);
            worstDrawn = std::max(worstDrawn, Holes(_drawn));
        }

        float above = -1e9f, collar = -1e9f;
        // Finds the highest vertex of the collar and the highest of the rest, sorted by the same
        // coordinate.
        for (size_t i = 0; i < places.size(); ++i)
            (cloth.Uvs[i].y > 0.99f ? collar : above) = std::max(cloth.Uvs[i].y > 0.99f ? collar : above, places[i].y);
        // Counts only while he is upright; when he lies or flies flat, cloth above the collar says
        // nothing.
        const bool flips = up.y > 0.7f && above > collar + 0.03f;
        constexpr int Few = 4;  // pixels: 3 × 3 cm
        _bare += worst >= Few, _hidden += worstDrawn >= Few, _above += flips;
        // Holes that show only in the offset picture raise their counter but write no line.
        if (worst >= Few || flips) {
            const Ref<Animator> body = Object()->InChildren<Animator>().front();
            out << Time::Now() << " bare " << worst << " drawn " << worstDrawn << " above " << above - collar << " up "
                << up.y << " clip " << NameOfClip(*body, 0) << "/" << NameOfClip(*body, 1) << " at "
                << (_whereWorst.x - 100) * Shape::Pixel << " " << (_whereWorst.y - 100) * Shape::Pixel << " turned "
                << _whereWorst.z << " deep " << _depth << "\n";
        }
    }

    /// Pixels of the body in front of the cape that have cape on all four sides.
    int Holes(const Shape& cape) const {
        constexpr int Side = Shape::Side;
        // Cape that is visible here: drawn, and not behind the body.
        const auto isCape = [&](int i) {
            return cape.Near[size_t(i)] < 1e8f && cape.Near[size_t(i)] <= _body.Near[size_t(i)];
        };
        // Four bits a pixel, one for each direction from which a scan has met visible cape on its
        // way there. All four together make 15.
        std::vector<uint8_t> around(Side * Side);
        // clang-format off
        for (int line = 0; line < Side; ++line)
            for (const auto& [start, step, bit] : {std::array{line * Side, 1, 1}, {line * Side + Side - 1, -1, 2},
                                                   {line, Side, 4}, {line + Side * (Side - 1), -Side, 8}}) {
                bool met = false;
                for (int k = 0, i = start; k < Side; ++k, i += step) {
                    // Marks before it looks at the pixel itself, so a pixel does not count as its
                    // own neighbour.
                    if (met) around[size_t(i)] |= uint8_t(bit);
                    met = met || isCape(i);
                }
            }
        // clang-format on
        int holes = 0;
        for (int i = 0; i < Side * Side; ++i)
            if (around[size_t(i)] == 15 && cape.Near[size_t(i)] < 1e8f && _body.Near[size_t(i)] < cape.Near[size_t(i)])
                ++holes, _hole = i, _depth = cape.Near[size_t(i)] - _body.Near[size_t(i)];
        return holes;
    }

    // Read once when the program starts. At 0 the offset picture is the same as the plain one.
    static inline const float Offset =
        std::getenv("VANTREL_CAPE_OFFSET") ? float(std::atof(std::getenv("VANTREL_CAPE_OFFSET"))) : 0;
    // Mutable because Holes is const and still notes the last hole that it found.
    mutable int _hole = 0;
    mutable float _depth = 0;
    Vec3 _whereWorst{0};
    Pose _kept;
    Shape _cape, _drawn, _body;
    int _frames = 0, _seen = 0, _bare = 0, _hidden = 0, _above = 0;
};

}  // namespace

void WatchCape(Ref<SceneObject> hero) {
    const char* const file = std::getenv("VANTREL_CAPE_WATCH");
    const char* const view = std::getenv("VANTREL_CAPE_VIEW");
    if (!file && !view) return;
    const auto watch = hero->Add<CapeWatch>();
    if (file) watch->File = file;
    watch->Blind = view && std::string_view(view) == "blind";
    // "blind" holds no numbers, so View keeps its default and the camera stays free. The same goes
    // for a text with only two numbers, as the distance is then missing.
    if (view) std::sscanf(view, "%f %f %f", &watch->View.x, &watch->View.y, &watch->View.z);
}

}  // namespace content
