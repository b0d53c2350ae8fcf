/*
 * Seeds the random numbers, builds a game in the given mode and starts its match at once, so that
 * the caller only has to advance frames until the match is over.
 */
#include "app/HeadlessMatch.h"

#include "core/random/RandomProvider.h"
#include "match/states/GameplayStates.h"

namespace app {

// Seeding happens while the argument for _game is evaluated, and so before the game is
// constructed.
static GameSettings Seeded(core::EGameMode mode, int32_t seed) {
    core::SeedProcess(seed);
    return {.mode = mode};
}

HeadlessMatch::HeadlessMatch(core::EGameMode mode, int32_t seed) : _game(Seeded(mode, seed)) {
    _game.StartMatch();
}

bool HeadlessMatch::IsOver() {
    return Container().Get<match::IGameplayFsm>().CurrentState() == match::EGameplayState::GameOver;
}

} // namespace app
