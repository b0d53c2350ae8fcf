/*
 * Lets a bot of a given skill play as the local player of a match. AddSimulatedPlayer binds the
 * services in the match container, and the effect comes later in two stages: the decorated roster
 * first lists the player as a bot, then the listener turns that player into the local one as it
 * joins. The container must already offer the MatchInfo, since the game mode decides which roster
 * is decorated.
 */
#include "app/SimulatedPlayer.h"

#include "battle/players/Roster.h"
#include "inventory/loadouts/LoadoutProviders.h"
#include "match/DebugCommandHandler.h"
#include "meta/DeathInsurance.h"
#include "meta/loadout/MatchLoadout.h"
#include "players/signals/PlayerListeners.h"
#include "shell/settings/SettingsStores.h"

namespace app {

namespace {

/// Creates the mode's players, but with a bot instead of the person.
class SimulatedPlayerRoster final : public core::Implements<players::ILocalPlayerInfoFactory> {
public:
    SimulatedPlayerRoster(players::ILocalPlayerInfoFactory& roster, const SimulatedPlayer& player)
        : _roster(roster), _player(player) {}

    players::PlayerInfo CreateBotPlayer(players::EPlayerTeam team, const std::string& aiId) override {
        return _roster.CreateBotPlayer(team, aiId);
    }
    players::PlayerInfo CreateBotPlayer(players::EPlayerTeam team, const std::string& aiId,
                                        const std::string& skin) override {
        return _roster.CreateBotPlayer(team, aiId, skin);
    }
    std::vector<players::PlayerInfo> CreatePlayersList() override {
        // Only the first entry changes; the other players stay as the mode made them. The list
        // must not be empty, because front() would then be undefined.
        std::vector<players::PlayerInfo> players = _roster.CreatePlayersList();
        players.front().Type = players::EPlayerType::Bot;
        players.front().AiModel = _player.skill;
        return players;
    }

private:
    players::ILocalPlayerInfoFactory& _roster;
    const SimulatedPlayer& _player;
};

/// Marks the bot that plays in the person's place as the local player. This happens after the bot has been given its
/// AI, because only players of type Bot get any.
class SimulatedPlayerMarker final : public core::Implements<players::IPlayerAddedListener> {
public:
    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override {
        // The id is the only link to the entry changed in CreatePlayersList, so that entry has to
        // be numbered 1.
        if (signal.Player.Id == 1) {
            signal.Player.Type = players::EPlayerType::Local;
        }
    }
};

} // namespace

void AddSimulatedPlayer(core::Container& match, const SimulatedPlayer& player) {
    AddEarningPlayer(match, player.profile);
    if (player.profile) {
        match.Bind<meta::PlayerLoadoutInfoBuilder>();
    } else {
        SetPlayerWins(match.Get<storage::IStatistics>(), player.wins);
    }
    match.Bind<shell::LocalPlayerProfileStorage>();
    if (game::IsFreeForAll(match.Get<players::MatchInfo>().GameMode)) {
        match.Bind<battle::SoloDeathmatchLocalPlayerInfoFactory>();
    } else {
        match.Bind<battle::LocalPlayerInfoFactory>();
    }
    match.BindInstance(std::make_unique<SimulatedPlayer>(player));
    // Must follow the choice of roster above, because the decorator wraps what is bound there.
    match.Decorate<players::ILocalPlayerInfoFactory, SimulatedPlayerRoster>();
    match.Bind<SimulatedPlayerMarker>();
    match.Bind<match::DebugCommandHandler>().AndSelf();
    match.Bind<meta::DeathInsuranceController>();
}

} // namespace app
