/*
 * Checks how analytics events reach their provider and how metrics reach a file on disk. Events
 * are built between Create and Flush and compared as text through ReportCapture. Metrics run
 * inside a Start: what it writes stays in the test's folder, so a second Start in the same test
 * finds it. Start also replaces the global logger, since logged errors become reports too.
 */
#include "core/Errors.h"
#include "core/LogCapture.h"
#include "core/config/JsonText.h"
#include "core/logging/EngineLogger.h"
#include "reports/AnalyticsController.h"
#include "reports/CrashReports.h"
#include "reports/Metrics.h"
#include "reports/ReportCapture.h"

#include <gmock/gmock.h>

#include <csignal>
#include <fstream>

namespace reports {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;
using testing::ThrowsMessage;

namespace {

struct Version final : core::Implements<IDefaultAnalyticsFiller> {
    IAnalytics& AddParameters(IAnalytics& analytics) override { return analytics.SetParameter("build", 7); }
};

struct Broken final : core::Implements<IAnalyticsProvider> {
    void SendEvent(const std::string&, const AnalyticsParameters&) override { throw core::Error("no service"); }
};

enum class EMap { Arena, Depot };
BOOST_DESCRIBE_ENUM(EMap, Arena, Depot)

struct Consent final : core::Implements<IReportsConsent> {
    bool IsGiven() const override { return isGiven; }
    // The flag is set before the event is raised, so a listener that asks IsGiven gets true. Tests
    // that set isGiven directly have consent before Initialize and raise no event.
    void Give() {
        isGiven = true;
        OnGiven();
    }
    bool isGiven = false;
};

/// One run of the program, with a separate folder for each test.
struct Start {
    explicit Start(const MetricsSettings& settings) : config{.Builds = {settings}} {
        core::Logger::SetLogger(std::make_shared<core::EngineLogger>([](core::EEngineLogEntry, std::string_view) {}));
    }
    ~Start() {
        // Dispose comes first, while the logger and the other members still exist. The logger is
        // global, so it has to be reset for later tests.
        controller.Dispose();
        core::Logger::SetLogger(nullptr);
    }

    /// Returns the lines of all reports without their timestamps.
    std::vector<std::string> Lines() const {
        std::vector<std::string> lines;
        std::ifstream stream(files.file);
        for (std::string line; std::getline(stream, line);) {
            // Parsing checks the whole line as JSON before the cut leaves only its tail. A line
            // without a session makes substr throw, and a missing file gives no lines.
            core::ParseJson(line, "report");
            lines.push_back(line.substr(line.find("\"session\"")));
        }
        return lines;
    }

    static std::filesystem::path Folder() {
        return std::filesystem::path(testing::TempDir()) /
               (std::string("reports-") + testing::UnitTest::GetInstance()->current_test_info()->name());
    }

