#pragma once

#include "core/math/LayerMaskApi.h"
#include "core/modes/SceneInfo.h"
#include "match/GameSettings.h"

namespace content {

core::LayerMasksSettings LayerMasks();
core::SceneInfoDatabaseAssets SceneInfos();
match::GameSettings GameSettings();

} // namespace content
