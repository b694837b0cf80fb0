/*
 * Packs a small texture archive, loads it through its bindings and checks which materials and
 * global shader values receive which picture, then does the same for damaged files and a load that
 * is stopped. The second half warms the materials of a scene before the scene is loaded. The work
 * is done by routines on a host object, so frames have to be run until they end. The loader's
 * state and the registered resource are static and outlast a test, hence the unloading and
 * resetting in TearDown.
 */
#include "engine/FrameLoop.h"
#include "engine/core/Routine.h"
#include "engine/jobs/Jobs.h"
#include "engine/platform/Files.h"
#include "game/foundation/loading/MaterialWarmup.h"
#include "game/foundation/loading/SceneMaterialSet.h"
#include "game/foundation/loading/TextureBundle.h"
#include "game/foundation/loading/TextureBundleFile.h"
#include "tests/Png.h"
#include "tests/engine/render/Studio.h"

using namespace game;

namespace {

class Bundle : public testing::Test {
protected:
    void SetUp() override {
        std::filesystem::create_directories(Files::User());
        // The material is shared by the tests of this fixture, so each one starts by putting the
        // first picture back.
        Wall->Set("Picture", Before);
        File = Files::User() / "test.bundle";
        const TextureArchive::Entry entries[] = {{"walls/1", Png(1)}, {"broken", "no picture"}, {"walls/2", Png(2)}};
        Bytes = TextureBundleFile::Pack(entries);
        Files::Write(File, Bytes);

        Bindings = std::make_shared<TextureBundleBindings>();
        Bindings->BundleFileName = File;
        Bindings->Addresses = {"walls/1", "broken", "missing", "walls/2"};
        // Shorter than the addresses and with a gap on purpose: an index without a name of its own
        // falls back to its address, as the list of names in the first test shows.
        Bindings->TextureNames = {"Brick", "", "Plaster"};
        // The numbers are indexes into Addresses. "Picture" gets 3, "walls/2", which is 2 wide; −1
        // gives nothing, and a property the material does not have is not added. The second entry
        // has neither a material nor the global flag. The third is global: "TestPicture" gets
        // "walls/1", 1 wide, and "Other" has no index left.
        Bindings->Bindings = {{Wall, false, {"Picture", "Reflection", "NoSuchThing"}, {3, -1, 0}},
                              {nullptr, false, {"Picture"}, {0}},
                              {nullptr, true, {"TestPicture", "Other"}, {0}}};
        Resources::Register(TextureBundleBindings::ResourcePath, [this] { return Bindings; });
        Host = NewObject("host");
    }
    void TearDown() override {
        // Unloading is itself a routine on the host, so the host has to live until it is done.
        Wait(TextureBundle::UnloadAsync());
        DestroyNow(Host);
        Resources::Register(TextureBundleBindings::ResourcePath, [] { return nullptr; });
    }
    void Wait(Routine routine) {
        const RoutineHandle running = Host->StartRoutine(std::move(routine));
        for (int frame = 0; running && frame < 1000; ++frame) {
            // Background work is finished before each frame, so the routine can go on in that
            // frame whatever the speed of the machine. The limit of 1000 turns a load that hangs
            // into a failed test.
            FinishBackground();
            FrameLoop::Run(0.01);
        }
        EXPECT_FALSE(running);
    }
    static std::shared_ptr<const Texture> Shown() { return Wall->GetTexture("Picture"); }

    static inline const std::shared_ptr<Material> Wall = Material::Create("Surface");
    static inline const std::shared_ptr<const Texture> Before = Texture::White();
    std::filesystem::path File;
    std::string Bytes;
    std::shared_ptr<TextureBundleBindings> Bindings;
    Ref<SceneObject> Host;
};

}  // namespace

TEST_F(Bundle, GivesMaterialsTheirTextures) {
    TextureBundle::Startup();
    std::vector<std::string> names;
    float last = 0;
    Wait(TextureBundle::EnsureLoadedAsync([&](float share) { last = share; }));
    EXPECT_TRUE(TextureBundle::IsReady()) << TextureBundle::StatusLine();
    EXPECT_EQ(last, 1);
    EXPECT_EQ(TextureBundle::LoadedCount(), 4);  // the missing ones count
    EXPECT_EQ(Shown()->Width(), 2);
    EXPECT_FALSE(Wall->Has("NoSuchThing"));
    EXPECT_EQ(Shader::Globals().GetTexture("TestPicture")->Width(), 1);

    const std::weak_ptr<const Texture> wall = Shown();
    Wait(TextureBundle::UnloadAsync());
    EXPECT_EQ(TextureBundle::State(), TextureBundleState::Idle);
    // Expiry proves that neither the material nor the loader still holds the texture after
    // unloading.
    EXPECT_TRUE(wall.expired());
    Wait(TextureBundle::LoadAsync(
        {},
        [&](const std::string& name) {
        // A name may be told several times in a row while its texture is being worked on, so
        // repeats are dropped and only the order counts.
        if (names.empty() || names.back() != name) names.push_back(name);
        },
        0, 0));
    EXPECT_EQ(names, (std::vector<std::string>{"Brick", "broken", "Plaster", "walls/2"}));
    // An index past both lists still gets a readable name.
    EXPECT_EQ(Bindings->NameAt(9), "texture 9");
}

