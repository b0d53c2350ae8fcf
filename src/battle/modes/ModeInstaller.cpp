#include "battle/modes/ModeInstaller.h"

#include "battle/map/Goals.h"
#include "battle/sounds/MatchSoundPlayers.h"
#include "players/registry/PlayerInfo.h"

#include <algorithm>

namespace battle {

using core::EGameMode;

static constexpr std::pair<EGameMode, void (*)(core::Container&)> modeParts[] = {
    {EGameMode::Domination, [](core::Container& match) { match.Bind<PointGoals>(); }},
    {EGameMode::Gunfight,
     [](core::Container& match) {
         match.Bind<FlagGoal>();
         match.Bind<BombGoals>();
         match.Bind<CaptureTimeSoundController>();
     }},
};

void ModeInstaller::InstallBindings() {
    const EGameMode mode = Container().Get<players::MatchInfo>().GameMode;
    const auto* parts = std::ranges::find(modeParts, mode, [](const auto& entry) { return entry.first; });
    if (parts != std::end(modeParts)) {
        parts->second(Container());
    }
}

} // namespace battle
