/*
 * Writes a film of one second with sound, then checks that Video reads it back, rejects or
 * tolerates damaged data, and plays in ShowVideoView. MakeFilm supplies the file to all three
 * tests. They share one path in the temporary directory, so the tests have to run one after
 * another.
 */
#include "app/clip/VideoWriter.h"
#include "core/Errors.h"
#include "platform/host/Host.h"
#include "platform/ui/widgets/VideoView.h"

#include <gtest/gtest.h>

#include <fstream>

namespace app {

using namespace platform;

namespace {

constexpr int Side = 32;
constexpr int Count = 10;

/// Writes a video of one second that changes from red to green.
std::filesystem::path MakeFilm() {
    const std::filesystem::path file = std::filesystem::path(testing::TempDir()) / "film.ogv";
    // 8000 samples at 8000 per second last one second, the same as ten pictures at ten per second.
    VideoWriter film(file, Side, Side, Count, {"tone", 8000, 1, std::vector<int16_t>(8000, 8000)});
    for (int i = 0; i < Count; ++i) {
        Bitmap picture{Side, Side, {}};
        for (int pixel = 0; pixel < Side * Side; ++pixel) {
            const bool isRed = i < Count / 2;
            picture.pixels.insert(picture.pixels.end(), {uint8_t(isRed ? 220 : 20), uint8_t(isRed ? 20 : 220), 20});
        }
        film.Add(picture, i == Count - 1);
    }
    return file;
}

} // namespace

TEST(Film, IsReadBackAsWritten) {
    Video video(MakeFilm());
    EXPECT_FLOAT_EQ(video.Seconds(), 1);
    ASSERT_TRUE(video.Sound());
    EXPECT_NEAR(video.Sound()->Seconds(), 1, 0.1f);
    const Texture& shown = *video.Picture();
    EXPECT_EQ(shown.width * shown.height, Side * Side);
    const auto isRed = [&](float seconds) {
        video.Show(seconds);
        // The shown texture has four bytes per pixel although the film was written with three. For
        // a side of 32 this is pixel 528, in row 16 and column 16, so it starts at byte 2112.
        const uint8_t* middle = &shown.pixels[4 * (Side * Side / 2 + Side / 2)];
        // The written channels differ by 200, and the limit of 150 leaves room for losses from
        // compression.
        EXPECT_GT(std::abs(middle[0] - middle[1]), 150);
        return middle[0] > middle[1];
    };
    EXPECT_TRUE(isRed(0.1f));
    EXPECT_FALSE(isRed(0.9f));
    EXPECT_TRUE(isRed(0.2f)) << "the video can go backwards";
    // A time past the end keeps the last picture, which is green.
    EXPECT_FALSE(isRed(5));
}

TEST(Film, ThrowsIfItCannotBeRead) {
    const std::filesystem::path file = MakeFilm();
    const auto write = [&](const std::string& text) { std::ofstream(file, std::ios::binary) << text; };
    std::ifstream stream(file, std::ios::binary);
    const std::string whole{std::istreambuf_iterator<char>(stream), {}};
    const std::string noise(1000, 'x');
    for (const std::string& text : {whole.substr(0, whole.size() / 20), std::string(), std::string("a text"), noise}) {
        write(text);
        EXPECT_THROW(Video{file}, core::Error) << text.size();
    }
    write(noise + whole);
    EXPECT_FLOAT_EQ(Video(file).Seconds(), 1) << "skips the damaged beginning";
    // About fifty places are spread over the film. At place 0 the cut text is empty.
    for (size_t place = 0; place < whole.size(); place += whole.size() / 50) {
        std::string damaged = whole;
        // Flips four bits, so the byte is certain to change whatever its value.
        damaged[place] ^= 0x55;
        for (const std::string& text : {damaged, whole.substr(0, place)}) {
            write(text);
            // Both a normal return and core::Error pass, but an exception of another type fails
            // the test.
            try {
                Video(file).Show(9);
            } catch (const core::Error&) { // the game continues without the video
            }
        }
    }
}

TEST(Film, CanOnlyBeClosedAfterItEnds) {
    Host host;
    host.Interface().SetScreen({1280, 720});
    Rectangle& screen = AddCanvas(host.Tree(), host.Interface());
    ShowVideoView& view = screen.Object().Add<ShowVideoView>(screen, host.AudioMixer());
    int shown = 0;
    std::vector<bool> closed;
    core::Lifetime subscriptions;
    view.OnShowed.Subscribe(subscriptions, [&] { ++shown; });
    view.OnClose.Subscribe(subscriptions, [&](bool download) { closed.push_back(download); });
    const auto tap = [&](float x, float y) {
        for (const auto kind : {PointerChange::Kind::Down, PointerChange::Kind::Up}) {
            host.Input().SetPointer(kind, {0, {x, y}});
            host.Advance(0.01);
            host.Input().BeginFrame();
        }
    };
    view.Play(std::make_shared<Video>(MakeFilm()));
    host.Advance(0.1);
    tap(50, 50);
    tap(640, 600);
    EXPECT_TRUE(closed.empty()) << "taps have no effect before the end";
    // Adds 1.5 seconds to the 0.14 that have already passed, so the film of one second has ended.
    for (int i = 0; i < 15; ++i) {
        host.Advance(0.1);
    }
    EXPECT_EQ(shown, 1);
    tap(50, 50);
    tap(1200, 100);
    EXPECT_EQ(closed, (std::vector{false, true}));
}

} // namespace app
