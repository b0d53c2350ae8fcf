/*
 * Tests the conversion of described types to JSON and back, and the text helpers for numbers,
 * lists, hex and Base64. Arena gathers many kinds of field, including an inherited and a private
 * one, so that one round trip covers them together. Reading starts from default values and changes
 * the fields that the text mentions; mistakes are reported as FormatError with the path to the
 * value. Further tests feed the converters single values at the edge of what they accept.
 */
#include "core/config/Json.h"
#include "core/ids/TextId.h"
#include "core/text/StringExtensions.h"

#include <gmock/gmock.h>

namespace {

using namespace core;
using testing::ElementsAre;
using testing::HasSubstr;

enum class Team { None, Alpha, Bravo };
BOOST_DESCRIBE_ENUM(Team, None, Alpha, Bravo)

enum class Targets : uint8_t { None, Self = 1, Friends = 2, Enemies = 4 };
// The values are single bits, so they can be combined: Self and Enemies give 5, which is valid
// without having a name. A number with a bit outside these, such as 8, is refused.
BOOST_DESCRIBE_ENUM(Targets, None, Self, Friends, Enemies)
[[maybe_unused]] Targets operator|(Targets a, Targets b) {
    return static_cast<Targets>(static_cast<int>(a) | static_cast<int>(b));
}

using MapId = TextId<struct MapIdTag>;

struct Point {
    Vector3 Position;
    char Letter = 'A';
    bool operator==(const Point&) const = default;
};
BOOST_DESCRIBE_STRUCT(Point, (), (Position, Letter))

struct Base {
    int16_t Level = 7;
};
BOOST_DESCRIBE_STRUCT(Base, (), (Level))

class Arena : public Base {
public:
    std::vector<int> Waves{1, 2};
    Dictionary<Team, std::vector<Point>> Points;
    Targets Hits = Targets::None;
    Team Owner = Team::None;
    std::vector<uint8_t> Bytes;
    std::optional<Point> Flag;
    std::shared_ptr<Point> Shared;
    MapId Map;
    CustomCurve Curve;
    double Clock = 0;
    float Gravity() const { return _gravity; }

private:
    float _gravity = -9.8f;

    BOOST_DESCRIBE_CLASS(Arena, (Base), (Waves, Points, Hits, Owner, Bytes, Flag, Shared, Map, Curve, Clock), (),
                         (_gravity))
};

// Returns a plain text if nothing was thrown, so that a case wrongly accepted shows up as a
// readable mismatch.
std::string ErrorIn(std::string_view json) {
    try {
        FromJson<Arena>(json, "Arenas/Pit");
    } catch (const FormatError& error) {
        return error.what();
    }
    return "no error";
}

TEST(Json, WritesFieldsUnderTheirNames) {
    // Floats get the shortest text that reads back as the same float: 0.1 instead of the longer
    // digits of its double value.
    EXPECT_EQ(ToJson(Point{{0.1f, 1e20f, -2}, 'B'}), R"({
  "Position": {
    "x": 0.1,
    "y": 1e+20,
    "z": -2
  },
  "Letter": "B"
})");
    EXPECT_EQ(ToJson(ListContainer<int>()), "{\n  \"List\": []\n}");
    EXPECT_EQ(ToJson(MapId("a\"b")), "{\n  \"_value\": \"a\\\"b\"\n}");
    // Ids are written as an object with a _value, but may also be read from a bare string.
    EXPECT_EQ(FromJson<MapId>("\"Pit\"", "a hand"), MapId("Pit")) << "plain text is accepted for ids";
}

