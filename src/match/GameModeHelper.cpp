#include "match/GameModeHelper.h"

#include <algorithm>

namespace match {

using game::EGameMode;
using game::EGameSubMode;

std::span<const OfferedMode> GameModeHelper::GetActualModes() {
    static constexpr OfferedMode modes[] = {{EGameMode::Deathmatch, EGameSubMode::DeathmatchCore},
                                            {EGameMode::SoloDeathmatch, EGameSubMode::SoloDeathmatchCore},
                                            {EGameMode::Domination, EGameSubMode::DominationCore},
                                            {EGameMode::Gunfight, EGameSubMode::GunfightCore},
                                            {EGameMode::BattleRoyale, EGameSubMode::BattleRoyaleCore, false}};
    return modes;
}

bool GameModeHelper::CanBePlayed(EGameMode gameMode) {
    return std::ranges::any_of(GetActualModes(),
                               [=](const OfferedMode& mode) { return mode.Mode == gameMode && mode.IsThere; });
}

EGameSubMode GameModeHelper::GetFirstSubMode(EGameMode gameMode) {
    const auto modes = GetActualModes();
    const auto found = std::ranges::find(modes, gameMode, &OfferedMode::Mode);
    return found == modes.end() ? EGameSubMode::DeathmatchCore : found->SubMode;
}

} // namespace match
