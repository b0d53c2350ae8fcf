#pragma once

#include "platform/ui/Build.h"
#include "platform/ui/Dragging.h"
#include "shell/audio/Sounds.h"

#include <functional>

// What the menu's views have in common, besides the pieces of platform/ui/Build.h.

namespace menu {

// Short names, so that a view reads as its layout
using platform::Button;
using platform::ButtonKind;
using platform::Choice;
using platform::Direction;
using platform::DropDown;
using platform::LocalisedText;
using platform::Photo;
using platform::Placement;
using platform::Plain;
using platform::Rectangle;
using platform::ScrollView;
using platform::Slider;
using platform::Stack;
using platform::Text;
using platform::TextOf;
using platform::Toggle;
namespace Style = platform::Style;

/// Darkens all that must wait, and keeps pointers from it. Touched, it may lead back as Escape does.
Rectangle& AddDimmer(Rectangle& window, bool isBackButton = true);

/// How wide a card is: for a picture and its name, for sentences and lists, or for four cards beside each other.
enum class CardWidth { Narrow = 480, Wide = 620, FourCards = 800 };
/// A small window in the middle. It grows with what is added to it, from top to bottom.
Stack& AddCard(Rectangle& window, CardWidth width, bool isBackButton = true);

/// Lets a button shine now and then, for a reward that waits behind it.
void LightUp(const Button& button);

/// All of a window, to drag what stands behind it.
platform::DragHandlerComponent& AddDragArea(Rectangle& window);
/// Adds a glow to the ground of windows that one sees while one earns twice as much.
platform::Image& AddPremiumGlow(Rectangle& window);

/// Adds room for words of any length on a card: scrolls what the screen has no room for.
ScrollView& AddTextArea(Stack& card);

/// What a button sounds like that isn't like others; NoSound where what it does is heard.
class PressSound final : public platform::Component {
public:
    explicit PressSound(shell::EUiAudioClipKind kind) : kind(kind) {}

    shell::EUiAudioClipKind kind;
};
inline Button& WithSound(Button& button, shell::EUiAudioClipKind kind) {
    button.Object().Add<PressSound>(kind);
    return button;
}

/// Marks the button that Escape presses: `Button& close = AsBackButton(AddButton(...))`.
inline Button& AsBackButton(Button& button) {
    button.isBackButton = true;
    return button;
}
/// Enter presses the button, but arrow keys begin with what there is to choose before.
inline Button& AsLastSelection(Button& button) {
    button.isSelectedLast = true;
    return button;
}
/// A row of equal buttons, or of whatever has a growth.
Stack& AddButtonRow(platform::Parent parent);
Button& AddRowButton(Stack& row, const LocalisedText& caption, std::string_view icon = {},
                     ButtonKind kind = ButtonKind::Plain);

/// A caption, a slider and its value in words.
Slider& AddSliderRow(Stack& column, const LocalisedText& caption, float least, float most,
                     std::function<std::string(float)> say);
/// Adds a row with a slider that has a button at each end, for what one sets finely.
Slider& AddFineSliderRow(Stack& column, const LocalisedText& caption, float least, float most,
                         std::function<std::string(float)> say);
Choice& AddChoiceRow(Stack& column, const LocalisedText& caption, const std::vector<LocalisedText>& options);
/// A button whose own words are set later: they say what is chosen.
Button& AddButtonInRow(Stack& column, const LocalisedText& caption, std::string_view icon);
/// Adds a row for options that are known later, or many.
DropDown& AddDropDownRow(Stack& column, const LocalisedText& caption);

} // namespace menu
