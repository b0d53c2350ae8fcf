#pragma once

#include "shell/resources/Icons.h"
#include "shell/resources/InfoTables.h"
#include "shell/resources/Pools.h"
#include "shell/resources/Resources.h"

namespace content {

shell::WeaponInfoProvider WeaponLooks();
shell::ItemInfoDatabaseAssets ItemLooks();
shell::IconsListAssets Icons();
shell::PlayerTemplatesAssetCatalogBindingConfig SkinAssets();
shell::InitialPoolDatabase InitialPool();

} // namespace content
