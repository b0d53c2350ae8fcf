#pragma once

#include "menu/tour/Conditions.h"
#include "menu/tour/HangarTooltipFacade.h"
#include "menu/tour/TutorialPointer.h"
#include "reports/Analytics.h"
#include "shell/windows/CanvasProvider.h"
#include "shell/windows/WindowsController.h"

namespace menu {

/// Guides new players through the menu, one hint at a time. It regularly looks for the next step of the tour that is
/// possible in the current window, and points at its control with a hand. Players can ignore it.
class HangarTooltipController final : public core::Implements<IHangarTooltipFacade, core::IDisposable> {
public:
    HangarTooltipController(platform::Host& host, shell::CanvasProvider& canvas, shell::WindowsController& windows,
                            const HangarTooltipConfig& table, TooltipStorage& learned,
                            IHangarTooltipConditionChecker& conditions, reports::IAnalytics& analytics);

    void SkipGroup(EHangarTooltipGroup group) override;
    void HideUntilNextWindow(EHangarTooltipGroup group) override { _hiddenGroup = group; }
    /// Ends the current sequence of hints and looks for a new one. Call this after changing which groups of hints are
    /// complete.
    void ResetActiveGroup();

    /// Returns the control that the hand points at, or null if there is none.
    platform::Control* Target() const { return _hand ? _hand->Target() : nullptr; }
    void Dispose() override { _subscriptions.End(), _search.End(); }

private:
    struct Hint {
        const HangarTooltipGroupModel* group = nullptr;
        const HangarTooltipModel* step = nullptr;
        platform::Control* control = nullptr;
    };

    void OnWindowOpened();
    void CheckAfter(float seconds);
    void FindHint();
    Hint Choose();
    bool CanBegin(const HangarTooltipGroupModel& group, const HangarTooltipModel& step);
    platform::Control* Find(const platform::SceneObject& below, const std::string& name) const;
    void Follow();
    /// Marks a group of hints as complete. Returns false if it already was.
    bool CompleteGroup(EHangarTooltipGroup group);
    void Skip(const HangarTooltipGroupModel& group);
    void Report(EHangarTooltipType type, const char* what);

    platform::Host& _host;
    shell::CanvasProvider& _canvas;
    shell::WindowsController& _windows;
    const HangarTooltipConfig& _table;
    TooltipStorage& _learned;
    IHangarTooltipConditionChecker& _conditions;
    reports::IAnalytics& _analytics;
    platform::Handle<TutorialPointer> _hand;
    std::string _window; // name of the topmost window
    Hint _firstHint;     // first step of the current sequence
    Hint _shown;
    EHangarTooltipGroup _followed = EHangarTooltipGroup::None; // group whose hint the player has followed in this frame
    // Group whose hints are hidden until the next window opens.
    EHangarTooltipGroup _hiddenGroup = EHangarTooltipGroup::None;
    // The last group whose hints the player has followed to the end.
    EHangarTooltipGroup _finished = EHangarTooltipGroup::None;
    core::Lifetime _subscriptions;
    core::Lifetime _search;
};

} // namespace menu
