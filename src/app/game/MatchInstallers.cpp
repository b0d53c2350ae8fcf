#include "app/game/MatchInstallers.h"

#include "battle/players/Roster.h"
#include "battle/tutorial/TutorialPlayers.h"
#include "bots/BotsInstaller.h"
#include "core/Errors.h"
#include "inventory/loadouts/LoadoutProviders.h"
#include "match/host/HostInstaller.h"
#include "meta/DeathInsurance.h"
#include "meta/loadout/MatchLoadout.h"
#include "net/session/SessionInstallers.h"
#include "players/registry/PlayerServices.h"
#include "shell/scenes/SceneSwitch.h"

namespace app {

namespace {

void BindRoster(core::Container& match, game::EGameMode gameMode) {
    if (game::IsEachAlone(gameMode)) {
        match.Bind<battle::SoloDeathmatchLocalPlayerInfoFactory>();
    } else if (gameMode == game::EGameMode::Tutorial) {
        match.Bind<battle::TutorialPlayerInfoFactory>();
    } else {
        match.Bind<battle::LocalPlayerInfoFactory>();
    }
}

class GameplayTypeInstaller final : public core::Implements<shell::IGameplayTypeInstaller> {
public:
    void Install(core::Container& match) override {
        const auto& info = match.Get<players::MatchInfo>();
        if (info.GameplayType == game::EGameplayType::Replay) {
            throw core::ArgumentOutOfRangeError("Recordings can't be seen yet.", "type");
        }
        if (info.GameplayType == game::EGameplayType::Network) {
            core::RawInstaller::Install<net::RawOnlineInstaller>(match);
        } else if (info.Players.empty() && info.GameMode != game::EGameMode::Tutorial) { // else it is to go as planned
            match.Bind<meta::DeathInsuranceController>();
        }
        match.Bind<inventory::LocalPlayerLoadoutProvider>().AtOnce();
        BindRoster(match, info.GameMode);
        match.Get<players::IPlayersInfoDatabase>().AddRange(
            !info.Players.empty() ? info.Players : match.Get<players::ILocalPlayerInfoFactory>().CreatePlayersList());
    }
};

} // namespace

void MatchInstaller::InstallBindings() {
    core::RawInstaller::Install<match::RawHostInstaller>(Container());
    core::RawInstaller::Install<bots::RawBotsInstaller>(Container());
}

void PlayedMatchesInstaller::InstallBindings() {
    Container().Bind<GameplayTypeInstaller>();
    Container().Bind<meta::PlayerLoadoutInfoBuilder>();
}

} // namespace app
