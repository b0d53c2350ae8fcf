#pragma once

#include "core/config/IConfigReader.h"

#include <map>
#include <string>

namespace content {

/// Somebody who plays an hour every evening, and spends what is earned sensibly.
struct SkillProfile {
    const char* name;
    float skill; // how often it kills, beside the others in its matches
};
inline constexpr SkillProfile SkillProfiles[] = {{"weak", 0.5f}, {"middling", 1}, {"strong", 1.8f}};

/// How somebody gets on; times in hours of play.
struct Progress {
    std::map<int32_t, double> levels; // when each was reached
    double firstWeapon = 0;
    double longestWait = 0; // up to level 50, for a level, a box, or something bought
    int32_t weapons = 0;    // bought
    int32_t skins = 0;      // won
    int64_t cores = 0;      // earned
    int32_t quests = 0;     // of those of each day, done on that day
    int32_t questsGiven = 0;
    double boughtAll = 0; // the part of all weapons' and abilities' levels that was bought in the end
};

/// Lets so many evenings' matches run through all that the game gives and sells.
Progress Play(core::IConfigReader& records, const SkillProfile& habit, int32_t evenings);

/// How each kind of player gets on, as a table.
std::string ProgressTable(core::IConfigReader& records);

} // namespace content
