/*
 * Drives the menu's shop and loot box windows as a player would, through button callbacks, taps
 * and keys, and checks the balances, the window on top and what is heard or drawn. The tests build
 * a fresh ShopGame, whose constructor fixes prices so that expected amounts can be worked out by
 * hand. They set balances with Own before opening a window, let time pass with Play so that
 * animations and timed closing can happen, and then read Amount, View and IsOnTop. The reward
 * tests open no window and ask the helpers for texts, pictures and chances directly.
 */
#include "app/menu/MenuGame.h"
#include "menu/rewards/RewardWindow.h"
#include "menu/shop/BankWindow.h"
#include "menu/shop/LootBoxOpenWindow.h"
#include "menu/shop/LootBoxPreviewWindow.h"
#include "menu/shop/LootBoxShopWindow.h"
#include "menu/shop/PurchasePopUps.h"
#include "meta/trade/InventoryController.h"

namespace app {

using namespace menu;
using meta::ECurrencyType;
using meta::EProductShelf;

namespace {

// The product whose price and content the tests know, because ShopGame rewrites its entry in the
// database.
const meta::ProductId BronzeKeys("pack.keys.Bronze");

/// A shop that sells five bronze keys for 200 Cores, and each box for five keys.
struct ShopGame : MenuGame {
    // The databases hand out const models, so their entries are changed in place through
    // const_cast. The member pack is already bound here, since member initialisers run before the
    // constructor's body.
    ShopGame() {
        for (const meta::LootBoxModel& box : Get<meta::ILootBoxModelDatabase>().Values()) {
            const_cast<meta::LootBoxModel&>(box).Price = 5;
        }
        pack.Price.Amount = 200;
        // Without a discount the price to pay is exactly Amount, so that 200 Cores are enough and
        // 199 aren't.
        pack.Discount = meta::Discount(0);
        pack.Outcome.at(0).Quantity = 5;
    }

    meta::IInventory& inventory = Get<meta::IInventory>();
    shell::WindowsController& windows = Get<shell::WindowsController>();
    // Refers to the database's entry, not to a copy, so a test that edits pack changes what the
    // shop offers.
    meta::Product& pack = const_cast<meta::Product&>(*Get<meta::IProductDatabase>().Get(BronzeKeys));

