/*
 * Tests how downloaded texts and images are cached: how many images are kept, which files the
 * cache touches, and when data is fetched again. The fixture provides a secure settings store, a
 * clock that tests can move and an image folder of its own. The storages are built on these, so a
 * second storage over the same fixture behaves like a restarted program. The last test adds a
 * local web server and counts its requests to tell cached answers from downloads.
 */
#include "RunUntil.h"
#include "core/LogCapture.h"
#include "shell/external/ExternalData.h"
#include "shell/web/TestServer.h"

#include <gmock/gmock.h>

#include <fstream>

namespace shell {

namespace {

namespace fs = std::filesystem;

struct ExternalDataCache : testing::Test {
    // Files left by an interrupted run would spoil CountFiles, so the folder is removed before a
    // test as well as after it. The fixed date gives the tests room to set the clock back later.
    ExternalDataCache() {
        fs::remove_all(cache.folder);
        clock.SetServerDate(core::UtcTime(std::chrono::hours(500'000)));
    }
    ~ExternalDataCache() override { fs::remove_all(cache.folder); }

    // Two by two pixels with three bytes each make the 12 bytes.
    static Bitmap Square(uint8_t grey) { return {2, 2, std::vector<uint8_t>(12, grey)}; }
    // The iterator throws if the folder doesn't exist, so the folder must be there when this is
    // called.
    size_t CountFiles() const { return static_cast<size_t>(std::distance(fs::directory_iterator(cache.folder), {})); }

    LogCapture log;
    // Members are initialised in the order of their declaration, and later ones are built from
    // earlier ones: clock from time, signer from hashes and salt, secure from signer and settings.
    // Keep this order.
    core::HostClock time;
    core::ServerDateTimeProvider clock{time};
    storage::StoredSettings settings;
    storage::MD5HashAlgorithm hashes;
    storage::StringHashSigner::Settings salt;
    storage::StringHashSigner signer{hashes, salt};
    storage::PlayerSettingsSecure secure{signer, settings};
    ExternalTextureStorage::Settings cache{fs::path(testing::TempDir()) / "TextureStorage"};
};

} // namespace

TEST_F(ExternalDataCache, KeepsOnlyTheLatestImages) {
    ExternalTextureStorage pictures(secure, cache);
    for (int i = 0; i < 16; ++i) {
        pictures.Set(std::to_string(i), Square(static_cast<uint8_t>(i)));
        pictures.Set("0", Square(99)); // updating an image doesn't make it newer
    }
    EXPECT_EQ(CountFiles(), ExternalTextureStorage::LimitItems);
    EXPECT_FALSE(pictures.Get("1"));
    // A new storage over the same settings and folder must find the image, which shows that it
    // outlives the object that stored it.
    EXPECT_EQ(ExternalTextureStorage(secure, cache).Get("15").value().pixels, Square(15).pixels);

    // With the files gone, the image must count as missing although the storage was told of it
    // earlier. The count below also needs the folder to exist again.
    fs::remove_all(cache.folder);
    EXPECT_FALSE(pictures.Get("15"));
    EXPECT_EQ(CountFiles(), 0u);
}

TEST_F(ExternalDataCache, StaysInItsFolderAndLeavesOtherFilesAlone) {
    fs::create_directories(cache.folder);
    std::ofstream(cache.folder / "holiday.png") << "mine";
    ExternalTextureStorage pictures(secure, cache);
    pictures.Set("../out", Square(1));
    EXPECT_TRUE(pictures.Get("../out"));
    // The two files are the holiday picture and the new image, so the name with ".." didn't lead
    // out of the folder.
    EXPECT_EQ(CountFiles(), 2u);
    // Without its settings the new storage no longer knows the image. The count of 1 at the end
    // shows that the orphaned file is deleted while the foreign one stays.
    settings.Clear();
    ExternalTextureStorage restarted(secure, cache);
    EXPECT_FALSE(restarted.Get("../out"));
    EXPECT_TRUE(fs::exists(cache.folder / "holiday.png"));
    EXPECT_EQ(CountFiles(), 1u);
}

TEST_F(ExternalDataCache, DownloadsMissingAndOutdatedData) {
    TestServer server;
    core::Scheduler scheduler;
    WebClient web(scheduler);
    ExternalDataConfig config{.Address = server.Address() + "/{0}", .ABTests = "tests"};
    WebDataLoader loader(web, config);
    ExternalStringStorage strings(secure, clock);
    ExternalTextureStorage pictures(secure, cache);
    ExternalDataProvider data(loader, strings, pictures);
    // Starts a load and advances the scheduler until the callback has run, then returns the size
    // of the loaded data as text, or "nothing". The callback writes to a local variable, so it
    // must not run after the return.
    const auto wait = [&](auto load) {
        std::string answer = "waiting";
        load([&](const auto& loaded) { answer = !loaded ? "nothing" : core::ToText(loaded->size()); });
        RunUntil([&] { scheduler.Advance(0.01f); }, [&] { return answer != "waiting"; });
        return answer;
    };
    const auto getText = [&] {
        return wait(
            [&](auto received) { ExternalConfigProvider(data, config).GetString(EConfigType::ABTests, received); });
    };
    EXPECT_EQ(getText(), "nothing");
    server.Set("/tests", {.body = "text"});
    EXPECT_EQ(getText(), "4");
    time.AdvancePaused(999);
    EXPECT_EQ(getText(), "4");
    // The failed first request and the successful second one make 2, so the third answer came from
    // the cache. One step later, at 1000, the text is outdated and is requested again.
    EXPECT_EQ(server.RequestCount("/tests"), 2);
    time.AdvancePaused(1);
    EXPECT_EQ(getText(), "4");
    EXPECT_EQ(server.RequestCount("/tests"), 3);
    // The stored text now seems to come from the future, which must count as outdated, hence a
    // fourth request.
    clock.SetServerDate(core::UtcTime(std::chrono::hours(400'000))); // the clock has been set back
    EXPECT_EQ(getText(), "4");
    EXPECT_EQ(server.RequestCount("/tests"), 4);

    // The slash in the name "a/b" is escaped in the request, so it doesn't split the path.
    server.Set("/a%2Fb", {.body = Square(7).ToPng()});
    int seen = 0;
    for (int i = 0; i < 2; ++i) {
        // A missing picture adds 100, so a total of exactly 2 means that both loads succeeded. The
        // single request shows that the second came from the cache.
        data.GetTexture("a/b", [&](const std::optional<Bitmap>& picture) { seen += picture ? 1 : 100; });
        RunUntil([&] { scheduler.Advance(0.01f); }, [&] { return seen > i; });
    }
    EXPECT_EQ(seen, 2);
    EXPECT_EQ(server.RequestCount("/a%2Fb"), 1);

    // With no address and an outdated text, the normal way gives nothing, while reading straight
    // from the cache still returns the old text whatever its age.
    config.Address.clear();
    time.AdvancePaused(2000);
    EXPECT_EQ(getText(), "nothing");
    EXPECT_EQ(data.GetStringFromCache("tests"), "text");
}

} // namespace shell
