#include "battle/players/TeamStyles.h"

namespace battle {

using core::EPlayerTeam;

const TeamUiStyle& TeamUiStyleDatabase::Get(EPlayerTeam team) const {
    // Told apart by who doesn't see red or green, and from the sand, stone and wood of the maps.
    static const TeamUiStyle own{{0.10f, 0.40f, 0.98f}};
    static const TeamUiStyle others{{0.98f, 0.22f, 0.08f}};
    static const TeamUiStyle alone{{0.86f, 0.20f, 0.55f}};
    return team == EPlayerTeam::Bravo ? own : team == EPlayerTeam::None ? alone : others;
}

const TeamUiStyle& TeamColorStyleProvider::GetTeamStyle(EPlayerTeam team) const {
    if (_mode.CurrentGameMode() != core::EGameMode::SoloDeathmatch) {
        team = team == _localTeam.GetTeam() ? EPlayerTeam::Bravo : EPlayerTeam::Alpha;
    }
    return _styles.Get(team);
}

} // namespace battle
