/*
 * Presses buttons and types numbers on the menu's debug panels, then checks what became of the
 * player's data, the settings or the drawn captions. Apart from the test that works on stored
 * profiles directly, each test starts its own Tester, opens a panel by name and finds buttons by
 * their exact caption. Many captions contain a current value, so they change after a press. The
 * number in a panel's field and the chosen item table outlive a Tester, so the tests that change
 * them set them back.
 */
#include "core/LogCapture.h"
#include "debugging/SavedProfiles.h"
#include "debugging/Tester.h"
#include "inventory/items/ItemDatabases.h"
#include "menu/tour/Table.h"
#include "menu/tour/TooltipStorage.h"
#include "meta/quests/Quests.h"
#include "meta/rewards/DailyReward.h"
#include "meta/rewards/LootBoxes.h"
#include "meta/rewards/Premium.h"
#include "meta/weapons/Upgrades.h"
#include "reports/AnalyticsController.h"
#include "shell/language/Translator.h"
#include "shell/notifications/Notifications.h"
#include "shell/saves/CloudSaves.h"
#include "shell/scenes/GameModeExitMediator.h"
#include "shell/settings/SettingsStores.h"

#include <gmock/gmock.h>

namespace debugging {

using core::Format;
using meta::ECurrencyType;

namespace {

meta::IPlayerLevelController& Levels(Tester& tester) {
    return tester.Get<meta::IPlayerLevelController>();
}
int32_t Amount(Tester& tester, ECurrencyType currency) {
    return tester.Get<meta::IInventory>().GetAmount(currency);
}
// Writes one group per quest, such as "Rookie 1/1 ", in the order in which the controller holds
// them. Callers compare only the beginning, so the first quest decides.
std::string QuestsOf(Tester& tester) {
    std::string text;
    for (const auto& quest : tester.Get<meta::QuestEntityController>().All()) {
        text += Format("{0} {1}/{2} ", quest->QuestModel.QuestGiverKind, quest->Progress(), quest->QuestModel.Goal);
    }
    return text;
}

/// A button on one of the menu's debug panels, and the player's state after it has been pressed.
struct Press {
    const char* panel;
    // Must equal the drawn text, including a value in parentheses: "Add Wins (0)" is found only
    // while the player has no wins.
    std::string caption;
    // Called before the press, after it and after a restart, so it must fetch its services from
    // the tester each time instead of keeping references.
    std::function<std::string(Tester&)> look;
    // Only the beginning of the expected text. "Daily 0/" leaves the goal open, and the space in
    // "50 " keeps a level such as 500 from matching.
    std::string found;
};

} // namespace

// Gives each button a new game, and expects the press to change the state, to lead to the expected
// text and to survive a restart.
TEST(MenuPanels, ChangeProgressPermanently) {
    const auto level = [](Tester& tester) { return Format("{0} {1}", Levels(tester).Level(), Levels(tester).Exp()); };
    const auto money = [](ECurrencyType currency) {
        return [=](Tester& tester) { return core::ToText(Amount(tester, currency)); };
    };
    // Reduces the weapons to a yes or no. A new player must own ten or fewer, or else the text
    // would be "True" before the press as well.
    const auto weapons = [](Tester& tester) {
        const auto& data = tester.Get<meta::IPlayerWeaponsController>().Data();
        return core::ToText(data.Weapons.size() > 10);
    };
    const auto armor = [](Tester& tester) {
        return core::ToText(tester.Get<meta::IInventory>().GetAmount(meta::TradeItemId("Armor.Rare")));
    };
    const auto wins = [](Tester& tester) { return core::ToText(GetPlayerWins(tester.Get<storage::IStatistics>())); };
    const auto day = [](Tester& tester) {
        return core::ToText(tester.Get<meta::IDailyRewardController>().GetCurrentReward().Day);
    };
    const auto premium = [](Tester& tester) {
        return core::ToText(tester.Get<meta::IPremiumAccountController>().IsActive());
    };
    const auto upgrade = [](Tester& tester) {
        return core::ToText(
            tester.Get<meta::IWeaponUpgradesController>().GetUpgradeLevel(meta::ItemId("Weapon.FX200")));
    };
    const auto ability = [](Tester& tester) {
        return core::ToText(tester.Get<meta::IAbilityUpgradesController>().GetUpgradeLevel(meta::AbilityId("Hunt")));
    };
    const auto learned = [](Tester& tester) {
        int count = 0;
        for (const menu::HangarTooltipGroupModel& group : tester.Get<menu::HangarTooltipConfig>().Groups) {
            count += tester.Get<menu::TooltipStorage>().GroupIsComplete(group.Group);
        }
        return core::ToText(count);
    };
    // The first caption contains the experience needed for the next level, so a game is started
    // just to read it. The lambda ends that game before the table is built.
    const int32_t neededExp = [] {
        Tester tester;
        return Levels(tester).Model().Exp;
    }();
    // For "level", the expected text is the level and then the experience: "2 1" is level 2 with 1
    // point. The Russian captions mean "Complete the current quest" and "Complete all rookie
    // quests"; after the second one, the list begins with a daily quest.
    const Press presses[] = {
        {"Progress", Format("Add Exp (0/{0})", neededExp), level, "1 50"},
        {"Progress", "Add Levels (1)", level, "2 1"},
        {"Progress", "Add Wins (0)", wins, "1"},
        {"Progress", "Add Cores", money(ECurrencyType::Cores), "5000"},
        {"Progress", "Add GoldKey", money(ECurrencyType::GoldKey), "10"},
        {"Progress", "Set next day", day, "2"},
        {"Progress", "Add premium days", premium, "True"},
        {"Progress", "Unlock weapons", weapons, "True"},
        {"Progress", "Set max player level", level, "50 "},
        {"Progress", "Unlock ALL", weapons, "True"},
        {"Supplies", "Armor.Rare (0)", armor, "1"},
        {"Quests", "Пройти текущий квест", QuestsOf, "Rookie 1/1"},
        {"Quests", "Пройти все квесты новичка", QuestsOf, "Daily 0/"},
        {"Tooltips", "False", learned, "1"},
        {"WeaponUpgr", "Weapon.FX200", upgrade, "1"},
        {"AbilityUpgr", "Hunt", ability, "2"},
    };
    for (const Press& press : presses) {
        // The parentheses make the right side a std::string first, because two plain C strings
        // can't be added.
        SCOPED_TRACE(press.panel + (" " + press.caption));
        Tester tester;
        SetPlayerRounds(tester.Get<storage::IStatistics>(), 1);
        // Starts from zero, so that the expected "5000" is exactly what the button adds.
        tester.Get<meta::IInventory>().Set(meta::ToTradeItem(ECurrencyType::Cores), 0);
        tester.Open(press.panel);
        const std::string before = press.look(tester);
        tester.Press(press.caption);
        const std::string after = press.look(tester);
        // Catches entries whose expected text would have matched without the press.
        EXPECT_NE(after, before);
        EXPECT_EQ(after.substr(0, press.found.size()), press.found);
        tester.Restart();
        EXPECT_EQ(press.look(tester), after) << "unchanged after a restart";
    }
}

TEST(MenuPanels, ClampTypedNumbers) {
    Tester tester;
    auto& money = tester.Get<meta::IInventory>();
    money.Set(meta::ToTradeItem(ECurrencyType::Cores), 25);
    tester.Open("Progress");
    // The amounts build on each other, starting from 25: 25 + 30 = 55, then 55 - 10 = 45. The "x"
    // leaves -10 in the field, which gives 35. The huge numbers end at 0 and at INT32_MAX, and
    // adding 1 to the latter must not wrap around.
    const struct {
        const char* typed; // text that isn't a number leaves the previous number in the field
        int32_t cores;
    } cases[] = {{"30", 55}, {"-10", 45}, {"x", 35}, {"-99999999999", 0}, {"99999999999", INT32_MAX}, {"1", INT32_MAX}};
    for (const auto& [typed, cores] : cases) {
        tester.Type("Add Cores", 170, typed);
        tester.Press("Add Cores");
        EXPECT_EQ(money.GetAmount(ECurrencyType::Cores), cores) << typed;
    }
    // Restores the default for later tests, because the panel remembers the number.
    tester.Type("Add Cores", 170, "5000");
    tester.Type("Add Levels (1)", 170, "0");
    tester.Press("Add Levels (1)");
    EXPECT_EQ(Levels(tester).Level(), 2) << "at least one level is added";
    // The caption shows the new level by now. Adding 100 to level 2 has to stop at 50, which the
    // caption pressed below confirms; one more press there changes nothing.
    tester.Type("Add Levels (2)", 170, "100");
    tester.Press("Add Levels (2)");
    tester.Play(2);
    tester.Press("Add Levels (50)");
    EXPECT_EQ(Levels(tester).Level(), 50);
}

TEST(MenuPanels, RestoreSavedPlayerData) {
    Tester tester;
    const int32_t cores = Amount(tester, ECurrencyType::Cores);
    Levels(tester).AddExp(60);
    tester.Open("PlayerData");
    // Stores the player with 60 experience points, before "Everything" replaces all progress with
    // a far advanced player.
    tester.Press("Save current state");
    tester.Press("Everything");
    tester.Play(2);
    tester.AwaitMenu();
    EXPECT_EQ(Levels(tester).Level(), 50);
    EXPECT_GE(Amount(tester, ECurrencyType::Cores), 1'000'000);

    // Reads the same settings as the panel does. There is one entry, so loading "Everything"
    // hasn't added another.
    const SavedProfiles kept(tester.Get<storage::StoredSettings>());
    ASSERT_EQ(kept.All().size(), 1u);
    const shell::PlayerData& before = *kept.All()[0].Data;
    EXPECT_EQ(before.Levels->Exp, 60);
    tester.Open("PlayerData");
    tester.Press(Format("{0} {1}", before.GetDescription(), before.DateTime));
    tester.Play(2);
    tester.AwaitMenu();
    EXPECT_EQ(Levels(tester).Level(), 1);
    EXPECT_EQ(Levels(tester).Exp(), 60);
    EXPECT_EQ(Amount(tester, ECurrencyType::Cores), cores);
}

// Needs no game, because SavedProfiles works on the settings alone. Each new SavedProfiles object
// shows what has really been stored.
TEST(MenuPanels, KeepUnreadablePlayerData) {
    constexpr const char* Key = "PlayerDataDebugPanelData";
    storage::StoredSettings settings;
    // Each list entry is a string that contains JSON of its own. The second one can't be parsed,
    // so it has no Data and keeps only its Text.
    settings.Set(Key, R"({"List":["{\"Levels\":{\"Level\":7}}","of a future game"]})");
    SavedProfiles kept(settings);
    ASSERT_EQ(kept.All().size(), 2u);
    EXPECT_EQ(kept.All()[0].Data->Levels->Level, 7) << "everything readable is loaded";
    EXPECT_FALSE(kept.All()[1].Data);
    // Removing the readable entry writes the list again, and the unreadable text must come through
    // this unchanged.
    kept.Remove(0);
    EXPECT_EQ(SavedProfiles(settings).All().at(0).Text, "of a future game");

