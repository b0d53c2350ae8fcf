#pragma once

#include "game/online/ReplaysSettings.h"
#include "net/sync/WorldState.h"
#include "players/registry/PlayerInfo.h"

#include <filesystem>
#include <future>
#include <istream>

namespace net {

/// The input of the players at one moment.
struct PlayerInputState {
    int32_t Timestamp = 0; // milliseconds on the match clock
    core::Dictionary<int32_t, PlayerInputDto> PlayersInput;
    // Duration of the frame that begins with this tick; missing if the tick belongs to the same frame as the previous
    // one.
    std::optional<float> FrameSeconds;
    std::optional<std::vector<std::string>> TesterCommands; // debug commands since the previous frame

    /// Returns why the values are invalid, or an empty string if they are valid.
    std::string Fault() const;
};
BOOST_DESCRIBE_STRUCT(PlayerInputState, (), (Timestamp, PlayersInput, FrameSeconds, TesterCommands))

using ReplayTick = std::variant<PlayerInputState, WorldState>;

inline int32_t TimestampOf(const ReplayTick& tick) {
    return std::visit([](const auto& state) { return state.Timestamp; }, tick);
}

/// Longest time between two ticks of a valid recording, in milliseconds.
constexpr int64_t MaxTickGap = 60'000;

/// The ticks of a recording. Reads one batch ahead on another thread, so that a long match needs no more memory than a
/// short one.
class ReplayTicks final {
public:
    /// `text` must be positioned at the first tick.
    explicit ReplayTicks(std::shared_ptr<std::istream> text);

    /// Starts again at the first tick.
    void Restart();

    /// Returns the current tick, or null after the last one. Throws if the text at this point isn't a tick.
    ReplayTick* Current();
    void Next() { ++_index; }

private:
    struct Batch {
        std::vector<ReplayTick> ticks;
        std::exception_ptr fault; // error that occurred while reading the next tick
    };

    void ReadAhead();

    std::shared_ptr<std::istream> _text;
    std::streampos _first;
    Batch _batch;
    size_t _index = 0;
    std::future<Batch> _next;
};

/// A recorded match.
struct GameRecordData {
    std::string ProgramCommit; // of the program that recorded the match; may be empty
    players::MatchInfo MatchInfo;
    int32_t LastTimestamp = 0;
    // Whether inputs or states were recorded; taken from the first tick.
    game::EReplayType Type = game::EReplayType::InputsReplay;
    std::shared_ptr<ReplayTicks> Ticks;
    int32_t SkipUntil = 0;         // milliseconds on the match clock; everything before is fast-forwarded
    core::PlayerId FollowedPlayer; // whose point of view is shown; null for the person who recorded the match
};

/// Returns the match settings for replaying a recording.
players::MatchInfo MatchOf(const GameRecordData& record);

/// Reads a recording from a file.
GameRecordData ReadGameRecord(const std::filesystem::path& file);
/// Reads a recording. Scans the whole text, which takes a moment. Throws if the text isn't a recording, has no ticks,
/// or has an unknown game mode.
GameRecordData ReadGameRecord(std::shared_ptr<std::istream> text, const std::string& name);

/// Returns the beginning of a recording. The ticks come next, separated by commas, and then GameRecordEnd.
std::string GameRecordHead(const players::MatchInfo& match);
std::string TickText(const ReplayTick& tick); // indented JSON
inline constexpr const char* GameRecordEnd = "\n  ]\n}";

} // namespace net
