#pragma once
#include "engine/core/Maths.h"

#include <functional>

namespace engine {

/// The picture's part in the frame. The software renderer works on while the game goes on: `DrawCameras` hands it the
/// 3D picture, and `FinishCameras`, called in the next frame right before the interface, adds what has to read that
/// picture (transparent things, image effects). `DrawShadows` comes before both: while the last picture is still being
/// drawn, the shadows of the next one are prepared.
class Rendering {
public:
    struct Counts {
        int Draws = 0, Instances = 0, Triangles = 0;
    };

    /// Once a GL ES context is current. The size is the window's, in pixels.
    static void Start(int width, int height);
    static void Resize(int width, int height);
    static void End();  ///< Before the context goes: frees what is on the graphics card.
    static bool IsStarted();
    static bool IsSoftware();  ///< The processor draws: there is no graphics card, and each pixel is dear.

    /// `show` puts the last picture into the window. It is called when everything is ready to draw the next one: so the
    /// program waits with its work done, and the renderer never for the program.
    static void DrawCameras(const std::function<void()>& show = {});
    static void FinishCameras();
    static void DrawShadows();  ///< Those that the main camera will see. Without this call they come with its picture.

    static Int2 WindowSize();
    static Int2 PictureSize();    ///< Of the 3D picture, by the render scale.
    static float LargestScale();  ///< Of its sides to the window's, by what the player asks for; the load lowers it.

    /// Milliseconds that the graphics card works on a frame these days; 0 where the driver cannot tell.
    static float GpuTime();
    static Counts Drawn();  ///< In the last frame, shadows included.
};

}  // namespace engine