    // Here the list as a whole is broken. Adding a profile must first move the broken text to a
    // numbered key, and the second round must not overwrite what the first one put aside.
    for (const char* damaged : {"[", "{"}) {
        settings.Set(Key, damaged);
        SavedProfiles(settings).Add({});
    }
    EXPECT_EQ(*settings.Find(std::string(Key) + ".damaged1"), "[");
    EXPECT_EQ(*settings.Find(std::string(Key) + ".damaged2"), "{");
    // The second broken text had replaced the list from the first round, so only the profile added
    // last is left.
    EXPECT_EQ(SavedProfiles(settings).All().size(), 1u);
}

TEST(MenuPanels, ClearAllPlayerData) {
    Tester tester;
    auto& settings = tester.Get<storage::StoredSettings>();
    // A setting apart from the player's progress, to show that clearing covers more than levels.
    settings.Set("PUSHES", "{}");
    Levels(tester).AddExp(60);
    tester.Play(2);
    tester.Open("Progress");
    tester.Press("Clear player prefs");
    EXPECT_EQ(settings.Find("PUSHES"), nullptr);
    Levels(tester).AddExp(7); // the menu still holds the old player's data in memory
    tester.Play(2);
    tester.Restart();
    // Neither the 60 points nor the 7 added after clearing may return, so the data still in memory
    // must not be saved on the way out.
    EXPECT_EQ(Levels(tester).Exp(), 0);
}

