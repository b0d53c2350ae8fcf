/*
 * Checks how RemoteConfigProvider fetches settings and copies them into ABTestConfig. The fixture
 * starts the provider's routine on a scheduler that moves only when a test advances it, and a fake
 * service lets the test choose the response that ends each fetch. Answer raises that response and
 * then moves time on, so that the waiting routine can continue and set isDone at its end. The last
 * two tests put WebConfigService in place of the fake, first without an address and then with a
 * test server.
 */
#include "core/LogCapture.h"
#include "core/runtime/Scheduler.h"
#include "shell/settings/RemoteConfig.h"
#include "shell/web/TestServer.h"
#include "storage/DataServices.h"

#include <gmock/gmock.h>

#include <map>

namespace shell {

namespace {

/// A service whose responses are sent by the test.
struct Service final : IRemoteConfigService {
    void SetCustomUserId(const std::string& id) override { userId = id; }
    void FetchConfigs(const UserAttributes& user, const AppAttributes&) override {
        ++fetches;
        // The provider has to call SetCustomUserId before it fetches; otherwise userId is still
        // empty here and the check fails.
        EXPECT_EQ(userId, "User-dev-id-" + user.DeviceId);
    }
    bool HasKey(const std::string& key) const override { return values.contains(key); }
    // Like the getters below, this ignores the default and uses at(), which throws for a missing
    // key, so the provider must ask HasKey first.
    bool GetBool(const std::string& key, bool) const override { return values.at(key) == "yes"; }
    int32_t GetInt(const std::string& key, int32_t) const override { return std::stoi(values.at(key)); }
    float GetFloat(const std::string& key, float) const override { return std::stof(values.at(key)); }
    std::string GetString(const std::string& key, const std::string&) const override { return values.at(key); }

    std::map<std::string, std::string> values;
    std::string userId;
    int fetches = 0;
};

struct RemoteConfig : testing::Test {
    RemoteConfig() {
        // InventoryModelId has no entry in service.values, so "own" must survive even a response
        // that is applied.
        config.Settings.InventoryModelId.Value = "own";
        config.Settings.ABTestName.Value = "none";
        service.values = {{"BattlemenuGFBattlesUnlockAmount", "4"}, {"ABTestName", "blue"}, {"Unknown", "x"}};
    }

    core::Routine Run(IRemoteConfigService& from) {
        // The provider lives in the coroutine's frame, but `from` is only a reference, so the
        // service must outlive the routine.
        RemoteConfigProvider provider(config, from, store);
        co_await provider.FetchConfigs();
        isDone = true;
    }
    void Start(IRemoteConfigService& from) { scheduler.Start(lifetime, Run(from)); }
    void Answer(ConfigResponse response) {
        service.FetchCompleted(response);
        scheduler.Advance(0.1f);
    }

    LogCapture log;
    core::Scheduler scheduler;
    storage::MemoryDataService store;
    match::ABTestConfig config;
    Service service;
    ServerTimeoutsConfig settings;
    WebClient web{scheduler};
    bool isDone = false;
    // Declared last and therefore destroyed first, while the scheduler, the service and isDone,
    // which a started routine uses, still exist.
    core::Lifetime lifetime;
};

constexpr ConfigResponse Fresh{EConfigOrigin::Remote, EConfigRequestStatus::Success};

} // namespace

TEST_F(RemoteConfig, AppliesOnlyTheSecondResponse) {
    Start(service);
    Answer(Fresh);
    // The first response is followed by a second fetch, but its values aren't applied: ABTestName
    // stays "none" although the service already holds "blue".
    EXPECT_EQ(service.fetches, 2);
    EXPECT_FALSE(isDone);
    EXPECT_EQ(config.Settings.ABTestName.Value, "none");
    Answer(Fresh);
    EXPECT_TRUE(isDone);
    EXPECT_EQ(config.Settings.ABTestName.Value, "blue");
    EXPECT_EQ(config.Settings.BattlemenuGFBattlesUnlockAmount.Value, 4);
    EXPECT_EQ(config.Settings.InventoryModelId.Value, "own");
}

TEST_F(RemoteConfig, IgnoresFailedAndDefaultResponses) {
    for (const ConfigResponse response : {ConfigResponse{EConfigOrigin::Default, EConfigRequestStatus::Success},
                                          {EConfigOrigin::Cached, EConfigRequestStatus::Failed}}) {
        isDone = false;
        Start(service);
        // This answer only brings the routine to its second wait; the response under test is the
        // next one.
        Answer(Fresh);
        Answer(response);
        EXPECT_TRUE(isDone);
        EXPECT_EQ(config.Settings.ABTestName.Value, "none");
    }
}

TEST_F(RemoteConfig, StopsWaitingIfTheServiceDoesNotRespond) {
    for (const int answers : {0, 1}) {
        isDone = false;
        Start(service);
        if (answers > 0) {
            Answer(Fresh);
        }
        scheduler.Advance(RemoteConfigProvider::MaxFetchSeconds / 2);
        EXPECT_FALSE(isDone);
        // Together with the half above, 1.5 times MaxFetchSeconds have passed since the start or
        // the only answer, so either way the wait must be over.
        scheduler.Advance(RemoteConfigProvider::MaxFetchSeconds);
        EXPECT_TRUE(isDone);
        Answer(Fresh); // after the timeout
        EXPECT_EQ(config.Settings.ABTestName.Value, "none");
    }
}

TEST_F(RemoteConfig, FinishesAtOnceWithoutAnAddressAndKeepsTheDeviceId) {
    WebConfigService unconfigured(settings, web);
    Start(unconfigured);
    // The scheduler hasn't advanced yet, so the routine must have run to its end within Start.
    EXPECT_TRUE(isDone);
    const std::string device = store.GetString("DeviceId", "");
    EXPECT_EQ(device.size(), 32u);
    Start(unconfigured);
    EXPECT_EQ(store.GetString("DeviceId", ""), device);
}

TEST_F(RemoteConfig, IgnoresWebSettingsOfTheWrongType) {
    TestServer server;
    const std::string page = "/settings?user=User-dev-id-1a&device=1a&bundle=fracas";
    // A device ID stored beforehand makes the query in `page` predictable: the user is
    // "User-dev-id-" followed by "1a".
    store.SetString("DeviceId", "1a");
    settings.RemoteConfig = server.Address() + "/settings";
    const struct {
        const char* body;
        int amount;
        const char* test;
    } answers[] = {
        {R"({"BattlemenuGFBattlesUnlockAmount": 4, "ABTestName": "blue"})", 4, "blue"},
        {R"({"BattlemenuGFBattlesUnlockAmount": "many", "ABTestName": "red"})", 4, "red"},
        {R"(["ABTestName"])", 4, "red"},
    };
    // The config isn't reset between the rows. In the second one "many" is no number, so the
    // amount stays 4 while "red" is still applied; the third is an array instead of an object and
    // changes nothing.
    for (const auto& [body, amount, test] : answers) {
        isDone = false;
        server.Set(page, {.body = body});
        WebConfigService service(settings, web);
        Start(service);
        // Small steps use up little of MaxFetchSeconds while the request is under way.
        EXPECT_TRUE(RunUntil([&] { scheduler.Advance(0.001f); }, [&] { return isDone; }));
        EXPECT_EQ(config.Settings.BattlemenuGFBattlesUnlockAmount.Value, amount) << body;
        EXPECT_EQ(config.Settings.ABTestName.Value, test) << body;
    }
}

} // namespace shell
