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

// The building blocks of views, in the game's style. Each "Add" function adds an object as the parent's last child,
// together with everything that the object needs. Texts are keys of the language tables (core/text/LocalisedText.h).

namespace platform {

class Interface;

using core::Grouped;
using core::LocalisedText;
using core::Plain;

/// The object that something is added to. A component stands for its object.
struct Parent {
    Parent(SceneObject& object) : object(object) {}
    Parent(const Component& component) : object(component.Object()) {}

    SceneObject& object;
};

/// Adds a root object that covers the whole screen.
Rectangle& AddCanvas(SceneTree& tree, Interface& interface, int order = 0);

Rectangle& AddRectangle(Parent parent, std::string_view name, const Placement& placement);
/// Adds a row or column that is as long as its content. Its breadth comes from the placement.
Stack& AddStack(Parent parent, const Placement& placement, Direction direction, float gap = Style::Gap,
                float margin = 0);
/// Adds a row that is as wide as its placement.
Stack& AddWideRow(Parent parent, const Placement& placement, float gap = Style::Gap);
Image& AddImage(Parent parent, const Placement& placement, const Sprite& sprite, const Tint& tint = Style::TextColor);
Photo& AddPhoto(Parent parent, const Placement& placement, std::shared_ptr<const Texture> picture = {});
/// Adds an image that covers the whole parent. If that is the screen, the world behind it isn't drawn.
Image& AddBackdrop(Parent parent, const Tint& tint = {Style::Raised, Style::Backdrop});

Text& AddText(Parent parent, const Placement& placement, const LocalisedText& text, const TextStyle& style = {},
              const Color& color = Style::TextColor);
/// Adds text to a row or column. It takes up as much room as its words need.
Text& AddLabel(Parent parent, const LocalisedText& text, const TextStyle& style = {},
               const Color& color = Style::TextColor);
inline TextStyle TextOf(float size, Align align = Align::Start) {
    return {.font = size >= Style::Heading ? &Font::Bold() : &Font::Regular(), .size = size, .align = align};
}
/// Enables tags that change the colour and size of parts of the text. Never use this for text that players have
/// written.
inline TextStyle WithMarkup(TextStyle style) {
    style.parsesMarkup = true;
    return style;
}

/// Adds a panel that stands out from the background and blocks pointers from anything behind it.
Rectangle& AddPanel(Parent parent, const Placement& placement);

enum class ButtonKind { Plain, Main, Danger };
/// Adds a button with a caption, an icon, or both.
Button& AddButton(Parent parent, const Placement& placement, const LocalisedText& caption, std::string_view icon = {},
                  ButtonKind kind = ButtonKind::Plain);
/// Gives a button and its content the look of another kind.
void SetLook(const Button& button, ButtonKind kind);
/// Changes a button's caption. Empty text removes it.
void SetCaption(const Button& button, const LocalisedText& caption);
/// Adds an invisible button. Only the objects that are added to it can be seen.
Button& AddTouchArea(Parent parent, const Placement& placement);
/// Adds an entry to a list of options.
Button& AddOption(Parent parent, const LocalisedText& caption, bool isChosen);

/// Adds a switch to the right of its caption.
Toggle& AddSwitch(Parent parent, const Placement& placement, const LocalisedText& caption);
/// Adds a tab. Its parent must have a ToggleGroup.
Toggle& AddTab(Parent parent, const Placement& placement, const LocalisedText& caption);

Slider& AddSlider(Parent parent, const Placement& placement, float min, float max, float value);
/// Adds a control for a few short options. Use a drop-down for more.
Choice& AddChoice(Parent parent, const Placement& placement, const std::vector<LocalisedText>& options,
                  int selected = 0);
DropDown& AddDropDown(Parent parent, const Placement& placement, std::vector<LocalisedText> options, int selected = 0);
InputField& AddInputField(Parent parent, const Placement& placement, const LocalisedText& hint);
/// Adds a scroll view. Its content is a row or column that grows with its children.
ScrollView& AddScrollView(Parent parent, const Placement& placement, Direction direction, float gap = Style::Gap);
/// Adds a row that scrolls from card to card. Add the cards to its content.
Carousel& AddCarousel(Parent parent, const Placement& placement, float gap = Style::Gap);
/// The name of the badge that marks controls with new content. A badge is hidden until it is activated.
inline constexpr std::string_view BadgeName = "Badge";
Image& AddBadge(Parent control);
/// Adds a bar that shows an amount through the fill of its image.
Image& AddBar(Parent parent, const Placement& placement, const Color& color, float amount = 1);

} // namespace platform
