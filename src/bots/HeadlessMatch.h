#pragma once

#include "bots/BotsInstaller.h"
#include "match/host/StandaloneMatch.h"

namespace bots {

/// A complete match with bots but no display, for the terminal, servers, benchmarks and tests.
class HeadlessMatch : public match::StandaloneMatch {
public:
    explicit HeadlessMatch(const players::MatchInfo& match, const match::StandaloneMatchSettings& settings = {},
                           const AddBindings& addBindings = {})
        : StandaloneMatch(
              match, settings,
              [addBindings](core::Container& container) {
                  core::RawInstaller::Install<RawBotsInstaller>(container);
                  if (addBindings) {
                      addBindings(container);
                  }
              },
              &core::RawInstaller::Install<RawBotsDataInstaller>) {
        Frame(0); // like matches with a display, which also begin with a frame of zero length
    }
};

} // namespace bots
