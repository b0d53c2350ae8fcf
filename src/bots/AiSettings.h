#pragma once

#include "core/config/JsonRange.h"

#include <boost/describe.hpp>

#include <cstdint>

namespace bots {

/// The record "AiSettings": settings that all bots share.
struct AiSettings {
    static constexpr const char* ConfigName = "AiSettings";
    static constexpr double MinValue = 0;
    // With lower values, bots would forget or ignore everyone they see.
    static constexpr core::JsonRange Ranges[] = {{"SensorsMemorySpan", 0.1}, {"PlayerPriority", 1}, {"BotPriority", 1}};

    bool AiEnabled = true;
    bool DynamicDifficultyEnabled = true;
    bool AbilitiesForBotsEnabled = true;
    float SensorsMemorySpan = 5; // seconds for which bots remember players they have noticed
    float LootHotTimeDelay = 2;  // seconds until bots can see new loot
    int32_t PlayerPriority = 2;  // how much bots prefer people as targets, relative to BotPriority
    int32_t BotPriority = 1;
    float WeaponSystemRefreshRate = 0.2f; // seconds between two decisions about switching weapons
    bool BoredomDetectionEnabled = true;
    float BoredomDetectionSystemRefreshRate = 1;              // seconds between two checks for bored players
    float BoredomDetectionEntertainingBotAssignmentDelay = 2; // seconds until a bored player is sent a bot
};
BOOST_DESCRIBE_STRUCT(AiSettings, (),
                      (AiEnabled, DynamicDifficultyEnabled, AbilitiesForBotsEnabled, SensorsMemorySpan,
                       LootHotTimeDelay, PlayerPriority, BotPriority, WeaponSystemRefreshRate, BoredomDetectionEnabled,
                       BoredomDetectionSystemRefreshRate, BoredomDetectionEntertainingBotAssignmentDelay))

} // namespace bots
