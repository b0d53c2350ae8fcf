#pragma once

#include <algorithm>
#include <vector>

namespace inventory {

/// The designers' tables list parameters and their values side by side. The value of the parameter's first occurrence,
/// or null when the row does not list it.
template <class TParameter, class TValue>
const TValue* FindParameter(const std::vector<TParameter>& parameters, const std::vector<TValue>& values,
                            TParameter parameter) {
    const auto index = static_cast<size_t>(std::ranges::find(parameters, parameter) - parameters.begin());
    return index < parameters.size() && index < values.size() ? &values[index] : nullptr;
}

} // namespace inventory
