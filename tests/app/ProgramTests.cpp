#include "app/Arguments.h"
#include "app/HeadlessGame.h"
#include "core/Errors.h"

#include <gmock/gmock.h>

namespace {

using testing::HasSubstr;

std::string ErrorOf(std::vector<const char*> texts) {
    try {
        app::ParseArguments(texts);
    } catch (const core::ArgumentError& error) {
        return error.what();
    }
    return "no error";
}

TEST(Program, ReadsItsArguments) {
    const std::vector<const char*> texts{"--headless", "--seconds", "2.5", "--seed", "-7", "--screenshot", "a.png"};
    const app::Arguments arguments = app::ParseArguments(texts);
    EXPECT_TRUE(arguments.isHeadless);
    EXPECT_FALSE(arguments.isHelp);
    EXPECT_EQ(arguments.seconds, 2.5f);
    EXPECT_EQ(arguments.seed, -7);
    EXPECT_EQ(arguments.screenshot, "a.png");

    EXPECT_THAT(ErrorOf({"--fly"}), HasSubstr("Unknown argument '--fly'"));
    EXPECT_THAT(ErrorOf({"--seed", "7.5"}), HasSubstr("is not a whole number"));
    EXPECT_THAT(ErrorOf({"--seconds"}), HasSubstr("--seconds needs a value"));
    for (const char* wrong : {"soon", "-1", "2x", "inf", ""}) {
        EXPECT_THAT(ErrorOf({"--seconds", wrong}), HasSubstr("is not a number above 0")) << wrong;
    }
}

TEST(Program, RunsEachFrameInOrderWithoutAWindow) {
    EXPECT_THAT(
        app::RunHeadless(0.5f, 1),
        HasSubstr(
            "initialize x1\nfixed update x30\nearly update x30\nupdate x30\nlate update x30\nquit x1\ndispose x1\n"
            "late dispose x1\n"));
}

TEST(Program, GivesTheSameMatchForTheSameSeedBitForBit) {
    const std::string first = app::RunHeadless(6, 7);
    EXPECT_EQ(first, app::RunHeadless(6, 7));
    EXPECT_NE(first.substr(first.find("state")), [] {
        const std::string other = app::RunHeadless(6, 8);
        return other.substr(other.find("state"));
    }());
    EXPECT_THAT(first, HasSubstr("6 s: 100 of 100 crates at rest, capture point: 1 entered"));
    EXPECT_THAT(first, HasSubstr("1 left, behind the trigger: Alpha Base Wall West"));
}

} // namespace
