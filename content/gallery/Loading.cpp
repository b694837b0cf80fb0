// What a loading screen does: it brings the textures by name, tells when their file is gone, and draws the materials of
// the city in advance. Then the city begins. Each step tells its longest frame.
#include "content/gallery/Gallery.h"
#include "content/interface/Pieces.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/render/Camera.h"
#include "game/foundation/loading/MaterialWarmup.h"
#include "game/foundation/loading/SceneMaterialSet.h"
#include "game/foundation/loading/Stopwatch.h"
#include "game/foundation/loading/TextureBundle.h"

namespace content {

using namespace engine;
using game::MaterialWarmup, game::TextureBundle, game::TextureBundleBindings;

namespace {

// Plays the steps in one routine while OnFrame measures beside it. Begin points the bar and the
// texts at a new row, so Show writes to the current step and the finished rows keep their last
// numbers.
class Steps : public Component {
public:
    // Build must set it before Play reaches its first Begin, which hangs the rows into it.
    Panel List{nullptr};

private:
    void OnStarted() override { StartRoutine(Play()); }
    void OnFrame() override {
        // The time since the last call is the length of a frame; the greatest one stands until the
        // next Begin.
        _longestFrame = std::max(_longestFrame, _frame.Milliseconds());
        _frame.Restart();
    }

    Routine Play() {
        constexpr double Pause = 1;  // for the reader
        // A load that is already under way would mix its frames and names into the first step.
        co_await Until([] { return !TextureBundle::IsBusy(); });
        co_await LoadTextures("Textures");
        co_await RealSeconds(Pause);

        const auto bindings = Resources::Load<TextureBundleBindings>(TextureBundleBindings::ResourcePath);
        // Written into the loaded bindings themselves, so the name holds for later loads until it
        // is changed again below.
        bindings->BundleFileName = "deleted.bundle";
        co_await LoadTextures("Their file is gone");
        co_await RealSeconds(Pause);
        bindings->BundleFileName = {};
        co_await LoadTextures("And back");
        co_await RealSeconds(Pause);

        Begin("The city");
        const auto index = Resources::Load<game::MaterialWarmupIndex>(game::MaterialWarmupIndex::ResourcePath);
        // Has to come after Begin, which clears the note.
        _note = Concat(index->CountFor("City"), " materials");
        co_await MaterialWarmup::LoadSceneWithWarmup("City", [this](float share) { Show(share); });
    }

    Routine LoadTextures(std::string title) {
        Begin(title);
        co_await TextureBundle::ReloadAsync([this](float share) { Show(share); },
                                            [this](const std::string& name) {
            // Names gather in the note as they are reported, each at most once; the next Show
            // brings them to the screen.
            if (_note.find(name) == _note.npos) _note += name + "  ";
        },
                                            TextureBundle::DefaultBudgetMs, 1);
        _note = TextureBundle::StatusLine() + "  " + _note;
        // The status line joined the note after the last report of progress, so it needs a Show of
        // its own.
        Show(TextureBundle::Progress());
    }

    void Begin(std::string title) {
        const Panel row = List.Group(title, {TL, 0, 0, 1400, 150});
        row.Text("Title", {TL, 0, 0, 500, 60}, title, type::Label);
        _time = row.Text("Time", {TR, 0, 0, 800, 60}, "", type::Label, {.Align = TextAlign::Right});
        _bar = row.Bar("Bar", {TL, 0, 64, 1400, 16}, Gold);
        _names = row.Text("Names", {TL, 0, 88, 1400, 50}, "", type::Small);
        _note = {};
        // The stopwatch itself runs on, so the frame in which a step begins counts towards that
        // step.
        _longestFrame = 0;
    }
    void Show(float share) {
        // A share runs from 0 to 1: 0.25 fills a quarter of the bar and reads as 25 %.
        _bar->FillAmount = share;
        _names->Set(_note);
        _time->Set(Concat(ToText(share * 100, 0), " %, longest frame ", ToText(_longestFrame, 0), " ms"));
    }

    Ref<content::Bar> _bar;
    Ref<Text> _names, _time;
    std::string _note;
    game::Stopwatch _frame;
    float _longestFrame = 0;
};

Routine Build() {
    const Ref<Camera> camera = NewObject("camera")->Add<Camera>();
    camera->IsMain = true;
    camera->Clear = Camera::Ground::Color;
    const Panel screen = Panel::Screen("Screen", 0);
    screen.Plate("Back", {}, {.Color = Slate, .Lean = 0});
    // The right side of an assignment is worked out first, so the column exists before the
    // component is added.
    NewObject("steps")->Add<Steps>()->List = screen.Column("Steps", {TL, 100, 100, 1400, 900}, {.Spacing = 40});
    // With nothing to wait for, this is what makes the function a coroutine and lets it return a
    // Routine.
    co_return;
}

const GalleryScene Added{"Loading", Build};

}  // namespace
}  // namespace content
