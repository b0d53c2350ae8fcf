#pragma once

#include "core/container/Implements.h"
#include "core/runtime/Event.h"
#include "core/runtime/Routine.h"
#include "match/ABTestConfig.h"
#include "storage/IDataService.h"

// Settings that differ between groups of players. A service may deliver them at each start; without it the game's own
// values hold.

namespace shell {

enum class EConfigOrigin { Default, Cached, Remote };
enum class EConfigRequestStatus { None, Failed, Success, Pending };

struct ConfigResponse {
    EConfigOrigin Origin = EConfigOrigin::Default;
    EConfigRequestStatus Status = EConfigRequestStatus::None;
};

/// What the service is told of who asks.
struct UserAttributes {
    std::string DeviceId;
};
struct AppAttributes {
    std::string BundleId;
};

class IRemoteConfigService {
public:
    virtual ~IRemoteConfigService() = default;
    virtual void SetCustomUserId(const std::string& id) = 0;
    /// Ends with FetchCompleted, now or later.
    virtual void FetchConfigs(const UserAttributes& user, const AppAttributes& application) = 0;

    // What was delivered; without a key the type's zero.
    virtual bool HasKey(const std::string& key) const = 0;
    virtual bool GetBool(const std::string& key) const = 0;
    virtual int32_t GetInt(const std::string& key) const = 0;
    virtual float GetFloat(const std::string& key) const = 0;
    virtual std::string GetString(const std::string& key) const = 0;

    core::Event<const ConfigResponse&> FetchCompleted;
};

/// There is nothing to fetch from.
class LocalConfigService final : public core::Implements<IRemoteConfigService> {
public:
    void SetCustomUserId(const std::string&) override {}
    void FetchConfigs(const UserAttributes&, const AppAttributes&) override { FetchCompleted({}); }
    bool HasKey(const std::string&) const override { return false; }
    bool GetBool(const std::string&) const override { return false; }
    int32_t GetInt(const std::string&) const override { return 0; }
    float GetFloat(const std::string&) const override { return 0; }
    std::string GetString(const std::string&) const override { return {}; }
};

class RemoteConfigProvider final {
public:
    static constexpr float LongestFetchSeconds = 5;

    RemoteConfigProvider(match::ABTestConfig& config, IRemoteConfigService& service, storage::IDataService& dataService)
        : _config(config), _service(service), _dataService(dataService) {}

    /// Is done once what the service has for this player is set, or there is nothing to wait for. The second of two
    /// fetches counts: the first one makes the player known.
    core::Routine FetchConfigs();

private:
    /// Answers nothing when the service takes too long.
    core::Routine Fetch(const UserAttributes& user, std::optional<ConfigResponse>& response);
    void CheckRemoteSettings(const ConfigResponse& response);

    match::ABTestConfig& _config;
    IRemoteConfigService& _service;
    storage::IDataService& _dataService;
};

} // namespace shell
