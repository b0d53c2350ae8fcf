#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace core {

/// Asks who has misspelt a name: "; is it 'Rifle'?", or nothing when none of the known ones is like it.
std::string SuggestSimilarName(std::string_view name, const std::vector<std::string_view>& known);

} // namespace core
