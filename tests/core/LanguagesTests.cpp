#include "core/text/Languages.h"

#include "core/Errors.h"
#include "core/config/DataFolder.h"
#include "core/text/Words.h"

#include <gtest/gtest.h>

#include <fstream>
#include <regex>

namespace core {

namespace {

struct LanguagesTest : testing::Test {
    ~LanguagesTest() override {
        Languages::Shared().Speak(Languages::English);
        std::filesystem::remove_all(folder);
    }

    void Write(const char* file, const char* lines) const { std::ofstream(folder / file) << lines; }

    const std::filesystem::path folder = [] {
        auto path = std::filesystem::path(testing::TempDir()) / "Languages";
        std::filesystem::create_directories(path);
        return path;
    }();
};

/// What is to be inserted into a text, in the order of the alphabet: languages have orders of their own.
std::multiset<std::string> InsertsOf(std::string_view text) {
    static const std::regex insert(R"(\{\w+\})");
    const std::string words(text);
    std::multiset<std::string> names;
    for (std::sregex_iterator found(words.begin(), words.end(), insert), end; found != end; ++found) {
        names.insert(found->str());
    }
    return names;
}

} // namespace

TEST_F(LanguagesTest, SayTheSameThings) {
    Languages languages(DataPath("Languages"));
    const auto keys = languages.KeysOf(Languages::English);
    for (const std::string& language : languages.Names()) {
        EXPECT_EQ(languages.KeysOf(language), keys) << language;
        for (const std::string& key : keys) {
            languages.Speak(Languages::English);
            const auto inserts = InsertsOf(languages.Find(key));
            languages.Speak(language);
            EXPECT_EQ(InsertsOf(languages.Find(key)), inserts) << language << ": " << key;
        }
    }
}

TEST_F(LanguagesTest, FallBackToEnglishAndThenToTheKey) {
    Write("English.txt", "# a comment\n\nYes = Yes\nNo = No = no\nTwo = One\\ntwo\n");
    Write("Latin.txt", "Yes = Sic\n");
    Languages languages(folder);
    languages.Speak("Latin");
    EXPECT_EQ(languages.Find("Yes"), "Sic");
    EXPECT_EQ(languages.Find("No"), "No = no");
    EXPECT_EQ(languages.Find("Two"), "One\ntwo");
    EXPECT_EQ(languages.Find("Perhaps"), "Perhaps");
    languages.Speak("Klingon");
    EXPECT_EQ(languages.Current(), Languages::English);

    Write("Latin.txt", "Yes = Sic\nYes = Ita\n");
    EXPECT_THROW(Languages{folder}, FormatError);
}

TEST_F(LanguagesTest, InsertNumbersNamesAndOtherWords) {
    const Words cause("HUD.RespawnPanel.Cause",
                      {{"weapon", "Weapons/Weapon.Fist"},
                       {"head", ""},
                       {"distance", Words("HUD.RespawnPanel.Cause.Distance", {{"metres", 3}})},
                       {"health", Plain("{head}")}});
    EXPECT_EQ(cause.ToText(), "Bare hands, from 3 m{head}") << "what is inserted stays as it is";
    Languages::Shared().Speak("German");
    EXPECT_EQ(cause.ToText(), "Bloße Hände, aus 3 m{head}");
}

} // namespace core
