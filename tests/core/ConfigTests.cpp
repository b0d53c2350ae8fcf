/*
 * Writes small JSON records into a temporary folder, reads them back and compares the resulting
 * values, errors and log lines. The structs at the top are record types whose static members and
 * methods set rules for the reading code. A ConsoleConfigReader examines the folder when it is
 * constructed, so the tests write their files first and construct a new reader after a change.
 * DataCheck gathers mistakes over several calls, and Report throws the errors together.
 */
#include "core/LogCapture.h"
#include "core/config/ConfigFileSaver.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataCheck.h"
#include "core/math/LayerMaskApi.h"

#include <gmock/gmock.h>

#include <fstream>
#include <unistd.h>

namespace {

using namespace core;
using testing::ElementsAre;

struct Settings {
    std::vector<int> Waves{1};
};
// Boost.Describe knows only the members listed here. A field that is added to the struct but not
// to this list stays invisible to code that relies on the description.
BOOST_DESCRIBE_STRUCT(Settings, (), (Waves))

struct Turn {
    float Degrees = 0;
};
BOOST_DESCRIBE_STRUCT(Turn, (), (Degrees))

struct Row {
    static constexpr std::string_view Required[] = {"Name"};
    // A record may contain this key although no member stores it, so "Age" causes no warning
    // below.
    static constexpr std::string_view Unused[] = {"Age"};

    std::string Name;

    // Identifies a row within its list: two rows with the same result are rejected as listed
    // twice.
    const std::string& RowId() const { return Name; }
};
BOOST_DESCRIBE_STRUCT(Row, (), (Name))

struct Hint {
    // Lets a list drop an invalid element with a warning instead of failing the whole record. Of
    // the places 1, "up" and 3, the elements 1 and 3 remain.
    static constexpr bool IsSkippable = true;

    int Place = 0;
};
BOOST_DESCRIBE_STRUCT(Hint, (), (Place))

struct Steps {
    // Applies to this record's own numbers but not to those of nested types: Seconds can't be
    // -0.5, while Way.Degrees may be -3.
    static constexpr double MinValue = 0;
    // The range applies to the elements of the list, so [1, 10] fails at Levels[1].
    static constexpr JsonRange Ranges[] = {{"Levels", 1, 9}};

    float Seconds = 1;
    std::vector<int> Levels;
    Turn Way;
    std::vector<Row> Rows;
    std::vector<Hint> Hints;

    // The text before the colon names the field, which lets the error point to that field's line.
    // An empty result means that there is no fault.
    std::string Fault() const { return Seconds < 100 ? "" : "Seconds: nobody waits so long"; }
};
BOOST_DESCRIBE_STRUCT(Steps, (), (Seconds, Levels, Way, Rows, Hints))

/// Gives each test its own configuration folder.
class Config : public testing::Test {
protected:
    Config() { std::filesystem::remove_all(folder); }
    ~Config() override { std::filesystem::remove_all(folder); }

    void Write(const std::string& path, std::string_view content) {
        std::filesystem::create_directories((folder / path).parent_path());
        std::ofstream(folder / path) << content;
    }
    ConsoleConfigReader Reader() const { return ConsoleConfigReader(folder); }

