/*
 * Builds the list of matches that can be played online, narrows it to a player's wish and moves a
 * match just played further back. The order of the list matters: OnlineMatches adds all scenes of
 * a variant in a row, Choose keeps that order, and PutLast relies on it.
 */
#include "server/Offer.h"

#include "match/GameModeHelper.h"

#include <algorithm>

namespace server {

Offer OnlineMatches(const game::SceneInfoDatabaseAssets& scenes) {
    Offer offer;
    for (const match::OfferedMode& online : match::GameModeHelper::GetActualModes()) {
        const auto mode = std::ranges::find(scenes.GameModeInfo, online.Mode, &game::GameModeInfo::GameMode);
        if (!online.IsThere || mode == scenes.GameModeInfo.end() || !mode->IsEnabled) {
            continue;
        }
        for (const game::EGameSubMode variant : online.SubModes) {
            for (const game::EScene scene : mode->Scenes) {
                offer.push_back({static_cast<net::GameRoomMode>(online.Mode),
                                 static_cast<net::GameRoomSubMode>(variant), static_cast<int32_t>(scene)});
            }
        }
    }
    return offer;
}

// Each part of the wish is tested on its own, so a wish for a scene alone accepts that scene in
// any mode.
bool Suits(const net::MatchDataDto& match, const net::FindMatchDtoC2S& wish) {
    constexpr int32_t Any = -1;
    return (wish.RoomMode == net::GameRoomMode::Unknown || wish.RoomMode == match.RoomMode) &&
           (wish.SubMode == Any || wish.SubMode == static_cast<int32_t>(match.SubMode)) &&
           (wish.Scene == Any || wish.Scene == match.Scene);
}

Offer Choose(Offer offer, const net::FindMatchDtoC2S& wish) {
    std::erase_if(offer, [&](const net::MatchDataDto& match) { return !Suits(match, wish); });
    return offer;
}

// Moves the match only behind the others of its mode and variant: with A1 played, A1 A2 A3 B1
// becomes A2 A3 A1 B1. A match that isn't in the offer changes nothing.
void PutLast(Offer& offer, const net::MatchDataDto& played) {
    const auto first = std::ranges::find(offer, played);
    const auto isOther = [&](const net::MatchDataDto& match) {
        return match.RoomMode != played.RoomMode || match.SubMode != played.SubMode;
    };
    if (first != offer.end()) {
        std::rotate(first, first + 1, std::find_if(first, offer.end(), isOther));
    }
}

} // namespace server
