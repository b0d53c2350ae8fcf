#include "app/game/DataCheck.h"

#include "battle/announcements/Announcements.h"
#include "battle/map/ViewFilters.h"
#include "battle/sounds/BattleSounds.h"
#include "bots/MatchDataCheck.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataCheck.h"
#include "core/config/DataFolder.h"
#include "core/text/Languages.h"
#include "inventory/ItemsConst.h"
#include "inventory/SharedData.h"
#include "inventory/items/ItemDatabases.h"
#include "meta/levels/LevelController.h"
#include "meta/levels/UnlockedContent.h"
#include "meta/quests/Quests.h"
#include "meta/rewards/DailyReward.h"
#include "meta/rewards/LootBoxes.h"
#include "meta/trade/Products.h"
#include "platform/audio/Clip.h"
#include "shell/scenery/Scenery.h"
#include "shell/scenery/kit/Kit.h"
#include "weapons/WeaponUpgrades.h"

namespace app {

namespace {

using core::DataCheck;
using Names = DataCheck::Names;
using meta::ERewardType;

/// What rewards, levels and shelves can name.
struct Goods {
    Names items;
    Names weapons;
    Names parts;
    Names abilities;
    Names tradeItems;
};

template <class Row>
void CheckParameters(DataCheck& check, const Row& row, const std::string& name, const std::string& place) {
    check.Expect(row.Parameters.size() == row.ParameterValues.size(),
                 core::Format("{0}: '{1}' needs as many ParameterValues as Parameters", place, name));
}

Goods CheckGoods(DataCheck& check) {
    Goods goods;
    if (const auto data = check.Read<inventory::InventoryDatabase>(inventory::InventoryDatabase::Name())) {
        for (const inventory::Item& item : data->Items) {
            goods.items.insert(item.Id.ToText());
        }
        for (const inventory::WeaponItem& weapon : data->Weapons) {
            goods.weapons.insert(weapon.ParentId.ToText());
        }
        for (const inventory::AttachmentItem& part : data->Attachments) {
            const std::string name = part.AttachmentId.ToText();
            goods.parts.insert(name);
            CheckParameters(check, part, name, "Installers/" + inventory::InventoryDatabase::Name() + ": Attachments");
        }
    }
    if (const auto data = check.Read<inventory::SharedData>()) {
        const auto add = [&](const auto& ability, const char* place) {
            const std::string name = ability.AbilityId.ToText();
            goods.abilities.insert(name);
            CheckParameters(check, ability, name, place);
        };
        for (const inventory::AbilityItem& ability : data->AbilityItemProvider.Items) {
            add(ability, "Installers/SharedData: AbilityItemProvider.Items");
        }
        for (const inventory::PassiveAbilityItem& ability : data->PassiveAbilityItemProvider.Items) {
            add(ability, "Installers/SharedData: PassiveAbilityItemProvider.Items");
        }
    }
    if (const auto products = check.Read<meta::ProductsDatabaseAsset>()) {
        check.ExpectNoNegatives(meta::ProductsDatabaseAsset::ConfigName);
        const auto idOf = [](const auto& row) { return row.Id.ToText(); };
        goods.tradeItems = check.NamesOf(products->TradeItemEntries, idOf, "Installers/Products: TradeItemEntries");
        check.NamesOf(products->ProductEntries, idOf, "Installers/Products: ProductEntries");
        for (const meta::ProductEntry& product : products->ProductEntries) {
            check.Expect(!product.Items.empty(),
                         core::Format("Installers/Products: ProductEntries: '{0}' needs 'Items'", product.Id));
            for (const meta::ProductRecord& item : product.Items) {
                check.ExpectKnown(item.Id.ToText(), goods.tradeItems, "Installers/Products: ProductEntries.Items.Id");
            }
        }
    }
    return goods;
}

void CheckReward(DataCheck& check, const Goods& goods, ERewardType type, const std::string& id,
                 const std::string& place) {
    using namespace inventory::ItemsConst;
    static const Names boxes{BronzeLootBox, SilverLootBox, GoldLootBox};
    static const Names keys{BronzeKey, SilverKey, GoldKey};
    switch (type) {
    case ERewardType::Cores:
        return;
    case ERewardType::LootBox:
        return check.ExpectKnown(id, boxes, place);
    case ERewardType::LootBoxKey:
        return check.ExpectKnown(id, keys, place);
    case ERewardType::WeaponSkin:
    case ERewardType::WeaponSkinAndWeapon:
        return check.ExpectKnown(id, goods.parts, place);
    case ERewardType::Weapon:
        return check.ExpectKnown(id, goods.weapons, place);
    case ERewardType::CharacterSkin:
        return check.ExpectKnown(id, goods.tradeItems, place);
    case ERewardType::Ability:
    case ERewardType::Consumables:
        return check.Expect(false, core::Format("{0}: nobody can be given {1}", place, type));
    }
}

void CheckRewards(DataCheck& check, const Goods& goods) {
    if (const auto days = check.Read<meta::DailyRewardDatabaseAsset>()) {
        check.NamesOf(
            days->Models,
            [](const meta::DailyRewardModel& day) { return core::Format("week {0}, day {1}", day.Week, day.Day); },
            "Installers/DailyRewards: Models");
        check.Expect(!days->Models.empty(), "Installers/DailyRewards: Models: expected a reward");
        check.ExpectNoNegatives(meta::DailyRewardDatabaseAsset::ConfigName);
        for (const meta::DailyRewardModel& day : days->Models) {
            check.Expect(
                day.Day >= 1 && day.Day <= 7 && day.Amount >= 1,
                core::Format("Installers/DailyRewards: Models: '{0}' needs a Day from 1 to 7, and an Amount", day.Id));
            CheckReward(check, goods, day.RewardType, day.ItemId, "Installers/DailyRewards: Models.ItemId");
        }
    }
    if (const auto quests = check.Read<meta::QuestsDatabaseAsset>()) {
        check.NamesOf(
            quests->Models, [](const meta::QuestModel& quest) { return quest.Id; }, "Installers/Quests: Models");
        for (const meta::QuestModel& quest : quests->Models) {
            check.Expect(quest.Goal >= 1 && quest.RewardAmount >= 1,
                         core::Format("Installers/Quests: Models: '{0}' needs a Goal and a RewardAmount", quest.Id));
            if (!core::Languages::Shared().Has("Quests/" + quest.LocalizationKey)) {
                core::Logger::LogWarning("data/Languages has no text for Quests/{0}", quest.LocalizationKey);
            }
            CheckReward(check, goods, quest.RewardType, quest.RewardItemId, "Installers/Quests: Models.RewardItemId");
            if (!quest.ItemId.empty()) {
                check.ExpectKnown(quest.ItemId, goods.items, "Installers/Quests: Models.ItemId");
            }
            if (!quest.AbilityId.empty()) {
                check.ExpectKnown(quest.AbilityId, goods.abilities, "Installers/Quests: Models.AbilityId");
            }
        }
    }
    check.Read<meta::DailyQuestSettings>();
    check.Read<meta::AccLootBoxesDatabaseAsset>();
    if (const auto boxes = check.Read<meta::LootBoxesDatabaseAsset>()) {
        check.ExpectNoNegatives(meta::LootBoxesDatabaseAsset::ConfigName, {"Shift"});
        const auto kindOf = [](const meta::LootBoxModel& box) { return core::ToText(box.LootBoxType); };
        const Names kinds = check.NamesOf(boxes->Models, kindOf, "Installers/LootBoxes: Models");
        for (const char* kind : {"Bronze", "Silver", "Gold"}) {
            check.ExpectKnown(kind, kinds, "Installers/LootBoxes: Models.LootBoxType");
        }
        for (const meta::LootBoxModel& box : boxes->Models) {
            for (const meta::EColumnType column :
                 {meta::EColumnType::Left, meta::EColumnType::Center, meta::EColumnType::Right}) {
                check.Expect(std::ranges::any_of(box.Items,
                                                 [&](const meta::LootBoxItemModel& item) {
                                                     return item.ColumnType == column && item.Chance > 0;
                                                 }),
                             core::Format("Installers/LootBoxes: Models: the column {0} of {1} gives nothing", column,
                                          box.LootBoxType));
            }
            for (const meta::LootBoxItemModel& item : box.Items) {
                CheckReward(check, goods, item.RewardType, item.ItemId, "Installers/LootBoxes: Models.Items.ItemId");
            }
        }
    }
}

void CheckLevels(DataCheck& check, const Goods& goods) {
    std::map<std::string, int32_t, std::less<>> opening; // levels, by what they bring
    if (const auto levels = check.Read<meta::LevelModelsDatabaseAsset>()) {
        check.ExpectNoNegatives(meta::LevelModelsDatabaseAsset::ConfigName);
        check.NamesOf(
            levels->LevelModels, [](const meta::LevelModel& level) { return core::ToText(level.Level); },
            "Installers/LevelModels: LevelModels");
        for (int32_t level = 1; level <= meta::IPlayerLevelController::LevelLimit; ++level) {
            const auto found = std::ranges::find(levels->LevelModels, level, &meta::LevelModel::Level);
            check.Expect(found != levels->LevelModels.end() && found->Exp >= 1,
                         core::Format("Installers/LevelModels: LevelModels: the level {0} needs Exp", level));
        }
        for (const meta::LevelModel& level : levels->LevelModels) {
            for (const auto* weapons : {&level.UnlockWeapons, &level.RewardWeapons}) {
                for (const std::string& weapon : *weapons) {
                    opening.emplace(weapon, level.Level);
                    check.ExpectKnown(weapon, goods.weapons, "Installers/LevelModels: LevelModels.UnlockWeapons");
                }
            }
            for (const std::string& ability : level.Abilities) {
                opening.emplace(ability, level.Level);
                check.ExpectKnown(ability, goods.abilities, "Installers/LevelModels: LevelModels.Abilities");
            }
            if (level.RewardItemNumber > 0) {
                check.ExpectKnown(level.RewardItem, goods.tradeItems, "Installers/LevelModels: LevelModels.RewardItem");
            }
        }
    }
    if (const auto locked = check.Read<meta::LockedContentConfig>()) {
        for (const meta::LockedContentModel& row : locked->Models) {
            const Names* known = row.ContentType == meta::ELockedContentType::Weapon    ? &goods.weapons
                                 : row.ContentType == meta::ELockedContentType::Ability ? &goods.abilities
                                                                                        : nullptr;
            if (known) {
                check.ExpectKnown(row.ItemId, *known, "Installers/LockedContent: Models.ItemId");
            }
            const auto level = known ? opening.find(row.ItemId) : opening.end();
            check.Expect(level == opening.end() || level->second == row.UnlockLevel,
                         core::Format("Installers/LockedContent: Models.UnlockLevel: '{0}' has the level {1} here, and "
                                      "{2} in LevelModels",
                                      row.ItemId, row.UnlockLevel,
                                      level == opening.end() ? row.UnlockLevel : level->second));
        }
    }
    if (const auto upgrades = check.Read<weapons::WeaponUpgradesDatabaseAsset>()) {
        for (const weapons::WeaponDamageUpgradesDatabaseModel& row : upgrades->Models) {
            check.ExpectKnown(row.WeaponId, goods.weapons, "Installers/WeaponUpgradesDatabase: Models.WeaponId");
        }
    }
}

/// The light of each map, its paints and its things.
void CheckScenery(DataCheck& check) {
    const auto filters = check.Read<battle::ViewFilterDatabase>(battle::ViewFilterDatabase::ConfigName, "Scenery");
    const Names lights = check.NamesOf(
        filters.value_or(battle::ViewFilterDatabase()).ViewFiltersData,
        [](const battle::ViewFilterData& filter) { return filter.PresetName; }, "Scenery/ViewFilters: ViewFiltersData");
    for (const std::string& map : check.Records().Names("Scenery")) {
        const auto scenery =
            map == battle::ViewFilterDatabase::ConfigName ? std::nullopt : check.Read<shell::Scenery>(map, "Scenery");
        if (!scenery) {
            continue;
        }
        const std::string source = "Scenery/" + map;
        check.ExpectKnown(scenery->ViewFilter, lights, source + ": ViewFilter");
        const auto tryOut = [&](const char* place, const std::string& name, auto use) {
            try {
                use(name);
            } catch (const core::Error& error) {
                check.Expect(name.empty(), core::Format("{0}: {1}: {2}", source, place, std::string(error.what())));
            }
        };
        for (const shell::SceneryArea& area : scenery->Areas) {
            for (const std::string* paint :
                 {&area.Wall, &area.Dado, &area.Floor, &area.Ceiling, &area.Accent, &area.Goods}) {
                tryOut("Areas", *paint, &shell::PaintOf);
            }
        }
        const auto tryThing = [&](const char* place, const shell::SceneryThing& thing) {
            tryOut(place, thing.Kind, &shell::KindOf);
            tryOut(place, thing.Paint, &shell::PaintOf);
            tryOut(place, thing.Accent, &shell::PaintOf);
        };
        for (const auto& [name, thing] : scenery->Solids) {
            tryThing("Solids", thing);
        }
        for (const shell::SceneryThing& thing : scenery->Things) {
            tryThing("Things", thing);
        }
    }
}

/// Whoever lacks one hears nothing.
void CheckSounds(DataCheck& check) {
    const auto listen = [](const shell::AudioClipEntry& entry, const std::string& place) {
        if (!entry.AudioClip.empty() && !std::filesystem::exists(platform::Clip::PathOf(entry.AudioClip))) {
            core::Logger::LogWarning("{0}: there is no sound '{1}' in data/Sounds", place, entry.AudioClip);
        }
    };
    if (const auto sounds = check.Read<battle::BattleSounds>()) {
        for (const auto& [weapon, own] : sounds->Weapons) {
            const std::string place = core::Format("Installers/BattleSounds: Weapons.{0}", weapon);
            listen(own.Reloading.Clip, place);
            for (const shell::ClipWithDistance& shot : own.Shoots) {
                listen(shot.Clip, place);
            }
        }
    }
    if (const auto sounds = check.Read<shell::AudioSettings>()) {
        for (const shell::SoundEntry& entry : sounds->SoundEntries) {
            listen(entry.AudioClip.Clip, core::Format("Installers/AudioSettings: {0}", entry.SoundId));
        }
    }
}

} // namespace

void CheckData() {
    const core::ConsoleConfigReader records(core::DataPath("Configs"));
    DataCheck check(records);
    bots::CheckMatchData(check);
    const Goods goods = CheckGoods(check);
    CheckRewards(check, goods);
    CheckLevels(check, goods);
    CheckScenery(check);
    CheckSounds(check);
    check.Read<battle::AnnouncementDefinitionDatabase>();
    check.Try([] { core::Languages::Shared(); });
    check.End();
}

} // namespace app
