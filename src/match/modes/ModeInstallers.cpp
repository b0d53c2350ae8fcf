/*
 * Puts together the rules of the game modes as bindings in a match's dependency container. A row
 * of the Modes table ties a mode and its sub-modes to two install functions, one for a match that
 * calculates its rules and one for a replicated match that receives its state. The installers
 * share small helpers for the clock, the map's points, respawning and bombs, and the replicated
 * ones build on a common base class. Callers reach the table through GameModeHelper::GetAllModes.
 */
#include "core/config/IConfigReader.h"
#include "core/installers/Installers.h"
#include "core/installers/Records.h"
#include "game/scenes/SceneInfo.h"
#include "inventory/PointsOfInterest.h"
#include "match/DeathmatchPlayerRespawner.h"
#include "match/GameModeHelper.h"
#include "match/ReplicatedMatch.h"
#include "match/Timer.h"
#include "match/modes/BattleRoyale.h"
#include "match/modes/Domination.h"
#include "match/modes/Gunfight.h"
#include "match/modes/PlayersScores.h"
#include "match/modes/SoloDeathmatch.h"
#include "match/modes/TeamDeathmatch.h"
#include "match/modes/royale/Sky.h"
#include "players/respawn/PlayerRespawner.h"
#include "players/respawn/SpawnPoints.h"

// The bindings that each mode adds to a match: its scoring, end conditions and spawn points.

namespace match {

namespace {

using game::EGameMode;
using enum game::EGameSubMode;

// Kept apart from BindRound for domination, gunfight and battle royale, which rebind
// ISharedGameProcessState to states of their own.
void BindClock(core::Container& container) {
    container.Bind<Timer>();
    container.Bind<RoundTimeController>();
}

void BindRound(core::Container& container) {
    BindClock(container);
    container.Rebind<ISharedGameProcessState, SharedRoundState>();
}

// Called for each set of rules bound here, calculated or replicated, so a provider added to this
// helper reaches all of them.
void BindMapPoints(core::Container& container) {
    container.Bind<inventory::PointsOfInterestProvider>();
    container.Bind<inventory::SniperPointsOfInterestProvider>();
    container.Bind<players::SpawnPointsLootProvider>();
}

/// Binds the respawner, and the listener that decides which dead players respawn.
template <class TRespawner>
void BindRespawn(core::Container& container) {
    // The respawner is the same wherever this helper is used; only the template argument changes
    // who comes back. Battle royale doesn't call it, and replicated rules bind ReplicatedRespawner
    // instead.
    container.Bind<players::PlayerRespawner>().AndSelf();
    container.Bind<TRespawner>();
}

// One provider class serves both the bombs and the flag, so that GetRandom can put the flag where
// GetNext placed a bomb. Both gunfight installers call this helper, which keeps their choice of
// places in step.
void BindBombs(core::Container& container) {
    container.Bind<GunfightSpawnPointsBombFlagProvider>();
    container.Bind<GunfightBombsManager>();
    // Wraps the start state instead of replacing it, unlike battle royale, which rebinds the same
    // interface.
    container.Decorate<ISharedGameStartState, GunfightStartState>();
}

/// Binds what replaces a mode's rules in a replicated match, which receives its state instead of calculating it.
class RawReplicatedRulesInstaller : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override {
        core::Container& container = Container();
        // Binds the timer directly and not through BindClock, which would add RoundTimeController
        // as well.
        container.Bind<Timer>();
        container.Bind<ReplicatedGameOverController>();
        container.Bind<ReplicatedMatchAborter>();
        container.Bind<ReplicatedScoreController>();
        container.Bind<players::ReplicatedRespawner>();
        container.Bind<players::SpawnPointsTeamProvider>();
        BindMapPoints(container);
    }
};

class RawReplicatedDominationInstaller final : public core::Extends<RawReplicatedRulesInstaller> {
public:
    void InstallBindings() override {
        // The override hides the base version, so without this call the match would lack the
        // timer, the replicated controllers and the spawn points.
        Extends::InstallBindings();
        Container().Bind<CaptureSignalBus>();
        // The signal bus and this handler are bound just as in RawDominationInstaller; the
        // controllers that calculate captures and scores are left out.
        Container().Bind<CapturePointStateChangedHandler>().OnlySelf().Eager();
        Container().Bind<ReplicatedCapturePoints>();
    }
};

class RawReplicatedGunfightInstaller final : public core::Extends<RawReplicatedRulesInstaller> {
public:
    void InstallBindings() override {
        Extends::InstallBindings();
        BindBombs(Container()); // bombs aren't replicated: all participants choose the same places for them
        Container().Bind<ReplicatedFlag>();
        Container().Bind<ReplicatedClearedMapState>();
        Container().Bind<ReplicatedState<EGameplayState::Custom1>>();
    }
};

class RawReplicatedBattleRoyaleInstaller final : public core::Extends<RawReplicatedRulesInstaller> {
public:
    void InstallBindings() override {
        Extends::InstallBindings();
        core::BindRecord<ConfigsSetting>(Container()); // for the players' rewards
    }
};

class RawDeathmatchInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override {
        core::Container& container = Container();
        container.Bind<TeamDeathmatchStatistics>();
        container.Bind<DeathmatchPlayersScoreController>();
        BindRound(container);
        container.Bind<DeathmatchGameOverController>();
        container.Bind<players::SpawnPointsTeamProvider>();
        // Of the installers here, only this one adds the shuffling decorator. Domination, gunfight
        // and replicated matches bind SpawnPointsTeamProvider without it.
        container.Decorate<players::ISpawnPointsTeamProvider, players::ShuffleTeamSpawnPointsDecorator>();
        BindMapPoints(container);
        BindRespawn<DeathmatchPlayerRespawner>(container);
    }
};

class RawSoloDeathmatchInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override {
        core::Container& container = Container();
        container.Bind<SoloDeathmatchStatistics>();
        container.Bind<SoloDeathmatchPlayersScoreController>();
        BindRound(container);
        container.Bind<SoloGameOverController>();
        container.Bind<players::SoloDeathmatchSpawnPointsProvider>();
        BindMapPoints(container);
        BindRespawn<DeathmatchPlayerRespawner>(container);
    }
};

class RawDominationInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override {
        core::Container& container = Container();
        BindClock(container);
        container.Bind<PlayersOnPointController>();
        container.Bind<PointCapturingController>();
        container.Bind<DominationScoreController>();
        container.Bind<DominationPlayersScoreProvider>();
        container.Bind<DominationGameOverController>();
        container.Bind<CaptureSignalBus>();
        container.Bind<CapturePointStateChangedHandler>().OnlySelf().Eager();
        container.Rebind<ISharedGameProcessState, SharedDominationState>();
        container.Bind<players::SpawnPointsTeamProvider>();
        BindMapPoints(container);
        BindRespawn<DeathmatchPlayerRespawner>(container);
    }
};

class RawGunfightInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override {
        core::Container& container = Container();
        BindClock(container);
        container.Bind<CaptureTimeController>().As<ICaptureTimeController>();
        container.Bind<GunfightGameOverController>();
        container.Bind<GunfightPlayersScoreController>();
        BindBombs(container);
        container.Bind<GunfightFlagController>();
        container.Bind<FlagCapturingController>();
        // Gunfight has a second phase, in which the flag is captured. This state replaces the
        // common process state, and the two capture states are bound beside it.
        container.Rebind<ISharedGameProcessState, SharedGameProcessGunfightState>();
        container.Bind<SharedGameProcessCaptureFlagState>();
        container.Bind<GameProcessCaptureFlagState>();
        container.Bind<players::SpawnPointsTeamProvider>();
        BindMapPoints(container);
        BindRespawn<GunfightPlayerRespawner>(container);
    }
};