    // The test name and the process id keep tests that run at the same time out of each other's
    // folders.
    const std::filesystem::path folder =
        std::filesystem::path(testing::TempDir()) /
        (std::string("fracas-") + testing::UnitTest::GetInstance()->current_test_info()->name() + "-" +
         std::to_string(getpid()));
};

TEST_F(Config, RecordsAreFoundByCategoryAndName) {
    Write("Installers/GameSettings.json", R"({"Waves": [2, 3]})");
    Write("GameScenes/Map1.json", "{}");
    Write("Installers/Deeper/Hidden.json", "{}");
    Write("Loose.json", "{}");
    // Backup copies must not count as records, or they would clash with the real GameSettings as
    // the .bytes file does further down.
    for (const char* copy : {"GameSettings.json~", "GameSettings.json.bak", "GameSettings.old"}) {
        Write(std::string("Installers/") + copy, "");
    }
    const ConsoleConfigReader reader = Reader();

    EXPECT_THAT(reader.GetData<Settings>("GameSettings", "").Waves, ElementsAre(2, 3));
    EXPECT_EQ(reader.GetRawData("Map1", "GameScenes").size(), 2u);
    // Records lie exactly one folder below the root and are requested without path or extension.
    // Map1 does exist, but not in the default category.
    for (const char* name : {"Map1", "Hidden", "Deeper/Hidden", "../Loose", "Loose", "GameSettings.json"}) {
        EXPECT_THROW(reader.GetRawData(name), KeyNotFoundError) << name;
    }

    Write("Installers/GameSettings.bytes", "");
    EXPECT_THROW(Reader(), DuplicateKeyError);
    EXPECT_THROW(ConsoleConfigReader(folder / "nowhere"), ArgumentError);
}

TEST_F(Config, UnreadableFilesOnlyMatterWhenTheirRecordIsRequested) {
    Write("Installers/GameSettings.json", "{}");
    Write("Walls/Arena.json", "{}");
    std::filesystem::permissions(folder / "Walls/Arena.json", std::filesystem::perms::none);
    constexpr uid_t Nobody = 65534;
    const uid_t user = geteuid();
    const std::filesystem::path previous = std::filesystem::current_path();
    std::filesystem::current_path(folder);            // because Nobody may be unable to enter the folders above
    ASSERT_EQ(seteuid(user == 0 ? Nobody : user), 0); // because root can read every file
    const ConsoleConfigReader reader(".");
    // If the test runs as root, it can read every file again from here on, yet the request for
    // Arena must still fail. The reader therefore has to remember the failure from its
    // construction.
    ASSERT_EQ(seteuid(user), 0);
    std::filesystem::current_path(previous);
    // The reader was given a relative path, so this also shows that it doesn't depend on the
    // current folder later.
    EXPECT_EQ(reader.GetRawData("GameSettings").size(), 2u);
    EXPECT_THAT(reader.Names("Walls"), ElementsAre("Arena"));
    EXPECT_THROW(reader.GetRawData("Arena", "Walls"), Error);
}

TEST_F(Config, InvalidValuesThrowErrorsWithFieldAndLineNumber) {
    // An empty error means that the record must be accepted.
    const struct {
        const char *record, *error;
    } cases[] = {
        {R"({"Seconds": 0, "Levels": [1], "Way": {"Degrees": -3}})", ""},
        {R"({"Seconds": -0.5})", "Installers/Steps: Seconds: expected at least 0 (line 1)"},
        {"{\n\"Levels\": [1,\n10]}", "Installers/Steps: Levels[1]: expected 1 to 9 (line 3)"},
        {"{\n\"Way\": {},\n\"Seconds\": 100}", "Installers/Steps: Seconds: nobody waits so long (line 3)"},
        {"{\"Rows\": [{\"Name\": \"a\"},\n{\"Name\": \"b\"},\n{\"Name\": \"a\"}]}",
         "Installers/Steps: Rows[2]: 'a' is listed twice (line 3)"},
        {"{\"Rows\": [{\"Name\": \"a\"},\n{}]}", "Installers/Steps: Rows[1]: the field 'Name' is missing (line 2)"},
    };
    for (const auto& row : cases) {
        Write("Installers/Steps.json", row.record);
        std::string error;
        try {
            Reader().GetData<Steps>("Steps");
        } catch (const Error& thrown) {
            error = thrown.what();
        }
        EXPECT_EQ(error, row.error);
    }
}

TEST_F(Config, HarmlessMistakesAreOnlyLogged) {
    Write("Installers/Steps.json", R"({"Way": {"Degrees": 5,
        "Degres": 6, "//": "a note"}, "Second": 2,
        "Rows": {"Name": "alone", "Age": 3},
        "Hints": [{"Place": 1}, {"Place": "up"},
                  {"Place": 3}]})");
    const ConsoleConfigReader reader = Reader();
    LogCapture log;
    DataCheck check(reader);
    const Steps* steps = check.Read<Steps>("Steps", "Installers");
    ASSERT_TRUE(steps);
    EXPECT_EQ(steps->Way.Degrees, 5);
    // A single object is accepted where a list is expected and becomes its only element.
    EXPECT_EQ(steps->Rows.at(0).Name, "alone");
    EXPECT_EQ(steps->Hints.at(1).Place, 3);
    check.Report();
    // The key "//" marks a note, so it isn't reported as an unknown field.
    EXPECT_THAT(log.Take(),
                ElementsAre("[Warning] Installers/Steps: Hints[1].Place: expected a whole number, found text (line 4)",
                            "[Warning] Installers/Steps: Way.Degres: unknown field; did you mean 'Degrees'? (line 2)",
                            "[Warning] Installers/Steps: Second: unknown field; did you mean 'Seconds'? (line 2)"));
}

