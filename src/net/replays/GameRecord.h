#pragma once

#include "game/online/ReplaysSettings.h"
#include "net/sync/WorldState.h"
#include "players/registry/PlayerInfo.h"

#include <filesystem>
#include <future>
#include <istream>

namespace net {

/// What players did at one moment.
struct PlayerInputState {
    int32_t Timestamp = 0; // milliseconds of the match's clock
    core::Dictionary<int32_t, PlayerInputDto> PlayersInput;
    std::optional<float> FrameSeconds; // of the frame that began with this moment; absent: more of the same frame
    std::optional<std::vector<std::string>> TesterCommands; // since the frame before

    /// What no device can have recorded; empty if all is well.
    std::string Fault() const;
};
BOOST_DESCRIBE_STRUCT(PlayerInputState, (), (Timestamp, PlayersInput, FrameSeconds, TesterCommands))

using ReplayTick = std::variant<PlayerInputState, WorldState>;

inline int32_t TimestampOf(const ReplayTick& tick) {
    return std::visit([](const auto& state) { return state.Timestamp; }, tick);
}

/// In milliseconds; whoever records a match hears of it far more often.
constexpr int64_t LongestSilence = 60'000;

/// The ticks of a recording, read one batch ahead beside the main thread, so that a long match needs no more memory
/// than a short one.
class ReplayTicks final {
public:
    /// The text, at its first tick.
    explicit ReplayTicks(std::shared_ptr<std::istream> text);

    /// Begins with the first one again.
    void Restart();

    /// Null after the last one. Text that is no tick is an error once it has come to that.
    ReplayTick* Current();
    void Next() { ++_index; }

private:
    struct Batch {
        std::vector<ReplayTick> ticks;
        std::exception_ptr fault; // of what follows them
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
    std::string ProgramCommit; // of the program that recorded it; may be empty
    players::MatchInfo MatchInfo;
    int32_t LastTimestamp = 0;
    game::EReplayType Type = game::EReplayType::InputsReplay; // of its first tick
    std::shared_ptr<ReplayTicks> Ticks;
    int32_t SeenFrom = 0; // all before that time is played fast
};

/// The match in which a recording is seen again.
players::MatchInfo MatchOf(const GameRecordData& record);

/// Reads a recording from its file.
GameRecordData ReadGameRecord(const std::filesystem::path& file);
/// Reads a recording, for which it looks through the whole text; takes a moment. Text that is no recording, or one
/// without ticks or of an unknown mode, is an error.
GameRecordData ReadGameRecord(std::shared_ptr<std::istream> text, const std::string& name);

/// The beginning of a recording's text; ticks follow, with a comma between them, and the end.
std::string GameRecordHead(const players::MatchInfo& match);
std::string TickText(const ReplayTick& tick); // indented
inline constexpr const char* GameRecordEnd = "\n  ]\n}";

} // namespace net
