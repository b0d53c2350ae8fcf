/*
 * Chooses the bindings for recording or replaying a match. Both installers bind ReplaysHandler,
 * which starts and stops whichever of the recorder and the replayer it was given.
 */
#include "net/replays/ReplayInstallers.h"

#include "core/config/IConfigReader.h"
#include "match/GameSettings.h"
#include "net/replays/OnlineRecorder.h"
#include "net/replays/ReplayPerfomanceCollector.h"
#include "net/replays/ReplaysHandler.h"
#include "net/sync/SyncInstallers.h"

namespace net {

void RawRecorderInstaller::InstallBindings() {
    core::Container& match = Container();
    const auto& settings = match.Get<game::ReplaysSettings>();
    // Without any bindings from here, the match runs unrecorded.
    if (!settings.RecordingEnabled) {
        return;
    }
    // An online match is recorded from the server's updates, so it needs neither the InputWriter
    // nor the replication bindings below.
    if (match.Get<players::MatchInfo>().GameplayType == game::EGameplayType::Network) {
        match.Bind<OnlineRecorder>();
        match.Bind<ReplaysHandler>();
        return;
    }
    // Only a replay of states needs replication while recording. The input is written for either
    // type.
    if (settings.Type == game::EReplayType::StatesReplay) {
        core::RawInstaller::Install<RawReplicationInstaller>(match);
    }
    match.Bind<InputWriter>();
    match.Bind<GameRecorder>().AndSelf();
    match.Bind<ReplaysHandler>();
}

void RawReplayerInstaller::InstallBindings() {
    core::Container& match = Container();
    // A simulated replay computes the match again from its input, so no replica is installed.
    if (!players::IsSimulated(match)) {
        core::RawInstaller::Install<RawReplicaInstaller>(match);
    }
    // The replay has its own debug switches, which the recording sets. The tester's own switches only apply to the next
    // match.
    match.BindFactory<weapons::WeaponsSettings>([](core::Container& c) {
        return std::make_unique<weapons::WeaponsSettings>(
            c.Get<core::IConfigReader>().GetData<match::GameSettings>()._weaponsSettings);
    });
    match.Bind<match::DebugCommandHandler>().AndSelf();
    match.Bind<InputApplicator>();
    match.Bind<GameReplayer>();
    match.Bind<ReplaysHandler>();
}

} // namespace net
