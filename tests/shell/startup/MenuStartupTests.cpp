/*
 * Runs the startup steps of the menu against a local test server and simple screens, and checks
 * whether the chain finishes or stops at a screen. Project holds what outlives a visit to the
 * menu, such as the clock, the stored data and the connection services. Visit adds a container
 * with the steps, starts the chain in its constructor and disposes of the container at the end.
 * Server addresses and the version code must therefore be set before a Visit is created, and steps
 * proceed only while the test advances the host.
 */
#include "core/LogCapture.h"
#include "platform/host/Host.h"
#include "reports/AnalyticsController.h"
#include "reports/ReportCapture.h"
#include "shell/connection/ConnectionInstaller.h"
#include "shell/startup/AppVersion.h"
#include "shell/startup/ServerTime.h"
#include "shell/web/TestServer.h"
#include "storage/DataServices.h"

#include <gmock/gmock.h>

namespace shell {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct DisconnectedScreen final : core::Implements<IDisconnectedScreenPresenter> {
    void Show() override { ++shown; }
    bool IsShown() const override { return shown > 0; }
    int shown = 0;
};
struct UpdateScreen final : core::Implements<IForceUpdateScreenPresenter> {
    void Show() override { ++shown; }
    int shown = 0;
};
// Keeps the callback instead of calling it. A test sees from a non-null accept that consent was
// requested, and decides itself whether to give it.
struct PolicyScreen final : core::Implements<IPrivacyPolicyScreenPresenter> {
    void Show(std::function<void()> onConsent) override { accept = std::move(onConsent); }
    std::function<void()> accept;
};

struct WaitingForTime final : core::Implements<IServerTimeInitializable> {
    void OnServerTimeReady() override { ++received; }
    int received = 0;
};

/// Services that live as long as the program.
struct Project {
    Project() {
        static double now = 0; // each project starts a day later, when earlier version checks have expired
        // The static total grows with each project in the process: the first one starts at 86,400
        // seconds, the second at 172,800.
        host.Clock().AdvancePaused(now += 86'400);
        core::RawInstaller::Install<ConnectionInstaller>(container);
        container.BindInstance(host.Scheduler());
        container.BindInstance(host.Clock());
        container.BindInstance(settings);
        container.BindInstance(pages);
        container.BindInstance(config);
        container.BindInstance(store);
        container.Bind<reports::AnalyticsController>();
        container.BindInstance(reports);
        container.BindInstance(disconnected);
        container.BindInstance(update);
        container.BindInstance(policy);
    }

    platform::Host host;
    TestServer server;
    ServerTimeoutsConfig settings;
    SocialSettings pages;
    match::ABTestConfig config;
    storage::MemoryDataService store;
    ReportCapture reports;
    DisconnectedScreen disconnected;
    UpdateScreen update;
    PolicyScreen policy;
    // Declared last and so destroyed first, while the instances bound to it still exist.
    core::Container container;
};

/// A visit to the menu.
struct Visit {
    explicit Visit(Project& project) : project(project), scene(&project.container) {
        scene.BindInstance(waiting);
        scene.Bind<StartupControllersChain>();
        scene.Bind<AppVersionController>();
        scene.Bind<ServerTimeController>();
        scene.Bind<PrivacyPolicyController>();
        // Bound after the real steps, since the checks take reaching it as proof that all of them
        // let the chain pass. AndSelf lets the tests fetch it by its own type.
        scene.Bind<LastStep>().AndSelf();
        scene.Build();
        scene.Get<IStartupControllersChain>().Start();
    }
    ~Visit() { scene.Dispose(); }

    // Complete as soon as it has run. Reached and finished are kept apart because the chain calls
    // OnFinish separately.
    struct LastStep final : core::Implements<IStartupController> {
        void Run() override { isReached = true; }
        bool StartupIsComplete() const override { return isReached; }
        void OnFinish() override { isFinished = true; }
        bool isReached = false;
        bool isFinished = false;
    };

