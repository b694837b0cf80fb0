// Starts the game, in a window or without a display.
#include "engine/platform/Picture.h"
#include "engine/platform/Window.h"
#include "engine/render/Rendering.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Scene.h"

#include <malloc.h>

#include <cstdio>
#include <cstdlib>
#include <exception>
#include <filesystem>
#include <string>
#include <string_view>

namespace {

struct Options {
    bool Headless = false;
    std::string Scene;
    double Seconds = 0;
    int FramesPerSecond = 60;
    int Width = 1280, Height = 720;
    std::filesystem::path Out = "out";
};

Options Read(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string_view name = arguments[i];
        if (name == "--headless") { options.Headless = true; continue; }
        if (i + 1 == count) throw std::runtime_error("unknown option, or one without its value: " + std::string(name));
        const char* value = arguments[++i];
        if (name == "--scene") options.Scene = value;
        else if (name == "--seconds") options.Seconds = std::atof(value);
        else if (name == "--fps") options.FramesPerSecond = std::atoi(value);
        else if (name == "--out") options.Out = value;
        else if (name == "--size") std::sscanf(value, "%dx%d", &options.Width, &options.Height);
        else throw std::runtime_error("unknown option " + std::string(name));
    }
    return options;
}

void Run(const Options& options) {
    const std::unique_ptr<engine::Window> window =
        engine::Window::Open({options.Width, options.Height, options.Headless});
    engine::Rendering::Start(window->Width(), window->Height());
    if (!options.Scene.empty() && !engine::Scene::Load(options.Scene))
        throw std::runtime_error("no scene is called " + options.Scene);
    const int frames = int(options.Seconds * options.FramesPerSecond);
    for (int frame = 0; frame < frames; ++frame) {
        engine::FrameLoop::Run(1.0f / float(options.FramesPerSecond));
        window->Swap();
    }
    engine::Rendering::FinishCameras();
    engine::Picture::OfWindow(window->Width(), window->Height()).SavePng(options.Out / "end.png");
    engine::FrameLoop::Quit();
    engine::Rendering::End();
}

}  // namespace

int main(int count, char** arguments) {
    // Otherwise the frame's memory goes back to the system and is taken again in each frame: three times the time.
    mallopt(M_TRIM_THRESHOLD, 1 << 30);
    mallopt(M_TOP_PAD, 64 << 20);
    try {
        Run(Read(count, arguments));
        return EXIT_SUCCESS;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "vantrel: %s\n", error.what());
        return EXIT_FAILURE;
    }
}
