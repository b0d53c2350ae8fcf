/*
 * Turns the state of a match into key presses and mouse movement, one frame at a time. Play is the
 * entry point: it looks for enemies, picks a goal and follows a path there, then either fights or
 * looks ahead, and finally moves the fingers on the movement keys. Paths are directions in the
 * world, while keys work relative to the view, so directions are rotated by the yaw in between.
 * The timers advance by a fixed frame length, so Play has to run exactly once per frame.
 */
#include "app/handling/KeyboardPlayer.h"

#include "app/handling/Range.h"
#include "bots/navigation/MapNavMesh.h"
#include "core/math/QuaternionUtility.h"
#include "match/MatchStatus.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"
#include "players/registry/LocalPlayer.h"
#include "weapons/Vision.h"

#include <algorithm>
#include <cmath>

namespace app {

using core::Vector2;
using core::Vector3;
using platform::Key;

static Vector3 Rotated(const Vector3& direction, float yaw) {
    return core::QuaternionUtility::Rotate(core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, yaw), direction);
}

// The player's id is read only here, so the local player must already exist. All four movement
// keys get a finger now, because later lookups use at, which throws for a missing key.
KeyboardPlayer::KeyboardPlayer(Game& game, int32_t seed, float frameSeconds)
    : _game(game),
      _random(seed),
      _frameSeconds(frameSeconds),
      _self(Get<players::ILocalPlayerProvider>().EntityId()),
      _fingers{{Key::W, {}}, {Key::A, {}}, {Key::S, {}}, {Key::D, {}}} {
    Input().CaptureMouse(true);
}

bool KeyboardPlayer::IsAlive() {
    return players::IsAlive(Of<players::Character>(_self));
}

const Vector3& KeyboardPlayer::Feet() {
    return Of<physics::PhysTransform>(_self).Position();
}

Vector3 KeyboardPlayer::HeldDirection() {
    const auto held = [&](Key key) { return _fingers.at(key).isDown ? 1.0f : 0.0f; };
    const Vector3 stick(held(Key::D) - held(Key::A), 0, held(Key::W) - held(Key::S));
    // Opposite keys cancel out, and a zero vector must not be normalized. W and D together give
    // 0.71 along each axis before the rotation into the world.
    return stick.fuzzyZero() ? stick : Rotated(stick.normalized(), Of<players::Body>(_self).Look.x);
}

void KeyboardPlayer::Play() {
    constexpr float ReactionSeconds = 0.25f;
    // A press of the space bar lasts one frame, unless a leap or being stuck presses it again
    // further down.
    Input().SetKey(Key::Space, false);
    if (!IsAlive()) {
        return ReleaseAll();
    }
    LookForEnemies();
    ChooseGoal();
    Vector3 way = FollowPath();
    // Checked after FollowPath, which may just have started a rest. A rest stops only the walk
    // along the path, not the evasion in a fight.
    if ((_restSeconds -= _frameSeconds) > 0) {
        way = {0, 0, 0};
    }
    Vector2 direction;
    if (!_target.IsNull() && (_targetSeconds += _frameSeconds) > ReactionSeconds) {
        direction = Fight();
    } else {
        Input().SetKey(Key::MouseLeft, false);
        // Makes the next fight begin with a fresh choice of evasion.
        _evasionSeconds = 0;
        const float yaw = Of<players::Body>(_self).Look.x;
        const Vector3 ahead = way.fuzzyZero() ? Rotated({0, 0, 1}, yaw + 10) : way; // when standing still, looks around
        TurnTowards(Feet() + ahead * 10 + players::BodyConst::HeadOffset);
    }
    // Fight returns zero for one of its choices; then the player keeps to the path while the view
    // stays on the target.
    if (direction.Length() == 0) {
        const Vector3 relative = Rotated(way, -Of<players::Body>(_self).Look.x);
        direction = {relative.x(), relative.z()};
    }
    PressTowards(direction);
    JumpIfStuck(direction.Length() > 0);
}

std::vector<core::EntityId> KeyboardPlayer::LivingPlayers(bool areFriends) {
    std::vector<core::EntityId> players;
    for (const auto& [id, other] : Get<core::EntitiesContext>().All<players::Character>()) {
        if (id != _self && players::IsAlive(other) && IsFriend(Of<players::Character>(_self), other) == areFriends) {
            players.push_back(id);
        }
    }
    return players;
}

