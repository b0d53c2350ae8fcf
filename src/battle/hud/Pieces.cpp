/*
 * Builds the small parts from which HUD panels are assembled, such as shadowed text, translucent
 * grounds, notes, gauges and slots. The constructors create the objects under a given parent, and
 * later calls to Set or Show change their content. Numeric text passes through Number::Show, which
 * skips the work when the value is unchanged.
 */
#include "battle/hud/Pieces.h"

#include <cmath>

namespace battle {

using namespace platform;

Text& AddReadOut(Parent parent, const Placement& place, float size, Align align, const Color& color) {
    Text& text = AddText(parent, place, "", TextOf(size, align), color);
    text.Area().hasShadow = true;
    return text;
}

Rectangle& AddGround(Parent parent, const Placement& place) {
    Rectangle& ground = AddRectangle(parent, "Ground", place);
    ground.Object().Add<Plate>(Style::Faded(Style::Panel, 0.62f));
    return ground;
}

// Starts hidden because the text is still empty; Set makes it appear. The text wraps, so the
// ground follows its height.
Note::Note(Parent parent, const Placement& place, float size)
    : _ground(AddStack(parent, place, Direction::Right, 0, 6)),
      _text(AddLabel(_ground, "", TextOf(size, Align::Middle))) {
    _text.style.wraps = true;
    _ground.Object().Add<Plate>(Style::Faded(Style::Panel, 0.62f));
    _ground.Object().Get<Rectangle>().hugsHeight = true;
    _ground.Object().SetActive(false);
}

void Note::Set(const Words& words) {
    _ground.Object().SetActive(!words.IsEmpty());
    _text.Set(words);
}

// Only `value` is compared, so a new `after` with the same value leaves the old text.
void Number::Show(int32_t value, std::string_view after) {
    if (_known != value) {
        _known = value;
        text.Set(Plain(std::to_string(value).append(after)));
    }
}

constexpr float GaugeHeight = 34;

// The bar and icon are centred on the row of 34 units. With `above` at 44, the bar starts at 44 +
// 10 = 54 and the icon at 44 + 4 = 48.
Gauge::Gauge(Parent parent, float above, std::string_view icon, const Color& color)
    : number(AddReadOut(parent, Placement::At({0, 0}, {70, GaugeHeight}, {232, above}), Style::Heading, Align::Start)),
      _bar(AddBar(parent, Placement::At({0, 0}, {180, 14}, {42, above + (GaugeHeight - 14) / 2}), color)) {
    AddImage(parent, Placement::At({0, 0}, {26, 26}, {6, above + (GaugeHeight - 26) / 2}), Sprite::Symbol(icon), color);
}

void Gauge::Show(float value, float maximum) {
    // Rounds up, so 0.4 health reads as 1 and not as 0.
    number.Show(static_cast<int32_t>(std::ceil(value)));
    // A maximum of zero gives an empty bar instead of a division by zero.
    _bar.fill.amount = maximum > 0 ? std::clamp(value / maximum, 0.0f, 1.0f) : 0;
}

constexpr float SlotSide = 62;

Slot::Slot(Parent parent, float fromRight, std::string_view key)
    : _ground(AddGround(parent, Placement::At({1, 0}, {SlotSide, SlotSide}, {-fromRight, 10}))),
      _fill(AddImage(_ground, Placement::Fill(), Sprite::Round(Style::Corner), Style::Track)),
      _icon(AddImage(_ground, Placement::Fill(13), Sprite::Symbol("question"))),
      _word(AddReadOut(_ground, Placement::At({1, 0}, {SlotSide, 22}, {-4, 0}), Style::Small, Align::End)) {
    _fill.fill.from = Fill::From::Bottom;
    AddReadOut(_ground, Placement::At({0, 1}, {SlotSide, 22}, {5, 0}), Style::Small, Align::Start, Style::FaintInk)
        .Set(Plain(key));
}

void Slot::Show(const Sprite& icon, float share, bool isReady, std::string_view word) {
    _icon.sprite = icon;
    _icon.shades = isReady ? Style::Accent : Style::FaintInk;
    // Callers may pass a share above 1, e.g. an overcharged ability, which fills the slot
    // completely.
    _fill.fill.amount = std::clamp(share, 0.0f, 1.0f);
    _fill.shades = isReady ? Style::Faded(Style::Accent, 0.25f) : Style::Track;
    _word.Set(Plain(word));
}

} // namespace battle
