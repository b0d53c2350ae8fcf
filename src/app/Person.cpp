/*
 * Prepares a match in which a bot takes the place of a person. AddPerson registers the player's
 * services in the container, then decorates the mode's roster so that its first entry becomes a
 * bot of the chosen skill. When the match announces the player with id 1, a listener changes that
 * player's type to Local. The two steps concern the same player only if the first entry of the
 * roster gets id 1.
 */
#include "app/Person.h"

#include "battle/players/Roster.h"
#include "inventory/loadouts/LoadoutProviders.h"
#include "match/DebugCommandHandler.h"
#include "meta/DeathInsurance.h"
#include "meta/loadout/MatchLoadout.h"
#include "players/signals/PlayerListeners.h"
#include "shell/settings/SettingsStores.h"

namespace app {

namespace {

/// The roster of the mode, with a bot in the person's place.
class PersonsRoster final : public core::Implements<players::ILocalPlayerInfoFactory> {
public:
    PersonsRoster(players::ILocalPlayerInfoFactory& roster, const Person& person) : _roster(roster), _person(person) {}

    players::PlayerInfo CreateBotPlayer(players::EPlayerTeam team, const std::string& aiId) override {
        return _roster.CreateBotPlayer(team, aiId);
    }
    players::PlayerInfo CreateBotPlayer(players::EPlayerTeam team, const std::string& aiId,
                                        const std::string& skin) override {
        return _roster.CreateBotPlayer(team, aiId, skin);
    }
    std::vector<players::PlayerInfo> CreatePlayersList() override {
        std::vector<players::PlayerInfo> players = _roster.CreatePlayersList();
        // Assumes that the person comes first. front() is undefined for an empty list, so the
        // mode's roster must return at least one player.
        players.front().Type = players::EPlayerType::Bot;
        players.front().AiModel = _person.skill;
        return players;
    }

private:
    players::ILocalPlayerInfoFactory& _roster;
    const Person& _person;
};

/// Lets the match take that bot for the person, once it has a mind.
class PersonsPlace final : public core::Implements<players::IPlayerAddedListener> {
public:
    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override {
        if (signal.Player.Id == 1) {
            signal.Player.Type = players::EPlayerType::Local;
        }
    }
};

} // namespace

void AddPerson(core::Container& match, const Person& person) {
    AddEarningPlayer(match, person.belongings);
    if (person.belongings) {
        match.Bind<meta::PlayerLoadoutInfoBuilder>();
    } else {
        // Wins matter only without belongings; otherwise person.wins is not used here.
        SetPlayerWins(match.Get<storage::IStatistics>(), person.wins);
    }
    match.Bind<shell::LocalPlayerProfileStorage>();
    if (game::IsEachAlone(match.Get<players::MatchInfo>().GameMode)) {
        match.Bind<battle::SoloDeathmatchLocalPlayerInfoFactory>();
    } else {
        match.Bind<battle::LocalPlayerInfoFactory>();
    }
    // The container owns a copy, because PersonsRoster keeps a reference and may outlive the
    // caller's object.
    match.BindInstance(std::make_unique<Person>(person));
    match.Decorate<players::ILocalPlayerInfoFactory, PersonsRoster>();
    match.Bind<PersonsPlace>();
    match.Bind<match::DebugCommandHandler>().AndSelf();
    match.Bind<meta::DeathInsuranceController>();
}

} // namespace app
