/*
 * Finds icons regardless of case by turning ids into upper case both when the table is filled and
 * when it is searched.
 */
#include "shell/resources/Icons.h"

#include "core/logging/Logger.h"

#include <boost/algorithm/string/case_conv.hpp>

namespace shell {

static std::string ToUpper(const std::string& id) {
    // The classic locale keeps keys the same whatever the user's locale is.
    return boost::to_upper_copy(id, std::locale::classic());
}

std::string IconsListAssets::Row::RowId() const {
    return ToUpper(Id);
}

IconsDatabase::IconsDatabase(const IconsListAssets& assets) {
    for (const IconsListAssets::Row& row : assets.Icons) {
        // Only the key is in upper case; the icon keeps the id as the record spells it.
        _icons.Add(ToUpper(row.Id), {row.Id, platform::Sprite::Symbol(row.Sprite)});
    }
}

const Icon& IconsDatabase::Get(const std::string& id) const {
    const std::string key = ToUpper(id);
    if (const Icon* icon = _icons.Find(key)) {
        return *icon;
    }
    core::Logger::LogError("Icon was not found in Icons Database! Key: {0}. Original key: {1}", key, id);
    return _defaultIcon;
}

} // namespace shell
