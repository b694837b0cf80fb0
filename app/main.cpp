// Starts the game: in a window, or headless.
#include "app/Options.h"

#include "content/Scenes.h"
#include "content/advertising/ShortFilm.h"
#include "content/sounds/SoundLibrary.h"
#include "content/tables/News.h"
#include "content/texts/Texts.h"
#include "engine/core/Random.h"
#include "engine/platform/Clock.h"
#include "engine/platform/Desktop.h"
#include "engine/platform/Files.h"
#include "engine/platform/OnlyRun.h"
#include "engine/platform/services/FilePicker.h"
#include "engine/scene/Scene.h"
#include "game/FrameOrder.h"
#include "game/foundation/Controls.h"
#include "game/language/LanguageManager.h"
#include "game/online/Backend.h"
#include "game/session/StartUp.h"

#include <malloc.h>
#include <stdlib.h>

#include <clocale>
#include <cstdio>
#include <optional>
#include <random>
#include <stdexcept>

namespace {

/// Headless runs always start alike, on the same day at noon, and leave the player's progress alone.
class FreshStart {
public:
    FreshStart() {
        if (getenv("VANTREL_USER")) return;  // gifts and saved games there go by real days
        if (!mkdtemp(_folder)) throw std::runtime_error("cannot make a folder in /tmp for this run");
        engine::Files::SetUser(_folder);
        _isMade = true;
        engine::Clock::Set(engine::Moment::Of({2030, 5, 6, 12}, engine::Zone::Local));
    }
    ~FreshStart() {
        std::error_code ignored;
        if (_isMade) std::filesystem::remove_all(_folder, ignored);
    }

private:
    char _folder[32] = "/tmp/vantrel-XXXXXX";
    bool _isMade = false;
};

void Run(engine::Driver::Settings settings) {
    game::SetFrameOrder();
    engine::Input::Bind(game::Controls::Table());
    game::PrepareStartUp();
    game::Backend::OpenInside();
    content::HasTools = !settings.Scene.empty() || settings.Script;
    content::RegisterScenes();
    content::ShowOwnFilms();
    content::PrintNews();
    content::SoundLibrary::Register();
    if (settings.Scene.empty()) engine::Scene::Load(0);
    const bool isHeadless = settings.Headless;
    if (!isHeadless) engine::FilePicker::Use(engine::FilePicker::MakeForDesktop());
    engine::Driver driver(std::move(settings));
    // Headless runs make what they play. Never before there is a driver: its end waits for what is still being made.
    if (!isHeadless) content::SoundLibrary::MakeMissing();
    driver.Run();
}

/// Perhaps its window lies behind others, and the player has tried again.
void TellThatItRuns() {
    const std::string& words = content::Say("message/running")->ToShow(game::LanguageManager::LoadLanguage());
    std::printf("%s\n", words.c_str());
    engine::Desktop::Notify("Vantrel", words);
}

int RunInWindow(const engine::Driver::Settings& settings) {
    std::optional<engine::OnlyRun> only;
    if (settings.Scene.empty()) only.emplace(engine::Files::User());  // else somebody looks at a scene beside the game
    if (only && !only->HasIt()) {
        TellThatItRuns();
        return EXIT_FAILURE;
    }
    engine::Random::Seed(std::random_device()());  // else each evening would begin like the one before
    Run(settings);
    return EXIT_SUCCESS;
}

void NameWhatWasWritten(const std::filesystem::path& folder) {
    std::printf("Written:\n");
    for (const auto& file : std::filesystem::directory_iterator(folder)) std::printf("  %s\n", file.path().c_str());
}

int RunHeadless(const engine::Driver::Settings& settings) {
    const FreshStart start;
    Run(settings);
    NameWhatWasWritten(settings.Out);
    const int errors = engine::Driver::Errors();
    if (errors > 0) std::fprintf(stderr, "%d errors were logged\n", errors);
    return errors == 0 ? EXIT_SUCCESS : EXIT_FAILURE;
}

}  // namespace

int main(int count, char** arguments) {
    // Otherwise glibc may give the frame's memory back to the system and take it again in every frame, which triples
    // the time of a large picture.
    mallopt(M_TRIM_THRESHOLD, 1 << 30);
    mallopt(M_TOP_PAD, 64 << 20);
    // Numbers are written and read as 0.5 everywhere, whatever a library may have set.
    std::setlocale(LC_ALL, "C.UTF-8");
    try {
        app::Options options = app::Options::Read(count, arguments);
        if (options.Help) {
            std::fputs(app::Options::Usage, stdout);
            return EXIT_SUCCESS;
        }
        if (options.ListScenes) {
            content::RegisterScenes();
            for (int i = 0; i < engine::Scene::Count(); ++i) std::puts(engine::Scene::Name(i).c_str());
            return EXIT_SUCCESS;
        }
        if (!options.Run.Headless && !engine::Window::HasDisplay()) {
            options.GoHeadless();
            std::printf("There is no display here: running headless for %g seconds.\n", options.Run.Seconds);
        }
        return options.Run.Headless ? RunHeadless(options.Run) : RunInWindow(options.Run);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "vantrel: %s\n", error.what());
        return EXIT_FAILURE;
    }
}
