#pragma once

#include "platform/ui/Build.h"

#include <cstdint>

// Numbers that one compares, pays and sets.

namespace platform {

/// Writes a number with a space between thousands.
std::string Grouped(int64_t number);

/// Keeps a text as wide as its words are now, whatever it says later.
void KeepWidth(Text& text);

/// A button that says what it costs.
class PriceButton {
public:
    PriceButton(Parent parent, const Placement& place, const LocalisedText& caption,
                std::string_view currency = "coins", ButtonKind kind = ButtonKind::Main);

    /// A price that isn't affordable looks like it, and can be pressed all the same: it leads to where there is more.
    void SetPrice(int64_t price, bool isAffordable);
    /// The usual price is struck out before it, in the place of the caption.
    void SetSale(int64_t usual, int64_t price, bool isAffordable);
    void SetCurrency(std::string_view icon) { _currency.sprite = Sprite::Symbol(icon); }

    Button& button;

private:
    Stack& _row;
    const ButtonKind _kind;
    Image& _currency;
    Text& _usual;
    Text& _price;
};

/// How good something is in one respect, and what would change.
class StatRow {
public:
    StatRow(Parent parent, const LocalisedText& name);

    /// The bar is full at the most; without that there is none.
    void Show(int value, int next, int most = 0);
    void Show(int value) { Show(value, value); }
    /// Shows words in place of a number.
    void Show(const LocalisedText& text);

private:
    Rectangle& _row;
    Text& _value;
    Text& _change;
    Image& _bar;
    Image& _difference;
};

/// A slider with a button at each end, for steps that no finger can slide. Arrow keys take the same steps.
class SliderWithButtonsView final : public Component {
public:
    SliderWithButtonsView(float least, float most)
        : slider(AddSlider(*this, Placement::Inside(Room, 0, Room, 0), least, most, least)) {
        minus.isSelectable = plus.isSelectable = false;
        minus.isRepeatable = plus.isRepeatable = true;
    }

    Button& minus = AddButton(*this, Placement::Left(Style::ControlHeight), "", "minus");
    Slider& slider;
    Button& plus = AddButton(*this, Placement::Right(Style::ControlHeight), "", "plus");

    void OnCreated() override {
        minus.OnClick.Subscribe(_listening, [this] { slider.SetValue(slider.Value() - slider.Stride()); });
        plus.OnClick.Subscribe(_listening, [this] { slider.SetValue(slider.Value() + slider.Stride()); });
    }

private:
    static constexpr float Room = Style::ControlHeight + Style::Gap;

    core::Lifetime _listening;
};

} // namespace platform
