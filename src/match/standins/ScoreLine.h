#pragma once

#include "match/modes/Scores.h"
#include "players/registry/Players.h"

#include <string>

namespace match {

/// How the match stands in a few words, until there are boards for it.
class ScoreLine {
public:
    /// Each mode keeps one kind of score.
    ScoreLine(const ITeamStatistics* teams, const ISoloDeathmatchStatistics* players,
              const players::IProfileDatabase& profiles)
        : _teams(teams), _players(players), _profiles(profiles) {}

    /// "Alpha 40 : 32 Bravo", or the first three: "Ada 9, Ben 7, Cleo 5".
    std::string ToText() const;

private:
    const ITeamStatistics* _teams;
    const ISoloDeathmatchStatistics* _players;
    const players::IProfileDatabase& _profiles;
};

} // namespace match
