#include "app/menu/MenuGame.h"
#include "shell/adverts/BuiltinVideoAd.h"

namespace app {

TEST(Advert, IsTheGamesOwnFilmOnceInALifetime) {
    MenuGame menu;
    const shell::PromotionalVideoConfig nowhere;
    auto& settings = menu.Get<shell::IGameSettingsProvider>();
    shell::BuiltinVideoAdController advert(menu.game.Host(), settings, nowhere);
    ASSERT_TRUE(advert.IsReady());
    std::vector<bool> answers;
    advert.Show([&](bool download) { answers.push_back(download); });
    menu.Play(1);
    menu.Tap(menu.View<menu::MainWindowPresenter>().battle.play);
    EXPECT_TRUE(answers.empty()) << "it is seen to its end";
    EXPECT_TRUE(menu.IsInMenu()) << "and keeps all presses";
    menu.Play(7);
    EXPECT_FALSE(advert.IsReady());
    menu.Strike(platform::Key::Escape);
    EXPECT_EQ(answers, std::vector{false});
    EXPECT_EQ(advert.View(), nullptr);
    EXPECT_FALSE(shell::BuiltinVideoAdController(menu.game.Host(), settings, nowhere).IsReady());
}

} // namespace app
