/*
 * Assembles the menu's shared building blocks from platform widgets: veils, cards, glows, button
 * rows and form rows. A form row is made in steps: AddRow creates the caption and an area for the
 * control, the control is placed in that area, and a FormRow component links it to the whole row.
 * Sliders also get a value text, which a component keeps current by comparing values on each
 * update. The functions that build rows return the control itself, so that the caller can set and
 * observe it.
 */
#include "menu/Widgets.h"

#include "core/text/Languages.h"
#include "platform/ui/Interface.h"
#include "platform/ui/widgets/FormRow.h"
#include "platform/ui/widgets/PriceAndStats.h"
#include "shell/windows/Animations.h"

namespace menu {

using namespace platform;

namespace {

constexpr float Margin = 32;
constexpr float RowHeight = 48;
constexpr float CaptionShare = 0.4f; // share of the row's width
constexpr float ValueWidth = 74;

/// Shows a slider's value next to it.
class SliderValue final : public Component {
public:
    // Keeps a reference to the slider, which must therefore live as long as this component.
    SliderValue(Slider& slider, std::function<std::string(float)> format)
        : _slider(slider), _format(std::move(format)) {}

    void OnUpdate(float) override {
        // The language version is part of the comparison because the formatted text may contain
        // translated words. A change of language then renews the text even if the slider has not
        // moved.
        const std::pair now(_slider.Value(), core::Languages::Shared().Version());
        // An empty optional differs from any value, so the first update always sets the text.
        if (_known != now) {
            _known = now;
            Object().Get<Text>().Set(Plain(_format(now.first)));
        }
    }

private:
    Slider& _slider;
    std::function<std::string(float)> _format;
    std::optional<std::pair<float, int>> _known; // the value and language version last displayed
};

/// Goes back to the previous window when clicked. Ignores clicks on objects in front of it.
class Dimmer final : public PointerTarget {
public:
    bool TakesSecondPress(bool) const override { return false; }
    // The event may concern an object in front of the veil, such as the card, so the press counts
    // only if it began on the veil itself.
    void OnPointerDown(const PointerEvent& event) override { _isMeant = event.object == &Object(); }
    void OnPointerUp(const PointerEvent& event) override {
        // The exchange clears the flag wherever the pointer is released. A press that starts on
        // the veil and ends on the card does nothing, and leaves nothing behind for the next
        // release.
        if (std::exchange(_isMeant, false) && event.object == &Object()) {
            Object().FindInParents<Canvas>()->Owner().GoBack();
        }
    }

private:
    bool _isMeant = false;
};

/// Adds a row with a caption, and returns the area for its control.
Rectangle& AddRow(Stack& column, const LocalisedText& caption) {
    // The row takes the caption's key as its object name. The caption gets the left 40% of the
    // width and the returned area the other 60%.
    Rectangle& row = AddRectangle(column, caption.Key(), Placement::Middle({0, RowHeight}));
    AddText(row, Placement::Part({0, 0}, {CaptionShare, 1}), caption, {.size = Style::Body});
    return AddRectangle(row, "Control", Placement::Part({CaptionShare, 0}, {1, 1}));
}

// Links a control to its row. The control must be a direct child of the area returned by AddRow,
// because the row is found as its grandparent: control, "Control" area, row.
template <class Control>
Control& InRow(Control& control) {
    control.Object().template Add<FormRow>(control.Object().Parent()->Parent()->template Get<Rectangle>());
    return control;
}

/// Returns the placement of a slider between its caption and its value.
Placement SliderPlacement() {
    // Leaves free on the right exactly the width that WithValueText gives to the value, so the two
    // must use the same constant.
    return Placement::Inside(0, 0, ValueWidth, 0);
}

// Here `row` is the control's area and not the whole row, so the value lines up at the right end
// of that area.
Slider& WithValueText(Slider& slider, Rectangle& row, std::function<std::string(float)> format) {
    Text& value =
        AddText(row, Placement::Right(ValueWidth), "", TextOf(Style::Body, Align::End), Style::FaintTextColor);
    value.Object().Add<SliderValue>(slider, std::move(format));
    return slider;
}

} // namespace

Rectangle& AddDimmer(Rectangle& window, bool isBackButton) {
    Rectangle& veil = AddImage(window, Placement::Fill(), Sprite::Plain(), Style::Dimmer).Area();
    // The veil blocks input even when it is not a back button; only the Dimmer component makes it
    // react to clicks.
    veil.isTouchable = true;
    if (isBackButton) {
        veil.Object().Add<Dimmer>();
    }
    return veil;
}

Stack& AddCard(Rectangle& window, CardWidth width, bool isBackButton) {
    // The veil is added before the panel, so that the panel lies in front of it and receives its
    // own clicks.
    AddDimmer(window, isBackButton);
    Rectangle& panel = AddPanel(window, Placement::Middle({static_cast<float>(width), 0}));
    // The height given above is 0, and the panel takes its real height from what is added to the
    // stack.
    panel.fitsContentHeight = true;
    return panel.Object().Add<Stack>(Direction::Down, 18, Margin);
}

DragHandlerComponent& AddDragArea(Rectangle& window) {
    Rectangle& area = AddRectangle(window, "Drag area", Placement::Fill());
    area.isTouchable = true;
    return area.Object().Add<DragHandlerComponent>();
}

// Each call adds another glow, so call it once per button. The glow starts fully transparent and
// then flashes between opacity 0 and 0.7.
void LightUp(const Button& button) {
    const Color light{1, 1, 1, 0.7f};
    platform::SceneObject& glow =
        AddImage(button, Placement::Fill(), Sprite::Round(Style::Corner), Style::Faded(light, 0)).Object();
    glow.Add<shell::FlashingColorAnimation>(light, Style::Faded(light, 0));
    glow.SetSiblingIndex(0); // behind the caption
}

Image& AddPremiumGlow(Rectangle& window) {
    constexpr float Height = 260;
    // The tint runs from transparent at the top to 30% opacity at the bottom, so the glow has no
    // visible upper edge.
    return AddImage(window, Placement::Bottom(Height), Sprite::Plain(),
                    {Style::Faded(Style::Premium, 0), Style::Faded(Style::Premium, 0.3f)});
}

ScrollView& AddTextArea(Stack& card) {
    constexpr float MaxHeight = 420; // leaves room for a caption and buttons on every screen
    ScrollView& room = AddScrollView(card, Placement::Top(0), Direction::Down);
    Rectangle& area = room.Object().Get<Rectangle>();
    // The area is as tall as its text up to the maximum: a text of 200 units gives a height of
    // 200, while one of 900 gives 420 and scrolls.
    area.fitsContentHeight = true;
    area.maxHeight = MaxHeight;
    return room;
}

Stack& AddButtonRow(Parent parent) {
    return AddWideRow(parent, Placement::Bottom(Style::ControlHeight));
}

Button& AddRowButton(Stack& row, const LocalisedText& caption, std::string_view icon, ButtonKind kind) {
    Button& button = AddButton(row, Placement::Middle({0, Style::ControlHeight}), caption, icon, kind);
    // With a base width of 0 and the same growth, the buttons of a row share its width equally,
    // whatever their captions.
    button.Area().growth = 1;
    return button;
}

Slider& AddSliderRow(Stack& column, const LocalisedText& caption, float min, float max,
                     std::function<std::string(float)> format) {
    Rectangle& row = AddRow(column, caption);
    return WithValueText(InRow(AddSlider(row, SliderPlacement(), min, max, min)), row, std::move(format));
}

Slider& AddFineSliderRow(Stack& column, const LocalisedText& caption, float min, float max,
                         std::function<std::string(float)> format) {
    Rectangle& row = AddRow(column, caption);
    Rectangle& area = AddRectangle(row, "Fine slider", SliderPlacement());
    Slider& slider = area.Object().Add<SliderWithButtonsView>(min, max).slider;
    // InRow does not fit here, because the slider sits deeper, inside the view with the two
    // buttons. The row is therefore reached from the control's area, whose parent it is.
    slider.Object().Add<FormRow>(row.Object().Parent()->Get<Rectangle>());
    constexpr float Strides = 60;
    slider.keySteps = Strides;
    return WithValueText(slider, row, std::move(format));
}

Choice& AddChoiceRow(Stack& column, const LocalisedText& caption, const std::vector<LocalisedText>& options) {
    return InRow(AddChoice(AddRow(column, caption), Placement::Fill(), options));
}

Button& AddButtonInRow(Stack& column, const LocalisedText& caption, std::string_view icon) {
    Button& button = InRow(AddButton(AddRow(column, caption), Placement::Fill(), "", icon));
    // The button is created without a caption, so it is named after the row's caption to be
    // recognisable.
    button.Object().SetName(caption.Key());
    return button;
}

DropDown& AddDropDownRow(Stack& column, const LocalisedText& caption) {
    // The list starts without options, and the caller fills it in.
    return InRow(AddDropDown(AddRow(column, caption), Placement::Fill(), {}));
}

} // namespace menu