TEST_F(Config, CheckReportsAllMistakesWithLineNumbers) {
    Write("Installers/Broken.json", "{\n \"Levels\": \"none\"}");
    Write("Installers/Empty.json", "{}");
    Write("Installers/Few.json", R"({"Rows": [
        {"Name": "Anna"},
        {"Name": "Bert"}], "Seconds": 3, "Way": {"Degrees": -1},
        "Hints": [{"Place": -2}, {"Place": 0}]})");
    const ConsoleConfigReader reader = Reader();
    DataCheck check(reader);
    EXPECT_FALSE(check.Read<Steps>("Broken", "Installers"));
    EXPECT_FALSE(check.Read<Steps>("Nowhere", "Installers"));
    // An existing record without any fields is a mistake too, so Read returns null as it does for
    // a missing one.
    EXPECT_FALSE(check.Read<Steps>("Empty", "Installers"));
    EXPECT_TRUE(check.Read<Steps>("Few", "Installers"));
    // Way is exempt, so its -1 isn't reported. Of the places -2 and 0, only the first is negative.
    check.ExpectNoNegatives("Few", {"Way"});
    check.ExpectKnown("Bert", {"Anna", "Berta"}, "Installers/Few: Rows[1].Name");
    // The report below has no line for this call: without any known names, nothing counts as
    // unknown.
    check.ExpectKnown("Bert", {}, "Installers/Few: Rows[1].Name");
    // The row has no field Age, so the message falls back to the line of the row.
    check.Expect(false, "Installers/Few: Rows[1].Age", "somebody is missing");
    try {
        check.Report();
        FAIL();
    } catch (const Error& error) {
        EXPECT_THAT(error.what(), testing::EndsWith(R"(
  Installers/Broken: Levels: expected a list, found text (line 2)
  There is no configuration record 'Installers/Nowhere'
  Installers/Empty: the record is empty (line 1)
  Installers/Few: Hints[0].Place: expected at least 0 (line 4)
  Installers/Few: Rows[1].Name: there is no 'Bert'; did you mean 'Berta'? (line 3)
  Installers/Few: Rows[1].Age: somebody is missing (line 3))"));
    }
}

TEST_F(Config, CheckReadsAllRecordsThatTheProgramUses) {
    // The folder holds no other record, and the report shows that ReadAll doesn't treat absent
    // ones as mistakes.
    Write("Installers/LayerMasksSettings.json", R"({"_layer": []})");
    const ConsoleConfigReader reader = Reader();
    LogCapture log;
    DataCheck check(reader);
    check.ReadAll();
    check.Report();
    EXPECT_THAT(
        log.Take(),
        ElementsAre(
            "[Warning] Installers/LayerMasksSettings: _layer: unknown field; did you mean '_layers'? (line 1)"));
}

