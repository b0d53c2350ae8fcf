/*
 * Implements the arithmetic for stacking and removing stat changes. Addition and multiplication
 * share Sum for the amounts and differ only in how they combine the two factors.
 */
#include "players/character/Operation.h"

#include "core/text/Format.h"

#include <algorithm>

namespace players {

namespace {

Operation WithFactors(Operation operation, float multiply, float final) {
    operation.Multiply = multiply;
    operation.Final = final;
    return operation;
}

// Leaves both factors at 0, which would make the value 0, so callers pass the result through
// WithFactors.
Operation Sum(const Operation& a, const Operation& b) {
    Operation sum;
    sum.Add = a.Add + b.Add;
    sum.Sub = a.Sub + b.Sub;
    sum.Flat = a.Flat + b.Flat;
    sum.Amount = a.Amount + b.Amount;
    return sum;
}

} // namespace

std::string Operation::ToText() const {
    return core::Format("{0:F2} = {1:F2} * (({2:F2} + {3:F2}) * {4:F2} + ({5:F2} - {6:F2}))", Value(), Final, Amount,
                        Flat, Multiply, Add, Sub);
}

Operation operator+(const Operation& a, const Operation& b) {
    // Each factor already contains the unchanged 1, so one of them is taken off: 1.5 and 0.8 give
    // 1.3.
    return WithFactors(Sum(a, b), a.Multiply + b.Multiply - 1, a.Final + b.Final - 1);
}

Operation operator*(const Operation& a, const Operation& b) {
    return WithFactors(Sum(a, b), a.Multiply * b.Multiply, a.Final * b.Final);
}

Operation operator-(const Operation& a, const Operation& b) {
    Operation rest;
    rest.Add = std::max(a.Add - b.Add, 0.0f);
    rest.Sub = std::max(a.Sub - b.Sub, 0.0f);
    rest.Flat = std::max(a.Flat - b.Flat, 0.0f);
    rest.Amount = std::max(a.Amount - b.Amount, 0.0f);
    // Multiply has no lower limit, but Final doesn't go below 1: 1.5 and 1.2 give 1.3, while 1 and
    // 1.2 give 1.
    return WithFactors(rest, a.Multiply + 1 - b.Multiply, std::max(a.Final - b.Final, 0.0f) + 1);
}

} // namespace players
