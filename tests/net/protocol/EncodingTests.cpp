#include "Allocations.h"
#include "core/text/Encoding.h"
#include "net/protocol/Frame.h"
#include "net/protocol/HalfHelper.h"
#include "net/protocol/ProtoSerializer.h"
#include "net/protocol/RecordCodec.h"
#include "net/protocol/RecordJson.h"
#include "net/protocol/Samples.h"

#include <gmock/gmock.h>

#include <cmath>
#include <limits>

namespace net {

namespace {

using testing::HasSubstr;

using Bytes = std::vector<uint8_t>;

/// Converts text like "C7 03 14" to bytes.
Bytes FromHex(std::string_view text) {
    Bytes bytes;
    for (size_t i = 0; i + 1 < text.size(); i += 3) {
        bytes.push_back(static_cast<uint8_t>(std::stoi(std::string(text.substr(i, 2)), nullptr, 16)));
    }
    return bytes;
}

std::string ToHex(std::span<const uint8_t> bytes) {
    std::string text;
    for (const uint8_t byte : bytes) {
        text += (text.empty() ? "" : " ") + core::ToHexString({&byte, 1}, true);
    }
    return text;
}

template <class T>
std::string BytesOf(const T& value) {
    Writer writer;
    Write(writer, value);
    return ToHex(writer.Bytes());
}

template <class T>
T ValueOf(std::string_view hex) {
    const Bytes bytes = FromHex(hex);
    Reader reader(bytes);
    T value{};
    Read(reader, value);
    return value;
}

template <class T>
std::string ErrorOf(std::string_view hex) {
    try {
        ValueOf<T>(hex);
    } catch (const core::Error& error) {
        return error.what();
    }
    return "";
}

/// A value with its expected bytes.
struct Golden {
    template <class T>
    Golden(const T& value, std::string_view hex)
        : hex(hex), written(BytesOf(value)), isReadBack(IsSame(ValueOf<T>(hex), value)) {}

