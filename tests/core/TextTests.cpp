/*
 * Tests text formatting, readable type names and the command line parser. RunProgram is judged by
 * its exit code and by whether it called the program's body: 0 for success or help, 1 for an error
 * in the body, 2 for wrong arguments.
 */
#include "core/Errors.h"
#include "core/logging/Logger.h"
#include "core/text/CommandLine.h"
#include "core/text/TypeName.h"

#include <gtest/gtest.h>

namespace sample {
template <class T>
class Box {};
// Only declared, never defined, so type names must work for incomplete types.
class Thing;
} // namespace sample

namespace {

class Unnamed;

TEST(Text, FormatInsertsArgumentsByPosition) {
    using core::Format;
    EXPECT_EQ(Format("{1} before {0}, {1} again", 1, "two"), "two before 1, two again");
    // D3 pads the digits only, and the minus sign comes on top: -7 becomes -007.
    EXPECT_EQ(Format("{0} {1:F2} {2:D3} {3}", 0.1f, 2.345, -7, core::LogLevel::Warning), "0.1 2.35 -007 Warning");
    // The extremes are worth testing because INT64_MIN can't be negated in 64 bits. Numbers longer
    // than the requested width are kept whole.
    EXPECT_EQ(Format("{0:D3} {1} {1:D3}", INT64_MIN, UINT64_MAX),
              "-9223372036854775808 18446744073709551615 18446744073709551615");
    EXPECT_THROW(Format("{0:D3}", 0.5), core::ArgumentError);
    EXPECT_THROW(Format("{2}", 1), core::ArgumentError);
    EXPECT_THROW(Format("{0", 1), core::ArgumentError);
}

TEST(Text, TypeNamesIncludeTheirNamespace) {
    EXPECT_EQ(core::TypeName<sample::Thing>(), "sample.Thing");
    EXPECT_EQ(core::ShortTypeName<sample::Thing>(), "Thing");
    // The short name drops the namespace of the outer type but keeps that of its arguments.
    EXPECT_EQ(core::ShortTypeName<sample::Box<sample::Thing>>(), "Box<sample.Thing>");
    EXPECT_EQ(core::TypeName<int>(), "int");
    // An unnamed namespace leaves no trace in the name.
    EXPECT_EQ(core::TypeName<sample::Box<Unnamed>>(), "sample.Box<Unnamed>");
}

TEST(CommandLine, AssignsPositionalArgumentsInOrder) {
    struct Arguments {
        std::string file;
        int32_t seconds = 5;
        bool isQuiet = false;
    };
    // Names without dashes are positional and filled in this order. Brackets mark one that may be
    // left out, in which case the default of 5 seconds stays.
    static constexpr core::Option<Arguments> Options[] = {
        {"FILE", "", "where it goes", [](Arguments& arguments, std::string_view text) { arguments.file = text; }},
        {"[SECONDS]", "", "how long",
         [](Arguments& arguments, std::string_view text) { arguments.seconds = core::ReadCount(text); }},
        {"--quiet", "", "say nothing", [](Arguments& arguments, std::string_view) { arguments.isQuiet = true; }}};
    int runs = 0;
    Arguments last;
    const auto run = [&](std::vector<const char*> texts) {
        return core::RunProgram("test", "A test.", Options, texts, [&](const Arguments& arguments) {
            ++runs;
            last = arguments;
        });
    };
    // An option between two positional arguments must not disturb their order.
    EXPECT_EQ(run({"a.txt", "--quiet", "7"}), 0);
    EXPECT_EQ(last.file + std::to_string(last.seconds), "a.txt7");
    EXPECT_TRUE(last.isQuiet);
    EXPECT_EQ(run({"--help"}), 0);
    EXPECT_EQ(runs, 1);
    // In turn: no file, an option but no file, a word instead of a number, one argument too many,
    // and an unknown option.
    for (const std::vector<const char*>& wrong :
         {std::vector<const char*>{}, {"--quiet"}, {"a", "soon"}, {"a", "1", "2"}, {"a", "--loud"}}) {
        EXPECT_EQ(run(wrong), 2);
    }
    // The count is unchanged, so neither the help nor a wrong command line reached the body.
    EXPECT_EQ(runs, 1);
    EXPECT_EQ(core::RunProgram("test", "", Options, std::vector{"a"}, [](auto&) { throw core::Error("no"); }), 1);
}

TEST(CommandLine, HelpGroupsOptionsAndWrapsAt80Columns) {
    struct Row {
        std::string_view group;
        std::string_view name;
        std::string_view value;
        std::string_view help;
    };
    // Neighbouring rows of the same group share one heading. The help text starts at column 22,
    // and the broken line has 78 characters; with the next word it would have 87.
    constexpr Row Rows[] = {{"Input", "--from", "FILE", "read this file"},
                            {"Input", "--all", "", "read all files in the folder, including those of earlier versions"},
                            {"Output", "--quiet", "", "print only errors"}};
    EXPECT_EQ(core::HelpOn("test", Rows, "A test."), R"(Usage: test [options]

A test.

Input:
  --from FILE         read this file
  --all               read all files in the folder, including those of earlier
                      versions

Output:
  --quiet             print only errors

  -h, --help          show this help
)");
}

} // namespace