TEST(Json, CloneMakesADeepCopyOfEveryField) {
    Arena arena;
    // The lowest value of int16_t catches a range check that is off by one.
    arena.Level = -32768;
    arena.Waves = {3, 1};
    arena.Points.Set(Team::Bravo, {{{1, 2, 3}, 'C'}, {}});
    arena.Hits = Targets::Self | Targets::Enemies;
    arena.Owner = Team::Alpha;
    arena.Bytes = {0, 255, 7, 9};
    arena.Flag = Point{{4, 5, 6}, ' '};
    arena.Shared = std::make_shared<Point>();
    arena.Map = MapId("Pit");
    // JSON has no number for infinity, so this tangent checks that the curve brings it through the
    // text in another way.
    arena.Curve = CustomCurve({{0, 1}, {2, 3, 0, std::numeric_limits<float>::infinity()}}, CustomCurve::WrapMode::Loop);
    arena.Clock = 0.1234567890123;
    // This number must survive, although its shortest text, read as a double, is slightly larger than any float.
    arena.Flag->Position[1] = std::numeric_limits<float>::max();

    const Arena copy = Clone(arena);
    // Comparing the texts covers the fields together; the checks below show that the values
    // themselves are right, in case writing loses something on both sides.
    EXPECT_EQ(ToJson(copy), ToJson(arena));
    EXPECT_EQ(copy.Level, -32768);
    EXPECT_THAT(copy.Waves, ElementsAre(3, 1));
    EXPECT_EQ(copy.Points.At(Team::Bravo), arena.Points.At(Team::Bravo));
    EXPECT_EQ(copy.Hits, arena.Hits);
    EXPECT_EQ(copy.Bytes, arena.Bytes);
    EXPECT_EQ(copy.Flag, arena.Flag);
    // The copy must have a Point of its own, not share the one of the original.
    EXPECT_NE(copy.Shared, arena.Shared);
    EXPECT_EQ(copy.Map, arena.Map);
    EXPECT_EQ(copy.Curve, arena.Curve);
    EXPECT_EQ(copy.Clock, arena.Clock);
}

TEST(Json, MissingKeysKeepDefaultsAndPopulateExtendsLists) {
    // Unknown keys are skipped together with everything nested in them.
    const char* text = R"({"Waves": [3, 4, 5], "Unknown": {"a": [null]}, "Points": {"Alpha": []}})";
    Arena arena = FromJson<Arena>(text, "test");
    EXPECT_THAT(arena.Waves, ElementsAre(3, 4, 5));
    EXPECT_EQ(arena.Gravity(), -9.8f);
    EXPECT_EQ(arena.Level, 7);

    arena = Arena();
    arena.Points.Set(Team::Bravo, {});
    Populate(arena, text, "test");
    // Populate appends to the defaults 1 and 2, whereas FromJson above replaced them. In the
    // dictionary, Alpha joins the existing Bravo.
    EXPECT_THAT(arena.Waves, ElementsAre(1, 2, 3, 4, 5));
    EXPECT_EQ(arena.Points.Count(), 2u);

    // Lists inside new items replace their defaults; only existing lists are extended.
    ListContainer<Arena> arenas{{Arena()}};
    Populate(arenas, R"({"List": [{"Waves": [3]}]})", "test");
    EXPECT_THAT(arenas.List.at(1).Waves, ElementsAre(3));
}

