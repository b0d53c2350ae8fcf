/*
 * Decides whether a sequence of the tour may start, and turns descriptions in angle brackets into
 * names of controls. In the menu, conditions are worked out from the player's current data, with
 * the help of two providers that look for an empty ability slot and an unused weapon skin. IsMet
 * and NameOf ask the same providers, so a hint points at what fulfilled its condition, as long as
 * the data stays the same. After a match, a separate checker answers only the two reminders about
 * rewards.
 */
#include "menu/tour/Conditions.h"

#include "inventory/ItemsConst.h"

namespace menu {

using inventory::AttachmentId;
using inventory::AttachmentItem;
using meta::ELoadoutButtonType;
using meta::EQuestGiverKind;
namespace ItemsConst = inventory::ItemsConst;

int64_t AbilityStatesProvider::CountUnlocked(ELoadoutButtonType slot) const {
    // The level is inclusive: an ability of level 5 counts as soon as the player reaches level 5.
    return std::ranges::count_if(_abilities.Get(slot),
                                 [this](const UnlockableAbility& ability) { return ability.level <= _level.Level(); });
}

// Prefers the active slot, then the first passive one, then the second.
std::optional<ELoadoutButtonType> AbilityStatesProvider::GetEmptyButtonType() const {
    using enum ELoadoutButtonType;
    const meta::LoadoutSettingsData& loadout = _loadout.Get();
    if (loadout.ActiveAbility.IsNull() && CountUnlocked(Active) > 0) {
        return Active;
    }
    // Both passive slots draw on this one list, so an ability that fills one slot isn't available
    // for the other.
    const int64_t passives = CountUnlocked(Passive1);
    const bool isFirstEmpty = loadout.PassiveAbility1.IsNull();
    const bool isSecondEmpty = loadout.PassiveAbility2.IsNull();
    // If the second slot is filled, it uses up one passive, so two must be unlocked. If both slots
    // are empty, one is enough.
    if (isFirstEmpty && passives > (isSecondEmpty ? 0 : 1)) {
        return Passive1;
    }
    // Here a filled first slot uses up one passive. With one unlocked, nothing is left to suggest;
    // with two, the second slot is returned.
    return !isFirstEmpty && isSecondEmpty && passives > 1 ? std::optional(Passive2) : std::nullopt;
}

std::optional<AvailableWeaponSkinData> WeaponSkinAvailabilityProvider::GetWeaponSkinData() const {
    std::vector<const AttachmentItem*> skins;
    for (const AttachmentId& id : _owned.GetNonDefaultAttachments()) {
        const AttachmentItem* item = _attachments.Get(id);
        // Ids without an entry in the database are skipped, and so are attachments other than
        // skins.
        if (item && item->Type == inventory::EAttachmentType::Skin) {
            skins.push_back(item);
        }
    }
    // A single equipped skin, on whichever weapon, ends the search, even if other weapons have
    // unused ones.
    const bool isAnyOn = std::ranges::any_of(
        skins, [this](const AttachmentItem* skin) { return _fitted.IsEquipped(skin->AttachmentId); });
    if (skins.empty() || isAnyOn) {
        return {};
    }
    // Goes through the cards and not the skins, so the order of the arsenal decides which weapon
    // is suggested. If a weapon has several skins, the first one found is taken.
    for (const WeaponCard& card : _shelf.GetCards(ETabType::All)) {
        const auto skin = std::ranges::find(skins, card.weapon, &AttachmentItem::AttachesTo);
        // A player can have a skin for a weapon that they don't own; such a card is passed over.
        if (skin != skins.end() && _owned.HasWeapon(card.weapon)) {
            return AvailableWeaponSkinData{card.weapon, (*skin)->AttachmentId};
        }
    }
    return {};
}

bool Menu2dTooltipConditionChecker::IsMet(ETourCondition condition) {
    switch (condition) {
    case ETourCondition::Always:
        return true;
    case ETourCondition::NeverWon:
        return !HasWon();
    case ETourCondition::FirstWinIsToBeRewarded:
        return std::ranges::any_of(_quests.All(), [](const auto& quest) {
            const meta::QuestModel& task = quest->QuestModel;
            return task.QuestGiverKind == EQuestGiverKind::Rookie && task.IsOnlyWin && quest->IsCompleted();
        });
    case ETourCondition::NewKnifeIsLeftAtHome:
        return HasWon() && _weapons.HasWeapon(ItemsConst::CombatKnife) &&
               !_loadout.WeaponIsEquipped(ItemsConst::CombatKnife);
    case ETourCondition::BoxWaits:
        return _boxes.GetTotalLootBoxesAmount() > 0;
    case ETourCondition::AbilityPlaceIsEmpty:
        return _abilities.GetEmptyButtonType().has_value();
    case ETourCondition::SkinIsLeftOff:
        return _skins.GetWeaponSkinData().has_value();
    case ETourCondition::UpgradeIsAffordable:
        // Only the primary weapon counts, even if another weapon could be upgraded.
        return HasWon() && HasBoughtWeapon() && _upgrades.IsAvailable() &&
               _upgrades.WeaponIsUpgradable(_loadout.Get().PrimaryWeapon);
    // This condition and the daily one below exclude each other, because the daily one waits until
    // the rookie quests are completed.
    case ETourCondition::RookieRewardIsSoughtAfter:
        return !_quests.IsRookieQuestsCompleted() &&
               IsRewardSoughtAfter(EQuestGiverKind::Rookie, EHangarTooltipType::TakeRookieQuestReward1LobbyBtn);
    case ETourCondition::DailyRewardIsSoughtAfter:
        return _quests.IsRookieQuestsCompleted() &&
               IsRewardSoughtAfter(EQuestGiverKind::Daily, EHangarTooltipType::TakeDailyQuestReward1LobbyBtn);
    // The two conditions about long waits are left to BattleHangarTooltipConditionChecker, so they
    // are never met here.
    case ETourCondition::Never:
    case ETourCondition::RookieRewardHasWaitedLong:
    case ETourCondition::DailyRewardHasWaitedLong:
        return false;
    }
    // The switch has no default, so compilers can warn about a condition without a case. Such a
    // value ends up here.
    throw core::ArgumentOutOfRangeError("Unknown tour condition.", "condition");
}

/// Whether the player owns a weapon that isn't free. Until then, the tour doesn't suggest upgrades, so that players
/// save up for their first weapon.
bool Menu2dTooltipConditionChecker::HasBoughtWeapon() const {
    // Weapons with a price of 0, or without an entry in the table of items, don't count.
    return std::ranges::any_of(_weapons.Data().Weapons, [this](const std::string& weapon) {
        const inventory::Item* item = _items.Get(inventory::ItemId(weapon));
        return item && item->Price > 0;
    });
}

// Requires that the hint given by sent is complete and that at least one quest of this kind is
// completed, so this hint can only follow the earlier one.
bool Menu2dTooltipConditionChecker::IsRewardSoughtAfter(EQuestGiverKind kind, EHangarTooltipType sent) const {
    return _learned.IsComplete(sent) &&
           std::ranges::any_of(_quests.GetQuestEntities(kind), [](const auto& quest) { return quest->IsCompleted(); });
}

std::string Menu2dTooltipConditionChecker::NameOf(const std::string& control) const {
    if (!control.starts_with('<')) {
        return control;
    }
    if (control == "<first weapon>") {
        return _loadout.Get().PrimaryWeapon.ToText();
    }
    if (control == "<place for an ability>") {
        const auto slot = _abilities.GetEmptyButtonType();
        return !slot                                   ? ""
               : *slot == ELoadoutButtonType::Active   ? "Windows/Loadout.Active"
               : *slot == ELoadoutButtonType::Passive1 ? "Windows/Loadout.Passive"
                                                       : "Windows/Loadout.Passive2";
    }
    // Both remaining descriptions use this same search, so the weapon and the skin they name
    // belong together.
    const std::optional<AvailableWeaponSkinData> skin = _skins.GetWeaponSkinData();
    if (control == "<weapon of the skin>") {
        return skin ? skin->Weapon.ToText() : "";
    }
    if (control == "<skin>") {
        return skin ? skin->SkinId.ToText() : "";
    }
    throw core::ArgumentError("Unknown control in the tour: " + control);
}

bool BattleHangarTooltipConditionChecker::IsMet(ETourCondition condition) {
    // Asks only when the condition first comes up. A stored false counts as an answer too, since
    // only an empty optional leads to the question.
    const auto ask = [](std::optional<bool>& answer, auto question) {
        if (!answer) {
            answer = question();
        }
        return *answer;
    };
    switch (condition) {
    case ETourCondition::RookieRewardHasWaitedLong:
        return ask(_isRookieRewardDue, [this] { return _rewards.IsRookieQuestRewardAvailable(); });
    case ETourCondition::DailyRewardHasWaitedLong:
        return ask(_isDailyRewardDue, [this] { return _rewards.IsDailyQuestRewardAvailable(); });
    // Even Always isn't met here, unlike in the menu.
    default:
        return false;
    }
}

} // namespace menu
