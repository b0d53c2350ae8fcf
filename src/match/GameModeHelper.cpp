#include "match/GameModeHelper.h"

#include "match/modes/ModeInstallers.h"

#include <algorithm>

namespace match {

using core::RawInstaller;
using game::EGameMode;
using game::EGameSubMode;

/// Those that are offered stand first.
static constexpr OfferedMode modes[] = {
    {EGameMode::Deathmatch, EGameSubMode::DeathmatchCore, "deathmatch", &RawInstaller::Install<RawDeathmatchInstaller>},
    {EGameMode::SoloDeathmatch, EGameSubMode::SoloDeathmatchCore, "solo",
     &RawInstaller::Install<RawSoloDeathmatchInstaller>},
    {EGameMode::Domination, EGameSubMode::DominationCore, "domination", &RawInstaller::Install<RawDominationInstaller>},
    {EGameMode::Gunfight, EGameSubMode::GunfightCore, "gunfight", &RawInstaller::Install<RawGunfightInstaller>},
    {EGameMode::BattleRoyale, EGameSubMode::BattleRoyaleCore, "royale",
     &RawInstaller::Install<RawBattleRoyaleInstaller>, false},
    {EGameMode::Tutorial, EGameSubMode::DeathmatchBlitz, "tutorial",
     [](core::Container&) {}, // the client has its rules
     true, false},
};

std::span<const OfferedMode> GameModeHelper::GetAllModes() {
    return modes;
}

const OfferedMode* GameModeHelper::Find(EGameMode gameMode) {
    const auto* found = std::ranges::find(modes, gameMode, &OfferedMode::Mode);
    return found == std::end(modes) ? nullptr : found;
}

std::span<const OfferedMode> GameModeHelper::GetActualModes() {
    return {std::begin(modes), std::ranges::find(modes, false, &OfferedMode::IsOffered)};
}

bool GameModeHelper::CanBePlayed(EGameMode gameMode) {
    const OfferedMode* mode = Find(gameMode);
    return mode && mode->IsThere && mode->IsOffered;
}

EGameSubMode GameModeHelper::GetFirstSubMode(EGameMode gameMode) {
    const OfferedMode* mode = Find(gameMode);
    return mode ? mode->SubMode : EGameSubMode::DeathmatchCore;
}

} // namespace match
