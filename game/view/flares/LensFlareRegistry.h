#pragma once
#include "engine/core/RefSet.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "game/view/flares/TavroFlare.h"

namespace game {

/// The flares of the scene, and where on the screen they belong. Clip space runs from the upper left here.
class LensFlareRegistry {
public:
    static LensFlareRegistry& Instance();

    bool IsEmpty() const { return _flares.empty(); }
    void AddLensFlare(const Ref<TavroFlare>& flare) { _flares.insert(flare); }
    void RemoveLensFlare(const Ref<TavroFlare>& flare) { _flares.erase(flare); }
    const RefSet<TavroFlare>& GetLensFlares() const { return _flares; }

    /// What a place is relative to, and how it comes to the screen.
    struct View {
        Mat4 ToClip{1};
        bool isCameraRelative = false;
    };
    static Vec3 WorldToViewportLocal(const View& view, Vec3 cameraPos, Vec3 point);
    static Vec3 WorldToViewportDistance(const Camera& camera, Vec3 point);  ///< For what is endlessly far.
    static Vec3 WorldToViewport(const Camera& camera, bool isLocalLight, const View& view, Vec3 point);
    /// −1..1 from the left and from below. A flare on a sun stands where that shines from.
    static Vec2 GetScreenPosition(const TavroFlare& flare, const Camera& camera, const View& view);

    /// How far an element lies off the light, turned by an angle given as its cosine and sine.
    static Vec2 GetLensFlareRayOffset(Vec2 screenPos, float position, float cos0, float sin0);

    struct ElementPlace {
        Vec2 screenPos, translationScale, rayOff0, localScreenRatio;
        float angleDeg = 0, position = 0, angularOffset = 0;
        Vec2 positionOffset;
        bool autoRotate = false;  ///< It turns with its way to the middle.
    };
    /// Cosine and minus sine of its turn, and its offset.
    static Vec4 GetFlareData(const ElementPlace& element);

private:
    RefSet<TavroFlare> _flares;
};

}  // namespace game