    std::string_view hex;
    std::string written;
    bool isReadBack;
};

const std::string Letters31(31, 'x');
const std::string Letters32(32, 'x');

std::string HexOfText(size_t count) {
    std::string text;
    for (size_t i = 0; i < count; ++i) {
        text += " 78";
    }
    return text;
}

} // namespace

TEST(Encoding, KeepsTheWireFormatOfValuesAndRecords) {
    const std::string text31 = "BF" + HexOfText(31);
    const std::string text32 = "D9 20" + HexOfText(32);
    const Golden rows[] = {
        {127, "7F"},
        {128, "D1 00 80"},
        {255, "D1 00 FF"},
        {-32, "E0"},
        {-33, "D0 DF"},
        {-128, "D0 80"},
        {-129, "D1 FF 7F"},
        {32767, "D1 7F FF"},
        {32768, "D2 00 00 80 00"},
        {std::numeric_limits<int32_t>::min(), "D2 80 00 00 00"},
        {128u, "CC 80"},
        {65536u, "CE 00 01 00 00"},
        {uint16_t{300}, "CD 01 2C"},
        {true, "C3"},
        {1.0f, "CA 3F 80 00 00"},
        {1.0, "CB 3F F0 00 00 00 00 00 00"},
        {std::string(), "A0"},
        {Letters31, text31},
        {Letters32, text32},
        {Text(), "C0"},
        {Text(""), "A0"},
        {List<uint16_t>(), "C0"},
        {List<uint16_t>(std::in_place), "90"},
        {MatchDataDto{GameRoomMode::Deathmatch, GameRoomSubMode::DeathmatchCore, 3}, "93 04 0A 03"},
        {MatchDataDto{static_cast<GameRoomMode>(7), {}, 0}, "93 07 00 00"},
        {AbilityDto{.Level = 1}, "92 C0 01"},
        {Vector3Dto{0x3C00, 0, 0xC000}, "93 CD 3C 00 00 CD C0 00"},
        {Vector2Dto{1, 0}, "92 CA 3F 80 00 00 CA 00 00 00 00"},
        {RayDto{{}, Vector3Dto{0, 0, 0x3C00}}, "92 C0 93 00 00 CD 3C 00"},
        {PlayerTransformDto{.Rotation = 90}, "92 C0 CA 42 B4 00 00"},
        {StatisticDto{.Kills = 200}, "92 D1 00 C8 00"},
        {PlayerStateDto(), "9C C0 C0 C0 C0 00 C0 C0 C0 C0 C0 C0 C0"},
        {LootStateDtoS2C(), "9B 00 C0 C2 C0 C0 90 C0 C0 C0 C2 00"},
        {FindMatchDtoC2S{GameRoomMode::Unknown, "ab", -1, -1}, "94 D0 9C A2 61 62 FF FF"},
    };
    for (const Golden& row : rows) {
        EXPECT_EQ(row.written, row.hex);
        EXPECT_TRUE(row.isReadBack) << row.hex;
    }
}

TEST(Encoding, ReadsNumbersInFormatsThatItDoesNotWrite) {
    EXPECT_EQ(ValueOf<int32_t>("CE FF FF FF FF"), -1);
    EXPECT_EQ(ValueOf<int32_t>("CC FF"), 255);
    EXPECT_EQ(ValueOf<int32_t>("CD FF FF"), 65535);
    EXPECT_EQ(ValueOf<uint32_t>("CD 00 01"), 1u);
}

TEST(Encoding, ReportsInvalidValues) {
    std::string tooMany = "DE 03 E9";
    for (int i = 0; i < 2002; ++i) {
        tooMany += " 00";
    }
    const std::pair<std::string, std::string> rows[] = {
        {ErrorOf<uint32_t>("D1 00 80"), "Unexpected code 0xd1 at 1"},
        {ErrorOf<uint16_t>("FF"), "Unexpected code 0x2 at 1"},
        {ErrorOf<uint16_t>("CE 00 00 00 01"), "Unexpected code 0xce at 1"},
        {ErrorOf<int32_t>("D3 00 00 00 00 00 00 00 01"), "Unexpected code 0xd3 at 1"},
        {ErrorOf<float>("CB 00 00 00 00 00 00 00 00"), "Unexpected code 0xcb at 1"},
        {ErrorOf<float>("01"), "Unexpected code 0x1 at 1"},
        {ErrorOf<bool>("01"), "Unexpected code 0x1 at 1"},
        {ErrorOf<bool>("A1 61"), "Unexpected code 0xa0 at 1"},
        {ErrorOf<Text>("C1"), "Unexpected code 0x0 at 1"},
        {ErrorOf<int32_t>(""), "Unexpected code 0xff at 0"},
        {ErrorOf<int32_t>("D2 00"), "Unexpected end of stream at position 2"},
        {ErrorOf<std::string>("DB FF FF FF FF 61"), "Unexpected end of stream at position 6"},
        {ErrorOf<Vector3Dto>("C0"), "Unexpected code 0xc0 at 1"},
        {ErrorOf<StatisticDto>("93 00 00 00"), "Expected 2 items, got 3 while reading entity 'Protocol.StatisticDto'"},
        {ErrorOf<StatisticDto>("DD FF FF FF FF"),
         "Expected 2 items, got -1 while reading entity 'Protocol.StatisticDto'"},
        {ErrorOf<StatisticDto>("81 00 00"), "Expected 2 items, got 1 while reading entity 'Protocol.StatisticDto'"},
        {ErrorOf<StatisticDto>("82 00 00 00 00"), "Map serialization type is not supported"},
        {ErrorOf<PlayerMatchLoadedDtoC2S>("80"), "Map serialization type is not supported"},
        {ErrorOf<List<PlayerInfoDto>>("80"),
         "Expected Array collection while reading entity 'Protocol.PlayerInfoDto[]'"},
        {ErrorOf<Map<int32_t, MatchStateDtoS2C>>("90"),
         "Expected Map collection while reading entity 'Map<Protocol.MatchStateDtoS2C>'"},
        {ErrorOf<List<uint16_t>>("DD FF FF FF FF 00"), "Unexpected end of stream at position 6"},
        {ErrorOf<Map<int32_t, int32_t>>("DF 7F FF FF FF 00 00"), "Unexpected end of stream at position 7"},
        {ErrorOf<Map<int32_t, int32_t>>(tooMany), "Too many entries while reading entity 'Map<Protocol.int>': 1001"},
    };
    for (const auto& [error, expected] : rows) {
        EXPECT_EQ(error, expected);
    }
    EXPECT_THAT(ErrorOf<decltype(PlayerLoadoutInfoDto::WeaponUpgrades)>("82 A1 61 01 A1 61 02"), HasSubstr("same key"));
}

TEST(Encoding, ReplacesInvalidUtf8) {
    EXPECT_EQ(ValueOf<std::string>("A5 61 C3 A9 FF 62"), "a\u00E9\uFFFDb");
    EXPECT_EQ(ValueOf<std::string>("A2 C0 80"), "\uFFFD\uFFFD");          // an overlong encoding
    EXPECT_EQ(ValueOf<std::string>("A3 ED A0 80"), "\uFFFD\uFFFD\uFFFD"); // half of a surrogate pair
    EXPECT_EQ(ValueOf<std::string>("A4 F0 9F 98 80"), "\U0001F600");
    EXPECT_EQ(ValueOf<std::string>("A2 F0 9F"), "\uFFFD\uFFFD"); // truncated
}

TEST(Encoding, TruncatesCoordinatesTo16Bits) {
    constexpr float Infinity = std::numeric_limits<float>::infinity();
    const std::pair<float, uint16_t> rows[] = {{1.0f, 0x3C00},
                                               {0.1f, 0x2E66},
                                               {1 + 3 * 0x1p-11f, 0x3C01},
                                               {65504.0f, 0x7BFF},
                                               {65520.0f, 0x7BFF},
                                               {65536.0f, 0x7C00},
                                               {-Infinity, 0xFC00},
                                               {0x1p-24f, 1},
                                               {0x1p-25f, 0},
                                               {1e-8f, 0},
                                               {-0.0f, 0x8000},
                                               {std::bit_cast<float>(0x7FC00000), 0x7E00},
                                               {std::bit_cast<float>(0x7F800001), 0x7C00}};
    for (const auto& [number, half] : rows) {
        EXPECT_EQ(HalfHelper::SingleToUshort(number), half) << number;
    }
    for (int half = 0; half <= 0xFFFF; ++half) {
        const int exponent = half >> 10 & 31;
        const int digits = half & 0x3FF;
        const float number = HalfHelper::UShortToSingle(static_cast<uint16_t>(half));
        ASSERT_EQ(HalfHelper::SingleToUshort(number), half);
        if (exponent < 31) {
            const float size = exponent ? std::ldexp(1024.0f + static_cast<float>(digits), exponent - 25)
                                        : std::ldexp(static_cast<float>(digits), -24);
            ASSERT_EQ(number, half < 0x8000 ? size : -size);
        }
    }
}

TEST(Records, AreComparedByTheirContentsButPlayersOnlyByMovement) {
    const float none = std::numeric_limits<float>::quiet_NaN();
    EXPECT_EQ((Vector2Dto{none, 0}), (Vector2Dto{none, -0.0f}));
    EXPECT_EQ(HashOf(Vector2Dto{none, 0}), HashOf(Vector2Dto{none, -0.0f}));
    EXPECT_NE((Vector3Dto{0, 0, 0}), (Vector3Dto{0x8000, 0, 0}));
    EXPECT_EQ(HashOf(StatisticDto{3, 5}), 3u * 397 ^ 5);

    // Two states that differ in the player's weapon and kills, but not in movement.
    const PlayerStateDto standing{.Transform = PlayerTransformDto{.Rotation = 90}, .ClientTimeStamp = 3};
    PlayerStateDto armed = standing;
    armed.Weapon.emplace();
    armed.Statistic = StatisticDto{.Kills = 1};
    EXPECT_EQ(standing, armed);
    EXPECT_EQ(HashOf(standing), HashOf(armed));
    armed.Transform->Rotation = 91;
    EXPECT_NE(standing, armed);
}

TEST(Records, CanBeFormattedAsReadableText) {
    EXPECT_EQ(core::Format("{0}", StatisticDto()), "Protocol.StatisticDto");
    EXPECT_EQ(core::Format("{0}", Vector3Dto{0x3C00, 0, 0}), "Vector3: ( 15360.00, 0.00, 0.00 )");
    EXPECT_EQ(core::Format("{0}", PlayerInputDto{.MoveInput = Vector2Dto{1, 0}}),
              "PlayerInputDto. Move: V2: (1.00, 0.00). ");
}

namespace {

/// Checks that `Fields` lists every field of the record: the listed fields must follow each other in memory, from the
/// record's beginning to its end.
template <class T>
void ExpectAllFieldsListed() {
    const T record{};
    const auto* at = reinterpret_cast<const char*>(&record);
    const auto follow = [&]<class F>(const F& field) {
        const auto* begin = reinterpret_cast<const char*>(&field);
        EXPECT_GE(begin, at) << core::TypeName<T>();
        EXPECT_LT(begin - at, static_cast<std::ptrdiff_t>(alignof(F))) << core::TypeName<T>();
        at = begin + sizeof(F);
    };
    std::apply([&](const auto&... fields) { (follow(fields), ...); }, Fields(record));
    if constexpr (!std::is_empty_v<T>) {
        EXPECT_LT(reinterpret_cast<const char*>(&record + 1) - at, static_cast<std::ptrdiff_t>(alignof(T)))
            << core::TypeName<T>();
    }
}

template <class T>
void CheckMessage() {
    ExpectAllFieldsListed<T>();
    ProtoSerializer serializer;
    for (uint32_t seed = 0; seed < 50; ++seed) {
        T record;
        Filler(seed).Fill(record);
        const auto data = serializer.Serialize(record);
        const std::optional<BaseMessageDto> message = ProtoSerializer::Deserialize(data);
        ASSERT_TRUE(message);
        EXPECT_EQ(message->ClassType(), T::ClassType);
        const T* back = message->As<T>();
        ASSERT_TRUE(back) << core::TypeName<T>();
        EXPECT_TRUE(*back == record) << core::TypeName<T>() << " " << seed;
        const Bytes written(data.begin(), data.end());
        EXPECT_EQ(ToHex(serializer.Serialize(*back)), ToHex(written));

        const T fromText = core::FromJson<T>(core::ToJson(record), "record");
        EXPECT_EQ(ToHex(serializer.Serialize(fromText)), ToHex(written)) << core::TypeName<T>();
    }
}

template <class... T>
void CheckMessages(boost::mp11::mp_list<T...>) {
    (CheckMessage<T>(), ...);
}

} // namespace

TEST(Messages, AreReadAsWritten) {
    CheckMessages(AllMessages());
    ExpectAllFieldsListed<PlayerInfoDto>();
    ExpectAllFieldsListed<PlayerLoadoutInfoDto>();
    ExpectAllFieldsListed<PlayerStateDto>();
    ExpectAllFieldsListed<SharedDebugInfoDto>();
    ExpectAllFieldsListed<BodyDto>();
    ExpectAllFieldsListed<CommandDto>();
    ExpectAllFieldsListed<PlayerInputDto>();
}

namespace {

template <class T>
struct Kind {};

/// Describes the encoding of a type: "i4" is a signed integer of four bytes, and "X:u2" is a field named X.
template <class T>
std::string FormOf(Kind<T>) {
    if constexpr (Record<T>) {
        std::string form;
        boost::mp11::mp_for_each<boost::describe::describe_members<T, boost::describe::mod_public>>([&](auto field) {
            using Field = std::remove_cvref_t<decltype(std::declval<T&>().*field.pointer)>;
            form += std::string(form.empty() ? "" : " ") + field.name + ":" + FormOf(Kind<Field>());
        });
        return "(" + form + ")";
    } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
        const char* kind = std::is_floating_point_v<T> ? "f" : std::is_unsigned_v<T> ? "u" : "i";
        return kind + std::to_string(sizeof(T));
    } else {
        static_assert(std::is_same_v<T, std::string>);
        return "text";
    }
}
template <class T>
std::string FormOf(Kind<std::optional<T>>) {
    return FormOf(Kind<T>()) + "?";
}
template <class T>
std::string FormOf(Kind<std::shared_ptr<T>>) {
    return FormOf(Kind<T>()) + "?";
}
template <class T>
std::string FormOf(Kind<std::vector<T>>) {
    return FormOf(Kind<T>()) + "[]";
}
template <class K, class V>
std::string FormOf(Kind<Table<K, V>>) {
    return FormOf(Kind<V>()) + "[" + FormOf(Kind<K>()) + "]";
}

/// Returns a checksum of the type numbers and fields of all messages.
uint32_t SumOfMessages() {
    uint32_t sum = 2166136261;
    boost::mp11::mp_for_each<AllMessages>([&]<class T>(const T&) {
        for (const char letter : std::to_string(static_cast<int32_t>(T::ClassType)) + FormOf(Kind<T>())) {
            sum = (sum ^ static_cast<uint8_t>(letter)) * 16777619;
        }
    });
    return sum;
}

} // namespace

