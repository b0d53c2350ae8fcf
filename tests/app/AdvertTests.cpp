/*
 * Shows adverts in a running menu and checks what comes back to the game. Both tests let the video
 * play by moving the game's time forward, then close it with Escape. That order matters, because
 * the free offer is delivered when the video is closed, not when it has played.
 */
#include "app/menu/MenuGame.h"
#include "menu/rewards/RewardWindow.h"
#include "menu/shop/BankWindow.h"
#include "shell/adverts/BuiltinVideoAd.h"

namespace app {

using namespace menu;

TEST(Advert, ShowsTheGamesOwnVideoOnlyOnce) {
    MenuGame game;
    auto& advert = game.Get<shell::BuiltinVideoAdController>();
    ASSERT_TRUE(advert.IsReady());
    std::vector<bool> answers;
    advert.Show([&](bool download) { answers.push_back(download); });
    game.Play(1);
    game.Tap(game.View<MainWindowPresenter>().battle.play);
    EXPECT_TRUE(answers.empty()) << "the video can't be skipped";
    EXPECT_TRUE(game.IsInMenu()) << "taps don't reach the menu";
    game.Play(7);
    EXPECT_FALSE(advert.IsReady());
    game.PressKey(platform::Key::Escape);
    // Escape gives exactly one answer, and it is false because the player didn't choose the
    // download.
    EXPECT_EQ(answers, std::vector{false});
    EXPECT_EQ(advert.View(), nullptr);
}

TEST(Advert, DeliversTheFreeOfferAfterTheVideo) {
    MenuGame game;
    const auto& boxes = game.Get<meta::ILootBoxController>();
    const int32_t before = boxes.GetTotalLootBoxesAmount();
    // Searches again on each call and returns null once the shop has no such product, which the
    // last check needs.
    const auto card = [&] {
        const auto* place = game.View<BankShopWindowPresenter>().row.content->Object().FindInChildren("pack.film");
        return place ? place->Find<BankProductButton>() : nullptr;
    };
    game.Get<shell::WindowsController>().Window<BankShopWindowPresenter>().Open();
    ASSERT_NE(card(), nullptr);
    card()->buy.button.OnClick();
    game.Play(8);
    EXPECT_EQ(boxes.GetTotalLootBoxesAmount(), before);
    game.PressKey(platform::Key::Escape);
    EXPECT_EQ(boxes.GetTotalLootBoxesAmount(), before + 1);
    EXPECT_TRUE(game.IsOnTop<RewardWindowPresenter>());
    game.Play(3);
    ASSERT_TRUE(game.IsOnTop<BankShopWindowPresenter>());
    EXPECT_EQ(card(), nullptr) << "there is no second video";
}

} // namespace app