    int32_t Amount(ECurrencyType currency) { return inventory.GetAmount(currency); }
    // Replaces the balance instead of adding to it, so each case can start from a known amount.
    void Own(ECurrencyType currency, int32_t amount) { inventory.Set(meta::ToTradeItem(currency), amount); }
};

/// Returns the volumes of all sounds that are playing.
std::vector<float> RecordMix(MenuGame& game) {
    constexpr uint32_t MaxUses = 100; // greater than the number of times that any voice is reused in a test
    std::vector<float> volumes;
    for (uint32_t slot = 0; slot < platform::AudioMixer::VoiceCount; ++slot) {
        // A voice is looked up by slot and generation. The current generation of a slot isn't
        // known here, so all from 1 to 99 are tried.
        for (uint32_t generation = 1; generation < MaxUses; ++generation) {
            if (const platform::SoundParameters* parameters = game.game.Host().AudioMixer().Find({slot, generation})) {
                // Slots are visited in ascending order, so recordings of the same voices can be
                // compared element by element.
                volumes.push_back(parameters->volume);
            }
        }
    }
    return volumes;
}

} // namespace

TEST(Purchases, ExchangeMoneyForItemsAndReturnToTheShop) {
    // The window expected right after the answer, before a reward has had time to close.
    enum class Top { Bank, Reward };
    // Calls the callback instead of tapping, so that the case "twice" can trigger the button again
    // after the first answer has been handled.
    const auto yes = [](ShopGame& game) { game.View<PurchasePopUpWindowPresenter>().yes.OnClick(); };
    // The number after the name is the balance before the purchase; coresLeft and keys are the
    // balances after it. At a price of 200, a balance of 250 leaves 50, 200 leaves 0, and 199
    // stays untouched and brings no keys.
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
        {"no", 250, [](ShopGame& game) { game.PressKey(platform::Key::Escape); }, 250, 0, Top::Bank},
        {"twice", 600,
         [&](ShopGame& game) {
             // Two clicks must pay for one pack: 600 - 200 = 400 Cores and 5 keys, not 200 Cores
             // and 10 keys.
             yes(game);
             yes(game);
         },
         400, 5, Top::Reward},
        {"closed in the middle", 250,
         [&](ShopGame& game) {
             // Going back closes the reward early, which must not undo the purchase.
             yes(game);
             game.windows.Back();
         },
         50, 5, Top::Bank},
    };
    ShopGame game;
    bool isHeard = false;
    // Locals are destroyed in reverse order, so this lifetime ends while isHeard and the game
    // still exist.
    core::Lifetime subscriptions;
    // The flag stays set if other sounds follow, because results are combined with |=.
    game.Get<shell::ISoundController>().OnDebugSoundPlay.Subscribe(
        subscriptions, [&](const shell::DebugSoundData& sound) { isHeard |= sound.ClipName == "Unlock"; });
    for (const auto& purchase : cases) {
        game.Own(ECurrencyType::Cores, purchase.cores);
        game.Own(ECurrencyType::BronzeKey, 0);
        game.windows.Window<BankShopWindowPresenter, MessageShowTab>().Open({EProductShelf::Keys});
        game.Play(0.3);
        // Takes the first buy button in the row. On the Keys shelf this has to be the pack of
        // bronze keys, or the expected amounts would be wrong.
        game.View<BankShopWindowPresenter>()
            .row.content->Object()
            .FindInChildren<BankProductButton>()
            ->buy.button.OnClick();
        // The answers use the view of this question, so there is no point in going on without it.
        ASSERT_TRUE(game.IsOnTop<PurchasePopUpWindowPresenter>()) << purchase.name;
        game.Play(0.3);
        purchase.answer(game);
        EXPECT_EQ(game.Amount(ECurrencyType::Cores), purchase.coresLeft) << purchase.name;
        EXPECT_EQ(game.Amount(ECurrencyType::BronzeKey), purchase.keys) << purchase.name;
        // Reads the flag and clears it for the next case. The sound has to be heard exactly when
        // keys were received.
        EXPECT_EQ(std::exchange(isHeard, false), purchase.keys > 0) << purchase.name;
        EXPECT_TRUE(purchase.top == Top::Bank ? game.IsOnTop<BankShopWindowPresenter>()
                                              : game.IsOnTop<RewardWindowPresenter>())
            << purchase.name;
        game.Play(2.5); // the window with the reward closes by itself, but no other window does
        EXPECT_TRUE(game.IsOnTop<BankShopWindowPresenter>()) << purchase.name;
        // The same limit as the price in ShopGame, so of all cases the one with 199 Cores expects
        // the hint.
        const bool isUnaffordable = purchase.cores < 200;
        EXPECT_EQ(game.View<BankShopWindowPresenter>().hint.IsRunning(), isUnaffordable) << purchase.name;
        game.windows.Back();
    }
}

// The first press on "no" closes the question, and the next one at the same place would land on a
// card of the shop. A press 0.1 seconds later must be ignored, but one about 0.5 seconds after the
// first must work again.
TEST(Purchases, IgnoreTheSecondHalfOfADoubleClick) {
    ShopGame game;
    game.Own(ECurrencyType::Cores, 10000);
    game.windows.Window<BankShopWindowPresenter, MessageShowTab>().Open({EProductShelf::Keys});
    game.Play(0.5);
    const platform::Interface& screen = game.game.Host().Interface();
    const auto cards = game.View<BankShopWindowPresenter>().row.content->Object().FindAllInChildren<platform::Card>();
    PurchasePopUpWindowView& question = game.View<PurchasePopUpWindowPresenter>();
    // Both areas are compared in screen coordinates, because the button and the cards belong to
    // different windows.
    const auto isOverACard = [&](const platform::Control& button) {
        return std::ranges::any_of(cards, [&](const platform::Card* card) {
            return card->Area().Contains(button.Area().ToScreen(button.Area().LocalBox().Middle()));
        });
    };
    game.Tap(*cards.front());
    game.Play(0.5);
    ASSERT_TRUE(game.IsOnTop<PurchasePopUpWindowPresenter>());
    // The test means something only if a card lies behind the button. The layout decides that, so
    // a failure prints the width of the screen.
    ASSERT_TRUE(isOverACard(question.no)) << screen.Screen().x;
    game.Tap(question.no);
    game.Play(0.1);
    game.Tap(question.no);
    EXPECT_TRUE(game.IsOnTop<BankShopWindowPresenter>());
    game.Play(0.4);
    game.Tap(question.no);
    EXPECT_TRUE(game.IsOnTop<PurchasePopUpWindowPresenter>()) << "the press hits the card behind the closed question";
}

