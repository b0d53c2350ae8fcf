#include "net/replays/GameRecord.h"

#include "core/config/Json.h"
#include "core/config/ProgramCommit.h"
#include "core/logging/Logger.h"
#include "match/GameModeHelper.h"
#include "net/protocol/RecordJson.h"
#include "net/replays/JsonStreamReader.h"

#include <boost/algorithm/string/replace.hpp>
#include <cerrno>
#include <cstring>
#include <fstream>

// The names of the types that recordings contain. No other types are created from a file.

namespace net {

template <class T>
constexpr const char* RecordedName = nullptr;
template <>
constexpr const char* RecordedName<PlayerInputState> = "Core.Replays.PlayerInputState, GameMain";
template <>
constexpr const char* RecordedName<WorldState> = "Core.Network.Synchronization.WorldState, Logics";
template <>
constexpr const char* RecordedName<PlayerStateDto> = "Protocol.PlayerStateDto, Protocol";
template <>
constexpr const char* RecordedName<LootStateDtoS2C> = "Protocol.LootStateDtoS2C, Protocol";
template <>
constexpr const char* RecordedName<MatchStateDtoS2C> = "Protocol.MatchStateDtoS2C, Protocol";

BOOST_DESCRIBE_STRUCT(WorldState, (), (Timestamp, EntitiesState, DefaultOffset, Standing, Newcomers))

template <class T>
static const T& RecordOf(const T& value) {
    return value;
}
template <class T>
static const T& RecordOf(const std::shared_ptr<T>& value) {
    return *value;
}

} // namespace net

/// Reads and writes one of several record types. The first member of the JSON object names the type.
template <class... T>
struct core::JsonTraits<std::variant<T...>> {
    static void Write(JsonWriter& writer, const std::variant<T...>& value) {
        std::visit(
            [&](const auto& held) {
                const auto& record = net::RecordOf(held);
                using Record = std::remove_cvref_t<decltype(record)>;
                writer.BeginObject();
                writer.Key("$type");
                writer.Text(net::RecordedName<Record>);
                detail::WriteJsonMembers(writer, &record, detail::JsonFieldsOf<Record>());
                writer.EndObject();
            },
            value);
    }
    static void Read(const JsonNode& node, std::variant<T...>& value, EJsonRead) {
        const auto type = node.Find("$type");
        const std::string name = type ? type->Text() : "";
        if (!(ReadAs<T>(node, name, value) || ...)) {
            node.Fail("the type '" + name + "' is unknown here");
        }
    }

private:
    template <class U>
    static bool ReadAs(const JsonNode& node, const std::string& name, std::variant<T...>& value) {
        using Record = std::remove_cvref_t<decltype(net::RecordOf(std::declval<U>()))>;
        if (name != net::RecordedName<Record>) {
            return false;
        }
        U held{};
        JsonTraits<U>::Read(node, held, EJsonRead::Replace);
        value = std::move(held);
        return true;
    }
};

