#pragma once

#include <algorithm>
#include <vector>

namespace inventory {

/// Finds a parameter in separate lists of parameters and values. Returns the value of its first occurrence, or null if
/// it isn't listed.
template <class TParameter, class TValue>
const TValue* FindParameter(const std::vector<TParameter>& parameters, const std::vector<TValue>& values,
                            TParameter parameter) {
    const auto index = static_cast<size_t>(std::ranges::find(parameters, parameter) - parameters.begin());
    return index < parameters.size() && index < values.size() ? &values[index] : nullptr;
}

} // namespace inventory
