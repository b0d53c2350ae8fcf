#pragma once

#include "core/container/Implements.h"
#include "core/math/Vectors.h"
#include "match/TutorialProgress.h"
#include "players/signals/PlayerSignals.h"

#include <optional>

// The steps of the tutorial, which is a new player's first match.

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

/// Destinations on the training ground, in metres.
namespace TutorialPlaces {
inline const core::Vector3 KeepGoing(-27.03f, 5.35f, -9.8f);
inline constexpr float KeepGoingRadius = 3;
/// The centre of the area that counts as the ship. It includes the gangway, because its planks look like those of the
/// deck.
inline const core::Vector3 Finish(-27, 5.44f, -34.5f);
inline const core::Vector3 FinishSize(18, 10, 6.2f);
} // namespace TutorialPlaces

struct TutorialStepChangeSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    std::optional<ETutorialStep> OldStep; // nullopt: the tutorial starts
    std::optional<ETutorialStep> NewStep; // nullopt: the tutorial is finished

    bool TutorialStarted() const { return !OldStep; }
    bool TutorialFinished() const { return !NewStep; }
};

/// Guides the local player through the steps of the tutorial.
class ITutorialSystem : public core::Implements<match::ITutorialProgress> {
public:
    /// Starts the tutorial. Must be called only once.
    virtual void Start() = 0;
    virtual bool Started() const = 0;
    /// Returns the current step: the first one before the start, and the last one after the end.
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
