#include "app/Beginner.h"

#include "app/Earnings.h"
#include "battle/players/Roster.h"
#include "inventory/loadouts/LoadoutProviders.h"
#include "meta/DeathInsurance.h"
#include "shell/settings/SettingsStores.h"

namespace app {

namespace {

class BeginnersRoster final : public core::Extends<battle::LocalPlayerInfoFactory> {
public:
    using Extends::Extends;

    std::vector<players::PlayerInfo> CreatePlayersList() override {
        std::vector<players::PlayerInfo> players = LocalPlayerInfoFactory::CreatePlayersList();
        players.front().Type = players::EPlayerType::Bot;
        players.front().AiModel = "Recruit";
        return players;
    }
};

} // namespace

void AddBeginner(core::Container& match, int32_t wins) {
    AddEarningPlayer(match);
    SetPlayerWins(match.Get<storage::IStatistics>(), wins);
    match.Bind<shell::LocalPlayerProfileStorage>();
    match.Bind<BeginnersRoster>();
    match.Bind<meta::DeathInsuranceController>();
}

} // namespace app
