#pragma once

#include "menu/tour/Conditions.h"
#include "menu/tour/HangarTooltipFacade.h"
#include "menu/tour/TutorialPointer.h"
#include "reports/Analytics.h"
#include "shell/windows/CanvasProvider.h"
#include "shell/windows/WindowsController.h"

namespace menu {

/// Leads a new player through the menu, one hint at a time: looks again and again for the step of the tour that is next
/// where the player is now, and points at its control. Keeps nobody from anything else.
class HangarTooltipController final : public core::Implements<IHangarTooltipFacade, core::IDisposable> {
public:
    HangarTooltipController(platform::Host& host, shell::CanvasProvider& canvas, shell::WindowsController& windows,
                            const HangarTooltipConfig& table, TooltipStorage& learned,
                            IHangarTooltipConditionChecker& conditions, reports::IAnalytics& analytics);

    void SkipGroup(EHangarTooltipGroup group) override;
    void HoldBack(EHangarTooltipGroup group) override { _heldBack = group; }
    /// What the player has learned was changed: the tour begins anew where it can.
    void ResetActiveGroup();

    /// What is pointed at now; null when nothing is.
    platform::Control* Target() const { return _hand ? _hand->Target() : nullptr; }
    void Dispose() override { _listening.End(), _looking.End(); }

private:
    struct Place {
        const HangarTooltipGroupModel* group = nullptr;
        const HangarTooltipModel* step = nullptr;
        platform::Control* control = nullptr;
    };

    void OnWindowOpened();
    void CheckAfter(float seconds);
    void Look();
    Place Choose();
    bool CanBegin(const HangarTooltipGroupModel& group, const HangarTooltipModel& step);
    platform::Control* Find(const platform::SceneObject& below, const std::string& name) const;
    void Follow();
    /// Completes a group; false when it was complete before.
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
    std::string _window; // on top
    Place _begun;        // the step that the present sequence began with
    Place _shown;
    EHangarTooltipGroup _followed = EHangarTooltipGroup::None; // in this frame
    EHangarTooltipGroup _heldBack = EHangarTooltipGroup::None; // while the window on top is there
    EHangarTooltipGroup _finished = EHangarTooltipGroup::None; // last, since the menu is there
    core::Lifetime _listening;
    core::Lifetime _looking;
};

} // namespace menu
