#pragma once

#include <string>

namespace players {

/// A stat that buffs can modify: a base amount and the combined changes.
struct Operation {
    float Add = 0; // added after the multiplication; Sub is subtracted at the same time
    float Sub = 0;
    float Multiply = 0;
    float Flat = 0; // added before the multiplication
    float Final = 0;
    float Amount = 0;

    /// An empty operation. Its value is 0, even after a buff is combined with it.
    constexpr Operation() = default;
    /// An operation with this value and factors of 1. `Operation(0)` is neutral: adding it to another operation, or
    /// multiplying the other by it, changes nothing.
    constexpr explicit Operation(float amount) : Multiply(1), Final(1), Amount(amount) {}

    constexpr float Value() const { return Final * ((Amount + Flat) * Multiply + (Add - Sub)); }
    std::string ToText() const;
    bool operator==(const Operation&) const = default;
};

/// Adds factors as percentages: 1.2 and 1.2 give 1.4.
Operation operator+(const Operation& a, const Operation& b);
/// Multiplies factors: 1.2 and 1.2 give 1.44.
Operation operator*(const Operation& a, const Operation& b);
/// Subtracts amounts, but not below 0, and factors as percentages: 1.4 and 1.2 give 1.2.
Operation operator-(const Operation& a, const Operation& b);

} // namespace players
