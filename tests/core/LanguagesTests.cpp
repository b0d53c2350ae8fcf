/*
 * Tests loading of translations from text files and the building of texts with inserted values.
 * Most tests write small files into a temporary folder and load them with a Languages object of
 * their own, while texts made by LocalisedText use the shared one. Lookups try the current
 * language, then English, and finally return the key itself. The real translations of the program
 * are checked as well.
 */
#include "core/text/Languages.h"

#include "core/Errors.h"
#include "core/config/DataFolder.h"
#include "core/text/LocalisedText.h"

#include <gmock/gmock.h>

#include <fstream>

namespace core {

namespace {

struct LanguagesTest : testing::Test {
    ~LanguagesTest() override {
        // The shared languages outlive the test, so a test that switched to German would affect
        // later ones. The folder goes too, since a leftover file would be loaded as another
        // language.
        Languages::Shared().SetLanguage(Languages::English);
        std::filesystem::remove_all(folder);
    }

    // The stream is a temporary, so the file is closed and complete when this returns. An existing
    // file is replaced.
    void Write(const char* file, const char* lines) const { std::ofstream(folder / file) << lines; }

    const std::filesystem::path folder = [] {
        auto path = std::filesystem::path(testing::TempDir()) / "Languages";
        std::filesystem::create_directories(path);
        return path;
    }();
};

} // namespace

TEST_F(LanguagesTest, ReportsMistakesInTranslations) {
    const Languages ours(DataPath("Languages"));
    for (const std::string& language : ours.Names()) {
        EXPECT_THAT(ours.FindMistakes(language), testing::IsEmpty()) << language;
    }

    Write("English.txt", "Draw = A draw\nLose = You lose\nWin = {score} wins\n");
    Write("Latin.txt", "Draw = Par\nLoose = Vinceris\nWin = Vincit {scroe}\n");
    // The misspelt key counts twice: Lose has no translation, and Loose is unknown in English.
    EXPECT_THAT(Languages(folder).FindMistakes("Latin"),
                testing::ElementsAre("there is no text for 'Lose'",
                                     "'Win' has other placeholders than in English: {score} wins",
                                     "English has no 'Loose'; did you mean 'Lose'?"));
}

TEST_F(LanguagesTest, FallsBackToEnglishAndThenToTheKey) {
    Write("English.txt", "# a comment\n\nYes = Yes\nNo = No = no\nTwo = One\\ntwo\n");
    Write("Latin.txt", "Yes = Sic\n");
    Languages languages(folder);
    languages.SetLanguage("Latin");
    EXPECT_EQ(languages.Find("Yes"), "Sic");
    // The line is split at its first equals sign; later ones belong to the text.
    EXPECT_EQ(languages.Find("No"), "No = no");
    // The file holds a backslash and an n, which become a line break on loading.
    EXPECT_EQ(languages.Find("Two"), "One\ntwo");
    EXPECT_EQ(languages.Find("Perhaps"), "Perhaps");
    languages.SetLanguage("Klingon");
    // A language without a file selects English instead of throwing.
    EXPECT_EQ(languages.Current(), Languages::English);

    Write("Latin.txt", "Yes = Sic\nYes = Ita\n");
    EXPECT_THROW(Languages{folder}, FormatError);
}

TEST_F(LanguagesTest, AcceptsFilesFromWindowsAndWithoutNumberFormats) {
    // The file starts with the UTF-8 byte order mark, which must not become part of the first key,
    // and its lines end in CR LF.
    Write("English.txt", "\xEF\xBB\xBFYes = Yes\r\n\r\n# a comment\r\nNo = No\r\n");
    const Languages languages(folder);
    // The keys come sorted, not in the order of the file, and the built-in number formats below
    // aren't among them.
    EXPECT_THAT(languages.KeysOf(Languages::English), testing::ElementsAre("No", "Yes"));
    EXPECT_EQ(languages.Find("No"), "No");
    EXPECT_EQ(languages.Find("Numbers/Point"), ".");
    EXPECT_EQ(languages.Find("Numbers/Thousands"), ",");
    EXPECT_EQ(languages.Find("Numbers/Percent"), "{number}%");
}

TEST_F(LanguagesTest, TextsCanContainNumbersPlainTextAndTranslations) {
    const LocalisedText cause("HUD.RespawnPanel.Cause",
                              {{"weapon", "Weapons/Weapon.Fist"},
                               {"head", ""},
                               {"distance", LocalisedText("HUD.RespawnPanel.Cause.Distance", {{"metres", 3}})},
                               {"health", Plain("{head}")}});
    EXPECT_EQ(cause.ToText(), "Fists, from 3 m{head}") << "inserted text isn't expanded again";
    // Numbers are grouped in the style of the language, but Plain leaves the port as 3100.
    const LocalisedText numbers("Windows/Search.NoWayIn", {{"server", 1234567}, {"port", Plain(3100)}});
    EXPECT_THAT(numbers.ToText(), testing::AllOf(testing::HasSubstr("1,234,567"), testing::HasSubstr("3100")));
    EXPECT_EQ(Percent(50).ToText(), "50%");
    Languages::Shared().SetLanguage("German");
    // The same object now gives German text, because it is translated when ToText is called and
    // not when it is built.
    EXPECT_THAT(numbers.ToText(), testing::HasSubstr("1.234.567"));
    EXPECT_EQ(Percent(50).ToText(), "50 %");
    EXPECT_EQ(cause.ToText(), "Fäuste, aus 3 m{head}");
}

} // namespace core
