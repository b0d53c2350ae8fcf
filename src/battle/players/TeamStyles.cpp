/*
 * Chooses colours from the local player's point of view: by side in team modes, and by player id
 * in free-for-all modes.
 */
#include "battle/players/TeamStyles.h"

namespace battle {

using game::EPlayerTeam;

const TeamUiStyle& TeamColorStyleProvider::GetTeamStyle(EPlayerTeam team) const {
    if (!game::IsFreeForAll(_mode.CurrentGameMode())) {
        team = team == _localTeam.GetTeam() ? EPlayerTeam::Bravo : EPlayerTeam::Alpha;
    }
    return _styles.Get(team);
}

const TeamUiStyle& TeamColorStyleProvider::GetPlayerStyle(core::EntityId player) const {
    const players::Profile* profile = _profiles.TryGet(player);
    if (!profile || !game::IsFreeForAll(_mode.CurrentGameMode())) {
        return GetTeamStyle(profile ? profile->PlayerTeam : EPlayerTeam::None);
    }
    const std::vector<TeamUiStyle>& players = _styles.Players;
    // Id 1 gets index 0. With ten colours, id 11 wraps round to index 0 again, and ids below 1 are
    // raised to it.
    return players[static_cast<size_t>(std::max(profile->Id.Value - 1, 0)) % players.size()];
}

} // namespace battle
