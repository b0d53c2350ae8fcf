/*
 * Builds a row of toggles that share a ToggleGroup, and ties a page to each of them. A toggle's
 * change shows or hides its page, and turning on also stores the place and calls OnChanged.
 */
#include "platform/ui/Tabs.h"

namespace platform {

Tabs& AddTabs(Parent parent, const Placement& place) {
    Stack& row = AddStack(parent, place, Direction::Right, 0);
    row.Object().Get<Rectangle>().hugsWidth = false;
    row.Object().Add<ToggleGroup>();
    return row.Object().Add<Tabs>();
}

Tabs::Tab Tabs::Add(const Words& caption, SceneObject* page) {
    const int place = static_cast<int>(_toggles.size());
    Toggle& toggle = AddTab(*this, Placement::Middle({0, Style::ControlHeight}), caption);
    toggle.Area().growth = 1;
    _toggles.push_back(&toggle);
    // Holds the page by a handle, so a page that has been destroyed is skipped.
    toggle.OnChanged.Subscribe(_listening, [this, place, page = Handle<SceneObject>(page)](bool isOn) {
        if (page) {
            page->SetActive(isOn);
        }
        if (isOn) {
            _selected = place;
            OnChanged(place);
        }
    });
    if (page) {
        page->SetActive(false);
    }
    // Must follow the subscription and the hiding above, so that the listener shows the first page
    // again.
    if (place == 0) {
        toggle.SetOn(true);
    }
    Image& badge = AddBadge(toggle);
    // The infinite width gives the caption's length on one line. A caption of 80 puts the badge 40
    // + 12 = 52 beside the middle.
    const float captionWidth = toggle.Object().FindBelow<Text>()->Measure(std::numeric_limits<float>::infinity()).x;
    badge.Area().place = Placement::Middle(badge.Area().place.size, {captionWidth / 2 + Style::Gap, Style::Gap});
    return {toggle, badge};
}

} // namespace platform
