#include "core/HeardLog.h"
#include "core/runtime/Scheduler.h"
#include "shell/settings/RemoteConfig.h"
#include "storage/DataServices.h"

#include <gmock/gmock.h>

#include <map>

namespace shell {

namespace {

/// Answers when the test says so.
struct Service final : IRemoteConfigService {
    void SetCustomUserId(const std::string& id) override { userId = id; }
    void FetchConfigs(const UserAttributes& user, const AppAttributes&) override {
        ++fetches;
        EXPECT_EQ(userId, "User-dev-id-" + user.DeviceId);
    }
    bool HasKey(const std::string& key) const override { return values.contains(key); }
    bool GetBool(const std::string& key) const override { return values.at(key) == "yes"; }
    int32_t GetInt(const std::string& key) const override { return std::stoi(values.at(key)); }
    float GetFloat(const std::string& key) const override { return std::stof(values.at(key)); }
    std::string GetString(const std::string& key) const override { return values.at(key); }

    std::map<std::string, std::string> values;
    std::string userId;
    int fetches = 0;
};

struct RemoteConfig : testing::Test {
    RemoteConfig() {
        config.Settings.InventoryModelId.Value = "own";
        config.Settings.ABTestName.Value = "none";
        service.values = {{"BattlemenuGFBattlesUnlockAmount", "4"}, {"ABTestName", "blue"}, {"Unknown", "x"}};
    }

    core::Routine Run(IRemoteConfigService& from) {
        RemoteConfigProvider provider(config, from, store);
        co_await provider.FetchConfigs();
        isDone = true;
    }
    void Start(IRemoteConfigService& from) { scheduler.Start(lifetime, Run(from)); }
    void Answer(ConfigResponse response) {
        service.FetchCompleted(response);
        scheduler.Advance(0.1f);
    }

    HeardLog log;
    core::Scheduler scheduler;
    storage::MemoryDataService store;
    match::ABTestConfig config;
    Service service;
    bool isDone = false;
    core::Lifetime lifetime;
};

constexpr ConfigResponse Fresh{EConfigOrigin::Remote, EConfigRequestStatus::Success};

} // namespace

TEST_F(RemoteConfig, TheSecondAnswerSetsWhatItBrings) {
    Start(service);
    Answer(Fresh);
    EXPECT_EQ(service.fetches, 2);
    EXPECT_FALSE(isDone);
    EXPECT_EQ(config.Settings.ABTestName.Value, "none");
    Answer(Fresh);
    EXPECT_TRUE(isDone);
    EXPECT_EQ(config.Settings.ABTestName.Value, "blue");
    EXPECT_EQ(config.Settings.BattlemenuGFBattlesUnlockAmount.Value, 4);
    EXPECT_EQ(config.Settings.InventoryModelId.Value, "own");
}

TEST_F(RemoteConfig, FailedAndDefaultAnswersSetNothing) {
    for (const ConfigResponse response : {ConfigResponse{EConfigOrigin::Default, EConfigRequestStatus::Success},
                                          {EConfigOrigin::Cached, EConfigRequestStatus::Failed}}) {
        isDone = false;
        Start(service);
        Answer(Fresh);
        Answer(response);
        EXPECT_TRUE(isDone);
        EXPECT_EQ(config.Settings.ABTestName.Value, "none");
    }
}

TEST_F(RemoteConfig, ASilentServiceKeepsNobodyWaiting) {
    for (const int answers : {0, 1}) {
        isDone = false;
        Start(service);
        if (answers > 0) {
            Answer(Fresh);
        }
        scheduler.Advance(RemoteConfigProvider::LongestFetchSeconds / 2);
        EXPECT_FALSE(isDone);
        scheduler.Advance(RemoteConfigProvider::LongestFetchSeconds);
        EXPECT_TRUE(isDone);
        Answer(Fresh); // too late
        EXPECT_EQ(config.Settings.ABTestName.Value, "none");
    }
}

TEST_F(RemoteConfig, WithoutAServiceTheGameGoesOnAtOnce) {
    LocalConfigService local;
    Start(local);
    EXPECT_TRUE(isDone);
    const std::string device = store.GetString("DeviceId", "");
    EXPECT_EQ(device.size(), 32u);
    Start(local);
    EXPECT_EQ(store.GetString("DeviceId", ""), device);
}

} // namespace shell
