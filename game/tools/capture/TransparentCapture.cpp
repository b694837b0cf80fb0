/*
 * Takes pictures of the running game with a transparent ground, and stops or steps time to find
 * the right moment. Save checks the folder and waits for Take, which lets a second camera draw at
 * twice the window's size, shrinks the result, and passes it through ToPicture and, if a crop is
 * wanted, Fill. The file is written last, under a name that isn't taken yet.
 */
#include "game/tools/capture/TransparentCapture.h"

#include "engine/core/Byte.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/platform/Files.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/Rendering.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace game {

namespace {

/// From pixels that have their share of the colour, the lowest row first. What shines covers as much as it is bright:
/// fire and beams let everything through.
Picture ToPicture(const std::vector<std::byte>& pixels, Int2 size) {
    Picture picture{size.x, size.y, std::vector<uint8_t>(pixels.size())};
    const size_t row = size_t(size.x) * 4;
    // Rows change places from end to end: of three, the first one written is number 2 of those
    // read.
    for (size_t y = 0; y < size_t(size.y); ++y)
        std::memcpy(&picture.Pixels[y * row], &pixels[(size_t(size.y) - 1 - y) * row], row);
    for (size_t i = 0; i < picture.Pixels.size(); i += 4) {
        uint8_t* const pixel = &picture.Pixels[i];
        // Alpha becomes the largest of the four values, so the division below can't go past 255:
        // (64, 32, 0) with alpha 0 turns into (255, 128, 0) with alpha 64. Adding half of alpha
        // rounds to the nearest.
        const int alpha = pixel[3] = *std::max_element(pixel, pixel + 4);
        // At 0 there is nothing to divide by, and at 255 the colours would come out as they are.
        if (alpha == 0 || alpha == 255) continue;
        for (int c = 0; c < 3; ++c) pixel[c] = uint8_t((pixel[c] * 255 + alpha / 2) / alpha);
    }
    return picture;
}

std::string FreeName(const std::string& folder) {
    const auto number = [] { return Random::Range(1, 100); };
    for (;;) {
        std::string file = Concat(folder, "picture-", number(), number(), number(), ".png");
        if (!std::filesystem::exists(file)) return file;
    }
}

}  // namespace

TransparentCapture::TransparentCapture() : path(Folder()) {}

std::string TransparentCapture::Folder() { return (Files::User() / "captures").string(); }

void TransparentCapture::OnFrame() {
    // Any other speed is stopped too, and comes back as 1, not as it was.
    if (Input::WasPressed(Control::Digit1)) Time::Scale = Time::Scale == 0 ? 1 : 0;
    if (Input::WasPressed(Control::Digit2)) StartRoutine(StepOnce());
    if (Input::WasPressed(Control::Space)) StartRoutine(Save());
}

/// The clocks of this frame have moved already: it is the next one that passes.
Routine TransparentCapture::StepOnce() {
    Time::Scale = 1;
    co_await NextFrame();
    co_await EndOfFrame();
    // Time stands still afterwards, even if it was running before.
    Time::Scale = 0;
}

Routine TransparentCapture::Save() {
    if (path.empty() || !std::filesystem::is_directory(path)) {
        Log::Warning("there is no folder for pictures: \"", path, "\"");
        co_return;
    }
    const Picture picture = co_await Take();
    if (picture.Pixels.empty()) {
        Log::Warning("no picture: there is no main camera, or another one is being taken");
        co_return;
    }
    const std::string file = FreeName(path.ends_with('/') ? path : path + '/');
    if (picture.SavePng(file))
        Log::Info("picture taken: ", file);
    else
        Log::Error("cannot write the picture ", file);
}

