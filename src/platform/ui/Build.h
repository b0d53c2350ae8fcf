#pragma once

#include "platform/ui/Control.h"
#include "platform/ui/Image.h"
#include "platform/ui/Stack.h"
#include "platform/ui/Text.h"
#include "platform/ui/widgets/Carousel.h"
#include "platform/ui/widgets/Choice.h"
#include "platform/ui/widgets/DropDown.h"
#include "platform/ui/widgets/InputField.h"
#include "platform/ui/widgets/ScrollView.h"

// The pieces that views are made of, in the game's style. Each function adds an object, with what it needs below it, as
// the last child. Words are keys of the tables of languages (core/text/LocalisedText.h).

namespace platform {

class Interface;

using core::LocalisedText;
using core::Plain;

/// An object, or a component on it.
struct Parent {
    Parent(SceneObject& object) : object(object) {}
    Parent(const Component& component) : object(component.Object()) {}

    SceneObject& object;
};

/// A root with the whole screen for what is added to it.
Rectangle& AddCanvas(SceneTree& tree, Interface& interface, int order = 0);

Rectangle& AddRectangle(Parent parent, std::string_view name, const Placement& place);
/// A row or column that is as large as what it holds.
Stack& AddStack(Parent parent, const Placement& place, Direction direction, float gap = Style::Gap, float margin = 0);
/// A row that is as wide as its place.
Stack& AddWideRow(Parent parent, const Placement& place, float gap = Style::Gap);
Image& AddImage(Parent parent, const Placement& place, const Sprite& sprite, const Tint& tint = Style::TextColor);
Photo& AddPhoto(Parent parent, const Placement& place, std::shared_ptr<const Texture> picture = {});
/// Covers the whole parent. Where that is the screen, the world behind isn't even drawn.
Image& AddBackdrop(Parent parent, const Tint& tint = {Style::Raised, Style::Backdrop});

Text& AddText(Parent parent, const Placement& place, const LocalisedText& text, const TextStyle& style = {},
              const Color& color = Style::TextColor);
/// Adds a text to a row or column, where it is as large as its words.
Text& AddLabel(Parent parent, const LocalisedText& text, const TextStyle& style = {},
               const Color& color = Style::TextColor);
inline TextStyle TextOf(float size, Align align = Align::Start) {
    return {.font = size >= Style::Heading ? &Font::Bold() : &Font::Regular(), .size = size, .align = align};
}
/// The style for a text whose marks colour and size its parts. Never for what players have written.
inline TextStyle Marked(TextStyle style) {
    style.readsMarks = true;
    return style;
}

/// Stands out from what lies below it, and keeps pointers from it.
Rectangle& AddPanel(Parent parent, const Placement& place);

enum class ButtonKind { Plain, Main, Danger };
/// Adds a button with a caption, an icon, or both.
Button& AddButton(Parent parent, const Placement& place, const LocalisedText& caption, std::string_view icon = {},
                  ButtonKind kind = ButtonKind::Plain);
/// Makes a button look like that kind from now on, with all that its row holds.
void SetLook(const Button& button, ButtonKind kind);
/// Changes a button's caption; without words there is none.
void SetCaption(const Button& button, const LocalisedText& caption);
/// A touch area is a button that is seen only by what is added to it.
Button& AddTouchArea(Parent parent, const Placement& place);
/// A line of a list to choose from.
Button& AddOption(Parent parent, const LocalisedText& caption, bool isChosen);

/// A switch behind its caption.
Toggle& AddSwitch(Parent parent, const Placement& place, const LocalisedText& caption);
/// A tab is one of several, right below a ToggleGroup.
Toggle& AddTab(Parent parent, const Placement& place, const LocalisedText& caption);

Slider& AddSlider(Parent parent, const Placement& place, float least, float most, float value);
/// A choice is for a few short options; more go into a drop-down.
Choice& AddChoice(Parent parent, const Placement& place, const std::vector<LocalisedText>& options, int selected = 0);
DropDown& AddDropDown(Parent parent, const Placement& place, std::vector<LocalisedText> options, int selected = 0);
InputField& AddInputField(Parent parent, const Placement& place, const LocalisedText& hint);
/// The view's content is a row or column that grows with what is added to it.
ScrollView& AddScrollView(Parent parent, const Placement& place, Direction direction, float gap = Style::Gap);
/// A row that comes to rest with one card in its middle. Add the cards to its content.
Carousel& AddCarousel(Parent parent, const Placement& place, float gap = Style::Gap);
/// Says that there is something new behind a control. Dark until it is made active.
inline constexpr std::string_view BadgeName = "Badge";
Image& AddBadge(Parent control);
/// How much there is of something; its image's fill tells it.
Image& AddBar(Parent parent, const Placement& place, const Color& color, float amount = 1);

} // namespace platform
