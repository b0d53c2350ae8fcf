#pragma once

#include <boost/describe.hpp>

#include <cstdint>

namespace bots {

/// The record "AiSettings": settings that all bots share.
struct AiSettings {
    static constexpr const char* ConfigName = "AiSettings";
    static constexpr double LeastValue = 0;

    bool AiEnabled = true;
    bool DynamicDifficultyEnabled = true;
    bool AbilitiesForBotsEnabled = true;
    float SensorsMemorySpan = 5; // seconds
    float LootHotTimeDelay = 2;  // seconds for which dropped loot goes unnoticed
    int32_t PlayerPriority = 2;  // weight of people when bots choose a target
    int32_t BotPriority = 1;
    float WeaponSystemRefreshRate = 0.2f; // seconds
    bool BoredomDetectionEnabled = true;
    float BoredomDetectionSystemRefreshRate = 1;              // seconds
    float BoredomDetectionEntertainingBotAssignmentDelay = 2; // seconds
};
BOOST_DESCRIBE_STRUCT(AiSettings, (),
                      (AiEnabled, DynamicDifficultyEnabled, AbilitiesForBotsEnabled, SensorsMemorySpan,
                       LootHotTimeDelay, PlayerPriority, BotPriority, WeaponSystemRefreshRate, BoredomDetectionEnabled,
                       BoredomDetectionSystemRefreshRate, BoredomDetectionEntertainingBotAssignmentDelay))

} // namespace bots