/// A second camera draws it in its turn, when everybody has said what there is to be drawn. The image effects of the
/// main one would fill the whole picture.
Task<Picture> TransparentCapture::Take() {
    // _twin also marks that a picture is under way, because Take waits for two frame ends. The
    // empty picture tells Save that nothing was taken.
    if (!Camera::Main() || _twin) co_return Picture();
    constexpr int Finer = 2;  // in each direction, for smooth edges
    const Int2 size = Rendering::WindowSize();
    const std::shared_ptr<RenderTarget> fine = RenderTarget::Create(size.x * Finer, size.y * Finer);
    Drawing::SetTarget(fine);
    // What nothing covers has to stay 0 in all four values, for ToPicture makes alpha from the
    // largest.
    Drawing::Clear(Transparent);
    _twin = NewObject("capture camera", Object())->Add<Camera>();
    _twin->Target = fine;
    _twin->Clear = Camera::Ground::Before;
    Camera::OnBeforeRender.Add(this, &TransparentCapture::FollowMain);
    co_await EndOfFrame();
    Camera::OnBeforeRender.Remove(this, &TransparentCapture::FollowMain);
    _twin->SetEnabled(false);
    co_await EndOfFrame();  // what is transparent has been added
    DestroyNow(_twin->Object());

    const std::shared_ptr<RenderTarget> target =
        RenderTarget::Create(size.x, size.y, TextureFormat::Rgba8, RenderTarget::DepthKind::None);
    Drawing::Copy(fine, target);
    const Picture picture = ToPicture(Drawing::ReadNow(*target), size);
    co_return cropSize == Int2(0) ? picture : Fill(picture, cropSize);
}

// Runs just before a camera draws, so the twin gets the main one's pose and lens as they are by
// then, not as they were when Take began. Other cameras are left alone.
void TransparentCapture::FollowMain(Camera& camera) {
    const Ref<Camera> main = Camera::Main();
    if (&camera != _twin.Raw() || !main) return;
    camera.Object()->SetPose(main->Object()->Pose());
    camera.FieldOfView = main->FieldOfView;
    camera.Near = main->Near;
    camera.Far = main->Far;
    camera.Orthographic = main->Orthographic;
    camera.OrthographicSize = main->OrthographicSize;
    camera.Layers = main->Layers;
}

// Cuts the largest middle piece of the wanted shape and scales it to the size. From 1920 by 1080
// to 512 by 512, left is 420 and scale is 512 / 1080, so column 0 reads at 420 and column 511 at
// about 1497.9.
Picture TransparentCapture::Fill(const Picture& picture, Int2 size) {
    const float w = float(picture.Width), h = float(picture.Height), shape = float(size.x) / float(size.y);
    const bool isTooWide = w / h > shape;
    const float scale = isTooWide ? float(size.y) / h : float(size.x) / w;
    const float left = isTooWide ? std::trunc((w - shape * h) / 2) : 0;
    const float top = isTooWide ? 0 : std::trunc((h - w / shape) / 2);

    Picture filled{size.x, size.y, std::vector<uint8_t>(size_t(size.x) * size_t(size.y) * 4)};
    uint8_t* to = filled.Pixels.data();
    for (int j = 0; j < size.y; ++j)
        for (int i = 0; i < size.x; ++i, to += 4) {
            // Held within the last column and row, so that the neighbours x1 and y1, which are
            // rounded up, still lie in the picture.
            const float x = std::clamp(left + float(i) / scale, 0.f, w - 1);
            const float y = std::clamp(top + float(j) / scale, 0.f, h - 1);
            const int x0 = FloorToInt(x), x1 = CeilToInt(x), y0 = FloorToInt(y), y1 = CeilToInt(y);
            const uint8_t* const corners[] = {picture.At(x0, y0), picture.At(x1, y0), picture.At(x0, y1),
                                              picture.At(x1, y1)};
            const float right = x - float(x0), down = y - float(y0);
            // They add up to 1: 0.25 to the right and 0.5 down give 0.375, 0.125, 0.375 and 0.125.
            const float shares[] = {(1 - right) * (1 - down), right * (1 - down), (1 - right) * down, right * down};
            for (int c = 0; c < 4; ++c) {
                float sum = 0;
                for (int k = 0; k < 4; ++k) sum += shares[k] * float(corners[k][c]) / 255;
                to[c] = uint8_t(RoundToInt(sum * 255));
            }
        }
    return filled;
}

}  // namespace game
