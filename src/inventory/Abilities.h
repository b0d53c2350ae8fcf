#pragma once

#include "core/ids/TextId.h"
#include "core/tables/DatabaseIndexer.h"
#include "inventory/ItemKinds.h"
#include "inventory/ParameterLists.h"
#include "players/character/CharacterParameter.h"

#include <algorithm>
#include <cstdint>
#include <vector>

namespace inventory {

using AbilityId = core::TextId<struct AbilityIdTag>;

/// The ids of all passive abilities start with "Passive", e.g. "Passive.Agility".
inline bool IsPassive(const AbilityId& id) {
    return id.ToText().starts_with("Passive");
}

/// An ability chosen in a loadout.
struct AbilityData {
    inventory::AbilityId AbilityId;
    int32_t Level = 0;

    std::string ToText() const { return AbilityId.ToText() + " [" + std::to_string(Level) + "]"; }
};
BOOST_DESCRIBE_STRUCT(AbilityData, (), (AbilityId, Level))

/// A row of an ability table. Each value belongs to the parameter with the same index.
struct ABaseAbilityItem {
    static constexpr std::string_view Required[] = {"Level", "UpgradePrice"};

    inventory::AbilityId AbilityId;
    bool IsEnabled = true;
    int32_t Level = 0;
    float ChoiceChance = 0; // percent; how likely the row is when abilities are chosen at random
    int32_t UpgradePrice = 0;
    ECurrencyType UpgradePriceType = ECurrencyType::Cores;
    std::vector<players::ECharacterParameter> Parameters;
    std::vector<float> ParameterValues;

    std::string RowId() const { return AbilityId.ToText() + ", level " + std::to_string(Level); }
    /// Returns the value of the parameter's first occurrence, or 0 if the row doesn't list it.
    float GetParameter(players::ECharacterParameter parameter) const {
        const float* value = FindParameter(Parameters, ParameterValues, parameter);
        return value ? *value : 0;
    }
};
BOOST_DESCRIBE_STRUCT(ABaseAbilityItem, (),
                      (AbilityId, IsEnabled, Level, ChoiceChance, UpgradePrice, UpgradePriceType, Parameters,
                       ParameterValues))

struct PassiveAbilityItem : ABaseAbilityItem {
    bool IsHidden = false; // players can't choose it
};
BOOST_DESCRIBE_STRUCT(PassiveAbilityItem, (ABaseAbilityItem), (IsHidden))

/// A row for an active or kinetic ability. Times are in seconds.
struct AbilityItem : ABaseAbilityItem {
    static constexpr std::string_view Required[] = {"Level", "UpgradePrice", "ActionTime", "Cooldown",
                                                    "ChargeToActivate"};

    float FsmStateTime = 0; // how long the hands are busy
    float PreActionTime = 0;
    float ActionTime = 0;
    float Cooldown = 0;
    float CooldownForBots = 0;
    int32_t ChargeToActivate = 0;
    int32_t ChargeToActivateForBots = 0;
};
BOOST_DESCRIBE_STRUCT(AbilityItem, (ABaseAbilityItem),
                      (FsmStateTime, PreActionTime, ActionTime, Cooldown, CooldownForBots, ChargeToActivate,
                       ChargeToActivateForBots))

/// The rows of all abilities of one kind, in the table's order.
template <class TItem>
class IAbilityRows {
public:
    virtual ~IAbilityRows() = default;
    virtual const std::vector<TItem>& AllItems() const = 0;
    /// Returns each ability once, in the order of its first row.
    virtual const std::vector<AbilityId>& Keys() const = 0;

    bool Has(const AbilityId& id) const { return std::ranges::find(Keys(), id) != Keys().end(); }

protected:
    const TItem* FindRow(const AbilityId& id, int32_t level) const {
        const auto found = std::ranges::find_if(
            AllItems(), [&](const TItem& item) { return item.AbilityId == id && item.Level == level; });
        return found == AllItems().end() ? nullptr : &*found;
    }
};

/// The table of active and kinetic abilities. Clients and servers refer to them by index, so their order must match.
class IAbilityItemsDatabase : public core::Implements<IAbilityRows<AbilityItem>, core::IIndexedDatabase<AbilityId>> {
public:
    /// Returns the ability's first row for this level, or null.
    const AbilityItem* GetAbility(const AbilityId& id, int32_t level) const { return FindRow(id, level); }
};

class IPassiveAbilityItemsDatabase : public core::Implements<IAbilityRows<PassiveAbilityItem>> {
public:
    /// Returns the ability's first row for this level, or null.
    const PassiveAbilityItem* GetPassiveAbility(const AbilityId& id, int32_t level) const { return FindRow(id, level); }
};

} // namespace inventory
