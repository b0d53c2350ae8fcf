/*
 * Plays the part of a person in the menus on top of a stored profile. Take is the centre: it
 * repeats the steps for quests, crates, purchases and equipment until a pass brings nothing new,
 * since the reward of one step can pay for another. Live calls it after every simulated match,
 * while Ahead only reports and changes nothing in the profile. Take and Ahead both gather their
 * notes in _news and hand that text over when they return.
 */
#include "app/balance/Menu.h"

#include "content/Balance.h"
#include "inventory/ItemTables.h"
#include "inventory/ItemsConst.h"
#include "meta/loadout/LoadoutSettings.h"
#include "meta/loadout/MatchLoadout.h"
#include "meta/quests/QuestGivers.h"
#include "meta/quests/QuestTracker.h"
#include "meta/rewards/DailyReward.h"

#include <algorithm>
#include <limits>

namespace app {

using game::EGameMode;
using meta::ECurrencyType;
using meta::ItemId;

// The order in which ChooseMode takes turns. Ahead announces unlocks only for modes in this list,
// so battle royale appears in neither.
static constexpr EGameMode Modes[] = {EGameMode::Deathmatch, EGameMode::SoloDeathmatch, EGameMode::Domination,
                                      EGameMode::Gunfight};

// Rewards such as currencies have no item id, so their type has to serve as the name.
static std::string NameOf(meta::ERewardType type, const std::string& id) {
    return id.empty() ? core::ToText(type) : id;
}

Menu::Menu(core::IConfigReader& records, const PersistentProfile& profile)
    : HeadlessProfile(records, &profile.store, profile.now) {
    // Quests are activated by hand here, once the base class has been set up with the time of the
    // profile.
    Get<meta::QuestActivator>().OnServerTimeReady();
}

void Menu::Live(int32_t wins) {
    constexpr int32_t Experience = 120; // per match
    constexpr int32_t Cores = 35;
    // Live(3) plays six matches, which bring 720 experience and 210 Cores before any rewards.
    // Taking rewards after each match, and not once at the end, lets purchases and quests build up
    // gradually.
    for (int32_t match = 0; match < 2 * wins; ++match) {
        Get<meta::IPlayerLevelController>().AddExp(Experience);
        Get<meta::IInventory>().Add(ECurrencyType::Cores, Cores);
        Take();
    }
    SetPlayerRounds(Get<storage::IStatistics>(), 2 * wins);
    SetPlayerWins(Get<storage::IStatistics>(), wins);
}

std::string Menu::Take() {
    if (const auto taken = Get<meta::IDailyRewardController>().TakeReward()) {
        Note("the day's {0} {1}", taken->Reward.Amount, NameOf(taken->Reward.RewardType, taken->Reward.ItemId));
    }
    // The condition reads the flag and clears it in one go, so the loop continues only if a step
    // of the last pass has set it again. The steps are joined with |=, which unlike || runs each
    // of them even if an earlier one succeeded. If a quest pays for a weapon, the first pass does
    // both, and a second one without news ends the loop.
    for (bool isNew = true; std::exchange(isNew, false);) { // each step may make another possible
        isNew |= TakeQuestRewards();
        isNew |= OpenBoxes();
        isNew |= Buy();
        Equip();
    }
    return std::move(_news);
}

std::string Menu::Ahead() {
    const auto& level = Get<meta::IPlayerLevelController>();
    // At the highest level there is no next model, and the whole part about levels is left out.
    if (const meta::LevelModel* next = Get<meta::ILevelModelDatabase>().TryGet(level.Level() + 1)) {
        Note("level {0} after {1} more EXP", next->Level, level.Model().Exp - level.Exp());
        for (const auto& things : {next->Abilities, next->UnlockWeapons, next->RewardWeapons}) {
            for (const std::string& thing : things) {
                // Appended directly, because Note would put a semicolon between the level and what
                // it unlocks.
                _news += " with " + thing;
            }
        }
        for (const EGameMode mode : Modes) {
            const auto lock = Get<meta::UnlockedContentController>().GetGameModeData(mode);
            // The model of the lock is looked at only if the mode is locked. A mode that needs an
            // even higher level isn't mentioned yet.
            if (lock.IsLocked && lock.LockedContentModel->UnlockLevel == next->Level) {
                _news += " with " + core::ToText(mode);
            }
        }
    }
    const int32_t cores = Amount(ECurrencyType::Cores);
    if (const auto weapon = NextWeapon()) {
        Note("{0} of {1} Cores for {2}", cores, PriceOf(*weapon), *weapon);
    } else {
        Note("{0} Cores", cores);
    }
    Note("{0} bronze, {1} silver and {2} gold keys of 5", Amount(ECurrencyType::BronzeKey),
         Amount(ECurrencyType::SilverKey), Amount(ECurrencyType::GoldKey));
    for (const auto& quest : Get<meta::QuestEntityController>().All()) {
        Note("{0} {1}/{2}", quest->QuestModel.Id, quest->Progress(), quest->QuestModel.Goal);
    }
    return std::move(_news);
}

EGameMode Menu::ChooseMode(int32_t match) {
    std::vector<EGameMode> open;
    std::ranges::copy_if(Modes, std::back_inserter(open), [&](EGameMode mode) {
        return !Get<meta::UnlockedContentController>().GetGameModeData(mode).IsLocked;
    });
    // With Deathmatch and Domination open, match 3 gives 3 % 2 = 1, which is Domination. At least
    // one mode has to be unlocked, since their number is the divisor.
    return open[static_cast<size_t>(match) % open.size()];
}

int32_t Menu::PriceOf(const ItemId& weapon) {
    return Get<inventory::IItemsDatabase>().Get(weapon)->Price;
}

std::optional<ItemId> Menu::NextWeapon() {
    const std::vector<ItemId> weapons = Get<meta::UnlockedContentController>().GetAvailableToBuyWeapons();
    const auto cheapest = std::ranges::min_element(weapons, {}, [&](const ItemId& id) { return PriceOf(id); });
    // Without any weapon for sale, the iterator is the end and must not be dereferenced. Among
    // equal prices, the first weapon wins.
    return cheapest == weapons.end() ? std::nullopt : std::optional(*cheapest);
}

bool Menu::IsUseful(const meta::LootBoxReward& reward) {
    // Compensation marks a reward that the player had already, which OpenBoxes prints as
    // \"again\". Cores and keys are welcome but aren't items.
    if (reward.Compensation || reward.RewardType == meta::ERewardType::Cores ||
        reward.RewardType == meta::ERewardType::LootBoxKey) {
        return false;
    }
    const auto* part = Get<inventory::IAttachmentItemDatabase>().TryGet(meta::AttachmentId(reward.ItemId));
    // A null part means that the reward is no attachment, and so is useful without a matching
    // weapon.
    return !part || Get<meta::IPlayerWeaponsController>().HasWeapon(part->AttachesTo);
}

bool Menu::TakeQuestRewards() {
    bool isAny = false;
    // Walks through a copy of the list, so that the loop isn't disturbed if turning in a quest
    // changes the original.
    for (const auto& quest : meta::QuestEntities(Get<meta::QuestEntityController>().All())) {
        if (Get<meta::QuestTurnInService>().TurnInQuest(*quest)) {
            const meta::QuestModel& model = quest->QuestModel;
            Note("quest {0}: {1} {2}", model.Id, model.RewardAmount, NameOf(model.RewardType, model.RewardItemId));
            isAny = true;
        }
    }
    return isAny;
}

bool Menu::OpenBoxes() {
    auto& boxes = Get<meta::ILootBoxController>();
    bool isAny = false;
    for (const auto kind : {meta::ELootBoxType::Bronze, meta::ELootBoxType::Silver, meta::ELootBoxType::Gold}) {
        // Opens what can be opened first and buys a crate only when that fails. The loop ends for
        // this kind when neither is possible.
        while (boxes.CanOpenLootBox(kind) || (boxes.CanBuyLootBox(kind) && boxes.TryBuyLootBox(kind))) {
            const auto rewards = boxes.OpenLootBox(kind);
            bool isUseful = false;
            std::string content;
            for (const meta::LootBoxReward& reward : *rewards) {
                isUseful |= IsUseful(reward);
                content += core::Format(", {0} {1}{2}", reward.Amount, NameOf(reward.RewardType, reward.ItemId),
                                        reward.Compensation ? " again" : "");
            }
            // Each reward was added with a leading comma and space, which substr cuts off: \", 50
            // Cores\" becomes \"50 Cores\". This needs at least one reward in the crate.
            Note("{0} crate{1}: {2}", kind, isUseful ? "" : " (nothing useful)", content.substr(2));
            ++_boxes;
            _usefulBoxes += isUseful;
            isAny = true;
        }
    }
    return isAny;
}

bool Menu::Buy() {
    // As long as a weapon is for sale, the method returns from this block, so Cores are saved for
    // it and not spent on upgrades. With 300 Cores and a cheapest price of 500, nothing is bought.
    if (const auto weapon = NextWeapon()) {
        const bool isBought = Amount(ECurrencyType::Cores) >= PriceOf(*weapon) &&
                              Get<meta::IPlayerWeaponsController>().TryBuyWeapon(*weapon);
        if (isBought) {
            Note("bought {0} for {1}", *weapon, PriceOf(*weapon));
        }
        return isBought;
    }
    auto& upgrades = Get<meta::IWeaponUpgradesController>();
    const ItemId weapon = Get<meta::ILoadoutSettingsProvider>().Get().PrimaryWeapon;
    const auto price = upgrades.GetUpgradePrice(weapon);
    // The conditions go from left to right: the price is read only if there is an upgrade, and
    // TryUpgrade is called only if the Cores suffice.
    if (!price || Amount(ECurrencyType::Cores) < price->Amount || !upgrades.TryUpgrade(weapon)) {
        return false;
    }
    Note("upgraded {0} for {1}", weapon, price->Amount);
    return true;
}

void Menu::Equip() {
    auto& loadout = Get<meta::ILoadoutSettingsProvider>();
    auto& parts = Get<meta::ILoadoutWeaponAttachmentStorage>();
    const auto& owned = Get<meta::IPlayerWeaponsController>();
    // A working copy. The changes take effect together when it is set below.
    meta::LoadoutSettingsData chosen = loadout.Get();
    const content::CombatRecords combat(Get<core::IConfigReader>());
    // A weapon that is unknown or can't kill at this distance gets the longest possible time. Any
    // weapon with a real time then replaces it.
    const auto secondsOf = [&](const ItemId& id) {
        constexpr float Distance = 15; // metres, typical of most fights
        constexpr float Never = std::numeric_limits<float>::max();
        const inventory::WeaponItem* weapon = Get<inventory::IWeaponItemsDatabase>().TryGet(id);
        return weapon ? content::SecondsToKill(combat, *weapon, Distance).value_or(Never) : Never;
    };
    for (const std::string& name : owned.Data().Weapons) {
        const ItemId id(name);
        const auto type = Get<inventory::IWeaponItemsDatabase>().Get(id).Type;
        // The kill time of rockets is only true for enemies who don't dodge.
        if (type == inventory::EWeaponType::Melee || type == inventory::EWeaponType::Fists ||
            type == inventory::EWeaponType::RocketLauncher) {
            continue;
        }
        // Refers to the slot itself, so the assignment below changes the loadout. A rifle with 0.8
        // s replaces one with 1.1 s, while a tie keeps the current weapon.
        ItemId& place = type == inventory::EWeaponType::Pistol ? chosen.SecondaryWeapon : chosen.PrimaryWeapon;
        place = secondsOf(id) < secondsOf(place) ? id : place;
    }
    for (const meta::AbilityId& ability : Get<meta::UnlockedAbilitiesProvider>().GetAbilities()) {
        // Looking an id up at level 1 tells active abilities from passive ones. Each active one
        // replaces the one before, so the last in the list stays.
        if (Get<inventory::IAbilityItemsDatabase>().GetAbility(ability, 1)) {
            chosen.ActiveAbility = ability;
        } else if (Get<inventory::IPassiveAbilityItemsDatabase>().GetPassiveAbility(ability, 1)) {
            chosen.PassiveAbility2 = std::exchange(chosen.PassiveAbility1, ability);
        }
    }
    chosen.Armor = meta::BestArmor(Get<inventory::IArmorDatabase>(), Get<meta::IInventory>());
    chosen.Consumable = inventory::ItemsConst::Grenade;
    loadout.Set(chosen);
    for (const std::string& name : owned.Data().Attachments) {
        const auto* part = Get<inventory::IAttachmentItemDatabase>().TryGet(meta::AttachmentId(name));
        // Skips parts without a matching weapon, and those already in place, so that repeated
        // calls don't set them again.
        if (part && owned.HasWeapon(part->AttachesTo) && !parts.IsEquipped(part->AttachmentId)) {
            parts.SetAttachment(part->AttachesTo, part->AttachmentId);
        }
    }
    if (!chosen.ActiveAbility.IsNull() && !chosen.PassiveAbility2.IsNull()) {
        // Progress made here can complete a quest, whose reward TakeQuestRewards collects the next
        // time it runs.
        _menu.Get<meta::QuestTracker>().Count(meta::EQuestControllerKind::LoadoutSettings);
    }
}

} // namespace app
