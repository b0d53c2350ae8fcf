#pragma once

#include "core/math/LayerMaskApi.h"
#include "game/scenes/SceneInfo.h"
#include "match/GameSettings.h"
#include "players/character/CharacterModelDatabase.h"

namespace content {

core::LayerMasksSettings LayerMasks();
game::SceneInfoDatabaseAssets SceneInfos();
match::GameSettings GameSettings();
players::CharacterModelDatabaseAssets CharacterModels();

} // namespace content
