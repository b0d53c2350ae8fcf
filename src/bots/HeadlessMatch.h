#pragma once

#include "bots/BotsInstaller.h"
#include "match/host/StandaloneMatch.h"

namespace bots {

/// A whole match with its bots, and nothing that shows it: for the terminal, servers, benchmarks and tests.
class HeadlessMatch : public match::StandaloneMatch {
public:
    explicit HeadlessMatch(const players::MatchInfo& match, const match::StandaloneMatchSettings& settings = {},
                           const AddParts& addParts = {})
        : StandaloneMatch(
              match, settings,
              [addParts](core::Container& container) {
                  core::RawInstaller::Install<RawBotsInstaller>(container);
                  if (addParts) {
                      addParts(container);
                  }
              },
              &core::RawInstaller::Install<RawBotsDataInstaller>) {
        Frame(0); // a match that is shown begins with one, too
    }
};

} // namespace bots
