/*
 * A click builds the list from the current options, inside a backdrop that covers the canvas. The
 * backdrop and each option subscribe through _subscriptions, and Close ends these and destroys the
 * backdrop with everything in it. Each selection goes through Select, which updates the visible
 * text and raises OnChanged if the index differs.
 */
#include "platform/ui/widgets/DropDown.h"

#include "platform/ui/Build.h"
#include "platform/ui/Canvas.h"

namespace platform {

namespace {

constexpr float MaxVisibleOptions = 6.5f; // half an option shows that there are more

} // namespace

void DropDown::OnDisabled() {
    Control::OnDisabled();
    Close();
}

void DropDown::SetOptions(std::vector<core::LocalisedText> options) {
    // An open list shows the old options, and its indices may not fit the new ones.
    Close();
    _options = std::move(options);
    // Listeners of OnChanged hear nothing if the first option was already chosen, although its
    // text may be new.
    Select(0);
}

void DropDown::Select(int option) {
    const int chosen = std::clamp(option, 0, std::max(0, static_cast<int>(_options.size()) - 1));
    // The text is set even if the index stays the same, because OnStarted and SetOptions rely on
    // that. Without options, the index is 0 and the text is blank.
    if (shown) {
        shown->Set(_options.empty() ? core::LocalisedText() : _options[chosen]);
    }
    if (std::exchange(_selected, chosen) != chosen) {
        OnChanged(chosen);
    }
}

// May be called when no list is open, as OnDisabled and SetOptions do.
void DropDown::Close() {
    _subscriptions.End();
    if (_list) {
        _list->Destroy();
        _list = {};
    }
}

/// Opens the list on top of everything on the canvas. A press outside the list closes it.
void DropDown::OnClicked() {
    const Rectangle& root = Object().FindInParents<Canvas>()->Object().Get<Rectangle>();
    const Rectangle& own = Area();
    const Vector2 low = root.ToLocal(own.ToScreen(own.LocalBox().min));
    const Vector2 high = root.ToLocal(own.ToScreen(own.LocalBox().max));
    // Three options give three rows plus the gap, and ten give 6.5 rows plus the gap, with the
    // rest reached by scrolling.
    const float height =
        std::min(static_cast<float>(_options.size()), MaxVisibleOptions) * Style::ControlHeight + Style::Gap;
    const bool fitsBelow = low.y - height > root.LocalBox().min.y;

    Button& backdrop = AddTouchArea(root, Placement::Fill());
    backdrop.isSelectable = false;
    backdrop.isBackButton = true;
    _list = backdrop.Object();
    backdrop.OnClick.Subscribe(_subscriptions, [this] { Close(); });

    Placement placement{{0.5f, 0.5f}, {0.5f, 0.5f}, {0, fitsBelow ? 1.0f : 0.0f}, {}, {high.x - low.x, height}};
    placement.position = {low.x, fitsBelow ? low.y - 4 : high.y + 4};
    Rectangle& panel = AddPanel(backdrop, placement);
    ScrollView& scroll = AddScrollView(panel, Placement::Fill(Style::Gap / 2), Direction::Down, 0);
    if (static_cast<float>(_options.size()) < MaxVisibleOptions) {
        scroll.content->placement = Placement::Top(0); // leaves no room for a scroll bar, because none is needed
    }
    for (int i = 0; i < static_cast<int>(_options.size()); ++i) {
        Button& option = AddOption(*scroll.content, _options[i], i == _selected);
        option.OnClick.Subscribe(_subscriptions, [this, i] {
            Close();
            Select(i);
        });
    }
}

} // namespace platform
