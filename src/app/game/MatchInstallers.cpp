#include "app/game/MatchInstallers.h"

#include "battle/players/Roster.h"
#include "bots/BotsInstaller.h"
#include "core/Errors.h"
#include "inventory/loadouts/LoadoutProviders.h"
#include "match/LocalTeam.h"
#include "match/SampleRoster.h"
#include "match/ScoreLine.h"
#include "match/WeaponHandling.h"
#include "meta/MetaInstaller.h"
#include "players/bodies/HitBoxes.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerListeners.h"
#include "shell/scenes/SceneSwitch.h"

namespace app {

namespace {

using AddPlayers = void (*)(core::Container& match, core::EGameMode gameMode);

template <AddPlayers Add>
class GameplayTypeInstaller final : public core::Implements<shell::IGameplayTypeInstaller> {
public:
    void Install(core::Container& match, core::EGameplayType type, core::EGameMode gameMode) override {
        if (type != core::EGameplayType::Local) {
            throw core::ArgumentOutOfRangeError("Only this device can run matches yet.", "type");
        }
        match.Bind<inventory::LocalPlayerLoadoutProvider>().AtOnce();
        Add(match, gameMode);
    }
};

void AddRoster(core::Container& match, core::EGameMode gameMode) {
    if (gameMode == core::EGameMode::SoloDeathmatch) {
        match.Bind<battle::SoloDeathmatchLocalPlayerInfoFactory>();
    } else {
        match.Bind<battle::LocalPlayerInfoFactory>();
    }
    match.Get<players::IPlayersInfoDatabase>().AddRange(
        match.Get<players::ILocalPlayerInfoFactory>().CreatePlayersList());
}

void AddBots(core::Container& match, core::EGameMode) {
    match::AddSamplePlayers(match, false);
}

/// The first who joins.
class PlayersBot final : public core::Implements<players::IPlayerAddedListener> {
public:
    PlayersBot(const players::ILocalPlayerProvider& localPlayer, players::ILocalPlayerSetter& setter)
        : _localPlayer(localPlayer), _setter(setter) {}

    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override {
        if (_localPlayer.EntityId().IsNull()) {
            _setter.SetLocal(signal.Player.Id, signal.Player.EntityId);
        }
    }

private:
    const players::ILocalPlayerProvider& _localPlayer;
    players::ILocalPlayerSetter& _setter;
};

} // namespace

void MatchInstaller::InstallBindings() {
    core::Container& match = Container();
    match.Bind<players::HitBoxesDriver>();
    match.Bind<match::WeaponHandling>();
    match.Bind<match::ScoreLine>();
    core::RawInstaller::Install<bots::RawBotsInstaller>(match);
}

void WatchedPlayerInstaller::InstallBindings() {
    core::Container& match = Container();
    match.Bind<players::LocalPlayerProvider>();
    match.Bind<match::LocalPlayerTeamProvider>();
    match.Bind<PlayersBot>();
    core::RawInstaller::Install<meta::BattleRewardsInstaller>(match);
}

void PlayedMatchesInstaller::InstallBindings() {
    Container().Bind<GameplayTypeInstaller<&AddRoster>>();
}

void WatchedMatchesInstaller::InstallBindings() {
    Container().Bind<GameplayTypeInstaller<&AddBots>>();
}

} // namespace app
