/*
 * Packs twenty small pictures and one broken entry, puts the pack 96 bytes deep into a temporary
 * file and loads it back by name. FinishBackground divides the first half: checks before it cover
 * what a request tells at once, checks after it what the loading brought. Then the lifetime of a
 * texture is followed, and last the same file is overwritten with packs cut short, which must not
 * open.
 */
#include "engine/FrameLoop.h"
#include "engine/jobs/Jobs.h"
#include "engine/platform/Files.h"
#include "engine/render/TextureArchive.h"
#include "tests/Png.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(TextureArchive, GivesWhatWasPackedFromWithinAnotherFile) {
    std::vector<TextureArchive::Entry> entries{{"broken", "no picture"}};
    for (int i = 1; i <= 20; ++i) entries.push_back({"walls/" + std::to_string(i), Png(i)});
    const std::string packed = TextureArchive::Pack(entries);
    const auto file = std::filesystem::temp_directory_path() / ("vantrel-" + std::to_string(getpid()) + ".textures");
    ASSERT_TRUE(Files::Write(file, std::string(96, '#') + packed));

    auto archive = TextureArchive::Open(file, 96);
    ASSERT_TRUE(archive);
    EXPECT_EQ(archive->Count(), 21u);
    std::vector<TextureArchive::Request> requests;
    for (int i = 1; i <= 20; ++i) requests.push_back(archive->Load("walls/" + std::to_string(i)));
    // A name that was never packed is done at once and without a texture; a packed but unreadable
    // entry has to be tried first.
    const auto broken = archive->Load("broken"), missing = archive->Load("floors/1"), again = archive->Load("walls/7");
    EXPECT_FALSE(requests[0].IsDone());  // never before the next frame
    EXPECT_TRUE(missing.IsDone());
    FinishBackground();
    for (int i = 1; i <= 20; ++i) EXPECT_EQ(requests[size_t(i) - 1].Texture()->Width(), i);
    EXPECT_EQ(again.Texture(), requests[6].Texture());
    EXPECT_TRUE(broken.IsDone() && !broken.Texture() && !missing.Texture());

    // No other request holds walls/1, since `again` holds walls/7. So after the clearing only the
    // archive keeps this texture alive.
    const std::weak_ptr<Texture> shown = requests[0].Texture();
    requests.clear();
    EXPECT_FALSE(shown.expired());
    archive = nullptr;
    EXPECT_TRUE(shown.expired());

    for (const size_t length : {size_t(0), size_t(3), size_t(50), packed.size() - 1}) {
        ASSERT_TRUE(Files::Write(file, packed.substr(0, length)));
        EXPECT_FALSE(TextureArchive::Open(file)) << length;
    }
    std::filesystem::remove(file);
    EXPECT_FALSE(TextureArchive::Open(file));
}
