#include "battle/hud/Widgets.h"

namespace battle {

using namespace platform;

Text& AddHudText(Parent parent, const Placement& place, float size, Align align, const Color& color) {
    Text& text = AddText(parent, place, "", TextOf(size, align), color);
    text.Area().hasShadow = true;
    return text;
}

Rectangle& AddHudBackground(Parent parent, const Placement& place) {
    Rectangle& ground = AddRectangle(parent, "Ground", place);
    ground.Object().Add<Plate>(Style::Faded(Style::Panel, BackgroundAlpha));
    return ground;
}

TextBanner::TextBanner(Parent parent, const Placement& place, float size)
    : _ground(AddStack(parent, place, Direction::Right, 0, 6)),
      _text(AddLabel(_ground, "", TextOf(size, Align::Middle))) {
    _text.style.wraps = true;
    _ground.Object().Add<Plate>(Style::Faded(Style::Panel, BackgroundAlpha));
    _ground.Object().Get<Rectangle>().fitsContentHeight = true;
    _ground.Object().SetActive(false);
}

void TextBanner::Set(const LocalisedText& text) {
    _ground.Object().SetActive(!text.IsEmpty());
    _text.Set(text);
}

void NumberText::Show(int32_t value, std::string_view after) {
    if (_known != value) {
        _known = value;
        text.Set(Plain(std::to_string(value).append(after)));
    }
}

void NumberText::ShowPercent(int32_t value) {
    if (_known != value) {
        _known = value;
        text.Set(core::Percent(value));
    }
}

} // namespace battle