TEST(Messages, ChangeOnlyTogetherWithTheProtocolVersion) {
    constexpr uint32_t Version = 0x8B203EAE;
    constexpr uint32_t Sum = 0x3F0934C7;
    EXPECT_TRUE(ProtocolVersion == Version && SumOfMessages() == Sum)
        << "Programs with different messages must not connect to each other. After changing a message, increase "
           "ProtocolVersion in "
           "ProtoSerializer.h, and then set these values here: version = 0x"
        << std::hex << std::uppercase << ProtocolVersion << ", sum = 0x" << SumOfMessages();
}

TEST(Messages, KeepTheirWireFormat) {
    ProtoSerializer serializer;
    const auto hex = [&](const auto& message) { return ToHex(serializer.Serialize(message)); };
    EXPECT_EQ(hex(PlayerMatchLoadedDtoC2S()), "D5 14 65 90");
    EXPECT_EQ(hex(WelcomeMessageS2C{0x8B203EA7}), "C7 07 14 01 91 CE 8B 20 3E A7");
    EXPECT_EQ(hex(LeaveQueueDtoA2A()), "C7 06 14 D1 01 2F 92 00 C0");
    EXPECT_EQ(hex(ApplyFirstStateDtoS2C{.PlayerId = 7}), "C7 0E 14 6F 94 07 CB 00 00 00 00 00 00 00 00 C2 C0");
    EXPECT_EQ(hex(PlayerReconnectMessageC2S{.RoomId = 3, .PlayerId = 7}), "C7 06 14 D1 00 BE 92 03 07");
}