    MetricsConfig config;
    // Handed to both the client and the controller. A test lowers maxSize after they are built and
    // expects the new limit to hold.
    FileMetricsClient::Settings files{Folder() / "reports.jsonl"};
    FileMetricsClient client{files};
    Consent consent;
    core::Scheduler scheduler;
    // Declared last, because it is built from the members above and has to be destroyed before
    // them.
    MetricsController controller{config, client, consent, scheduler, files};
};

} // namespace

TEST(Analytics, AnEventContainsItsParameters) {
    const LogCapture log;
    ReportCapture reports;
    Version version;
    const core::HostClock clock;
    DebugAnalyticsController controller(reports, &version, clock);
    IAnalytics& analytics = controller;

    analytics.Create("battle")
        .SetParameter("map", EMap::Depot)
        .SetParameter("name", "Ada")
        .SetParameter("won", true)
        .SetParameter("accuracy", 0.5f)
        .StoreAndRetrieveValue("id", "17", "battle_id")
        .Flush(true);
    // The five are map, name, won, accuracy and battle_id. Version adds build because of
    // Flush(true), and it isn't counted here.
    EXPECT_THAT(controller.Sent().front().Parameters.Count(), 5) << "without the shared parameters";
    // The third argument removes the value once it has been read, so the second call finds nothing
    // and adds no "again" parameter. Flush(false) leaves out build.
    analytics.Create("end")
        .RetrieveParameter("id", "battle_id", true)
        .RetrieveParameter("id", "again", true)
        .Flush(false);
    EXPECT_THAT(reports.Take(), ElementsAre("battle map=Depot name=Ada won=True accuracy=0.5 battle_id=17 build=7",
                                            "end battle_id=17"));
    analytics.StoreValue("ratio", 1.5f, 2);
    EXPECT_EQ(analytics.GetValue("ratio"), "1.50");
    EXPECT_EQ(analytics.GetValue("id"), "");
}

TEST(Analytics, OnlyOneEventIsOpenAtATimeAndErrorsCloseIt) {
    ReportCapture reports;
    Broken broken;
    const core::HostClock clock;
    AnalyticsController analytics(reports, nullptr, clock);
    EXPECT_THROW(analytics.Flush(false), core::InvalidOperationError);
    analytics.Create("a");
    EXPECT_THAT([&] { analytics.Create("b"); },
                ThrowsMessage<core::InvalidOperationError>(StartsWith("[AnalyticsController] Flush \"a\" event")));
    EXPECT_THAT([&] { analytics.Create("b", {}); },
                ThrowsMessage<core::InvalidOperationError>(StartsWith("Flush \"a\" event")));
    // The refused events leave "a" open, so it can still be sent. Without a filler, Flush(true)
    // adds nothing.
    analytics.Flush(true);
    EXPECT_THAT(reports.Take(), ElementsAre("a"));

    AnalyticsController unheard(broken, nullptr, clock);
    for (int match = 0; match < 2; ++match) {
        EXPECT_THROW(unheard.Create("battle_start").Flush(false), core::Error);
    }
}

TEST(Metrics, NeedAKeyAndThePlayersConsent) {
    std::filesystem::remove_all(Start::Folder());
    const auto report = [](Start& start) {
        start.controller.Initialize();
        AnalyticsParameters parameters;
        parameters.Set("points", 3);
        parameters.Set("quality", JsonText{"{\"low\":1}"});
        start.controller.SendEvent("battle", parameters);
        core::Logger::LogWarning("warned");
        core::Logger::LogError("the \"door\" is stuck");
        start.scheduler.Advance(0);
    };
    {
        Start unwatched({.Key = ""});
        unwatched.consent.isGiven = true;
        report(unwatched);
        // These settings are for the other kind of build, so even with consent nothing may reach
        // the disk.
        Start otherBuild({.IsDebug = !IsDebugBuild(), .Key = "key"});
        otherBuild.consent.isGiven = true;
        report(otherBuild);
        EXPECT_FALSE(std::filesystem::exists(Start::Folder()));
    }
    Start start({.IsDebug = IsDebugBuild(), .Key = "key"});
    report(start);
    EXPECT_FALSE(std::filesystem::exists(Start::Folder()));
    // Both reports were made before consent and had to wait; giving it writes them in order. The
    // warning isn't among them.
    start.consent.Give();
    EXPECT_THAT(
        start.Lines(),
        ElementsAre(
            R"("session":1,"name":"battle","parameters":{"points":3,"quality":{"low":1}}})",
            R"("session":1,"name":"error","parameters":{"condition":"the \"door\" is stuck","stackTrace":""}})"));

    start.files.maxSize = 2000;
    for (int i = 0; i < 100; ++i) {
        start.controller.SendEvent("battle", {});
    }
    // Both files together must stay within maxSize. As file_size throws for a missing file, this
    // also proves that an ".old" file was made.
    EXPECT_LE(std::filesystem::file_size(start.files.file) +
                  std::filesystem::file_size(start.files.file.string() + ".old"),
              2000);
}

TEST(Metrics, ACrashIsReportedAtTheNextStart) {
    std::filesystem::remove_all(Start::Folder());
    const MetricsSettings settings{.IsDebug = IsDebugBuild(), .Key = "key"};
    EXPECT_EXIT(
        {
            std::filesystem::create_directories(Start::Folder());
            Start start(settings);
            start.consent.isGiven = true;
            start.controller.Initialize();
            raise(SIGSEGV);
        },
        testing::KilledBySignal(SIGSEGV), "");
    // The crash happened in the child process that EXPECT_EXIT starts, and only its files remain.
    // The first start adds one line for it; the second must still find just one, so the crash
    // isn't reported twice.
    for (const size_t reports : {1, 1}) {
        Start start(settings);
        start.consent.isGiven = true;
        start.controller.Initialize();
        ASSERT_EQ(start.Lines().size(), reports);
        EXPECT_THAT(start.Lines().front(), HasSubstr("Segmentation fault"));
    }
    // The starts above ran in the test process itself, so default signal handling is put back for
    // the tests that follow.
    for (const int signal : {SIGSEGV, SIGABRT, SIGFPE, SIGBUS, SIGILL}) {
        std::signal(signal, SIG_DFL);
    }
}

} // namespace reports
