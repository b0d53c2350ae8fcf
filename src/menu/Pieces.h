#pragma once

#include "platform/ui/Build.h"

#include <functional>

// What the menu's views have in common, besides the pieces of platform/ui/Build.h.

namespace menu {

/// Darkens all that must wait, and keeps pointers from it.
platform::Rectangle& AddVeil(platform::Rectangle& window);

/// A large window with its title, before whatever was there.
struct Page {
    platform::Button& back;
    platform::Rectangle& body;
};
Page AddPage(platform::Rectangle& window, std::string_view title, std::string_view icon);

/// A narrow window in the middle. It grows with what is added to it, from top to bottom.
platform::Stack& AddCard(platform::Rectangle& window, float width);

/// A column with a heading.
platform::Stack& AddSection(platform::Parent parent, std::string_view heading);
/// Marks the button that Escape presses: `Button& close = LeadingBack(AddButton(...))`.
inline platform::Button& LeadingBack(platform::Button& button) {
    button.leadsBack = true;
    return button;
}
/// A row of equal buttons, or of whatever has a growth.
platform::Stack& AddButtonRow(platform::Parent parent);
platform::Button& AddRowButton(platform::Stack& row, std::string_view caption, std::string_view icon = {},
                               platform::ButtonKind kind = platform::ButtonKind::Plain);

/// A caption, a slider and its value in words.
platform::Slider& AddSliderRow(platform::Stack& column, std::string_view caption, float least, float most,
                               std::function<std::string(float)> say);
platform::Choice& AddChoiceRow(platform::Stack& column, std::string_view caption,
                               const std::vector<std::string>& options);

} // namespace menu
