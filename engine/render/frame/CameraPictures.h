#pragma once
#include "engine/render/Camera.h"

namespace engine::detail {

/// Draws what cameras see, in two halves. The first hands everything opaque to the graphics card; the second, one frame
/// later, adds what has to read that picture: transparent things, lights, image effects.
class CameraPictures {
public:
    /// For the main camera's next picture. Those that are unfinished see them too.
    static void DrawShadows();
    static void Begin(Camera& camera, const std::function<void()>& beforeDraws = {});
    static void FinishAll();
    static void DrawNow(Camera& camera);
    static void End();
    static inline bool WindowHasPicture = false;  ///< One was finished for it since this was cleared.
};

}  // namespace engine::detail
