#include "match/GameModeHelper.h"

#include <algorithm>

namespace match {

using game::EGameMode;
using game::EGameSubMode;

const OfferedMode* GameModeHelper::Find(EGameMode gameMode) {
    const auto found = std::ranges::find(GetAllModes(), gameMode, &OfferedMode::Mode);
    return found == GetAllModes().end() ? nullptr : &*found;
}

std::span<const OfferedMode> GameModeHelper::GetActualModes() {
    return {GetAllModes().begin(), std::ranges::find(GetAllModes(), false, &OfferedMode::IsOffered)};
}

bool GameModeHelper::CanBePlayed(EGameMode gameMode) {
    const OfferedMode* mode = Find(gameMode);
    return mode && mode->IsThere && mode->IsOffered;
}

std::span<const EGameSubMode> GameModeHelper::GetSubModes(EGameMode gameMode) {
    const OfferedMode* mode = Find(gameMode);
    return mode ? mode->SubModes : std::span<const EGameSubMode>();
}

bool GameModeHelper::IsVariant(EGameMode gameMode, EGameSubMode subMode) {
    const auto subModes = GetSubModes(gameMode);
    return std::ranges::count(subModes, subMode) > 0 && subMode != subModes.front();
}

EGameSubMode GameModeHelper::GetFirstSubMode(EGameMode gameMode) {
    const OfferedMode* mode = Find(gameMode);
    return mode ? mode->SubMode : EGameSubMode::DeathmatchCore;
}

} // namespace match
