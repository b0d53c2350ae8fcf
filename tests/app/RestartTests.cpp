#include "app/menu/MenuGame.h"
#include "shell/startup/GameRestart.h"

#include <malloc.h>
#include <set>

namespace app {

TEST(Restart, LeavesNoObjectsOrMemoryBehindHoweverOftenItHappens) {
    constexpr int Starts = 20;
    MenuGame menu;
    size_t objects = 0;
    size_t bytes = 0;
    for (int start = 1; start <= Starts; ++start) {
        auto& service = menu.Get<shell::IGameRestartService>();
        service.Restart();
        service.Restart(); // has no effect, because a restart has already been requested
        menu.Frame();
        EXPECT_FALSE(menu.IsInMenu());
        for (int frame = 0; frame < 1000 && !menu.IsInMenu(); ++frame) {
            menu.Frame();
        }
        ASSERT_TRUE(menu.IsInMenu()) << start;
        menu.Play(2); // until the previous loading screen has gone
        std::set<std::string> names;
        for (const auto& object : menu.game.Host().Tree().Kept()) {
            EXPECT_TRUE(names.insert(object->Name()).second) << object->Name();
        }
        if (start == 2) {
            objects = menu.game.Host().Tree().ObjectCount();
            bytes = mallinfo2().uordblks;
        }
    }
    EXPECT_EQ(menu.game.Host().Tree().ObjectCount(), objects);
    EXPECT_LE(mallinfo2().uordblks, bytes + bytes / 100);
}

} // namespace app
