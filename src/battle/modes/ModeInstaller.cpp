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
    void (*bind)(Container&);
    void (*bindPanels)(Container&);
};

constexpr ModeParts Modes[] = {
    {EGameMode::Deathmatch, [](Container&) {},
     [](Container& match) { match.Bind<DeathmatchGameInfoPanelPresenter>(); }},
    {EGameMode::SoloDeathmatch, [](Container&) {},
     [](Container& match) { match.Bind<SoloDeathmatchGameInfoPanelPresenter>(); }},
    {EGameMode::Domination, [](Container& match) { match.Bind<PointGoals>(); },
     [](Container& match) { match.Bind<DominationGameInfoPanelPresenter>(); }},
    {EGameMode::Gunfight,
     [](Container& match) {
         match.Bind<FlagGoal>();
         match.Bind<BombGoals>();
         match.Bind<CaptureTimeSoundController>();
     },
     [](Container& match) {
         match.Bind<GunfightGameInfoPanelPresenter>();
         match.Bind<ClientGameProcessCaptureFlagState>();
     }},
    {EGameMode::BattleRoyale, &core::RawInstaller::Install<royale::RoyaleInstaller>,
     &core::RawInstaller::Install<royale::RoyalePanelInstaller>},
    {EGameMode::Tutorial, [](Container&) {}, &core::RawInstaller::Install<TutorialInstaller>},
};

const ModeParts* FindMode(Container& match) {
    const auto* parts = std::ranges::find(Modes, match.Get<players::MatchInfo>().GameMode, &ModeParts::mode);
    return parts == std::end(Modes) ? nullptr : parts;
}

} // namespace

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
