/*
 * Checks which lines reach the engine's log and how they are labelled. The fixture installs a
 * callback that collects entries, and the tests then log through the global Logger or through a
 * RateLimitedLog driven by a scheduler they advance by hand. Logger and level are global, so the
 * fixture resets both after a test.
 */
#include "core/Errors.h"
#include "core/logging/EngineLogger.h"
#include "core/logging/RateLimitedLog.h"

#include <gmock/gmock.h>

namespace {

using core::EEngineLogEntry;
using core::Logger;
using core::LogLevel;

struct Logging : testing::Test {
    std::vector<std::pair<EEngineLogEntry, std::string>> entries;

    Logging() {
        core::LoggerInit::Init(
            [this](EEngineLogEntry entry, std::string_view line) { entries.emplace_back(entry, line); });
    }
    ~Logging() override {
        // The callback holds a pointer to this fixture, so it has to go before the entries are
        // destroyed.
        Logger::SetLogger(nullptr);
        Logger::SetLevel(LogLevel::Info);
    }
};

TEST_F(Logging, ClassifiesLinesByTheirText) {
    Logger::Log("hello {0}", 3);
    Logger::LogWarning("careful");
    Logger::LogError("broken");
    Logger::LogException(core::InvalidOperationError("lost"));
    Logger::Log("an EXCEPTION in the text counts too");
    // The placeholder is never closed. Such a message is logged unchanged, so a bad format doesn't
    // cost the line.
    Logger::Log("wrong {1", 3);

    using testing::ContainsRegex;
    using testing::Pair;
    using enum EEngineLogEntry;
    EXPECT_THAT(entries, testing::ElementsAre(
                             Pair(Plain, ContainsRegex("^[0-9:]{10}-[0-9:]{8}-[0-9]{0,5}:  \\[Debug\\] hello 3$")),
                             Pair(Warning, ContainsRegex("  \\[Warning\\] careful$")),
                             Pair(Error, ContainsRegex("  \\[Error\\] broken$")),
                             Pair(Exception, ContainsRegex("  \\[Error\\] EXCEPTION: lost at:/n  .+$")),
                             Pair(Exception, testing::_), Pair(Plain, ContainsRegex("  \\[Debug\\] wrong \\{1$"))));
}

TEST_F(Logging, DropsMessagesBelowTheLevel) {
    const struct {
        LogLevel level;
        size_t lines;
    } rows[] = {{LogLevel::Trace, 4}, {LogLevel::Info, 3}, {LogLevel::Warning, 2}, {LogLevel::Error, 1}};
    // Log without a level writes at Debug, which lies between Trace and Info. That is why Trace
    // lets all four through and Info three.
    for (const auto& row : rows) {
        entries.clear();
        Logger::SetLevel(row.level);
        Logger::Log("debug");
        Logger::Log("info", LogLevel::Info);
        Logger::LogWarning("warning");
        Logger::LogError("error");
        EXPECT_EQ(entries.size(), row.lines) << core::EnumName(row.level);
    }
}

TEST_F(Logging, CountsRepeatedMessagesInsteadOfWritingThem) {
    core::Scheduler scheduler;
    core::RateLimitedLog log(scheduler, LogLevel::Info);
    for (int i = 0; i < 1000; ++i) {
        log.Log("somebody is here");
    }
    // The first message is written at once; the other 999 are counted and summed up when the
    // second is over.
    EXPECT_EQ(entries.size(), 1u);
    scheduler.Advance(1);
    EXPECT_THAT(entries.back().second, testing::EndsWith("[Info] ... and 999 more like this"));
    scheduler.Advance(1);
    // The second that just passed had no repeats and adds no summary, so this message is the third
    // entry.
    log.Log("somebody else is here");
    EXPECT_EQ(entries.size(), 3u);
}

} // namespace
