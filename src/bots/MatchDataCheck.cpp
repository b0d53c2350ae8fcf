/*
 * Cross-checks the tables, maps, trees and meshes that a match with bots relies on. CheckMatchData
 * drives it and passes one DataCheck to each step, which supplies the records and gathers the
 * findings. The names of weapons and abilities are collected first and handed on to the checks for
 * loot and bots. A typical check builds the set of names that exist, then compares the rows that
 * refer to them. Expect reports an error and Prefer only a warning. Read gives null for a table it
 * can't provide, so its result is tested before use.
 */
#include "bots/MatchDataCheck.h"

#include "bots/AiModelDatabase.h"
#include "bots/BBVariablesFiller.h"
#include "bots/navigation/NavMesh.h"
#include "bots/tasks/BotNodes.h"
#include "core/config/DataCheck.h"
#include "core/math/LayerMaskApi.h"
#include "game/scenes/GameSceneConfigData.h"
#include "game/scenes/SceneInfo.h"
#include "inventory/ItemsConst.h"
#include "inventory/LootTables.h"
#include "inventory/SharedData.h"
#include "inventory/items/ItemBuilding.h"
#include "inventory/items/ItemDatabases.h"
#include "match/GameSettings.h"
#include "match/modes/BattleRoyale.h"
#include "physics/PhysSettings.h"
#include "physics/PhysWorld.h"
#include "physics/scene/BinaryWriterEngineExt.h"
#include "players/character/CharacterModelDatabase.h"
#include "trees/NodeTable.h"
#include "trees/TreeFiles.h"
#include "weapons/bullets/BulletLife.h"

#include <filesystem>

