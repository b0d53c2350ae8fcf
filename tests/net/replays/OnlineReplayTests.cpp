/*
 * Plays a short match between a server room and one client in simulated time, lets the client
 * record what it receives, and then plays the recording without a network. The server, the client
 * and the transport all move forward through one frame function, so the run doesn't depend on real
 * time. The client has no match until the connection brings it into one, and the loop has to cope
 * with that. The recording is read from disk after the online half has gone out of scope, and both
 * final states are compared as text.
 */
#include "RunUntil.h"
#include "bots/HeadlessMatch.h"
#include "match/modes/PlayersScores.h"
#include "net/replays/GameReplayer.h"
#include "net/replays/ReplayInstallers.h"
#include "net/session/NetworkGameCreator.h"
#include "net/session/SessionInstallers.h"
#include "players/registry/LocalPlayer.h"
#include "server/room/MatchRoom.h"

#include <gtest/gtest.h>

namespace {

using namespace net;

const std::string file = testing::TempDir() + "Replay online.json";

/// A client that plays on a server, and records what it receives.
class Guest final : private match::INetworkStarter, private ILocalPlayerIdentity {
public:
    Guest(Transport& transport, int32_t port, int32_t room) : _service(transport, _settings) {
        _creator.CreateNetworkGame("127.0.0.1", port, room);
    }

    // Null until SwitchForNetwork has been called, so callers must check it first.
    std::unique_ptr<bots::HeadlessMatch> match;

private:
    players::PlayerInfo Info() const override { return {.Name = "Ada"}; }
    void SwitchForNetwork(const players::MatchInfo& info, std::function<void()> onLoaded) override {
        match = std::make_unique<bots::HeadlessMatch>(
            info, match::StandaloneMatchSettings(), [this](core::Container& parts) {
                parts.Bind<players::LocalPlayerProvider>();
                parts.BindInstance(_service).As<IGameNetworkService>();
                parts.Get<game::ReplaysSettings>() = {.RecordingEnabled = true, .File = file};
                core::RawInstaller::Install<RawOnlineInstaller>(parts);
                core::RawInstaller::Install<RawRecorderInstaller>(parts);
            });
        // The match must exist before this call, because StartMatch uses it without a check.
        onLoaded();
    }
    void StartMatch() override { match->StartMatch(); }

    // The service is built from the settings and the creator from the service, so the order of
    // these three members matters.
    game::NetworkSettings _settings;
    GameNetworkService _service;
    NetworkGameCreator _creator{_service, *this, *this, nullptr, nullptr};
};

/// Returns the score, and the health of each player.
std::string LookAt(match::StandaloneMatch& match) {
    std::string text = match.Get<match::IPlayersScoreController>().ToText();
    for (auto&& [id, character] : match.Get<core::EntitiesContext>().All<players::Character>()) {
        // Health is rounded to a whole number: 87.4 and 87.0 both read 87, so tiny differences
        // don't count.
        text += core::Format("; {0}: {1:F0}", id, character.Health);
    }
    return text;
}

TEST(OnlineReplay, EndsLikeTheMatchThatTheClientRecorded) {
    constexpr int32_t RoomId = 5;
    constexpr float MatchSeconds = 6;
    std::string end;
    {
        core::Scheduler scheduler;
        Transport transport{scheduler};
        server::MatchRoom room(transport, {.id = RoomId,
                                           .match = {.GameMode = game::EGameMode::Deathmatch,
                                                     .Scene = game::EScene::DeathmatchDay,
                                                     .Duration = MatchSeconds},
                                           .people = 1});
        Guest guest(transport, room.Port(), RoomId);
        const auto frame = [&] {
            scheduler.Advance(match::StandaloneMatch::FrameSeconds);
            room.Update(match::StandaloneMatch::FrameSeconds);
            if (guest.match) {
                guest.match->Frame();
            }
        };
        ASSERT_TRUE(RunUntil(frame, [&] { return guest.match && guest.match->IsOver(); }));
        frame();
        end = LookAt(*guest.match);
    }
    const GameRecordData record = ReadGameRecord(std::filesystem::path(file));
    EXPECT_EQ(record.Type, game::EReplayType::StatesReplay);
    // Timestamps are in milliseconds: a match of 6 seconds should end near 6000, and 5500 to 6500
    // is accepted.
    EXPECT_NEAR(record.LastTimestamp, MatchSeconds * 1000, 500);
    bots::HeadlessMatch replay(MatchOf(record), {}, [&](core::Container& parts) {
        parts.BindInstance(std::make_unique<GameRecordData>(record));
        core::RawInstaller::Install<RawReplayerInstaller>(parts);
    });
    // Eight seconds are played for a recording of about six, which leaves the replay time to reach
    // its end.
    replay.Play(MatchSeconds + 2);
    EXPECT_TRUE(replay.IsOver());
    EXPECT_EQ(LookAt(replay), end);
}

} // namespace
