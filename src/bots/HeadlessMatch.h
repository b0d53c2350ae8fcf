#pragma once

#include "bots/BotsInstaller.h"
#include "match/host/PlainMatch.h"
#include "match/host/PlainProject.h"

namespace bots {

/// A whole match with its bots, and nothing that shows it: for the terminal, servers, benchmarks and tests.
class HeadlessMatch : public match::PlainProject {
public:
    static constexpr int FramesPerSecond = 60;

    /// `addParts` binds what else the host brings to the match.
    explicit HeadlessMatch(const players::MatchInfo& match, const match::PlainMatchSettings& settings = {},
                           const match::PlainMatch::AddParts& addParts = {});

    void Frame(float seconds = 1.0f / FramesPerSecond) {
        Advance(seconds);
        _match.Update(seconds);
    }
    bool IsOver();

    core::Container& Container() { return _match.Container(); }

private:
    core::Container& Project(const players::MatchInfo& match);

    match::PlainMatch _match;
};

} // namespace bots
