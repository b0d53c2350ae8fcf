/*
 * Fetches settings for A/B tests as JSON and copies the ones it knows over the game's own values.
 * RemoteConfigProvider drives the process: it identifies the device, asks the service twice and
 * applies the result only if the last answer succeeded. WebConfigService keeps the received
 * object, and its Get functions read from that later. Both sides meet only in the FetchCompleted
 * event, so a subscriber must be in place before the request starts.
 */
#include "shell/settings/RemoteConfig.h"

#include "core/config/Json.h"
#include "core/logging/Logger.h"
#include "core/text/Encoding.h"

#include <array>
#include <random>

namespace shell {

namespace {

/// Returns the device's id. It is a random number created at the first start, and says nothing about the device or its
/// user.
std::string DeviceId(storage::IDataService& dataService) {
    constexpr const char* Key = "DeviceId";
    if (!dataService.Has(Key)) {
        std::random_device random;
        std::array<uint8_t, 16> bytes;
        std::ranges::generate(bytes, [&] { return static_cast<uint8_t>(random()); });
        // The 16 bytes become 32 hexadecimal digits. Saving at once keeps the id the same at the
        // next start, so the player stays in the same group.
        dataService.SetString(Key, core::ToHexString(bytes));
        dataService.Save();
    }
    return dataService.GetString(Key, "");
}

// Default is a separate type because GetString takes its default by reference, while the others
// take it by value. The current value serves as the default, so a received value of the wrong type
// changes nothing.
template <class T, class Default>
void Apply(match::SettingEntity<T>& setting, const IRemoteConfigService& service,
           T (IRemoteConfigService::*get)(const std::string&, Default) const) {
    if (service.HasKey(setting.Name)) {
        setting.Value = (service.*get)(setting.Name, setting.Value);
    }
}

void ApplyAll(match::ABTestSettings& settings, const IRemoteConfigService& service) {
    Apply(settings.CampShowBattleMenuActive, service, &IRemoteConfigService::GetBool);
    Apply(settings.BattlemenuGFBattlesUnlockActive, service, &IRemoteConfigService::GetBool);
    Apply(settings.BattlemenuGFBattlesUnlockAmount, service, &IRemoteConfigService::GetInt);
    Apply(settings.InventoryModelId, service, &IRemoteConfigService::GetString);
    Apply(settings.ABTestName, service, &IRemoteConfigService::GetString);
}

} // namespace

void WebConfigService::FetchConfigs(const UserAttributes& user, const AppAttributes& application) {
    const std::string& page = _settings.RemoteConfig;
    if (page.empty()) {
        // The empty response has the origin Default, so nothing is applied, and the waiting
        // routine continues without losing a frame.
        return FetchCompleted({});
    }
    const std::string query = core::Format("user={0}&device={1}&bundle={2}", UrlEncoded(_userId),
                                           UrlEncoded(user.DeviceId), UrlEncoded(application.BundleId));
    // An address that already has a query is extended with "&"; a second "?" would become part of
    // a value.
    const char* mark = page.find('?') == page.npos ? "?" : "&";
    _web.Get(_fetching, {.address = page + mark + query},
             [this](const WebResponse& answer) { FetchCompleted(ParseResponse(answer)); });
}

ConfigResponse WebConfigService::ParseResponse(const WebResponse& answer) {
    try {
        if (!answer.IsSuccess()) {
            throw core::Error(answer.error.empty() ? core::Format("status {0}", answer.status) : answer.error);
        }
        core::JsonValue received = core::ParseJson(answer.body, "the remote settings");
        core::JsonNode(received, "the remote settings").MemberCount(); // throws if it isn't an object
        // Reached only once the body has proved to be an object. After a failure, the settings
        // received before are still there.
        _received = std::move(received);
        return {EConfigOrigin::Remote, EConfigRequestStatus::Success};
    } catch (const core::Error& error) {
        core::Logger::LogWarning("Cannot load the remote settings: {0}", error.what());
        return {EConfigOrigin::Default, EConfigRequestStatus::Failed};
    }
}

template <class T>
T WebConfigService::Get(const std::string& key, const T& defaultValue) const {
    const core::JsonNode root = Root();
    const std::optional<core::JsonNode> value = root.Find(key);
    if (!value) {
        return defaultValue;
    }
    try {
        // Reads into a fresh value, so a failed read can't leave a half-changed result.
        T received{};
        core::JsonTraits<T>::Read(*value, received, core::EJsonRead::Replace);
        return received;
    } catch (const core::FormatError& error) {
        core::Logger::LogWarning("Ignored an invalid remote setting: {0}", error.what());
        return defaultValue;
    }
}

core::Routine RemoteConfigProvider::FetchConfigs() {
    const UserAttributes user{DeviceId(_dataService)};
    core::Logger::Log("DeviceId: {0}", user.DeviceId);
    // Must come before the first request, since the service puts this id into the address.
    _service.SetCustomUserId("User-dev-id-" + user.DeviceId);

    std::optional<ConfigResponse> response;
    co_await Fetch(user, response);
    // Any answer leads to the second request, even a failed one. Silence doesn't, so a dead
    // service costs 5 seconds rather than 10.
    if (response) {
        co_await Fetch(user, response);
    }
    if (response) {
        CheckRemoteSettings(*response);
    } else {
        core::Logger::LogWarning("No response from the remote settings; using local values.");
    }
    core::Logger::Log("A/B test: {0}", _config.Settings.ABTestName.Value);
}

core::Routine RemoteConfigProvider::Fetch(const UserAttributes& user, std::optional<ConfigResponse>& response) {
    response.reset();
    // The handler writes to the caller's variable, so the subscription must end with this routine.
    core::Lifetime subscriptions;
    _service.FetchCompleted.Subscribe(subscriptions, [&](const ConfigResponse& answer) { response = answer; });
    _service.FetchConfigs(user, {.BundleId = "fracas"});
    // An answer raised during FetchConfigs ends the loop before its first frame. Otherwise the
    // frame times add up, and the last frame may exceed the limit a little.
    for (float seconds = 0; !response && seconds < MaxFetchSeconds;) {
        seconds += co_await core::NextFrame();
    }
}

void RemoteConfigProvider::CheckRemoteSettings(const ConfigResponse& response) {
    // The origin is checked first because a failed request also reports Default. Any other origin
    // still needs the status Success before values are applied.
    if (response.Origin == EConfigOrigin::Default) {
        core::Logger::Log("No settings loaded this session; using default values.");
    } else if (response.Status == EConfigRequestStatus::Success) {
        core::Logger::Log("New settings loaded this session; update values accordingly.");
        ApplyAll(_config.Settings, _service);
    }
}

} // namespace shell
