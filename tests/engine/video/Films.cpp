// Films that the game writes and shows.
#include "engine/FrameLoop.h"
#include "engine/core/Time.h"
#include "engine/video/VideoPlayer.h"
#include "engine/video/VideoReader.h"
#include "engine/video/VideoWriter.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <thread>

using namespace engine;

namespace {

constexpr Int2 Size{64, 32};
constexpr int Pictures = 10, Rate = 10;
// The values run from 20 to 200, so each fits in a byte. Neighbours lie 20 apart and the test
// allows 8, so no picture passes for the one before or after it.
int BrightnessOf(int picture) { return 20 + picture * 20; }

/// One second that grows brighter above; below it stays dark.
class Films : public testing::Test {
protected:
    Films() {
        VideoWriter writer(File, Size, Rate);
        for (int i = 0; i < Pictures; ++i) {
            Picture picture{Size.x, Size.y, std::vector<uint8_t>(size_t(Size.x * Size.y * 4), 0)};
            // Half of the bytes are rows 0 to 15; all four channels of a pixel get the same value
            // there.
            std::fill_n(picture.Pixels.begin(), picture.Pixels.size() / 2, uint8_t(BrightnessOf(i)));
            writer.Add(picture);
        }
        EXPECT_TRUE(writer.Finish());
    }
    ~Films() override { std::filesystem::remove(File); }

    const std::filesystem::path File =
        std::filesystem::temp_directory_path() / ("film" + std::to_string(getpid()) + ".mp4");
};

int RedAt(const detail::VideoReader& reader, int row) {
    return int(reader.Pixels[size_t(row * Size.x + Size.x / 2) * 4]);
}

TEST_F(Films, GiveBackWhatWasWrittenAgainAndAgain) {
    detail::VideoReader reader({File}, Size, true);
    for (int i = 0; i < Pictures * 3; ++i) {
        SCOPED_TRACE(i);
        reader.Read();
        ASSERT_FALSE(reader.Pixels.empty());
        // The reader's rows run the other way up than the writer's: what was filled first comes
        // back at the end of its buffer, so row 28 is bright and row 4 dark.
        EXPECT_NEAR(RedAt(reader, Size.y - 4), BrightnessOf(i % Pictures), 8);
        EXPECT_NEAR(RedAt(reader, 4), 0, 8);
        // The time runs on through the repeats instead of starting over: after 30 pictures it is
        // 3.0 seconds.
        EXPECT_NEAR(reader.Until, (i + 1) / double(Rate), 0.001);
    }
    detail::VideoReader once({File, File}, Size, false);
    for (int i = 0; i < Pictures * 2; ++i) once.Read();
    EXPECT_FALSE(once.Pixels.empty());
    EXPECT_NEAR(once.Until, Pictures * 2 / double(Rate), 0.001) << "one film after the other";
    once.Read();
    EXPECT_TRUE(once.Pixels.empty());
}

TEST_F(Films, PlayWhileTheGameIsPaused) {
    const Ref<VideoPlayer> player = NewObject("film")->Add<VideoPlayer>();
    const auto texture = Texture::Create(Texture::Settings{.Width = Size.x, .Height = Size.y});
    player->Play(std::make_shared<VideoClip>(std::vector{File}), texture, false);
    // With the game's time standing still, the film must move on by the plain step of each frame.
    // The scale outlives the test, so it goes back to 1 below.
    Time::Scale = 0;
    for (int i = 0; i < 60000 && !player->HasPicture(); ++i) {
        FrameLoop::Run(0.02);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ASSERT_TRUE(player->HasPicture());
    // The film lasts one second: 45 steps of 0.02 make 0.9, and the ten after them 1.1.
    for (int i = 0; i < 45; ++i) FrameLoop::Run(0.02);
    EXPECT_TRUE(player->IsPlaying());
    for (int i = 0; i < 10; ++i) FrameLoop::Run(0.02);
    EXPECT_FALSE(player->IsPlaying()) << "it is over";
    Time::Scale = 1;
    DestroyNow(player->Object());
}

}  // namespace
