/*
 * Draws a debug panel that finishes either the whole tutorial or its current step, and lists which
 * steps are complete.
 */
#pragma once

#include "battle/tutorial/Steps.h"
#include "debugging/DebugTools.h"

namespace debugging {

/// Leads through the match that teaches, without doing what it asks for.
class TutorialDebugPanel final : public core::Extends<ADebugPanel> {
public:
    explicit TutorialDebugPanel(battle::ITutorialSystem& tutorial) : _tutorial(tutorial) {}

    std::string Name() const override { return "Tutorial"; }
    void OnGui(Gui& gui) override {
        if (gui.Button("Force complete tutor")) {
            _tutorial.ForceCompleteTutor();
        }
        if (gui.Button(core::Format("Complete {0}", _tutorial.CurrentStep()))) {
            _tutorial.CompleteStep();
        }
        // Asks for the step again, so that a press above is already taken into account.
        gui.Label(core::Format("Current step: {0}", _tutorial.CurrentStep()));
        // The steps come from the enum's Boost.Describe description, so a step added there appears
        // here without a change.
        boost::mp11::mp_for_each<boost::describe::describe_enumerators<battle::ETutorialStep>>([&](auto step) {
            gui.Label(
                core::Format("{0} is complete: {1}", step.name, _tutorial.IsComplete(step.value) ? "True" : "False"));
        });
    }

private:
    // Not owned, so the tutorial system must outlive the panel.
    battle::ITutorialSystem& _tutorial;
};

} // namespace debugging