TEST(Purchases, ListEverythingInAPack) {
    ShopGame game;
    // The pack already holds 5 bronze keys from ShopGame. The text of the question has to list all
    // three entries in this order, one per line.
    game.pack.Outcome.push_back({meta::TradeItemId("currency.SilverKey"), meta::ETradeItemType::Key, "", 3});
    // For premium the quantity is a number of days, so the text says "7 days" and not "x7".
    game.pack.Outcome.push_back({meta::TradeItemId("premium.Day"), meta::ETradeItemType::Premium, "", 7});
    game.windows.Window<BankShopWindowPresenter, MessageShowTab>().Open({EProductShelf::Offers});
    game.Play(0.5);
    const platform::Tabs& tabs = game.View<BankShopWindowPresenter>().tabs;
    // The message passed to Open chooses the shelf, so the label of the selected tab shows whether
    // the shop went there.
    const auto& offers = tabs[static_cast<size_t>(tabs.Selected())];
    EXPECT_EQ(offers.Object().FindInChildren<platform::Text>()->Get(), "Offers");
    game.View<BankShopWindowPresenter>()
        .row.content->Object()
        .FindInChildren<BankProductButton>()
        ->buy.button.OnClick();
    EXPECT_EQ(game.View<PurchasePopUpWindowPresenter>().amount.Get(), "Bronze key x5\nSilver key x3\nPremium 7 days");

    game.pack.Id = meta::ProductId("Windows/Bank"); // a text whose key is the product's id is used as its name
    EXPECT_EQ(game.Get<RewardInfoHelper>().GetProductName(game.pack).ToText(), "Shop");
}

TEST(Purchases, WaitForASlowStoreAndIgnoreItsAnswerAfterTheMenuCloses) {
    // Holds back its answer until the test calls a stored callback, which gives the test control
    // over the time between a payment and its result.
    struct SlowStore final : core::Implements<meta::IStore> {
        void Buy(const meta::ProductId&, const meta::PurchaseCallback& callback) override {
            finish.push_back(callback);
        }
        bool CanAfford(const meta::ProductId&) const override { return true; }
        bool IsOffered(const meta::Product&) const override { return true; }
        std::vector<meta::PurchaseCallback> finish;
    } store;
    ShopGame game;
    // Built by hand so that it pays through the slow store, while windows, products and sounds
    // come from the game.
    Purchases purchases(game.windows, game.Get<meta::IProductDatabase>(), store, game.Get<shell::IUiSoundController>());
    int bought = 0;
    const Purchase purchase{.Product = BronzeKeys, .OnBought = [&] { ++bought; }};
    purchases.Pay(purchase);
    // While the first payment is pending, neither another Pay nor Ask may reach the store, so
    // three calls leave one callback.
    purchases.Pay(purchase);
    purchases.Ask(purchase);
    EXPECT_EQ(store.finish.size(), 1u);
    EXPECT_TRUE(game.IsOnTop<PurchaseInProgressPresenter>());
    // A failure leads from the progress window to an error, and its button back to the main
    // window, so nothing remains open.
    store.finish[0](BronzeKeys, meta::EPurchaseResult::Failure);
    EXPECT_TRUE(game.IsOnTop<PurchaseErrorWindowPresenter>());
    game.View<PurchaseErrorWindowPresenter>().ok.OnClick();
    EXPECT_TRUE(game.IsOnTop<MainWindowPresenter>());

    // Reaches the store as callback 1, which also proves that the failure has ended the first
    // payment.
    purchases.Pay(purchase);
    // Disposing before the answer arrives is what happens if the menu closes during a payment. The
    // late success must not call OnBought.
    purchases.Dispose();
    store.finish[1](BronzeKeys, meta::EPurchaseResult::Success);
    EXPECT_EQ(bought, 0);
}

