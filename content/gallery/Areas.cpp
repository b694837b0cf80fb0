// Sounds that come from whole regions. A walk along the beach, where the surf keeps abreast, then through the park and
// across its pond, where the day gives way to the night in three seconds. Outlines and sources are drawn.
#include "content/city/CityMap.h"
#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/interface/Panel.h"
#include "content/sky/Sky.h"
#include "engine/audio/AudioListener.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/platform/Watch.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "game/foundation/areas/ShapeAudioArea3D.h"

namespace content {

using namespace engine;
using game::PointPlacer, game::ShapeAudioArea3D;

namespace {

constexpr Color Outline = Color::Hex(0x33FF80), HoleOutline = Color::Hex(0xFF8000);

// ---- what shows the areas ----

std::shared_ptr<Material> Glowing(Color color) {
    const auto material = Material::Create("Surface");
    material->Set("Tint", color);
    material->Set("Glow", 1.f);
    // The ribbons are single layers of triangles and would vanish when seen from behind.
    material->TwoSided = true;
    return material;
}

/// A flat ribbon between two points.
void AddRibbon(MeshData& mesh, Vec3 from, Vec3 to, Vec3 aside) {
    // Taken before the corners are added, so that several ribbons can share a mesh. If four
    // vertices are there already, the triangles are 4, 5, 6 and 4, 6, 7.
    const auto first = uint32_t(mesh.VertexCount());
    for (const Vec3& corner : {from - aside, to - aside, to + aside, from + aside}) mesh.Positions.push_back(corner);
    mesh.AddTriangle(first, first + 1, first + 2);
    mesh.AddTriangle(first, first + 2, first + 3);
}

void Show(SceneObject& object, MeshData mesh, Color color) {
    mesh.RecalculateNormals();
    // Drawn on a child of the object, so the points count as local to it and the drawing moves
    // along with it.
    const Ref<MeshRenderer> renderer = NewObject("drawn", &object)->Add<MeshRenderer>();
    renderer->Mesh = Mesh::Create(std::move(mesh));
    renderer->Materials = {Glowing(color)};
    renderer->CastShadows = Shadows::Off;
}

void ShowOutline(SceneObject& area, const PointPlacer& shape, Color color) {
    MeshData mesh;
    // Starting from the last point closes the ring. The shape needs at least one point, since
    // back() on an empty list is undefined.
    Vec3 from = shape.points.back();
    for (const Vec3& to : shape.points) {
        // Level and at right angles to the edge, 0.3 to either side. Two equal points in a row, or
        // one straight above the other, would leave no direction to normalise.
        const Vec3 aside = Normalised(glm::cross(to - from, Up)) * 0.3f;
        AddRibbon(mesh, from + Up * 0.3f, to + Up * 0.3f, aside);
        from = to;
    }
    Show(area, std::move(mesh), color);
}

// ---- the areas ----

Ref<AudioSource> PutSource(SceneObject& area, const char* sound, float reach) {
    const Ref<AudioSource> source = NewObject(sound, &area)->Add<AudioSource>();
    source->Resource = Resources::Load<Sound>(sound);
    source->Loop = source->Positional = true;
    source->MinDistance = 8;
    source->MaxDistance = reach;
    MeshData post;
    // Two upright ribbons that cross, 9 m high, so that the post can be seen from any side. It
    // hangs on the source and so shows where the area has moved it.
    for (const Vec3& aside : {Right, Forward}) AddRibbon(post, Vec3(0), Up * 9.f, aside * 0.2f);
    Show(*source->Object(), std::move(post), Gold);
    return source;
}

Ref<ShapeAudioArea3D> PutArea(const char* name, std::vector<Vec3> outline, std::vector<Vec3> hole = {}) {
    // The object stays at the origin, so outlines can be given in the world's coordinates.
    const Ref<ShapeAudioArea3D> area = NewObject(name)->Add<ShapeAudioArea3D>();
    area->mainShape.points = std::move(outline);
    // Reads the points from the area, because `outline` has just been moved from.
    ShowOutline(*area->Object(), area->mainShape, Outline);
    if (hole.empty()) return area;
    area->excludeShapes.push_back({std::move(hole)});
    ShowOutline(*area->Object(), area->excludeShapes[0], HoleOutline);
    return area;
}

/// The sea along the western beach, from the water line outward.
std::vector<Vec3> Sea() {
    std::vector<Vec3> outline;
    // 51 points down the shore, 12 m apart. The two far corners then lead back in the same
    // direction round, so that the outline doesn't cross itself.
    for (float z = 300; z >= -300; z -= 12) {
        // Starts on land, at the end of the streets, and steps outward by half a metre until the
        // distance to the shore is no longer positive. The line is therefore exact to half a
        // metre.
        float x = -CityMap::StreetsEnd;
        while (CityMap::ShoreDistance({x, z}) > 0) x -= 0.5f;
        outline.push_back({x, CityMap::SeaLevel, z});
    }
    outline.push_back({-1700, CityMap::SeaLevel, -300});
    outline.push_back({-1700, CityMap::SeaLevel, 300});
    return outline;
}

std::vector<Vec3> Oval(Vec3 middle, Vec2 radii) {
    std::vector<Vec3> outline;
    for (int i = 0; i < 24; ++i) {
        // 24 steps of 15 degrees make a full turn; the first point isn't repeated at the end.
        const float turn = Radians(float(i) * 15);
        outline.push_back(middle + Vec3(std::cos(turn) * radii.x, 0, std::sin(turn) * radii.y));
    }
    return outline;
}

// ---- the walk ----

class Walk : public Component {
public:
    struct Heard {
        const char* Name;
        Ref<AudioSource> Source;
    };
    std::vector<Heard> Sources;
    Ref<ShapeAudioArea3D> Park;
    Ref<AudioSource> Day, Night;
    Ref<Text> Caption;

private:
    static constexpr Vec3 Beach[] = {{-1268, 0.5f, 110}, {-1262, 0.5f, 0}}, Lawn[] = {{-300, 3, 322}, {-300, 3, 560}};
    // Dusk falls five seconds into the lawn, at z 421, just as he reaches the pond, which spans
    // 420 to 480. Three seconds later, when the sounds have changed over, he is at 481. Altering
    // the lawn, its time or the pond shifts this.
    static constexpr float BeachTime = 10, LawnTime = 12, Dusk = 5;  // seconds

