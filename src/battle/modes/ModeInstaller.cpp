#include "battle/modes/ModeInstaller.h"

#include "battle/map/Goals.h"
#include "battle/modes/DominationPanel.h"
#include "battle/modes/GunfightFlow.h"
#include "battle/modes/GunfightPanel.h"
#include "battle/modes/ScorePanel.h"
#include "battle/royale/RoyaleInstaller.h"
#include "battle/sounds/MatchSoundPlayers.h"
#include "battle/tutorial/TutorialInstaller.h"
#include "players/registry/PlayerInfo.h"

#include <algorithm>

namespace battle {

using core::Container;
using game::EGameMode;

namespace {

struct ModeParts {
    EGameMode mode;
    EPanelsFsmState phase; // of play
    void (*bind)(Container&);
    void (*bindPanels)(Container&);
};

constexpr ModeParts Modes[] = {
    {EGameMode::Deathmatch, EPanelsFsmState::Deathmatch, [](Container&) {},
     [](Container& match) { match.Bind<DeathmatchGameInfoPanelPresenter>(); }},
    {EGameMode::SoloDeathmatch, EPanelsFsmState::Deathmatch, [](Container&) {},
     [](Container& match) { match.Bind<SoloDeathmatchGameInfoPanelPresenter>(); }},
    {EGameMode::Domination, EPanelsFsmState::Domination, [](Container& match) { match.Bind<PlaceGoals>(); },
     [](Container& match) { match.Bind<DominationGameInfoPanelPresenter>(); }},
    {EGameMode::Gunfight, EPanelsFsmState::Gunfight,
     [](Container& match) {
         match.Bind<PlaceGoals>();
         match.Bind<BombGoals>();
         match.Bind<CaptureTimeSoundController>();
     },
     [](Container& match) {
         match.Bind<GunfightGameInfoPanelPresenter>();
         match.Bind<ClientGameProcessCaptureFlagState>();
     }},
    {EGameMode::BattleRoyale, EPanelsFsmState::Deathmatch, &core::RawInstaller::Install<royale::RoyaleInstaller>,
     &core::RawInstaller::Install<royale::RoyalePanelInstaller>},
    {EGameMode::Tutorial, EPanelsFsmState::Tutorial, [](Container&) {},
     &core::RawInstaller::Install<TutorialInstaller>},
};

const ModeParts* FindMode(EGameMode mode) {
    const auto* parts = std::ranges::find(Modes, mode, &ModeParts::mode);
    return parts == std::end(Modes) ? nullptr : parts;
}
const ModeParts* FindMode(Container& match) {
    return FindMode(match.Get<players::MatchInfo>().GameMode);
}

} // namespace

EPanelsFsmState PhaseOfPlay(EGameMode mode) {
    const ModeParts* parts = FindMode(mode);
    return parts ? parts->phase : EPanelsFsmState::Deathmatch;
}

void ModeInstaller::InstallBindings() {
    if (const ModeParts* mode = FindMode(Container())) {
        mode->bind(Container());
    }
}

void ModePanelInstaller::InstallBindings() {
    if (const ModeParts* mode = FindMode(Container())) {
        mode->bindPanels(Container());
    }
}

} // namespace battle
