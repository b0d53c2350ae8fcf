/*
 * Polls for the next hint that the player can act on and points a hand at its control. Once a
 * window has opened, the search starts if an unfinished group has a step there; each pass
 * schedules the next, picks a step with Choose and aims the hand. A press on the target goes to
 * Follow, which records the step, completes the group at its last step and decides when the search
 * resumes. _firstHint ties the passes of one sequence together, even across windows. Hints hold
 * pointers into the table, so its groups and steps must not move while the controller lives.
 */
#include "menu/tour/HangarTooltipController.h"

#include "menu/tour/TooltipReports.h"
#include "platform/ui/widgets/Card.h"

#include <boost/core/demangle.hpp>

namespace menu {

using namespace platform;

namespace {

/// Returns the name of the window's presenter without "Presenter", e.g. "ArsenalWindow".
std::string NameOfWindow(const shell::IWindowPresenter& window) {
    constexpr std::string_view Ending = "Presenter";
    const std::string type = boost::core::demangle(typeid(window).name());
    // Without a colon, rfind returns npos and adding 1 wraps to 0, which keeps the whole name.
    // "menu::ArsenalWindowPresenter" is cut to "ArsenalWindowPresenter" here and to
    // "ArsenalWindow" below.
    const std::string name = type.substr(type.rfind(':') + 1);
    return name.ends_with(Ending) ? name.substr(0, name.size() - Ending.size()) : name;
}

bool HasStepIn(const HangarTooltipGroupModel& group, std::string_view window) {
    return std::ranges::count(group.Steps, window, &HangarTooltipModel::Window) > 0;
}

} // namespace

// The hand gets a rectangle that fills the canvas, because it measures the screen and the controls
// in its own coordinates. No search starts here: the first one needs an opened window or
// ResetActiveGroup.
HangarTooltipController::HangarTooltipController(Host& host, shell::CanvasProvider& canvas,
                                                 shell::WindowsController& windows, const HangarTooltipConfig& table,
                                                 TooltipStorage& learned, IHangarTooltipConditionChecker& conditions,
                                                 reports::IAnalytics& analytics)
    : _host(host),
      _canvas(canvas),
      _windows(windows),
      _table(table),
      _learned(learned),
      _conditions(conditions),
      _analytics(analytics),
      _hand(AddRectangle(canvas.Canvas(), "Hand", Placement::Fill()).Object().Add<TutorialPointer>()) {
    // _firstHint is kept on purpose, so that a sequence can lead from one window into the next.
    windows.OnBeforeWindowOpen.Subscribe(_subscriptions, [this] {
        _search.End();
        _hand->Hide();
        _shown = {};
        _hiddenGroup = EHangarTooltipGroup::None;
    });
    windows.OnWindowOpened.Subscribe(_subscriptions, [this] { OnWindowOpened(); });
    host.Interface().OnPress.Subscribe(_subscriptions, [this](const PointerTarget& pressed) {
        if (_hand && _hand->Target() == &pressed) {
            Follow();
        }
    });
}

void HangarTooltipController::OnWindowOpened() {
    constexpr float Tolerance = 0.02f;
    const shell::IWindowPresenter* top = _windows.Top();
    _window = top ? NameOfWindow(*top) : "";
    // Parents and conditions are left to Choose, since they can change while the window is open.
    // Windows without unfinished steps cause no polling.
    const bool isOnTheWay = std::ranges::any_of(_table.Groups, [this](const HangarTooltipGroupModel& group) {
        return !_learned.GroupIsComplete(group.Group) && HasStepIn(group, _window);
    });
    if (isOnTheWay) {
        CheckAfter(Tolerance);
    }
}

// Leaves _finished and _hiddenGroup alone: a group that follows the last finished one can still
// start, and a hidden group stays hidden.
void HangarTooltipController::ResetActiveGroup() {
    _firstHint = _shown = {};
    _hand->Hide();
    CheckAfter(0);
}

void HangarTooltipController::CheckAfter(float seconds) {
    // Ending the previous wait keeps at most one pass pending, however often this is called.
    _search.End();
    _host.Scheduler().After(_search, seconds, [this] { FindHint(); });
}

void HangarTooltipController::FindHint() {
    constexpr float Often = 0.25f;
    // Scheduled before the search, so that polling goes on even when this pass finds nothing.
    // Controls may become usable or unusable at any time without a window opening.
    CheckAfter(Often);
    const HangarTooltipModel* before = std::exchange(_shown, Choose()).step;
    if (!_shown.step) {
        return _hand->Hide();
    }
    // Set only at the start of a sequence. From then on, Choose stays within this group.
    if (!_firstHint.step) {
        _firstHint = _shown;
    }
    _hand->PointAt(*_shown.control);
    if (_table.DebugMessagesEnabled && _shown.step != before) {
        core::Logger::Log("Show tooltip: {0}, {1}", _shown.step->Tooltip, _shown.control->Object().Name());
    }
    // WasShown also marks the hint, so "show" is reported once per hint, not once per pass or
    // step.
    if (!_learned.WasShown(_shown.step->Tooltip)) {
        Report(_shown.step->Tooltip, "show");
    }
}

// Keeps no position within the group: each pass takes the first step in table order whose control
// can be pressed now. Steps already done drop out only because their control is gone, unusable or
// a selected card.
HangarTooltipController::Hint HangarTooltipController::Choose() {
    // A running sequence is judged by the condition of its first step, not of the current one. If
    // that fails, this same pass can start another sequence.
    if (_firstHint.step && !CanBegin(*_firstHint.group, *_firstHint.step)) {
        _firstHint = {}; // the player has already done this some other way, or can no longer do it
    }
    for (const HangarTooltipGroupModel& group : _table.Groups) {
        if ((_firstHint.group && _firstHint.group != &group) || group.Group == _hiddenGroup) {
            continue;
        }
        for (const HangarTooltipModel& step : group.Steps) {
            // Conditions matter only for starting. Within a sequence, a step whose condition is
            // Never can be shown too.
            if (step.Window == _window && (_firstHint.step || CanBegin(group, step))) {
                if (Control* control = Find(_canvas.Canvas().Object(), _conditions.NameOf(step.Control))) {
                    return {&group, &step, control};
                }
            }
        }
    }
    return {};
}

// A parent must be the last group finished through Follow. Skipping the parent doesn't set
// _finished, so it doesn't open the groups after it. The condition is checked last, only if the
// cheaper tests pass.
bool HangarTooltipController::CanBegin(const HangarTooltipGroupModel& group, const HangarTooltipModel& step) {
    return step.When != ETourCondition::Never &&
           (group.Parent == EHangarTooltipGroup::None || group.Parent == _finished) &&
           !_learned.GroupIsComplete(group.Group) && _conditions.IsMet(step.When);
}

/// Returns the control with this name if the player can press it now. Selected cards are skipped.
Control* HangarTooltipController::Find(const SceneObject& below, const std::string& name) const {
    // Searches depth first. A match that can't be pressed doesn't end the search: its children and
    // later siblings are still tried, so several objects may share a name. Inactive objects are
    // left out with everything below them.
    for (const auto& child : below.Children()) {
        if (!child->IsSelfActive()) {
            continue;
        }
        Control* control = child->Name() == name ? child->Find<Control>() : nullptr;
        const Card* card = dynamic_cast<const Card*>(control);
        if (control && control->CanBeUsed() && !(card && card->IsChosen()) && _host.Interface().IsReachable(*control)) {
            return control;
        }
        if (Control* found = Find(*child, name)) {
            return found;
        }
    }
    return nullptr;
}

/// Handles a press on the control that the hand points at. The control's own action runs after this.
void HangarTooltipController::Follow() {
    // Taken out of _shown first, so that the hint counts as followed once and the rest of this
    // method works on its own copy.
    const Hint followed = std::exchange(_shown, {});
    _hand->Hide();
    // The control's action may call SkipGroup for this very group. Keeping the group here until
    // the next frame lets SkipGroup recognize that and leave the remaining steps alone.
    _followed = followed.group->Group;
    _host.Scheduler().NextFrame(_subscriptions, [this] { _followed = EHangarTooltipGroup::None; });
    Report(followed.step->Tooltip, "pressed");
    _learned.Add(followed.step->Tooltip);
    const HangarTooltipModel& last = followed.group->Steps.back();
    // Compares hint and control, not the position, so an earlier step with the same pair as the
    // last one also ends the group.
    const bool isLast = followed.step->Tooltip == last.Tooltip && followed.step->Control == last.Control;
    if (_table.DebugMessagesEnabled) {
        core::Logger::LogWarning("Tooltip Click: {0}.{1}", followed.step->Tooltip, isLast ? " IsLast!" : "");
    }
    if (isLast) {
        CompleteGroup(followed.group->Group);
        _finished = followed.group->Group;
        _firstHint = {};
    }
    // Either call replaces the pass that FindHint has scheduled; otherwise the next hint could
    // appear before the pause is over. After a final step, the search rests until a window opens
    // or ResetActiveGroup is called.
    followed.step->IsFinal ? _search.End() : CheckAfter(followed.step->Pause);
}

void HangarTooltipController::SkipGroup(EHangarTooltipGroup group) {
    // If the player was following this group's hints, the remaining ones aren't skipped.
    if (group == _followed) {
        return;
    }
    // Groups that name this one as their parent go first, then the group itself, and "skip" is
    // reported in that order. Only direct children are reached, not the children of those.
    for (const auto field : {&HangarTooltipGroupModel::Parent, &HangarTooltipGroupModel::Group}) {
        for (const HangarTooltipGroupModel& skipped : _table.Groups) {
            if (skipped.*field == group) {
                Skip(skipped);
            }
        }
    }
}

bool HangarTooltipController::CompleteGroup(EHangarTooltipGroup group) {
    const bool isNew = _learned.CompleteGroup(group);
    if (isNew && _table.DebugMessagesEnabled) {
        core::Logger::LogWarning("Group complete: {0}", group);
    }
    return isNew;
}

void HangarTooltipController::Skip(const HangarTooltipGroupModel& group) {
    // A group that was already complete sends no reports, so repeated calls are harmless to the
    // statistics.
    if (CompleteGroup(group.Group)) {
        EHangarTooltipType last = EHangarTooltipType::None;
        for (const HangarTooltipModel& step : group.Steps) {
            // Neighbouring steps of one hint are reported once: steps with hints A, A, B give two
            // reports. This relies on the steps of a hint standing together in the table.
            if (std::exchange(last, step.Tooltip) != step.Tooltip) {
                Report(step.Tooltip, "skip");
            }
        }
    }
}

void HangarTooltipController::Report(EHangarTooltipType type, const char* what) {
    // The hint's name is the key of the parameter and the action, such as "show", its value.
    _analytics.Create("tooltip").SetParameter(NameInReports(type), what).Flush(false);
}

} // namespace menu
