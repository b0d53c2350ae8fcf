/*
 * Drives the frame rate and lag reports with a clock that the tests advance by hand. Update gets 0
 * each time, so durations have to come from that clock.
 */
#include "reports/device/FpsQualityProvider.h"
#include "reports/device/LagsReporter.h"

#include "match/host/StandaloneMatch.h"
#include "reports/AnalyticsController.h"
#include "reports/ReportCapture.h"

#include <gmock/gmock.h>

namespace reports {

using testing::ElementsAre;
using testing::StartsWith;

TEST(FpsQuality, GroupsFramesByFrameRate) {
    platform::Host host;
    FpsQualityProvider quality(host, nullptr);
    const auto show = [&](double framesPerSecond, int frames) {
        for (int frame = 0; frame < frames; ++frame) {
            host.Clock().Advance(1 / framesPerSecond);
            quality.Update(0);
        }
    };
    show(60, 10);
    EXPECT_EQ(quality.AverageFps(), 0) << "no match was running";
    EXPECT_EQ(quality.Quality(), reports::FpsQuality());

    quality.BeginSession();
    show(60, 30);
    show(20, 60);
    show(10, 10);
    host.SetHidden(true);
    show(10, 100);
    host.SetHidden(false);
    quality.EndSession();
    show(5, 100);
    // This is the mean of the rates of single frames: (30 * 60 + 60 * 20 + 10 * 10) / 100 = 31.
    // Dividing the 100 frames by their 4.5 seconds would give about 22. Frames shown while hidden
    // or outside the session don't count.
    EXPECT_NEAR(quality.AverageFps(), 31, 0.01f);
    EXPECT_EQ(quality.Quality().ToJson().text, R"({"low":10,"medium":60,"high":30})");

    quality.BeginSession();
    for (const double rate : {60, 20, 10}) {
        show(rate, 1);
    }
    // Each group has a third of the frames; the point lost by rounding 33.3 down goes to the
    // middle one.
    EXPECT_EQ(quality.Quality(), (reports::FpsQuality{33, 34, 33})) << "the total is always 100";
}

TEST(Lags, AreReportedUnlessTheGameWasPaused) {
    core::HostClock clock;
    ReportCapture heard;
    reports::AnalyticsController analytics(heard, nullptr, clock);
    const match::StandaloneMatch switcher;
    LagsReporter lags(analytics, switcher, clock);
    const auto frame = [&](double seconds) {
        clock.Advance(seconds);
        lags.Update(0);
        return heard.Take();
    };
    frame(100); // time before the first frame doesn't count
    EXPECT_THAT(frame(1.99), ElementsAre());
    // The fraction is cut off, so 3.5 seconds are reported as 3.
    EXPECT_THAT(frame(3.5), ElementsAre(StartsWith("zero_fps deltaTime=3 scene=DeathmatchDay game_mode=Deathmatch ")));
    lags.OnApplicationPause(true, 0);
    // A pause excuses the next three frames. The fourth is reported again, though nothing has
    // announced the end of the pause.
    for (int skipped = 0; skipped < 3; ++skipped) {
        EXPECT_THAT(frame(10), ElementsAre());
    }
    EXPECT_EQ(frame(10).size(), 1u);
}

} // namespace reports
