/*
 * Finds a lighting preset by exact name with a linear search, so the first of two equal names wins
 * and the returned reference points into `ViewFiltersData`.
 */
#include "battle/map/ViewFilters.h"

#include "core/Errors.h"

#include <algorithm>

namespace battle {

const ViewFilterData& ViewFilterDatabase::GetFilterData(const std::string& name) const {
    const auto found = std::ranges::find(ViewFiltersData, name, &ViewFilterData::PresetName);
    if (found == ViewFiltersData.end()) {
        throw core::KeyNotFoundError("There is no view filter '" + name + "'");
    }
    return *found;
}

} // namespace battle
