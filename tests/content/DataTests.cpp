/*
 * Compares the stored data files with what the code makes, checks how such files are written, read
 * and protected when edited by hand, and holds the stored records to rules of balance. Tests that
 * read stored records share the reader from Data() and change copies, so an edit stays within its
 * test. The tests of templates, objectives and ramps need physics: each builds a Match, creates
 * objects from templates in it and lets time run. Many messages name the file and the value to
 * change, since the records are meant to be edited.
 */
#include "content/Abilities.h"
#include "content/AllowedValues.h"
#include "content/Arsenal.h"
#include "content/Balance.h"
#include "content/Bots.h"
#include "content/Files.h"
#include "content/Quests.h"
#include "content/Records.h"
#include "content/Templates.h"
#include "content/maps/Arena.h"
#include "content/maps/GameSceneSerializer.h"
#include "core/Errors.h"
#include "core/config/DataFolder.h"
#include "core/runtime/Lifetime.h"
#include "inventory/ItemsConst.h"
#include "match/ABTestConfig.h"
#include "physics/PhysCollisionObject.h"
#include "physics/PhysCreator.h"
#include "physics/PhysEngine.h"
#include "physics/PhysRigidbodyObject.h"
#include "physics/PhysTransform.h"
#include "physics/PhysicsMatch.h"
#include "physics/contacts/PhysEventsProvider.h"
#include "physics/queries/IPhysAPI.h"
#include "physics/scene/PhysSceneHelper.h"
#include "players/movement/PlayerBodies.h"
#include "players/movement/PlayerRigidbodyController.h"
#include "players/movement/PlayerRigidbodySystem.h"

#include <gmock/gmock.h>

#include <set>

namespace content {

namespace {

// Made at the first call and then shared. It is const, so a test that replaces records has to copy
// it first.
const core::ConsoleConfigReader& Data() {
    static const core::ConsoleConfigReader reader(core::DataPath("Configs"));
    return reader;
}

/// Doesn't read the stored file, which may have been edited.
template <class T>
void ExpectReadsBack(const T& made, const char* name,
                     std::string_view category = core::IConfigReader::DefaultCategory) {
    // Puts the freshly serialized record into a copy of the reader under its usual name, so that
    // GetData takes the same way as in the game but sees `made`.
    core::ConsoleConfigReader records = Data();
    records.Replace(name, category, core::ConfigSerializeUtility::Serialize(made, name).Content);
    // Both sides are turned into JSON for the comparison, so T needs no comparison operator of its
    // own.
    EXPECT_TRUE(core::ToJson(records.GetData<T>(name, category)) == core::ToJson(made)) << name;
}

/// A match in the stored physics world of the Arena map.
struct Match : physics::PhysicsMatch {
    // The scene is spawned first, so that whatever a test creates afterwards has the map's floor
    // and walls around it.
    Match() { container.Get<physics::PhysSceneHelper>().SpawnScene(Arena::Name); }