TEST_F(Config, SavedRecordsCanBeReadBack) {
    const ConfigFileSaver saver(folder);
    saver.SaveConfig(ConfigSerializeUtility::Serialize(Settings{{7}}, "Waves"));
    saver.SaveConfig({"", "Installers", "Nothing"});
    EXPECT_THAT(Reader().GetData<Settings>("Waves").Waves, ElementsAre(7));
    EXPECT_THROW(Reader().GetRawData("Nothing"), KeyNotFoundError);

    // Saving doesn't create missing folders, and a file name without a folder is refused.
    EXPECT_THROW(FileSystemUtility::SaveAsTextFile("x", folder / "missing/a.txt", false), ArgumentError);
    EXPECT_FALSE(std::filesystem::exists(folder / "missing"));
    EXPECT_THROW(FileSystemUtility::SaveAsTextFile("x", "a.txt"), ArgumentError);
}

TEST_F(Config, ChangingARecordKeepsItsOtherFieldsAndNotes) {
    Write("Installers/Steps.json", R"({"Way": {"Degrees": 5, "//": "to the left"}, "Levels": [1, 2], "Other": true})");
    const auto textOf = [](const Steps& steps) { return ConfigSerializeUtility::Serialize(steps, "Steps"); };
    const auto stored = Reader().GetData<Steps>("Steps");
    Steps changed = stored;
    changed.Way.Degrees = 6;
    changed.Levels = {3};
    // Only the differences between the two texts reach the file. Seconds, Rows and Hints are equal
    // in both, so they aren't added. Degrees and Levels are replaced, while the nested note and
    // the unknown field Other stay.
    ConfigFileSaver(folder).ChangeConfig(textOf(stored), textOf(changed), "by a test", 1);
    const ConsoleConfigReader reader = Reader();
    const auto bytes = reader.GetRawData("Steps");
    EXPECT_EQ(std::string(bytes.begin(), bytes.end()), R"({
  "//": "by a test",
  "Way": {"Degrees": 6, "//": "to the left"},
  "Levels": [3],
  "Other": true
}
)");
}

TEST_F(Config, LayersAreFoundByName) {
    const auto save = [&](const LayerMasksSettings& settings) {
        Write(Format("Installers/{0}.json", LayerMasksSettings::ConfigName), ToJson(settings));
    };
    // A name that consists of spaces counts as no name, so LayerToName(3) throws below.
    save(LayerMasksSettings::Of({{0, "Default"}, {8, "Player"}, {11, "Body Hitboxes"}, {20, "Far"}, {3, "  "}}));
    LayerMaskApi::Initialize(Reader());
    // Layers 8 and 11 set the bits 256 and 2048, which add up to 2304.
    EXPECT_EQ(LayerMaskApi::GetMask({"Player", "Body Hitboxes"}), 2304);
    EXPECT_EQ(LayerMaskApi::GetMask({"Far"}), 1 << 20);
    EXPECT_EQ(LayerMaskApi::GetMask({}), 0);
    EXPECT_TRUE(LayerMaskApi::Contains(8, 2304));
    EXPECT_FALSE(LayerMaskApi::Contains(9, 2304));
    EXPECT_EQ(LayerMaskApi::LayerToName(11), "Body Hitboxes");
    EXPECT_THROW(LayerMaskApi::LayerToName(3), KeyNotFoundError);
    EXPECT_THROW(LayerMaskApi::GetMask({"Player", "Nobody"}), KeyNotFoundError);

    save(LayerMasksSettings::Of({{1, "Twice"}, {2, "Twice"}}));
    // The duplicate has to be found before the shared layers are replaced, because the previous
    // ones must stay in use after the error.
    EXPECT_THROW(LayerMaskApi::Initialize(Reader()), FormatError);
    EXPECT_EQ(LayerMaskApi::NameToLayer("Player"), 8);
}

} // namespace
