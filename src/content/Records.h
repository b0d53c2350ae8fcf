#pragma once

#include "core/math/LayerMaskApi.h"
#include "core/modes/SceneInfo.h"
#include "match/GameSettings.h"
#include "players/character/CharacterModelDatabase.h"

namespace content {

core::LayerMasksSettings LayerMasks();
core::SceneInfoDatabaseAssets SceneInfos();
match::GameSettings GameSettings();
players::CharacterModelDatabaseAssets CharacterModels();

} // namespace content