TEST(MenuPanels, SwitchToAnotherItemTable) {
    using inventory::InventoryDatabase;
    // The model id is static and would affect later tests. The destructor resets it even if
    // AwaitMenu throws, and runs after the Tester's, because this object is declared first.
    const struct Default {
        ~Default() { InventoryDatabase::SetModelId(""); }
    } afterwards;
    Tester tester;
    // Looks the database up on each call, because pressing "Deadly" leads to a newly loaded menu.
    const auto damage = [&] {
        return tester.Get<inventory::IWeaponItemsDatabase>().Get(inventory::ItemId("Weapon.FX200")).Damage;
    };
    const float usual = damage();
    tester.Open("ABTest");
    tester.Press("Deadly");
    tester.Play(2);
    tester.AwaitMenu();
    EXPECT_GT(damage(), usual);
    tester.Open("ABTest");
    EXPECT_TRUE(tester.Find("Current ABTest Name: Deadly"));
}

TEST(MenuPanels, SwitchTheLanguageAndScheduleNotifications) {
    Tester tester;
    tester.Open("Languages");
    tester.Press("German");
    EXPECT_EQ(tester.Get<shell::ITranslator>().CurrentLanguage(), "German");
    tester.Open("Pushes");
    // A cast to a reference throws std::bad_cast if the game uses another kind of notifications
    // here.
    const auto& device = dynamic_cast<shell::FileNotifications&>(tester.Get<shell::ILocalNotifications>());
    const size_t planned = device.CurrentPlan().Notifications.size();
    tester.Press("Test push (fires after 20)");
    EXPECT_EQ(device.CurrentPlan().Notifications.size(), planned + 1);
}