    // Creates an object from the template called `name`. The creator takes no position, so the
    // first transform that it returns is moved afterwards.
    std::shared_ptr<physics::PhysTransform> Create(const char* name, core::EntityId id, const core::Vector3& position) {
        const auto root = container.Get<physics::IPhysCreator>().CreatePhysObject(name, id).at(0);
        root->SetPosition(position);
        return root;
    }
};

} // namespace

TEST(Content, MatchesTheFilesInTheRepository) {
    Files stored = ReadFiles(core::DataPath("Configs"));
    // The stored files are an input too, because edits made by hand in one file can change others
    // that are made from it.
    const Files made = MakeFiles(stored);
    // Drops what the code doesn't make, so that the counts can be compared at the end: files that
    // carry a note, and five whole folders. A file with a note that the code does make stays in
    // and is counted.
    std::erase_if(stored, [&](const auto& file) { // written by hand
        return (!made.contains(file.first) && IsEditedByHand(file.second)) ||
               std::ranges::any_of(std::array{"Trees/", "Cameras/", "Effects/", "Scenery/", "Hints/"},
                                   [&](const char* folder) { return file.first.starts_with(folder); });
    });
    for (const auto& [path, bytes] : made) {
#ifndef __x86_64__
        // Only the bytes are left uncompared here. These files still count in the comparison of
        // sizes below.
        if (path.starts_with("NavMeshes/")) {
            continue; // Recast rounds differently on other processors
        }
#endif
        EXPECT_TRUE(stored.contains(path) && (stored.at(path) == bytes || IsEditedByHand(stored.at(path))))
            << path << ": run fracas-content data/Configs, or begin the file with a note if it was changed by hand";
    }
    // Once each made path has been found, equal sizes mean that nothing else is stored. One
    // outdated file that the code no longer makes would give one more on the right.
    EXPECT_EQ(made.size(), stored.size());
}

TEST(Content, AppliesWallsThatWereEditedByHand) {
    const std::string path = "Walls/Arena.json";
    // Starts from nothing stored, so the outcome doesn't depend on edits in the repository.
    Files stored = MakeFiles({});
    std::string text(stored.at(path).begin(), stored.at(path).end());
    // Looks for the first x after the piece's name, then replaces everything up to the next comma.
    // A text such as "x": 0, becomes "x": 4, and the rest of the piece stays as it was.
    const size_t wall = text.find("\"x\": ", text.find("\"Alpha Monolith\""));
    text.replace(wall, text.find(',', wall) - wall, "\"x\": 4");
    stored[path] = {text.begin(), text.end()};
    EXPECT_THROW(MakeFiles(stored), core::Error) << "without a note, the edit must not be overwritten";

    // Position 1 is just behind the opening brace, so the note becomes the first entry. This must
    // come before the next line: the byte order mark has three bytes, and an insertion at position
    // 1 would then split it.
    text.insert(1, "\"//\": \"a way round the monolith\",");
    text.insert(0, "\xEF\xBB\xBF"); // the byte order mark that some editors add
    stored[path] = {text.begin(), text.end()};
    const Files made = MakeFiles(stored);
    // The moved wall must reach the files that are made from walls: the physics scene, the
    // navigation mesh and the minimaps. The record of the map's points doesn't depend on walls and
    // must stay the same.
    for (const char* file : {"PhysScenes/Arena.bytes", "NavMeshes/Arena.bytes", "Installers/MiniMaps.json"}) {
        EXPECT_NE(made.at(file), stored.at(file)) << file;
    }
    EXPECT_EQ(made.at("GameScenes/Arena.json"), stored.at("GameScenes/Arena.json"));

    // The seven characters replaced are "x": 4, with its comma. The note is still in the text, so
    // the error comes from the value and not from a missing note.
    text.replace(text.find("\"x\": 4,"), 7, "\"x\": 4e5,");
    stored[path] = {text.begin(), text.end()};
    EXPECT_THROW(MakeFiles(stored), core::Error) << "a wall 400 km away would make the game's files useless";
}

TEST(Content, ListsTheAllowedValuesOfEachRecord) {
    EXPECT_THAT(AllowedValuesOf("Installers/DailyRewards.json"),
                testing::StartsWith("Models.RewardType: Cores, LootBox, "));
    // A record in a folder has the type of its folder, so a path with a map's name and the bare
    // folder give the same list.
    EXPECT_EQ(AllowedValuesOf("GameScenes/Arena"), AllowedValuesOf("GameScenes"));
    // An unknown name throws instead of giving an empty list, which is what lets the loop below
    // notice a missing type.
    EXPECT_THROW(AllowedValuesOf("Daily"), core::KeyNotFoundError);
    for (const auto& [path, bytes] : ReadFiles(core::DataPath("Configs"))) {
        const bool hasOwnForm = path.starts_with("Trees/") || path.starts_with("Walls/");
        if (path.ends_with(".json") && !hasOwnForm && !IsEditedByHand(bytes)) {
            EXPECT_NO_THROW(AllowedValuesOf(path)) << path << ": its type is missing from AllowedValues.cpp";
        }
    }
}

TEST(Content, CollectsPointsInOrderAndKeepsOnlyTheLastTeamSpawnPoints) {
    using game::EPlayerTeam;
    const auto at = [](float x) { return game::SpawnPointInfo({x, 0, 0}); };
    core::Dictionary<EPlayerTeam, Points> first, second;
    first.Add(EPlayerTeam::Alpha, {at(1)});
    second.Add(EPlayerTeam::Bravo, {at(2), at(3)});
    const game::GameSceneConfigData record = GameSceneSerializer::Collect(
        "Pit", {SpawnPointsTeamView(first), SpawnPointsTeamView(second), SniperPointsView(EPlayerTeam::None, {at(4)}),
                SniperPointsView(EPlayerTeam::None, {at(5)}), SpawnPointsCaptureView("ab", {at(1), at(2), at(3)})});
    EXPECT_EQ(record.Id, "Pit");
    // Team points are replaced as a whole: the second view has only Bravo, so Alpha's point from
    // the first is gone. Sniper points are added up instead, and two views with one point each
    // give two.
    EXPECT_EQ(record.TeamSpawnPoints.Count(), 1u);
    EXPECT_TRUE(record.TeamSpawnPoints.Has(EPlayerTeam::Bravo));
    EXPECT_EQ(record.SniperPoints.At(EPlayerTeam::None).size(), 2u);
    std::string names;
    for (const game::CapturePointData& point : record.CapturePoints) {
        names += point.Name;
    }
    // Two letters for three points: they become capitals, and the third point, for which no letter
    // is left, adds a blank.
    EXPECT_EQ(names, "AB ");
    // A scene without any points gives an empty text, not an empty record.
    EXPECT_EQ(GameSceneSerializer::Serialize("Empty", GameSceneSerializer::Collect("Empty", {})).Content, "");
}

TEST(Content, RemovesOnlyOutdatedFiles) {
    const std::string folder = testing::TempDir() + "fracas-content";
    // Files left by an earlier run would otherwise turn up in the comparison below.
    std::filesystem::remove_all(folder);
    const std::vector<uint8_t> record{'{', '}'};
    const std::string copy = "Installers/Old.json~";
    WriteFiles({{"Installers/Old.json", record}, {copy, {}}, {"Elsewhere/Mine.bytes", {}}, {"Notes.bytes", {}}},
               folder);
    // This set has nothing but a file in Installers, so Old.json counts as outdated there. Files
    // in a folder that the set doesn't touch, or at the top, must survive.
    WriteFiles({{"Installers/New.json", record}}, folder);
    EXPECT_EQ(ReadFiles(folder),
              (Files{{"Installers/New.json", record}, {"Elsewhere/Mine.bytes", {}}, {"Notes.bytes", {}}}));
    // ReadFiles doesn't list the copy whose name ends in a tilde, so it has to be looked up on the
    // disk.
    EXPECT_TRUE(std::filesystem::exists(folder + "/" + copy));

    const std::string own = "{ \"//\": \"for the fair\", \"Level\": 3}";
    // The stored record has no note yet, so this version may replace it. From then on the note
    // protects the file, and the next call must report no change.
    WriteFiles({{"Installers/New.json", {own.begin(), own.end()}}}, folder);
    EXPECT_THAT(WriteFiles({{"Installers/New.json", record}}, folder).changed, testing::IsEmpty())
        << "files edited by hand stay unchanged";
}

TEST(Content, KeepsACopyOfEveryReplacedVersion) {
    const std::filesystem::path folder = testing::TempDir() + "fracas-content-copies";
    std::filesystem::remove_all(folder);
    // Writes a file whose single byte is the version, and returns the folder into which the
    // replaced version was copied, or an empty text.
    const auto write = [&](uint8_t version) {
        return WriteFiles({{"Installers/A.json", {version}}}, folder / "Configs", folder / "replaced").copies;
    };
    EXPECT_EQ(write(1), "") << "there was nothing to copy";
    for (const uint8_t version : {2, 3, 4}) {
        const std::filesystem::path copies = write(version);
        // Each copy holds the version before the one just written: writing 3 must leave a copy of
        // 2.
        EXPECT_EQ(ReadFiles(copies), (Files{{"Installers/A.json", {static_cast<uint8_t>(version - 1)}}}));
    }
    // The three copies have the same name, Installers/A.json, so finding three files shows that
    // each went into its own folder and none overwrote another.
    EXPECT_EQ(ReadFiles(folder / "replaced").size(), 3);
}

TEST(Content, ReadsRecordsBackUnchanged) {
    // The record of a map lies in the folder of its kind under the map's name. The other records
    // are found in the default category.
    ExpectReadsBack(Arena::Record(), Arena::Name, game::GameSceneConfigData::ConfigKindFolder);
    ExpectReadsBack(LayerMasks(), core::LayerMasksSettings::ConfigName);
    ExpectReadsBack(SceneInfos(), game::SceneInfoDatabaseAssets::ConfigName);
    ExpectReadsBack(GameSettings(), match::GameSettings::ConfigName);
    ExpectReadsBack(match::ABTestConfig(), match::ABTestConfig::ConfigName);
    ExpectReadsBack(CharacterModels(), players::CharacterModelDatabaseAssets::ConfigName);
    ExpectReadsBack(SharedData(), inventory::SharedData::ConfigName);
    ExpectReadsBack(PhysSettings(), "PhysSettings");
    ExpectReadsBack(Arsenal(), inventory::InventoryDatabase::DefaultName);
    ExpectReadsBack(WeaponAnimationDurations(), inventory::WeaponAnimationDurationDatabaseAsset::ConfigName);
    ExpectReadsBack(WeaponUpgrades(), weapons::WeaponUpgradesDatabaseAsset::ConfigName);
    ExpectReadsBack(LootTemplates(), inventory::ItemLootTemplatesDatabase::ConfigName);
    ExpectReadsBack(KeyChances(), inventory::LootBoxKeysChancesDatabaseAsset::ConfigName);
}

TEST(Balance, HasNoWeaponThatIsBestAtEveryDistance) {
    const CombatRecords records(Data());
    std::set<std::string> winners;
    for (const float distance : {1.5f, 15.0f, 100.0f}) {
        const auto seconds = [&](const inventory::WeaponItem& weapon) {
            // A weapon that can't kill at this distance has no time. It counts as 1000 seconds, so
            // that it loses to any weapon that can.
            return SecondsToKill(records, weapon, distance).value_or(1000);
        };
        // The set keeps each winner once, so a size of 1 means that the same weapon won at all
        // three distances. Of equally fast weapons, the first in the list wins.
        winners.insert(std::ranges::min_element(records.arsenal.Weapons, {}, seconds)->ParentId.ToText());
    }
    EXPECT_GT(winners.size(), 1u) << "InventoryDatabase_Default.json, Weapons: " << *winners.begin()
                                  << " kills fastest at every distance. Lower its Damage or FireRate.";
}

TEST(Balance, PerksDoNotMakeDischargeLethalOrShieldUsersFaster) {
    const auto data = Data().GetData<inventory::SharedData>();
    using enum players::ECharacterParameter;
    // Returns the highest value of the parameter among the rows of one ability, since each level
    // has its own row, or 0 if there is no such row.
    const auto strongest = [](const auto& rows, const char* id, players::ECharacterParameter parameter) {
        float best = 0;
        for (const auto& row : rows) {
            best = std::max(best, row.AbilityId.ToText() == id ? row.GetParameter(parameter) : 0);
        }
        return best;
    };
    const auto& abilities = data.AbilityItemProvider.Items;
    const float more = strongest(data.PassiveAbilityItemProvider.Items, "Passive.Specialization", EfficiencyMult);
    const float health = CombatRecords(Data()).characters.Characters.front().HealthMaximum;
    // Also guards the two checks below: if the perk were missing, `more` would be 0, and both
    // products would pass without proving anything.
    EXPECT_GT(more, 1) << "SharedData.json: EfficiencyMult of Passive.Specialization must exceed 1.";
    // With 100 points of health the limit is 95. A Power of 70 and a multiplier of 1.3 give 91 and
    // pass, while 75 gives 97.5 and fails.
    EXPECT_LT(strongest(abilities, "Discharge", Power) * more, 0.95f * health)
        << "SharedData.json: Discharge must not kill at once. Its highest Power, multiplied by the highest "
           "EfficiencyMult of Passive.Specialization, must stay below 95% of a player's health (HealthMaximum in "
           "CharacterModelDatabase.json).";
    // The perk also multiplies the speed of a Shield user. A speed of 0.7 with a multiplier of 1.3
    // gives 0.91, still slower than walking freely, but 0.8 gives 1.04 and fails.
    EXPECT_LE(strongest(abilities, "Shield", MovementSpeedMult) * more, 1)
        << "SharedData.json: Shield must not make its user faster. Its highest MovementSpeedMult, multiplied by the "
           "highest EfficiencyMult of Passive.Specialization, must not exceed 1.";
}

// Calculated by hand: two swings of 100 damage against 150 points of health and armour. The first hits after 0.2 s, the
// second 60 / 115 + 0.21 s later.
TEST(Balance, ComputesMeleeKillTimesFromSwingsAndPauses) {
    CombatRecords records(Data());
    // Health, armour and the blade are set here, so that changes to the stored balance don't move
    // the expected time.
    records.characters.Characters.front().HealthMaximum = 100;
    records.arsenal.Armor.front().Amount = 50;
    inventory::WeaponItem blade;
    blade.Type = inventory::EWeaponType::Melee;
    blade.Damage = 100;
    blade.FireRate = 115;
    blade.MeleeApplyDelay = 0.2f;
    blade.Distance = 2.5f;
    EXPECT_NEAR(SecondsToKill(records, blade, 2).value(), 0.932f, 0.001f);
    // The blade reaches 2.5 metres: at 2 there is a time, at 3 there is none.
    EXPECT_FALSE(SecondsToKill(records, blade, 3));
}

TEST(Balance, PrintsKillTimesOfEditedRecords) {
    core::ConsoleConfigReader records = Data();
    const std::string generated = BalanceTable(records);
    auto arsenal = records.GetData<inventory::InventoryDatabase>(inventory::InventoryDatabase::DefaultName);
    arsenal.Weapons.front().Damage = 0;
    records.Replace(inventory::InventoryDatabase::DefaultName, "Installers", core::ToJson(arsenal));
    const std::string withHarmlessWeapon = BalanceTable(records);
    // Each edit is compared with the table just before it. Compared with the first table, the
    // second check would pass because of the harmless weapon alone, even if health had no
    // influence.
    EXPECT_NE(withHarmlessWeapon, generated);
    auto characters = records.GetData<players::CharacterModelDatabaseAssets>();
    characters.Characters.front().HealthMaximum = 1;
    records.Replace(players::CharacterModelDatabaseAssets::ConfigName, "Installers", core::ToJson(characters));
    EXPECT_NE(BalanceTable(records), withHarmlessWeapon);
}

TEST(Balance, GivesBothTeamsTheSameKindsOfBotsUnlessThePlayerIsNew) {
    constexpr int32_t NoLongerNew = 15; // wins
    const auto bots = Data().GetData<bots::AiModelDatabaseAssets>();
    for (const bots::AiModel& model : bots.Models) {
        // Tries each number of wins from 15 to 99. The two sides only have to agree, so a bot that
        // neither team gets is fine.
        for (int32_t wins = NoLongerNew; wins < 100; ++wins) {
            EXPECT_EQ(model.Availability.Ally.IsAvailable(wins), model.Availability.Enemy.IsAvailable(wins))
                << "AiModelDatabase.json, Models: the Availability of " << model.Id.ToText() << " after " << wins
                << " wins must be the same for Ally and Enemy.";
        }
    }
}

TEST(BotBehaviour, HasARuleForEachAbilityThatBotsUse) {
    const std::span<const uint8_t> bytes = Data().GetRawData("Tricks", "Trees");
    // The rules are searched as plain text, so the tree needn't be built.
    const std::string tricks(bytes.begin(), bytes.end());
    std::set<std::string> abilities;
    const auto arsenals = Data().GetData<bots::BotArsenalDatabaseAssets>();
    for (const bots::BotArsenalModel& arsenal : arsenals.Models) {
        for (const inventory::AbilityId& ability : arsenal.Abilities) {
            abilities.insert(ability.ToText());
        }
    }
    // Without any abilities, the loop below would check nothing and still pass.
    EXPECT_FALSE(abilities.empty());
    for (const std::string& ability : abilities) {
        // The quotation marks belong to the search, so that a longer name that merely contains
        // this one isn't taken for its rule.
        EXPECT_NE(tricks.find('"' + ability + '"'), std::string::npos)
            << "Trees/Tricks.json lacks a rule for " << ability << ", which BotArsenals.json gives to bots.";
    }
}

TEST(Balance, AllowsOnlyOneAbilityQuestPerDay) {
    std::set<meta::EQuestDifficulty> kinds; // a day has one quest of each difficulty
    const auto quests = Data().GetData<meta::QuestsDatabaseAsset>();
    for (const meta::QuestModel& quest : quests.Models) {
        // Quests without a difficulty are not among the daily ones, so they may use abilities
        // freely.
        if (quest.Difficulty != meta::EQuestDifficulty::None && !quest.AbilityId.empty()) {
            kinds.insert(quest.Difficulty);
        }
    }
    // If the ability quests share one difficulty, two of them can't fall on the same day. Having
    // none at all is allowed too.
    EXPECT_LE(kinds.size(), 1) << "Quests.json: all daily quests with an AbilityId must have the same Difficulty.";
}

TEST(Content, HasOnlyTemplatesThatObjectsCanBeCreatedFrom) {
    Match match;
    int32_t id = 1;
    for (const physics::PhysSerializedTemplate& stored : Templates()) {
        // Nothing is compared here: the test fails if creating an object, or the short run
        // afterwards, throws. Each object gets its own id, because they all live in the same
        // match.
        match.Create(stored._name.c_str(), id++, {0, 0, -30});
    }
    match.Play(0.1f);
}

// The floor below an objective must not count as a player.
TEST(Content, MakesObjectivesThatDetectOnlyPlayers) {
    for (const char* goal : {"CapturePoint", "Flag", "Waypoint", "Loot", "Bomb"}) {
        // A new match for each objective, so that the player and the trigger of the previous one
        // are gone.
        Match match;
        std::vector<core::EntityId> entered;
        core::Lifetime lifetime;
        const core::Vector3 place = match.points.GetContextConfigData()->CapturePoints[1].SpawnPointInfo.Position();
        match.Create(goal, 7, place)
            ->EventsProvider()
            .SubscribeTrigger(
                lifetime,
                [&](physics::APhysCollisionObject&, physics::APhysCollisionObject& other) {
                    entered.push_back(other.Id);
                },
                physics::CallbackType::Enter);
        // This first run has no player. Whatever is reported now is part of the map, such as the
        // floor.
        match.Play(0.1f);
        EXPECT_TRUE(entered.empty()) << goal;
        match.Create("Player", 8, place);
        match.Play(0.1f);
        // The list must hold the player's id exactly once, so a second report of the same entry
        // fails too.
        EXPECT_EQ(entered, std::vector<core::EntityId>{8}) << goal;
    }
}

TEST(Content, MakesRampsAndStairsThatPlayersCanRunUpAndDown) {
    // Answers as in a game without a network, where each entity is simulated here. The movement
    // system then moves the player itself.
    struct Offline final : game::INetworkHelper {
        bool IsNetworkGame() const override { return false; }
        bool IsSimulationEnabled(core::EntityId) const override { return true; }
        bool IsLookControlledHere(core::EntityId) const override { return true; }
        bool IsNetworkGameWithIKEnabled() const override { return false; }
    } offline;
    Match match;
    auto& entities = match.container.Get<core::EntitiesContext>();
    const auto settings = Data().GetData<match::GameSettings>();
    const players::PlayerRigidbodyController controller(entities);
    players::PlayerRigidbodySystem movement(entities, match.container.Get<physics::IPhysAPI>(),
                                            settings._playerRigidbodySettings, controller, offline);
    core::Lifetime lifetime;
    // Movement runs within the fixed steps of the physics engine, with the clock's own step, and
    // also gets its update for each frame below. Both subscriptions refer to local variables and
    // end with `lifetime`.
    match.container.Get<physics::PhysEngine>().OnFixedUpdate().Subscribe(
        lifetime, [&] { movement.FixedUpdate(match.clock.fixedTimeStep); });
    match.driver.OnUpdate.Subscribe(lifetime, [&](float) { movement.Update(1.0f / 60); });

    const auto root = match.Create("Player", 1, {0, 0, -31});
    const auto body = players::PlayerRigidbodyFactory::CreatePlayerRigidbody(*root, settings._playerRigidbodySettings);
    // The body is added under the id with which the player was created, so the movement system and
    // the physics object mean the same entity.
    entities.Add(1, body);

    // Each run goes straight along z, so x stays the same and the height shows whether the player
    // arrived on the right floor.
    const struct {
        const char* name;
        core::Vector3 from;
        float z; // destination
        float height;
    } runs[] = {{"gallery ramp up", {-16, 0, -22}, -10, 3},   {"gallery ramp down", {-16, 3, -10}, -22, 0},
                {"gallery stairs up", {16, 0, -22}, -10, 3},  {"gallery stairs down", {16, 3, -10}, -22, 0},
                {"perch stairs up", {-22.5f, 3, -5}, -14, 5}, {"perch stairs down", {-22.5f, 5, -14}, -5, 3},
                {"pit stairs up", {6, -1.2f, -2}, -9, 0},     {"pit stairs down", {6, 0, -8.5f}, -2, -1.2f},
                {"pit ramp up", {-6, -1.2f, -0.5f}, -9, 0},   {"pit ramp down", {-6, 0, -9}, -0.5f, -1.2f}};
    for (const auto& run : runs) {
        root->SetPosition(run.from);
        // The same body makes all the runs, so the speed of the last one is removed, and a short
        // pause lets it settle on the ground before it is pushed.
        body->RigidBody->SetLinearVelocity({});
        match.Play(0.1f);
        const float direction = run.z > run.from.z() ? 1.0f : -1.0f;
        body->MoveImpulse = {0, 0, 70 * direction};
        float seconds = 0;
        // Multiplying by the direction makes the distance left positive both ways. From -22 to -10
        // it starts at 12 and ends the loop once z reaches -10. A player who gets stuck stops it
        // after 4 seconds.
        for (; seconds < 4 && (run.z - root->Position().z()) * direction > 0; seconds += 0.1f) {
            match.Play(0.1f);
        }
        body->MoveImpulse = {};
        // The longest runs are 12 metres and may take 2.4 seconds. That is less than the loop's 4,
        // so a player who got stuck fails here.
        EXPECT_LT(seconds, std::abs(run.z - run.from.z()) / 5) << run.name; // at least 5 metres per second
        EXPECT_NEAR(root->Position().y(), run.height, 0.4f) << run.name;
    }
}

} // namespace content
