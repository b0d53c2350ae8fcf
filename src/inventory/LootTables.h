#pragma once

#include "core/tables/Database.h"
#include "game/modes/GameModes.h"
#include "inventory/ItemIds.h"
#include "inventory/ItemKinds.h"

// The designers' records about loot.

namespace inventory {

struct ItemLootTemplateInfo {
    std::string Id; // of the item
    std::string TemplateName;
};
BOOST_DESCRIBE_STRUCT(ItemLootTemplateInfo, (), (Id, TemplateName))

/// The record "ItemLootTemplatesDatabase": as what items lie on the map.
struct ItemLootTemplatesDatabase {
    static constexpr const char* ConfigName = "ItemLootTemplatesDatabase";

    /// An item without a row lies there as the first one does.
    const ItemLootTemplateInfo& Get(const ItemId& id) const {
        const auto found = std::ranges::find(Templates, id.ToText(), &ItemLootTemplateInfo::Id);
        return found == Templates.end() ? Templates.at(0) : *found;
    }

    std::vector<ItemLootTemplateInfo> Templates;

    std::string Fault() const { return Templates.empty() ? "Templates: expected the one of all that has no own" : ""; }
};
BOOST_DESCRIBE_STRUCT(ItemLootTemplatesDatabase, (), (Templates))

/// What earns a key.
enum class ELootBoxKeyConditionType { Win, Lose, Draw, MeleeKill, RangedKill };
BOOST_DESCRIBE_ENUM(ELootBoxKeyConditionType, Win, Lose, Draw, MeleeKill, RangedKill)

struct LootBoxKeysChancesModel {
    static constexpr std::string_view Required[] = {"GameMode", "ConditionType", "KeyType", "Chance", "MaxAmount"};

    game::EGameMode GameMode = game::EGameMode::Unknown;
    ELootBoxKeyConditionType ConditionType = ELootBoxKeyConditionType::Win;
    ECurrencyType KeyType = ECurrencyType::BronzeKey;
    float Chance = 0;      // 0 to 1
    int32_t MaxAmount = 0; // after a match; a death drops one
};
BOOST_DESCRIBE_STRUCT(LootBoxKeysChancesModel, (), (GameMode, ConditionType, KeyType, Chance, MaxAmount))

/// The record "LootBoxKeysChances".
struct LootBoxKeysChancesDatabaseAsset {
    static constexpr const char* ConfigName = "LootBoxKeysChances";

    std::vector<LootBoxKeysChancesModel> Models;
};
BOOST_DESCRIBE_STRUCT(LootBoxKeysChancesDatabaseAsset, (), (Models))

/// The rows of each game mode, in the record's order.
using ILootBoxKeysChancesDatabase = core::IDatabase<game::EGameMode, std::vector<LootBoxKeysChancesModel>>;

} // namespace inventory
