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

/// Sends bots to the points of a match, a few to each, and remembers whom it sent where.
class AiDominationHelper final : public core::Implements<players::IPlayerDeadListener, IBotControlListener> {
public:
    explicit AiDominationHelper(core::EntitiesContext& entities) : _entities(entities) {}

    /// The nearest point that an invader's team doesn't hold, and the same again until the team does.
    std::optional<FoundCapturePoint> GetInvaderPriorityPoint(core::EntityId bot);
    /// The nearest point that a defender's team holds.
    std::optional<FoundCapturePoint> GetDefenderPriorityPoint(core::EntityId bot);
    std::optional<FoundCapturePoint> GetNearestCapturePoint(core::EntityId bot) const;

    void OnPlayerDead(const players::PlayerDeadSignal& signal) override { _sentTo.Remove(signal.Player.EntityId); }
    void OnBotControlEnded(core::EntityId bot) override { _sentTo.Remove(bot); }

private:
    template <class F>
    std::optional<FoundCapturePoint> FindNearest(core::EntityId bot, F isWanted) const;
    template <class F>
    int CountSentTo(core::EntityId point, F isCounted) const;
    game::EPlayerTeam TeamOf(core::EntityId player) const { return players::GetCharacter(_entities, player).Team; }

    core::EntitiesContext& _entities;
    core::Dictionary<core::EntityId, core::EntityId> _sentTo; // from bot to point
};

} // namespace bots
