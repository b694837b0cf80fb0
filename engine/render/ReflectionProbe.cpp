/*
 * Keeps a list of the enabled reflection probes and draws those that are due into their cube
 * textures. `DrawDue` goes through the list, and a probe's turn comes through its `_isDue` flag,
 * which starts set and is set again by `Refresh` or by a passed interval. `Draw` then points one
 * temporary camera at the six faces in turn, each by way of a borrowed flat target.
 */
#include "engine/render/ReflectionProbe.h"

#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/gpu/GpuTexture.h"

#include <algorithm>

namespace engine {

namespace {

std::vector<ReflectionProbe*> On;

/// In the order of a cube's faces. Upside down, as the graphics card expects them.
struct Face {
    Vec3 Ahead, Up;
};
constexpr Face Faces[] = {{{1, 0, 0}, {0, 1, 0}},  {{-1, 0, 0}, {0, 1, 0}}, {{0, 1, 0}, {0, 0, -1}},
                          {{0, -1, 0}, {0, 0, 1}}, {{0, 0, 1}, {0, 1, 0}},  {{0, 0, -1}, {0, 1, 0}}};

}  // namespace

void ReflectionProbe::OnEnabled() { On.push_back(this); }
void ReflectionProbe::OnDisabled() { std::erase(On, this); }

void ReflectionProbe::DrawDue() {
    for (ReflectionProbe* probe : On) {
        // The interval counts from the last drawing: with 2 seconds and a picture at 10.0, the
        // next is due at the first frame from 12.0 on.
        if (probe->Interval > 0 && Time::Now() >= probe->_next) probe->_isDue = true;
        if (!std::exchange(probe->_isDue, false)) continue;
        probe->_next = Time::Now() + probe->Interval;
        probe->Draw();
    }
}

void ReflectionProbe::Draw() {
    if (!_texture || _texture->Width() != Resolution)
        _texture = Texture::Create({.Width = Resolution,
                                    .Height = Resolution,
                                    .Format = TextureFormat::Rgba16F,
                                    .Filter = TextureFilter::Smooth,
                                    .Cube = true});
    const Ref<SceneObject> stand = NewObject("reflection camera", Object());
    const auto camera = stand->Add<Camera>();
    camera->SetEnabled(false);
    // Six square pictures of 90 degrees meet exactly at the edges of the cube.
    camera->FieldOfView = 90;
    camera->Near = Near;
    camera->Far = Far;
    camera->Layers = Layers;
    const RenderTarget::Temporary picture(Resolution, Resolution);
    for (size_t i = 0; i < std::size(Faces); ++i) {
        stand->SetPose({Object()->Position(), LookRotation(Faces[i].Ahead, Faces[i].Up)});
        camera->Render(picture.Shared());
        detail::GpuTexture::CopyToFace(*picture, *_texture, int(i));
    }
    // Only after the last face, because the smaller versions are made from all six.
    detail::GpuTexture::MakeMipmaps(*_texture);
    DestroyNow(stand);
}

}  // namespace engine
