#include "server/Offer.h"

#include <algorithm>

namespace server {

struct OnlineMode {
    game::EGameMode mode;
    game::EGameSubMode subMode;
};
static constexpr OnlineMode OnlineModes[] = {
    {game::EGameMode::Deathmatch, game::EGameSubMode::DeathmatchCore},
    {game::EGameMode::SoloDeathmatch, game::EGameSubMode::SoloDeathmatchCore},
    {game::EGameMode::Domination, game::EGameSubMode::DominationCore},
    {game::EGameMode::Gunfight, game::EGameSubMode::GunfightCore},
};

Offer OnlineMatches(const game::SceneInfoDatabaseAssets& scenes) {
    Offer offer;
    for (const OnlineMode& online : OnlineModes) {
        const auto mode = std::ranges::find(scenes.GameModeInfo, online.mode, &game::GameModeInfo::GameMode);
        if (mode == scenes.GameModeInfo.end() || !mode->IsEnabled) {
            continue;
        }
        for (const game::EScene scene : mode->Scenes) {
            offer.push_back({static_cast<net::GameRoomMode>(online.mode),
                             static_cast<net::GameRoomSubMode>(online.subMode), static_cast<int32_t>(scene)});
        }
    }
    return offer;
}

bool Suits(const net::MatchDataDto& match, const net::FindMatchDtoC2S& wish) {
    constexpr int32_t any = -1;
    return (wish.RoomMode == net::GameRoomMode::Unknown || wish.RoomMode == match.RoomMode) &&
           (wish.SubMode == any || wish.SubMode == static_cast<int32_t>(match.SubMode)) &&
           (wish.Scene == any || wish.Scene == match.Scene);
}

Offer Choose(Offer offer, const net::FindMatchDtoC2S& wish) {
    std::erase_if(offer, [&](const net::MatchDataDto& match) { return !Suits(match, wish); });
    return offer;
}

} // namespace server
