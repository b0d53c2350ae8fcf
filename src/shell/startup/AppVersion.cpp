/*
 * Compares the game's own version code with the one published on two servers, and lets startup
 * continue only if the result is Ok. Check awaits GetCheckResult, which awaits GetVersion, which
 * looks every frame for answers that the web callbacks have stored.
 */
#include "shell/startup/AppVersion.h"

#include "core/logging/Logger.h"
#include "core/text/StringConverter.h"

#include <array>

namespace shell {

using enum EAppVersionCheckResult;

core::Routine AppVersionDownloader::GetVersion(std::string& version) {
    // Each slot is nullopt while its request is pending, empty if the server is of no use, and
    // otherwise holds the version.
    std::array<std::optional<std::string>, 2> answers; // in order of preference
    // Declared after the answers so that it is destroyed before them, because the callbacks write
    // to them by reference.
    core::Lifetime requests;
    RequestVersion(requests, _settings.EU_CDN, answers[0]);
    RequestVersion(requests, _settings.US_CDN, answers[1]);
    bool isWaiting = true;
    while (isWaiting) {
        co_await core::NextFrame();
        isWaiting = false;
        for (const auto& answer : answers) {
            // The first server wins only if both have answered by the same frame; otherwise the
            // earlier usable answer is taken.
            if (answer && !answer->empty()) {
                version = *answer;
                co_return;
            }
            isWaiting |= !answer;
        }
    }
}

void AppVersionDownloader::RequestVersion(core::Lifetime& owner, const std::string& server,
                                          std::optional<std::string>& version) {
    constexpr size_t MaxVersionLength = 9; // characters
    if (server.empty()) {
        // An empty string counts as an answer. With nullopt, GetVersion would wait forever for a
        // request that was never sent.
        version.emplace();
        return;
    }
    const std::string address = server + "/fracas.ver";
    _web.Get(owner, {.address = address}, [address, &version](const WebResponse& answer) {
        if (!answer.error.empty()) {
            core::Logger::LogError("Error getting CDN url {0}: {1}", address, answer.error);
        }
        // A body of 10 characters is refused even if the request succeeded, and then counts as no
        // version.
        const bool isUsable = answer.IsSuccess() && answer.body.size() <= MaxVersionLength;
        version = isUsable ? answer.body : std::string();
    });
}

core::Routine AppVersionCheck::GetCheckResult(EAppVersionCheckResult& result) {
    constexpr double SecondsPerHour = 3600;
    if (_settings.CDNDebugEnabled) {
        result = _settings.CDNDebugResult;
        co_return;
    }
    if (!_downloader.HasServer() || _clock.RealSeconds() < _nextCheck) {
        result = Ok;
        co_return;
    }
    // This result stays if no server gives a version or if one of the two codes isn't a number.
    result = NoConnection;
    std::string published;
    co_await _downloader.GetVersion(published);
    if (published.empty()) {
        co_return;
    }
    // Set only after an answer, so a failed check is repeated without delay. An interval of 2
    // gives 7200 seconds.
    _nextCheck = _clock.RealSeconds() + _settings.CDNRequestInterval * SecondsPerHour;
    const std::string& own = _config.Settings.VersionCode;
    core::Logger::LogWarning("CDN Version = {0}. App version = {1}", published, own);
    const auto ownCode = ParseCode(own);
    const auto publishedCode = ParseCode(published);
    if (ownCode && publishedCode) {
        // Own code 45 and published 46 give OldVersion; 46 and 45 give Ok.
        result = *ownCode < *publishedCode ? OldVersion : Ok;
    }
}

std::optional<int32_t> AppVersionCheck::ParseCode(const std::string& code) {
    try {
        return core::StringConverter::ConvertFromString<int32_t>(code);
    } catch (const core::FormatError&) {
        core::Logger::LogError("Can't parse App VersionCode! {0}", code);
        return {};
    }
}

core::Routine AppVersionController::Check() {
    EAppVersionCheckResult result = NoConnection;
    co_await _check.GetCheckResult(result);
    if (result == OldVersion) {
        _updateScreen.Show();
    } else if (result == NoConnection) {
        _disconnectedScreen.Show();
    }
    _isComplete = result == Ok;
}

} // namespace shell