    template <class Condition>
    bool Until(Condition condition) {
        // Each attempt advances the host by one frame of a sixtieth of a second.
        return RunUntil([&] { project.host.Advance(1.0 / 60); }, condition);
    }
    bool Completes() {
        return Until([&] { return scene.Get<LastStep>().isFinished; });
    }

    Project& project;
    WaitingForTime waiting;
    core::Container scene;
};

} // namespace

TEST(MenuStartup, CompletesWithoutServerAddresses) {
    Project project;
    Visit visit(project);
    // Three real steps and LastStep make four frames. Advancing by 0 seconds shows that the chain
    // needs frames here, not time.
    for (int frame = 0; frame < 4; ++frame) {
        EXPECT_FALSE(visit.scene.Get<Visit::LastStep>().isFinished) << "each step takes a frame";
        project.host.Advance(0);
    }
    EXPECT_TRUE(visit.scene.Get<Visit::LastStep>().isFinished);
    EXPECT_EQ(visit.waiting.received, 1);
    EXPECT_EQ(project.disconnected.shown + project.update.shown, 0);
}

TEST(MenuStartup, ContinuesOnlyIfTheVersionIsUpToDate) {
    // The app has version 104. A server answer of 104 or 103 is fine, while 105 requires an
    // update, even with a line break after it. One usable answer is enough, whichever server sends
    // it. Error statuses, silence, empty text and anything that isn't a number are unusable, and
    // if both answers are, the result is NoConnection.
    const struct {
        TestServer::Page europe;
        TestServer::Page america;
        EAppVersionCheckResult result;
    } cases[] = {
        {{.body = "104"}, {.status = 500}, EAppVersionCheckResult::Ok},
        {{.body = "103"}, {.neverResponds = true}, EAppVersionCheckResult::Ok},
        {{.body = "105\n"}, {.neverResponds = true}, EAppVersionCheckResult::OldVersion},
        {{.neverResponds = true}, {.body = "105"}, EAppVersionCheckResult::OldVersion},
        // The first response is too long for a version number.
        {{.body = "0000000104"}, {.body = "105"}, EAppVersionCheckResult::OldVersion},
        {{.status = 500, .body = "1"}, {.status = 404, .body = "2"}, EAppVersionCheckResult::NoConnection},
        {{.body = "new"}, {.body = ""}, EAppVersionCheckResult::NoConnection},
    };
    for (const auto& row : cases) {
        // A new project for each row keeps the result of one version check from being reused for
        // the next.
        Project project;
        project.config.Settings.VersionCode = "104";
        project.server.Set("/eu/fracas.ver", row.europe);
        project.server.Set("/us/fracas.ver", row.america);
        project.settings.EU_CDN = project.server.Address() + "/eu";
        project.settings.US_CDN = project.server.Address() + "/us";
        Visit visit(project);
        const std::string name = row.europe.body + " and " + row.america.body;
        switch (row.result) {
        case EAppVersionCheckResult::Ok:
            EXPECT_TRUE(visit.Completes()) << name;
            break;
        case EAppVersionCheckResult::OldVersion:
            EXPECT_TRUE(visit.Until([&] { return project.update.shown == 1; })) << name;
            break;
        case EAppVersionCheckResult::NoConnection:
            EXPECT_TRUE(visit.Until([&] { return project.disconnected.shown == 1; })) << name;
        }
        // With an old version or no connection, the chain must stop before the last step.
        EXPECT_EQ(visit.scene.Get<Visit::LastStep>().isReached, row.result == EAppVersionCheckResult::Ok) << name;
    }
}

TEST(MenuStartup, ChecksTheVersionAtMostOnceAnHour) {
    Project project;
    project.settings.EU_CDN = project.server.Address();
    int asked = 0;
    for (const char* answer : {"2", "new"}) {
        project.server.Set("/fracas.ver", {.body = answer});
        // Adds up both screens, because the two answers lead to different ones and the test only
        // needs to know that one appeared.
        const auto seen = [&] { return project.update.shown + project.disconnected.shown; };
        const int before = seen();
        EXPECT_TRUE(Visit(project).Until([&] { return seen() > before; })) << answer;
        // A second visit within the hour passes without asking the server, even though the first
        // was stopped. The request count below confirms it. Each temporary Visit is disposed of at
        // the end of its own check.
        EXPECT_TRUE(Visit(project).Completes()) << answer;
        EXPECT_EQ(project.server.RequestCount("/fracas.ver"), ++asked) << answer;
        // One second more than an hour, so that the next answer is requested again.
        project.host.Clock().AdvancePaused(3601);
    }
}

TEST(MenuStartup, UsesTheFirstServerThatSendsTheTime) {
    Project project;
    // The Date header is used despite the error status 503. The two addresses listed before this
    // one must be passed over, or the date checked below would be a different one.
    project.server.Set("/time", {.status = 503, .headers = "Date: Thu, 24 Dec 2026 18:00:00 GMT\r\n"});
    project.settings.TimeServers = {"http://127.0.0.1:1", project.server.Address() + "/other",
                                    project.server.Address() + "/time"};
    const auto& clock = project.container.Get<IDateTimeProvider>();
    LogCapture log;
    // Asking for the time before any server has sent it logs a message rather than failing.
    clock.Now();
    EXPECT_THAT(log.Take(), Contains(HasSubstr("Server date wasn't set!")));

    Visit visit(project);
    EXPECT_TRUE(visit.Completes());
    EXPECT_EQ(visit.waiting.received, 1);
    using namespace std::chrono;
    const UtcTime served = sys_days(2026y / December / 24) + hours(18);
    const UtcTime before = clock.UtcNow();
    // The clock has moved on while the visit was completing, so a few seconds of difference are
    // allowed.
    EXPECT_LT(abs(before - served), seconds(5));
    project.host.Clock().AdvancePaused(90);
    // From here on only the host's clock moves the time, so the difference is exact.
    EXPECT_EQ(clock.UtcNow() - before, seconds(90));
    EXPECT_EQ(clock.Now(), core::ToLocalTime(clock.UtcNow()));
    EXPECT_EQ(clock.NearestMidNight() - clock.Today(), hours(24));
}

TEST(MenuStartup, StopsIfNoServerSendsTheTime) {
    Project project;
    project.settings.TimeServers = {"http://127.0.0.1:1"};
    Visit visit(project);
    EXPECT_TRUE(visit.Until([&] { return project.disconnected.shown == 1; }));
    // The failure is reported exactly once and with nothing else, and those waiting for the time
    // are never told that it is ready.
    EXPECT_THAT(project.reports.Take(), ElementsAre("server_time_fail type=disconnected game_mode=menu2d"));
    EXPECT_EQ(visit.waiting.received, 0);
}

TEST(MenuStartup, AsksForConsentUntilItIsGiven) {
    Project project;
    // The other tests leave this address unset and complete without being asked for consent.
    project.pages.PrivacyPolicy = "https://127.0.0.1/policy";
    for (int visits = 0; visits < 2; ++visits) {
        Visit visit(project);
        // Clears the callback of the previous visit, which would otherwise look like a new
        // request.
        project.policy.accept = nullptr;
        EXPECT_TRUE(visit.Until([&] { return project.policy.accept != nullptr; }));
        // The first visit ends without consent, so the second must ask again. Only there is it
        // given, while the visit that asked still exists.
        if (visits == 1) {
            project.policy.accept();
            EXPECT_TRUE(visit.Completes());
        }
    }
    project.policy.accept = nullptr;
    Visit visit(project);
    EXPECT_TRUE(visit.Completes());
    // The consent was remembered: the third visit completes without asking.
    EXPECT_FALSE(project.policy.accept);
}

} // namespace shell
