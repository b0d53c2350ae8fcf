#pragma once

#include "core/config/JsonRange.h"
#include "core/tables/Database.h"
#include "game/modes/GameModes.h"
#include "inventory/ItemIds.h"
#include "inventory/ItemKinds.h"

// The designers' tables for loot.

namespace inventory {

struct ItemLootTemplateInfo {
    std::string Id; // the item's id
    std::string TemplateName;
};
BOOST_DESCRIBE_STRUCT(ItemLootTemplateInfo, (), (Id, TemplateName))

/// The config record "ItemLootTemplatesDatabase": the physics templates for items on the ground.
struct ItemLootTemplatesDatabase {
    static constexpr const char* ConfigName = "ItemLootTemplatesDatabase";

    /// Returns the item's template, or the first one if the item has none.
    const ItemLootTemplateInfo& Get(const ItemId& id) const {
        const auto found = std::ranges::find(Templates, id.ToText(), &ItemLootTemplateInfo::Id);
        return found == Templates.end() ? Templates.at(0) : *found;
    }

    std::vector<ItemLootTemplateInfo> Templates;

    std::string Fault() const { return Templates.empty() ? "Templates: expected a default template" : ""; }
};
BOOST_DESCRIBE_STRUCT(ItemLootTemplatesDatabase, (), (Templates))

/// The events for which players can earn a key.
enum class ELootBoxKeyConditionType { Win, Lose, Draw, MeleeKill, RangedKill };
BOOST_DESCRIBE_ENUM(ELootBoxKeyConditionType, Win, Lose, Draw, MeleeKill, RangedKill)

struct LootBoxKeysChancesModel {
    static constexpr std::string_view Required[] = {"GameMode", "ConditionType", "KeyType", "Chance", "MaxAmount"};
    static constexpr core::JsonRange Ranges[] = {{"Chance", 0, 1}, {"MaxAmount", 0, 100}};

    game::EGameMode GameMode = game::EGameMode::Unknown;
    ELootBoxKeyConditionType ConditionType = ELootBoxKeyConditionType::Win;
    ECurrencyType KeyType = ECurrencyType::BronzeKey;
    float Chance = 0;      // 0 to 1
    int32_t MaxAmount = 0; // maximum number of keys for the result of a match; a kill yields one at most
};
BOOST_DESCRIBE_STRUCT(LootBoxKeysChancesModel, (), (GameMode, ConditionType, KeyType, Chance, MaxAmount))

/// The config record "LootBoxKeysChances".
struct LootBoxKeysChancesDatabaseAsset {
    static constexpr const char* ConfigName = "LootBoxKeysChances";

    std::vector<LootBoxKeysChancesModel> Models;
};
BOOST_DESCRIBE_STRUCT(LootBoxKeysChancesDatabaseAsset, (), (Models))

/// The rows for each game mode, in the record's order.
using ILootBoxKeysChancesDatabase = core::IDatabase<game::EGameMode, std::vector<LootBoxKeysChancesModel>>;

} // namespace inventory