TEST(Json, ErrorsSayWhatIsWrongAndWhere) {
    // Rows sit at the borders of what is valid: 32768 is one more than int16_t holds,
    // 18446744073709551615 is the largest unsigned 64-bit number, and 1e39 fits a double but not a
    // float. Rows without the leading path check just the end of the message.
    const struct {
        const char *json, *error;
    } cases[] = {
        {R"({"Waves": [1, "x"]})", "Arenas/Pit: Waves[1]: expected a whole number, found text"},
        {R"({"Waves": [1.5]})", "Arenas/Pit: Waves[0]: expected a whole number, found a number"},
        {R"({"Level": 32768})", "Arenas/Pit: Level: the number must be from -32768 to 32767"},
        {R"({"Level": 18446744073709551615})", "Level: the number must be"},
        {R"({"Owner": 3})", "Arenas/Pit: Owner: the number 3 is not a valid value"},
        {R"({"Owner": "Zulu"})", "Owner: 'Zulu' is unknown"},
        {R"({"Hits": 8})", "Hits: the number 8 is not a valid value"},
        {R"({"Points": {"Alpha": [{"Position": {"x": true}}]}})",
         "Arenas/Pit: Points.Alpha[0].Position.x: expected a number, found a boolean"},
        {R"({"Points": {"Zulu": []}})", "Arenas/Pit: Points: the key 'Zulu' is unknown"},
        {R"({"_gravity": 1e39})", "_gravity: the number is too large"},
        {R"({"Bytes": "AB=C"})", "Bytes: expected bytes as Base64"},
        {R"({"Curve": {"_buffer": []}})", "Curve: a curve needs at least one key"},
        {"[]", "Arenas/Pit: expected an object, found a list"},
        {"{\"Waves\": [1,\n}", "Arenas/Pit: parse error at line 2"},
        {"", "Arenas/Pit: parse error"},
    };
    for (const auto& row : cases) {
        EXPECT_THAT(ErrorIn(row.json), HasSubstr(row.error)) << row.json;
    }
    // Very deep nesting must end in an error, because unlimited recursion would exhaust the stack.
    EXPECT_THAT(ErrorIn(std::string(100000, '[')), HasSubstr("nested too deeply"));
}

TEST(Json, InvalidUtf8IsReplacedWhenWriting) {
    // The byte 0xFF never occurs in UTF-8. It becomes the replacement character, and the text
    // after it is kept.
    EXPECT_EQ(ToJson(std::string("a\xff\"b")), "\"a\uFFFD\\\"b\"");
}

TEST(Text, IsConvertedToNumbersOnlyIfValid) {
    using namespace StringConverter;
    EXPECT_EQ(ConvertFromString<float>(" +1.5 "), 1.5f);
    EXPECT_EQ(ConvertFromString<int>("-12"), -12);
    EXPECT_EQ(ConvertFromString<bool>("True"), true);
    EXPECT_EQ(ConvertFromString<Team>("Bravo"), Team::Bravo);
    // Vector2 is an exception: this text gives a default vector instead of an error.
    EXPECT_EQ(ConvertFromString<Vector2>("anything"), Vector2());
    // The fourth text is too large for a 32-bit int, and 1.5 is a number but not a whole one, so
    // it isn't cut down to 1.
    for (const char* wrong : {"", "1,5", "1.5", "99999999999", "1x", "+-1"}) {
        EXPECT_THROW(ConvertFromString<int>(wrong), FormatError) << wrong;
    }
}

TEST(Text, JoinKeepsTheSeparatorsOfEmptyElements) {
    // The empty optional adds no text, but its comma stays, so the number of elements can still be
    // seen.
    EXPECT_EQ(JoinC(std::vector<std::optional<std::string>>{"a", "b", {}}), "a,b,");
    EXPECT_EQ(Join(std::vector<int>()), "");
}

TEST(Text, ConvertsBytesToHexAndBase64) {
    const std::vector<uint8_t> bytes{0x0A, 0xFF};
    EXPECT_EQ(ToHexString(bytes), "0aff");
    EXPECT_EQ(ToHexString(bytes, true), "0AFF");
    // The 16 bits split into groups of six as 2, 47 and, filled up with zeros, 60, which are C, v
    // and 8. One = completes the block of four.
    EXPECT_EQ(ToBase64(bytes), "Cv8=");
    // The lengths from 0 to 8 cover each remainder of a division by three, and with it each amount
    // of padding.
    for (std::vector<uint8_t> some; some.size() < 9; some.push_back(static_cast<uint8_t>(some.size() * 91))) {
        EXPECT_EQ(FromBase64(ToBase64(some)), some);
    }
    for (const char* wrong : {"Cv8", "C===", "====", "Cv 8", "=v8="}) {
        EXPECT_FALSE(FromBase64(wrong)) << wrong;
    }
}

} // namespace
