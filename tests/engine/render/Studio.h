#pragma once
#include "engine/FrameLoop.h"
#include "engine/core/Routine.h"
#include "engine/platform/Files.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/Environment.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Quality.h"
#include "engine/render/Rendering.h"
#include "engine/render/gpu/ShaderCode.h"
#include "engine/scene/Scene.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <cstring>

namespace engine {

/// A small room for pictures: a camera at the origin looks along z into a target of floats, everything is lit by an
/// even white light, and there is no fog. So a thing shows exactly its own colour.
class Studio : public testing::Test {
protected:
    static constexpr int Side = 32;

    Studio() {
        static const std::unique_ptr<Window> window = Window::Open({.Width = 64, .Height = 64, .Headless = true});
        window->MakeCurrent();
        if (!Rendering::IsStarted()) Rendering::Start(64, 64);  // others may have ended it
        Quality::Current = {};
        Environment::Current = {};
        Environment::Current.Ambient = Environment::AmbientKind::Flat;
        Environment::Current.AmbientSky = White;
        Environment::Current.Fog.On = false;
        Scene::Register("studio", Empty);
        Scene::Load("studio");
        FrameLoop::Run(0.02);
        Camera = NewObject("camera")->Add<engine::Camera>();
        Camera->Target = Target = RenderTarget::Create(Side, Side, TextureFormat::Rgba32F);
    }

    /// A square of 2 m that faces the camera.
    Ref<MeshRenderer> Card(Vec3 at, Color color, std::string_view shader = "Surface") {
        static const std::shared_ptr<Mesh> square = [] {
            MeshData data;
            data.Positions = {{-1, -1, 0}, {-1, 1, 0}, {1, 1, 0}, {1, -1, 0}};
            data.Corners = {0, 1, 2, 0, 2, 3};
            return Mesh::Create(std::move(data));
        }();
        const auto card = NewObject("card")->Add<MeshRenderer>();
        card->Object()->SetPosition(at);
        card->Mesh = square;
        card->Materials = {Material::Create(shader)};
        card->Materials[0]->Set("Tint", color.ToSrgb());
        return card;
    }

    /// The light at a place in the picture, 0..1 from the lower left.
    Color Look(Vec2 at = {0.5f, 0.5f}) {
        FrameLoop::Run(0.02);
        Rendering::FinishCameras();
        return ReadPixel(*Target, at);
    }
    static Color ReadPixel(const RenderTarget& target, Vec2 at) {
        const std::vector<std::byte> pixels = Drawing::ReadNow(target);
        const Int2 place(at * target.Size());
        Vec4 pixel;
        std::memcpy(&pixel, &pixels[size_t(place.y * target.Width() + place.x) * sizeof(Vec4)], sizeof(Vec4));
        return Color::From(pixel);
    }

    Ref<engine::Camera> Camera;
    std::shared_ptr<RenderTarget> Target;

private:
    static Routine Empty() { co_return; }
};

/// A shader that stands in no file of the game.
inline detail::ShaderSource SourceOf(const std::string& text) {
    const std::filesystem::path file =
        std::filesystem::temp_directory_path() / ("Test" + std::to_string(getpid()) + ".glsl");
    Files::Write(file, text);
    const detail::ShaderSource source = detail::ShaderSource::Read(file);
    std::filesystem::remove(file);
    return source;
}

inline void ExpectColor(Color seen, Color wanted, float tolerance = 0.01f) {
    EXPECT_LT(glm::distance(Vec3(Vec4(seen)), Vec3(Vec4(wanted))), tolerance)
        << seen.r << ' ' << seen.g << ' ' << seen.b << " is not " << wanted.r << ' ' << wanted.g << ' ' << wanted.b;
}

inline constexpr Color Red{1, 0, 0}, Green{0, 1, 0}, Blue{0, 0, 1};

}  // namespace engine