// An owned box goes before an affordable one, and gold before silver before bronze. With one
// bronze box and 5 gold keys, the shop starts with bronze, although the keys would pay for a gold
// crate.
TEST(LootBoxes, ShopStartsWithTheBestOwnedBoxOrElseTheBestAffordableOne) {
    using enum meta::ELootBoxType;
    const struct {
        // Both arrays are indexed by the type of the box, in the order bronze, silver, gold.
        std::array<int32_t, 3> boxes;
        std::array<int32_t, 3> keys;
        meta::ELootBoxType first;
        bool canOpen;
    } cases[] = {
        {{0, 0, 0}, {0, 0, 0}, Gold, false},  {{1, 0, 0}, {0, 0, 5}, Bronze, true},
        {{1, 1, 0}, {0, 0, 0}, Silver, true}, {{0, 0, 0}, {5, 5, 4}, Silver, true},
        {{0, 0, 0}, {5, 0, 0}, Bronze, true}, {{0, 0, 0}, {3, 0, 2}, Bronze, false},
    };
    ShopGame game;
    for (const auto& player : cases) {
        // The cases share one game, so all six balances are set again each time.
        for (const auto type : {Bronze, Silver, Gold}) {
            game.Own(meta::LootBoxToCurrency(type), player.boxes[static_cast<size_t>(type)]);
            game.Own(meta::LootBoxToKeyCurrency(type), player.keys[static_cast<size_t>(type)]);
        }
        game.windows.Window<LootBoxShopWindowPresenter>().Open();
        const LootBoxShopWindowView& view = game.View<LootBoxShopWindowPresenter>();
        EXPECT_EQ(view.name.Get(), player.first == Gold     ? "Gold crate"
                                   : player.first == Silver ? "Silver crate"
                                                            : "Bronze crate");
        EXPECT_EQ(view.lootBox.getKeys.IsRunning(), !player.canOpen);
        game.windows.Back();
    }
}

// The player owns one box and the price of one more. If the covered window opened a box again when
// it reappeared, these 5 keys would be spent.
TEST(LootBoxes, OpenOncePerPress) {
    ShopGame game;
    game.Own(ECurrencyType::BronzeLootBox, 1);
    game.Own(ECurrencyType::BronzeKey, 5);
    game.windows.Window<LootBoxShopWindowPresenter>().Open();
    game.View<LootBoxShopWindowPresenter>().lootBox.open.OnClick();
    ASSERT_TRUE(game.IsOnTop<LootBoxOpenWindowPresenter>());
    game.windows.Window<PurchaseErrorWindowPresenter>().Open(); // another window covers the box that is being opened
    game.Play(0.3);
    game.windows.Back();
    game.Play(8);
    EXPECT_EQ(game.Amount(ECurrencyType::BronzeLootBox), 0);
    // At least 5 and not exactly 5, which leaves room for keys in the reward.
    EXPECT_GE(game.Amount(ECurrencyType::BronzeKey), 5);

    game.Own(ECurrencyType::BronzeKey, 5);
    LootBoxOpenWindowView& view = game.View<LootBoxOpenWindowPresenter>();
    ASSERT_TRUE(view.more.openForKeys.button.IsRunning());
    view.more.openForKeys.button.OnClick();
    // The price has to be taken during the click, before any time passes.
    EXPECT_LT(game.Amount(ECurrencyType::BronzeKey), 5);
    // With neither boxes nor keys left, the window must offer no further opening once the
    // animation is over.
    game.Own(ECurrencyType::BronzeKey, 0);
    game.Play(8);
    EXPECT_FALSE(view.more.openForKeys.button.IsRunning() || view.more.open.IsRunning());
    game.PressKey(platform::Key::Escape);
    EXPECT_TRUE(game.IsOnTop<LootBoxShopWindowPresenter>());
}

