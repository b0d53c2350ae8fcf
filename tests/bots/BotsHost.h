#pragma once

#include "bots/BotsInstaller.h"
#include "match/MatchHost.h"
#include "match/MatchRules.h"

namespace bots {

/// Ten bots in a match without a window. The match doesn't end during a test.
struct BotsHost : match::MatchHost {
    explicit BotsHost(int32_t seed = 1)
        : MatchHost({}, seed, [](core::Container& container) {
              auto& rules = container.Get<match::MatchRules>();
              auto& teams = rules.Common.PlayersTeamSettings;
              teams.TeamSize = 10 / static_cast<int32_t>(teams.Teams.size());
              rules.ScoreLimit = 1000;
              rules.Common.MatchDuration = 1000;
              core::RawInstaller::Install<RawBotsDataInstaller>(container);
              core::RawInstaller::Install<RawBotsInstaller>(container);
          }) {}
};

} // namespace bots
