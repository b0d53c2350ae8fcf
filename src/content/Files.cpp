#include "content/Files.h"

#include "battle/abilities/HuntAbility.h"
#include "battle/cameras/CameraSettings.h"
#include "battle/hud/panels/SniperScope.h"
#include "battle/hud/screen/ScreenFeedback.h"
#include "battle/input/ControlsSettings.h"
#include "battle/players/HealthLevels.h"
#include "battle/players/TeamStyles.h"
#include "battle/players/ragdolls/DeadPlayerRagdollController.h"
#include "battle/weapons/LaserSight.h"
#include "battle/weapons/SpringRotation.h"
#include "bots/AiSettings.h"
#include "bots/navigation/NavMesh.h"
#include "content/Abilities.h"
#include "content/Announcements.h"
#include "content/Arsenal.h"
#include "content/Bots.h"
#include "content/GameModes.h"
#include "content/Insurance.h"
#include "content/Levels.h"
#include "content/Looks.h"
#include "content/Quests.h"
#include "content/Records.h"
#include "content/Reminders.h"
#include "content/SamplePlayers.h"
#include "content/Shop.h"
#include "content/SoundTables.h"
#include "content/Templates.h"
#include "content/maps/GameSceneSerializer.h"
#include "content/maps/Maps.h"
#include "content/maps/MiniMaps.h"
#include "content/maps/Training.h"
#include "core/Errors.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/text/Format.h"
#include "core/text/StringExtensions.h"
#include "match/ABTestConfig.h"
#include "match/MatchRules.h"
#include "meta/FirstStart.h"
#include "physics/PhysTransform.h"
#include "physics/PhysWorld.h"
#include "physics/binding/PhysViewSync.h"
#include "physics/scene/BinaryWriterEngineExt.h"
#include "physics/scene/PhysSpawner.h"
#include "physics/scene/SceneText.h"
#include "reports/Metrics.h"
#include "shell/adverts/BuiltinVideoAd.h"
#include "shell/connection/ConnectionSettings.h"
#include "shell/settings/RateUsSettings.h"
#include "shell/settings/SettingsStores.h"
#include "storage/SavedGames.h"

#include <algorithm>
#include <fstream>
#include <iterator>

namespace content {

namespace {

template <class T>
void Put(std::vector<GeneratedRecord>& files, std::string_view name, const T& record) {
    files.push_back({core::ConfigSerializeUtility::Serialize(record, name), core::TypeInfoOf<T>()});
}

/// Adds records with the default values from the source code, so that designers have a file to change.
template <class... T>
void PutDefaults(std::vector<GeneratedRecord>& files) {
    (Put(files, T::ConfigName, T()), ...);
}

void Put(Files& files, const core::ConfigSerializeData& record) {
    files[core::Format("{0}/{1}.json", record.ConfigKindFolder, record.ConfigName)] = {record.Content.begin(),
                                                                                       record.Content.end()};
}

/// Reads records from the files that have been generated so far.
class FilesReader final : public core::Implements<core::IConfigReader> {
public:
    explicit FilesReader(const Files& files) : _files(files) {}

