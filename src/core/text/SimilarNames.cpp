#include "core/text/SimilarNames.h"

#include "core/text/Format.h"

#include <algorithm>
#include <numeric>

namespace core {

/// Returns the edit distance: how many characters must be added, removed or changed to turn one name into the other.
static size_t Distance(std::string_view a, std::string_view b) {
    std::vector<size_t> row(b.size() + 1);
    std::iota(row.begin(), row.end(), size_t{0});
    for (size_t i = 0; i < a.size(); ++i) {
        size_t before = std::exchange(row[0], i + 1);
        for (size_t j = 0; j < b.size(); ++j) {
            const size_t changed = before + (a[i] != b[j]);
            before = row[j + 1];
            row[j + 1] = std::min({changed, row[j] + 1, before + 1});
        }
    }
    return row.back();
}

std::string SuggestSimilarName(std::string_view name, const std::vector<std::string_view>& known) {
    const auto distance = [&](std::string_view other) { return Distance(name, other); };
    const auto nearest = std::ranges::min_element(known, {}, distance);
    const bool isSimilar = nearest != known.end() && distance(*nearest) <= name.size() / 4 + 1;
    return isSimilar ? Format("; did you mean '{0}'?", *nearest) : "";
}

} // namespace core
