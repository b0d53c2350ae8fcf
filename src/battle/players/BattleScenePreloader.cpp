/*
 * Warms the object pool and loads the background pictures before a match, spread over several
 * frames so that the loading screen can move. Run first collects the template names, which also
 * makes BodyTemplates load the assets, then warms the pool one name at a time and yields when the
 * frame's time is used up.
 */
#include "battle/players/BattleScenePreloader.h"

#include <chrono>

namespace battle {

std::vector<std::string> BattleScenePreloader::Names() const {
    std::vector<std::string> names;
    for (const players::PlayerInfo& player : _infos.Values()) {
        const players::SkinId skin(player.Skin);
        names.push_back(_templates.BodyOf(skin));
        if (player.Type == players::EPlayerType::Local) {
            names.push_back(_templates.ArmsOf(skin));
        }
    }
    return names;
}

void BattleScenePreloader::Preload(const std::string& name) {
    _pool.WarmUp("Players", {{name, 1}});
}

core::Routine BattleScenePreloader::Run() {
    using Clock = std::chrono::steady_clock;
    constexpr std::chrono::milliseconds MaxFrameTime(8); // per frame, so that the loading screen keeps moving
    const std::vector<std::string> names = Names();
    auto start = Clock::now();
    _ground.World();
    for (const std::string& name : names) {
        Preload(name);
        // Checked after each template, so a slow one can exceed the limit, but every frame
        // completes at least one.
        if (Clock::now() - start > MaxFrameTime) {
            co_await core::NextFrame();
            start = Clock::now();
        }
    }
    co_await _pictures.PreloadBackground(_match.Scene);
    co_await _pictures.PreloadBackground(game::EScene::Menu2D);
}

} // namespace battle
