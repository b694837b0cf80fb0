// Templates and sounds as game code asks for them: by category and id, any variant. One id after the other, each many
// times, until all variants have been seen; at the end some that there are not, which is only reported.
#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/interface/Panel.h"
#include "content/sky/Sky.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/render/Camera.h"
#include "game/foundation/assets/AudioSelectorPlayer.h"
#include "game/foundation/assets/SelectorSpawner.h"

namespace content {

using namespace engine;

namespace {

// Only categories are listed here; the ids are read from the registry at run time, so new
// templates show up by themselves.
constexpr const char* TemplateCategories[] = {"effects", "nullite"};
constexpr std::pair<const char*, const char*> Sounds[] = {
    {"hero", "punch"}, {"destruction", "wall"}, {"hero", "no such sound"}};

class Display : public Component {
public:
    Ref<Text> Caption;

private:
    static constexpr Vec3 Middle{75, 0.03f, -92};
    // Each id is spawned Places times Rounds, thus six times, to give its variants a chance to be
    // seen.
    static constexpr int Places = 3, Rounds = 2;

    void OnStarted() override { StartRoutine(Play()); }

    // Awaits each showing before it begins the next, so that only one caption is valid at a time.
    // A category that the registry doesn't know is passed over.
    Routine Play() {
        while (true) {
            for (const char* category : TemplateCategories)
                if (const auto holder = game::AssetRegistry::GetCategory<game::PrefabHolder>(category))
                    for (size_t i = 0; i < holder->containers.size(); ++i)
                        for (int round = 0; round < Rounds; ++round)
                            co_await ShowTemplate(category, holder->containers[i].ID);
            // Four times at one second each: the three pairs take twelve seconds.
            for (const auto& [category, id] : Sounds)
                for (int round = 0; round < 4; ++round) co_await PlaySound(category, id);
            game::SelectorSpawner::SpawnSelector("effects", "no such effect", Pose{});
        }
    }

    // The strings are taken by value: the routine lives on across its waits and needs copies of
    // its own in its frame.
    Routine ShowTemplate(std::string category, std::string id) {
        Caption->Set(Concat(category, " / ", id));
        for (int place = 0; place < Places; ++place) {
            // The integer division gives 1, so the three places lie at -11, 0 and 11 m from the
            // middle.
            const Vec3 aside = Right * (float(place - Places / 2) * 11);
            game::SelectorSpawner::SpawnSelector(category, id, {Middle + aside, NoRotation}, nullptr, -1, 5.5f);
            co_await Seconds(0.3);
        }
        // Waits as long as the 5.5 passed to the last spawn before the next round begins. With the
        // three short waits a round takes 6.4 s.
        co_await Seconds(5.5);
    }

    Routine PlaySound(std::string category, std::string id) {
        const game::AudioSelector any(category, id);
        // The first sound creates the source and all later ones share it.
        const Ref<AudioSource> source = Object()->GetOrAdd<AudioSource>();
        game::AudioSelectorPlayer::PlaySelector(source, any);
        // A null asset is named "none" in the caption instead of being read.
        Caption->Set(Concat(category, " / ", id, ": ", any.Asset() ? any.Asset()->Name : "none"));
        co_await Seconds(1);
    }
};

Routine Build() {
    AddSky(12);
    // The display is added after this wait, so nothing is spawned before the city stands.
    co_await AddCity();
    const Ref<Camera> camera = NewObject("camera")->Add<Camera>();
    camera->IsMain = true;
    // Stands 21 m before the middle of the display. At a pitch of 18 degrees the view drops by 6.8
    // m on the way and meets the middle about 1.2 m above the ground.
    camera->Object()->SetPose({{75, 8, -113}, FromEuler(18, 0, 0)});
    const Panel label = Panel::Screen("Screen", 0).Row("Label", {B, 0, 60, Fit, 90}, {.Padding = {40, 40}});
    label.Add<Plate>()->Color = Glass;
    // The caption begins empty and must be handed over here, since every showing writes to it.
    NewObject("display")->Add<Display>()->Caption = label.Text("Caption", {C, 0, 0, Fit, 60}, "", type::Heading);
    co_return;
}

const GalleryScene Added{"Templates", Build};

}  // namespace
}  // namespace content
