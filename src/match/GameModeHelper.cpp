/*
 * Answers questions about game modes by searching the table of GetAllModes. Modes without a row
 * get a neutral answer instead of an error.
 */
#include "match/GameModeHelper.h"

#include <algorithm>

namespace match {

using game::EGameMode;
using game::EGameSubMode;

const PlayableMode* GameModeHelper::Find(EGameMode gameMode) {
    const auto found = std::ranges::find(GetAllModes(), gameMode, &PlayableMode::Mode);
    return found == GetAllModes().end() ? nullptr : &*found;
}

// Ends at the first row that isn't offered, so offered modes must come first in the table. One
// placed behind it would be left out.
std::span<const PlayableMode> GameModeHelper::GetOfferedModes() {
    return {GetAllModes().begin(), std::ranges::find(GetAllModes(), false, &PlayableMode::IsOffered)};
}

bool GameModeHelper::CanBePlayed(EGameMode gameMode) {
    const PlayableMode* mode = Find(gameMode);
    return mode && mode->IsAvailable && mode->IsOffered;
}

std::span<const EGameSubMode> GameModeHelper::GetSubModes(EGameMode gameMode) {
    const PlayableMode* mode = Find(gameMode);
    return mode ? mode->SubModes : std::span<const EGameSubMode>();
}

bool GameModeHelper::IsVariant(EGameMode gameMode, EGameSubMode subMode) {
    const auto subModes = GetSubModes(gameMode);
    // The count comes first because front() needs a list that isn't empty.
    return std::ranges::count(subModes, subMode) > 0 && subMode != subModes.front();
}

EGameSubMode GameModeHelper::GetFirstSubMode(EGameMode gameMode) {
    const PlayableMode* mode = Find(gameMode);
    // Modes without a row fall back to DeathmatchCore.
    return mode ? mode->SubMode : EGameSubMode::DeathmatchCore;
}

} // namespace match