void KeyboardPlayer::LookForEnemies() {
    constexpr float Pause = 0.1f;
    constexpr float Angle = 80; // degrees
    constexpr float Reach = 40; // metres
    if ((_lookPause -= _frameSeconds) > 0) {
        return;
    }
    _lookPause = Pause;
    std::vector<core::EntityId> seen;
    Get<weapons::IPlayerSquareVision>().CheckVision(_self, LivingPlayers(false), seen, Reach, Angle, false);
    // A target that is still visible is kept even if another enemy is closer, so the reaction time
    // doesn't start again.
    if (std::ranges::find(seen, _target) != seen.end()) {
        return;
    }
    const auto nearest = std::ranges::min_element(
        seen, {}, [this](core::EntityId id) { return Of<physics::PhysTransform>(id).Position().distance(Feet()); });
    _target = nearest == seen.end() ? core::EntityId() : *nearest;
    _targetSeconds = 0;
}

void KeyboardPlayer::ChooseGoal() {
    if ((_goalSeconds -= _frameSeconds) > 0) {
        return;
    }
    _goalSeconds = Random(8, 20);
    // Forces a new path in this same frame, since Play calls FollowPath next.
    _pathPause = 0;
    _goalPlayer = {};
    _goal.reset();
    float nearest = 1000;
    for (const match::ObjectiveStatus& place : Get<match::MatchStatus>().Places) {
        const bool isOwn = place.Owner == Of<players::Character>(_self).Team;
        // Up to 15 m of chance lets a farther place win: 30 m plus 2 beats 20 m plus 14. A place
        // of the player's own team is considered only three times in ten.
        const float distance = place.Position.distance(Feet()) + Random(0, 15);
        if (distance < nearest && (!isOwn || Random(0, 1) < 0.3f)) {
            nearest = distance;
            _goal = place.Position + Vector3(Random(-1, 1), 0, Random(-1, 1));
        }
    }
    const std::vector<core::EntityId> players = LivingPlayers(Random(0, 1) < 0.4f);
    // Without a place, any suitable player becomes the goal; with one, only in 15 % of cases. If
    // neither exists, the goal stays empty and the player stands still.
    if (!players.empty() && (!_goal || Random(0, 1) < 0.15f)) {
        _goalPlayer = players[static_cast<size_t>(_random.Next(static_cast<int32_t>(players.size())))];
        _goal = Of<physics::PhysTransform>(_goalPlayer).Position();
    }
}

Vector3 KeyboardPlayer::FollowPath() {
    constexpr float Near = 0.7f; // metres
    const Vector3& feet = Feet();
    if (!_goal) {
        return {0, 0, 0};
    }
    if ((_pathPause -= _frameSeconds) <= 0) {
        _pathPause = 1;
        // Follows a moving player once per second. If that player can't be found, the last known
        // position remains the goal.
        if (const auto* player = Get<core::EntitiesContext>().TryGet<physics::PhysTransform>(_goalPlayer)) {
            _goal = player->Position();
        }
        const float arrival = _goalPlayer.IsNull() ? 1.2f : 3.0f;
        _path.clear();
        if (feet.distance(*_goal) > arrival) {
            _path = Get<bots::MapNavMesh>().Find()->FindPath(feet, *_goal);
        }
        // The search starts at the feet, so the first point is skipped. An empty path fails the
        // bounds checks below and yields no movement.
        _waypoint = 1;
    }
    // Height is left out, so a waypoint also counts as reached when it lies a little above or
    // below the feet.
    const auto offset = [&] { return Vector3(_path[_waypoint].x() - feet.x(), 0, _path[_waypoint].z() - feet.z()); };
    while (_waypoint < _path.size() && offset().length() < Near) {
        Input().SetKey(Key::Space, _path[_waypoint].IsLeap);
        ++_waypoint;
        if (Random(0, 1) < 0.08f) {
            _restSeconds = Random(0.7f, 2.5f); // at a corner or in a doorway
        }
    }
    return _waypoint < _path.size() ? Vector3(offset().normalized()) : Vector3(0, 0, 0);
}

