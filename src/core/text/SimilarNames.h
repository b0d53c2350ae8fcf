#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace core {

/// Returns a suggestion for a misspelt name, "; did you mean 'Rifle'?", or an empty string if no known name is similar.
std::string SuggestSimilarName(std::string_view name, const std::vector<std::string_view>& known);

} // namespace core
