#pragma once

#include <string>

namespace players {

/// One buffable value: a base amount and what buffs do to it.
struct Operation {
    float Add = 0; // added and subtracted after the multiplication
    float Sub = 0;
    float Multiply = 0;
    float Flat = 0; // added before the multiplication
    float Final = 0;
    float Amount = 0;

    /// Worth nothing, whatever is combined into it.
    constexpr Operation() = default;
    /// Worth the amount; with 0 it is neutral in + and *.
    constexpr explicit Operation(float amount) : Multiply(1), Final(1), Amount(amount) {}

    constexpr float Value() const { return Final * ((Amount + Flat) * Multiply + (Add - Sub)); }
    std::string ToText() const;
    bool operator==(const Operation&) const = default;
};

/// Factors combine as percentages: 1.2 and 1.2 give 1.4.
Operation operator+(const Operation& a, const Operation& b);
/// Factors combine as products: 1.2 and 1.2 give 1.44.
Operation operator*(const Operation& a, const Operation& b);
/// Differences do not fall below 0.
Operation operator-(const Operation& a, const Operation& b);

} // namespace players