TEST(Messages, AreWrittenWithoutAllocationsAfterTheFirst) {
    WorldStateDtoS2C state;
    Filler(1).Fill(state);
    ProtoSerializer serializer;
    serializer.Serialize(state);
    const size_t before = allocationCount;
    serializer.Serialize(state);
    EXPECT_EQ(allocationCount, before);
}

TEST(Messages, AreIgnoredIfTheirNumberIsUnknown) {
    EXPECT_FALSE(ProtoSerializer::Deserialize(FromHex("D5 14 70 90")));             // message 112
    EXPECT_FALSE(ProtoSerializer::Deserialize(FromHex("C7 05 14 D1 03 09 93 00"))); // message 777
}

TEST(Messages, AreRejectedIfInvalid) {
    const auto error = [](std::string_view hex) -> std::string {
        try {
            ProtoSerializer::Deserialize(FromHex(hex));
        } catch (const core::Error& error) {
            return error.what();
        }
        return "";
    };
    EXPECT_EQ(error("D5 15 65 90"), "Got unexpected extended type code 21 for 'Protocol.BaseMessageDto'");
    EXPECT_EQ(error("C0"), "Unexpected code 0xc0 at 1");
    EXPECT_EQ(error("C7 07 14 01 91 CE 8B 20 3E"), "Unexpected end of stream at position 9");
}