TEST(MenuPanels, ShowTheAnalyticsEventsThatWereSent) {
    Tester tester;
    tester.Open("Analytics");
    EXPECT_TRUE(tester.Find(Format("1/{0}", tester.Get<reports::DebugAnalyticsController>().Sent().size())));
    // The panel starts at the first event, so going back wraps around to the last one. The number
    // of events is read again, as more may have been sent since.
    tester.Press("Previous");
    const size_t sent = tester.Get<reports::DebugAnalyticsController>().Sent().size();
    EXPECT_TRUE(tester.Find(Format("{0}/{0}", sent)));
}

TEST(MenuPanels, LogExceptionsAndKeepWorking) {
    Tester tester;
    tester.Open("OtherTools");
    LogCapture log;
    // The second round shows that an exception neither disables the button nor stops the logging.
    for (int time = 0; time < 2; ++time) {
        tester.Press("Throw exception!");
        tester.Play(2);
        EXPECT_THAT(log.Take(), testing::Contains(testing::HasSubstr("TEST EXCEPTION!"))) << time;
        EXPECT_TRUE(tester.Find("Print root objects")) << "the panel still works";
    }
}

TEST(MenuPanels, AppearInTheNextSceneForTestersOrWhenAlwaysEnabled) {
    // The last argument installs the panels without asking for them, so the settings and the
    // nickname decide.
    Tester player({}, 120, false);
    const auto hasPanels = [&] { return player.game.Match().Find<DebugPanelsController>() != nullptr; };
    const auto enter = [&] {
        player.Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(game::EGameMode::Deathmatch);
        player.Play(200);
    };
    EXPECT_FALSE(hasPanels());
    // The two spellings differ only in case and must still match. The check comes after entering a
    // match, since panels are decided on for each scene.
    player.Get<shell::TesterSettings>().Nickname = "Inspector";
    player.Get<shell::ILocalPlayerProfileStorage>().SetPlayerNickname("INSPECTOR");
    enter();
    EXPECT_TRUE(hasPanels());
    player.Get<shell::IGameModeExitMediator>().Exit();
    player.AwaitMenu();
    EXPECT_TRUE(hasPanels());

    player.Get<shell::ILocalPlayerProfileStorage>().SetPlayerNickname("Somebody");
    enter();
    EXPECT_FALSE(hasPanels());
    // This setting wins over the nickname, which still belongs to nobody on the testers' side.
    player.Get<shell::TesterSettings>().DebugMenuState = shell::EDebugType::EnabledAlways;
    enter();
    EXPECT_TRUE(hasPanels());
}

TEST(MenuPanels, AreDrawnWithoutErrorsForNewAndAdvancedPlayers) {
    for (const char* player : {"New", "Everything"}) {
        Tester tester;
        tester.game.StartWithProfile(player);
        tester.Play(2);
        tester.AwaitMenu();
        // Starts after the menu has come, so that only errors logged while the panels are shown
        // count.
        LogCapture log;
        tester.Tools().ShowEach([&] { tester.Play(3); });
        for (const std::string& line : log.Take()) {
            EXPECT_FALSE(line.starts_with("[Error]")) << line;
        }
    }
}

} // namespace debugging
