#include "app/menu/MenuGame.h"
#include "menu/rewards/RewardWindow.h"
#include "menu/shop/BankWindow.h"
#include "menu/shop/PurchasePopUps.h"

namespace app {

using namespace menu;
using meta::ECurrencyType;
using meta::EProductShelf;

namespace {

struct ShopGame : MenuGame {
    meta::IInventory& inventory = Get<meta::IInventory>();
    shell::WindowsController& windows = Get<shell::WindowsController>();

    int32_t Amount(ECurrencyType currency) { return inventory.GetAmount(currency); }
    void Own(ECurrencyType currency, int32_t amount) { inventory.Set(meta::ToTradeItem(currency), amount); }
};

const meta::ProductId BronzeKeys("pack.keys.Bronze");

} // namespace

TEST(Purchases, TakeGiveAndLeadOn) {
    enum class Top { Bank, Reward };
    const auto yes = [](ShopGame& game) { game.View<PurchasePopUpWindowPresenter>().yes.OnClick(); };
    const struct {
        const char* name;
        int32_t cores;
        std::function<void(ShopGame&)> answer;
        int32_t coresLeft;
        int32_t keys;
        Top top;
    } cases[] = {
        {"enough", 250, yes, 50, 5, Top::Reward},
        {"exactly enough", 200, yes, 0, 5, Top::Reward},
        {"too little", 199, yes, 199, 0, Top::Bank},
        {"no", 250, [](ShopGame& game) { game.Strike(platform::Key::Escape); }, 250, 0, Top::Bank},
        {"twice", 600,
         [&](ShopGame& game) {
             yes(game);
             yes(game);
         },
         400, 5, Top::Reward},
        {"closed in the middle", 250,
         [&](ShopGame& game) {
             yes(game);
             game.windows.Back();
         },
         50, 5, Top::Bank},
    };
    ShopGame game;
    for (const auto& purchase : cases) {
        game.Own(ECurrencyType::Cores, purchase.cores);
        game.Own(ECurrencyType::BronzeKey, 0);
        game.windows.Window<BankShopWindowPresenter, MessageShowTab>().Open({EProductShelf::Keys});
        game.Play(0.3);
        game.View<BankShopWindowPresenter>().row.content->Object().FindBelow<BankProductButton>()->buy.button.OnClick();
        ASSERT_TRUE(game.IsOnTop<PurchasePopUpWindowPresenter>()) << purchase.name;
        game.Play(0.3);
        purchase.answer(game);
        EXPECT_EQ(game.Amount(ECurrencyType::Cores), purchase.coresLeft) << purchase.name;
        EXPECT_EQ(game.Amount(ECurrencyType::BronzeKey), purchase.keys) << purchase.name;
        EXPECT_TRUE(purchase.top == Top::Bank ? game.IsOnTop<BankShopWindowPresenter>()
                                              : game.IsOnTop<RewardWindowPresenter>())
            << purchase.name;
        game.Play(2.5); // the thanks go by themselves, and take nothing with them
        EXPECT_TRUE(game.IsOnTop<BankShopWindowPresenter>()) << purchase.name;
        const bool isPoor = purchase.cores < 200;
        EXPECT_EQ(game.View<BankShopWindowPresenter>().hint.IsRunning(), isPoor) << purchase.name;
        game.windows.Back();
    }
}

// A shop that takes its time, as one behind a network does.
TEST(Purchases, WaitForASlowShopAndOutliveTheMenu) {
    struct SlowStore final : core::Implements<meta::IStore> {
        void Buy(const meta::ProductId&, const meta::PurchaseCallback& callback) override {
            finish.push_back(callback);
        }
        bool CanAfford(const meta::ProductId&) const override { return true; }
        std::vector<meta::PurchaseCallback> finish;
    } store;
    ShopGame game;
    Purchases purchases(game.windows, store);
    int bought = 0;
    const Purchase purchase{.Product = BronzeKeys, .OnBought = [&] { ++bought; }};
    purchases.Pay(purchase);
    purchases.Pay(purchase);
    purchases.Ask(purchase);
    EXPECT_EQ(store.finish.size(), 1u);
    EXPECT_TRUE(game.IsOnTop<PurchaseInProgressPresenter>());
    store.finish[0](BronzeKeys, meta::EPurchaseResult::Failure);
    EXPECT_TRUE(game.IsOnTop<PurchaseErrorWindowPresenter>());
    game.View<PurchaseErrorWindowPresenter>().ok.OnClick();
    EXPECT_TRUE(game.IsOnTop<MainWindowPresenter>());

    purchases.Pay(purchase);
    purchases.Dispose();
    store.finish[1](BronzeKeys, meta::EPurchaseResult::Success);
    EXPECT_EQ(bought, 0);
}

} // namespace app
