#pragma once

#include "shell/resources/Icons.h"
#include "shell/resources/InfoTables.h"
#include "shell/resources/Pools.h"
#include "shell/resources/Rarities.h"

namespace content {

shell::WeaponInfoProvider WeaponLooks();
shell::ItemInfoDatabaseAssets ItemLooks();
shell::IconsListAssets Icons();
shell::InitialPoolDatabase InitialPool();
shell::RarityDatabaseAssets Rarities();

} // namespace content
