#pragma once

#include "shell/resources/Icons.h"
#include "shell/resources/InfoTables.h"
#include "shell/resources/Pools.h"

namespace content {

shell::WeaponInfoProvider WeaponLooks();
shell::ItemInfoDatabaseAssets ItemLooks();
shell::IconsListAssets Icons();
shell::InitialPoolDatabase InitialPool();

} // namespace content
