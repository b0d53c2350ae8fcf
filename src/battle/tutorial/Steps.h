#pragma once

#include "players/signals/PlayerSignals.h"

#include <optional>

// What a new player is taught in the first match, one thing after the other.

namespace battle {

/// In the order in which they are taught.
enum class ETutorialStep {
    SwipeRightLeftStep, // look around
    MoveStep,
    TakeFirstWeaponStep, // the katana
    KillEnemyWithKatana,
    TakeSecondWeapon, // the FX200
    ChangeWeaponStep,
    ShootingTargetStep,
    KeepGoingStep,
    KillAllEnemiesStep,
    FinishStep // reach the ship
};
BOOST_DESCRIBE_ENUM(ETutorialStep, SwipeRightLeftStep, MoveStep, TakeFirstWeaponStep, KillEnemyWithKatana,
                    TakeSecondWeapon, ChangeWeaponStep, ShootingTargetStep, KeepGoingStep, KillAllEnemiesStep,
                    FinishStep)

struct TutorialStepChangeSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    std::optional<ETutorialStep> OldStep; // empty: the tutorial starts
    std::optional<ETutorialStep> NewStep; // empty: it is finished

    bool TutorialStarted() const { return !OldStep; }
    bool TutorialFinished() const { return !NewStep; }
};

class ITutorialStepChangeListener {
public:
    virtual ~ITutorialStepChangeListener() = default;
    virtual void OnStepChanged(const TutorialStepChangeSignal& signal) = 0;
};

} // namespace battle
