#include "core/mediation/UpdateTimes.h"

#include <algorithm>
#include <boost/algorithm/string/replace.hpp>
#include <boost/core/demangle.hpp>
#include <fmt/format.h>

namespace core {

std::vector<UpdateTimes::Row> UpdateTimes::Rows() const {
    std::vector<Row> rows;
    for (const auto& [updatable, row] : _rows) {
        rows.push_back(row);
    }
    std::ranges::sort(rows, std::greater(), &Row::seconds);
    return rows;
}

std::vector<std::string> UpdateTimes::ToLines() const {
    std::vector<std::string> lines{fmt::format("{:<45}{:>9}{:>12}", "updated every frame", "mean us", "longest us")};
    for (const Row& row : Rows()) {
        lines.push_back(
            fmt::format("{:<45}{:>9.1f}{:>12.0f}", row.name, row.seconds * 1e6 / row.calls, row.longest * 1e6));
    }
    return lines;
}

void UpdateTimes::Add(const void* updatable, const std::type_info& type, double seconds) {
    Row& row = _rows[updatable];
    if (row.calls++ == 0) {
        row.name = boost::replace_all_copy(boost::core::demangle(type.name()), "::", ".");
    }
    row.seconds += seconds;
    row.longest = std::max(row.longest, seconds);
}

} // namespace core
