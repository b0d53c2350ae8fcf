/*
 * Assembles the menu's shared pieces from the platform's UI builders: veils, pages, cards,
 * columns, and rows that pair a caption with a control. Pages and cards add their veil before
 * their panel, so that the panel lies over it. The settings-style rows all go through AddRow,
 * which fixes how the width is split, and the functions return references so that views can fill
 * and connect the pieces.
 */
#include "menu/Pieces.h"

namespace menu {

using namespace platform;

namespace {

constexpr Vector2 PageSize{1160, 490};
constexpr float HeaderHeight = 76;
constexpr float Margin = 32;
constexpr float RowHeight = 48;
constexpr float CaptionShare = 0.4f; // of a row
constexpr float ValueWidth = 74;

/// Writes the value of a slider behind it.
class SliderValue final : public Component {
public:
    SliderValue(Slider& slider, std::function<std::string(float)> say) : _slider(slider), _say(std::move(say)) {}

    void OnUpdate(float) override {
        // An empty optional differs from every float, so the first update writes the text even if
        // the slider was never moved. After that, `_say` runs only when the value has changed.
        if (_known != _slider.Value()) {
            _known = _slider.Value();
            Object().Get<Text>().Set(Plain(_say(*_known)));
        }
    }

private:
    Slider& _slider;
    std::function<std::string(float)> _say;
    std::optional<float> _known;
};

/// Returns where the control goes.
Rectangle& AddRow(Stack& column, const Words& caption) {
    Rectangle& row = AddRectangle(column, caption.Key(), Placement::Middle({0, RowHeight}));
    // The caption gets the left 40 % and the control the rest: 200 and 300 in a row 500 wide.
    AddText(row, Placement::Part({0, 0}, {CaptionShare, 1}), caption, {.size = Style::Body});
    return AddRectangle(row, "Control", Placement::Part({CaptionShare, 0}, {1, 1}));
}

} // namespace

Rectangle& AddVeil(Rectangle& window) {
    Rectangle& veil = AddImage(window, Placement::Fill(), Sprite::Plain(), Style::Veil).Area();
    veil.isTouchable = true;
    return veil;
}

Page AddPage(Rectangle& window, const Words& title, std::string_view icon) {
    AddVeil(window);
    Rectangle& panel = AddPanel(window, Placement::Middle(PageSize));
    Rectangle& header = AddRectangle(panel, "Header", Placement::Top(HeaderHeight, Margin));
    AddImage(header, Placement::At({0, 0.5f}, {36, 36}), Sprite::Symbol(icon), Style::Accent);
    // The 52 on the left clears the 36 wide icon with a gap of 16; the 200 on the right clears the
    // 140 wide back button.
    AddText(header, Placement::Inside(52, 0, 200, 0), title, TextOf(Style::Heading));
    AddImage(panel, Placement::Top(1, Margin, HeaderHeight), Sprite::Plain(), Style::Edge);
    // Starts 22 below the line under the header, 98 from the top. With the lower margin of 32, a
    // page 490 high leaves 360 for the body.
    Rectangle& body = AddRectangle(panel, "Body", Placement::Inside(Margin, HeaderHeight + 22, Margin, Margin));
    Button& back =
        LeadingBack(AddButton(header, Placement::At({1, 0.5f}, {140, Style::ControlHeight}), "Windows/Back", "left"));
    return {back, body};
}

Stack& AddCard(Rectangle& window, float width) {
    AddVeil(window);
    Rectangle& panel = AddPanel(window, Placement::Middle({width, 0}));
    // The height of 0 above is only a start; the panel follows what its stack holds.
    panel.hugsHeight = true;
    return panel.Object().Add<Stack>(Direction::Down, 18, Margin);
}

ScrollView& AddWordsRoom(Stack& card) {
    constexpr float MostHeight = 420; // beside a caption and buttons, on every screen
    ScrollView& room = AddScrollView(card, Placement::Top(0), Direction::Down);
    Rectangle& area = room.Object().Get<Rectangle>();
    area.hugsHeight = true;
    // Up to this height the card grows with the words; beyond it they scroll.
    area.mostHeight = MostHeight;
    return room;
}

Stack& AddHalf(const Page& page, bool isRight) {
    // Two halves of 0.48 leave 4 % between them, about 44 units in a body 1096 wide.
    constexpr float Share = 0.48f;
    constexpr float SectionGap = 26;
    Rectangle& half =
        AddRectangle(page.body, isRight ? "Right" : "Left",
                     isRight ? Placement::Part({1 - Share, 0}, {1, 1}) : Placement::Part({0, 0}, {Share, 1}));
    return AddStack(half, Placement::Top(0), Direction::Down, SectionGap);
}

Stack& AddSection(Parent parent, const Words& heading) {
    Stack& column = AddStack(parent, Placement::Top(0), Direction::Down, 8);
    AddLabel(column, heading, TextOf(Style::Body), Style::Accent);
    return column;
}

Stack& AddButtonRow(Parent parent) {
    Stack& row = AddStack(parent, Placement::Bottom(Style::ControlHeight), Direction::Right);
    // The row must keep its parent's width instead of shrinking to its buttons, since growth
    // shares out the width that is left over.
    row.Object().Get<Rectangle>().hugsWidth = false;
    return row;
}

Button& AddRowButton(Stack& row, const Words& caption, std::string_view icon, ButtonKind kind) {
    Button& button = AddButton(row, Placement::Middle({0, Style::ControlHeight}), caption, icon, kind);
    button.Area().growth = 1;
    return button;
}

Slider& AddSliderRow(Stack& column, const Words& caption, float least, float most,
                     std::function<std::string(float)> say) {
    Rectangle& row = AddRow(column, caption);
    // Starts at `least`, so the caller has to set the real value. The right inset keeps the slider
    // clear of the column for its value.
    Slider& slider = AddSlider(row, Placement::Inside(0, 0, ValueWidth, 0), least, most, least);
    Text& value = AddText(row, Placement::Right(ValueWidth), "", TextOf(Style::Body, Align::End), Style::FaintInk);
    value.Object().Add<SliderValue>(slider, std::move(say));
    return slider;
}

Choice& AddChoiceRow(Stack& column, const Words& caption, const std::vector<Words>& options) {
    return AddChoice(AddRow(column, caption), Placement::Fill(), options);
}

DropDown& AddDropDownRow(Stack& column, const Words& caption) {
    return AddDropDown(AddRow(column, caption), Placement::Fill(), {});
}

} // namespace menu
