#pragma once

#include <boost/describe.hpp>

#include <string>
#include <vector>

namespace shell {

enum class EAppVersionCheckResult { Ok, OldVersion, NoConnection };
BOOST_DESCRIBE_ENUM(EAppVersionCheckResult, Ok, OldVersion, NoConnection)

/// The record "ServerTimeoutsConfig": whom the game asks, and how long it waits. What has no address isn't asked, and
/// keeps nobody from playing.
struct ServerTimeoutsConfig {
    static constexpr const char* ConfigName = "ServerTimeoutsConfig";

    // Times in seconds
    float AppPauseTimeout = 15;        // a match is given up when the program was out of sight for so long
    float PeriodicalTimeout = 5;       // between two probes in the menu
    float BattleRestartTimeout = 15;   // a match is given up so long after the last probe that was answered
    float BattlePeriodicalTimeout = 5; // between two probes in a match

    // The rest is for testers, who need no network then
    bool DebugEnabled = false; // the next one stands for the answer to each probe
    bool DebugInternetIsAvailable = false;
    bool ServerTimeDebugEnabled = false; // the device's own time holds

    float CDNRequestInterval = 1; // hours for which an answer on the version holds
    bool CDNDebugEnabled = false; // the next one stands for the answer
    EAppVersionCheckResult CDNDebugResult = EAppVersionCheckResult::Ok;

    // "https://host", below which the file "fracas.ver" holds the number of the newest version
    std::string EU_CDN;
    std::string US_CDN;

    std::string CurrentLink; // what is probed; any answer will do
    std::string GoogleLink;  // what testers can measure
    std::string MicrosoftLink;
    std::vector<std::string> TimeServers; // hosts, in the order in which they are asked for the time
    std::string RemoteConfig;             // what delivers the settings of a player's group, as one JSON object
};
BOOST_DESCRIBE_STRUCT(ServerTimeoutsConfig, (),
                      (AppPauseTimeout, PeriodicalTimeout, BattleRestartTimeout, BattlePeriodicalTimeout, DebugEnabled,
                       DebugInternetIsAvailable, ServerTimeDebugEnabled, CDNRequestInterval, CDNDebugEnabled,
                       CDNDebugResult, EU_CDN, US_CDN, CurrentLink, GoogleLink, MicrosoftLink, TimeServers,
                       RemoteConfig))

/// The record "SocialSettings": the game's pages in the web. What is empty isn't there.
struct SocialSettings {
    static constexpr const char* ConfigName = "SocialSettings";

    std::string PrivacyPolicy;
    std::string Terms;
    std::string StorePage;    // where new versions are
    std::string FacebookLink; // the game's page in a social network
    std::string DiscordLink;  // where players talk
};
BOOST_DESCRIBE_STRUCT(SocialSettings, (), (PrivacyPolicy, Terms, StorePage, FacebookLink, DiscordLink))

} // namespace shell
