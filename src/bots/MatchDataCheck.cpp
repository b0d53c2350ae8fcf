#include "bots/MatchDataCheck.h"

#include "bots/AiModelDatabase.h"
#include "bots/AiSettings.h"
#include "bots/difficulty/DynamicDifficulty.h"
#include "bots/navigation/NavMesh.h"
#include "bots/tasks/BotNodes.h"
#include "core/config/DataCheck.h"
#include "game/scenes/GameSceneConfigData.h"
#include "game/scenes/SceneInfo.h"
#include "inventory/ItemsConst.h"
#include "inventory/SharedData.h"
#include "inventory/items/ItemDatabases.h"
#include "match/ABTestConfig.h"
#include "match/GameSettings.h"
#include "players/character/CharacterModelDatabase.h"
#include "trees/NodeTable.h"
#include "trees/TreeFiles.h"

namespace bots {

namespace {

using core::DataCheck;
using game::EGameMode;

constexpr auto TextOf = [](const auto& id) { return id.ToText(); };

DataCheck::Names NamesIn(const DataCheck& check, std::string_view category) {
    const std::vector<std::string> names = check.Records().Names(category);
    return {names.begin(), names.end()};
}

void CheckWeapon(DataCheck& check, const inventory::WeaponItem& weapon, const std::string& place) {
    constexpr float MostShots = 6000; // a minute
    constexpr int32_t MostBullets = 100;
    const bool isGun = weapon.Type != inventory::EWeaponType::Melee;
    const auto expect = [&](bool isRight, const char* text) { check.Expect(isRight, place + text); };
    expect(weapon.FireRate >= 1 && weapon.FireRate <= MostShots, ".FireRate: expected 1 to 6000");
    expect(weapon.BulletsInSpread >= 1 && weapon.BulletsInSpread <= MostBullets, ".BulletsInSpread: expected 1 to 100");
    expect(!isGun || weapon.Magazine >= 1, ".Magazine: expected at least 1");
    expect(weapon.Distance > 0, ".Distance: expected more than 0");
}

/// The names of the weapons.
DataCheck::Names CheckItems(DataCheck& check) {
    DataCheck::Names played;
    for (const std::string& name : check.Records().Names()) {
        const auto data = name.starts_with(inventory::InventoryDatabase::RawName)
                              ? check.Read<inventory::InventoryDatabase>(name)
                              : std::nullopt;
        if (!data) {
            continue;
        }
        check.ExpectNoNegatives(name, {"Price"});
        for (size_t index = 0; index < data->Items.size(); ++index) {
            check.Expect(
                data->Items[index].Price >= -1,
                core::Format("Installers/{0}: Items[{1}].Price: expected at least 0, or -1 for what isn't sold", name,
                             index));
        }
        const auto place = [&](const char* field) { return core::Format("Installers/{0}: {1}", name, field); };
        const auto parent = [](const auto& row) { return row.ParentId.ToText(); };
        const auto items = check.NamesOf(data->Items, TextOf, place("Items"));
        const auto weapons = check.NamesOf(data->Weapons, parent, place("Weapons"));
        const auto explosives = check.NamesOf(data->Explosives, parent, place("Explosives"));
        check.NamesOf(data->Attachments, TextOf, place("Attachments"));
        for (const auto& [names, field] : {std::pair(&weapons, "Weapons"), {&explosives, "Explosives"}}) {
            for (const std::string& id : *names) {
                check.ExpectKnown(id, items, place(field));
            }
        }
        for (size_t index = 0; index < data->Weapons.size(); ++index) {
            CheckWeapon(check, data->Weapons[index], core::Format("Installers/{0}: Weapons[{1}]", name, index));
            if (const std::string& explosive = data->Weapons[index].ExplosiveItem; !explosive.empty()) {
                check.ExpectKnown(explosive, explosives, place("Weapons.ExplosiveItem"));
            }
        }
        for (const game::ItemId& needed : {inventory::ItemsConst::Spearhead, inventory::ItemsConst::Fx200,
                                           inventory::ItemsConst::Fist, inventory::ItemsConst::Grenade}) {
            check.Expect(items.contains(needed.ToText()),
                         core::Format("{0}: the game needs {1}", place("Items"), needed));
        }
        for (const inventory::AttachmentItem& part : data->Attachments) {
            check.ExpectKnown(part.AttachesTo.ToText(), weapons, place("Attachments.AttachesTo"));
        }
        if (name == inventory::InventoryDatabase::Name()) {
            played = weapons;
        }
    }
    return played;
}

DataCheck::Names CheckAbilities(DataCheck& check) {
    DataCheck::Names abilities;
    const auto data = check.Read<inventory::SharedData>();
    check.ExpectNoNegatives(inventory::SharedData::ConfigName);
    const auto add = [&](const auto& rows, const char* field) {
        const auto nameOf = [](const auto& row) { return core::Format("{0}, level {1}", row.AbilityId, row.Level); };
        check.NamesOf(rows, nameOf, core::Format("Installers/SharedData: {0}.Items", field));
        core::Dictionary<std::string, int32_t> counts;
        for (const auto& row : rows) {
            ++counts.GetOrAdd(row.AbilityId.ToText());
        }
        for (const auto& row : rows) {
            abilities.insert(row.AbilityId.ToText());
            check.Expect(row.Level >= 1 && row.Level <= counts.At(row.AbilityId.ToText()),
                         core::Format("Installers/SharedData: {0}.Items: '{1}' lacks a level below {2}", field,
                                      row.AbilityId, row.Level));
        }
    };
    if (data) {
        add(data->AbilityItemProvider.Items, "AbilityItemProvider");
        add(data->PassiveAbilityItemProvider.Items, "PassiveAbilityItemProvider");
    }
    return abilities;
}

void CheckBots(DataCheck& check, const DataCheck::Names& weapons, const DataCheck::Names& abilities) {
    const auto models = check.Read<AiModelDatabaseAssets>();
    const auto arsenals = check.Read<BotArsenalDatabaseAssets>();
    const auto preferences = check.Read<AiPreferredWeaponsDatabaseAssets>();
    const auto names = check.Read<AiNamesDatabaseAssets>();
    check.Expect(!names || !names->Names.empty(), "Installers/AiNames: Names: expected a name");
    check.ExpectNoNegatives(AiModelDatabaseAssets::ConfigName, {"Id"});
    check.Read<AiSettings>();
    check.Read<AiDynamicDifficultyDatabaseAsset>();
    if (!models || !arsenals || !preferences) {
        return;
    }
    const auto idOf = [](const auto& row) -> std::string { return row.Id.TextId::ToText(); };
    const auto arsenalNames = check.NamesOf(
        arsenals->Models, [](const BotArsenalModel& row) { return row.Id.ToText(); }, "Installers/BotArsenals: Models");
    const auto lists = check.NamesOf(
        preferences->Weapons, [](const AiPreferredWeaponsData& row) { return row.Id; },
        "Installers/AiPreferredWeapons: Weapons");
    const auto kinds = check.NamesOf(models->Models, idOf, "Installers/AiModelDatabase: Models");
    for (const AiModel& model : models->Models) {
        const AiProperties& properties = model.Properties;
        if (!properties.ArsenalId.IsNull()) {
            check.ExpectKnown(properties.ArsenalId.ToText(), arsenalNames,
                              "Installers/AiModelDatabase: Models.Properties.ArsenalId");
        }
        if (!properties.PreferredWeaponsList.empty()) {
            check.ExpectKnown(properties.PreferredWeaponsList, lists,
                              "Installers/AiModelDatabase: Models.Properties.PreferredWeaponsList");
        }
    }
    for (const AiGameModeSettings& mode : models->ModeSettings) {
        check.Expect(!mode.Bots.empty(),
                     core::Format("Installers/AiModelDatabase: ModeSettings: {0} has no bots", mode.Id));
        check.ExpectKnown(mode.BehaviorId, NamesIn(check, "Trees"),
                          "Installers/AiModelDatabase: ModeSettings.BehaviorId");
        for (const AiId& kind : mode.Bots) {
            check.ExpectKnown(kind.TextId::ToText(), kinds, "Installers/AiModelDatabase: ModeSettings.Bots");
        }
    }
    for (const match::OfferedMode& mode : match::GameModeHelper::GetAllModes()) {
        check.Expect(std::ranges::count(models->ModeSettings, mode.Mode, &AiGameModeSettings::Id) > 0,
                     core::Format("Installers/AiModelDatabase: ModeSettings: {0} has no bots", mode.Mode));
    }
    for (const BotArsenalModel& arsenal : arsenals->Models) {
        for (const game::ItemId& weapon : arsenal.Weapons) {
            check.ExpectKnown(weapon.ToText(), weapons, "Installers/BotArsenals: Models.Weapons");
        }
        for (const auto* list : {&arsenal.Abilities, &arsenal.PassiveAbilities}) {
            for (const inventory::AbilityId& ability : *list) {
                check.ExpectKnown(ability.ToText(), abilities, "Installers/BotArsenals: Models.Abilities");
            }
        }
    }
}

/// What a match of the mode needs of the map.
void CheckPoints(DataCheck& check, EGameMode mode, const match::CommonSettings& settings, const std::string& map) {
    const auto points = check.Read<game::GameSceneConfigData>(map, game::GameSceneConfigData::ConfigKindFolder);
    if (!points) {
        return;
    }
    const auto expect = [&](bool isThere, const char* field) {
        check.Expect(isThere, core::Format("GameScenes/{0}: {1} is empty, but {2} is played there", map, field, mode));
    };
    for (const game::EPlayerTeam team : settings.PlayersTeamSettings.Teams) {
        const auto* places = points->TeamSpawnPoints.Find(team);
        expect((places && !places->empty()) || !points->PlayerSpawnPoints.empty(), "TeamSpawnPoints");
    }
    expect(mode != EGameMode::Domination || !points->CapturePoints.empty(), "CapturePoints");
    expect(mode != EGameMode::Gunfight || !points->BombSpawnPoints.empty(), "BombSpawnPoints");
}

void CheckSettings(DataCheck& check, const match::CommonSettings& settings, const std::string& place) {
    constexpr size_t MostPlayers = 40;
    const auto& [teamSize, teams, own] = settings.PlayersTeamSettings;
    check.Expect(static_cast<size_t>(std::max(teamSize, 1)) * teams.size() <= MostPlayers,
                 place + "PlayersTeamSettings.TeamSize: there is room for 40 players");
    check.Expect(settings.MatchDuration >= 1, place + "MatchDuration: expected at least 1");
}

void CheckModes(DataCheck& check, const DataCheck::Names& weapons) {
    auto settings = check.Read<match::GameSettings>();
    const auto scenes = check.Read<game::SceneInfoDatabaseAssets>();
    if (!settings || !scenes) {
        return;
    }
    const auto checkAll = [&](const auto& variants, const char* list) {
        for (size_t index = 0; index < variants.size(); ++index) {
            CheckSettings(
                check, variants[index].CommonSettings,
                core::Format("Installers/GameSettings: _gameModesConfig.{0}[{1}].CommonSettings.", list, index));
        }
    };
    checkAll(settings->_gameModesConfig.DeathmatchSettingsList, "DeathmatchSettingsList");
    checkAll(settings->_gameModesConfig.GunfightSettingsList, "GunfightSettingsList");
    checkAll(settings->_gameModesConfig.DominationSettingsList, "DominationSettingsList");
    checkAll(settings->_gameModesConfig.SoloDeathmatchSettingsList, "SoloDeathmatchSettingsList");
    checkAll(settings->_gameModesConfig.BattleRoyaleSettingsList, "BattleRoyaleSettingsList");
    check.ExpectNoNegatives(match::GameSettings::ConfigName, {"MinAngle", "VictoryCondition"});
    for (const match::OfferedMode& mode : match::GameModeHelper::GetAllModes()) {
        if (mode.Mode == EGameMode::Tutorial) {
            continue; // has rules and a map of its own
        }
        for (const game::EGameSubMode subMode : mode.SubModes) {
            check.Expect(
                settings->_gameModesConfig.GetGameSubModeSettings(mode.Mode, subMode),
                core::Format("Installers/GameSettings: _gameModesConfig: there are no settings for {0}", subMode));
        }
        auto* common = settings->_gameModesConfig.GetGameSubModeSettings(mode.Mode, mode.SubMode);
        const auto row = std::ranges::find(scenes->GameModeInfo, mode.Mode, &game::GameModeInfo::GameMode);
        if (row == scenes->GameModeInfo.end() || row->Scenes.empty()) {
            check.Expect(false,
                         core::Format("Installers/SceneInfoDatabase: GameModeInfo: {0} has no scenes", mode.Mode));
            continue;
        }
        for (const game::EScene scene : row->Scenes) {
            const auto loading = std::ranges::find(scenes->SceneLoadingInfos, scene, &game::SceneLoadingInfo::Scene);
            if (loading == scenes->SceneLoadingInfos.end()) {
                check.Expect(false, core::Format("Installers/SceneInfoDatabase: SceneLoadingInfos lacks {0}", scene));
            } else if (common) {
                CheckPoints(check, mode.Mode, *common, loading->SceneWithMap);
            }
        }
    }
    for (const game::SceneLoadingInfo& scene : scenes->SceneLoadingInfos) {
        if (scene.SceneWithContext != "Battle") {
            continue; // the menu's
        }
        for (const char* folder :
             {game::GameSceneConfigData::ConfigKindFolder, "PhysScenes", NavMesh::ConfigKindFolder}) {
            check.ExpectKnown(
                scene.SceneWithMap, NamesIn(check, folder),
                core::Format("Installers/SceneInfoDatabase: SceneLoadingInfos.SceneWithMap: {0}", folder));
        }
    }
    for (const std::string& map : check.Records().Names(game::GameSceneConfigData::ConfigKindFolder)) {
        const auto points = check.Read<game::GameSceneConfigData>(map, game::GameSceneConfigData::ConfigKindFolder);
        for (const game::ItemLootPointData& place :
             points ? points->ItemLootPointDatas : std::vector<game::ItemLootPointData>()) {
            for (const game::ItemSpawnChance& loot : place.ItemSpawnChances) {
                check.ExpectKnown(loot.ItemId.ToText(), weapons,
                                  core::Format("GameScenes/{0}: ItemLootPointDatas.ItemSpawnChances.ItemId", map));
            }
        }
    }
}

} // namespace

void CheckMatchData(DataCheck& check) {
    const DataCheck::Names weapons = CheckItems(check);
    const DataCheck::Names abilities = CheckAbilities(check);
    check.Read<players::CharacterModelDatabaseAssets>();
    check.Read<match::ABTestConfig>();
    CheckModes(check, weapons);
    CheckBots(check, weapons, abilities);

    trees::NodeTable nodes;
    AddBotNodes(nodes);
    const trees::TreeFiles trees(check.Records(), nodes);
    for (const std::string& tree : check.Records().Names("Trees")) {
        check.Try([&] { trees.Check(tree); });
    }
}

} // namespace bots
