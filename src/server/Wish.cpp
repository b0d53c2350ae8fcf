#include "server/Wish.h"

#include "game/modes/GameModes.h"

#include <algorithm>
#include <iterator>

namespace server {

/// What is played when nobody cares. The first row is also for those who don't care for the mode.
struct UsualMatch {
    game::EGameMode mode;
    game::EGameSubMode subMode;
    game::EScene scene;
};
static constexpr UsualMatch UsualMatches[] = {
    {game::EGameMode::Deathmatch, game::EGameSubMode::DeathmatchCore, game::EScene::DeathmatchDay},
    {game::EGameMode::SoloDeathmatch, game::EGameSubMode::SoloDeathmatchCore, game::EScene::SoloDeathmatchDay},
    {game::EGameMode::Domination, game::EGameSubMode::DominationCore, game::EScene::Domination01},
    {game::EGameMode::Gunfight, game::EGameSubMode::GunfightCore, game::EScene::GunfightDay},
};

static const UsualMatch* FindUsual(net::GameRoomMode mode) {
    const auto isIt = [&](const UsualMatch& match) {
        return mode == Wish::AnyMode || static_cast<int32_t>(match.mode) == static_cast<int32_t>(mode);
    };
    const auto found = std::find_if(std::begin(UsualMatches), std::end(UsualMatches), isIt);
    return found != std::end(UsualMatches) ? found : nullptr;
}

template <class T>
static bool FitsTogether(T a, T b, T any) {
    return a == b || a == any || b == any;
}

bool Wish::IsPossible() const {
    return FindUsual(mode) != nullptr;
}

bool Wish::Fits(const Wish& other) const {
    return FitsTogether(mode, other.mode, AnyMode) && FitsTogether(subMode, other.subMode, Any) &&
           FitsTogether(scene, other.scene, Any);
}

void Wish::Narrow(const Wish& other) {
    mode = mode == AnyMode ? other.mode : mode;
    subMode = subMode == Any ? other.subMode : subMode;
    scene = scene == Any ? other.scene : scene;
}

net::MatchDataDto Wish::Match() const {
    const UsualMatch& usual = *FindUsual(mode);
    return {.RoomMode = static_cast<net::GameRoomMode>(usual.mode),
            .SubMode =
                static_cast<net::GameRoomSubMode>(subMode == Any ? static_cast<int32_t>(usual.subMode) : subMode),
            .Scene = scene == Any ? static_cast<int32_t>(usual.scene) : scene};
}

} // namespace server
