#pragma once

#include <boost/describe.hpp>

#include <string>
#include <vector>

namespace shell {

enum class EAppVersionCheckResult { Ok, OldVersion, NoConnection };
BOOST_DESCRIBE_ENUM(EAppVersionCheckResult, Ok, OldVersion, NoConnection)

/// The record "ServerTimeoutsConfig": the servers that the game contacts, and timeouts. Checks without a server address
/// are skipped, so the game can be played without any servers.
struct ServerTimeoutsConfig {
    static constexpr const char* ConfigName = "ServerTimeoutsConfig";

    // Times in seconds
    float AppPauseTimeout = 15;        // maximum time in the background before a match is abandoned
    float PeriodicalTimeout = 5;       // seconds between two connection checks in the menu
    float BattleRestartTimeout = 15;   // maximum time without an answer before a match is abandoned
    float BattlePeriodicalTimeout = 5; // between two connection checks in a match

    // Test switches for working without a network
    bool DebugEnabled = false; // takes the result of connection checks from DebugInternetIsAvailable
    bool DebugInternetIsAvailable = false;
    bool ServerTimeDebugEnabled = false; // uses the device's clock instead of a server's

    float CDNRequestInterval = 1; // hours between two version checks
    bool CDNDebugEnabled = false; // takes the result of the version check from the next field
    EAppVersionCheckResult CDNDebugResult = EAppVersionCheckResult::Ok;

    // Base URLs ("https://host") of the servers that publish the newest version number, in the file "fracas.ver"
    std::string EU_CDN;
    std::string US_CDN;

    std::string CurrentLink; // URL for connection checks; any response counts as connected
    std::string GoogleLink;  // for measuring response times in the debug tools
    std::string MicrosoftLink;
    std::vector<std::string> TimeServers; // hosts, asked for the time in this order
    std::string RemoteConfig;             // URL that returns the settings for the player's test group, as a JSON object
};
BOOST_DESCRIBE_STRUCT(ServerTimeoutsConfig, (),
                      (AppPauseTimeout, PeriodicalTimeout, BattleRestartTimeout, BattlePeriodicalTimeout, DebugEnabled,
                       DebugInternetIsAvailable, ServerTimeDebugEnabled, CDNRequestInterval, CDNDebugEnabled,
                       CDNDebugResult, EU_CDN, US_CDN, CurrentLink, GoogleLink, MicrosoftLink, TimeServers,
                       RemoteConfig))

/// The record "SocialSettings": the game's web pages. An empty address means there is no such page.
struct SocialSettings {
    static constexpr const char* ConfigName = "SocialSettings";

    std::string PrivacyPolicy;
    std::string Terms;
    std::string StorePage;    // where players get new versions of the game
    std::string FacebookLink; // the game's page on a social network
    std::string DiscordLink;  // chat for players
};
BOOST_DESCRIBE_STRUCT(SocialSettings, (), (PrivacyPolicy, Terms, StorePage, FacebookLink, DiscordLink))

} // namespace shell