TEST(LootBoxes, CanAllBeOpenedByPressingEnter) {
    // Once an arrow key has shown the selection, Enter may act on the selected control instead of
    // the default button. Both ways must open all boxes.
    for (const bool usesArrows : {false, true}) {
        ShopGame game;
        game.Own(ECurrencyType::BronzeLootBox, 2);
        // The keys would pay for 50 / 5 = 10 more boxes. Pressing Enter repeatedly must not buy
        // any, hence the check for at least 50 at the end.
        game.Own(ECurrencyType::BronzeKey, 50);
        game.windows.Window<LootBoxShopWindowPresenter>().Open();
        game.Play(0.5);
        if (usesArrows) {
            game.PressKey(platform::Key::Right); // shows the selection
        }
        game.PressKey(platform::Key::Enter);
        ASSERT_TRUE(game.IsOnTop<LootBoxOpenWindowPresenter>());
        // The limit ends the loop if the window doesn't close; 60 presses leave it at least 24
        // seconds.
        for (int presses = 0; presses < 60 && game.IsOnTop<LootBoxOpenWindowPresenter>(); ++presses) {
            game.PressKey(platform::Key::Enter);
            game.Play(0.4);
        }
        EXPECT_FALSE(game.IsOnTop<LootBoxOpenWindowPresenter>());
        EXPECT_EQ(game.Amount(ECurrencyType::BronzeLootBox), 0);
        EXPECT_GE(game.Amount(ECurrencyType::BronzeKey), 50);
    }
}

TEST(LootBoxes, StopSoundsAndEffectsWheneverTheirWindowCloses) {
    ShopGame game;
    game.Play(1);
    const std::vector<float> music = RecordMix(game);
    ASSERT_EQ(music.size(), 1u);
    // Closes the window after 0 to 5.9 seconds, in steps of a tenth, to interrupt the opening at
    // many different stages.
    for (int tenths = 0; tenths < 60; ++tenths) {
        game.Own(ECurrencyType::GoldLootBox, 1);
        OpenLootBox(game.windows, game.Get<meta::ILootBoxController>(), meta::ELootBoxType::Gold);
        // A copy made before the animation starts. It must still match after closing, so the
        // reward is neither lost nor granted late or twice.
        const auto owned = game.Get<meta::Stored<meta::InventoryData>>().Get()._values;
        game.Play(tenths / 10.0);
        game.windows.Back();
        game.Play(0.3);
        EXPECT_EQ(game.Get<meta::Stored<meta::InventoryData>>().Get()._values, owned) << tenths;
        // The volumes have to match too, so music that was lowered for the opening must be back at
        // its old level.
        EXPECT_EQ(RecordMix(game), music) << tenths;
        for (const auto& root : game.game.Host().Tree().ActiveScene().Roots()) {
            for (const platform::ParticleSystem* light : root->FindAllInChildren<platform::ParticleSystem>()) {
                EXPECT_FALSE(light->IsRunning() && light->IsAlive()) << tenths;
            }
            for (const LootBoxItemView* card : root->FindAllInChildren<LootBoxItemView>()) {
                EXPECT_FALSE(card->IsRunning()) << tenths;
            }
        }
    }
}

TEST(LootBoxes, StopTheirAnimationWhenTheMenuCloses) {
    ShopGame game;
    game.Own(ECurrencyType::GoldLootBox, 1);
    OpenLootBox(game.windows, game.Get<meta::ILootBoxController>(), meta::ELootBoxType::Gold);
    game.Play(1);
    game.Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(game::EGameMode::Deathmatch);
    game.Play(3); // an animation that continued would access a destroyed menu
    EXPECT_FALSE(game.IsInMenu());
}

TEST(Rewards, AreLabelledWithTheKindOfItem) {
    ShopGame game;
    using enum meta::ERewardType;
    // The type alone doesn't decide the label: the three abilities differ only in their ids, and
    // yet are an ability, a perk and a movement.
    const struct {
        meta::ERewardType type;
        const char* id;
        const char* kind;
    } rows[] = {{WeaponSkin, "HeavyRain.Skin.Forest", "Skin"},
                {WeaponSkin, "HeavyRain.Grip.Front", "Attachment"},
                {Consumables, "Consumable.SimpleGrenade", "Equipment"},
                {Consumables, "Armor.Common", "Armour"},
                {Ability, "Hunt", "Ability"},
                {Ability, "Passive.Agility", "Perk"},
                {Ability, "Sprint", "Movement"}};
    for (const auto& row : rows) {
        EXPECT_EQ(game.Get<RewardInfoHelper>().GetKind(row.type, row.id).ToText(), row.kind) << row.id;
    }
}

