/*
 * Reads and changes the stored choice of mode, taking a stored 0 as SoloDeathmatchCore. Requests
 * that name no particular mode are ignored and leave the owner unchanged too.
 */
#include "shell/scenes/GameModeSettingsStorage.h"

namespace shell {

using game::EGameMode;
using game::EGameSubMode;

EGameSubMode GameModeSettingsStorage::SelectedGameSubMode() const {
    const int32_t subMode = Get().GameSubMode;
    return subMode == 0 ? EGameSubMode::SoloDeathmatchCore : static_cast<EGameSubMode>(subMode);
}

void GameModeSettingsStorage::SetGameMode(EGameMode gameMode, EGameSubMode gameSubMode, int32_t ownerId) {
    if (game::IsAnyMode(gameMode)) {
        return;
    }
    _ownerId = ownerId;
    Set({gameMode, static_cast<int32_t>(gameSubMode)});
}

} // namespace shell
