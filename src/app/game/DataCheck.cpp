/*
 * Looks for mistakes in the game's data, such as ids that nothing defines, prices in currencies
 * that players can't own, and missing models, sounds or texts. CheckData runs the checks one after
 * another on a shared DataCheck, which gathers what they find until Report gives the verdict.
 * CheckGoods runs before the checks of rewards, levels, sounds and looks, because it collects the
 * ids that they compare with. By convention, the Expect methods are for errors and the Prefer
 * methods for warnings. CheckChangedData skips all of this if neither the data nor the program has
 * changed since the last successful check.
 */
#include "app/game/DataCheck.h"

#include "battle/announcements/Announcements.h"
#include "battle/cameras/CameraSettings.h"
#include "battle/cameras/ShakeItems.h"
#include "battle/effects/BulletEffectTables.h"
#include "battle/hud/panels/SniperScope.h"
#include "battle/map/ViewFilters.h"
#include "battle/royale/DeathAreas.h"
#include "battle/sounds/BattleSounds.h"
#include "battle/weapons/WeaponModels.h"
#include "bots/MatchDataCheck.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataCheck.h"
#include "core/config/DataFolder.h"
#include "core/files/ReplaceFile.h"
#include "core/logging/TryOrLog.h"
#include "core/text/Languages.h"
#include "core/text/SimilarNames.h"
#include "inventory/ItemsConst.h"
#include "inventory/LootTables.h"
#include "inventory/SharedData.h"
#include "inventory/items/ItemDatabases.h"
#include "meta/levels/LevelController.h"
#include "meta/levels/UnlockedContent.h"
#include "meta/quests/Quests.h"
#include "meta/results/Experience.h"
#include "meta/rewards/AccumulativeReward.h"
#include "meta/rewards/DailyReward.h"
#include "meta/rewards/LootBoxes.h"
#include "meta/trade/Products.h"
#include "physics/scene/BinaryWriterEngineExt.h"
#include "physics/scene/SceneText.h"
#include "platform/animation/AnimationSet.h"
#include "platform/animation/Soldier.h"
#include "platform/audio/Clip.h"
#include "platform/effects/EffectLibrary.h"
#include "shell/resources/Icons.h"
#include "shell/resources/InfoTables.h"
#include "shell/scenery/Scenery.h"
#include "shell/scenery/props/Props.h"
#include "weapons/WeaponUpgrades.h"

#include <boost/algorithm/string/case_conv.hpp>
#include <boost/functional/hash.hpp>

#include <fstream>

