#include "match/standins/ScoreLine.h"

#include "core/text/Format.h"

namespace match {

std::string ScoreLine::ToText() const {
    constexpr size_t Named = 3;
    if (_teams) {
        return core::Format("Alpha {0} : {1} Bravo", _teams->GetTeamScore(core::EPlayerTeam::Alpha),
                            _teams->GetTeamScore(core::EPlayerTeam::Bravo));
    }
    std::string line;
    for (size_t i = 0; _players && i < std::min(Named, _players->GetSortedScores().size()); ++i) {
        const PlayerScoreData& player = _players->GetSortedScores()[i];
        line += core::Format("{0}{1} {2}", i == 0 ? "" : ", ", _profiles.Get(player.Id)->Nickname, player.Score);
    }
    return line;
}

} // namespace match
