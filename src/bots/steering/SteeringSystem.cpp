/*
 * Converts between points in the world and stick input, and tests whether bots have room for a
 * short step. Update points the stick at the bot's destination with StickTowards, lets
 * KeepDistance bend it away from a close enemy and passes the result to the input handler.
 * GetMovement goes the opposite way, from stick to world direction. In all of them, stick x is the
 * bot's right and stick y is its local z axis. TryMoveTo only looks and never moves the bot.
 */
#include "bots/steering/SteeringSystem.h"

#include "bots/AiComponent.h"
#include "bots/navigation/PathFollowing.h"
#include "bots/senses/SensoryMemory.h"
#include "core/math/QuaternionUtility.h"
#include "physics/PhysTransform.h"
#include "physics/queries/LayerMasks.h"
#include "players/bodies/Body.h"
#include "players/input/PlayerInput.h"
#include "players/movement/PlayerRigidbody.h"
#include "weapons/Weapons.h"

namespace bots {

using players::BodyConst::CenterOffset;
using players::BodyConst::PlayerRadius;

core::Vector2 StickTowards(const physics::PhysTransform& player, const core::Vector3& point, float speedMultiplier) {
    core::Vector3 offset = point - player.Position();
    offset.setY(0);
    if (offset.fuzzyZero()) {
        return {};
    }
    // The offset is normalized, so the input is as strong for near points as for far ones. For a
    // bot that faces the point, the result is (0, 1) times the multiplier.
    const core::Vector3 local = core::QuaternionUtility::Rotate(player.Rotation().inverse(), offset.normalized());
    return core::Vector2{local.x(), local.z()} * speedMultiplier;
}

std::optional<core::Vector3> GetMovement(const core::EntitiesContext& entities, const AiComponent& bot) {
    const auto* path = entities.TryGet<PathFollowingComponent>(bot.EntityId);
    const bool isLeaping =
        (path && IsLeaping(*path)) || !entities.Get<players::PlayerRigidbody>(bot.EntityId)->IsGrounded;
    if (isLeaping || !bot.CurrentProperties.Movement) {
        return {};
    }
    const core::Vector2 stick = entities.Get<players::PlayerInput>(bot.EntityId)->MoveInput;
    // The length of the stick input is kept, so a half-pressed stick gives a vector of length 0.5.
    return core::QuaternionUtility::Rotate(bot.Transform->Rotation(), {stick.x, 0, stick.y});
}

core::Vector2 KeepDistance(const core::EntitiesContext& entities, core::EntityId bot, core::Vector2 stick) {
    constexpr float Nearest = 2; // metres; bots back away from enemies who are closer
    // Share of full stick input; standing still isn't enough if the enemy is approaching.
    constexpr float Retreat = 0.7f;
    const auto* ai = entities.TryGet<AiComponent>(bot);
    if (ai && !ai->CurrentProperties.Movement) {
        return {};
    }
    const auto* hands = entities.TryGet<weapons::Weapon>(bot);
    const auto* enemy = ai && ai->SensoryMemory
                            ? entities.TryGet<physics::PhysTransform>(ai->SensoryMemory->CurrentEnemyTarget)
                            : nullptr;
    const auto* weapon = hands ? hands->WeaponInstance.get() : nullptr;
    // A non-null enemy implies a non-null `ai`, so the enemy must be checked first.
    if (!enemy || ai->IsQuickAttack || !weapon || IsMeleeOrFists(weapon)) {
        return stick;
    }
    const physics::PhysTransform& self = *entities.Get<physics::PhysTransform>(bot);
    if (self.Position().distance2(enemy->Position()) > Nearest * Nearest) {
        return stick;
    }
    const core::Vector2 offset = StickTowards(self, enemy->Position(), 1);
    const float nearer = stick.x * offset.x + stick.y * offset.y;
    // Takes out the movement towards the enemy and adds the retreat. With the enemy straight
    // ahead, stick (0, 1) becomes (0, 1 - 1.7) = (0, -0.7), and (1, 0) becomes (1, -0.7). A bot
    // that already retreats with (0, -1) keeps its input, because -1 + 0.7 is below zero.
    return stick - offset * std::max(nearer + Retreat, 0.0f);
}

bool SteeringSystem::IsDestinationReached(core::EntityId bot) const {
    constexpr float Near = 0.5f;
    return _entities.Get<physics::PhysTransform>(bot)->Position().distance(
               _entities.Get<AiSteering>(bot)->Destination) < Near;
}

void SteeringSystem::Update(core::EntityId bot) {
    const auto& steering = *_entities.Get<AiSteering>(bot);
    const auto& transform = *_entities.Get<physics::PhysTransform>(bot);
    const core::Vector2 stick = StickTowards(transform, steering.Destination, steering.SpeedMultiplier);
    // Empty input isn't sent, because it would log a warning.
    if (const core::Vector2 kept = KeepDistance(_entities, bot, stick); !players::IsEmpty(kept)) {
        _input.SetMoveInput(bot, kept, _clock.DeltaTime());
    }
}

std::optional<core::Vector3> SteeringSystem::TryMoveTo(core::EntityId bot, const core::Vector3& relativeDirection,
                                                       float distance) const {
    const auto& transform = *_entities.Get<physics::PhysTransform>(bot);
    const core::Vector3 direction = core::QuaternionUtility::Rotate(transform.Rotation(), relativeDirection);
    const core::Vector3 step = transform.Position() + direction * distance;
    // The test goes one radius beyond the step, so there must be ground a little past the place
    // where the bot would stand. The returned point leaves this extra out and keeps the bot's
    // current height.
    if (!CanMoveTo(transform.Position(), step + direction * PlayerRadius)) {
        return {};
    }
    return step;
}

bool SteeringSystem::CanMoveTo(const core::Vector3& from, const core::Vector3& to) const {
    constexpr float DeepestDrop = 0.3f;
    constexpr float LowestObstacle = 0.1f; // otherwise the ground would count as an obstacle
    const int obstacles = physics::LayerMasks::Obstacles();

    const core::Vector3 offset = to - from;
    // From the middle of the body to the middle of each rounded end; with the radius added at both
    // ends, the capsule is exactly PlayerHeight tall.
    const core::Vector3 halfAxis(0, players::BodyConst::PlayerHeight / 2 - PlayerRadius, 0);
    const core::Vector3 center = from + CenterOffset + core::Vector3(0, LowestObstacle, 0);
    physics::RaycastHitResult hit;
    if (_physics.CapsuleCast(center + halfAxis, center - halfAxis, PlayerRadius, offset.normalized(), hit,
                             offset.length(), obstacles)) {
        return false;
    }
    // The bottom of the sphere starts CenterOffset.y() - PlayerRadius above the feet. Lowering it
    // by that much reaches foot level, and the rest accepts ground up to 0.3 m below.
    return _physics.SphereCast(to + CenterOffset, PlayerRadius, {0, -1, 0}, hit,
                               CenterOffset.y() - PlayerRadius + DeepestDrop, obstacles);
}

} // namespace bots