namespace bots {

namespace {

using core::DataCheck;
using game::EGameMode;

DataCheck::Names NamesIn(const DataCheck& check, std::string_view category) {
    const std::vector<std::string> names = check.Records().Names(category);
    return {names.begin(), names.end()};
}

// Accepts null, which stands for settings that couldn't be read, and then gives an empty set, so
// callers can pass on the result of Read untested.
DataCheck::Names BodiesOf(const physics::RawPhysSettings* settings) {
    return settings ? core::NamesOf(settings->_serializedTemplates, &physics::PhysSerializedTemplate::_name)
                    : DataCheck::Names();
}

/// Checks that each weapon and each explosive can be built for a match.
void CheckItemsInPlay(DataCheck& check, const inventory::InventoryDatabase& data, const std::string& source) {
    using namespace inventory;
    // The lookups, the settings and the two instance databases are declared before the builders
    // that are constructed from them, so they also outlive them. They are local to this check, so
    // trial builds don't fill the databases of a match.
    const InventoryItemsDatabase<WeaponItem> weaponRows(data.Weapons);
    const InventoryItemsDatabase<AmmunitionItem> ammunitionRows(data.Ammunitions);
    const InventoryItemsDatabase<ExplosiveItem> explosiveRows(data.Explosives);
    const weapons::WeaponsSettings settings;
    WeaponInstancesDatabase builtWeapons;
    ExplosiveInstanceDatabase builtExplosives;
    WeaponBuilder weaponBuilder(weaponRows, ammunitionRows, settings, builtWeapons);
    ExplosiveBuilder explosiveBuilder(explosiveRows, builtExplosives);
    core::EachRow(data.Weapons, source + "Weapons", [&](const WeaponItem& weapon, const std::string& at) {
        // Projectile and ammunition are tested on their own, so that a finding names the exact
        // field. The trial build after them covers whatever else stops the weapon from being made
        // and can only point at the row.
        check.Expect(weapons::BulletFactory::CanCreate(weapon.Projectile), at + ".Projectile",
                     core::Format("no weapon can shoot {0}", weapon.Projectile));
        check.Expect(std::ranges::count(data.Ammunitions, weapon.Ammunition, &AmmunitionItem::Type) > 0,
                     at + ".Ammunition", core::Format("Ammunitions has no row for {0}", weapon.Ammunition));
        check.ExpectWorks(at, [&] { weaponBuilder.Build({0, weapon.ParentId}); });
    });
    core::EachRow(data.Explosives, source + "Explosives", [&](const ExplosiveItem& explosive, const std::string& at) {
        check.ExpectWorks(at, [&] { explosiveBuilder.Build({0, explosive.ParentId}); });
    });
}

/// Checks that each item has a row in the table for its type, and that the items used by the rules exist.
void CheckItemRows(DataCheck& check, const inventory::InventoryDatabase& data, const std::string& source) {
    using enum inventory::EItemType;
    namespace Items = inventory::ItemsConst;
    // Weapons, consumables and explosives refer to their item by ParentId, while armor rows are
    // compared by their own id. All four sets must hold the same text form as item.ToText(), or
    // the lookup below would miss.
    const auto parentOf = [](const auto& row) { return row.ParentId.ToText(); };
    const struct {
        inventory::EItemType type;
        const char* name;
        DataCheck::Names rows;
    } tables[] = {{Weapon, "Weapons", core::NamesOf(data.Weapons, parentOf)},
                  {Consumable, "Consumables", core::NamesOf(data.Consumables, parentOf)},
                  {Explosive, "Explosives", core::NamesOf(data.Explosives, parentOf)},
                  {Armor, "Armor", core::NamesOf(data.Armor, &inventory::ArmorItem::ToText)}};
    core::EachRow(data.Items, source + "Items", [&](const inventory::Item& item, const std::string& at) {
        for (const auto& table : tables) {
            // Reads as: if the item has this table's type, the table must list it. A weapon passes
            // the three other tables at once and is looked up only in Weapons. An item whose type
            // is none of the four passes them all.
            check.Expect(item.Type != table.type || table.rows.contains(item.ToText()), at + ".Type",
                         core::Format("{0} has no row for {1}", table.name, item.Id));
        }
    });
    // The loop above sees only rows that exist. This one starts from ids fixed in the code, so it
    // also notices an item that was removed from the table.
    for (const game::ItemId& needed :
         {Items::Spearhead, Items::Fx200, Items::Fist, Items::Grenade, Items::HealthDrop, Items::UniversalAmmunition,
          Items::GrenadeExplosive, Items::DischargeExplosive, Items::BombExplosive, Items::BronzeKeyItemId,
          Items::SilverKeyItemId, Items::GoldKeyItemId}) {
        check.Expect(std::ranges::count(data.Items, needed, &inventory::Item::Id) > 0, source + "Items",
                     core::Format("the game needs {0}", needed));
    }
}

/// Checks the item tables. Returns the names of the weapons that are used in matches.
DataCheck::Names CheckItems(DataCheck& check) {
    using inventory::InventoryDatabase;
    // Filled from a single record, the one called InventoryDatabase::Name(). It stays empty if
    // that record is absent or can't be read.
    DataCheck::Names played;
    const DataCheck::Names bodies = BodiesOf(check.Read<physics::RawPhysSettings>());
    for (const std::string& name : check.Records().Names()) {
        // Each record whose name starts with RawName is checked as an item database of its own.
        // Other records become null here and are skipped, just like a database that can't be read.
        const auto* data = name.starts_with(InventoryDatabase::RawName) ? check.Read<InventoryDatabase>(name) : nullptr;
        if (!data) {
            continue;
        }
        check.ExpectNoNegatives(name, {"Price"});
        const auto locationOf = [&](const char* field) { return core::Format("Installers/{0}: {1}", name, field); };
        // These sets are rebuilt for each record, so a row can't be satisfied by an item that
        // exists only in another database. Only the template names in bodies are shared by all of
        // them.
        const auto items = core::NamesOf(data->Items, &inventory::Item::ToText);
        const auto weapons = core::NamesOf(data->Weapons, [](const auto& row) { return row.ParentId.ToText(); });
        const auto explosives = core::NamesOf(data->Explosives, [](const auto& row) { return row.ParentId.ToText(); });
        const auto expectItem = [&](const auto& row, const std::string& at) {
            check.ExpectKnown(row.ParentId.ToText(), items, at + ".ParentId");
        };
        core::EachRow(data->Weapons, locationOf("Weapons"), expectItem);
        core::EachRow(data->Explosives, locationOf("Explosives"), expectItem);
        core::EachRow(data->Weapons, locationOf("Weapons"),
                      [&](const inventory::WeaponItem& weapon, const std::string& at) {
                          if (!weapon.ExplosiveItem.empty()) {
                              check.ExpectKnown(weapon.ExplosiveItem, explosives, at + ".ExplosiveItem");
                          }
                      });
        core::EachRow(data->Attachments, locationOf("Attachments"),
                      [&](const inventory::AttachmentItem& part, const std::string& at) {
                          // An attachment must belong to a weapon that has a row in Weapons; being
                          // listed in Items isn't enough.
                          check.ExpectKnown(part.AttachesTo.ToText(), weapons, at + ".AttachesTo");
                      });
        core::EachRow(data->Consumables, locationOf("Consumables"),
                      [&](const inventory::ConsumableItem& row, const std::string& at) {
                          using enum inventory::EConsumableParameter;
                          // The catch turns an exception from a parameter lookup into a finding
                          // for this row, so one bad row doesn't stop the rows after it from being
                          // checked.
                          try {
                              if (row.Type == inventory::EConsumableType::Throwable) {
                                  check.ExpectKnown(row.GetParamValue<std::string>(GrenadeExplosiveId), explosives, at);
                                  check.ExpectKnown(row.GetParamValue<std::string>(GrenadeTemplate), bodies, at);
                              } else if (std::ranges::count(row.Parameters, Health) > 0) {
                                  // The value itself isn't needed: reading it as a whole number is
                                  // the test, and a failure ends in the catch below. A consumable
                                  // without Health isn't tested.
                                  row.GetParamValue<int32_t>(Health);
                              }
                          } catch (const std::exception& error) {
                              check.Expect(false, at, error.what());
                          }
                      });
        CheckItemRows(check, *data, core::Format("Installers/{0}: ", name));
        CheckItemsInPlay(check, *data, core::Format("Installers/{0}: ", name));
        // The other databases are checked just as fully but don't add to the result, so loot and
        // arsenals can refer only to weapons of this one.
        if (name == InventoryDatabase::Name()) {
            played = weapons;
        }
    }
    return played;
}

// The result joins the names from both ability tables, and CheckArsenals uses it for active and
// passive abilities alike. Levels are counted for each table separately, as add starts a new
// dictionary on each call.
DataCheck::Names CheckAbilities(DataCheck& check) {
    DataCheck::Names abilities;
    const auto* data = check.Read<inventory::SharedData>();
    check.ExpectNoNegatives(inventory::SharedData::ConfigName);
    const auto add = [&](const auto& rows, const char* field) {
        core::Dictionary<std::string, int32_t> counts;
        // Counting needs a pass of its own: the check below compares each level with the total
        // number of rows for the ability, which is known only after all rows were seen.
        for (const auto& row : rows) {
            ++counts.GetOrAdd(row.AbilityId.ToText());
        }
        core::EachRow(rows, core::Format("Installers/SharedData: {0}.Items", field),
                      [&](const auto& row, const std::string& at) {
                          const std::string name = row.AbilityId.ToText();
                          abilities.insert(name);
                          // If the levels differ, n rows fit into 1 to n only when none is left
                          // out. Two rows with levels 1 and 3 give a count of 2, so level 3 is
                          // reported. Level 0 is reported too.
                          check.Expect(row.Level >= 1 && row.Level <= counts.At(name), at + ".Level",
                                       core::Format("'{0}' has no row for a level below {1}", name, row.Level));
                      });
    };
    if (data) {
        add(data->AbilityItemProvider.Items, "AbilityItemProvider");
        add(data->PassiveAbilityItemProvider.Items, "PassiveAbilityItemProvider");
    }
    return abilities;
}

void CheckArsenals(DataCheck& check, const std::vector<BotArsenalModel>& arsenals, const DataCheck::Names& weapons,
                   const DataCheck::Names& abilities) {
    core::EachRow(arsenals, "Installers/BotArsenals: Models", [&](const BotArsenalModel& row, const std::string& at) {
        // Works for any list whose ids have ToText. The field is appended to the row's location,
        // so a finding points at the list as well as the arsenal.
        const auto expect = [&](const auto& list, const char* field, const DataCheck::Names& known) {
            core::EachRow(list, at + field, [&](const auto& id, const std::string& location) {
                check.ExpectKnown(id.ToText(), known, location);
            });
        };
        expect(row.Weapons, ".Weapons", weapons);
        expect(row.Abilities, ".Abilities", abilities);
        expect(row.PassiveAbilities, ".PassiveAbilities", abilities);
    });
}

void CheckCharacters(DataCheck& check) {
    if (const auto* models = check.Read<players::CharacterModelDatabaseAssets>()) {
        core::EachRow(models->Characters, "Installers/CharacterModelDatabase: Characters",
                      [&](const players::CharacterModel& row, const std::string& at) {
                          // The two limits differ in weight: invulnerability is an error, but a
                          // health minimum is only a warning. Zero and negative values pass both.
                          check.Expect(row.Invulnerability <= 0, at + ".Invulnerability",
                                       "players with a value above 0 never take damage");
                          check.Prefer(row.HealthMinimum <= 0, at + ".HealthMinimum",
                                       "players with a minimum above 0 can't die");
                      });
    }
}

/// Checks that every mode except the tutorial has an enemy bot, and in team modes an ally, for any number of wins.
void CheckBotsForWins(DataCheck& check, const AiModelDatabaseAssets& models, const std::string& modes) {
    // The initial 0 covers players who haven't won yet, even when no range mentions it. The set
    // drops duplicates and keeps the numbers sorted.
    std::set<int32_t> milestones{0}; // numbers of wins at which the available bots change
    for (const AiModel& model : models.Models) {
        // Enemy and ally ranges go into the same set. A range with AvailableAfter 5 and
        // AvailableBefore 20 adds these two numbers, so with the initial 0 there are three to try.
        for (const BotRoundsAvailability& range : {model.Availability.Enemy, model.Availability.Ally}) {
            milestones.insert({range.AvailableAfter, range.AvailableBefore});
        }
    }
    // The question is put to GetModelsForWins instead of being worked out from the ranges here, so
    // this check follows that function if its rules change.
    const AiModelDatabase database(models);
    core::EachRow(models.ModeSettings, modes, [&](const AiGameModeSettings& mode, const std::string& at) {
        for (const bool isAlly : {false, true}) {
            if (mode.Id == EGameMode::Tutorial || (isAlly && game::IsFreeForAll(mode.Id))) {
                continue; // the tutorial chooses its own bots, and there are no allies in free-for-all
            }
            // Stops at the first number without a bot. As the set is sorted, the message names the
            // smallest one, and a mode gets at most one finding for enemies and one for allies.
            const auto lacking = std::ranges::find_if(
                milestones, [&](int32_t wins) { return GetModelsForWins(database, mode.Id, isAlly, wins).empty(); });
            if (lacking != milestones.end()) {
                check.Expect(false, at + ".Bots",
                             core::Format("no bot can be an {0} after {1} wins", isAlly ? "ally" : "enemy", *lacking));
            }
        }
    });
}

void CheckBots(DataCheck& check, const DataCheck::Names& weapons, const DataCheck::Names& abilities) {
    const auto* models = check.Read<AiModelDatabaseAssets>();
    const auto* arsenals = check.Read<BotArsenalDatabaseAssets>();
    const auto* preferences = check.Read<AiPreferredWeaponsDatabaseAssets>();
    const auto* names = check.Read<AiNamesDatabaseAssets>();
    // This and the next check come before the early return, so they run even if one of the other
    // tables is missing. A missing table of names passes here.
    check.Expect(!names || !names->Names.empty(), "Installers/AiNames: Names", "expected at least one name");
    check.ExpectNoNegatives(AiModelDatabaseAssets::ConfigName, {"Id"});
    if (!models || !arsenals || !preferences) {
        return;
    }
    CheckArsenals(check, arsenals->Models, weapons, abilities);
    const auto arsenalNames = core::NamesOf(arsenals->Models, [](const auto& row) { return row.Id.ToText(); });
    const auto lists = core::NamesOf(preferences->Weapons, &AiPreferredWeaponsData::Id);
    // The qualified call picks the ToText of TextId, whatever the id's own type declares. The loop
    // over mode.Bots uses the same form, and the two must stay alike, or existing kinds would be
    // reported as unknown.
    const auto kinds = core::NamesOf(models->Models, [](const auto& row) { return row.Id.TextId::ToText(); });
    core::EachRow(models->Models, "Installers/AiModelDatabase: Models", [&](const AiModel& row, const std::string& at) {
        const AiProperties& properties = row.Properties;
        // Both references are optional. A null id or an empty list name means that there is
        // nothing to look up.
        if (!properties.ArsenalId.IsNull()) {
            check.ExpectKnown(properties.ArsenalId.ToText(), arsenalNames, at + ".Properties.ArsenalId");
        }
        if (!properties.PreferredWeaponsList.empty()) {
            check.ExpectKnown(properties.PreferredWeaponsList, lists, at + ".Properties.PreferredWeaponsList");
        }
    });
    const std::string modes = "Installers/AiModelDatabase: ModeSettings";
    core::EachRow(models->ModeSettings, modes, [&](const AiGameModeSettings& mode, const std::string& at) {
        check.Expect(!mode.Bots.empty(), at + ".Bots", core::Format("{0} has no bots", mode.Id));
        // Tests only that a tree with this name exists. Whether the tree works with the variables
        // of bots is left to CheckTrees.
        check.ExpectKnown(mode.BehaviorId, NamesIn(check, "Trees"), at + ".BehaviorId");
        core::EachRow(mode.Bots, at + ".Bots", [&](const AiId& kind, const std::string& location) {
            check.ExpectKnown(kind.TextId::ToText(), kinds, location);
        });
    });
    CheckBotsForWins(check, *models, modes);
    // The loop above sees only modes that have a row. This one starts from the playable modes, so
    // it also finds a mode without any row.
    for (const match::PlayableMode& mode : match::GameModeHelper::GetAllModes()) {
        check.Expect(std::ranges::count(models->ModeSettings, mode.Mode, &AiGameModeSettings::Id) > 0, modes,
                     core::Format("{0} has no bots", mode.Mode));
    }
}

/// Checks that all collision layers used by the game rules exist.
void CheckLayers(DataCheck& check) {
    if (const auto* layers = check.Read<core::LayerMasksSettings>()) {
        const auto names = core::NamesOf(layers->_layers, &core::LayerMaskData::name);
        // The names are written out here, so a layer that the rules start to use must be added to
        // this list as well, or its absence goes unnoticed.
        for (const char* needed : {"Default", "Ignore Raycast", "Invisible Obstacle", "ServerColliders", "Obstacle",
                                   "Player", "Body Hitboxes", "Interactable"}) {
            check.ExpectKnown(needed, names, "Installers/LayerMasksSettings: _layers");
        }
    }
}

/// Checks that all maps and templates can be added to the physics world, and that the templates used elsewhere in the
/// data exist.
void CheckBodies(DataCheck& check) {
    const auto* settings = check.Read<physics::RawPhysSettings>();
    if (!settings) {
        return;
    }
    // Takes the whole way from bytes to bodies: it parses the scene, adds it, then adds its
    // components with what AddScene returned. Each call makes a new world, so no map or template
    // can depend on, or clash with, what an earlier one left behind.
    const auto tryRead = [&](std::span<const uint8_t> bytes, const std::string& location) {
        check.ExpectWorks(location, [&] {
            const physics::PhysSceneInfo scene = physics::BinaryWriterEngineExt::ReadSceneInfo(bytes);
            physics::PhysWorldBullet world(*settings);
            world.AddPhysComponents(scene, world.AddScene(scene), core::EntityId::Null);
        });
    };
    for (const std::string& map : check.Records().Names("PhysScenes")) {
        tryRead(check.Records().GetRawData(map, "PhysScenes"), "PhysScenes/" + map);
    }
    core::EachRow(settings->_serializedTemplates, "Installers/PhysSettings: _serializedTemplates",
                  [&](const physics::PhysSerializedTemplate& body, const std::string& at) {
                      tryRead(body._value, at + "._value");
                  });

    core::EachRow(settings->_serializedScenes, "Installers/PhysSettings: _serializedScenes",
                  [&](const physics::PhysSerializedScene& scene, const std::string& at) {
                      // The path holds the folder and the file in one text. For
                      // "PhysScenes/Harbor.bytes" the parent is "PhysScenes" and the stem
                      // "Harbor", so the folder must have a record Harbor, and _name must be
                      // Harbor as well.
                      const std::filesystem::path path = scene._streamingPath;
                      check.ExpectKnown(path.stem(), NamesIn(check, path.parent_path().native()),
                                        at + "._streamingPath");
                      check.Expect(path.stem() == scene._name, at + "._name",
                                   core::Format("expected '{0}', the name of the file", path.stem().native()));
                  });

    // A missing template is only a warning, because the default one is used instead.
    const DataCheck::Names bodies = BodiesOf(settings);
    // If the loot or the AI table can't be read, only its own part is left out. The required
    // templates at the end are checked in either case.
    if (const auto* loot = check.Read<inventory::ItemLootTemplatesDatabase>()) {
        core::EachRow(loot->Templates, "Installers/ItemLootTemplatesDatabase: Templates",
                      [&](const inventory::ItemLootTemplateInfo& item, const std::string& at) {
                          check.PreferKnown(item.TemplateName, bodies, at + ".TemplateName");
                      });
    }
    if (const auto* models = check.Read<AiModelDatabaseAssets>()) {
        core::EachRow(models->ModeSettings, "Installers/AiModelDatabase: ModeSettings",
                      [&](const AiGameModeSettings& mode, const std::string& at) {
                          core::EachRow(mode.Skins, at + ".Skins", [&](const auto& skin, const std::string& location) {
                              check.PreferKnown(skin.ToText(), bodies, location);
                          });
                      });
    }
    // No default is accepted for these four, unlike for loot and skins above, so an absent one is
    // an error.
    for (const char* needed : {"Player", "Grenade", "CapturePoint", "Flag"}) {
        check.ExpectKnown(needed, bodies, "Installers/PhysSettings: _serializedTemplates");
    }
}

void CheckNavMeshes(DataCheck& check) {
    for (const std::string& map : check.Records().Names(NavMesh::ConfigKindFolder)) {
        // Constructing the mesh from the raw bytes is the whole test; the object is dropped at
        // once. ExpectWorks ties a failure to this map, and the loop goes on with the next.
        check.ExpectWorks(core::Format("{0}/{1}", NavMesh::ConfigKindFolder, map),
                          [&] { NavMesh(check.Records().GetRawData(map, NavMesh::ConfigKindFolder)); });
    }
}

void CheckTrees(DataCheck& check) {
    trees::NodeTable nodes;
    // The node types are added before the table is given to the reader of the trees. The table is
    // declared first, so it also outlives the reader.
    AddBotNodes(nodes);
    const trees::TreeFiles trees(check.Records(), nodes);
    // The first pass checks each tree by itself, including those that no mode uses. Each has its
    // own Try, so a broken tree doesn't hide the findings for the others.
    for (const std::string& tree : check.Records().Names("Trees")) {
        check.Try([&] { trees.Check(tree); });
    }
    const auto* models = check.Read<AiModelDatabaseAssets>();
    // The conditional yields a vector by value, so the loop runs over a temporary copy that lives
    // until it ends, and over nothing when the table is missing.
    for (const AiGameModeSettings& mode : models ? models->ModeSettings : std::vector<AiGameModeSettings>()) {
        check.Try([&] {
            // The second pass checks a mode's tree together with the variables that the filler
            // declares. The blackboard is new for each mode, so nothing carries over from one tree
            // to the next.
            trees::Blackboard variables;
            BBVariablesFiller::Declare(variables);
            trees.Check(mode.BehaviorId, variables);
        });
    }
}

/// Checks that the map has all points that the mode needs, such as spawn points.
void CheckPoints(DataCheck& check, EGameMode mode, const match::CommonSettings& settings, const std::string& map) {
    const auto* points = check.Read<game::GameSceneConfigData>(map);
    if (!points) {
        return;
    }
    const auto expect = [&](bool exists, const char* field) {
        check.Expect(exists, core::Format("GameScenes/{0}: {1}", map, field),
                     core::Format("the list is empty, but {0} is played on this map", mode));
    };
    for (const game::EPlayerTeam team : settings.PlayersTeamSettings.Teams) {
        // A team can use its own points or those shared by all players. No entry and an empty
        // entry count the same. On a map without shared points that has an entry for only one of
        // two teams, the other team is reported.
        const auto* places = points->TeamSpawnPoints.Find(team);
        expect((places && !places->empty()) || !points->PlayerSpawnPoints.empty(), "TeamSpawnPoints");
    }
    // Each of these two rules binds a single mode. For any other mode the first half is true, so
    // the rule passes whatever the list holds.
    expect(mode != EGameMode::Domination || !points->CapturePoints.empty(), "CapturePoints");
    expect(mode != EGameMode::Gunfight || !points->BombSpawnPoints.empty(), "BombSpawnPoints");
}

/// Checks the variants, the teams and the bombs of all modes.
void CheckModeSettings(DataCheck& check, const match::GameSettings& settings) {
    const std::string source = "Installers/GameSettings: ";
    // Generic, because it is used for the lists of all modes and needs only CommonSettings from
    // their rows. The minimum is the smallest number of different teams that a row may have.
    const auto checkVariants = [&](const auto& rows, const char* list, size_t minimum) {
        // Created anew for each list, so a variant may occur in the lists of two modes, but not
        // twice in one.
        std::set<game::EGameSubMode> variants;
        core::EachRow(rows, source + "_gameModesConfig." + list, [&](const auto& row, const std::string& at) {
            const game::EGameSubMode variant = row.CommonSettings.GameSubMode;
            check.Prefer(variants.insert(variant).second, at + ".CommonSettings.GameSubMode",
                         core::Format("'{0}' is listed twice; only the first record counts", variant));
            // Binds the members by position, so reordering them in the settings type would
            // silently change what these names mean if the types still fit.
            const auto& [size, teams, own] = row.CommonSettings.PlayersTeamSettings;
            const std::string location = at + ".CommonSettings.PlayersTeamSettings";
            // A set drops repeats, so a size below that of the list reveals one. A team listed
            // twice and no other gives 1 against 2: it is reported as a repeat and, where the
            // minimum is 2, as too few teams.
            const std::set<game::EPlayerTeam> known(teams.begin(), teams.end());
            check.Expect(known.size() == teams.size(), location + ".Teams", "a team is listed twice");
            check.Expect(known.size() >= minimum, location + ".Teams", "expected at least two teams");
            check.Expect(known.contains(own), location + ".TeamLocalPlayer", "expected one of the match's teams");
        });
    };
    const match::GameModesConfig& modes = settings._gameModesConfig;
    checkVariants(modes.DeathmatchSettingsList, "DeathmatchSettingsList", 2);
    checkVariants(modes.GunfightSettingsList, "GunfightSettingsList", 2);
    checkVariants(modes.DominationSettingsList, "DominationSettingsList", 2);
    // One team is enough in this mode and the next, so only an empty list falls below the minimum.
    checkVariants(modes.SoloDeathmatchSettingsList, "SoloDeathmatchSettingsList", 1);
    checkVariants(modes.BattleRoyaleSettingsList, "BattleRoyaleSettingsList", 1);
    using inventory::InventoryDatabase;
    // The bomb must be among the explosives of the same database that supplies the weapons for
    // loot and arsenals. Without that database the bomb isn't checked.
    if (const auto* items = check.Read<InventoryDatabase>(InventoryDatabase::Name())) {
        const auto explosives = core::NamesOf(items->Explosives, [](const auto& row) { return row.ParentId.ToText(); });
        check.ExpectKnown(settings._gunfightBombsSetting.ItemId.ToText(), explosives,
                          source + "_gunfightBombsSetting.ItemId");
    }
}

/// Checks that the map's spawn points are above the water and below the scene's highest point.
void CheckHeights(DataCheck& check, const game::SceneInfo& scene, const std::string& at, const std::string& map) {
    const auto* points = check.Read<game::GameSceneConfigData>(map);
    if (!points) {
        return;
    }
    // A copy, so that the points of all teams can be appended without changing the record, which
    // other checks read too.
    std::vector<game::SpawnPointInfo> spawnPoints = points->PlayerSpawnPoints;
    for (const auto& [team, places] : points->TeamSpawnPoints) {
        spawnPoints.insert(spawnPoints.end(), places.begin(), places.end());
    }
    for (const game::SpawnPointInfo& point : spawnPoints) {
        // The lower limit is allowed and the upper one isn't. With water at 2 and a highest point
        // of 60, heights of 2 and 59 pass, 1 is under water and 60 is too high.
        const float height = point.Position().y();
        check.Expect(height >= scene.WaterLevel, at + ".WaterLevel",
                     core::Format("players would spawn under water, at a height of {0}", height));
        check.Expect(height < scene.HighestHeight, at + ".HighestHeight",
                     core::Format("players spawn higher, at {0}", height));
    }
}

/// Checks that everything which belongs to a scene exists, and that players don't spawn under water.
void CheckScenes(DataCheck& check, const game::SceneInfoDatabaseAssets& scenes) {
    const auto* physics = check.Read<physics::RawPhysSettings>();
    core::EachRow(scenes.SceneLoadingInfos, "Installers/SceneInfoDatabase: SceneLoadingInfos",
                  [&](const game::SceneLoadingInfo& scene, const std::string& at) {
                      // Only Menu2D belongs to the menu; any other scene must name Battle. The
                      // return below ends the check of this row alone, so the menu isn't asked for
                      // a map.
                      const std::string context = scene.Scene == game::EScene::Menu2D ? "Menu" : "Battle";
                      check.ExpectKnown(scene.SceneWithContext, {context}, at + ".SceneWithContext");
                      if (context != "Battle") {
                          return;
                      }
                      check.Expect(std::ranges::count(scenes.SceneInfos, scene.Scene, &game::SceneInfo::Scene) > 0,
                                   at + ".Scene", core::Format("SceneInfos has no row for {0}", scene.Scene));
                      // One name must lead to three records: the points of the map, its physics
                      // scene and its navigation mesh. Each folder that lacks it gives its own
                      // finding.
                      for (const char* folder :
                           {game::GameSceneConfigData::ConfigKindFolder, "PhysScenes", NavMesh::ConfigKindFolder}) {
                          check.ExpectKnown(scene.SceneWithMap, NamesIn(check, folder), at + ".SceneWithMap");
                      }
                      // Passes when the physics settings couldn't be read, so that this one cause
                      // doesn't produce a finding for each scene.
                      check.Expect(!physics || physics->GetSerializedScene(scene.SceneWithMap),
                                   "Installers/PhysSettings: _serializedScenes",
                                   core::Format("there is no row for {0}", scene.SceneWithMap));
                  });
    core::EachRow(scenes.SceneInfos, "Installers/SceneInfoDatabase: SceneInfos",
                  [&](const game::SceneInfo& scene, const std::string& at) {
                      // The name of the map comes from the loading row of the same scene. Without
                      // such a row the heights are skipped; CheckModes reports its absence if a
                      // mode uses the scene.
                      const auto loading =
                          std::ranges::find(scenes.SceneLoadingInfos, scene.Scene, &game::SceneLoadingInfo::Scene);
                      if (loading != scenes.SceneLoadingInfos.end()) {
                          CheckHeights(check, scene, at, loading->SceneWithMap);
                      }
                  });
}

void CheckModes(DataCheck& check) {
    const auto* settings = check.Read<match::GameSettings>();
    const auto* scenes = check.Read<game::SceneInfoDatabaseAssets>();
    // The checks below compare settings with scenes, so nothing is checked unless both are there.
    if (!settings || !scenes) {
        return;
    }
    check.ExpectNoNegatives(match::GameSettings::ConfigName,
                            {"MinAngle", "VictoryCondition", "ThrowAngle", "RotateAngle"});
    CheckModeSettings(check, *settings);
    CheckScenes(check, *scenes);
    // Read gives a const record, so the lookups below are made on a modifiable copy. It has to
    // stay alive for as long as common is used.
    match::GameModesConfig modes = settings->_gameModesConfig;
    for (const match::PlayableMode& mode : match::GameModeHelper::GetAllModes()) {
        if (mode.Mode == EGameMode::Tutorial) {
            continue; // the tutorial has its own rules and map
        }
        for (const game::EGameSubMode subMode : mode.SubModes) {
            const bool exists = modes.GetGameSubModeSettings(mode.Mode, subMode);
            const std::string location = "Installers/GameSettings: _gameModesConfig";
            const std::string text = core::Format("there are no settings for {0}", subMode);
            // Only the variant that the mode names as its SubMode is required. For a mode with two
            // variants, a missing SubMode is an error, while the other one missing is a warning.
            subMode == mode.SubMode ? check.Expect(exists, location, text) : check.Prefer(exists, location, text);
        }
        const auto* common = modes.GetGameSubModeSettings(mode.Mode, mode.SubMode);
        const auto row = std::ranges::find(scenes->GameModeInfo, mode.Mode, &game::GameModeInfo::GameMode);
        // A missing row and a row without scenes are treated alike. With no map to look at, the
        // loop moves on to the next mode.
        if (row == scenes->GameModeInfo.end() || row->Scenes.empty()) {
            check.Expect(false, "Installers/SceneInfoDatabase: GameModeInfo",
                         core::Format("{0} has no scenes", mode.Mode));
            continue;
        }
        for (const game::EScene scene : row->Scenes) {
            const auto loading = std::ranges::find(scenes->SceneLoadingInfos, scene, &game::SceneLoadingInfo::Scene);
            const bool exists = loading != scenes->SceneLoadingInfos.end();
            check.Expect(exists, "Installers/SceneInfoDatabase: SceneLoadingInfos",
                         core::Format("{0} is missing", scene));
            // CheckPoints needs the map from the loading row and the teams from the settings.
            // Testing exists first also keeps the end iterator from being dereferenced.
            if (exists && common) {
                CheckPoints(check, mode.Mode, *common, loading->SceneWithMap);
            }
        }
    }
}

void CheckLoot(DataCheck& check, const DataCheck::Names& weapons) {
    for (const std::string& map : check.Records().Names(game::GameSceneConfigData::ConfigKindFolder)) {
        const auto* points = check.Read<game::GameSceneConfigData>(map);
        // A record that can't be read passes here, and the empty list below then gives no loot to
        // check.
        check.Expect(!points || points->Id == map, core::Format("GameScenes/{0}: Id", map),
                     core::Format("expected '{0}', the name of the file", map));
        core::EachRow(points ? points->ItemLootPointDatas : std::vector<game::ItemLootPointData>(),
                      core::Format("GameScenes/{0}: ItemLootPointDatas", map),
                      [&](const game::ItemLootPointData& point, const std::string& at) {
                          core::EachRow(point.ItemSpawnChances, at + ".ItemSpawnChances",
                                        [&](const game::ItemSpawnChance& loot, const std::string& location) {
                                            // The names come from CheckItems, so loot that isn't a
                                            // weapon, or is a weapon only in another item
                                            // database, is reported.
                                            check.ExpectKnown(loot.ItemId.ToText(), weapons, location + ".ItemId");
                                        });
                      });
    }
}

} // namespace

// The order matters in two places: ReadAll comes first, and CheckItems and CheckAbilities run
// before the checks that take their results. The other steps pass nothing to each other and could
// be reordered. A new check takes effect only once it is called here.
void CheckMatchData(DataCheck& check) {
    check.ReadAll();
    check.ExpectAllFields<match::GameSettings>({"DurationWithoutBombs"}); // newer than some edited files
    check.ExpectAllFields<match::ConfigsSetting>();
    check.ExpectAllFields<players::CharacterModelDatabaseAssets>();
    check.ExpectAllFields<AiModelDatabaseAssets>();
    const DataCheck::Names weapons = CheckItems(check);
    const DataCheck::Names abilities = CheckAbilities(check);
    CheckModes(check);
    CheckLoot(check, weapons);
    CheckCharacters(check);
    CheckBots(check, weapons, abilities);
    CheckTrees(check);
    CheckLayers(check);
    CheckBodies(check);
    CheckNavMeshes(check);
}

} // namespace bots
