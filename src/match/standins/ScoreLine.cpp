/*
 * Puts the score into one line, from the first source that is present: team statistics, capture
 * points, the living of each team in a flag match, or else the leading players. With no source at
 * all the line is empty.
 */
#include "match/standins/ScoreLine.h"

#include "core/text/Format.h"

namespace match {

std::string ScoreLine::ToText() const {
    constexpr size_t Named = 3;
    const auto compare = [](auto scoreOf) {
        return core::Format("Alpha {0} : {1} Bravo", scoreOf(core::EPlayerTeam::Alpha),
                            scoreOf(core::EPlayerTeam::Bravo));
    };
    if (_teams) {
        return compare([&](core::EPlayerTeam team) { return _teams->GetTeamScore(team); });
    }
    if (_points) {
        return compare([&](core::EPlayerTeam team) { return _points->GetTeamScore(team); });
    }
    if (_flag) {
        return compare([&](core::EPlayerTeam team) { return CountAlive(team); }) + " alive";
    }
    std::string line;
    // The null check sits in the loop condition, so without player statistics the body never runs.
    // With two players, both are listed and no comma trails.
    for (size_t i = 0; _players && i < std::min(Named, _players->GetSortedScores().size()); ++i) {
        const PlayerScoreData& player = _players->GetSortedScores()[i];
        line += core::Format("{0}{1} {2}", i == 0 ? "" : ", ", _profiles.Get(player.Id)->Nickname, player.Score);
    }
    return line;
}

int32_t ScoreLine::CountAlive(core::EPlayerTeam team) const {
    int32_t alive = 0;
    for (const players::Character& character : _characters.Values()) {
        // The condition adds 1 or 0.
        alive += character.Team == team && IsAlive(character);
    }
    return alive;
}

} // namespace match
