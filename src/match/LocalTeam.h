#pragma once

#include "match/MatchStatus.h"
#include "players/character/Character.h"
#include "players/registry/LocalPlayer.h"

namespace match {

/// Who fights that team; None for who has none.
game::EPlayerTeam EnemyOf(game::EPlayerTeam team);

/// How many a team has, and how many of them live.
struct HeadCount {
    int32_t All = 0;
    int32_t Alive = 0;
};
HeadCount CountTeam(const players::ICharacterDatabase& characters, game::EPlayerTeam team);

/// The sides as the local player sees them; None until it has joined.
class ILocalPlayerTeamProvider {
public:
    virtual ~ILocalPlayerTeamProvider() = default;
    virtual game::EPlayerTeam GetTeam() const = 0;
    virtual game::EPlayerTeam GetEnemyTeam() const = 0;
    /// The result for the local player, once that team has won; None when nobody has. Where each is alone, as it has
    /// ended for that player.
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
    /// The local player; null until it has joined.
    const players::Character* Local() const;

    const players::ILocalPlayerProvider& _localPlayer;
    const players::ICharacterDatabase& _characters;
    const MatchStatus& _matchStatus;
};

} // namespace match
