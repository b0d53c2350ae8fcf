#include "bots/BotLoadoutProvider.h"

#include "core/collections/Collections.h"
#include "inventory/Attachments.h"
#include "inventory/ItemsConst.h"

namespace bots {

using namespace inventory;

namespace {

/// Returns a random id, or the null id if the list is empty.
template <class TId>
TId PickOne(const std::vector<TId>& ids, core::IRandomProvider& random) {
    return ids.empty() ? TId() : core::RandomElem(ids, random);
}

/// Returns two random ids from different positions in the list. Missing ids are null.
template <class TId>
std::pair<TId, TId> PickTwo(std::vector<TId> ids, core::IRandomProvider& random) {
    const TId first = PickOne(ids, random);
    if (const auto drawn = std::ranges::find(ids, first); drawn != ids.end()) {
        ids.erase(drawn);
    }
    return {first, PickOne(ids, random)};
}

int32_t RandomBetween(int32_t min, int32_t max, core::IRandomProvider& random) {
    return random.Next(min, std::max(min, max) + 1);
}

} // namespace

PlayerLoadoutInfo BotLoadoutProvider::GetBotLoadoutInfo(const AiModel& model) const {
    PlayerLoadoutInfo loadout = _builder.GetBotLoadoutInfo();
    if (loadout.DebugLoadoutOverride) {
        return loadout;
    }
    const AiProperties& properties = model.Properties;
    const BotArsenalModel* arsenal =
        _arsenals.HasBotArsenal(properties.ArsenalId) ? &_arsenals.GetBotArsenal(properties.ArsenalId) : nullptr;
    const EWeaponPickMode mode = _mode.WeaponPickMode();
    const bool isPicked =
        PickWeapons(loadout, mode == EWeaponPickMode::RandomAndMelee ? EWeaponPickMode::Random : mode);
    if (!isPicked && arsenal) {
        std::tie(loadout.PrimaryWeapon, loadout.SecondaryWeapon) = PickTwo(arsenal->Weapons, _random);
    }

    loadout.KineticAbility = properties.CanSprint ? ItemsConst::SprintAbility : AbilityId();
    loadout.ConsumableId = arsenal ? PickOne(arsenal->Consumables, _random) : ItemId();
    loadout.ConsumableCount = properties.ConsumablesPerBattle;
    loadout.Armor = arsenal ? PickOne(arsenal->Armors, _random) : ItemId();
    loadout.WeaponAttachments = {};
    for (const ItemId& weapon : {loadout.PrimaryWeapon, loadout.SecondaryWeapon}) {
        if (weapon.IsNull() || weapon == ItemsConst::Fist) {
            continue;
        }
        loadout.WeaponAttachments.Set(weapon, arsenal ? SelectAttachments(weapon, *arsenal)
                                                      : std::vector<inventory::AttachmentId>());
        if (arsenal) {
            loadout.WeaponUpgrades.Set(weapon, arsenal->WeaponsUpgradeLevel);
        }
    }
    if (arsenal) {
        if (!arsenal->Abilities.empty()) {
            loadout.ActiveAbility =
                AbilityData{PickOne(arsenal->Abilities, _random),
                            RandomBetween(arsenal->MinAbilityLevel, arsenal->MaxAbilityLevel, _random)};
        }
        const auto [first, second] = PickTwo(arsenal->PassiveAbilities, _random);
        loadout.PassiveAbility1 = AbilityData{first, arsenal->PassiveAbilitiesLevel};
        loadout.PassiveAbility2 = AbilityData{second, arsenal->PassiveAbilitiesLevel};
    }
    return loadout;
}

inventory::AbilityId BotLoadoutProvider::GetRandomAbility() const {
    for (const AbilityItem& row : _abilities.AllItems()) {
        const float chance = row.ChoiceChance / 100;
        if (row.IsEnabled && chance != 0 && core::GlobalRandom().Value() < chance) {
            return row.AbilityId;
        }
    }
    return {};
}

std::vector<inventory::AttachmentId> BotLoadoutProvider::SelectAttachments(const ItemId& weapon,
                                                                           const BotArsenalModel& arsenal) const {
    const ERarity rarest = std::max(arsenal.ModulesRarity, ERarity::Common);
    // The rarest allowed attachments of each type.
    core::Dictionary<EAttachmentType, std::vector<const AttachmentItem*>> best;
    for (const AttachmentItem* item : GetNonDefaultAttachmentsForItem(_attachments, weapon)) {
        if (item->Rarity > rarest) {
            continue;
        }
        auto& items = best.GetOrAdd(item->Type);
        if (!items.empty() && items.front()->Rarity < item->Rarity) {
            items.clear();
        }
        if (items.empty() || items.front()->Rarity == item->Rarity) {
            items.push_back(item);
        }
    }
    std::vector<inventory::AttachmentId> ids;
    for (auto& [type, items] : best) {
        core::Shuffle(items, _random);
        ids.push_back(items.front()->AttachmentId);
    }
    core::Shuffle(ids, _random);
    ids.resize(
        std::min(ids.size(), static_cast<size_t>(RandomBetween(arsenal.MinModules, arsenal.MaxModules, _random))));
    return ids;
}

} // namespace bots
