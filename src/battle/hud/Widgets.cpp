/*
 * Implements the widgets shared by HUD panels: shadowed text, dark backgrounds, banners that hide
 * when empty, and numbers that rewrite their text only on a change.
 */
#include "battle/hud/Widgets.h"

namespace battle {

using namespace platform;

Text& AddHudText(Parent parent, const Placement& placement, float size, Align align, const Color& color) {
    Text& text = AddText(parent, placement, "", TextOf(size, align), color);
    text.Area().hasShadow = true;
    return text;
}

Rectangle& AddHudBackground(Parent parent, const Placement& placement) {
    Rectangle& background = AddRectangle(parent, "Ground", placement);
    background.Object().Add<Plate>(Style::Faded(Style::Panel, BackgroundAlpha));
    return background;
}

// Hidden until Set receives a text that isn't empty. Since the text wraps, the background takes
// its height from the content.
TextBanner::TextBanner(Parent parent, const Placement& placement, float size)
    : _background(AddStack(parent, placement, Direction::Right, 0, 6)),
      _text(AddLabel(_background, "", TextOf(size, Align::Middle))) {
    _text.style.wraps = true;
    _background.Object().Add<Plate>(Style::Faded(Style::Panel, BackgroundAlpha));
    _background.Object().Get<Rectangle>().fitsContentHeight = true;
    _background.Object().SetActive(false);
}

void TextBanner::Set(const LocalisedText& text) {
    _background.Object().SetActive(!text.IsEmpty());
    _text.Set(text);
}

// Compares `value` alone: the same number with a different `after` keeps the old text.
void NumberText::Show(int32_t value, std::string_view after) {
    if (_known != value) {
        _known = value;
        text.Set(Plain(std::to_string(value).append(after)));
    }
}

// Shares `_known` with Show, so after Show(50) a call of ShowPercent(50) changes nothing. Use one
// of the two per text.
void NumberText::ShowPercent(int32_t value) {
    if (_known != value) {
        _known = value;
        text.Set(core::Percent(value));
    }
}

} // namespace battle
