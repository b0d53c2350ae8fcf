#include "match/ScoreLine.h"

#include "core/text/Format.h"

namespace match {

std::optional<int32_t> ScoreLine::ScoreOf(core::EPlayerTeam team) const {
    return _teams    ? std::optional(_teams->GetTeamScore(team))
           : _points ? std::optional(_points->GetTeamScore(team))
           : _flag   ? std::optional(CountAlive(team))
                     : std::nullopt;
}

std::string ScoreLine::ToText() const {
    if (const auto alpha = ScoreOf(core::EPlayerTeam::Alpha)) {
        return core::Format("Alpha {0} : {1} Bravo{2}", *alpha, *ScoreOf(core::EPlayerTeam::Bravo),
                            _flag && !_teams && !_points ? " alive" : "");
    }
    return LeadersFor({});
}

std::string ScoreLine::LeadersFor(core::EntityId reader, std::string_view readersName) const {
    constexpr size_t Named = 3;
    std::string line;
    bool isReaderNamed = reader.IsNull() || !_players;
    for (size_t i = 0; _players && i < std::min(Named, _players->GetSortedScores().size()); ++i) {
        const PlayerScoreData& player = _players->GetSortedScores()[i];
        isReaderNamed |= player.Id == reader;
        line += core::Format("{0}{1} {2}", i == 0 ? "" : ", ",
                             player.Id == reader ? readersName : _profiles.Get(player.Id)->Nickname, player.Score);
    }
    if (!isReaderNamed) {
        line += core::Format("{0}{1} {2}", line.empty() ? "" : "   ", readersName, _players->GetPlayerScore(reader));
    }
    return line;
}

int32_t ScoreLine::CountAlive(core::EPlayerTeam team) const {
    int32_t alive = 0;
    for (const players::Character& character : _characters.Values()) {
        alive += character.Team == team && IsAlive(character);
    }
    return alive;
}

} // namespace match
