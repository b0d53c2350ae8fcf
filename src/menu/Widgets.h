#pragma once

#include "platform/ui/Build.h"
#include "platform/ui/Dragging.h"
#include "shell/audio/Sounds.h"

#include <functional>

// Building blocks for the menu's views, in addition to those in platform/ui/Build.h.

namespace menu {

// Short names, so that a view's code reads like its layout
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

/// Darkens everything behind a window and blocks input to it. If `isBackButton`, clicking it goes back, like Escape.
Rectangle& AddDimmer(Rectangle& window, bool isBackButton = true);

/// Card widths: `Narrow` for an image and its name, `Wide` for sentences and lists, `FourCards` for four smaller cards
/// side by side.
enum class CardWidth { Narrow = 480, Wide = 620, FourCards = 800 };
/// Adds a small window in the middle of the screen, and darkens everything behind it. The window grows with its
/// content, which is added from top to bottom.
Stack& AddCard(Rectangle& window, CardWidth width, bool isBackButton = true);

/// Makes a button flash from time to time, to show that a reward is waiting.
void LightUp(const Button& button);

/// Covers a window with an area in which dragging turns the object behind it.
platform::DragHandlerComponent& AddDragArea(Rectangle& window);
/// Adds a glow at the bottom of a window, for players with an active premium account.
platform::Image& AddPremiumGlow(Rectangle& window);

/// Adds an area for text of any length to a card. It scrolls if the text is too long for the screen.
ScrollView& AddTextArea(Stack& card);

/// Replaces a button's click sound. Use NoSound if the button's action plays its own sound.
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
/// Makes keyboard selection start with the window's other controls. Enter can still press the button.
inline Button& AsLastSelection(Button& button) {
    button.isSelectedLast = true;
    return button;
}
/// Adds a row for buttons of equal width, or for any other elements whose `growth` is set.
Stack& AddButtonRow(platform::Parent parent);
Button& AddRowButton(Stack& row, const LocalisedText& caption, std::string_view icon = {},
                     ButtonKind kind = ButtonKind::Plain);

/// Adds a caption, a slider and the slider's value as formatted by `format`.
Slider& AddSliderRow(Stack& column, const LocalisedText& caption, float min, float max,
                     std::function<std::string(float)> format);
/// Adds a slider with a button at each end for fine adjustment.
Slider& AddFineSliderRow(Stack& column, const LocalisedText& caption, float min, float max,
                         std::function<std::string(float)> format);
Choice& AddChoiceRow(Stack& column, const LocalisedText& caption, const std::vector<LocalisedText>& options);
/// Adds a caption and a button. The caller sets the button's own text to the current choice.
Button& AddButtonInRow(Stack& column, const LocalisedText& caption, std::string_view icon);
/// Adds a drop-down list, for options that are numerous or not yet known.
DropDown& AddDropDownRow(Stack& column, const LocalisedText& caption);

} // namespace menu