void KeyboardPlayer::TurnTowards(const Vector3& point) {
    constexpr float MaxSpeed = 500;  // degrees per second
    constexpr float Seconds = 0.07f; // in which the hand covers most of the distance
    const players::Body& body = Of<players::Body>(_self);
    const Vector2 turn = TurnTo(point - body.Aim.Origin, body.Look);
    // The smaller of two limits applies. At 60 frames per second the hand covers 21 % of the
    // remaining angle per frame, but at most 8.3 degrees, so the speed limit decides beyond about
    // 39 degrees. The lower bound of 0.01 prevents a division by zero.
    const float share =
        std::min(1 - std::exp(-_frameSeconds / Seconds), MaxSpeed * _frameSeconds / std::max(turn.Length(), 0.01f));
    TurnView(_game, turn * share);
}

Vector2 KeyboardPlayer::Fight() {
    constexpr float Pause = 0.25f;      // seconds between two bursts
    constexpr float HitDistance = 0.7f; // metres from the chest within which the player dares to shoot
    const Vector3 chest = Of<physics::PhysTransform>(_target).Position() + Vector3(0, 1.1f, 0);
    TurnTowards(chest);
    // Runs from the burst's length down through zero, where the trigger is released, to minus the
    // pause, where the next burst is drawn.
    if ((_burstSeconds -= _frameSeconds) < -Pause) {
        _burstSeconds = Random(0.3f, 0.9f);
    }
    const core::Ray& aim = Of<players::Body>(_self).Aim;
    // The distance of the chest from the line of aim, which holds because the direction has length
    // one.
    const float miss = (chest - aim.Origin).cross(aim.Direction).length();
    Input().SetKey(Key::MouseLeft, _burstSeconds > 0 && miss < HitDistance);
    if ((_evasionSeconds -= _frameSeconds) <= 0) {
        constexpr Vector2 Choices[] = {{1, 0}, {-1, 0}, {0, -1}, {0, 0}};
        _evasion = Choices[_random.Next(static_cast<int32_t>(std::size(Choices)))];
        _evasionSeconds = Random(0.4f, 1.4f);
    }
    return _evasion;
}

void KeyboardPlayer::PressTowards(Vector2 direction) {
    constexpr float MinShare = 0.38f; // sine of 22 degrees; a smaller part of the direction needs no key
    constexpr float Margin = 0.1f;    // so that fingers don't move with every degree
    _sinceKeyChange += _frameSeconds;
    for (const auto& [key, share] :
         {std::pair{Key::W, direction.y}, {Key::S, -direction.y}, {Key::D, direction.x}, {Key::A, -direction.x}}) {
        Finger& finger = _fingers.at(key);
        // A key is pressed above 0.48 but released only below 0.28. Walking 20 degrees off
        // straight ahead has a sideways share of 0.34, which keeps a held key down but doesn't
        // press a new one.
        const bool isDownWanted = share > MinShare + (finger.isDownWanted ? -Margin : Margin);
        // A new delay is drawn only when the wish changes. If it changes back before the finger
        // has moved, no key event happens.
        if (isDownWanted != std::exchange(finger.isDownWanted, isDownWanted)) {
            finger.delay = Random(0, 0.08f);
        }
        finger.delay -= _frameSeconds;
        if (finger.isDown != finger.isDownWanted && finger.delay <= 0) {
            finger.isDown = finger.isDownWanted;
            _sinceKeyChange = 0;
            Input().SetKey(key, finger.isDown);
        }
    }
}

void KeyboardPlayer::JumpIfStuck(bool isWalking) {
    constexpr float MinProgress = 1; // metres
    constexpr float Patience = 2;    // seconds
    if (!isWalking || Feet().distance(_lastProgress) > MinProgress) {
        _lastProgress = Feet();
        _stuckSeconds = 0;
    } else if ((_stuckSeconds += _frameSeconds) > Patience) {
        Input().SetKey(Key::Space, true);
        // Leaves one more second until the next jump, while the goal is replaced within a second
        // as well.
        _stuckSeconds = Patience / 2;
        _goalSeconds = std::min(_goalSeconds, 1.0f);
    }
}

// Resets the fingers together with the real keys, so that both agree after a respawn. With the
// goal's time at zero, the next living frame chooses a new one.
void KeyboardPlayer::ReleaseAll() {
    for (auto& [key, finger] : _fingers) {
        finger = {};
        Input().SetKey(key, false);
    }
    Input().SetKey(Key::MouseLeft, false);
    _target = {};
    _targetSeconds = _goalSeconds = _restSeconds = _stuckSeconds = 0;
}

} // namespace app
