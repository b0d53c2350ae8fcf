#pragma once

#include "platform/ui/Build.h"

#include <cstdint>

// Controls for prices, statistics and settings.

namespace platform {

/// Makes a text element as wide as its current text. The width stays the same if the text changes later.
void KeepWidth(Text& text);

/// A button that shows a price.
class PriceButton {
public:
    PriceButton(Parent parent, const Placement& placement, const LocalisedText& caption,
                std::string_view currency = "coins", ButtonKind kind = ButtonKind::Main);

    /// If the player can't afford the price, the button looks different. It can still be pressed, so that the game can
    /// offer a way to get more money.
    void SetPrice(int64_t price, bool isAffordable);
    /// If the price is reduced, the usual price is shown struck through instead of the caption.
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

/// Shows one property of an item as a number, and how that number would change.
class StatRow {
public:
    StatRow(Parent parent, const LocalisedText& name);

    /// `max` is the value of a full bar. If it is 0, there is no bar.
    void Show(int value, int next, int max = 0);
    void Show(int value) { Show(value, value); }
    /// Shows text instead of a number.
    void Show(const LocalisedText& text);

private:
    Rectangle& _row;
    Text& _value;
    Text& _change;
    Image& _bar;
    Image& _difference;
};

/// A slider with a button at each end, for steps that are too small to drag with a finger. Arrow keys make the same
/// steps.
class SliderWithButtonsView final : public Component {
public:
    SliderWithButtonsView(float min, float max)
        : slider(AddSlider(*this, Placement::Inside(Room, 0, Room, 0), min, max, min)) {
        minus.isSelectable = plus.isSelectable = false;
        minus.isRepeatable = plus.isRepeatable = true;
    }

    Button& minus = AddButton(*this, Placement::Left(Style::ControlHeight), "", "minus");
    Slider& slider;
    Button& plus = AddButton(*this, Placement::Right(Style::ControlHeight), "", "plus");

    void OnCreated() override {
        minus.OnClick.Subscribe(_subscriptions, [this] { slider.SetValue(slider.Value() - slider.KeyStep()); });
        plus.OnClick.Subscribe(_subscriptions, [this] { slider.SetValue(slider.Value() + slider.KeyStep()); });
    }

private:
    static constexpr float Room = Style::ControlHeight + Style::Gap;

    core::Lifetime _subscriptions;
};

} // namespace platform
