/*
 * Draws debug panels that change a player's progress: experience, wins, currencies, items, quests,
 * upgrades and tooltips. Each panel is a function object that draws and acts in one pass: a button
 * call returns true when it is pressed, and the change is made right there through the controller
 * passed in. Numbers typed by the user live in the fields of the panels, or in a static map, and
 * so last between passes. Progress and Quests split their work into LayOut methods, and both
 * upgrade panels share one template.
 */
#include "debugging/panels/Panel.h"
#include "debugging/panels/Panels.h"
#include "inventory/ItemsConst.h"
#include "menu/tour/HangarTooltipController.h"
#include "meta/quests/QuestGivers.h"
#include "meta/quests/QuestTracker.h"
#include "meta/rewards/AllItemsGranter.h"
#include "meta/rewards/DailyReward.h"
#include "meta/rewards/LootBoxes.h"
#include "meta/rewards/Premium.h"
#include "meta/weapons/Upgrades.h"
#include "storage/IDataService.h"
#include "storage/Statistics.h"
#include "storage/StoredSettings.h"

// Panels for changing a player's progress without having to play for it.

namespace debugging {

using meta::ECurrencyType;
using meta::EQuestGiverKind;

namespace {

constexpr float ButtonWidth = 170;

/// Formats a duration as "05:03:09", without whole days, or as "01:05:03:09" with days. Negative durations become zero.
std::string ClockText(std::chrono::milliseconds time, bool hasDays = false) {
    // Rounds down before the limit is applied: 1,999 ms become 1 second, and -1 ms becomes -1
    // second and then 0.
    const int64_t seconds = std::max<int64_t>(std::chrono::floor<std::chrono::seconds>(time).count(), 0);
    // For 104,589 seconds this gives 05:03:09, because 29 hours modulo 24 leave 5. The day dropped
    // here is put in front only when hasDays is set.
    const std::string ofDay =
        core::Format("{0:D2}:{1:D2}:{2:D2}", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
    return hasDays ? core::Format("{0:D2}:{1}", seconds / (24 * 3600), ofDay) : ofDay;
}

struct Progress {
    int32_t exp = 50;
    int32_t levels = 1;
    int32_t wins = 1;
    int32_t premiumDays = 1;
    bool isCleared = false;
    /// The last amounts entered. They are kept until the program ends, even after the menu closes.
    static inline std::map<ECurrencyType, int32_t> amounts{{ECurrencyType::Cores, 5000},
                                                           {ECurrencyType::BronzeKey, 10},
                                                           {ECurrencyType::SilverKey, 10},
                                                           {ECurrencyType::GoldKey, 10}};

    void operator()(Gui& gui, meta::IPlayerLevelController& level, storage::IStatistics& statistics,
                    meta::IInventory& inventory, meta::IDailyRewardController& daily,
                    meta::IPremiumAccountController& premium, meta::AllItemsGranter& goods, storage::IDataService& data,
                    storage::StoredSettings& settings) {
        LayOutLevel(gui, level);
        LayOutWins(gui, statistics);
        gui.Space(10);
        for (auto& [currency, amount] : amounts) {
            if (gui.NumberButton(core::Format("Add {0}", currency), amount)) {
                Change(inventory, currency, amount);
            }
        }
        gui.Space(5);
        // Rounds played count here, not wins, so a player who has lost every battle still gets the
        // controls.
        LayOutDailyReward(gui, daily, GetPlayerRounds(statistics) > 0);
        LayOutPremium(gui, premium);
        gui.Space(5);
        LayOutGoods(gui, level, goods);
        gui.Space(10);
        const char* reason = isCleared ? "Cleared; restart the game." : "";
        // A button with an empty reason can be pressed; otherwise the reason tells why it can't.
        if (gui.ButtonUnless(reason, "Clear player prefs", ButtonWidth)) {
            data.Clear();
            settings.Clear();
            data.Finish(); // prevents code that is still running from saving any of it again
            isCleared = true;
        }
    }

    void LayOutLevel(Gui& gui, meta::IPlayerLevelController& level) {
        if (gui.NumberButton(core::Format("Add Exp ({0}/{1})", level.Exp(), level.Model().Exp), exp)) {
            level.AddExp(exp);
        }
        if (gui.NumberButton(core::Format("Add Levels ({0})", level.Level()), levels)) {
            // The sum is made in 64 bits so that a large entry can't overflow, and the limit keeps
            // the loop from waiting for a level that doesn't exist: level 58 plus 5 with a limit
            // of 60 gives 60.
            const int64_t wanted = std::min<int64_t>(level.LevelLimit, int64_t{level.Level()} + levels);
            do { // at least one level
                // Model is read anew in each round, since the experience needed may differ from
                // level to level.
                level.AddExp(level.Model().Exp + 1);
            } while (level.Level() < wanted);
        }
    }

    void LayOutWins(Gui& gui, storage::IStatistics& statistics) {
        const int32_t won = GetPlayerWins(statistics);
        // The button comes first in the condition, so it is drawn whatever the number is; zero and
        // negative entries do nothing.
        if (gui.NumberButton(core::Format("Add Wins ({0})", won), wins) && wins > 0) {
            // Adds no more than still fits: with 2,147,483,640 wins, an entry of 50 adds 7.
            SetPlayerWins(statistics, won + std::min(wins, std::numeric_limits<int32_t>::max() - won));
        }
    }

    // Remove is given the amount without its sign: an entry of -5 removes 5, and 0 removes 0.
    static void Change(meta::IInventory& inventory, ECurrencyType currency, int32_t amount) {
        if (amount > 0) {
            inventory.Add(currency, amount);
        } else {
            // The smallest int32_t has no positive counterpart.
            const int32_t most = std::numeric_limits<int32_t>::max();
            inventory.Remove(currency, amount < -most ? most : -amount);
        }
    }

    static void LayOutDailyReward(Gui& gui, meta::IDailyRewardController& daily, bool hasPlayed) {
        if (!hasPlayed) {
            gui.Label("Daily reward is not available.");
            return gui.Label("Player have not played any battles.");
        }
        {
            // The group lasts until the end of the block, which closes this row before the next
            // one begins.
            const Gui::Group row = gui.Row();
            if (gui.Button("Reset daily reward", ButtonWidth)) {
                daily.ResetTimerCheat();
            }
            gui.Label(ClockText(daily.TimeRemains()));
        }
        const Gui::Group row = gui.Row();
        if (gui.Button("Set next day", ButtonWidth)) {
            daily.SetNextDayCheat();
        }
        // Read after the button has been handled, so that a press can show in the label in the
        // same pass.
        const meta::DailyRewardModel& next = daily.GetCurrentReward();
        gui.Label(core::Format("Week: {0}. Day: {1}", next.Week, next.Day));
    }

    void LayOutPremium(Gui& gui, meta::IPremiumAccountController& premium) {
        const Gui::Group row = gui.Row();
        if (gui.NumberButton("Add premium days", premiumDays, ButtonWidth, 26)) {
            premium.AddDays(premiumDays);
        }
        gui.Label(premium.IsActive() ? ClockText(premium.TimeRemains(), true) : "Not active");
    }

    static void LayOutGoods(Gui& gui, meta::IPlayerLevelController& level, meta::AllItemsGranter& goods) {
        if (gui.Button("Unlock weapons", ButtonWidth)) {
            goods.GiveWeapons();
        }
        if (gui.Button("Unlock weapon attachments", ButtonWidth)) {
            goods.GiveAttachments();
        }
        if (gui.Button("Unlock character skins", ButtonWidth)) {
            goods.GiveCharacterSkins();
        }
        constexpr int32_t Everything = std::numeric_limits<int32_t>::max();
        if (gui.Button("Set max player level", ButtonWidth)) {
            level.AddExp(Everything);
        }
        gui.Space(5);
        if (gui.Button("Unlock ALL", ButtonWidth)) {
            level.AddExp(Everything);
            goods.GiveWeapons();
            goods.GiveAttachments();
            goods.GiveCharacterSkins();
        }
    }
};

struct LootBoxes {
    void operator()(Gui& gui, meta::ILootBoxController& boxes) const {
        using enum meta::ELootBoxType;
        gui.Space(20);
        for (const auto type : {Bronze, Silver, Gold}) {
            // Asked again on each pass, so the button is disabled in the pass after the last box
            // of its kind is opened.
            const char* reason = boxes.CanOpenLootBox(type) ? "" : "You have no such box.";
            if (gui.ButtonUnless(reason, core::Format("Open {0} LootBox", type), 150)) {
                boxes.OpenLootBox(type);
            }
        }
    }
};

/// Gives the player armour and consumables.
struct Supplies {
    int32_t amount = 1;

    void operator()(Gui& gui, const meta::IProductShelfDatabase& products, meta::IInventory& inventory) {
        {
            const Gui::Group row = gui.Row();
            gui.Label("Amount to give:");
            gui.Number(amount, 60);
        }
        std::vector<meta::TradeItemId> shown; // so that items sold in packs of several sizes are listed only once
        for (const auto shelf : {meta::EProductShelf::Armor, meta::EProductShelf::Consumables}) {
            for (const meta::Product* product : products.OnShelf(shelf)) {
                const meta::TradeItemId& good = product->Outcome.front().Id; // every product has at least one outcome
                // Only the first outcome is compared. If one item is sold in packs of 1, 5 and 10,
                // the first pack adds a button and the other two are skipped.
                if (std::ranges::count(shown, good) > 0) {
                    continue;
                }
                shown.push_back(good);
                if (gui.Button(core::Format("{0} ({1})", good, inventory.GetAmount(good)), PanelWidth)) {
                    // Gives the amount entered above, whatever the size of the pack, and takes no
                    // payment.
                    inventory.Add(good, amount);
                }
            }
        }
    }
};

/// Completes quests and edits their progress. The main buttons are labelled in Russian, for the game designers.
struct Quests {
    bool showsEditor = false;
    // Shared by both editors, so a change under one title also applies to the other.
    int32_t step = 1;

    void operator()(Gui& gui, meta::QuestEntityController& quests, meta::QuestTracker& tracker,
                    meta::DailyQuestGiver& daily, meta::QuestDataStorage& stored) {
        // Completed quests take no further progress, but a negative quantity still gets through,
        // so that they can be lowered or reset. Each change is saved at once.
        const auto raise = [&](const std::shared_ptr<meta::QuestEntity>& quest, int32_t quantity) {
            if (quantity < 0 || !quest->IsCompleted()) {
                tracker.AddProgress(*quest, quantity);
                stored.SaveProgress(false);
            }
        };
        LayOutWhole(gui, quests, daily, stored, raise);
        if (gui.Button("Редактировать прогресс", PanelWidth)) {
            showsEditor = !showsEditor;
        }
        if (showsEditor) {
            LayOutEditor(gui, "RookieQuests", quests.GetQuestEntities(EQuestGiverKind::Rookie), raise);
            LayOutEditor(gui, "DailyQuests", quests.GetQuestEntities(EQuestGiverKind::Daily), raise);
        }
    }

    // Handles the rookie quests until they are marked as complete, and the daily quests from then
    // on. The flag is read once at the start, so the buttons follow a change only in the next
    // pass.
    static void LayOutWhole(Gui& gui, meta::QuestEntityController& quests, meta::DailyQuestGiver& daily,
                            meta::QuestDataStorage& stored, const auto& raise) {
        const bool isNew = !quests.IsRookieQuestsCompleted();
        const auto present = quests.GetQuestEntities(isNew ? EQuestGiverKind::Rookie : EQuestGiverKind::Daily);
        const auto open =
            std::ranges::find_if(present, [](const auto& quest) { return quest->Progress() < quest->QuestModel.Goal; });
        // An iterator at the end must not be dereferenced. Giving a reason in that case ensures
        // this, as ButtonUnless then reports no press.
        if (gui.ButtonUnless(open == present.end() ? "There is no active quest." : "", "Пройти текущий квест",
                             PanelWidth)) {
            // Passes the whole goal and not the remainder: at 3 of 10 it asks for 10 more.
            raise(*open, (*open)->QuestModel.Goal);
        }
        if (gui.Button("Распечатать активные квесты", PanelWidth)) {
            core::Logger::Log("Всего квестов:{0}", quests.All().size());
            for (const auto& quest : quests.All()) {
                core::Logger::Log("{0}", *quest);
            }
        }
        if (gui.ButtonUnless(isNew ? "" : "The rookie quests are complete.", "Пройти все квесты новичка", PanelWidth)) {
            // The flag is set and the quests are removed before the save, so that one save covers
            // both.
            quests.SetRookieQuestsCompleted(true);
            quests.RemoveQuestEntities(EQuestGiverKind::Rookie);
            stored.SaveProgress(false);
        }
        if (gui.ButtonUnless(isNew ? "The rookie quests come first." : "", "Сбросить дэйли квесты", PanelWidth)) {
            daily.ResetQuestsCheat();
            stored.SaveProgress(false);
        }
    }

    void LayOutEditor(Gui& gui, const char* title, const meta::QuestEntities& quests, const auto& raise) {
        if (quests.empty()) {
            return;
        }
        gui.Space(10);
        {
            const Gui::Group row = gui.Row();
            gui.Label(title, 150);
            gui.Label("Step:");
            gui.Number(step, 50, 1);
            // Keeps the step positive; with a step of -3 the plus button would lower the progress
            // and the minus button raise it.
            step = std::max(step, 1);
        }
        for (const auto& quest : quests) {
            const std::string& id = quest->QuestModel.Id;
            const int32_t goal = quest->QuestModel.Goal;
            gui.Space(5);
            // Drops the part up to the first dot: "Daily.Wins" becomes "Wins". Without a dot, find
            // returns npos, adding 1 wraps it to 0, and the whole id is shown.
            gui.Label(id.substr(id.find('.') + 1));
            const Gui::Group row = gui.Row();
            if (gui.Button("-", 20)) {
                raise(quest, -step);
            }
            if (gui.Button(core::Format("{0}/{1}", quest->Progress(), goal), 90)) {
                raise(quest, goal);
            }
            if (gui.Button("+", 20)) {
                raise(quest, step);
            }
            if (gui.Button("Max")) {
                raise(quest, goal);
            }
            if (gui.Button("Reset")) {
                raise(quest, -goal);
            }
        }
    }
};

/// Lists items with their upgrade levels. Pressing an item upgrades it for free.
template <class Id>
void LayOutUpgrades(Gui& gui, meta::IUpgrades<Id>& upgrades, const std::vector<Id>& ids) {
    gui.Space(10);
    // The group is made inside the loop, so each item gets its own row. The level is read after
    // the button and can already show the upgrade.
    for (const Id& id : ids) {
        const Gui::Group row = gui.Row();
        if (gui.Button(id.ToText(), 200)) {
            upgrades.TryUpgradeForFreeCheat(id);
        }
        gui.Label(core::ToText(upgrades.GetUpgradeLevel(id)));
    }
}

struct WeaponUpgrades {
    void operator()(Gui& gui, meta::IWeaponUpgradesController& upgrades, const inventory::IItemsDatabase& items) const {
        if (gui.Button("Reset All", 200)) {
            upgrades.ResetAllCheat();
        }
        std::vector<inventory::ItemId> weapons;
        for (const inventory::Item& item : items.Values()) {
            // Leaves out weapons with a power below 1 and the one listed as Fist, so they get no
            // upgrade button.
            if (item.Type == inventory::EItemType::Weapon && item.Power >= 1 &&
                item.Id != inventory::ItemsConst::Fist) {
                weapons.push_back(item.Id);
            }
        }
        LayOutUpgrades(gui, upgrades, weapons);
    }
};

struct AbilityUpgrades {
    void operator()(Gui& gui, meta::IAbilityUpgradesController& upgrades,
                    const inventory::IAbilityItemsDatabase& abilities,
                    const inventory::IPassiveAbilityItemsDatabase& passives) const {
        if (gui.Button("Reset All", 200)) {
            upgrades.ResetAllCheat();
        }
        // The keys come from two databases, but one controller upgrades both kinds.
        LayOutUpgrades(gui, upgrades, abilities.Keys());
        LayOutUpgrades(gui, upgrades, passives.Keys());
    }
};

/// Shows which groups of tooltips the player has completed. Each state is a button that toggles it.
struct Tooltips {
    void operator()(Gui& gui, const menu::HangarTooltipConfig& tour, menu::TooltipStorage& learned,
                    menu::HangarTooltipController& guide) const {
        gui.Cells({{"<b>Tooltips</b>", 0.63f * PanelWidth}, {"<b>Is Complete</b>", 110}});
        for (const menu::HangarTooltipGroupModel& group : tour.Groups) {
            const Gui::Group row = gui.Row();
            gui.Label(core::Format("<b>{0}</b>", group.Group), 0.7f * PanelWidth);
            const bool isComplete = learned.GroupIsComplete(group.Group);
            if (gui.Button(isComplete ? "True" : "False", 0.22f * PanelWidth)) {
                // The cast gives both branches the type void, as the conditional operator requires
                // here. Completing takes one call for the group, while Forget also goes through
                // its steps.
                isComplete ? Forget(learned, group) : void(learned.CompleteGroup(group.Group));
                // Called after either change, so that the controller can choose its group again
                // from the new state.
                guide.ResetActiveGroup();
            }
        }
    }

private:
    // Removes the group and then the tooltip of each step, so that no step stays learned on its
    // own.
    static void Forget(menu::TooltipStorage& learned, const menu::HangarTooltipGroupModel& group) {
        learned.RemoveGroup(group.Group);
        for (const menu::HangarTooltipModel& step : group.Steps) {
            learned.Remove(step.Tooltip);
        }
    }
};

} // namespace

void AddProgressPanels(core::Container& menu) {
    using enum EDebugPanelType;
    // The Progress panel takes this granter for its unlock buttons.
    menu.Bind<meta::AllItemsGranter>();
    AddPanel<Progress>(menu, "Progress", Hot);
    AddPanel<LootBoxes>(menu, "LootBoxes");
    AddPanel<Supplies>(menu, "Supplies");
    AddPanel<Quests>(menu, "Quests");
    AddPanel<Tooltips>(menu, "Tooltips");
    AddPanel<WeaponUpgrades>(menu, "WeaponUpgr");
    AddPanel<AbilityUpgrades>(menu, "AbilityUpgr");
}

} // namespace debugging
