#include "server/MatchCatalogue.h"

#include "match/GameModeHelper.h"

#include <algorithm>

namespace server {

MatchCatalogue OnlineMatches(const game::SceneInfoDatabaseAssets& scenes) {
    MatchCatalogue catalogue;
    for (const match::PlayableMode& online : match::GameModeHelper::GetOfferedModes()) {
        const auto mode = std::ranges::find(scenes.GameModeInfo, online.Mode, &game::GameModeInfo::GameMode);
        if (!online.IsAvailable || mode == scenes.GameModeInfo.end() || !mode->IsEnabled) {
            continue;
        }
        for (const game::EGameSubMode variant : online.SubModes) {
            for (const game::EScene scene : mode->Scenes) {
                catalogue.push_back({static_cast<net::GameRoomMode>(online.Mode),
                                     static_cast<net::GameRoomSubMode>(variant), static_cast<int32_t>(scene)});
            }
        }
    }
    return catalogue;
}

bool Suits(const net::MatchDataDto& match, const net::FindMatchDtoC2S& request) {
    constexpr int32_t Any = -1;
    return (request.RoomMode == net::GameRoomMode::Unknown || request.RoomMode == match.RoomMode) &&
           (request.SubMode == Any || request.SubMode == static_cast<int32_t>(match.SubMode)) &&
           (request.Scene == Any || request.Scene == match.Scene);
}

MatchCatalogue Choose(MatchCatalogue catalogue, const net::FindMatchDtoC2S& request) {
    std::erase_if(catalogue, [&](const net::MatchDataDto& match) { return !Suits(match, request); });
    return catalogue;
}

void PutLast(MatchCatalogue& catalogue, const net::MatchDataDto& played) {
    const auto first = std::ranges::find(catalogue, played);
    const auto isOther = [&](const net::MatchDataDto& match) {
        return match.RoomMode != played.RoomMode || match.SubMode != played.SubMode;
    };
    if (first != catalogue.end()) {
        std::rotate(first, first + 1, std::find_if(first, catalogue.end(), isOther));
    }
}

} // namespace server
