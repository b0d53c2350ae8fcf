/*
 * Corrects the stick input of living bots that are about to touch a living person on their team.
 * GetMovement turns the input already set for the bot into a direction in the world, MakeWay and
 * then StopPushing adjust it, and StickTowards turns the result back into input. The AI's input
 * must therefore be in place before this runs. Between frames, only a timer per bot is kept, which
 * lets a bot push once it has been held up for too long.
 */
#include "bots/steering/PersonalSpace.h"

#include "bots/navigation/PathFollowing.h"
#include "core/math/QuaternionUtility.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "players/movement/PlayerRigidbody.h"

#include <cmath>

namespace bots {

using core::Vector3;

static constexpr float Touch = 2 * players::BodyConst::PlayerRadius; // metres between the middles of touching bodies
static constexpr float Space = Touch + 0.3f; // metres that bots keep from the middle of a person

static Vector3 Flat(const Vector3& vector) {
    return {vector.x(), 0, vector.z()};
}

void PersonalSpaceController::EarlyUpdate(float) {
    for (const players::Player& player : _entities.Values<players::Player>()) {
        const auto* person = _entities.TryGet<players::Character>(player.EntityId);
        if (!IsPerson(player) || !person || IsDead(*person) || person->Team == game::EPlayerTeam::None) {
            continue;
        }
        for (const AiComponent& bot : _entities.Values<AiComponent>()) {
            const players::Character& character = players::GetCharacter(_entities, bot.EntityId);
            if (bot.EntityId != player.EntityId && IsAlive(character) && IsFriend(*person, character)) {
                GiveRoom(bot, player.EntityId);
            }
        }
    }
}

void PersonalSpaceController::GiveRoom(const AiComponent& bot, core::EntityId person) {
    constexpr float SecondsAhead = 0.45f; // enough to step aside
    const auto& own = *_entities.Get<players::PlayerRigidbody>(bot.EntityId);
    const Vector3 offset = bot.Transform->Position() - _entities.Get<physics::PhysTransform>(person)->Position();
    const float distance = Flat(offset).length();
    // The direction below is divided by this distance, so it must not be zero. A height difference
    // of more than one body means that the two can't touch.
    if (distance < 0.01f || std::abs(offset.y()) > players::BodyConst::PlayerHeight) {
        return;
    }
    const Vector3 away = Flat(offset) / distance;
    const auto& other = *_entities.Get<players::PlayerRigidbody>(person);
    // Only closing speed widens the range. A person who runs at 4 m/s towards a standing bot
    // matters from 4 * 0.45 = 1.8 m beyond Space; if the two move apart, the range is just Space.
    const float approach = std::max(0.0f, (other.Velocity - own.Velocity).dot(away)); // metres per second
    const auto wanted = distance > Space + approach * SecondsAhead ? std::nullopt : GetMovement(_entities, bot);
    if (!wanted) {
        return;
    }
    // MakeWay comes first, because the step it chooses can itself lead into the person, and
    // StopPushing has to see that.
    Vector3 movement = MakeWay(bot, Flat(offset), Flat(other.MoveImpulse), *wanted);
    if (distance < Space) {
        movement = StopPushing(bot, person, away, movement);
    }
    if (movement != *wanted) {
        constexpr float MinInput = 0.05f; // share of full stick input; not 0, because empty input logs a warning
        movement = movement.length() > MinInput ? movement : Vector3(away * MinInput);
        const core::Vector2 corrected =
            StickTowards(*bot.Transform, bot.Transform->Position() + movement, movement.length());
        _input.SetMoveInput(bot.EntityId, corrected, _clock.DeltaTime());
    }
}

Vector3 PersonalSpaceController::MakeWay(const AiComponent& bot, const Vector3& offset, const Vector3& walk,
                                         const Vector3& wanted) const {
    if (walk.fuzzyZero()) {
        return wanted;
    }
    const Vector3 way = walk.normalized();
    const Vector3 aside = offset - way * way.dot(offset);
    if (way.dot(offset) <= 0 || aside.length() >= Touch) {
        return wanted;
    }
    // The bot leaves on the side where it already is. Its own movement has little weight and
    // decides mainly when it is right in the middle of the person's way.
    const auto side = FindSide(bot, way, aside + wanted * 0.1f);
    return side ? Vector3(*side + wanted * 0.5f) : way;
}

Vector3 PersonalSpaceController::StopPushing(const AiComponent& bot, core::EntityId person, const Vector3& away,
                                             const Vector3& wanted) {
    // The part of the movement that goes towards the person. With `away` (1, 0, 0) and `wanted`
    // (-0.8, 0, 0.6) it is 0.8, and `along` keeps (0, 0, 0.6).
    const float push = -wanted.dot(away);
    if (push <= 0) {
        return wanted;
    }
    const Vector3 along = wanted + away * push;
    const auto* path = _entities.TryGet<PathFollowingComponent>(bot.EntityId);
    const Vector3& feet = _entities.Get<physics::PhysTransform>(person)->Position();
    const bool isPassing = path && !path->CurrentPath.empty() && Flat(path->Destination - feet).length() > Space;
    if (!isPassing) {
        return along;
    }
    // Asked only while the bot pushes on its way elsewhere, so that waiting beside a person at its
    // destination doesn't use up its patience.
    if (IsOutOfPatience(bot.EntityId)) {
        return wanted;
    }
    // True if the bot heads within 30 degrees of the person, where sliding along them would leave
    // less than half its speed.
    const bool isHeadOn = along.length() < 0.5f * wanted.length();
    const auto side = isHeadOn ? FindSide(bot, away, along) : std::nullopt;
    return side ? Vector3(*side * wanted.length()) : along;
}

std::optional<Vector3> PersonalSpaceController::FindSide(const AiComponent& bot, const Vector3& way,
                                                         const Vector3& preferred) const {
    constexpr float MinSpace = 0.3f; // metres that must be free next to the bot
    const Vector3 right(way.z(), 0, -way.x());
    const Vector3 nearest = preferred.dot(right) < 0 ? Vector3(-right) : right;
    for (const Vector3& side : {nearest, Vector3(-nearest)}) {
        const Vector3 relative = core::QuaternionUtility::Rotate(bot.Transform->Rotation().inverse(), side);
        if (_steering.TryMoveTo(bot.EntityId, relative, MinSpace)) {
            return side;
        }
    }
    return {};
}

// The calls themselves keep the timer running, so they must come in each frame of the obstruction.
// A bot that is blocked from second 10 on may push after 11.5, until no call has come for more
// than 0.5 seconds.
bool PersonalSpaceController::IsOutOfPatience(core::EntityId bot) {
    constexpr double MaxPause = 0.5; // seconds; after a longer pause, the bot is patient again
    constexpr double Patience = 1.5;
    const double now = _clock.Realtime();
    Wait& wait = _waits.GetOrAdd(bot);
    if (now - std::exchange(wait.last, now) > MaxPause) {
        wait.first = now;
    }
    return now - wait.first > Patience;
}

} // namespace bots
