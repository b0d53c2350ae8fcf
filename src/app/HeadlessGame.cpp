/*
 * Runs one match or recording from start to end in a plain loop, without a window. The plan comes
 * from the settings or from the recording, and the container is filled with either a replayer or a
 * recorder. Each pass of the loop advances the match by one frame and updates the tally, while the
 * log prints events through its subscriptions. Totals, result and state hash are printed after the
 * loop, and errors of the recording are thrown last, so that the output before them isn't lost.
 */
#include "app/HeadlessGame.h"

#include "app/Earnings.h"
#include "app/JetpackKeyHolder.h"
#include "app/MatchEventLog.h"
#include "app/MatchPlan.h"
#include "app/MatchTally.h"
#include "app/SimulatedPlayer.h"
#include "bots/HeadlessMatch.h"
#include "core/Errors.h"
#include "core/mediation/EngineEvents.h"
#include "core/random/RandomProvider.h"
#include "net/replays/GameReplayer.h"
#include "net/replays/ReplayInstallers.h"
#include "physics/PhysEngine.h"
#include "physics/StateHash.h"

#include <cmath>
#include <fmt/format.h>

namespace app {

void RunHeadless(const HeadlessSettings& settings, const PrintLine& print) {
    // Comes before the match is planned and built, so that random choices made there already
    // depend on the seed.
    core::SeedProcess(settings.seed);
    const bool isReplay = !settings.replay.empty();
    net::GameRecordData record = isReplay ? net::ReadGameRecord(settings.replay) : net::GameRecordData();
    const players::MatchInfo plan =
        isReplay ? MatchOf(record) : PlanMatch({settings.mode, settings.variant, settings.map, settings.seed});
    // Only a recording is named in the message, since that is where the mode comes from in a
    // replay.
    if (plan.GameMode == game::EGameMode::Tutorial) {
        throw core::InvalidOperationError(core::Format(
            "Recording {0} is of the tutorial, which can't be played back without graphics.", settings.replay));
    }
    bots::HeadlessMatch match(plan, {.HasLocalPlayer = settings.hasIdlePerson}, [&](core::Container& container) {
        if (settings.beginnersWins) {
            AddSimulatedPlayer(container, {.wins = *settings.beginnersWins});
        } else {
            AddEarningPlayer(container);
        }
        if (settings.printsTally) {
            container.Bind<core::UpdateTimes>();
        }
        if (settings.hovers) {
            container.Bind<JetpackKeyHolder>();
        }
        if (isReplay) {
            // The record is declared before the match and is therefore destroyed after it.
            container.BindInstance(record);
            core::RawInstaller::Install<net::RawReplayerInstaller>(container);
        } else {
            container.Get<game::ReplaysSettings>() = settings.replays;
            core::RawInstaller::Install<net::RawRecorderInstaller>(container);
        }
    });
    auto* replayer = match.Container().Find<net::IGameReplayer>();
    const auto& clock = match.Container().Get<core::ITimeStampProvider>();
    MatchEventLog story(match.clock, match.Container(), print);
    MatchTally tally(match.clock, match.Container());
    // Zero seconds becomes infinity, which the frame counter never reaches, so only isOver ends
    // the loop. At 60 frames per second, 2.5 seconds would give 150 frames.
    const double frames = settings.seconds == 0 ? INFINITY : std::round(settings.seconds * match.FramesPerSecond);
    const auto isOver = [&] { return match.IsOver() || (replayer && replayer->HasEnded()); };
    for (int64_t frame = 1; frame <= frames && !isOver(); ++frame) {
        // A recorded length must be used up with TakeFrame before the frame is played. Without
        // one, as in a new match, the fixed frame length applies.
        const std::optional<float> recorded = replayer ? replayer->NextFrameSeconds() : std::nullopt;
        if (recorded) {
            replayer->TakeFrame();
        }
        match.Frame(recorded.value_or(match.FrameSeconds));
        tally.Watch();
        // The frame count starts at 1, so the first summary comes after a full second of frames,
        // not at the start.
        if (frame % match.FramesPerSecond == 0) {
            story.Summarize();
        }
    }
    if (settings.printsTally) {
        tally.Print(print);
        // The update times are bound only under the same flag, so they can't be fetched without
        // it.
        for (const std::string& line : match.Get<core::UpdateTimes>().ToLines()) {
            print(line + "\n");
        }
    }
    // Comes before the results and the fault are read, so that they include whatever quitting
    // changes.
    match.Container().Get<core::IEngineEventMediator>().OnApplicationQuit();
    if (const std::string earnings = EarningsText(match.Container()); !earnings.empty()) {
        print(earnings);
    }
    print(fmt::format("result {}\n", match.Container().Get<match::IPlayersScoreController>().ToText()));
    const uint64_t state = physics::StateHash(match.Container().Get<physics::PhysEngine>().World());
    // Padded to 16 hexadecimal digits, so that the hashes of two runs can be compared as text.
    print(fmt::format("state {:016x}\n", state));
    if (const std::string& fault = match.Container().Get<game::ReplaysSettings>().Fault; !fault.empty()) {
        throw core::Error(fault);
    }
    // A recording that ends before its last timestamp was cut short. Stopping early because of the
    // seconds setting is no error, because the replayer hasn't ended then. Timestamps are in
    // milliseconds: 12340 is printed as 12.3.
    if (replayer && replayer->HasEnded() && clock.TimeStamp() < replayer->LastTimestamp()) {
        throw core::Error(core::Format("Recording {0} can't be read after second {1:F1}.", settings.replay,
                                       static_cast<float>(clock.TimeStamp()) / 1000));
    }
}

} // namespace app
