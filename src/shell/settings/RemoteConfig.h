#pragma once

#include "core/config/JsonText.h"
#include "core/container/Implements.h"
#include "core/runtime/Event.h"
#include "core/runtime/Routine.h"
#include "match/ABTestConfig.h"
#include "shell/connection/ConnectionSettings.h"
#include "shell/web/WebClient.h"
#include "storage/IDataService.h"

// Settings that differ between groups of players, for A/B tests. A web service can supply them at each start; without
// it, the game's own values apply.

namespace shell {

enum class EConfigOrigin { Default, Cached, Remote };
enum class EConfigRequestStatus { None, Failed, Success, Pending };

struct ConfigResponse {
    EConfigOrigin Origin = EConfigOrigin::Default;
    EConfigRequestStatus Status = EConfigRequestStatus::None;
};

/// Data sent to the service, to identify the player's device.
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
    /// Raises FetchCompleted when done, possibly before returning.
    virtual void FetchConfigs(const UserAttributes& user, const AppAttributes& application) = 0;

    // The Get functions return `defaultValue` if a key is missing or its value has another type.
    virtual bool HasKey(const std::string& key) const = 0;
    virtual bool GetBool(const std::string& key, bool defaultValue) const = 0;
    virtual int32_t GetInt(const std::string& key, int32_t defaultValue) const = 0;
    virtual float GetFloat(const std::string& key, float defaultValue) const = 0;
    virtual std::string GetString(const std::string& key, const std::string& defaultValue) const = 0;

    core::Event<const ConfigResponse&> FetchCompleted;
};

/// Fetches the settings from the web, as a JSON object. Without an address, FetchConfigs reports at once that there are
/// no settings.
class WebConfigService final : public core::Implements<IRemoteConfigService> {
public:
    WebConfigService(const ServerTimeoutsConfig& settings, IWebClient& web) : _settings(settings), _web(web) {}

    void SetCustomUserId(const std::string& id) override { _userId = id; }
    void FetchConfigs(const UserAttributes& user, const AppAttributes& application) override;

    bool HasKey(const std::string& key) const override { return Root().Find(key).has_value(); }
    bool GetBool(const std::string& key, bool defaultValue) const override { return Get(key, defaultValue); }
    int32_t GetInt(const std::string& key, int32_t defaultValue) const override { return Get(key, defaultValue); }
    float GetFloat(const std::string& key, float defaultValue) const override { return Get(key, defaultValue); }
    std::string GetString(const std::string& key, const std::string& defaultValue) const override {
        return Get(key, defaultValue);
    }

private:
    core::JsonNode Root() const { return {_received, "the remote settings"}; }
    template <class T>
    T Get(const std::string& key, const T& defaultValue) const;
    ConfigResponse ParseResponse(const WebResponse& answer);

    const ServerTimeoutsConfig& _settings;
    IWebClient& _web;
    std::string _userId;
    core::JsonValue _received{core::JsonValue::Object()};
    core::Lifetime _fetching;
};

class RemoteConfigProvider final {
public:
    static constexpr float MaxFetchSeconds = 5;

    RemoteConfigProvider(match::ABTestConfig& config, IRemoteConfigService& service, storage::IDataService& dataService)
        : _config(config), _service(service), _dataService(dataService) {}

    /// Fetches the settings for this player and applies them. Two requests are needed: the first one registers the
    /// player, and the second one returns the player's settings. Gives up if the service takes too long.
    core::Routine FetchConfigs();

private:
    /// Leaves `response` empty if the service takes too long.
    core::Routine Fetch(const UserAttributes& user, std::optional<ConfigResponse>& response);
    void CheckRemoteSettings(const ConfigResponse& response);

    match::ABTestConfig& _config;
    IRemoteConfigService& _service;
    storage::IDataService& _dataService;
};

} // namespace shell
