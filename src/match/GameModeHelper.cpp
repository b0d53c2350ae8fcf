#include "match/GameModeHelper.h"

#include "match/modes/ModeInstallers.h"

#include <algorithm>

namespace match {

using game::EGameMode;
using game::EGameSubMode;

template <EGameSubMode... SubModes>
static constexpr EGameSubMode variants[] = {SubModes...};

template <class TInstaller>
static constexpr auto* rules = &core::RawInstaller::Install<TInstaller>;

using enum EGameSubMode;
/// Those that are offered stand first.
static constexpr OfferedMode modes[] = {
    {EGameMode::Deathmatch, variants<DeathmatchCore, DeathmatchBlitz, DeathmatchChaos>, "deathmatch",
     rules<RawDeathmatchInstaller>, rules<RawToldRulesInstaller>},
    {EGameMode::SoloDeathmatch, variants<SoloDeathmatchCore, SoloDeathmatchBlitz>, "solo",
     rules<RawSoloDeathmatchInstaller>, rules<RawToldRulesInstaller>},
    {EGameMode::Domination, variants<DominationCore, DominationBlitz>, "domination", rules<RawDominationInstaller>,
     rules<RawToldDominationInstaller>},
    {EGameMode::Gunfight, variants<GunfightCore, GunfightKillZone, GunfightHill>, "gunfight",
     rules<RawGunfightInstaller>, rules<RawToldGunfightInstaller>},
    {EGameMode::BattleRoyale, variants<BattleRoyaleCore>, "royale", rules<RawBattleRoyaleInstaller>,
     rules<RawToldRulesInstaller>, false},
    {EGameMode::Tutorial, variants<DeathmatchBlitz>, "tutorial", [](core::Container&) {}, // the client has its rules
     rules<RawToldRulesInstaller>, true, false},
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
