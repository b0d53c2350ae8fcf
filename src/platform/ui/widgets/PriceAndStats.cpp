/*
 * Builds a button with a price and a row that shows a number, its possible change and a bar. The
 * constructors create all the elements, and later calls just alter their texts, colours, sizes and
 * visibility. SetSale builds on SetPrice, and the numeric Show builds on the one for text, so the
 * inner call has to run first and the outer one then adjusts its result.
 */
#include "platform/ui/widgets/PriceAndStats.h"

namespace platform {

void KeepWidth(Text& text) {
    text.Area().fitsContentWidth = false;
    text.Area().placement.size.x = text.Measure(std::numeric_limits<float>::infinity()).x;
}

// The row is the stack that AddButton has made, with the caption already in it. The icon, the
// usual price and the price follow in the order in which the members are declared.
PriceButton::PriceButton(Parent parent, const Placement& placement, const LocalisedText& caption,
                         std::string_view currency, ButtonKind kind)
    : button(AddButton(parent, placement, caption, "", kind)),
      _row(*button.Object().FindInChildren<Stack>()),
      _kind(kind),
      _currency(AddImage(_row, Placement::Middle({Style::Body, Style::Body}), Sprite::Symbol(currency))),
      _usual([&]() -> Text& {
          Text& usual = AddLabel(_row, "", {.size = Style::Small});
          // The line that strikes the price through: 2 units thick, at half height, and 4 units
          // wider than the text. As a child of the text, it appears and disappears with it.
          AddImage(usual, {{0, 0.5f}, {1, 0.5f}, {0.5f, 0.5f}, {}, {4, 2}}, Sprite::Plain());
          usual.Object().SetActive(false);
          return usual;
      }()),
      _price(AddLabel(_row, "", {.font = &Font::Bold(), .size = Style::Body})) {
    SetLook(button, kind);
    button.spendsMoney = true;
}

void PriceButton::SetPrice(int64_t price, bool isAffordable) {
    _price.Set(Plain(Grouped(price)));
    // Has to follow the change of text, because it measures the current one.
    KeepWidth(_price); // if space is short, only the caption gives way
    SetLook(button, isAffordable ? _kind : ButtonKind::Plain);
    if (!isAffordable) {
        // Set after SetLook, so that the look can't replace this colour.
        _price.color = Style::Bad;
    }
}

void PriceButton::SetSale(int64_t usual, int64_t price, bool isAffordable) {
    const bool isSale = price < usual;
    SetPrice(price, isAffordable);
    _usual.Set(Plain(Grouped(usual)));
    _usual.Object().SetActive(isSale);
    // The first text in the row is the caption. SetSale(500, 400, true) hides it and shows 500
    // struck through beside 400, while equal prices bring it back.
    _row.Object().FindInChildren<Text>()->Object().SetActive(!isSale);
}

constexpr float RowHeight = 40;
constexpr float NameShare = 0.62f; // fraction of a row's width

StatRow::StatRow(Parent parent, const LocalisedText& name)
    : _row(AddRectangle(parent, name.Key(), Placement::Middle({0, RowHeight}))),
      _value(AddText(_row, Placement::Inside(0, 0, 0, 10), "", TextOf(Style::Body, Align::End))),
      _change(AddText(_row, Placement::Inside(0, 0, 62, 10), "", TextOf(Style::Small, Align::End))),
      _bar(AddBar(_row, Placement::Bottom(6, 0, 2), Style::TextColor, 0)),
      _difference(AddImage(_bar, Placement::Fill(), Sprite::Round(3))) {
    // Ends 10 units above the bottom of the row, which leaves room for the bar.
    const Placement left{{0, 0}, {NameShare, 1}, {0.5f, 0.5f}, {0, 5}, {0, -10}};
    AddText(_row, left, name, {.size = Style::Body, .shrinks = true}, Style::FaintTextColor);
}

void StatRow::Show(int value, int next, int max) {
    // Must come first: it clears the change and hides the bar, and the lines below bring back what
    // is needed.
    Show(Plain(Grouped(value)));
    const int change = next - value;
    const Color color = change > 0 ? Style::Good : Style::Bad;
    _change.Set(change == 0 ? LocalisedText() : Plain((change > 0 ? "+" : "") + Grouped(change)));
    _change.color = color;
    SceneObject& track = *_bar.Object().Parent();
    track.SetActive(max > 0);
    if (max > 0) {
        const auto share = [=](int of) {
            return std::clamp(static_cast<float>(of) / static_cast<float>(max), 0.0f, 1.0f);
        };
        // The fill ends at the lower of the two values, and the coloured part covers the rest up
        // to the higher one. With value 30, next 45 and max 60, the fill is 0.5 and the difference
        // spans 0.5 to 0.75. With next 15, they are 0.25 and 0.25 to 0.5.
        _bar.fill.amount = share(std::min(value, next));
        _difference.tint = color;
        _difference.Area().placement =
            Placement::Part({share(std::min(value, next)), 0}, {share(std::max(value, next)), 1});
        _difference.Object().SetActive(change != 0);
    }
}

void StatRow::Show(const LocalisedText& text) {
    _value.Set(text);
    _change.Set("");
    _bar.Object().Parent()->SetActive(false);
}

} // namespace platform