TEST(Messages, NeedLittleMemoryEvenIfTruncatedOrAltered) {
    // A single byte can stand for a missing string or a whole missing record, for which memory is reserved all the
    // same.
    constexpr size_t MaxMemoryPerByte = 80;
    constexpr size_t MinMemory = 2048;
    const auto read = [](const Bytes& bytes) {
        const size_t before = allocatedBytes;
        try {
            ProtoSerializer::Deserialize(bytes);
        } catch (const core::Error&) {
        }
        EXPECT_LE(allocatedBytes - before, MinMemory + bytes.size() * MaxMemoryPerByte) << ToHex(bytes);
    };
    const auto breakMessage = [&]<class T>(T record) {
        for (uint32_t seed = 0; seed < 3; ++seed) {
            Filler(seed).Fill(record);
            ProtoSerializer serializer;
            const auto data = serializer.Serialize(record);
            const size_t length = std::min<size_t>(data.size(), 400);
            for (size_t i = 0; i < length; ++i) {
                read({data.begin(), data.begin() + static_cast<std::ptrdiff_t>(i)});
                for (int bit = 0; bit < 8; ++bit) {
                    Bytes damaged(data.begin(), data.end());
                    damaged[i] ^= static_cast<uint8_t>(1 << bit);
                    read(damaged);
                }
            }
        }
    };
    boost::mp11::mp_for_each<AllMessages>(breakMessage);
}

