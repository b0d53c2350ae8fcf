#pragma once

#include "game/scenes/SceneInfo.h"
#include "net/protocol/SessionRecords.h"

namespace server {

/// Playable matches. When several are suitable, the first is preferred.
using MatchCatalogue = std::vector<net::MatchDataDto>;

/// Returns every match that is offered online.
MatchCatalogue OnlineMatches(const game::SceneInfoDatabaseAssets& scenes);

bool Suits(const net::MatchDataDto& match, const net::FindMatchDtoC2S& request);
/// Returns the matches that satisfy a player's request.
MatchCatalogue Choose(MatchCatalogue catalogue, const net::FindMatchDtoC2S& request);
/// Moves a played match behind the others of its mode and variant, so that maps rotate.
void PutLast(MatchCatalogue& catalogue, const net::MatchDataDto& played);

} // namespace server
