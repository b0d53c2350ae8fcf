#include "battle/players/TeamStyles.h"

namespace battle {

using game::EPlayerTeam;

const TeamUiStyle& TeamUiStyleDatabase::Get(EPlayerTeam team) const {
    // Told apart by who doesn't see red or green, and from the sand, stone and wood of the maps.
    static const TeamUiStyle own{{0.10f, 0.40f, 0.98f}};
    static const TeamUiStyle others{{0.98f, 0.22f, 0.08f}};
    static const TeamUiStyle alone{{0.86f, 0.20f, 0.55f}};
    return team == EPlayerTeam::Bravo ? own : team == EPlayerTeam::None ? alone : others;
}

const TeamUiStyle& TeamColorStyleProvider::GetTeamStyle(EPlayerTeam team) const {
    if (!game::IsEachAlone(_mode.CurrentGameMode())) {
        team = team == _localTeam.GetTeam() ? EPlayerTeam::Bravo : EPlayerTeam::Alpha;
    }
    return _styles.Get(team);
}

platform::Color TeamColorStyleProvider::GetPlayerColor(core::EntityId player) const {
    // Strong, and far apart from each other and the maps; the first is the local player's.
    static constexpr platform::Color colors[] = {{0.10f, 0.40f, 0.98f}, {0.98f, 0.16f, 0.10f}, {0.98f, 0.80f, 0.04f},
                                                 {0.50f, 0.16f, 0.86f}, {0.06f, 0.72f, 0.24f}, {0.96f, 0.30f, 0.66f},
                                                 {0.04f, 0.76f, 0.86f}, {0.98f, 0.50f, 0.04f}, {0.92f, 0.94f, 0.96f},
                                                 {0.09f, 0.10f, 0.20f}};
    const players::Profile* profile = _profiles.TryGet(player);
    if (!profile || !game::IsEachAlone(_mode.CurrentGameMode())) {
        return GetTeamColor(profile ? profile->PlayerTeam : EPlayerTeam::None);
    }
    return colors[static_cast<size_t>(std::max(profile->Id.Value - 1, 0)) % std::size(colors)];
}

} // namespace battle
