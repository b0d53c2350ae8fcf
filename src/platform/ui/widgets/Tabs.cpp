/*
 * Builds a row of toggles in one group and shows the page of the toggle that is on. Add wires each
 * toggle to its page, and then places the badges of the whole row again, because each further tab
 * leaves less room for the others.
 */
#include "platform/ui/widgets/Tabs.h"

namespace platform {

Tabs& AddTabs(Parent parent, const Placement& placement) {
    Stack& row = AddWideRow(parent, placement, 0);
    row.Object().Add<ToggleGroup>();
    return row.Object().Add<Tabs>();
}

Tabs::Tab Tabs::Add(const LocalisedText& caption, SceneObject* page) {
    const int index = static_cast<int>(_toggles.size());
    Toggle& toggle = AddTab(*this, Placement::Middle({0, Style::ControlHeight}), caption);
    toggle.Area().growth = 1;
    _toggles.push_back(&toggle);
    toggle.OnChanged.Subscribe(_subscriptions, [this, index, page = Handle<SceneObject>(page)](bool isOn) {
        if (page) {
            page->SetActive(isOn);
        }
        if (isOn) {
            _selected = index;
            OnChanged(index);
        }
    });
    if (page) {
        page->SetActive(false);
    }
    // Comes after the subscription and after the page was hidden, so that the handler above shows
    // the first page and sets _selected to 0.
    if (index == 0) {
        toggle.SetOn(true);
    }
    Image& badge = AddBadge(toggle);
    PlaceBadges();
    return {toggle, badge};
}

/// Places each badge above the end of its tab's caption, however long that is.
void Tabs::PlaceBadges() {
    constexpr float Above = 19; // UI units above the middle of the caption
    const float row = Object().Get<Rectangle>().placement.size.x;
    // Half a tab's width less the gap keeps a badge inside its own tab: a row of 400 with 4 tabs
    // allows 50 - Gap. A row without a width sets no limit.
    const float maxOffset =
        row > 0 ? row / static_cast<float>(_toggles.size()) / 2 - Style::Gap : std::numeric_limits<float>::infinity();
    for (const Toggle* toggle : _toggles) {
        const float caption =
            toggle->Object().FindInChildren<Text>()->Measure(std::numeric_limits<float>::infinity()).x / 2 + Style::Gap;
        Rectangle& badge = toggle->Object().FindInChildren(BadgeName)->Get<Rectangle>();
        badge.placement = Placement::Middle(badge.placement.size, {std::min(caption, maxOffset), Above});
    }
}

} // namespace platform
