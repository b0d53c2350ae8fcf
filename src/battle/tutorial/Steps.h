#pragma once

#include "core/container/Implements.h"
#include "core/math/Vectors.h"
#include "match/TutorialProgress.h"
#include "players/signals/PlayerSignals.h"

#include <optional>

// What a new player is taught in the first match, one thing after the other.

namespace battle {

/// The steps, in the order in which they are taught.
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

/// Where the training ground leads to, in metres.
namespace TutorialPlaces {
inline const core::Vector3 KeepGoing(-27.03f, 5.35f, -9.8f);
inline constexpr float KeepGoingRadius = 3;
/// The middle of the ship's deck with the gangway, whose planks look the same: who stands on either is aboard.
inline const core::Vector3 Finish(-27, 5.44f, -34.5f);
inline const core::Vector3 FinishSize(18, 10, 6.2f);
} // namespace TutorialPlaces

struct TutorialStepChangeSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    std::optional<ETutorialStep> OldStep; // empty: the tutorial starts
    std::optional<ETutorialStep> NewStep; // empty: it is finished

    bool TutorialStarted() const { return !OldStep; }
    bool TutorialFinished() const { return !NewStep; }
};

/// Leads through the steps. Places and times are those of the local player.
class ITutorialSystem : public core::Implements<match::ITutorialProgress> {
public:
    /// Starts the lesson; once.
    virtual void Start() = 0;
    virtual bool Started() const = 0;
    /// The present step: the first one before the start, and the last one after the end.
    virtual ETutorialStep CurrentStep() const = 0;
    virtual bool IsComplete(ETutorialStep step) const = 0;
    virtual bool AllStepsCompleted() const = 0;
};

class ITutorialStepChangeListener {
public:
    virtual ~ITutorialStepChangeListener() = default;
    virtual void OnStepChanged(const TutorialStepChangeSignal& signal) = 0;
};

} // namespace battle
