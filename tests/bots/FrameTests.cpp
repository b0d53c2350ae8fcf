/*
 * Builds a headless match for each listed game mode and asks its container which classes it would
 * update, phase by phase, without playing a frame. Deathmatch is written out in full and serves as
 * the base; the other set-ups add only the lines by which they differ. The resulting text must
 * equal the stored file exactly, so a changed order within the base also fails the test.
 */
#include "bots/HeadlessMatch.h"
#include "core/mediation/Updatables.h"
#include "core/text/TypeName.h"

#include <gtest/gtest.h>

#include <fstream>

namespace bots {

namespace {

using Lines = std::vector<std::string>;

template <class T>
void AddTo(Lines& lines, const core::Container& match, const char* phase) {
    // Container order is kept, since that order is what the test records.
    for (const core::TypeKey type : match.ClassesUnder<T>()) {
        lines.push_back(core::Format("{0}  {1}", phase, core::TypeName(type)));
    }
}

/// Returns all classes that a match updates in a frame, in order.
Lines FrameOf(game::EGameMode mode, bool isReplicated = false) {
    players::MatchInfo info = match::GameModeHelper::GetFirstMatch(mode, game::EScene::DeathmatchDay);
    info.IsReplicated = isReplicated;
    HeadlessMatch match(info);
    Lines lines;
    // The phase labels are padded to six characters so that the class names line up.
    AddTo<core::IFixedUpdatable>(lines, match.Container(), "fixed ");
    AddTo<core::IEarlyUpdatable>(lines, match.Container(), "early ");
    AddTo<core::IUpdatable>(lines, match.Container(), "update");
    AddTo<core::IAlwaysUpdatable>(lines, match.Container(), "always");
    AddTo<core::ILateUpdatable>(lines, match.Container(), "late  ");
    return lines;
}

} // namespace

// The order of bindings affects behaviour. After an intended change, update Frame.txt with the output of this test.
TEST(Frame, UpdatesClassesInTheRecordedOrder) {
    std::ostringstream frames;
    const Lines usual = FrameOf(game::EGameMode::Deathmatch);
    frames << "Deathmatch:\n";
    for (const std::string& line : usual) {
        frames << line << "\n";
    }
    using enum game::EGameMode;
    // Only the first element names std::pair; the braced ones after it take its type.
    for (const auto& [mode, isReplicated] : {std::pair(SoloDeathmatch, false),
                                             {Domination, false},
                                             {Gunfight, false},
                                             {Deathmatch, true},
                                             {Domination, true},
                                             {Gunfight, true}}) {
        frames << "\n" << core::EnumName(mode) << (isReplicated ? ", replicated" : "") << ", where it differs:\n";
        std::string before = "nothing";
        const Lines lines = FrameOf(mode, isReplicated);
        for (const std::string& line : lines) {
            // A line includes its phase, so a class that moves from "update" to "late" shows up as
            // both added and missing.
            if (std::ranges::count(usual, line) == 0) {
                // The text after the last space is the class name. "nothing" has no space, so
                // rfind gives npos, adding 1 wraps to 0 and the whole word is printed.
                frames << line << " (after " << before.substr(before.rfind(' ') + 1) << ")\n";
            }
            before = line;
        }
        for (const std::string& line : usual) {
            if (std::ranges::count(lines, line) == 0) {
                frames << "without " << line.substr(line.rfind(' ') + 1) << "\n";
            }
        }
    }
    // If the file can't be opened, stored is empty and the comparison fails.
    std::ifstream file(core::DataPath("../tests/bots/Frame.txt"));
    const std::string stored{std::istreambuf_iterator<char>(file), {}};
    EXPECT_EQ(stored, frames.str());
}

} // namespace bots
