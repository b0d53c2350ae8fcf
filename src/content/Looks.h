#pragma once

#include "battle/loot/LootClientSettings.h"
#include "shell/resources/Icons.h"
#include "shell/resources/InfoTables.h"
#include "shell/resources/Pools.h"

namespace content {

shell::WeaponInfoProvider WeaponLooks();
shell::ItemInfoDatabaseAssets ItemLooks();
shell::IconsListAssets Icons();
shell::InitialPoolDatabase InitialPool();
shell::RarityDatabaseAssets Rarities();
/// Returns the colours of weapons on the ground, which match the colours of their cards.
battle::LootClientSettings LootColors();

} // namespace content
