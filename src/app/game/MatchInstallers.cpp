#include "app/game/MatchInstallers.h"

#include "battle/players/Roster.h"
#include "battle/tutorial/TutorialPlayers.h"
#include "bots/BotsInstaller.h"
#include "inventory/loadouts/LoadoutProviders.h"
#include "match/DebugCommandHandler.h"
#include "match/host/HostInstaller.h"
#include "meta/DeathInsurance.h"
#include "meta/loadout/MatchLoadout.h"
#include "net/replays/GameReplayer.h"
#include "net/replays/ReplayInstallers.h"
#include "net/replays/ReplayPerfomanceCollector.h"
#include "net/session/SessionInstallers.h"
#include "platform/host/Host.h"
#include "players/registry/LocalPlayer.h"
#include "players/registry/PlayersSpawner.h"
#include "shell/connection/MatchPause.h"
#include "shell/scenes/GameModeExitMediator.h"
#include "shell/scenes/MatchStarterBattleDecorator.h"

namespace app {

namespace {

void BindRoster(core::Container& match, game::EGameMode gameMode) {
    if (game::IsFreeForAll(gameMode)) {
        match.Bind<battle::SoloDeathmatchLocalPlayerInfoFactory>();
    } else if (gameMode == game::EGameMode::Tutorial) {
        match.Bind<battle::TutorialPlayerInfoFactory>();
    } else {
        match.Bind<battle::LocalPlayerInfoFactory>();
    }
}

/// Keeps the person who recorded a match from becoming the local player in its replay, because RecordedPointOfView
/// chooses that player.
class NoLocalPlayer final : public core::Implements<players::ILocalPlayerSetter> {
public:
    void SetLocal(core::PlayerId, core::EntityId) override {}
};

/// Shows a replay from the point of view of the player to follow, as if that player were on this device. By default,
/// it's the person who recorded the match, or the first player who joins a match without one.
class RecordedPointOfView final : public core::Implements<players::IPlayerFactory> {
public:
    RecordedPointOfView(players::IPlayerFactory& players, const players::ILocalPlayerProvider& localPlayer,
                        players::ILocalPlayerSetter& setter, const players::MatchInfo& match,
                        const net::GameRecordData& record)
        : _players(players), _localPlayer(localPlayer), _setter(setter) {
        for (const players::PlayerInfo& player : match.Players) {
            if (player.Id == record.FollowedPlayer ||
                (_followed.IsNull() && player.Type == players::EPlayerType::Local)) {
                _followed = player.Id;
            }
        }
    }

    void Create(core::EntityId entityId, const players::PlayerInfo& info) override {
        if (_localPlayer.EntityId().IsNull() && (_followed.IsNull() || info.Id == _followed)) {
            _setter.SetLocal(info.Id, entityId);
        }
        _players.Create(entityId, info);
    }
    void Destroy(core::EntityId entityId) override { _players.Destroy(entityId); }

private:
    players::IPlayerFactory& _players;
    const players::ILocalPlayerProvider& _localPlayer;
    players::ILocalPlayerSetter& _setter;
    core::PlayerId _followed;
};

/// Ends the replay of a match that was left early: freezes the last moment for a while, then leaves, as after any other
/// match.
class RecordingEnd final : public core::Implements<core::IAlwaysUpdatable> {
public:
    RecordingEnd(const net::IGameReplayer& replayer, const match::IGameplayFsm& match,
                 const match::ICommonSettingsHelper& settings, shell::MatchPause& pause,
                 shell::IGameModeExitMediator& exit)
        : _replayer(replayer), _match(match), _settings(settings), _pause(pause), _exit(exit) {}