TEST(Rewards, ShowLongItemsDiagonally) {
    ShopGame game;
    using enum meta::ERewardType;
    const struct {
        meta::ERewardType type;
        const char* id;
        bool isDiagonal;
    } rows[] = {{Weapon, "Weapon.HeavyRain", true},
                {WeaponSkin, "HeavyRain.Skin.Forest", true},
                {WeaponSkin, "HeavyRain.Grip.Front", true},
                {WeaponSkin, "MeleeKatana.Blade.Serrated", true},
                {WeaponSkin, "HeavyRain.Muzzle.Brake", false}};
    for (const auto& row : rows) {
        // A turn of 49 makes the picture diagonal. Attachments differ here: the grip and the blade
        // are turned, the muzzle isn't.
        EXPECT_EQ(game.Get<RewardInfoHelper>().GetItemPicture(row.type, row.id).turn, row.isDiagonal ? 49 : 0)
            << row.id;
    }
}

TEST(Rewards, HaveANameAndAnImage) {
    ShopGame game;
    const auto& cards = game.Get<RewardItemViewBuilder>();
    // A text that can't be found would show its id or key, so the displayed name and kind have to
    // differ from these.
    const auto check = [&](meta::ERewardType type, const std::string& id) {
        const RewardContent content = cards.Build(type, id, 1);
        EXPECT_TRUE(content.card.picture.icon || content.card.picture.texture) << id;
        EXPECT_NE(content.card.name.ToText(), id);
        EXPECT_NE(content.kind.ToText(), content.kind.Key()) << id;
    };
    // Goes through the databases themselves, so items added there later are checked without a
    // change here.
    for (const auto& box : game.Get<meta::ILootBoxModelDatabase>().Values()) {
        for (const meta::LootBoxItemModel& item : box.Items) {
            check(item.RewardType, item.ItemId);
        }
    }
    for (const meta::DailyRewardModel& day : game.Get<meta::DailyRewardDatabaseAsset>().Models) {
        check(day.RewardType, day.ItemId);
    }
}

// The chances shown must be those of the next box, which depend on earlier bad luck.
TEST(LootBoxes, ShowTheirTrueChances) {
    ShopGame game;
    const auto& info = game.Get<RewardInfoHelper>();
    auto& calculator = game.Get<meta::LootBoxRewardCalculator>();
    constexpr int Boxes = 10'000;
    for (const int badLuck : {0, 4, 16}) {
        // Replaces the whole list, so nothing from the previous round remains.
        game.Get<meta::Stored<meta::PlayerLootBoxProgressData>>().Data().Datas = {
            {meta::ELootBoxType::Silver, meta::EColumnType::Left, badLuck},
            {meta::ELootBoxType::Silver, meta::EColumnType::Center, badLuck}};
        // Both maps use the column and the displayed text as key. Rewards that read the same in
        // one column are added up, as a player can't tell them apart.
        std::map<std::pair<meta::EColumnType, std::string>, float> said, drawn;
        std::map<meta::EColumnType, float> sums;
        for (const RewardChance& chance : info.GetChances(meta::ELootBoxType::Silver)) {
            said[{chance.column, chance.name.ToText()}] += chance.percent;
            sums[chance.column] += chance.percent;
        }
        for (const auto& [column, sum] : sums) {
            EXPECT_NEAR(sum, 100, 0.01f);
        }
        // The bad luck isn't set again between draws, so the comparison relies on
        // GetLootBoxRewards leaving the stored progress as it is.
        for (int i = 0; i < Boxes; ++i) {
            for (const meta::LootBoxReward& reward : calculator.GetLootBoxRewards(meta::ELootBoxType::Silver)) {
                LocalisedText name = info.GetItemName(reward.RewardType, reward.ItemId);
                if (reward.Amount > 1) {
                    // Has to produce the same text as GetChances does for several items, or the
                    // keys of the two maps wouldn't match.
                    name = {"Reward.Several", {{"name", name}, {"amount", reward.Amount}}};
                }
                // Each reward adds 100 / 10,000 = 0.01 percent, so 2,500 hits make 25.
                drawn[{reward.ColumnType, name.ToText()}] += 100.0f / Boxes;
            }
        }
        for (const auto& [reward, chance] : said) {
            // A share measured with 10,000 independent draws has a standard deviation of at most
            // 0.5 percentage points, so a tolerance of 2 leaves room for chance. A reward that
            // wasn't drawn counts as 0.
            EXPECT_NEAR(drawn[reward], chance, 2) << reward.second << " after " << badLuck;
        }
    }
}

} // namespace app
