#pragma once
#include "engine/core/Fresh.h"
#include "engine/core/Gradient.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// The strip that a beam burns into a surface. It cools, and is gone with its last point. Needs a `MeshRenderer`.
class ScorchTrail : public DispatchedBehaviour {
public:
    float trailWidth = 0.2f;  ///< Metres.
    float lifetime = 1;       ///< Seconds that a point lives.
    float minVertexDistance = 0.05f;
    Vec2 randomWidthMultiplier{0.8f, 1.2f};
    Gradient colorGradient;   ///< By the life that is left: 1 is new.
    Vec2 uvMultiplier{1, 1};  ///< For each metre along the strip; across it.
    bool generateCap = true;  ///< Its ends are round.
    int capResolution = 5;
    Fresh<bool> isEmitting{true};

    void AddPoint(Vec3 pos, Vec3 norm);

private:
    /// As the strip's object sees it.
    struct TrailPoint {
        Vec3 center, right, forward;
        double spawnTime;  // game time
        float distance;    // along the strip
        float widthMultiplier;
    };

    void OnCreated() override;
    void UpdateMe() override;
    void RebuildMesh();
    void AddCap(const TrailPoint& point, bool isStart);
    Color ColorOf(const TrailPoint& point) const;
    void AddVertex(Vec3 position, Color color, Vec2 uv);

    Fresh<std::vector<TrailPoint>> _points;  // the oldest first
    Fresh<MeshData> _strip;                  // used again and again
    Fresh<std::shared_ptr<Mesh>> _mesh;
    Vec3 _lastPoint{0};  // before it was lifted off the surface
    Fresh<bool> _dirty{false};
    double _builtAt = 0;  // game time
};

}  // namespace game
