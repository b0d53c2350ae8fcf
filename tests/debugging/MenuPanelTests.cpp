#include "core/HeardLog.h"
#include "debugging/Tester.h"
#include "inventory/items/ItemDatabases.h"
#include "menu/tour/TooltipStorage.h"
#include "meta/quests/Quests.h"
#include "meta/rewards/DailyReward.h"
#include "meta/rewards/LootBoxes.h"
#include "meta/rewards/Premium.h"
#include "meta/weapons/Upgrades.h"
#include "shell/language/Translator.h"
#include "shell/notifications/Notifications.h"
#include "shell/saves/CloudSaves.h"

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
std::string QuestsOf(Tester& tester) {
    std::string text;
    for (const auto& quest : tester.Get<meta::QuestEntityController>().All()) {
        text += Format("{0} {1}/{2} ", quest->QuestModel.QuestGiverKind, quest->Progress(), quest->QuestModel.Goal);
    }
    return text;
}

/// A button of the menu's panels, and what the player has once it was pressed.
struct Press {
    const char* panel;
    std::string caption;
    std::function<std::string(Tester&)> look;
    std::string found;
};

} // namespace

TEST(MenuPanels, ChangeWhatTheyNameForGood) {
    const auto level = [](Tester& tester) { return Format("{0} {1}", Levels(tester).Level(), Levels(tester).Exp()); };
    const auto money = [](ECurrencyType currency) {
        return [=](Tester& tester) { return core::ToText(Amount(tester, currency)); };
    };
    const auto weapons = [](Tester& tester) {
        const auto& data = tester.Get<meta::IPlayerWeaponsController>().Data();
        return core::ToText(data.Weapons.size() > 10);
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
    const auto learned = [](Tester& tester) {
        return core::ToText(
            tester.Get<menu::TooltipStorage>().GroupIsComplete(meta::EHangarTooltipGroup::BattleButton));
    };
    Tester first;
    const int32_t toNext = Levels(first).Model().Exp;
    const int32_t cores = Amount(first, ECurrencyType::Cores);
    const Press presses[] = {
        {"Progress", Format("Add Exp (0/{0})", toNext), level, "1 50"},
        {"Progress", "Add Levels (1)", level, "2 1"},
        {"Progress", "Add Wins (0)", wins, "1"},
        {"Progress", "Add Cores", money(ECurrencyType::Cores), core::ToText(cores + 5000)},
        {"Progress", "Add GoldKey", money(ECurrencyType::GoldKey),
         core::ToText(Amount(first, ECurrencyType::GoldKey) + 10)},
        {"Progress", "Set next day", day, "2"},
        {"Progress", "Add premium days", premium, "True"},
        {"Progress", "Unlock weapons", weapons, "True"},
        {"Progress", "Set max player level", level, ""},
        {"Progress", "Unlock ALL", weapons, "True"},
        {"Quests", "Пройти текущий квест", QuestsOf, ""},
        {"Tooltips", "False", learned, ""},
        {"WeaponUpgr", "Weapon.FX200", upgrade, "1"},
    };
    for (const Press& press : presses) {
        SCOPED_TRACE(press.panel + (" " + press.caption));
        Tester tester;
        SetPlayerRounds(tester.Get<storage::IStatistics>(), 1);
        tester.Open(press.panel);
        const std::string before = press.look(tester);
        tester.Press(press.caption);
        const std::string after = press.look(tester);
        EXPECT_NE(after, before);
        if (!press.found.empty()) {
            EXPECT_EQ(after, press.found);
        }
        tester.Restart();
        EXPECT_EQ(press.look(tester), after) << "also after a new start";
    }
}

} // namespace debugging
