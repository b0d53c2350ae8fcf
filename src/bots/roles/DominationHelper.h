#pragma once

#include "bots/AiComponent.h"
#include "bots/Autopilot.h"
#include "core/collections/Collections.h"
#include "core/container/Implements.h"
#include "core/math/Vectors.h"
#include "match/modes/CapturePoints.h"
#include "players/signals/PlayerListeners.h"

#include <optional>

namespace bots {

struct FoundCapturePoint {
    core::EntityId Id;
    core::Vector3 Position;
};

/// Sends a few bots to each capture point, and remembers which bot was sent where.
class AiDominationHelper final : public core::Implements<players::IPlayerDeadListener, IBotControlListener> {
public:
    explicit AiDominationHelper(core::EntitiesContext& entities) : _entities(entities) {}

    /// Returns the nearest point that an invader's team doesn't hold, except points to which three teammates have
    /// already been sent. Keeps returning the same point until the team holds it. Returns nullopt if the bot isn't an
    /// invader.
    std::optional<FoundCapturePoint> GetInvaderPriorityPoint(core::EntityId bot);
    /// Returns the nearest point that a defender's team holds, except points to which three defenders, including this
    /// bot, have already been sent. Returns nullopt if the bot isn't a defender.
    std::optional<FoundCapturePoint> GetDefenderPriorityPoint(core::EntityId bot);
    std::optional<FoundCapturePoint> GetNearestCapturePoint(core::EntityId bot) const;

    void OnPlayerDead(const players::PlayerDeadSignal& signal) override { _sentTo.Remove(signal.Player.EntityId); }
    void OnBotControlEnded(core::EntityId bot) override { _sentTo.Remove(bot); }

private:
    template <class F>
    std::optional<FoundCapturePoint> FindNearest(core::EntityId bot, F predicate) const;
    template <class F>
    int CountSentTo(core::EntityId point, F isCounted) const;
    game::EPlayerTeam TeamOf(core::EntityId player) const { return players::GetCharacter(_entities, player).Team; }

    core::EntitiesContext& _entities;
    core::Dictionary<core::EntityId, core::EntityId> _sentTo; // capture point that each bot was sent to
};

} // namespace bots
