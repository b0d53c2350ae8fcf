/*
 * Builds interface objects from the bottom up: a rectangle, then graphics and controls on it, and
 * finally the links from a control to the parts it drives. Apart from AddCanvas, which makes a
 * root, the Add functions all end up in AddRectangle. The order in which children are added
 * matters, because the canvas paints later ones on top. Sliders, choices and drop-downs get their
 * parts before their first value, so that the parts exist when it is set. SetLook and SetCaption
 * change existing buttons and find the parts by searching below them.
 */
#include "platform/ui/Build.h"

#include "platform/scene/SceneTree.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Interface.h"

namespace platform {

namespace {

constexpr float KnobSize = 26;
constexpr Vector2 SwitchSize{58, 30};
constexpr float BarGutter = 14;    // room for the scroll bar next to the content
constexpr float IconShare = 0.52f; // of a button's height
constexpr float CaptionMargin = 8;

TextStyle CaptionStyle() {
    return {.font = &Font::Bold(), .size = Style::Body, .align = Align::Middle, .shrinks = true};
}

// Returns two tones at the same distance from the colour, the lighter one first.
Tint Rising(const Color& color) {
    return {Style::Lighter(color, 0.10f), Style::Lighter(color, -0.10f)};
}

Color FaceOf(ButtonKind kind) {
    return kind == ButtonKind::Main ? Style::Accent : kind == ButtonKind::Danger ? Style::Bad : Style::Raised;
}

/// Adds the graphics of a switch for one of its two states. Both are drawn at the right end of the control.
SceneObject& AddSwitchLook(Parent parent, const Color& color, float knobAt) {
    Rectangle& pill = AddRectangle(parent, "Switch", Placement::At({1, 0.5f}, SwitchSize));
    Plate& plate = pill.Object().Add<Plate>(color, Style::Edge);
    plate.corner = SwitchSize.y;
    // The knob is drawn 24 units high in a pill of 30, which leaves 3 units above and below. The
    // margin at the ends comes to the same 3: (30 - 26) / 2 + 1. The factor 1 - 2 * knobAt points
    // it inwards, with an offset of +3 for knobAt 0 and -3 for knobAt 1.
    const float margin = (SwitchSize.y - KnobSize) / 2 + 1;
    AddImage(pill, Placement::At({knobAt, 0.5f}, {KnobSize - 2, KnobSize - 2}, {margin * (1 - 2 * knobAt), 0}),
             Sprite::Round(KnobSize), Style::TextColor);
    return pill.Object();
}

} // namespace

// The rectangle gets no placement, since Canvas::LayOut derives the root's box from the screen. It
// must be on the same object as the canvas, where LayOut looks for it.
Rectangle& AddCanvas(SceneTree& tree, Interface& interface, int order) {
    SceneObject& object = tree.Add("Canvas");
    Rectangle& root = object.Add<Rectangle>();
    object.Add<Canvas>(interface, order);
    return root;
}

Rectangle& AddRectangle(Parent parent, std::string_view name, const Placement& placement) {
    return parent.object.AddChild(name).Add<Rectangle>(placement);
}

Stack& AddStack(Parent parent, const Placement& placement, Direction direction, float gap, float margin) {
    Rectangle& rectangle = AddRectangle(parent, direction == Direction::Right ? "Row" : "Column", placement);
    // These flags count when the canvas places the stack by its anchors. Under a parent with an
    // arrangement, the slot decides the size and Canvas::Place doesn't read them.
    rectangle.fitsContentWidth = direction == Direction::Right;
    rectangle.fitsContentHeight = direction == Direction::Down;
    return rectangle.Object().Add<Stack>(direction, gap, margin);
}

Stack& AddWideRow(Parent parent, const Placement& placement, float gap) {
    Stack& row = AddStack(parent, placement, Direction::Right, gap);
    // AddStack has just made the row as wide as its content. Clearing the flag hands the width
    // back to the placement.
    row.Object().Get<Rectangle>().fitsContentWidth = false;
    return row;
}

Image& AddImage(Parent parent, const Placement& placement, const Sprite& sprite, const Tint& tint) {
    return AddRectangle(parent, "Image", placement).Object().Add<Image>(sprite, tint);
}

Photo& AddPhoto(Parent parent, const Placement& placement, std::shared_ptr<const Texture> picture) {
    Rectangle& area = AddRectangle(parent, "Photo", placement);
    area.clips = true;
    Photo& photo = area.Object().Add<Photo>();
    photo.picture = std::move(picture);
    return photo;
}

Image& AddBackdrop(Parent parent, const Tint& tint) {
    Image& backdrop = AddImage(parent, Placement::Fill(), Sprite::Plain(), tint);
    // Being touchable makes Canvas::Find stop here instead of going on to rectangles further back.
    // The flag below is no guarantee: Canvas::HidesWorld still checks that the backdrop is opaque,
    // upright and as large as the screen.
    backdrop.Area().isTouchable = true;
    backdrop.Area().hidesWorld = true;
    return backdrop;
}

Text& AddText(Parent parent, const Placement& placement, const LocalisedText& text, const TextStyle& style,
              const Color& color) {
    return AddRectangle(parent, "Text", placement).Object().Add<Text>(text, style, color);
}

Text& AddLabel(Parent parent, const LocalisedText& text, const TextStyle& style, const Color& color) {
    Text& label = AddText(parent, {}, text, style, color);
    label.Area().fitsContentWidth = label.Area().fitsContentHeight = true;
    return label;
}

Rectangle& AddPanel(Parent parent, const Placement& placement) {
    Rectangle& panel = AddRectangle(parent, "Panel", placement);
    panel.isTouchable = true;
    panel.Object().Add<Plate>(Style::Panel, Style::Edge, 18);
    return panel;
}

Button& AddTouchArea(Parent parent, const Placement& placement) {
    Rectangle& area = AddRectangle(parent, "Touch area", placement);
    area.isTouchable = true;
    return area.Object().Add<Button>();
}

Button& AddButton(Parent parent, const Placement& placement, const LocalisedText& caption, std::string_view icon,
                  ButtonKind kind) {
    Button& button = AddTouchArea(parent, placement);
    button.Object().SetName(caption.IsEmpty() ? icon : caption.Key());
    button.isDefaultButton = kind == ButtonKind::Main;
    constexpr float Depth = 6;
    button.Object().Add<Plate>(Color(), Color(), Depth);

    // The row is a child of the button, not a component on it. Objects that are added to the
    // button itself, such as a badge, keep their own placement instead of taking a slot in the
    // row.
    Stack& row = AddWideRow(button, Placement::Inside(CaptionMargin, 0, CaptionMargin, 0), 10);
    row.alignment = 0.5f;
    row.fillsAcross = false;
    if (!icon.empty()) {
        // A placement that takes its height from the anchors can have a size of zero or less, so
        // the standard height is assumed then. A button of 60 units gets an icon of 31.2 units;
        // from 90 units on, the icon stays at 46.8.
        const float side = std::min(placement.size.y > 0 ? placement.size.y : Style::ControlHeight, 90.0f) * IconShare;
        AddImage(row, Placement::Middle({side, side}), Sprite::Symbol(icon));
    }
    AddLabel(row, caption, CaptionStyle()).Object().SetActive(!caption.IsEmpty());
    // Comes last because SetLook colours the texts and images that are in the row at that moment.
    SetLook(button, kind);
    return button;
}

// The button needs a Plate and a Stack below it, as AddButton creates them. Repeated calls don't
// add up, since the colours are derived from the kind and not from the current look.
void SetLook(const Button& button, ButtonKind kind) {
    const Color face = FaceOf(kind);
    Plate& plate = button.Object().Get<Plate>();
    plate.face = Rising(face);
    plate.edge = kind == ButtonKind::Plain ? Style::Edge : Style::Lighter(face, 0.35f);
    const Color ink = kind == ButtonKind::Main ? Style::DarkTextColor : Style::TextColor;
    // The search starts at the row and not at the button, so a badge on the button keeps its own
    // colours.
    const SceneObject& row = button.Object().FindInChildren<Stack>()->Object();
    for (Text* text : row.FindAllInChildren<Text>()) {
        text->color = ink;
    }
    for (Image* image : row.FindAllInChildren<Image>()) {
        image->tint = ink;
    }
}

void SetCaption(const Button& button, const LocalisedText& caption) {
    Text* text = button.Object().FindInChildren<Text>();
    if (!text) {
        text = &AddText(button, Placement::Fill(CaptionMargin), caption, CaptionStyle());
    }
    text->Set(caption);
    text->Object().SetActive(!caption.IsEmpty());
}

Button& AddOption(Parent parent, const LocalisedText& caption, bool isChosen) {
    // The width of 0 relies on a parent that arranges its children and gives the option a slot.
    Button& option = AddTouchArea(parent, Placement::Middle({0, Style::ControlHeight}));
    option.isChosen = isChosen;
    option.Object().Add<Plate>(isChosen ? Style::Raised : Style::Panel);
    AddText(option, Placement::Fill(Style::Gap), caption, {.size = Style::Body},
            isChosen ? Style::Accent : Style::TextColor);
    return option;
}

Toggle& AddSwitch(Parent parent, const Placement& placement, const LocalisedText& caption) {
    Rectangle& area = AddRectangle(parent, caption.Key(), placement);
    area.isTouchable = true;
    Toggle& toggle = area.Object().Add<Toggle>();
    AddText(area, Placement::Inside(0, 0, SwitchSize.x + Style::Gap, 0), caption, {.size = Style::Body});
    // Both looks lie in the same place. Toggle::Show activates the one for the current state and
    // deactivates the other.
    toggle.whenOff = AddSwitchLook(area, Style::Track, 0);
    toggle.whenOn = AddSwitchLook(area, Style::Accent, 1);
    return toggle;
}

Toggle& AddTab(Parent parent, const Placement& placement, const LocalisedText& caption) {
    Rectangle& area = AddRectangle(parent, caption.Key(), placement);
    area.isTouchable = true;
    Toggle& toggle = area.Object().Add<Toggle>();
    TextStyle style = CaptionStyle();
    style.shrinks = true;
    constexpr float Apart = 5; // half the distance between the captions of neighbouring tabs
    const Placement inside = Placement::Inside(Apart, 0, Apart, 0);
    toggle.whenOff = AddText(area, inside, caption, style, Style::FaintTextColor).Object();
    Text& chosen = AddText(area, inside, caption, style, Style::TextColor);
    // The line is a child of the chosen caption, so it appears and disappears with it. Its margin
    // of -5 undoes the caption's inset of 5, which stretches the line to the full width of the
    // tab.
    AddImage(chosen, Placement::Bottom(3, -Apart), Sprite::Round(2), Style::Accent);
    toggle.whenOn = chosen.Object();
    return toggle;
}

Slider& AddSlider(Parent parent, const Placement& placement, float min, float max, float value) {
    Rectangle& area = AddRectangle(parent, "Slider", placement);
    area.isTouchable = true;
    Slider& slider = area.Object().Add<Slider>(min, max);
    Rectangle& track = AddRectangle(area, "Track", Placement::Part({0, 0.5f}, {1, 0.5f}));
    // The canvas adds this size to the span of the anchors, so a slider of 300 units has a track
    // of 274. The other 26 are room for the knob, half of which sticks out at either end.
    track.placement.size = {-KnobSize, 8};
    track.Object().Add<Plate>(Style::Track).corner = 4;
    slider.filled = AddImage(track, Placement::Fill(), Sprite::Round(4), Style::Accent).Area();
    Rectangle& knob = AddRectangle(track, "Knob", Placement::At({0, 0.5f}, {KnobSize, KnobSize}));
    knob.placement.pivot = {0.5f, 0.5f};
    knob.Object().Add<Plate>(Rising(Style::TextColor), Style::Edge, 6).corner = KnobSize;
    slider.knob = knob;
    slider.SetValue(value);
    return slider;
}

Choice& AddChoice(Parent parent, const Placement& placement, const std::vector<LocalisedText>& options, int selected) {
    Rectangle& area = AddRectangle(parent, "Choice", placement);
    area.isTouchable = true;
    area.Object().Add<Plate>(Style::Sunken, Style::Edge);
    Choice& choice = area.Object().Add<Choice>();
    // The mark is added before the captions so that they are drawn over it.
    choice.mark = AddImage(area, Placement::Fill(3), Sprite::Round(Style::Corner - 2), Rising(Style::Accent)).Area();
    for (size_t i = 0; i < options.size(); ++i) {
        const auto count = static_cast<float>(options.size());
        const auto at = static_cast<float>(i);
        // The captions share the width equally: with 4 options, the one at index 1 reaches from
        // 0.25 to 0.5. An empty list doesn't get as far as the division.
        choice.captions.emplace_back(AddText(area, Placement::Part({at / count, 0}, {(at + 1) / count, 1}), options[i],
                                             {.font = &Font::Bold(), .size = Style::Body, .align = Align::Middle}));
    }
    choice.Select(selected);
    return choice;
}

DropDown& AddDropDown(Parent parent, const Placement& placement, std::vector<LocalisedText> options, int selected) {
    Rectangle& area = AddRectangle(parent, "Drop-down", placement);
    area.isTouchable = true;
    area.Object().Add<Plate>(Rising(Style::Raised), Style::Edge, 6);
    DropDown& dropDown = area.Object().Add<DropDown>(std::move(options));
    // The 44 units on the right keep long text off the arrow, which is 18 units wide and set 16
    // units in from the edge.
    dropDown.shown = AddText(area, Placement::Inside(16, 0, 44, 0), "", {.size = Style::Body});
    AddImage(area, Placement::At({1, 0.5f}, {18, 18}, {-16, 0}), Sprite::Symbol("down"), Style::FaintTextColor);
    dropDown.Select(selected);
    return dropDown;
}

InputField& AddInputField(Parent parent, const Placement& placement, const LocalisedText& hint) {
    Rectangle& area = AddRectangle(parent, "Input field", placement);
    area.isTouchable = true;
    InputField& field = area.Object().Add<InputField>();
    field.plate = area.Object().Add<Plate>(Style::Sunken, Style::Edge);
    Rectangle& line = AddRectangle(area, "Line", Placement::Inside(16, 4, 16, 4));
    line.clips = true;
    const TextStyle style{.size = Style::Body, .truncates = false};
    field.hint = AddText(line, Placement::Fill(), hint, style, Style::FaintTextColor);
    field.shown = AddText(line, Placement::Fill(), "", style);
    field.caret =
        AddImage(line, Placement::At({0, 0.5f}, {2, Style::Body * 1.2f}), Sprite::Plain(), Style::Accent).Area();
    return field;
}

ScrollView& AddScrollView(Parent parent, const Placement& placement, Direction direction, float gap) {
    const bool isRow = direction == Direction::Right;
    Rectangle& view = AddRectangle(parent, "Scroll view", placement);
    view.isTouchable = true;
    view.clips = true;
    ScrollView& scroll = view.Object().Add<ScrollView>(direction);
    Placement whole = isRow ? Placement::Left(0, BarGutter / 2) : Placement::Top(0, BarGutter / 2);
    // The margin takes 7 units off both sides, and this shift moves the whole gutter of 14 to the
    // side of the bar. In a column view of 400 units, the content is 386 wide and starts at the
    // left edge.
    whole.position = isRow ? Vector2{0, BarGutter / 2} : Vector2{-BarGutter / 2, 0};
    scroll.content = AddStack(view, whole, direction, gap).Object().Get<Rectangle>();
    view.held = scroll.content;
    Image& bar = AddImage(view, isRow ? Placement::Bottom(4) : Placement::Right(4), Sprite::Round(2),
                          Style::Faded(Style::FaintTextColor, 0.6f));
    scroll.bar = bar.Area();
    return scroll;
}

Carousel& AddCarousel(Parent parent, const Placement& placement, float gap) {
    constexpr Vector2 ArrowSize{56, 72};
    constexpr float Margin = 8; // for everything that sticks out at the edges of cards
    Rectangle& view = AddRectangle(parent, "Carousel", placement);
    view.isTouchable = true;
    view.clips = true;
    Carousel& carousel = view.Object().Add<Carousel>();
    Stack& row = AddStack(view, Placement::Left(0, Margin), Direction::Right, gap);
    carousel.content = row.Object().Get<Rectangle>();
    const auto addArrow = [&](float side, const char* icon) {
        Button& arrow = AddButton(view, Placement::At({side, 0.5f}, ArrowSize), "", icon);
        arrow.isSelectable = false; // arrow keys move from card to card instead
        arrow.Object().SetActive(false);
        return Handle<Button>(arrow);
    };
    carousel.previous = addArrow(0, "left");
    carousel.next = addArrow(1, "right");
    return carousel;
}

// The inner disc is inset by 3 units, which leaves a ring around a disc of 10. The badge is placed
// by its anchors, so the control's own rectangle must not have an arrangement; the canvas would
// put the badge into a slot then.
Image& AddBadge(Parent control) {
    constexpr float Side = 16;
    Image& badge =
        AddImage(control, Placement::At({1, 1}, {Side, Side}, {-3, -3}), Sprite::Round(Side), Style::Backdrop);
    AddImage(badge, Placement::Fill(3), Sprite::Round(Side), Style::Bad);
    badge.Object().SetName(BadgeName);
    badge.Object().SetActive(false);
    return badge;
}

// Returns the filled part and not the track behind it, so callers can change the amount directly.
// The amount isn't limited here.
Image& AddBar(Parent parent, const Placement& placement, const Color& color, float amount) {
    Rectangle& area = AddRectangle(parent, "Bar", placement);
    area.Object().Add<Plate>(Style::Track).corner = 4;
    Image& bar = AddImage(area, Placement::Fill(), Sprite::Round(4), Rising(color));
    bar.fill.amount = amount;
    return bar;
}

} // namespace platform
