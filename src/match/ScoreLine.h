#pragma once

#include "match/modes/GunfightFlag.h"
#include "match/modes/Scores.h"
#include "players/character/Character.h"
#include "players/registry/Players.h"

#include <optional>
#include <string>

namespace match {

/// How the match stands in a few words.
class ScoreLine {
public:
    /// Each mode keeps one kind of score. Where a flag may decide, what counts is who is alive.
    ScoreLine(const ITeamStatistics* teams, const IDominationScoreController* points,
              const ISoloDeathmatchStatistics* players, const IGunfightFlagController* flag,
              const players::IProfileDatabase& profiles, const players::ICharacterDatabase& characters)
        : _teams(teams),
          _points(points),
          _players(players),
          _flag(flag),
          _profiles(profiles),
          _characters(characters) {}

    /// Nothing where everybody fights alone.
    std::optional<int32_t> ScoreOf(core::EPlayerTeam team) const;
    /// "Alpha 40 : 32 Bravo", "Alpha 3 : 1 Bravo alive", or the first three: "Ada 9, Ben 7, Cleo 5".
    std::string ToText() const;
    /// The first three where everybody fights alone, and how the reader does: "Ada 9, You 7, Cleo 5".
    std::string LeadersFor(core::EntityId reader, std::string_view readersName = "You") const;

private:
    int32_t CountAlive(core::EPlayerTeam team) const;

    const ITeamStatistics* _teams;
    const IDominationScoreController* _points;
    const ISoloDeathmatchStatistics* _players;
    const IGunfightFlagController* _flag;
    const players::IProfileDatabase& _profiles;
    const players::ICharacterDatabase& _characters;
};

} // namespace match
