/*
 * Runs the tutorial as a sequence of steps that ends with FinishStep. A step is completed either
 * by a condition that IsDone checks in each frame or by an event that sets _isDone. Update brings
 * both together: it advances by at most one step per call and fires a signal, through which the
 * other tutorial classes learn of the change. Start has to come first, since events and updates
 * have no effect before it.
 */
#include "battle/tutorial/TutorialSystem.h"

#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"

#include <cmath>

namespace battle {

using enum ETutorialStep;

// Each active frame renews the grace period, and time counts until it runs out. With short frames,
// a single active one adds about 0.8 seconds in total, which is less than HasTurned or HasWalked
// requires, so one twitch doesn't complete a step.
void SuspendTimer::Update(bool isActive, float deltaTime) {
    constexpr float MaxBreakSeconds = 0.8f;
    if (isActive) {
        _graceSeconds = MaxBreakSeconds;
    }
    if (_graceSeconds > 0) {
        _total += deltaTime;
    }
    _graceSeconds -= deltaTime;
}

void TutorialSystem::Start() {
    if (std::exchange(_isStarted, true)) {
        core::Logger::LogError("tutorial has already started");
        return;
    }
    _bus.Fire(TutorialStepChangeSignal{.OldStep = {}, .NewStep = _current});
}

void TutorialSystem::Update(float deltaTime) {
    // The check for a null player must precede IsDone, which reads the player's components. IsDone
    // is called before _isDone is looked at, so that its timers also run in a frame in which an
    // event has completed the step.
    if (!_isStarted || _isOver || _localPlayer.EntityId().IsNull() || !(IsDone(deltaTime) || _isDone)) {
        return;
    }
    // Reset before the signal is fired. If a listener completes the new step while handling the
    // signal, the flag survives until the next update.
    _isDone = false;
    const ETutorialStep old = _current;
    if (old == FinishStep) {
        _isOver = true;
        SaveComplete();
        _bus.Fire(TutorialStepChangeSignal{.OldStep = old, .NewStep = {}});
    } else {
        // Relies on consecutive enumerators in playing order, with FinishStep as the last.
        // IsComplete depends on the same order.
        _current = static_cast<ETutorialStep>(static_cast<int>(old) + 1);
        _bus.Fire(TutorialStepChangeSignal{.OldStep = old, .NewStep = _current});
    }
}

void TutorialSystem::SaveComplete() {
    // A replay may show a tutorial that another player completed.
    if (_match.GameplayType != game::EGameplayType::Replay) {
        _record.Set({.IsCompleted = true});
    }
}

void TutorialSystem::ForceCompleteTutor() {
    SaveComplete();
    _bus.Fire(TutorialStepChangeSignal{.OldStep = _current, .NewStep = {}});
}

bool TutorialSystem::IsDone(float deltaTime) {
    switch (_current) {
    case SwipeRightLeftStep:
        return HasTurned(deltaTime);
    case MoveStep:
        return HasWalked(deltaTime);
    case KeepGoingStep:
        return Position().distance(TutorialPlaces::KeepGoing) < TutorialPlaces::KeepGoingRadius;
    case KillAllEnemiesStep:
        return AreAllEnemiesDead();
    case FinishStep: {
        // Tests for a box centred on the finish, borders included. If the box were 4 wide, the
        // player could be up to 2 away from its centre on that axis.
        const core::Vector3 offset = (Position() - TutorialPlaces::Finish).absolute();
        const core::Vector3 reach = TutorialPlaces::FinishSize / 2;
        return offset.x() <= reach.x() && offset.y() <= reach.y() && offset.z() <= reach.z();
    }
    // The remaining steps are completed by events, through Complete or CompleteStep.
    default:
        return false;
    }
}

bool TutorialSystem::HasTurned(float deltaTime) {
    constexpr float MinChange = 0.001f; // degrees
    constexpr float RequiredSeconds = 1.4f;
    const float yaw = _entities.Get<players::Body>(_localPlayer.EntityId())->Look.x;
    // The first call only stores the yaw, as there is nothing to compare it with yet.
    if (const auto last = std::exchange(_lastYaw, yaw)) {
        _turning.Update(std::abs(yaw - *last) >= MinChange, deltaTime);
    }
    return _turning.TotalTime() > RequiredSeconds;
}

bool TutorialSystem::HasWalked(float deltaTime) {
    constexpr float MinChange = 0.001f; // metres
    constexpr float RequiredSeconds = 1;
    // Compares positions rather than input, so pushing against a wall doesn't start the timer.
    if (const auto last = std::exchange(_lastPosition, Position())) {
        _walking.Update(Position().distance(*last) > MinChange, deltaTime);
    }
    return _walking.TotalTime() > RequiredSeconds;
}

// Also true if there are no enemies at all.
bool TutorialSystem::AreAllEnemiesDead() const {
    const players::Character& self = players::GetCharacter(_entities, _localPlayer.EntityId());
    for (const players::Character& other : _entities.Values<players::Character>()) {
        if (!IsFriend(self, other) && IsAlive(other)) {
            return false;
        }
    }
    return true;
}

const core::Vector3& TutorialSystem::Position() const {
    return _entities.Get<physics::PhysTransform>(_localPlayer.EntityId())->Position();
}

void TutorialSystem::OnPlayerDead(const players::PlayerDeadSignal&) {
    Complete(KillEnemyWithKatana);
    Complete(ShootingTargetStep);
}

// Complete doesn't change _current, so at most one of the two calls below matches, and a single
// pick-up can't complete both steps.
void TutorialSystem::OnItemLootPickUp(const inventory::ItemLootPickUpSignal& signal) {
    if (signal.Type == inventory::EItemType::Tutorial) {
        Complete(TakeFirstWeaponStep);
        if (signal.ItemId.ToText().find("Consu") == std::string::npos) { // consumables aren't weapons
            Complete(TakeSecondWeapon);
        }
    }
}

void TutorialSystem::OnWeaponChanged(const weapons::WeaponChangedSignal&) {
    Complete(ChangeWeaponStep);
}

} // namespace battle
