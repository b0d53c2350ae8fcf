/*
 * Turns a step change into signals for announcements, and decides which definitions answer them.
 * The end of a fight sends an empty signal, and a new step sends one that carries the step. A
 * definition matches if its own step equals that of the signal, whether both are set or both are
 * empty.
 */
#pragma once

#include "battle/announcements/Announcements.h"

namespace battle {

struct AnnouncementSignalStepTarget {
    std::optional<ETutorialStep> Step; // the step that begins; nullopt: a fight has ended
};

/// Announces each task until it is completed, and praises the player after each fight.
class AnnouncementControllerTutorialStep final
    : public core::Extends<
          AAnnouncementController<EAnnouncementControllerKind::TutorialStepEnd, AnnouncementSignalStepTarget>,
          ITutorialStepChangeListener> {
public:
    explicit AnnouncementControllerTutorialStep(const ITutorialSystem& tutorial) : _tutorial(tutorial) {}

    void OnStepChanged(const TutorialStepChangeSignal& signal) override {
        using enum ETutorialStep;
        // Praise goes out before the next task. After KillAllEnemiesStep, for example, the empty
        // signal comes first and FinishStep second. When the tutorial ends there is no new step,
        // so nothing is sent.
        if (signal.OldStep == KillEnemyWithKatana || signal.OldStep == ShootingTargetStep ||
            signal.OldStep == KillAllEnemiesStep) {
            Signal({});
        }
        if (signal.NewStep) {
            Signal({signal.NewStep});
        }
    }

    AnnouncementActivationResult ActivationCheck(const AnnouncementDefinition& definition,
                                                 const AnnouncementSignalStepTarget& signal) override {
        constexpr float PraiseSeconds = 1.5f;
        if (definition.TutorialStep != signal.Step) {
            return {};
        }
        AnnouncementActivationResult answer = AnnouncementActivationResult::Announce(definition);
        answer.ExpireCondition.WaitTime = PraiseSeconds;
        if (signal.Step) {
            // Captures the step by value, because the condition is evaluated after this call, when
            // the signal may be gone.
            answer.ExpireCondition.Until = [this, step = *signal.Step] { return _tutorial.IsComplete(step); };
        }
        return answer;
    }

private:
    const ITutorialSystem& _tutorial;
};

} // namespace battle
