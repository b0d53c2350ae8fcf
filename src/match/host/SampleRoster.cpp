/*
 * Goes through the teams in order and adds TeamSize players to each. Ids come from the match's
 * generator, one per player, and decide both the name and who is local.
 */
#include "match/host/SampleRoster.h"

#include "core/ids/IdGenerator.h"
#include "inventory/loadouts/LoadoutProviders.h"
#include "match/BotPicker.h"
#include "players/registry/PlayerServices.h"

namespace match {

void AddSamplePlayers(core::Container& match, bool hasLocalPlayer) {
    constexpr const char* Names[] = {"Ada",  "Ben",  "Cleo", "Dan",  "Eve", //
                                     "Finn", "Gwen", "Hugo", "Iris", "Jonas"};
    const auto& teams = match.Get<ICommonSettingsHelper>().CommonSettings().PlayersTeamSettings;
    auto& infos = match.Get<players::IPlayersInfoDatabase>();
    auto& ids = match.Get<core::IIdGenerator>();
    const auto& loadouts = match.Get<inventory::LocalPlayerLoadoutProvider>();
    auto* bots = match.Find<IBotPicker>(); // null if bots have no AI
    for (const game::EPlayerTeam team : teams.Teams) {
        for (int32_t i = 0; i < teams.TeamSize; ++i) {
            const core::PlayerId id = ids.GetNextPlayerId();
            // The local player is the one who gets id 1; if that id was drawn before this loop,
            // all players become bots.
            const bool isLocal = hasLocalPlayer && id == 1;
            // Names repeat after ten players: id 1 is Ada, id 10 is Jonas, and id 11 is Ada again.
            players::PlayerInfo player{.Id = id,
                                       .Name = Names[static_cast<size_t>(id.Value - 1) % std::size(Names)],
                                       .Type = isLocal ? players::EPlayerType::Local : players::EPlayerType::Bot,
                                       .Team = team,
                                       .Skin = "Player",
                                       .LoadoutInfo = loadouts.GetLoadoutForLocalPlayer()};
            // Pick gets the record before it is added, so that its choices are stored with the
            // player.
            if (!isLocal && bots) {
                bots->Pick(player);
            }
            infos.Add(id, player);
        }
    }
}

} // namespace match