/// Reads the airplane settings for the match's map.
std::unique_ptr<AirplaneSettings> ReadFlight(core::Container& match) {
    // The settings are stored by map, not by scene, so the match's scene is first looked up in the
    // loading info, and its SceneWithMap string then selects the record to read.
    const game::EScene scene = match.Get<players::MatchInfo>().Scene;
    const std::string& map = match.Get<game::ISceneLoadingInfoDatabase>().Get(scene).SceneWithMap;
    return std::make_unique<AirplaneSettings>(match.Get<core::IConfigReader>().GetData<AirplaneSettings>(map));
}

/// Binds the rules of battle royale, including the flight and the jump.
class RawBattleRoyaleInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override {
        core::Container& container = Container();
        core::BindRecord<ConfigsSetting>(container);
        container.Bind<SoloDeathmatchStatistics>();
        container.Bind<BattleRoyalePlayersScoreController>();
        BindClock(container);
        container.Bind<BattleRoyaleGameOverController>();
        container.Rebind<ISharedGameStartState, BattleRoyaleStartState>();
        container.Rebind<ISharedGameProcessState, BattleRoyaleProcessState>();
        // A factory is needed because the settings depend on the match's scene. ReadFlight gets
        // them through the container, so MatchInfo, the scene database and the config reader must
        // be available when it runs.
        container.BindFactory<AirplaneSettings>(&ReadFlight);
        container.Bind<Flight>().AndSelf();
        container.Bind<players::SpawnPointsPlayersProvider>();
        container.Bind<AirplaneDropPoints>();
        container.Bind<AirplaneSpawner>();
        container.Bind<Airdrop>();
        container.Bind<Sky>();
        container.Bind<GameOverOperations>();
        BindMapPoints(container);
    }
};

// Each distinct list of arguments gets an array of its own with static storage, so a row of Modes
// can refer to it without keeping a copy. Variants<DominationCore, DominationBlitz>, for example,
// is an array of two.
template <game::EGameSubMode... SubModes>
constexpr game::EGameSubMode Variants[] = {SubModes...};

// Turns an installer type into a function pointer, so that a row of Modes can name its rules
// without creating an installer.
template <class TInstaller>
constexpr auto* Rules = &core::RawInstaller::Install<TInstaller>;

/// All game modes. Those offered in the menu must come first.
constexpr PlayableMode Modes[] = {
    {EGameMode::Deathmatch, Variants<DeathmatchCore, DeathmatchBlitz, DeathmatchChaos>, "deathmatch",
     Rules<RawDeathmatchInstaller>, Rules<RawReplicatedRulesInstaller>},
    {EGameMode::SoloDeathmatch, Variants<SoloDeathmatchCore, SoloDeathmatchBlitz>, "solo",
     Rules<RawSoloDeathmatchInstaller>, Rules<RawReplicatedRulesInstaller>},
    {EGameMode::Domination, Variants<DominationCore, DominationBlitz>, "domination", Rules<RawDominationInstaller>,
     Rules<RawReplicatedDominationInstaller>},
    {EGameMode::Gunfight, Variants<GunfightCore, GunfightKillZone, GunfightHill>, "gunfight",
     Rules<RawGunfightInstaller>, Rules<RawReplicatedGunfightInstaller>},
    {EGameMode::BattleRoyale, Variants<BattleRoyaleCore>, "royale", Rules<RawBattleRoyaleInstaller>,
     Rules<RawReplicatedBattleRoyaleInstaller>, false},
    {EGameMode::Tutorial, Variants<DeathmatchBlitz>, "tutorial", [](core::Container&) {}, // the client binds its rules
     Rules<RawReplicatedRulesInstaller>, true, false},
};

} // namespace

// The result is a view of the static table, so it stays valid for the whole run. Callers see the
// rows in table order, with Deathmatch first and Tutorial last.
std::span<const PlayableMode> GameModeHelper::GetAllModes() {
    return Modes;
}

} // namespace match