TEST(Frames, StoreThePayloadShiftedByOneBit) {
    const Bytes payload = FromHex("D5 14 65 90");
    Bytes frame(payload.size() + FrameOverhead);
    WriteFrame(0x8B203EA7, payload, frame);
    EXPECT_EQ(ToHex(frame), "A7 3E 20 8B 08 00 00 00 AA 29 CA 20 01");

    std::mt19937 random(1);
    for (size_t length = 0; length < 40; ++length) {
        Bytes sent(length);
        std::generate(sent.begin(), sent.end(), [&] { return static_cast<uint8_t>(random()); });
        Bytes received(length + FrameOverhead);
        WriteFrame(7, sent, received);
        for (size_t bit = 0; bit < length * 8; ++bit) {
            const size_t place = bit + 65;
            ASSERT_EQ(received[place / 8] >> place % 8 & 1, sent[bit / 8] >> bit % 8 & 1);
        }
        EXPECT_EQ(ReadFrameVersion(received), 7u);
        const auto read = ReadFramePayload(received);
        EXPECT_EQ(Bytes(read.begin(), read.end()), sent);
    }
}

TEST(Frames, AreRejectedIfShorterThanTheirStatedLength) {
    for (const char* hex : {"", "A7 3E 20 8B 08 00 00 00", "A7 3E 20 8B 08 00 00 00 AA 29 CA 20",
                            "A7 3E 20 8B FE FF FF FF 01 00 00 00 00"}) {
        Bytes frame = FromHex(hex);
        const auto read = [&] {
            ReadFrameVersion(frame);
            ReadFramePayload(frame);
        };
        EXPECT_THROW(read(), core::EndOfStreamError) << hex;
    }
}

} // namespace net