namespace app {

namespace {

using core::DataCheck;
using core::EachRow;
using core::NamesOf;
using Names = DataCheck::Names;
using meta::ERewardType;

// Turns a row into the text of its Id, for tables whose rows need no special treatment in NamesOf.
constexpr auto IdOf = [](const auto& row) { return row.Id.ToText(); };

/// The ids that rewards, levels and products in the shop can refer to.
struct ItemNames {
    Names items;
    // Taken from the ParentId of the rows in Weapons, not from the table Items.
    Names weapons;
    // The ids of attachments, which include the skins of weapons.
    Names parts;
    // Both active and passive abilities.
    Names abilities;
    Names tradeItems;
};

/// Checks that each row has exactly one value per parameter.
template <class Rows>
void CheckParameters(DataCheck& check, const Rows& rows, const std::string& location) {
    EachRow(rows, location, [&](const auto& row, const std::string& at) {
        check.Expect(row.Parameters.size() == row.ParameterValues.size(), at + ".ParameterValues",
                     "expected one value per entry in Parameters");
    });
}

/// Checks that the table has rows. Without any, players would miss a part of the game.
template <class T, class Rows>
void ExpectRows(DataCheck& check, Rows T::*table, const char* field) {
    // If the record can't be read, the expectation counts as met, so that a missing record isn't
    // also reported as an empty table.
    const T* record = check.Read<T>();
    check.Expect(!record || !(record->*table).empty(),
                 core::Format("{0}: {1}", core::IConfigReader::RecordPath(T::ConfigName, core::FolderOf<T>()), field),
                 "expected at least one row");
}

/// Expects a currency that players can own, so that it can be spent or paid out.
void ExpectOwnable(DataCheck& check, inventory::ECurrencyType currency, const std::string& location) {
    check.Expect(meta::IsOwnable(currency), location, core::Format("players can't own {0}", currency));
}

/// Checks that duplicates of weapons and their parts are refunded in currencies that players can own, in each variant
/// of the item data.
void CheckCompensations(DataCheck& check) {
    // The item data exists in several variants, whose names share a prefix. Other records are
    // skipped before anything is read, because the name is tested first.
    for (const std::string& name : check.Records().Names()) {
        using inventory::InventoryDatabase;
        const auto* data = name.starts_with(InventoryDatabase::RawName) ? check.Read<InventoryDatabase>(name) : nullptr;
        if (!data) {
            continue;
        }
        const std::string source = "Installers/" + name + ": ";
        EachRow(data->Items, source + "Items", [&](const inventory::Item& item, const std::string& at) {
            // Of these items, only weapons can be rewards. Players never get duplicates of the others, so there is
            // nothing to refund.
            if (item.Type == inventory::EItemType::Weapon) {
                ExpectOwnable(check, item.CompensationType, at + ".CompensationType");
            }
        });
        // Unlike the items above, attachments are checked whatever their type is.
        EachRow(data->Attachments, source + "Attachments",
                [&](const inventory::AttachmentItem& part, const std::string& at) {
                    ExpectOwnable(check, part.CompensationType, at + ".CompensationType");
                });
    }
}

/// Checks the parameters of abilities, and that their upgrades are paid for in currencies that players can own.
template <class Rows>
void CheckAbilities(DataCheck& check, const Rows& rows, const std::string& location) {
    // Works for both tables of abilities, since their rows have the same fields for parameters and
    // upgrade prices.
    CheckParameters(check, rows, location);
    EachRow(rows, location, [&](const auto& row, const std::string& at) {
        ExpectOwnable(check, row.UpgradePriceType, at + ".UpgradePriceType");
    });
}

/// Whether the weapon can show this skin or attachment.
bool IsVisible(const inventory::AttachmentItem& part) {
    // A part without a template has nothing to show, so it can't be wrong. Skins are judged by
    // whether their template names a known paint, and other parts by whether there is a model for
    // this weapon, type and template.
    if (part.Template.empty()) {
        return true;
    }
    return part.Type == inventory::EAttachmentType::Skin
               ? platform::ColorOfPaint(part.Template).has_value()
               : platform::HasWeaponPart(part.AttachesTo.ToText(), core::ToText(part.Type), part.Template);
}

// Collects the ids for the later checks and checks the same records on the way. The blocks depend
// on their order: the items for trade are compared with the weapons and parts that the first block
// collected. Each block is skipped if its record can't be read, which leaves its sets empty.
ItemNames CheckGoods(DataCheck& check) {
    ItemNames names;
    if (const auto* data = check.Read<inventory::InventoryDatabase>(inventory::InventoryDatabase::Name())) {
        names.items = NamesOf(data->Items, IdOf);
        names.weapons = NamesOf(data->Weapons, [](const auto& row) { return row.ParentId.ToText(); });
        names.parts = NamesOf(data->Attachments, [](const auto& row) { return row.AttachmentId.ToText(); });
        const std::string parts = "Installers/" + inventory::InventoryDatabase::Name() + ": Attachments";
        CheckParameters(check, data->Attachments, parts);
        // Only a warning, since the part itself still works in a match that can't show it.
        EachRow(data->Attachments, parts, [&](const inventory::AttachmentItem& part, const std::string& at) {
            check.Prefer(IsVisible(part), at + ".Template",
                         core::Format("{0} can't show '{1}'", part.AttachesTo, part.Template));
        });
    }
    if (const auto* data = check.Read<inventory::SharedData>()) {
        const auto idOf = [](const auto& row) { return row.AbilityId.ToText(); };
        names.abilities = NamesOf(data->AbilityItemProvider.Items, idOf);
        // Puts the passive abilities into the same set, because quests, levels and locked content
        // refer to both kinds by id alone.
        names.abilities.merge(NamesOf(data->PassiveAbilityItemProvider.Items, idOf));
        CheckAbilities(check, data->AbilityItemProvider.Items, "Installers/SharedData: AbilityItemProvider.Items");
        CheckAbilities(check, data->PassiveAbilityItemProvider.Items,
                       "Installers/SharedData: PassiveAbilityItemProvider.Items");
    }
    if (const auto* products = check.Read<meta::ProductsDatabaseAsset>()) {
        check.ExpectNoNegatives(meta::ProductsDatabaseAsset::ConfigName);
        names.tradeItems = NamesOf(products->TradeItemEntries, IdOf);
        EachRow(products->TradeItemEntries, "Installers/Products: TradeItemEntries",
                [&](const meta::TradeItemEntry& item, const std::string& at) {
                    // Without a valid refund for duplicates, players couldn't get the item at all.
                    ExpectOwnable(check, item.CompensationType, at + ".CompensationType");
                    // Weapons and skins for trade must also exist in the inventory. Items of other
                    // types have no table here to compare with.
                    if (item.Type == meta::ETradeItemType::Weapon) {
                        check.PreferKnown(item.Id.ToText(), names.weapons, at + ".Id");
                    } else if (item.Type == meta::ETradeItemType::WeaponSkin) {
                        check.PreferKnown(item.Id.ToText(), names.parts, at + ".Id");
                    }
                });
        // The offer types that products can name. None is added by hand, since it needs no row of
        // its own.
        Names offers = NamesOf(products->OfferTypeSettings, &meta::ProductOfferTypeSettings::Id);
        offers.insert({"", "None"});
        // Built once from the whole record, because the test of each product below looks up its
        // items here.
        const meta::TradeItemDatabase tradeItems(*products);
        ExpectRows(check, &meta::ProductsDatabaseAsset::ProductEntries, "ProductEntries");
        EachRow(products->ProductEntries, "Installers/Products: ProductEntries",
                [&](const meta::ProductEntry& product, const std::string& at) {
                    check.Expect(!product.Items.empty(), at + ".Items", "expected at least one item");
                    check.PreferKnown(product.OfferType, offers, at + ".OfferType");
                    check.Prefer(product.Shelf != meta::EProductShelf::Offers, at + ".Shelf",
                                 "no window sells products on the shelf Offers");
                    EachRow(product.Items, at + ".Items",
                            [&](const meta::ProductRecord& item, const std::string& location) {
                                check.ExpectKnown(item.Id.ToText(), names.tradeItems, location + ".Id");
                            });
                    // Products can be paid for with Cores or by watching ads. Other currencies are
                    // errors even if players can own them.
                    const auto currency = product.Price.Currency;
                    check.Expect(currency == meta::ECurrencyType::Cores || currency == meta::ECurrencyType::Ads,
                                 at + ".Price.Currency", core::Format("expected Cores or Ads, found {0}", currency));
                    // Builds a database that holds just this product, so that a failure is
                    // reported for the row that causes it rather than for the whole table.
                    check.ExpectWorks(at, [&] { meta::ProductDatabase({.ProductEntries = {product}}, tradeItems); });
                });
    }
    return names;
}

/// Returns the ids that are valid for this type of reward. An empty set means that any id is valid.
const Names& NamesFor(ERewardType type, const ItemNames& names) {
    using namespace inventory::ItemsConst;
    // The function returns references, so its own sets are static and outlive the call. The other
    // results belong to the ItemNames of the caller.
    static const Names Any;
    static const Names Boxes{BronzeLootBox, SilverLootBox, GoldLootBox};
    static const Names Keys{BronzeKey, SilverKey, GoldKey};
    switch (type) {
    case ERewardType::LootBox:
        return Boxes;
    case ERewardType::LootBoxKey:
        return Keys;
    // Both types of reward name the skin, so their ids are looked up among the attachments.
    case ERewardType::WeaponSkin:
    case ERewardType::WeaponSkinAndWeapon:
        return names.parts;
    case ERewardType::Weapon:
        return names.weapons;
    // Skins of characters aren't in the inventory's tables of weapons and parts, so they are
    // looked up among the items for trade.
    case ERewardType::CharacterSkin:
        return names.tradeItems;
    // For the remaining types the id isn't compared with anything. This includes the types that
    // CheckReward rejects.
    default:
        return Any;
    }
}

// Used for daily rewards and quests. Abilities and consumables are rejected because of their type.
// Their id is then compared with the empty set of NamesFor, which accepts any id, so that such a
// reward causes a single error.
void CheckReward(DataCheck& check, const ItemNames& names, ERewardType type, const std::string& id,
                 const std::string& location) {
    check.Expect(type != ERewardType::Ability && type != ERewardType::Consumables, location,
                 core::Format("players can't receive rewards of type {0}", type));
    check.ExpectKnown(id, NamesFor(type, names), location);
}

void CheckLootBoxes(DataCheck& check, const ItemNames& names) {
    const auto* boxes = check.Read<meta::LootBoxesDatabaseAsset>();
    if (!boxes) {
        return;
    }
    const std::string location = "Installers/LootBoxes: Models";
    // Shift is left out of the test for negative numbers, because it may be below zero.
    check.ExpectNoNegatives(meta::LootBoxesDatabaseAsset::ConfigName, {"Shift"});
    const Names kinds = NamesOf(boxes->Models, [](const auto& box) { return core::ToText(box.LootBoxType); });
    // There must be a box of each of these three kinds. More kinds do no harm here.
    for (const char* kind : {"Bronze", "Silver", "Gold"}) {
        check.ExpectKnown(kind, kinds, location);
    }
    EachRow(boxes->Models, location, [&](const meta::LootBoxModel& box, const std::string& at) {
        // The columns of this box that have at least one item which can really be given.
        std::set<meta::EColumnType> giving;
        EachRow(box.Items, at + ".Items", [&](const meta::LootBoxItemModel& item, const std::string& row) {
            const Names& known = NamesFor(item.RewardType, names);
            // Only a warning, because the box gives something else instead of an unknown item.
            check.PreferKnown(item.ItemId, known, row + ".ItemId");
            // An item counts for its column if it has a chance and its id is known, or if ids of
            // its type aren't compared at all. A column with one unknown and one valid item only
            // causes a warning. A column with just unknown items, or items with a chance of 0, is
            // an error.
            if (item.Chance > 0 && (known.empty() || known.contains(item.ItemId))) {
                giving.insert(item.ColumnType);
            }
        });
        // The names of the columns are written out, so a new column would have to be added here as
        // well.
        for (const auto column : {meta::EColumnType::Left, meta::EColumnType::Center, meta::EColumnType::Right}) {
            check.Expect(giving.contains(column), at, core::Format("the column {0} contains no valid reward", column));
        }
    });
}

void CheckExperience(DataCheck& check) {
    const auto* sources = check.Read<meta::SourceExperienceDatabaseAsset>();
    // Goes through the enumerators by reflection, so a new source of experience is required to
    // have a row without a change here. None is exempt, and nothing is reported if the record
    // can't be read.
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<meta::ESourceExperienceType>>([&](auto source) {
        check.Expect(!sources || source.value == meta::ESourceExperienceType::None || sources->Find(source.value),
                     "Installers/SourceExperience: Models", core::Format("there is no row for {0}", source.name));
    });
}

void CheckRewards(DataCheck& check, const ItemNames& names) {
    // These tables must not be empty. The blocks below then check the rows of each one.
    ExpectRows(check, &meta::DailyRewardDatabaseAsset::Models, "Models");
    ExpectRows(check, &meta::QuestsDatabaseAsset::Models, "Models");
    ExpectRows(check, &meta::AccLootBoxesDatabaseAsset::Models, "Models");
    ExpectRows(check, &inventory::LootBoxKeysChancesDatabaseAsset::Models, "Models");
    if (const auto* days = check.Read<meta::DailyRewardDatabaseAsset>()) {
        EachRow(days->Models, "Installers/DailyRewards: Models",
                [&](const meta::DailyRewardModel& day, const std::string& at) {
                    CheckReward(check, names, day.RewardType, day.ItemId, at + ".ItemId");
                });
    }
    if (const auto* quests = check.Read<meta::QuestsDatabaseAsset>()) {
        EachRow(quests->Models, "Installers/Quests: Models", [&](const meta::QuestModel& quest, const std::string& at) {
            CheckReward(check, names, quest.RewardType, quest.RewardItemId, at + ".RewardItemId");
            // A quest may apply to any item or ability, in which case the id is empty. Only ids
            // that are given have to exist.
            if (!quest.ItemId.empty()) {
                check.ExpectKnown(quest.ItemId, names.items, at + ".ItemId");
            }
            if (!quest.AbilityId.empty()) {
                check.ExpectKnown(quest.AbilityId, names.abilities, at + ".AbilityId");
            }
        });
    }
    if (const auto* marks = check.Read<meta::AccLootBoxesDatabaseAsset>()) {
        EachRow(marks->Models, "Installers/AccumulativeRewards: Models",
                [&](const meta::AccRewardModel& mark, const std::string& at) {
                    // The type of these rewards is a currency, not an ERewardType, so CheckReward
                    // doesn't fit here.
                    ExpectOwnable(check, mark.RewardType, at + ".RewardType");
                });
    }
    if (const auto* keys = check.Read<inventory::LootBoxKeysChancesDatabaseAsset>()) {
        EachRow(keys->Models, "Installers/LootBoxKeysChances: Models",
                [&](const inventory::LootBoxKeysChancesModel& key, const std::string& at) {
                    using enum inventory::ECurrencyType;
                    // The field can hold any currency, but only the three kinds of key make sense
                    // in this table.
                    const bool isKey = key.KeyType == BronzeKey || key.KeyType == SilverKey || key.KeyType == GoldKey;
                    check.Expect(isKey, at + ".KeyType", core::Format("{0} isn't a key", key.KeyType));
                });
    }
    CheckExperience(check);
    CheckLootBoxes(check, names);
}

// Checks three records that have to agree: what each level unlocks, the list of locked content,
// and the upgrades of weapons. The first block fills the map of levels, which the second one
// compares with, so their order matters.
void CheckLevels(DataCheck& check, const ItemNames& names) {
    std::map<std::string, int32_t, std::less<>> opening; // player level that unlocks each item
    if (const auto* levels = check.Read<meta::LevelModelsDatabaseAsset>()) {
        const std::string location = "Installers/LevelModels: LevelModels";
        check.ExpectNoNegatives(meta::LevelModelsDatabaseAsset::ConfigName);
        // Goes through the levels instead of the rows, because a gap would not show up in any row.
        // If the rows jump from 4 to 6, level 5 is reported.
        for (int32_t level = 1; level <= meta::IPlayerLevelController::LevelLimit; ++level) {
            const auto found = std::ranges::find(levels->LevelModels, level, &meta::LevelModel::Level);
            check.Expect(found != levels->LevelModels.end() && found->Exp >= 1, location,
                         core::Format("level {0} is missing or has no Exp", level));
        }
        EachRow(levels->LevelModels, location, [&](const meta::LevelModel& level, const std::string& at) {
            // Shared by the three lists of a level. Within the lambda, its parameter names hides
            // the ItemNames outside.
            const auto open = [&](const std::vector<std::string>& names, const Names& known, const char* field) {
                EachRow(names, at + field, [&](const std::string& name, const std::string& row) {
                    // Keeps the first entry if an item appears more than once: with rows for level
                    // 3 and then level 7, the item counts as unlocked at level 3.
                    opening.emplace(name, level.Level);
                    check.ExpectKnown(name, known, row);
                });
            };
            open(level.UnlockWeapons, names.weapons, ".UnlockWeapons");
            open(level.RewardWeapons, names.weapons, ".RewardWeapons");
            open(level.Abilities, names.abilities, ".Abilities");
            // The item is ignored unless there is a number of it to give, so only then does its id
            // have to exist.
            if (level.RewardItemNumber > 0) {
                check.ExpectKnown(level.RewardItem, names.tradeItems, at + ".RewardItem");
            }
        });
    }
    if (const auto* locked = check.Read<meta::LockedContentConfig>()) {
        EachRow(locked->Models, "Installers/LockedContent: Models",
                [&](const meta::LockedContentModel& row, const std::string& at) {
                    using enum meta::ELockedContentType;
                    // The ItemId is compared only for weapons and abilities; rows for other
                    // content are left alone.
                    if (row.ContentType != Weapon && row.ContentType != Ability) {
                        return;
                    }
                    check.ExpectKnown(row.ItemId, row.ContentType == Weapon ? names.weapons : names.abilities,
                                      at + ".ItemId");
                    const auto found = opening.find(row.ItemId);
                    // An item that no level mentions gets the value of its own row, so that the
                    // comparison passes. If this row says 5 and LevelModels says 7, there is a
                    // warning.
                    const int32_t level = found == opening.end() ? row.UnlockLevel : found->second;
                    check.Prefer(level == row.UnlockLevel, at + ".UnlockLevel",
                                 core::Format("'{0}' unlocks at level {1} here, but at level {2} in LevelModels",
                                              row.ItemId, row.UnlockLevel, level));
                });
    }
    if (const auto* upgrades = check.Read<weapons::WeaponUpgradesDatabaseAsset>()) {
        // Built from the same record, so that the upgrades below can be checked as the game sees
        // them and not only as raw columns.
        const weapons::WeaponUpgradesDatabase database(*upgrades);
        const Names upgradable = NamesOf(upgrades->Models, &weapons::WeaponDamageUpgradesDatabaseModel::RowId);
        // Goes through the weapons rather than the rows, to find weapons without upgrades. The
        // fist is the one weapon that needs no row.
        for (const std::string& weapon : names.weapons) {
            check.Expect(weapon == inventory::ItemsConst::Fist.ToText() || upgradable.contains(weapon),
                         "Installers/WeaponUpgradesDatabase: Models", "there is no row for " + weapon);
        }
        EachRow(upgrades->Models, "Installers/WeaponUpgradesDatabase: Models",
                [&](const weapons::WeaponDamageUpgradesDatabaseModel& row, const std::string& at) {
                    check.ExpectKnown(row.WeaponId, names.weapons, at + ".WeaponId");
                    const int32_t prices[] = {row.Price1, row.Price2, row.Price3, row.Price4, row.Price5};
                    // An upgrade may only be missing if all later ones are missing as well.
                    for (size_t i = 1; i < std::size(prices); ++i) {
                        // Compares each price with the next one, and i is also the number of the
                        // earlier price in the file. The prices 100, 0, 300 are reported at
                        // Price2, while 100, 200, 0, 0, 0 are fine.
                        check.Expect(prices[i - 1] > 0 || prices[i] <= 0, core::Format("{0}.Price{1}", at, i),
                                     "expected more than 0, since the next upgrade has a price");
                    }
                    const inventory::ItemId weapon(row.WeaponId);
                    // The currency and the rate are checked for the upgrades that the database
                    // returns. The level of the upgrade is the number at the end of the field's
                    // name.
                    for (const weapons::UpgradeModel& upgrade : database.Get(weapon)->Upgrades()) {
                        ExpectOwnable(check, upgrade.PriceType, core::Format("{0}.PriceType{1}", at, upgrade.Level));
                        check.Expect(upgrade.Rate > 0, core::Format("{0}.Rate{1}", at, upgrade.Level),
                                     "expected more than 0, since the upgrade has a price");
                    }
                });
    }
}

/// Checks the walls, and that the maps have been rebuilt since their walls were last changed. Both only cause warnings,
/// because matches use the last map that was built, and a map with mistakes can't be built.
void CheckWalls(DataCheck& check) {
    using physics::SceneText::Write;
    for (const std::string& map : check.Records().Names("Walls")) {
        const std::string name = "Walls/" + map;
        const std::span<const uint8_t> bytes = check.Records().GetRawData(map, "Walls");
        // A view of the raw bytes, which aren't copied. The text is needed twice: to read the
        // walls, and to look for mistakes in how they are written.
        const std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
        const physics::PhysSceneInfo walls = physics::SceneText::Read(text, name);
        // Each mistake has already been found, so it is passed on as a failed preference to become
        // a warning of its own.
        for (const std::string& mistake : physics::SceneText::FindWallMistakes(text, walls)) {
            check.Prefer(false, name, mistake);
        }
        const std::span<const uint8_t> scene = check.Records().GetRawData(map, "PhysScenes");
        // Both sides are written as text in the same way before they are compared. Different
        // spacing in the file of the walls therefore doesn't count, but a moved wall does.
        check.Prefer(Write(walls) == Write(physics::BinaryWriterEngineExt::ReadSceneInfo(scene)), name,
                     "the map is out of date: run build/release/fracas-content to rebuild it from this file");
    }
}

/// Checks the light, the colours and the props of each map.
void CheckScenery(DataCheck& check) {
    const auto* filters = check.Read<battle::ViewFilterDatabase>();
    // Without the record of the filters this set is empty.
    const Names lights = filters ? NamesOf(filters->ViewFiltersData, &battle::ViewFilterData::PresetName) : Names();
    for (const std::string& map : check.Records().Names(shell::Scenery::ConfigKindFolder)) {
        // The record of the filters lies in the same folder as the maps, but it isn't a map and
        // must not be read as one.
        const auto* scenery = map == battle::ViewFilterDatabase::ConfigName ? nullptr : check.Read<shell::Scenery>(map);
        if (!scenery) {
            continue;
        }
        const std::string source = "Scenery/" + map + ": ";
        check.ExpectKnown(scenery->ViewFilter, lights, source + "ViewFilter");
        // Calls a function that throws if it doesn't know the name, and turns the exception into
        // an error at this location. An empty name is accepted even then, since these fields are
        // optional.
        const auto tryRead = [&](const std::string& location, const std::string& name, auto use) {
            try {
                use(name);
            } catch (const core::Error& error) {
                check.Expect(name.empty(), location, error.what());
            }
        };
        EachRow(scenery->Areas, source + "Areas", [&](const shell::SceneryArea& area, const std::string& at) {
            tryRead(at + ".Wall", area.Wall, &shell::PaintOf);
            tryRead(at + ".Dado", area.Dado, &shell::PaintOf);
            tryRead(at + ".Floor", area.Floor, &shell::PaintOf);
            tryRead(at + ".Ceiling", area.Ceiling, &shell::PaintOf);
            tryRead(at + ".Accent", area.Accent, &shell::PaintOf);
            tryRead(at + ".Goods", area.Goods, &shell::PaintOf);
        });
        // Checks what solids and things have in common. Both are placements of props, but their
        // locations are built differently.
        const auto checkProp = [&](const shell::PropPlacement& thing, const std::string& at) {
            tryRead(at + ".Kind", thing.Kind, &shell::KindOf);
            tryRead(at + ".Paint", thing.Paint, &shell::PaintOf);
            tryRead(at + ".Accent", thing.Accent, &shell::PaintOf);
        };
        // Solids are stored by name, so the location uses the name instead of a row number.
        for (const auto& [name, thing] : scenery->Solids) {
            checkProp(thing, source + "Solids." + name);
        }
        EachRow(scenery->Things, source + "Things", [&](const shell::PropPlacement& thing, const std::string& at) {
            // Needed in addition to checkProp, which lets an empty kind pass. For solids, an empty
            // kind is allowed.
            check.Expect(!thing.Kind.empty(), at + ".Kind", "expected a prop");
            checkProp(thing, at);
        });
    }
}

/// Checks that every sound exists, and that every sound file is used.
void CheckSounds(DataCheck& check, const ItemNames& names) {
    Names sounds;
    if (const auto* settings = check.Read<shell::AudioSettings>()) {
        // The sounds that the ambience of a map can refer to.
        sounds = NamesOf(settings->SoundEntries, [](const auto& row) { return row.SoundId.ToText(); });
    }
    if (const auto* own = check.Read<battle::BattleSounds>()) {
        // The key is the weapon. An entry for an unknown one does no damage, so this is a warning.
        for (const auto& [weapon, heard] : own->Weapons) {
            check.PreferKnown(weapon.ToText(), names.weapons,
                              core::Format("Installers/BattleSounds: Weapons.{0}", weapon));
        }
        for (const auto& [map, sound] : own->Ambience) {
            check.PreferKnown(sound.ToText(), sounds, "Installers/BattleSounds: Ambience." + map);
        }
    }
    check.Read<battle::AnnouncementDefinitionDatabase>();
    // Collects the clips that the three records mention. The loop below needs the complete set, or
    // it would call files unused that are in use.
    Names played;
    for (const char* record : {shell::AudioSettings::ConfigName, battle::BattleSounds::ConfigName,
                               battle::AnnouncementDefinitionDatabase::ConfigName}) {
        check.EachText(record, "AudioClip", [&](const std::string& clip, const std::string& location) {
            played.insert(clip);
            // An entry may leave out its clip. Otherwise there must be a file for it, at the path
            // where the game would look.
            check.Prefer(clip.empty() || std::filesystem::exists(platform::Clip::PathOf(clip)), location,
                         core::Format("data/Sounds has no sound '{0}'", clip));
        });
    }
    std::error_code isMissing;
    // With the error code, a missing folder gives an empty loop instead of an exception.
    for (const auto& file : std::filesystem::directory_iterator(core::DataPath("Sounds"), isMissing)) {
        // Records name clips without the extension, so it is removed before the comparison.
        const std::string name = file.path().stem();
        if (!played.contains(name)) {
            // A file that isn't played often has a misspelt name, so the warning suggests the most
            // similar clip that is.
            check.Prefer(false, "Sounds/" + file.path().filename().string(),
                         "this sound is never played" + core::SuggestSimilarName(name, {played.begin(), played.end()}));
        }
    }
}

/// Checks that lenses and blends refer to existing cameras. Otherwise the cameras would use the defaults.
void CheckCameras(DataCheck& check) {
    Names cameras;
    // The list comes from the code and not from a record, since the code decides which cameras
    // exist.
    for (const battle::CameraId* id : battle::CameraIds::All) {
        cameras.insert(id->ToText());
    }
    if (const auto* lenses = check.Read<battle::CameraLenses>()) {
        EachRow(lenses->Lenses, "Cameras/Lenses: Lenses", [&](const battle::CameraLens& lens, const std::string& at) {
            check.PreferKnown(lens.Id.ToText(), cameras, at + ".Id");
        });
    }
    if (const auto* blends = check.Read<battle::CameraBlendConfig>()) {
        // Added only after the lenses have been checked, because the label for any camera is valid
        // in a blend but not for a lens.
        cameras.insert(battle::CameraBlendConfig::BlendFromAnyCameraLabel);
        EachRow(blends->_customBlends, "Cameras/Blends: _customBlends",
                [&](const battle::CustomBlend& blend, const std::string& at) {
                    check.PreferKnown(blend._from, cameras, at + "._from");
                    check.PreferKnown(blend._to, cameras, at + "._to");
                });
    }
}

/// Checks that the camera shakes of weapons and explosives exist. Otherwise a shot or an explosion wouldn't shake the
/// camera.
void CheckShakes(DataCheck& check) {
    // Without the shakes there is nothing to compare with, so the references aren't checked at
    // all.
    const auto* shakes = check.Read<battle::ShakeCameraItemsDatabaseAssets>();
    if (!shakes) {
        return;
    }
    const auto idOf = [](const auto& row) { return row._shakeId.ToText(); };
    // A shake can be defined as noise or by curves, and the references don't say which, so both
    // tables go into one set.
    Names known = NamesOf(shakes->Noise, idOf);
    known.merge(NamesOf(shakes->Curves, idOf));
    known.insert("");
    const std::string items = inventory::InventoryDatabase::Name();
    if (const auto* data = check.Read<inventory::InventoryDatabase>(items)) {
        // Weapons name their shakes in the inventory, while explosives do so in the table of their
        // looks.
        EachRow(data->Weapons, "Installers/" + items + ": Weapons",
                [&](const inventory::WeaponItem& weapon, const std::string& at) {
                    check.PreferKnown(weapon.Shake.ToText(), known, at + ".Shake");
                });
    }
    if (const auto* looks = check.Read<shell::WeaponInfoProvider>()) {
        EachRow(looks->ExplosivesInfo, "Installers/WeaponInfoDatabase: ExplosivesInfo",
                [&](const shell::ExplosivesInfo& row, const std::string& at) {
                    check.PreferKnown(row.ShakeId.ToText(), known, at + ".ShakeId");
                });
    }
}

/// Checks that all effects exist. Those that the code itself uses are required. Any others are only recommended:
/// without them, a hit might be invisible, for example.
void CheckEffects(DataCheck& check) {
    const platform::EffectLibrary& library = platform::EffectLibrary::Shared();
    // Effects and ribbons are stored by name, so the key of each entry is its name.
    const auto nameOf = [](const auto& row) { return row.first; };
    const Names effects = NamesOf(library.Effects, nameOf);
    const Names ribbons = NamesOf(library.Ribbons, nameOf);
    // The names come from a list in the code. They go through ExpectKnown, because no record could
    // replace a missing one with another.
    for (const std::string_view needed : platform::NeededEffects) {
        check.ExpectKnown(std::string(needed), effects, "Effects.json: Effects");
    }
    for (const std::string_view needed : platform::NeededRibbons) {
        check.ExpectKnown(std::string(needed), ribbons, "Effects.json: Ribbons");
    }
    // Skips empty names, because leaving out an effect is allowed. It takes the text first and the
    // location second, as EachRow passes them, so it can be handed to EachRow directly for lists
    // of names.
    const auto prefer = [&](const std::string& effect, const std::string& location) {
        if (!effect.empty()) {
            check.PreferKnown(effect, effects, location);
        }
    };
    if (const auto* armors = check.Read<battle::ArmorEffectsDatabaseAssets>()) {
        const auto preferBoth = [&](const battle::ArmorEffects& armor, const std::string& location) {
            prefer(armor.HitEffectTemplate, location + ".HitEffectTemplate");
            prefer(armor.DestroyedEffectTemplate, location + ".DestroyedEffectTemplate");
        };
        // The default looks have the same two fields as the rows for single armors, so both go
        // through the same function.
        preferBoth(armors->Default, "Effects/ArmorEffectsDatabase: Default");
        for (const auto& [armor, looks] : armors->Armors) {
            preferBoth(looks, "Effects/ArmorEffectsDatabase: Armors." + armor.ToText());
        }
    }
    if (const auto* looks = check.Read<shell::WeaponInfoProvider>()) {
        EachRow(looks->ExplosivesInfo, "Installers/WeaponInfoDatabase: ExplosivesInfo",
                [&](const shell::ExplosivesInfo& row, const std::string& at) {
                    prefer(row.TemplateFx, at + ".TemplateFx");
                    prefer(row.TemplateFxDecal, at + ".TemplateFxDecal");
                });
    }
    const auto* bullets = check.Read<battle::BulletEffectsDatabaseAssets>();
    if (bullets) {
        // Constructs the selector just to see whether it accepts the table; the object is dropped
        // at once.
        check.ExpectWorks("Effects/BulletEffectsDatabase: List[0].Tags",
                          [&] { battle::BulletEffectsSelector{*bullets}; });
    }
    // If the record is missing, an empty list takes its place and nothing is visited. The
    // temporary list lives until EachRow returns.
    EachRow(bullets ? bullets->List : std::vector<battle::BulletEffectsForAmmo>(),
            "Effects/BulletEffectsDatabase: List", [&](const battle::BulletEffectsForAmmo& row, const std::string& at) {
                prefer(row.MuzzleFlashEffect, at + ".MuzzleFlashEffect");
                prefer(row.CaseEjectionEffect, at + ".CaseEjectionEffect");
                // The tables are nested: each ammo has rows for tags, each tag has impacts, and
                // each impact has variants. Every level extends the location, so that a warning
                // points to the exact entry.
                EachRow(row.Tags, at + ".Tags",
                        [&](const battle::BulletEffectsForTag& tag, const std::string& location) {
                            prefer(tag.DecalEffect, location + ".DecalEffect");
                            EachRow(tag.ImpactEffect, location + ".ImpactEffect",
                                    [&](const battle::ImpactVariant& impact, const std::string& variant) {
                                        EachRow(impact.Variant, variant + ".Variant", prefer);
                                    });
                        });
                EachRow(row.EffectsForPlayers, at + ".EffectsForPlayers",
                        [&](const battle::BulletEffectForPlayer& player, const std::string& location) {
                            prefer(player.PlayerImpactEffect, location + ".PlayerImpactEffect");
                            prefer(player.PlayerDeathImpactEffect, location + ".PlayerDeathImpactEffect");
                            EachRow(player.BloodSplash, location + ".BloodSplash", prefer);
                        });
            });
}

/// Checks that items other than weapons and explosives have a row in ItemInfoDatabase. Without it, they would be
/// invisible on the ground.
void CheckLoot(DataCheck& check) {
    const auto* items = check.Read<inventory::InventoryDatabase>(inventory::InventoryDatabase::Name());
    const auto* looks = check.Read<shell::ItemInfoDatabaseAssets>();
    // Both records are needed. If one is missing, each item would seem to be without a look.
    if (!items || !looks) {
        return;
    }
    const Names seen = NamesOf(looks->ItemsInfo, [](const auto& row) { return row.ItemId.ToText(); });
    for (const inventory::Item& item : items->Items) {
        // Weapons and explosives get their looks from WeaponInfoDatabase, which CheckLooks and
        // CheckEffects cover.
        if (item.Type != inventory::EItemType::Weapon && item.Type != inventory::EItemType::Explosive) {
            check.PreferKnown(item.ToText(), seen, "Installers/ItemInfoDatabase: ItemsInfo");
        }
    }
}

/// Checks the models and icons of items. A missing model is an error, but a missing icon only causes a warning.
void CheckLooks(DataCheck& check, const ItemNames& names) {
    const auto* pictures = check.Read<shell::IconsListAssets>();
    const Names icons = pictures ? NamesOf(pictures->Icons, &shell::IconsListAssets::Row::RowId) : Names();
    const auto preferIcon = [&](const std::string& id, const std::string& location) {
        // The id is turned into upper case before the lookup, so the ids in the list of icons must
        // be in upper case to be found.
        check.PreferKnown(boost::algorithm::to_upper_copy(id), icons, location);
    };
    if (const auto* data = check.Read<inventory::SharedData>()) {
        EachRow(data->AbilityItemProvider.Items, "Installers/SharedData: AbilityItemProvider.Items",
                [&](const auto& row, const std::string& at) { preferIcon(row.AbilityId.ToText(), at + ".AbilityId"); });
        EachRow(data->PassiveAbilityItemProvider.Items, "Installers/SharedData: PassiveAbilityItemProvider.Items",
                [&](const auto& row, const std::string& at) {
                    // Hidden abilities aren't shown to players, so they need no icon.
                    if (!row.IsHidden) {
                        preferIcon(row.AbilityId.ToText(), at + ".AbilityId");
                    }
                });
    }
    platform::Host host;
    // Nothing below uses this object. It is created with the host before the names of the host's
    // templates are listed, and has to stay before that line.
    const battle::WeaponTemplates weapons(host);
    const std::vector<std::string> templateNames = host.Templates().Names();
    const Names templates(templateNames.begin(), templateNames.end());
    if (const auto* looks = check.Read<shell::WeaponInfoProvider>()) {
        const Names seen = NamesOf(looks->WeaponInfos, [](const auto& row) { return row.ItemId.ToText(); });
        // Compares in both directions: a weapon without looks is an error here, while looks for an
        // unknown weapon only cause a warning below.
        for (const std::string& weapon : names.weapons) {
            check.ExpectKnown(weapon, seen, "Installers/WeaponInfoDatabase: WeaponInfos");
        }
        EachRow(looks->WeaponInfos, "Installers/WeaponInfoDatabase: WeaponInfos",
                [&](const shell::WeaponInfo& weapon, const std::string& at) {
                    check.PreferKnown(weapon.ItemId.ToText(), names.weapons, at + ".ItemId");
                    check.ExpectKnown(weapon.FpsTemplateName, templates, at + ".FpsTemplateName");
                    check.ExpectKnown(weapon.TpsTemplateName, templates, at + ".TpsTemplateName");
                    // The model for the ground is optional, unlike the two for the first and the
                    // third person.
                    if (!weapon.GroundTemplateName.empty()) {
                        check.ExpectKnown(weapon.GroundTemplateName, templates, at + ".GroundTemplateName");
                    }
                    preferIcon(weapon.Icons.WhiteIcon, at + ".Icons.WhiteIcon");
                    preferIcon(weapon.Icons.OutlinedIcon, at + ".Icons.OutlinedIcon");
                });
    }
    if (const auto* scopes = check.Read<battle::SniperScopeDatabaseAsset>()) {
        EachRow(scopes->Data, "Installers/SniperScopes: Data",
                [&](const battle::SniperScopeData& row, const std::string& at) {
                    // Scopes belong to attachments, so their ids are compared with the parts.
                    check.PreferKnown(row.AttachmentId.ToText(), names.parts, at + ".AttachmentId");
                });
    }
}

/// Checks the translations, and that every announcement and quest has text.
void CheckTexts(DataCheck& check) {
    const core::Languages languages(core::DataPath("Languages"));
    for (const std::string& language : languages.Names()) {
        // The object returns the mistakes as text, so each one only has to be passed on as a
        // warning for its language.
        for (const std::string& slip : languages.FindMistakes(language)) {
            check.Prefer(false, "Languages/" + language, slip);
        }
    }
    const auto prefer = [&](const std::string& key, const std::string& location) {
        // Looks in the shared languages and not in the object above, which only serves to find
        // mistakes.
        check.Prefer(core::Languages::Shared().Has(key), location,
                     core::Format("data/Languages has no text for '{0}'", key));
    };
    if (const auto* announcements = check.Read<battle::AnnouncementDefinitionDatabase>()) {
        EachRow(announcements->Definitions, "Installers/Announcements: Definitions",
                [&](const battle::AnnouncementDefinition& row, const std::string& at) {
                    // The record holds just the last part of the key. A row with the key Victory
                    // would need a text for Windows/Victory.
                    prefer("Windows/" + row.TranslationKey, at + ".TranslationKey");
                });
    }
    if (const auto* quests = check.Read<meta::QuestsDatabaseAsset>()) {
        EachRow(quests->Models, "Installers/Quests: Models", [&](const meta::QuestModel& row, const std::string& at) {
            prefer("Quests/" + row.LocalizationKey, at + ".LocalizationKey");
        });
    }
}

} // namespace

// Returns the result of Report, which CheckChangedData takes as success if it is true. The names
// from CheckGoods have to exist before the checks that take them; the others don't depend on each
// other.
bool CheckData(const core::IConfigReader& records) {
    DataCheck check(records);
    bots::CheckMatchData(check);
    CheckCompensations(check);
    const ItemNames names = CheckGoods(check);
    CheckRewards(check, names);
    CheckLevels(check, names);
    CheckScenery(check);
    // Reading the walls can fail as a whole if a file is malformed. It runs through TryMinor
    // because problems with walls should stay warnings.
    check.TryMinor([&] { CheckWalls(check); });
    CheckSounds(check, names);
    CheckCameras(check);
    CheckShakes(check);
    CheckLoot(check);
    ExpectRows(check, &battle::royale::DeathAreaDatabaseAssets::DeathAreaData, "DeathAreaData");
    check.ExpectAllFields<battle::royale::DeathAreaDatabaseAssets>();
    CheckLooks(check, names);
    check.Try([&] { CheckTexts(check); });
    check.Try([&] { CheckEffects(check); });
    // The colour isn't used. The call is made for the errors that it can raise when it looks up a
    // paint.
    check.Try([] { platform::ColorOfPaint({}); });
    // Loads the animations of each figure for the same reason, and in separate calls, so that each
    // figure is tried on its own.
    for (const char* figure : {"Soldier", "Arms", "Podium", "Abilities"}) {
        check.Try([=] { platform::AnimationSet::Load(figure); });
    }
    return check.Report();
}

// Checks the records in the game's own data folder.
bool CheckData() {
    return CheckData(core::ConsoleConfigReader(core::DataPath("Configs")));
}

/// Returns a hash that changes whenever a data file or the program changes.
static std::string Stamp() {
    namespace fs = std::filesystem;
    size_t stamp = 0;
    // The path is part of the hash, so renaming a file changes the stamp even if its size and time
    // stay the same. The contents aren't read, which keeps this fast.
    const auto add = [&](const fs::path& file) {
        boost::hash_combine(stamp, file.native());
        boost::hash_combine(stamp, fs::file_size(file));
        boost::hash_combine(stamp, fs::last_write_time(file).time_since_epoch().count());
        boost::hash_combine(stamp, static_cast<unsigned>(fs::status(file).permissions()));
    };
    // On Linux this link leads to the running program. A new build can contain different checks,
    // so it must make the last result invalid.
    add(fs::read_symlink("/proc/self/exe"));
    std::set<fs::path> files; // sorted, because the file system returns files in any order
    for (const auto& entry : fs::recursive_directory_iterator(core::DataFolder())) {
        if (entry.is_regular_file()) {
            files.insert(entry.path());
        }
    }
    // Each step mixes the file into the previous value, so the result depends on the order of the
    // files.
    std::ranges::for_each(files, add);
    return std::to_string(stamp);
}

void CheckChangedData(const std::filesystem::path& lastCheck) {
    std::ifstream file(lastCheck);
    // If the file doesn't exist, the text is empty. It then differs from any stamp, since a stamp
    // has at least one digit, and the data is checked.
    const std::string known(std::istreambuf_iterator<char>(file), {});
    // Taken before the check. If a file changes while the check runs, the stored stamp is already
    // out of date, and the next start checks again.
    const std::string stamp = Stamp();
    // The order of the conditions matters: a known stamp skips the check, and a failed check
    // stores nothing, so that the mistakes are reported again next time.
    if (known != stamp && CheckData() && !lastCheck.empty()) { // without a file, the result isn't remembered
        // If the stamp can't be stored, this is only logged. The next start then repeats the
        // check.
        core::TryOrLog([&] { core::ReplaceFile(lastCheck, stamp); });
    }
}

} // namespace app
