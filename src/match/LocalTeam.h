#pragma once

#include "match/MatchStatus.h"
#include "players/character/Character.h"
#include "players/registry/LocalPlayer.h"

namespace match {

/// Returns the opposing team, or None if there isn't one.
game::EPlayerTeam EnemyOf(game::EPlayerTeam team);

/// The size of a team, and how many of its players are alive or haven't spawned yet.
struct HeadCount {
    int32_t All = 0;
    int32_t Alive = 0;
};
HeadCount CountTeam(const players::ICharacterDatabase& characters, game::EPlayerTeam team);

/// The teams as seen by the local player; None until the player has joined.
class ILocalPlayerTeamProvider {
public:
    virtual ~ILocalPlayerTeamProvider() = default;
    virtual game::EPlayerTeam GetTeam() const = 0;
    virtual game::EPlayerTeam GetEnemyTeam() const = 0;
    /// Returns the local player's result if this team wins; None means a draw. In free-for-all modes, returns the
    /// player's own result instead.
    virtual ERoundResult GetRoundResult(game::EPlayerTeam winnerTeam) const = 0;
};

class LocalPlayerTeamProvider final : public core::Implements<ILocalPlayerTeamProvider> {
public:
    LocalPlayerTeamProvider(const players::ILocalPlayerProvider& localPlayer,
                            const players::ICharacterDatabase& characters, const MatchStatus& matchStatus)
        : _localPlayer(localPlayer), _characters(characters), _matchStatus(matchStatus) {}

    game::EPlayerTeam GetTeam() const override;
    game::EPlayerTeam GetEnemyTeam() const override;
    ERoundResult GetRoundResult(game::EPlayerTeam winnerTeam) const override;

private:
    /// Returns the local player, or null until they have joined.
    const players::Character* Local() const;

    const players::ILocalPlayerProvider& _localPlayer;
    const players::ICharacterDatabase& _characters;
    const MatchStatus& _matchStatus;
};

} // namespace match