    std::span<const uint8_t> GetRawData(std::string_view name, std::string_view category) const override {
        return _files.at(core::Format("{0}/{1}.json", category.empty() ? DefaultCategory : category, name));
    }
    std::vector<std::string> Names(std::string_view) const override { return {}; }

private:
    const Files& _files;
};

std::string BytesOf(const Map& map) {
    return core::Format("PhysScenes/{0}.bytes", map.Name);
}

/// Returns the walls of a map, either from the source code or as edited by hand.
std::string WallsOf(const Map& map, const std::string& path, const Files& stored) {
    const std::string made = ToWalls(map.Pieces);
    const auto found = stored.find(path);
    if (found == stored.end()) {
        return made;
    }
    const std::string old(found->second.begin(), found->second.end());
    if (IsEditedByHand(found->second)) {
        return old;
    }
    // If the file is different, either the source code is newer or somebody has edited the file. The map's stored bytes
    // show which: they were made together with the file, so they only differ from it if it was edited.
    const auto bytes = stored.find(BytesOf(map));
    if (old != made && bytes != stored.end() &&
        old != physics::SceneText::Write(physics::BinaryWriterEngineExt::ReadSceneInfo(bytes->second))) {
        throw core::Error(
            path + R"( was edited. To keep the changes, begin it with a note, e.g. {"//": "a wider door", ...}. )"
                   "To discard them, delete the file.");
    }
    return made;
}

/// Returns the navigation mesh for bots. It covers the ground that they can reach from the spawn points and over the
/// links.
std::vector<uint8_t> NavMeshOf(const std::string& walls, const game::GameSceneConfigData& points,
                               std::span<const bots::NavLink> links) {
    const physics::RawPhysSettings settings = PhysSettings();
    physics::PhysWorldBullet world(settings);
    physics::PhysSpawner spawner(world, settings);
    world.AddPhysComponents(physics::SceneText::Read(walls), spawner.SpawnScene(walls), core::EntityId::Null);
    std::vector<core::Vector3> starts;
    for (const game::SpawnPointInfo& point : points.PlayerSpawnPoints) {
        starts.push_back(point.Position());
    }
    return bots::MakeNavMesh(world, starts, links);
}

} // namespace

std::vector<GeneratedRecord> MakeRecords(const std::vector<Map>& maps) {
    std::vector<GeneratedRecord> files;
    Put(files, core::LayerMasksSettings::ConfigName, LayerMasks());
    Put(files, "PhysSettings", PhysSettings());
    Put(files, game::SceneInfoDatabaseAssets::ConfigName, SceneInfos());
    Put(files, match::GameSettings::ConfigName, GameSettings());
    Put(files, match::ABTestConfig::ConfigName, match::ABTestConfig());
    Put(files, players::CharacterModelDatabaseAssets::ConfigName, CharacterModels());
    Put(files, inventory::SharedData::ConfigName, SharedData());

    Put(files, inventory::InventoryDatabase::DefaultName, Arsenal());
    const inventory::InventoryDatabase shortFights = DeadlyArsenal();
    Put(files, core::Format("{0}_{1}", shortFights.RawName, shortFights.ModelId), shortFights);
    Put(files, inventory::WeaponAnimationDurationDatabaseAsset::ConfigName, WeaponAnimationDurations());
    Put(files, weapons::WeaponUpgradesDatabaseAsset::ConfigName, WeaponUpgrades());
    Put(files, inventory::ItemLootTemplatesDatabase::ConfigName, LootTemplates());
    Put(files, inventory::LootBoxKeysChancesDatabaseAsset::ConfigName, KeyChances());

    Put(files, meta::LevelModelsDatabaseAsset::ConfigName, Levels());
    Put(files, meta::LockedContentConfig::ConfigName, LockedContent());
    Put(files, meta::SourceExperienceDatabaseAsset::ConfigName, Experience());
    Put(files, inventory::DeathInsuranceAuraConfig::ConfigName, Insurance());
    Put(files, meta::RankModelsDatabaseAsset::ConfigName, meta::RankModelsDatabaseAsset());
    Put(files, meta::ProductsDatabaseAsset::ConfigName, Products());
    Put(files, meta::LootBoxesDatabaseAsset::ConfigName, LootBoxes());
    Put(files, meta::AccLootBoxesDatabaseAsset::ConfigName, AccumulativeRewards());
    Put(files, meta::DailyRewardDatabaseAsset::ConfigName, DailyRewards());
    Put(files, meta::QuestsDatabaseAsset::ConfigName, Quests());
    Put(files, meta::DailyQuestSettings::ConfigName, DailyQuests());

    Put(files, shell::ServerTimeoutsConfig::ConfigName, shell::ServerTimeoutsConfig());
    Put(files, shell::SocialSettings::ConfigName, shell::SocialSettings());
    Put(files, shell::NotificationConfig::ConfigName, Reminders());
    Put(files, shell::PromotionalVideoConfig::ConfigName, shell::PromotionalVideoConfig());
    Put(files, shell::ExternalDataConfig::ConfigName, shell::ExternalDataConfig());
    Put(files, storage::SavedGamesConfig::ConfigName, storage::SavedGamesConfig());
    Put(files, reports::MetricsConfig::ConfigName, reports::MetricsConfig());
    Put(files, shell::AudioSettings::ConfigName, AudioSettings());
    Put(files, battle::BattleSounds::ConfigName, BattleSounds());
    Put(files, battle::AnnouncementDefinitionDatabase::ConfigName, Announcements());
    Put(files, shell::WeaponInfoProvider::ConfigName, WeaponLooks());
    Put(files, shell::ItemInfoDatabaseAssets::ConfigName, ItemLooks());
    Put(files, shell::IconsListAssets::ConfigName, Icons());
    Put(files, shell::InitialPoolDatabase::ConfigName, InitialPool());
    Put(files, battle::MiniMapDatabaseAssets::ConfigName, MiniMaps(maps));
    Put(files, shell::RarityDatabaseAssets::ConfigName, Rarities());
    Put(files, battle::LootClientSettings::ConfigName, LootColors());
    PutDefaults<battle::AnimationSettings, battle::DeathCameraSettings, battle::HuntAbilityEffectSettings,
                battle::LaserSightSettings, battle::LocalPlayerHealthLevelSettings, battle::PlayerControlsSettings,
                battle::ScreenHighlightSettings, battle::SniperScopeDatabaseAsset, battle::SpringRotationSettings,
                battle::TeamUiStyleDatabase, battle::UiSettings, match::TutorialSettings,
                physics::PhysViewSync::Settings, shell::RateUsSettings, shell::TesterSettings>(files);

    Put(files, battle::TutorialSigns::ConfigName, Training::Signs());

    Put(files, bots::AiSettings::ConfigName, bots::AiSettings());
    Put(files, bots::AiModelDatabaseAssets::ConfigName, BotModels());
    Put(files, bots::AiPreferredWeaponsDatabaseAssets::ConfigName, BotsPreferredWeapons());
    Put(files, bots::BotArsenalDatabaseAssets::ConfigName, BotArsenals());
    Put(files, bots::AiDynamicDifficultyDatabaseAsset::ConfigName, BotDifficulty());
    Put(files, bots::AiNamesDatabaseAssets::ConfigName, BotNames());

    Put(files, match::ConfigsSetting::ConfigName, BattleRoyale());
    Put(files, battle::royale::DeathAreaDatabaseAssets::ConfigName, DeathAreas());
    for (const Map& map : maps) {
        files.push_back(
            {GameSceneSerializer::Serialize(map.Name, map.Points), core::TypeInfoOf<game::GameSceneConfigData>()});
        if (map.Flight) {
            using match::AirplaneSettings;
            files.push_back(
                {core::ConfigSerializeUtility::Serialize(*map.Flight, map.Name, AirplaneSettings::ConfigKindFolder),
                 core::TypeInfoOf<AirplaneSettings>()});
        }
    }
    return files;
}

Files MakeFiles(const Files& stored) {
    Files files;
    std::vector<Map> maps = Maps();
    for (Map& map : maps) {
        const std::string path = core::Format("Walls/{0}.json", map.Name);
        const std::string walls = WallsOf(map, path, stored);
        files[path] = {walls.begin(), walls.end()};
        const physics::PhysSceneInfo scene = physics::SceneText::Read(walls, path);
        const std::vector<std::string> mistakes = physics::SceneText::FindWallMistakes(walls, scene);
        if (!mistakes.empty()) {
            throw core::Error(core::Format("{0}: {1}", path, core::Join(mistakes, "\n" + path + ": ")));
        }
        map.Pieces = ToPieces(scene);
        files[BytesOf(map)] = physics::BinaryWriterEngineExt::ToBytes(scene);
        files[core::Format("{0}/{1}.bytes", bots::NavMesh::ConfigKindFolder, map.Name)] =
            NavMeshOf(physics::SceneText::Write(scene), map.Points, map.Links);
    }
    for (const GeneratedRecord& record : MakeRecords(maps)) {
        Put(files, record.Data);
    }
    FilesReader records(files);
    for (const auto& [name, player] : SamplePlayers(records)) {
        Put(files, core::ConfigSerializeUtility::Serialize(player, name, shell::PlayerData::ConfigKindFolder));
    }
    return files;
}

bool IsEditedByHand(const std::vector<uint8_t>& file) {
    constexpr std::string_view Prefix = R"({"//":)";
    constexpr std::string_view Ignored = " \t\r\n\xEF\xBB\xBF"; // white space, and the byte order mark of some editors
    auto expected = Prefix.begin();
    for (const uint8_t byte : file) {
        if (Ignored.find(static_cast<char>(byte)) != std::string_view::npos) {
            continue;
        }
        if (expected == Prefix.end() || byte != static_cast<uint8_t>(*expected)) {
            break;
        }
        ++expected;
    }
    return expected == Prefix.end();
}

/// Creates a subfolder with the first unused number as its name.
static std::filesystem::path CreateNumberedFolder(const std::filesystem::path& parent) {
    std::filesystem::create_directories(parent);
    for (int number = 1;; ++number) {
        std::filesystem::path folder = parent / std::to_string(number);
        if (std::filesystem::create_directory(folder)) { // false if it exists, e.g. created by another run
            return folder;
        }
    }
}

WrittenFiles WriteFiles(const Files& files, const std::filesystem::path& folder,
                        const std::filesystem::path& replaced) {
    WrittenFiles written;
    const auto backUp = [&](const std::string& path) {
        if (replaced.empty()) {
            return;
        }
        if (written.copies.empty()) {
            written.copies = CreateNumberedFolder(replaced);
        }
        std::filesystem::create_directories((written.copies / path).parent_path());
        std::filesystem::copy_file(folder / path, written.copies / path);
    };
    const core::ConfigFileSaver saver(folder);
    const Files old = ReadFiles(folder);
    const auto isInGeneratedFolder = [&](const std::string& path) {
        const auto folderOf = [](const std::string& file) { return file.substr(0, file.find('/')); };
        return std::ranges::any_of(files, [&](const auto& file) { return folderOf(file.first) == folderOf(path); });
    };
    for (const auto& [path, bytes] : old) {
        if (!files.contains(path) && isInGeneratedFolder(path) && !IsEditedByHand(bytes)) {
            backUp(path);
            std::filesystem::remove(folder / path);
            written.changed.push_back(path);
        }
    }
    for (const auto& [path, bytes] : files) {
        const auto found = old.find(path);
        if (found != old.end() && (found->second == bytes || IsEditedByHand(found->second))) {
            continue;
        }
        if (found != old.end()) {
            backUp(path);
        }
        const std::filesystem::path file(path);
        const std::string content(bytes.begin(), bytes.end());
        if (file.extension() == ".json") {
            saver.SaveConfig({content, file.parent_path(), file.stem()});
        } else {
            core::FileSystemUtility::SaveAsTextFile(content, folder / file);
        }
        written.changed.push_back(path);
    }
    return written;
}

Files ReadFiles(const std::filesystem::path& folder) {
    Files files;
    if (!std::filesystem::exists(folder)) {
        return files;
    }
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (core::ConsoleConfigReader::IsRecord(entry)) {
            std::ifstream file(entry.path(), std::ios::binary);
            if (!file) {
                throw core::Error("Cannot read " + entry.path().string());
            }
            files[std::filesystem::relative(entry.path(), folder).generic_string()] = {
                std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>()};
        }
    }
    return files;
}

} // namespace content
