/*
 * Changes the choice of mode, sub-mode and scene together, with a table that gives each playable
 * mode its sub-mode and default scene. Both switches end in SwitchForLocal, which stores the
 * values and then raises OnSwitch.
 */
#include "match/standins/ModeChoice.h"

#include "core/Errors.h"

#include <algorithm>

namespace match {

using core::EGameMode;
using core::EGameSubMode;
using core::EScene;

struct Choice {
    EGameMode mode;
    EGameSubMode subMode;
    EScene scene;
};

static const Choice& ChoiceOf(EGameMode mode) {
    static constexpr Choice choices[] = {
        {EGameMode::Deathmatch, EGameSubMode::DeathmatchCore, EScene::DeathmatchDay},
        {EGameMode::SoloDeathmatch, EGameSubMode::SoloDeathmatchCore, EScene::SoloDeathmatchDay},
        {EGameMode::Domination, EGameSubMode::DominationCore, EScene::Domination01},
        {EGameMode::Gunfight, EGameSubMode::GunfightCore, EScene::GunfightDay}};
    const auto* found = std::ranges::find(choices, mode, &Choice::mode);
    if (found == std::end(choices)) {
        throw core::ArgumentOutOfRangeError("This mode can't be played yet.", "gameMode");
    }
    return *found;
}

// Without a subscriber this does nothing; calling an empty std::function would throw.
void ModeChoiceStandIn::TellLoaded() const {
    if (_onLoaded) {
        _onLoaded(Mode);
    }
}

void ModeChoiceStandIn::SwitchForLocalRandomScene(EGameMode gameMode) {
    SwitchForLocal(gameMode, ChoiceOf(gameMode).scene);
}

void ModeChoiceStandIn::SwitchForLocal(EGameMode gameMode, EScene scene) {
    // The lookup comes first because it throws for a mode outside the table, and then the former
    // choice is still whole.
    SubMode = ChoiceOf(gameMode).subMode;
    Mode = gameMode;
    Scene = scene;
    // Raised last, so that listeners read the new values.
    OnSwitch();
}

} // namespace match
