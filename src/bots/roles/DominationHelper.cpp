/*
 * Chooses the capture point a bot should head for: invaders get points that their team doesn't
 * hold, defenders those that it does. Both choices use FindNearest, with CountSentTo to limit
 * crowding, and record the result in _sentTo, which later calls count.
 */
#include "bots/roles/DominationHelper.h"

#include "physics/PhysTransform.h"

namespace bots {

using core::EntityId;
using match::CapturePoint;

template <class F>
std::optional<FoundCapturePoint> AiDominationHelper::FindNearest(EntityId bot, F predicate) const {
    const core::Vector3& feet = _entities.Get<physics::PhysTransform>(bot)->Position();
    std::optional<FoundCapturePoint> best;
    float nearest = std::numeric_limits<float>::max();
    for (auto [id, point] : _entities.All<CapturePoint>()) {
        const core::Vector3& position = _entities.Get<physics::PhysTransform>(id)->Position();
        const float distance = feet.distance2(position);
        // Squared distances give the same order as real ones. The predicate, which may count bots,
        // runs only for points nearer than the best so far.
        if (distance < nearest && predicate(id, point)) {
            best = {id, position};
            nearest = distance;
        }
    }
    return best;
}

template <class F>
int AiDominationHelper::CountSentTo(EntityId point, F isCounted) const {
    int count = 0;
    for (const auto& [player, target] : _sentTo) {
        count += target == point && isCounted(player);
    }
    return count;
}

std::optional<FoundCapturePoint> AiDominationHelper::GetInvaderPriorityPoint(EntityId bot) {
    constexpr int MaxBotsPerPoint = 3;
    if (_entities.Get<AiComponent>(bot)->Role != EBotRole::Invader) {
        return std::nullopt;
    }
    const game::EPlayerTeam team = TeamOf(bot);
    const EntityId target = core::GetValueOrDefault(_sentTo, bot);
    // An invader keeps its target until its team holds it, even if another point is nearer by now.
    if (const auto* point = _entities.TryGet<CapturePoint>(target); point && point->CurrentTeam != team) {
        return FoundCapturePoint{target, _entities.Get<physics::PhysTransform>(target)->Position()};
    }
    const auto found = FindNearest(bot, [&](EntityId id, const CapturePoint& point) {
        return point.CurrentTeam != team &&
               CountSentTo(id, [&](EntityId other) { return TeamOf(other) == team; }) < MaxBotsPerPoint;
    });
    // If nothing is found, the old entry stays, so the bot returns to that point if its team loses
    // it.
    if (found) {
        _sentTo.Set(bot, found->Id);
    }
    return found;
}

std::optional<FoundCapturePoint> AiDominationHelper::GetDefenderPriorityPoint(EntityId bot) {
    constexpr int MaxBotsPerPoint = 3;
    if (_entities.Get<AiComponent>(bot)->Role != EBotRole::Defender) {
        return std::nullopt;
    }
    const game::EPlayerTeam team = TeamOf(bot);
    const auto isDefender = [&](EntityId id) { return _entities.Get<AiComponent>(id)->Role == EBotRole::Defender; };
    const auto found = FindNearest(bot, [&](EntityId id, const CapturePoint& point) {
        return point.CurrentTeam == team && CountSentTo(id, isDefender) < MaxBotsPerPoint;
    });
    // Also written without a result: Null clears the old entry, so the bot no longer counts
    // towards that point's limit.
    _sentTo.Set(bot, found ? found->Id : EntityId::Null);
    return found;
}

std::optional<FoundCapturePoint> AiDominationHelper::GetNearestCapturePoint(EntityId bot) const {
    // Ignores teams and limits, and leaves _sentTo alone.
    return FindNearest(bot, [](EntityId, const CapturePoint&) { return true; });
}

} // namespace bots
