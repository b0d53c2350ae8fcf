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

std::span<const EGameSubMode> GameModeHelper::GetSubModes(EGameMode gameMode) {
    using enum EGameSubMode;
    static constexpr EGameSubMode deathmatch[] = {DeathmatchCore, DeathmatchBlitz, DeathmatchChaos};
    static constexpr EGameSubMode solo[] = {SoloDeathmatchCore, SoloDeathmatchBlitz};
    static constexpr EGameSubMode domination[] = {DominationCore, DominationBlitz};
    static constexpr EGameSubMode gunfight[] = {GunfightCore, GunfightKillZone, GunfightHill};
    static constexpr EGameSubMode royale[] = {BattleRoyaleCore};
    switch (gameMode) {
    case EGameMode::Deathmatch:
        return deathmatch;
    case EGameMode::SoloDeathmatch:
        return solo;
    case EGameMode::Domination:
        return domination;
    case EGameMode::Gunfight:
        return gunfight;
    case EGameMode::BattleRoyale:
        return royale;
    default:
        return {};
    }
}

bool GameModeHelper::IsVariant(EGameMode gameMode, EGameSubMode subMode) {
    const auto subModes = GetSubModes(gameMode);
    return std::ranges::find(subModes, subMode) != subModes.end() && subMode != subModes.front();
}

EGameSubMode GameModeHelper::GetFirstSubMode(EGameMode gameMode) {
    const auto subModes = GetSubModes(gameMode);
    return subModes.empty() ? EGameSubMode::DeathmatchCore : subModes.front();
}

} // namespace match
