#pragma once

#include "core/config/IConfigReader.h"

#include <map>
#include <string>

namespace content {

/// A player who plays for an hour every evening, and spends the earnings sensibly.
struct SkillProfile {
    const char* name;
    float skill; // average number of kills, relative to the other players in the match
};
inline constexpr SkillProfile SkillProfiles[] = {{"weak", 0.5f}, {"middling", 1}, {"strong", 1.8f}};

/// The progress of a player. Times are in hours of play, including the pauses between matches.
struct Progress {
    std::map<int32_t, double> levels; // when each level was reached
    double firstWeapon = 0;
    double longestWait = 0; // for a level, a loot box or a purchase, before level 50
    int32_t weapons = 0;    // bought
    int32_t skins = 0;      // skins and other attachments that the player has won
    int64_t cores = 0;      // earned
    int32_t quests = 0;     // daily quests completed on the day they were given
    int32_t questsGiven = 0;
    double boughtAll = 0; // share of all weapons and upgrades that the player has bought by the end of the simulation
};

/// Simulates this many evenings of matches, with everything that the game gives and sells.
Progress Play(core::IConfigReader& records, const SkillProfile& profile, int32_t evenings);

/// Returns a table of the progress of each kind of player.
std::string ProgressTable(core::IConfigReader& records);

} // namespace content