TEST_F(Bundle, TellsWhyItFailed) {
    TextureBundle::Startup();
    Wait(TextureBundle::EnsureLoadedAsync());
    std::string longer = Bytes + "!", noTable = Bytes;
    // Index 96 already lies in the table behind the header, so the header stays whole and only the
    // table is damaged. The 95 bytes below end before the header does.
    noTable[96] = '?';
    for (const auto& [bytes, reason] :
         {std::pair(Bytes.substr(0, 95), "shorter than its header"), std::pair(longer, "come"),
          std::pair(std::string(200, '?'), "no texture bundle"), std::pair(noTable, "table")}) {
        Files::Write(File, bytes);
        Wait(TextureBundle::ReloadAsync());
        EXPECT_EQ(TextureBundle::State(), TextureBundleState::Failed);
        EXPECT_NE(TextureBundle::LastError.find(reason), std::string::npos) << TextureBundle::LastError;
    }
    std::filesystem::remove(File);
    Wait(TextureBundle::LoadAsync());
    EXPECT_NE(TextureBundle::StatusLine().find("there is no file"), std::string::npos);

    // Who stops a load leaves nothing half done behind.
    Files::Write(File, Bytes);
    // StartRoutine runs up to the first wait, so the loader is busy without a frame having passed.
    // Stopping must lead out of that state, or the next load could never begin.
    const RoutineHandle stopped = Host->StartRoutine(TextureBundle::LoadAsync());
    EXPECT_TRUE(TextureBundle::IsBusy());
    stopped.Stop();
    EXPECT_EQ(TextureBundle::State(), TextureBundleState::Failed);
    EXPECT_FALSE(TextureBundle::IsBusy());
    Wait(TextureBundle::LoadAsync());
    EXPECT_TRUE(TextureBundle::IsReady());
}

TEST(TextureBundle, HasNothingToDoWithoutBindings) {
    Resources::Register(TextureBundleBindings::ResourcePath, [] { return nullptr; });
    TextureBundle::Startup();
    for (int i = 0; i < 3; ++i) FrameLoop::Run(0.01);
    EXPECT_TRUE(TextureBundle::IsDisabled());
}

static Routine Plaza() { co_return; }

using Warmup = Studio;

TEST_F(Warmup, DrawsWhatTheSceneDraws) {
    const auto set = std::make_shared<SceneMaterialSet>();
    set->SceneName = "plaza";
    set->Materials = {Material::Create("Surface"), nullptr, Material::Create("Glass")};
    set->WarmPassMasks = {1, 1};
    // Two masks for three materials cannot be matched up, so they are ignored and everything is
    // warmed.
    EXPECT_TRUE(set->WarmsPass(2, 0));  // masks of another length count for nothing
    set->WarmPassMasks = {1, 1, 0};
    // Bit n of a mask stands for pass n: 1 warms only pass 0, and 0 warms neither. Pass 31 lies
    // beyond the bits and is warmed even with a mask of 0.
    EXPECT_TRUE(set->WarmsPass(0, 0) && !set->WarmsPass(0, 1) && !set->WarmsPass(2, 0) && set->WarmsPass(2, 31));

    const Ref<SceneObject> host = NewObject("host");
    std::vector<float> shares;
    const auto note = [&shares](float share) { shares.push_back(share); };
    const RoutineHandle running = host->StartRoutine(MaterialWarmup::WarmSet(set, note, 0));
    for (int frame = 0; running && frame < 10; ++frame) FrameLoop::Run(0.01);
    EXPECT_EQ(shares.back(), 1);
    EXPECT_TRUE(MaterialWarmup::IsWarm("plaza") && !MaterialWarmup::IsWarm(""));
    MaterialWarmup::Release("plaza");
    EXPECT_FALSE(MaterialWarmup::IsWarm("plaza"));

    Scene::Register("plaza", Plaza);  // without a list it loads all the same
    const Ref<SceneObject> kept = NewObject("kept");
    // The routine runs on this object. If it went with the old scene, the loading would stop
    // halfway.
    kept->KeepAcrossScenes();
    const RoutineHandle loading = kept->StartRoutine(MaterialWarmup::LoadSceneWithWarmup("plaza", note));
    for (int frame = 0; loading && frame < 20; ++frame) FrameLoop::Run(0.01);
    EXPECT_EQ(Scene::Name(), "plaza");
    EXPECT_EQ(shares.back(), 1);
    DestroyNow(kept);
}
