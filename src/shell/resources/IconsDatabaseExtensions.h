#pragma once

#include "core/modes/GameModes.h"
#include "inventory/Abilities.h"
#include "meta/Levels.h"
#include "meta/LoadoutSettings.h"
#include "shell/resources/Icons.h"

/// What stands for the things that the game knows by kinds.
namespace shell::IconsDatabaseExtensions {

template <class... Parts>
const Icon& Find(const IIconsDatabase& icons, const Parts&... parts) {
    return icons.Get((core::ToText(parts) + ...));
}

inline const platform::Sprite& GetRankIcon(const IIconsDatabase& icons, meta::ERankName rank) {
    return Find(icons, "Rank.", rank).Sprite;
}
inline const platform::Sprite& GetCurrencyIcon(const IIconsDatabase& icons, inventory::ECurrencyType currency) {
    return Find(icons, "Currency.", currency).Sprite;
}
inline const platform::Sprite& GetBigCurrencyIcon(const IIconsDatabase& icons, inventory::ECurrencyType currency) {
    return Find(icons, "Currency.", currency, ".Big").Sprite;
}

} // namespace shell::IconsDatabaseExtensions