    void OnStarted() override {
        for (const Heard& heard : Sources) {
            // The lambda keeps a copy of `heard`, as the loop's reference is gone by the time it
            // is called. A source that doesn't play reports 0, whatever its volume is set to.
            Watch::Add(heard.Name, this, [heard] { return heard.Source->IsPlaying() ? heard.Source->Volume : 0; });
            Watch::Add(std::string(heard.Name) + " away", this, [this, heard] { return Away(heard); });
        }
        StartRoutine(Go());
    }
    float Away(const Heard& heard) const { return Distance(heard.Source->Object()->Position(), Object()->Position()); }

    void OnFrame() override {
        std::string text;
        for (const Heard& heard : Sources)
            if (heard.Source->IsPlaying())
                text += Concat(heard.Name, " ", ToText(Away(heard), 0), " m ", ToText(heard.Source->Volume * 100, 0),
                               " %      ");
        Caption->Set(text);
    }

    Routine Go() {
        while (true) {
            // The round before ended at night, so the day and its sound are restored first, the
            // sound without a fade.
            game::TavroSkyControl::SetTimeOfDay(15);
            Park->SwitchAudioSource(Day, 0);
            co_await Stroll(Beach[0], Beach[1], 245, BeachTime);
            // Started but not awaited, so that evening comes while he walks. Dusk has to stay
            // shorter than LawnTime, or it would fall on the beach of the next round.
            StartRoutine(Evening());
            co_await Stroll(Lawn[0], Lawn[1], 0, LawnTime);
        }
    }
    Routine Stroll(Vec3 from, Vec3 to, float turn, float seconds) {
        // `seconds` sets the pace whatever the frame rate: at 60 frames a second, ten seconds take
        // steps of 1/600. It must be above zero.
        for (float t = 0; t < 1; t += Time::Delta() / seconds) {
            Object()->SetPose({Lerp(from, to, t), FromEuler(6, turn, 0)});
            co_await NextFrame();
        }
    }
    Routine Evening() {
        co_await Seconds(Dusk);
        game::TavroSkyControl::SetTimeOfDay(17.1f);
        Park->SwitchAudioSource(Night, 3);
    }
};

Routine Build() {
    const Ref<Camera> camera = NewObject("walker")->Add<Camera>();
    camera->IsMain = true;
    camera->Object()->Add<AudioListener>();
    const Ref<Walk> walk = camera->Object()->Add<Walk>();
    AddSky(15);
    co_await AddCity();

    const Ref<ShapeAudioArea3D> surf = PutArea("surf", Sea());
    surf->audioEmitter = PutSource(*surf->Object(), "sounds/air/surf", 150);
    // A square of 280 m with the pond, 90 by 60, cut out of it. The walk over the lawn passes
    // through the middle of both.
    walk->Park = PutArea("park", {{-440, 0, 310}, {-440, 0, 590}, {-160, 0, 590}, {-160, 0, 310}},
                         Oval({-300, 0, 450}, {45, 30}));
    // The area begins with the day's source. The night's is made beside it but isn't its emitter
    // until Evening hands it over.
    walk->Day = walk->Park->audioEmitter = PutSource(*walk->Park->Object(), "sounds/air/park-day", 60);
    walk->Night = PutSource(*walk->Park->Object(), "sounds/air/park-night", 60);

    // Names for the caption and the watches; the sources are the same ones that the areas use.
    walk->Sources = {{"Surf", surf->audioEmitter}, {"Park by day", walk->Day}, {"Park at night", walk->Night}};

    const Panel label = Panel::Screen("Screen", 0).Row("Label", {B, 0, 40, Fit, 70}, {.Padding = {40, 40}});
    label.Add<Plate>()->Color = Glass;
    walk->Caption = label.Text("Caption", {C, 0, 0, Fit, 60}, "", type::Label);
    co_return;
}

const GalleryScene Added{"Areas", Build};

}  // namespace
}  // namespace content
