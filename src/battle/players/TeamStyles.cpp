#include "battle/players/TeamStyles.h"

namespace battle {

using core::EPlayerTeam;
using match::ERoundResult;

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

platform::Color TeamColorStyleProvider::GetPlayerColor(core::EntityId player) const {
    // Strong, and far apart from each other and the maps; the first is the local player's.
    static constexpr platform::Color colors[] = {{0.10f, 0.40f, 0.98f}, {0.98f, 0.16f, 0.10f}, {0.98f, 0.80f, 0.04f},
                                                 {0.50f, 0.16f, 0.86f}, {0.06f, 0.72f, 0.24f}, {0.96f, 0.30f, 0.66f},
                                                 {0.04f, 0.76f, 0.86f}, {0.98f, 0.50f, 0.04f}, {0.92f, 0.94f, 0.96f},
                                                 {0.09f, 0.10f, 0.20f}};
    const players::Profile* profile = _profiles.TryGet(player);
    if (!profile || _mode.CurrentGameMode() != core::EGameMode::SoloDeathmatch) {
        return GetTeamColor(profile ? profile->PlayerTeam : EPlayerTeam::None);
    }
    return colors[static_cast<size_t>(std::max(profile->Id.Value - 1, 0)) % std::size(colors)];
}

const players::Character* LocalPlayerTeamProvider::Local() const {
    return _characters.TryGet(_localPlayer.EntityId());
}

EPlayerTeam LocalPlayerTeamProvider::GetTeam() const {
    const players::Character* local = Local();
    return local ? local->Team : EPlayerTeam::None;
}

EPlayerTeam LocalPlayerTeamProvider::GetEnemyTeam() const {
    const players::Character* local = Local();
    if (!local) {
        return EPlayerTeam::None;
    }
    for (const players::Character& character : _characters.Values()) {
        if (!IsFriend(*local, character)) {
            return character.Team;
        }
    }
    core::Logger::LogWarning("Couldn't find enemy team for player: {0}", _localPlayer.EntityId());
    return EPlayerTeam::None;
}

ERoundResult LocalPlayerTeamProvider::GetRoundResult(EPlayerTeam winnerTeam) const {
    if (_soloLeader) {
        const match::PlayerScoreData leader = _soloLeader->Leader();
        return leader.Score == 0                 ? ERoundResult::Draw
               : _localPlayer.IsLocal(leader.Id) ? ERoundResult::Win
                                                 : ERoundResult::Lose;
    }
    return winnerTeam == EPlayerTeam::None ? ERoundResult::Draw
           : winnerTeam == GetTeam()       ? ERoundResult::Win
                                           : ERoundResult::Lose;
}

} // namespace battle
