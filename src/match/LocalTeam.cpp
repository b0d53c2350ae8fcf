/*
 * Answers which team the local player is on, who opposes them and what a given winner means for
 * them. The local character is looked up again on each call, so a player who joins later or
 * changes team is seen without any notification. Before they join, both teams come out as None.
 */
#include "match/LocalTeam.h"

#include "core/logging/Logger.h"

namespace match {

using game::EPlayerTeam;

EPlayerTeam EnemyOf(EPlayerTeam team) {
    return team == EPlayerTeam::Alpha   ? EPlayerTeam::Bravo
           : team == EPlayerTeam::Bravo ? EPlayerTeam::Alpha
                                        : EPlayerTeam::None;
}

HeadCount CountTeam(const players::ICharacterDatabase& characters, EPlayerTeam team) {
    HeadCount count;
    for (const players::Character& character : characters.Values()) {
        count.All += character.Team == team;
        count.Alive += character.Team == team && !HasDied(character);
    }
    return count;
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
        // The first character who isn't a friend decides the answer, so no enemy team is known
        // until an opponent is in the database.
        if (!IsFriend(*local, character)) {
            return character.Team;
        }
    }
    core::Logger::LogWarning("Couldn't find enemy team for player: {0}", _localPlayer.EntityId());
    return EPlayerTeam::None;
}

ERoundResult LocalPlayerTeamProvider::GetRoundResult(EPlayerTeam winnerTeam) const {
    if (_matchStatus.IsFreeForAll()) {
        return _matchStatus.Of(_localPlayer.EntityId()).Result();
    }
    // The draw has to be checked first: GetTeam() is None until the player has joined, and a
    // winner of None would otherwise count as their win.
    return winnerTeam == EPlayerTeam::None ? ERoundResult::Draw
           : winnerTeam == GetTeam()       ? ERoundResult::Win
                                           : ERoundResult::Lose;
}

} // namespace match
