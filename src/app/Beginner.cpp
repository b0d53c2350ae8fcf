/*
 * Sets up a match in which a bot plays the first player's part while the match treats it as the
 * local person. The roster makes that player a bot, so that it joins as one, and a listener
 * changes its type to Local once it has been added. The earnings are set up first, because the
 * number of wins is written to the statistics bound there.
 */
#include "app/Beginner.h"

#include "app/Earnings.h"
#include "battle/players/Roster.h"
#include "inventory/loadouts/LoadoutProviders.h"
#include "match/DebugCommandHandler.h"
#include "meta/DeathInsurance.h"
#include "players/signals/PlayerListeners.h"
#include "shell/settings/SettingsStores.h"

namespace app {

namespace {

/// Of the mode, with a bot in the person's place.
template <class TRoster>
class BeginnersRoster final : public core::Extends<TRoster> {
public:
    using core::Extends<TRoster>::Extends;

    std::vector<players::PlayerInfo> CreatePlayersList() override {
        // The mode's own roster decides who plays; only its first entry is changed, so the list
        // must not be empty.
        std::vector<players::PlayerInfo> players = TRoster::CreatePlayersList();
        players.front().Type = players::EPlayerType::Bot;
        players.front().AiModel = "Recruit";
        return players;
    }
};

/// Lets the match take that bot for the person, once it has a mind.
class PersonsPlace final : public core::Implements<players::IPlayerAddedListener> {
public:
    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override {
        // Other bots have other ids and keep their type.
        if (signal.Player.Id == 1) {
            signal.Player.Type = players::EPlayerType::Local;
        }
    }
};

} // namespace

void AddBeginner(core::Container& match, int32_t wins) {
    AddEarningPlayer(match);
    SetPlayerWins(match.Get<storage::IStatistics>(), wins);
    match.Bind<shell::LocalPlayerProfileStorage>();
    if (game::IsEachAlone(match.Get<players::MatchInfo>().GameMode)) {
        match.Bind<BeginnersRoster<battle::SoloDeathmatchLocalPlayerInfoFactory>>();
    } else {
        match.Bind<BeginnersRoster<battle::LocalPlayerInfoFactory>>();
    }
    match.Bind<PersonsPlace>();
    match.Bind<match::DebugCommandHandler>().AndSelf();
    match.Bind<meta::DeathInsuranceController>();
}

} // namespace app
