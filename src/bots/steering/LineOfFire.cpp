#include "bots/steering/LineOfFire.h"

#include "core/math/QuaternionUtility.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "players/movement/PlayerRigidbody.h"
#include "players/registry/Players.h"

#include <cmath>

namespace bots {

using players::BodyConst::HeadOffset;

static constexpr float Reach = 35; // length of a line of fire, in metres

void LineOfFireController::OnWeaponAttack(const weapons::WeaponAttackSignal& signal) {
    const auto* player = _entities.TryGet<players::Player>(signal.PlayerId);
    if (player && IsPerson(*player) && !signal.IsMeleeAttack) {
        AddLine(signal.PlayerId, core::EntityId::Null);
    }
}

void LineOfFireController::AddLine(core::EntityId shooter, core::EntityId enemy) {
    constexpr double Memory = 1.5; // seconds for which a line of fire is remembered
    const auto known =
        std::ranges::find_if(_lines, [&](const Line& line) { return line.shooter == shooter && line.enemy == enemy; });
    Line& line = known == _lines.end() ? _lines.emplace_back(Line{shooter, enemy}) : *known;
    line.until = _clock.Realtime() + Memory;
}

void LineOfFireController::EarlyUpdate(float) {
    constexpr double Pause = 0.1; // seconds between two checks for enemies
    if (_clock.Realtime() >= _nextLook) {
        _nextLook = _clock.Realtime() + Pause;
        std::erase_if(_lines, [this](const Line& line) { return line.until < _clock.Realtime(); });
        LookForEnemies();
    }
    if (_lines.empty()) {
        return;
    }
    for (const AiComponent& bot : _entities.Values<AiComponent>()) {
        const players::Character& character = players::GetCharacter(_entities, bot.EntityId);
        std::optional<RelativePosition> nearest;
        for (const Line& line : _lines) {
            const auto* shooter = _entities.TryGet<players::Character>(line.shooter);
            if (line.shooter == bot.EntityId || !shooter || IsDead(*shooter) || IsDead(character) ||
                !IsFriend(*shooter, character)) {
                continue;
            }
            const auto position = GetRelativePosition(line, bot);
            if (position && (!nearest || position->distance < nearest->distance)) {
                nearest = position;
            }
        }
        if (nearest) {
            MoveOutOfLine(bot, *nearest);
        }
    }
}

void LineOfFireController::LookForEnemies() {
    constexpr float Angle = 90; // degrees; about as much as players see on the screen
    std::vector<core::EntityId> enemies;
    std::vector<core::EntityId> seen;
    for (const players::Player& player : _entities.Values<players::Player>()) {
        const auto* self = _entities.TryGet<players::Character>(player.EntityId);
        if (!IsPerson(player) || !self || IsDead(*self) || self->Team == game::EPlayerTeam::None) {
            continue;
        }
        enemies.clear();
        seen.clear();
        for (const auto& [id, other] : _entities.All<players::Character>()) {
            if (IsAlive(other) && !IsFriend(*self, other)) {
                enemies.push_back(id);
            }
        }
        _vision.CheckVision(player.EntityId, enemies, seen, Reach, Angle, false);
        for (const core::EntityId enemy : seen) {
            AddLine(player.EntityId, enemy);
        }
    }
}

std::optional<LineOfFireController::RelativePosition>
LineOfFireController::GetRelativePosition(const Line& line, const AiComponent& bot) const {
    constexpr float Margin = 0.3f; // metres; shots this close above or below a body still endanger it
    // Seconds to look ahead, so that bots running through the line continue to the other side.
    constexpr float Ahead = 0.25f;
    constexpr float MinDrift = 2; // metres per second
    const core::Ray& aim = _entities.Get<players::Body>(line.shooter)->Aim;
    const auto* enemy = _entities.TryGet<physics::PhysTransform>(line.enemy);
    const core::Vector3 shot = enemy ? enemy->Position() + HeadOffset - aim.Origin : aim.Direction * Reach;
    const float length = std::hypot(shot.x(), shot.z());
    if (length < 1) { // almost vertical, or the enemy is too close
        return {};
    }
    const core::Vector3 ahead(shot.x() / length, 0, shot.z() / length);
    const core::Vector3 toBot = bot.Transform->Position() - aim.Origin;
    const float along = toBot.dot(ahead);
    const float height = shot.y() / length * along - toBot.y(); // height of the shot above the bot's feet
    if (along < 0 || along > length || height < -Margin || height > players::BodyConst::PlayerHeight + Margin) {
        return {};
    }
    const core::Vector3 right(ahead.z(), 0, -ahead.x());
    const float offset = toBot.dot(right);
    const auto speed = [&](core::EntityId id) {
        const auto* body = _entities.TryGet<players::PlayerRigidbody>(id);
        return body ? body->Velocity.dot(right) : 0;
    };
    const float drift = std::lerp(speed(line.shooter), speed(line.enemy), along / length);
    const bool isMoving = std::abs(drift) > MinDrift;
    // If the line moves sideways, bots that step out in the same direction would stay inside.
    const float next = isMoving ? -drift : offset + speed(bot.EntityId) * Ahead;
    return RelativePosition{ahead, next < 0 ? core::Vector3(-right) : right, std::abs(offset), isMoving};
}

void LineOfFireController::MoveOutOfLine(const AiComponent& bot, const RelativePosition& line) {
    constexpr float BodyWidth = 0.8f; // metres to each side of the line that must be free
    constexpr float Margin = 0.8f;
    const core::EntityId id = bot.EntityId;
    const auto movement = line.distance > BodyWidth + Margin ? std::nullopt : GetMovement(_entities, bot);
    if (!movement) {
        return;
    }
    const core::Vector3 along = line.ahead * movement->dot(line.ahead);
    const bool isInside = line.distance < BodyWidth;
    if (!isInside && movement->dot(line.outwards) >= 0) {
        return;
    }
    constexpr double MaxPause = 0.6; // seconds; if the last correction was longer ago, this one begins a new movement
    constexpr double MaxWait = 2;
    const double now = _clock.Realtime();
    Step& step = _steps.GetOrAdd(id);
    if (now - std::exchange(step.last, now) > MaxPause) {
        step = {now, now, {}};
    }
    if (isInside) {
        step.outwards = ChooseSide(bot, line.outwards, line.isMoving ? core::Vector3(0, 0, 0) : step.outwards);
        Move(id, along * 0.5f + step.outwards);
    } else if (now - step.first < MaxWait) {
        constexpr float MinInput = 0.05f; // share of full stick input; not 0, because empty input logs a warning
        Move(id, along + line.ahead * MinInput);
    }
}

core::Vector3 LineOfFireController::ChooseSide(const AiComponent& bot, const core::Vector3& nearest,
                                               const core::Vector3& previous) const {
    constexpr float MinSpace = 0.5f; // metres that must be free next to the bot on the chosen side
    const core::Vector3 side = nearest.dot(previous) < 0 ? core::Vector3(-nearest) : nearest;
    const core::Vector3 relative = core::QuaternionUtility::Rotate(bot.Transform->Rotation().inverse(), side);
    const bool isFree = _steering.TryMoveTo(bot.EntityId, relative, MinSpace) ||
                        !_steering.TryMoveTo(bot.EntityId, -relative, MinSpace);
    return isFree ? side : core::Vector3(-side);
}

void LineOfFireController::Move(core::EntityId bot, const core::Vector3& direction) {
    const core::Quaternion& stance = _entities.Get<physics::PhysTransform>(bot)->Rotation();
    const core::Vector3 relative = core::QuaternionUtility::Rotate(stance.inverse(), direction);
    _input.SetMoveInput(bot, {relative.x(), relative.z()}, _clock.DeltaTime());
}

} // namespace bots
