#include "app/HeadlessMatch.h"

#include "core/random/RandomProvider.h"
#include "match/states/GameplayStates.h"

namespace app {

static GameSettings Seeded(core::EGameMode mode, int32_t seed, const std::string& map) {
    core::SeedProcess(seed);
    return {.mode = mode, .map = map};
}

HeadlessMatch::HeadlessMatch(core::EGameMode mode, int32_t seed, const std::string& map)
    : _game(Seeded(mode, seed, map)) {
    _game.StartMatch();
}

bool HeadlessMatch::IsOver() {
    return Container().Get<match::IGameplayFsm>().CurrentState() == match::EGameplayState::GameOver;
}

} // namespace app