    void Update(float deltaTime) override {
        if (!_replayer.HasEnded() || _match.CurrentState() == match::EGameplayState::GameOver ||
            _pause.IsRequestedBy(shell::EMatchPause::Menu) || _hasLeft) {
            return;
        }
        _pause.Set(shell::EMatchPause::RecordingEnd, true);
        _seconds += deltaTime;
        if (_seconds > _settings.CommonSettings().DelayBeforeShowBattleResult) {
            _hasLeft = true;
            _exit.Exit();
        }
    }

private:
    const net::IGameReplayer& _replayer;
    const match::IGameplayFsm& _match;
    const match::ICommonSettingsHelper& _settings;
    shell::MatchPause& _pause;
    shell::IGameModeExitMediator& _exit;
    float _seconds = 0;
    bool _hasLeft = false;
};

/// Skips ten seconds of a replay when the right arrow key is pressed.
class RecordingKeys final : public core::Implements<core::IAlwaysUpdatable> {
public:
    RecordingKeys(net::IGameReplayer& replayer, const core::ITimeStampProvider& clock, platform::Host& host)
        : _replayer(replayer), _clock(clock), _host(host) {}

    void Update(float) override {
        constexpr int32_t Milliseconds = 10'000;
        if (_replayer.IsActive() && _host.Input().WasPressed(platform::Key::Right)) {
            _replayer.SkipTo(_clock.TimeStamp() + Milliseconds);
        }
    }

private:
    net::IGameReplayer& _replayer;
    const core::ITimeStampProvider& _clock;
    platform::Host& _host;
};

/// Binds the players of a match, and the source of their actions: this device, a recording or a server.
class GameplayTypeInstaller final : public core::Implements<shell::IGameplayTypeInstaller> {
public:
    void Install(core::Container& match) override {
        const auto& info = match.Get<players::MatchInfo>();
        if (info.GameplayType == game::EGameplayType::Network) {
            core::RawInstaller::Install<net::RawOnlineInstaller>(match);
        }
        match.Bind<inventory::LocalPlayerLoadoutProvider>().Eager();
        BindRoster(match, info.GameMode);
        match.Get<players::IPlayersInfoDatabase>().AddRange(
            !info.Players.empty() ? info.Players : match.Get<players::ILocalPlayerInfoFactory>().CreatePlayersList());
        switch (info.GameplayType) {
        case game::EGameplayType::Local:
            return InstallLocal(match);
        case game::EGameplayType::Replay:
            match.Bind<NoLocalPlayer>().For<players::PlayerFactory>();
            match.Decorate<players::IPlayerFactory, RecordedPointOfView>();
            core::RawInstaller::Install<net::RawReplayerInstaller>(match);
            match.Bind<net::ReplayPerfomanceCollector>().AndSelf();
            match.Bind<RecordingEnd>();
            match.Bind<RecordingKeys>();
            return;
        case game::EGameplayType::Network: // replication was installed above, before the players
            core::RawInstaller::Install<net::RawRecorderInstaller>(match);
            return;
        }
    }

private:
    static void InstallLocal(core::Container& match) {
        const auto& info = match.Get<players::MatchInfo>();
        match.Bind<match::DebugCommandHandler>().AndSelf();
        // DeathInsuranceController protects new players and players on a losing streak. It is left out if the players
        // are predefined, because such matches must run as planned.
        if (info.Players.empty() && info.GameMode != game::EGameMode::Tutorial) {
            match.Bind<meta::DeathInsuranceController>();
        }
        core::RawInstaller::Install<net::RawRecorderInstaller>(match);
    }
};

} // namespace

void MatchInstaller::InstallBindings() {
    core::RawInstaller::Install<match::RawHostInstaller>(Container());
    Container().Decorate<shell::IMatchStarter, shell::MatchStarterBattleDecorator>();
    core::RawInstaller::Install<bots::RawBotsInstaller>(Container());
}

void PlayedMatchesInstaller::InstallBindings() {
    Container().Bind<net::ReplayFrameRates>();
    Container().Bind<net::GameRecordData>(); // recording that is being played
    Container().Bind<GameplayTypeInstaller>();
    Container().Bind<meta::PlayerLoadoutInfoBuilder>();
}

} // namespace app
