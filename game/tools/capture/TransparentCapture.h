#pragma once
#include "engine/core/Maths.h"
#include "engine/platform/Picture.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <string>

namespace engine {
class Camera;
}

namespace game {

/// Takes pictures of what the main camera sees, without the sky or colour behind it: for icons, covers, letters. Put it
/// anywhere into a scene. Key 1 holds the time and lets it go, key 2 lets one frame pass, Space takes a picture.
class TransparentCapture : public Component {
public:
    std::string path;  ///< The folder of the pictures, which must exist. At first `Folder()`.
    Int2 cropSize{
        0};  ///< Pixels of a picture. It is filled, and what is too wide or too high cut off; 0: the window's.

    TransparentCapture();

    static std::string Folder();  ///< Among what belongs to the player.

    /// Into a new file in `path`; the log tells its name, or why there is none.
    Routine Save();
    /// What is seen in this frame, drawn by the end of the next. Empty without a main camera, and while another picture
    /// is being taken.
    Task<Picture> Take();

    /// The middle of a picture, as large as it can be in this shape, at that size.
    static Picture Fill(const Picture& picture, Int2 size);

private:
    void OnFrame() override;
    Routine StepOnce();
    void FollowMain(Camera& camera);

    Ref<Camera> _twin;  // of the main camera, while a picture is being taken
};

}  // namespace game
