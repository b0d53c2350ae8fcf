#include "core/HeardLog.h"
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
BOOST_DESCRIBE_STRUCT(Settings, (), (Waves))

struct Turn {
    float Degrees = 0;
};
BOOST_DESCRIBE_STRUCT(Turn, (), (Degrees))

struct Steps {
    static constexpr double LeastValue = 0;

    float Seconds = 1;
    std::vector<int> Levels;
    Turn Way;

    std::string Fault() const { return Levels.empty() ? "'Levels' needs an entry" : ""; }
};
BOOST_DESCRIBE_STRUCT(Steps, (), (Seconds, Levels, Way))

/// A configuration folder of its own for each test.
class Config : public testing::Test {
protected:
    Config() { std::filesystem::remove_all(folder); }
    ~Config() override { std::filesystem::remove_all(folder); }

    void Write(const std::string& path, std::string_view content) {
        std::filesystem::create_directories((folder / path).parent_path());
        std::ofstream(folder / path) << content;
    }
    ConsoleConfigReader Reader() const { return ConsoleConfigReader(folder); }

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
    const ConsoleConfigReader reader = Reader();

    EXPECT_THAT(reader.GetData<Settings>("GameSettings").Waves, ElementsAre(2, 3));
    EXPECT_EQ(reader.GetRawData("Map1", "GameScenes").size(), 2u);
    for (const char* name : {"Map1", "Hidden", "Deeper/Hidden", "../Loose", "Loose", "GameSettings.json"}) {
        EXPECT_THROW(reader.GetRawData(name), KeyNotFoundError) << name;
    }

    Write("Installers/GameSettings.bytes", "");
    EXPECT_THROW(Reader(), DuplicateKeyError);
    EXPECT_THROW(ConsoleConfigReader(folder / "nowhere"), ArgumentError);
}

TEST_F(Config, WhatMakesNoSenseIsRefusedByItsName) {
    const auto faultOf = [&](std::string_view content) {
        Write("Installers/Steps.json", content);
        try {
            Reader().GetData<Steps>("Steps");
        } catch (const Error& error) {
            return std::string(error.what());
        }
        return std::string();
    };
    EXPECT_EQ(faultOf(R"({"Seconds": 0, "Levels": [1], "Way": {"Degrees": -3}})"), "");
    EXPECT_EQ(faultOf(R"({"Seconds": -0.5, "Levels": [1]})"), "Installers/Steps: Seconds: expected at least 0");
    EXPECT_EQ(faultOf("{}"), "Installers/Steps: 'Levels' needs an entry");
}

TEST_F(Config, MisspeltNamesAreTold) {
    Write("Installers/Steps.json",
          R"({"Levels": [1], "Way": {"Degrees": 5, "Degres": 6}, "Second": 2, "//": "a note"})");
    HeardLog log;
    EXPECT_EQ(Reader().GetData<Steps>("Steps").Way.Degrees, 5);
    EXPECT_THAT(log.Take(), ElementsAre("[Warning] Installers/Steps: Way.Degres: nobody reads this",
                                        "[Warning] Installers/Steps: Second: nobody reads this"));
}

TEST_F(Config, ACheckTellsAllMistakesWithTheirLines) {
    Write("Installers/Steps.json", "{\n \"Levels\": [1, 2],\n \"Way\": {\"Degres\": 6,\n  \"//\": \"a note\"}\n}");
    Write("Installers/Broken.json", "{\n \"Levels\": \"none\"}");
    Write("Installers/Few.json", "{\"Names\": [\n \"Anna\",\n \"Bert\"], \"Left\": -1, \"Below\": [0,\n -2]}");
    const ConsoleConfigReader reader = Reader();
    DataCheck check(reader);
    EXPECT_TRUE(check.Read<Steps>("Steps"));
    EXPECT_FALSE(check.Read<Steps>("Broken"));
    check.ExpectNoNegatives("Few", {"Left"});
    check.ExpectKnown("Bert", {"Anna", "Berta"}, "Installers/Few: Names");
    check.ExpectKnown("Bert", {}, "Installers/Few: Names");
    try {
        check.End();
        FAIL();
    } catch (const Error& error) {
        EXPECT_THAT(error.what(), testing::EndsWith(R"(
  Installers/Steps: Way.Degres: nobody reads this (line 3)
  Installers/Broken: Levels: expected a list, found text (line 2)
  Installers/Few: Below[1]: expected at least 0 (line 4)
  Installers/Few: Names: there is no 'Bert'; is it 'Berta'? (line 3))"));
    }
}

TEST_F(Config, SavedRecordsAreReadBack) {
    const ConfigFileSaver saver(folder);
    saver.SaveConfig(ConfigSerializeUtility::Serialize(Settings{{7}}, "Waves"));
    saver.SaveConfig({"", "Installers", "Nothing"});
    EXPECT_THAT(Reader().GetData<Settings>("Waves").Waves, ElementsAre(7));
    EXPECT_THROW(Reader().GetRawData("Nothing"), KeyNotFoundError);

    EXPECT_THROW(FileSystemUtility::SaveAsTextFile("x", folder / "missing/a.txt", false), ArgumentError);
    EXPECT_FALSE(std::filesystem::exists(folder / "missing"));
    EXPECT_THROW(FileSystemUtility::SaveAsTextFile("x", "a.txt"), ArgumentError);
}

TEST_F(Config, AChangedRecordKeepsWhatElseStandsThere) {
    Write("Installers/Steps.json", R"({"Way": {"Degrees": 5, "//": "to the left"}, "Levels": [1, 2], "Other": true})");
    const auto textOf = [](const Steps& steps) { return ConfigSerializeUtility::Serialize(steps, "Steps"); };
    const auto stored = Reader().GetData<Steps>("Steps");
    Steps changed = stored;
    changed.Way.Degrees = 6;
    changed.Levels = {3};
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

TEST_F(Config, LayersAreKnownByName) {
    const auto save = [&](const LayerMasksSettings& settings) {
        Write(Format("Installers/{0}.json", LayerMasksSettings::ConfigName), ToJson(settings));
    };
    save(LayerMasksSettings::Of({{0, "Default"}, {8, "Player"}, {11, "Body Hitboxes"}, {20, "Far"}, {3, "  "}}));
    LayerMaskApi::Initialize(Reader());
    EXPECT_EQ(LayerMaskApi::GetMask({"Player", "Body Hitboxes"}), 2304);
    EXPECT_EQ(LayerMaskApi::GetMask({"Far"}), 1 << 20);
    EXPECT_EQ(LayerMaskApi::GetMask({}), 0);
    EXPECT_TRUE(LayerMaskApi::Contains(8, 2304));
    EXPECT_FALSE(LayerMaskApi::Contains(9, 2304));
    EXPECT_EQ(LayerMaskApi::LayerToName(11), "Body Hitboxes");
    EXPECT_THROW(LayerMaskApi::LayerToName(3), KeyNotFoundError);
    EXPECT_THROW(LayerMaskApi::GetMask({"Player", "Nobody"}), KeyNotFoundError);

    save(LayerMasksSettings::Of({{1, "Twice"}, {2, "Twice"}}));
    EXPECT_THROW(LayerMaskApi::Initialize(Reader()), DuplicateKeyError);
    EXPECT_EQ(LayerMaskApi::NameToLayer("Player"), 8);
}

} // namespace
