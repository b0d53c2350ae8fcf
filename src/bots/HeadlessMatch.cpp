/*
 * Runs a match with bots by filling two containers: one with the shared bot tables, the other with
 * the AI.
 */
#include "bots/HeadlessMatch.h"

#include "match/states/GameplayStates.h"

namespace bots {

HeadlessMatch::HeadlessMatch(const players::MatchInfo& match, const match::PlainMatchSettings& settings,
                             const match::PlainMatch::AddParts& addParts)
    : _match(Project(match), settings, [addParts](core::Container& container) {
          core::RawInstaller::Install<RawBotsInstaller>(container);
          if (addParts) {
              addParts(container);
          }
      }) {
    Frame(0); // a match that is shown begins with one, too
}

// Runs before the match is built, since its result is the first argument of _match, so the tables
// and the chosen match are already bound.
core::Container& HeadlessMatch::Project(const players::MatchInfo& match) {
    core::RawInstaller::Install<RawBotsDataInstaller>(container);
    container.Get<match::ModeChoice>().Match = match;
    return container;
}

bool HeadlessMatch::IsOver() {
    return Container().Get<match::IGameplayFsm>().CurrentState() == match::EGameplayState::GameOver;
}

} // namespace bots
