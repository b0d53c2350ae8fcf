#pragma once

#include "core/collections/Dictionary.h"
#include "core/ids/Ids.h"
#include "core/runtime/Event.h"
#include "game/ids/PlayerTeam.h"

#include <boost/describe.hpp>

#include <vector>

// Interfaces to the scores of a match.

namespace match {

enum class ERoundResult { Win, Lose, Draw };
BOOST_DESCRIBE_ENUM(ERoundResult, Win, Lose, Draw)

constexpr bool IsWin(ERoundResult result) {
    return result == ERoundResult::Win;
}
constexpr bool IsLose(ERoundResult result) {
    return result == ERoundResult::Lose;
}

/// Raised when a player scores, with the player's id and the points added.
using PlayerScoreEvent = core::Event<core::EntityId, int32_t>;

class ITeamStatistics {
public:
    virtual ~ITeamStatistics() = default;
    virtual int32_t GetTeamScore(game::EPlayerTeam team) const = 0;
    virtual const PlayerScoreEvent& OnPlayerScoreAdd() const = 0;
    virtual bool IsEnabled() const = 0;
    /// While disabled, kills don't score.
    virtual void SetEnabled(bool enabled) = 0;
};

struct PlayerScoreData {
    core::EntityId Id;
    int32_t Score = 0;

    bool operator==(const PlayerScoreData&) const = default;
};

class ISoloDeathmatchStatistics {
public:
    virtual ~ISoloDeathmatchStatistics() = default;
    virtual int32_t GetPlayerScore(core::EntityId id) const = 0;
    /// Returns the scores, highest first. Among equal scores, the player who scored last comes first.
    virtual const std::vector<PlayerScoreData>& GetSortedScores() const = 0;
};

class IDominationScoreController {
public:
    virtual ~IDominationScoreController() = default;
    /// Returns the scores of all teams that have scored, in the order in which they first scored.
    virtual const core::Dictionary<game::EPlayerTeam, int32_t>& TeamScore() const = 0;
    virtual const core::Event<>& OnPointLimitReached() const = 0;
    virtual int32_t GetTeamScore(game::EPlayerTeam team) const = 0;
    /// Adds points up to the limit. Scoring ends when a team reaches it.
    virtual void AddScore(game::EPlayerTeam team, int32_t score) = 0;
};

} // namespace match
