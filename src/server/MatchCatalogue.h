#pragma once

#include "game/scenes/SceneInfo.h"
#include "net/protocol/SessionRecords.h"

namespace server {

/// Matches that can be played. Where several will do, the earliest is the usual one.
using MatchCatalogue = std::vector<net::MatchDataDto>;

/// All that is played online.
MatchCatalogue OnlineMatches(const game::SceneInfoDatabaseAssets& scenes);

bool Suits(const net::MatchDataDto& match, const net::FindMatchDtoC2S& request);
/// Chooses what of the offer suits somebody with that wish.
MatchCatalogue Choose(MatchCatalogue catalogue, const net::FindMatchDtoC2S& request);
/// The next match of that kind is played on another map, as far as there is one.
void PutLast(MatchCatalogue& catalogue, const net::MatchDataDto& played);

} // namespace server