namespace net {

/// Detects values that only occur in damaged files. They would stop the match, or move players off the map.
std::string PlayerInputState::Fault() const {
    constexpr float LongestFrame = 0.1f;
    constexpr float MaxInput = 1e6f;
    const auto isInput = [](const std::optional<Vector2Dto>& input) {
        return !input || (std::abs(input->X) <= MaxInput && std::abs(input->Y) <= MaxInput); // also false for NaN
    };
    bool isSane = !FrameSeconds || (*FrameSeconds >= 0 && *FrameSeconds <= LongestFrame);
    for (const auto& [player, input] : PlayersInput) {
        isSane &= isInput(input.MoveInput) && isInput(input.LookInput);
    }
    return isSane ? "" : "the input is outside the valid range";
}

static constexpr size_t TicksInBatch = 120;

/// Writes the value as JSON, indented for this depth in the file.
template <class T>
static std::string Written(const T& value, size_t depth) {
    core::JsonWriter writer(true, core::EJsonStyle::Sparse);
    core::JsonTraits<T>::Write(writer, value);
    return boost::replace_all_copy(writer.Take(), "\n", "\n" + std::string(2 * depth, ' '));
}

std::string GameRecordHead(const players::MatchInfo& match) {
    return "{\n  \"ProgramCommit\": " + Written(core::ProgramCommit(), 1) + ",\n  \"MatchInfo\": " + Written(match, 1) +
           ",\n  \"TickData\": [\n";
}

std::string TickText(const ReplayTick& tick) {
    return "    " + Written(tick, 2);
}

static players::MatchInfo ReadMatchInfo(const std::string& text, const std::string& name) {
    players::MatchInfo match{.GameMode = {}, .GameSubMode = {}}; // missing fields are 0
    core::Populate(match, text, name);
    std::set<int32_t> ids;
    for (const players::PlayerInfo& player : match.Players) {
        if (!ids.insert(player.Id.Value).second) {
            throw core::FormatError(
                core::Format("The recording '{0}' contains player {1} twice.", name, player.Id.Value));
        }
    }
    return match;
}

/// Reads the time of the last tick. If that tick is damaged, or so late that the match would never end, uses the tick
/// before it.
static int32_t ReadLastTimestamp(const std::string& last, const std::string& before, const std::string& name) {
    const auto read = [&](const std::string& tick) -> std::optional<int64_t> {
        try {
            return TimestampOf(core::FromJson<ReplayTick>(tick, name));
        } catch (const core::FormatError&) {
            return {};
        }
    };
    const auto end = read(last);
    const auto earlier = before.empty() ? std::nullopt : read(before);
    if (earlier && (!end || *end - *earlier > MaxTickGap)) {
        return static_cast<int32_t>(*earlier);
    }
    // If neither tick is readable, reads the last one again, to throw an error with the reason.
    return end ? static_cast<int32_t>(*end) : TimestampOf(core::FromJson<ReplayTick>(last, name));
}

/// Reads the next tick. Returns nullopt after the last complete one: if the program crashed during the match, the file
/// ends with an incomplete tick.
static std::optional<std::string> NextTick(JsonStreamReader& ticks) {
    try {
        return ticks.HasItem() ? std::optional(ticks.Value()) : std::nullopt;
    } catch (const core::FormatError&) {
        return {};
    }
}

GameRecordData ReadGameRecord(std::shared_ptr<std::istream> text, const std::string& name) {
    GameRecordData record;
    std::optional<std::streampos> firstTick;
    std::string first;
    std::string last;
    std::string before; // the tick before `last`, in case `last` is damaged
    JsonStreamReader slices(*text, name);
    slices.Enter('{');
    while (const auto key = slices.NextKey()) {
        if (*key == "ProgramCommit") {
            record.ProgramCommit = core::FromJson<std::string>(slices.Value(), name);
        } else if (*key == "MatchInfo") {
            record.MatchInfo = ReadMatchInfo(slices.Value(), name);
        } else if (*key == "TickData") {
            slices.Enter('[');
            firstTick = text->tellg();
            while (auto tick = NextTick(slices)) {
                if (!tick->starts_with('{')) {
                    continue;
                }
                before = std::exchange(last, std::move(*tick));
                if (first.empty()) {
                    first = last;
                }
            }
            if (slices.IsTruncated()) {
                core::Logger::LogWarning("The recording {0} is incomplete; it plays until the last complete frame.",
                                         name);
                break;
            }
        } else {
            slices.Value();
        }
    }
    if (last.empty()) {
        throw core::FormatError("The recording '" + name + "' contains no frames.");
    }
    if (!match::GameModeHelper::Find(record.MatchInfo.GameMode)) {
        throw core::FormatError("The recording '" + name + "' has an unknown game mode.");
    }
    record.LastTimestamp = ReadLastTimestamp(last, before, name);
    record.Type = std::holds_alternative<WorldState>(core::FromJson<ReplayTick>(first, name))
                      ? game::EReplayType::StatesReplay
                      : game::EReplayType::InputsReplay;
    if (record.ProgramCommit != core::ProgramCommit() && record.Type == game::EReplayType::InputsReplay) {
        core::Logger::LogWarning(
            "The recording {0} was made by commit '{1}', but this is commit '{2}': the match may play out differently.",
            name, record.ProgramCommit, core::ProgramCommit());
    }
    text->clear();
    text->seekg(*firstTick);
    record.Ticks = std::make_shared<ReplayTicks>(std::move(text));
    return record;
}

GameRecordData ReadGameRecord(const std::filesystem::path& file) {
    if (std::filesystem::is_directory(file)) {
        throw core::Error("The recording '" + file.string() + "' can't be read: it is a folder.");
    }
    auto text = std::make_shared<std::ifstream>(file, std::ios::binary);
    if (!*text) {
        throw core::Error("The recording '" + file.string() + "' can't be read: " + std::strerror(errno) + ".");
    }
    return ReadGameRecord(std::move(text), file.string());
}

players::MatchInfo MatchOf(const GameRecordData& record) {
    players::MatchInfo match = record.MatchInfo;
    if (match.GameSubMode == game::EGameSubMode{}) { // missing in older recordings
        match.GameSubMode = match::GameModeHelper::GetFirstSubMode(match.GameMode);
    }
    for (players::PlayerInfo& player : match.Players) {
        if (player.Skin.empty()) {
            // Without a skin, the player would have no body.
            player.Skin = "Player";
        }
    }
    match.GameplayType = game::EGameplayType::Replay;
    match.IsReplicated = record.Type == game::EReplayType::StatesReplay;
    return match;
}

ReplayTicks::ReplayTicks(std::shared_ptr<std::istream> text) : _text(std::move(text)), _first(_text->tellg()) {
    ReadAhead();
}

void ReplayTicks::Restart() {
    if (_next.valid()) {
        _next.wait();
    }
    _batch = {};
    _index = 0;
    _text->clear();
    _text->seekg(_first);
    ReadAhead();
}

void ReplayTicks::ReadAhead() {
    _next = std::async(std::launch::async, [text = _text] {
        Batch batch;
        JsonStreamReader slices(*text, "the recording");
        try {
            while (batch.ticks.size() < TicksInBatch) {
                const auto tick = NextTick(slices);
                if (!tick) {
                    break;
                }
                batch.ticks.push_back(core::FromJson<ReplayTick>(*tick, "the recording"));
            }
        } catch (...) {
            batch.fault = std::current_exception(); // rethrown when the next tick is requested
        }
        return batch;
    });
}

ReplayTick* ReplayTicks::Current() {
    if (_index == _batch.ticks.size() && _next.valid()) {
        _batch = _next.get();
        _index = 0;
        if (_batch.ticks.size() == TicksInBatch) {
            ReadAhead();
        }
    }
    if (_index < _batch.ticks.size()) {
        return &_batch.ticks[_index];
    }
    if (_batch.fault) {
        std::rethrow_exception(_batch.fault);
    }
    return nullptr;
}

} // namespace net
