/*
 * Steers living bots in a fight through look input and attack commands. In each update a bot
 * searches anew for its nearest visible enemy, so no target is remembered between updates. Fight
 * then turns it by a limited angle and attacks once the aim is close.
 */
#include "match/standins/ScriptedFighters.h"

#include "core/math/Angles.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"
#include "players/registry/Players.h"

namespace match {

void ScriptedFighters::EarlyUpdate(float deltaTime) {
    for (auto [id, player] : _entities.All<players::Player>()) {
        const auto* character = _entities.Get<players::Character>(id);
        if (player.Type != players::EPlayerType::Bot || !character || IsDead(*character)) {
            continue;
        }
        if (const auto way = FindWayToEnemy(id)) {
            Fight(id, *way, deltaTime);
        }
    }
}

std::optional<core::Vector3> ScriptedFighters::FindWayToEnemy(core::EntityId bot) const {
    constexpr float Sight = 30; // metres
    const core::Vector3& eye = _entities.Get<players::Body>(bot)->Aim.Origin;
    std::optional<core::Vector3> nearest;
    for (auto [id, other] : _entities.All<players::Player>()) {
        if (id == bot || !_damageables.IsNotDeadAndIsEnemy(id, bot)) {
            continue;
        }
        const core::Vector3 middle =
            _entities.Get<physics::PhysTransform>(id)->Position() + players::BodyConst::CenterOffset;
        const core::Vector3 way = middle - eye;
        const float distance = way.length();
        // The limit is 30 at first, then the distance of the best enemy so far. The ray comes
        // last, so it is cast just for enemies who would win.
        if (distance < (nearest ? nearest->length() : Sight) && _damageables.IsAtNormalDistance(bot, distance) &&
            _vision.IsUnobstructed(eye, middle)) {
            nearest = way;
        }
    }
    return nearest;
}

void ScriptedFighters::Fight(core::EntityId bot, const core::Vector3& wayToEnemy, float deltaTime) {
    constexpr float TurnPerSecond = 180; // degrees
    constexpr float GoodEnough = 3;      // degrees
    const core::Vector2 look = _entities.Get<players::Body>(bot)->Look;
    // Yaw 0 looks along +z and grows towards +x, hence x before z.
    const float yaw = core::trig::Atan2(wayToEnemy.x(), wayToEnemy.z()) * core::DegreesPerRadian;
    const float pitch =
        core::trig::Atan2(wayToEnemy.y(), std::hypot(wayToEnemy.x(), wayToEnemy.z())) * core::DegreesPerRadian;
    // The remainder takes the short way round: from a look of 170 to a yaw of -170 the difference
    // is -340, which becomes 20. Pitch doesn't wrap, so it is a plain difference.
    const core::Vector2 turn{std::remainder(yaw - look.x, 360.0f), pitch - look.y};
    // At 0.02 s this is 3.6 degrees on each axis.
    const float most = TurnPerSecond * deltaTime;
    if (!players::IsEmpty(turn)) {
        _input.SetLookInput(bot, {std::clamp(turn.x, -most, most), std::clamp(turn.y, -most, most)}, deltaTime);
    }
    // Judged by the turn that was needed before this update's look input.
    if (turn.Length() < GoodEnough) {
        _input.SetInputCommand(bot, players::EInputCommand::Attack);
    }
}

} // namespace match
