#include "match/GameModeHelper.h"

namespace match {

using core::EGameMode;
using core::EGameSubMode;

const std::vector<EGameMode>& GameModeHelper::GetActualGameModesToList() {
    static const std::vector<EGameMode> modes = {EGameMode::Deathmatch, EGameMode::Domination,
                                                 EGameMode::SoloDeathmatch, EGameMode::BattleRoyale};
    return modes;
}

const core::Dictionary<EGameMode, GameModeHelper::SubModes>& GameModeHelper::GetActualSubModes() {
    static const auto subModes = [] {
        core::Dictionary<EGameMode, SubModes> table;
        table.Add(EGameMode::Deathmatch, {EGameSubMode::DeathmatchCore});
        table.Add(EGameMode::SoloDeathmatch, {EGameSubMode::SoloDeathmatchCore});
        table.Add(EGameMode::Domination, {EGameSubMode::DominationCore});
        table.Add(EGameMode::BattleRoyale, {EGameSubMode::BattleRoyaleCore});
        return table;
    }();
    return subModes;
}

GameModeHelper::SubModes GameModeHelper::GetSubModes(EGameMode gameMode) {
    const SubModes* subModes = GetActualSubModes().Find(gameMode);
    return subModes ? *subModes : SubModes();
}

EGameSubMode GameModeHelper::GetFirstSubMode(EGameMode gameMode) {
    const SubModes offered = GetSubModes(gameMode);
    return !offered.empty()                  ? offered.front()
           : gameMode == EGameMode::Gunfight ? EGameSubMode::GunfightCore
                                             : EGameSubMode::DeathmatchCore;
}

} // namespace match
