/*
 * Plants known mistakes in copies of the game's data and checks that CheckData reports them at the
 * right place. A Slip describes one edit. ChangedRecords applies it to a fresh copy of the
 * generated records and works out the line that the message should name, and MessagesOf joins
 * whatever CheckData throws or logs into one string. The edits change raw text, not parsed values,
 * so they depend on the layout of the generated files, down to line breaks and indentation. One
 * test reads the data files as they are, and the last one makes edits that must cause no message.
 */
#include "app/game/DataCheck.h"
#include "content/Files.h"
#include "core/LogCapture.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"

#include <gmock/gmock.h>

#include <algorithm>

namespace app {

namespace {

/// A possible mistake in the game's data: the first value after `before` is replaced.
struct Slip {
    // Category and name, separated by a slash. The message has to contain this text too, followed
    // by a colon.
    const char* record;
    // Compared as exact text, and the first match counts. To reach a particular row, it can
    // include the end of the line above: "RewardType": "LootBox" followed by "RewardItemId" on the
    // next line skips the quests that give other rewards.
    const char* before;
    const char* value;      // null copies the value to the next row, which creates a duplicate; "" removes the field
    // The table below often starts this with "]." and leaves out the index of the row, so that it
    // doesn't depend on how many rows come before.
    const char* field;      // expected part of the message
    bool isRowNamed = true; // false if the message names a row that refers to the changed one
};

/// Returns the game's records without the changes that designers have made in data/.
const core::ConsoleConfigReader& GeneratedRecords() {
    // Built on the first call and then shared, because generating all files for each slip would be
    // repeated work. It is const, so a test has to copy it before changing anything.
    static const core::ConsoleConfigReader records = [] {
        core::ConsoleConfigReader reader(core::DataPath("Configs"));
        // Starts from the files on disk and replaces each record that the generator can make. The
        // folder becomes the category and the file name without its extension becomes the name, so
        // a file Arena in the folder Walls replaces the record "Walls/Arena".
        for (const auto& [path, bytes] : content::MakeFiles({})) {
            const std::filesystem::path file(path);
            reader.Replace(file.stem().string(), file.parent_path().string(), std::string(bytes.begin(), bytes.end()));
        }
        return reader;
    }();
    return records;
}

// The fields below are initialised before the constructor's body runs, so `reader` is already a
// full copy of the generated records when the body edits it. Each slip therefore starts from
// correct data, and its message can't be caused by an earlier slip.
struct ChangedRecords {
    explicit ChangedRecords(const Slip& slip) {
        // "Walls/Arena" has its slash at index 5, so the category is the first five characters and
        // the name starts at index 6.
        const std::string path = slip.record;
        const std::string category = path.substr(0, path.find('/'));
        const std::string name = path.substr(category.size() + 1);
        const auto bytes = reader.GetRawData(name, category);
        std::string text(bytes.begin(), bytes.end());
        // Returns where the value after `before` begins and ends. It ends at the first comma,
        // closing bracket or line break, so a list or an object isn't covered as a whole. For
        // "Damage": 20, followed by another field, the range holds just 20. To reach the first
        // number in a list, `before` has to include the opening bracket, as "Size": [ does.
        const auto valueAfter = [&](size_t from) {
            const size_t begin = text.find(slip.before, from) + std::strlen(slip.before);
            return std::pair(begin, text.find_first_of(",}]\n", begin));
        };
        const auto [begin, end] = valueAfter(0);
        // Catches a slip that no longer fits the generated files, which would otherwise look like
        // a mistake that CheckData missed.
        EXPECT_LT(begin, end) << slip.record << " has no " << slip.before;
        // The same field in a later row. The search starts behind the first value, so it can't
        // find that one again. The result is used only for duplicates.
        const auto [next, nextEnd] = valueAfter(end);
        const bool isMissing = slip.value && !*slip.value;
        // A removed field has no line of its own, so the message names the start of its row. A
        // changed value is named where it stands. For a duplicate it is the second row that is
        // wrong, and the search for its brace starts one character before the value, so that a
        // value which itself begins with a brace isn't taken for the row.
        const size_t place = isMissing    ? text.rfind('{', begin) // start of the row
                             : slip.value ? begin
                                          : text.rfind('{', next - 1); // start of the second row
        line = 1 + std::count(text.begin(), text.begin() + static_cast<ptrdiff_t>(place), '\n');
        if (isMissing) {
            // Removes all of `before`, the value and the one character behind it, which has to be
            // a comma. The field therefore can't be the last in its row, or the closing bracket
            // would go as well. If `before` covers two fields, both disappear: the slip for
            // "Compensation" also removes "IsDefault".
            const size_t start = begin - std::strlen(slip.before);
            text.erase(start, end + 1 - start);
        } else if (slip.value) {
            // The new text is inserted as it is and can hold more than a value. In the first slip
            // `before` ends ahead of the colon, so " : 5, "Damge": 6" gives the row a valid Damage
            // and an extra, misspelt field. In the same way [], "//": [ leaves a list empty and
            // moves its old rows into a field called "//".
            text.replace(begin, end - begin, slip.value);
        } else {
            // Only the key is copied and the rest of the second row stays. In Cameras/Blends,
            // copying "_to" is enough to make both rows 'FPS to Aim'.
            text.replace(next, nextEnd - next, text.substr(begin, end - begin));
        }
        // Affects this copy alone, and only for the record that the slip names.
        reader.Replace(name, category, text);
    }

    core::ConsoleConfigReader reader = GeneratedRecords();
    long line = 0;
};

/// Returns all messages about the data, one per line.
std::string MessagesOf(const core::IConfigReader& records) {
    // Has to exist before CheckData runs, so that it catches the messages logged on the way.
    LogCapture log;
    std::string messages;
    // CheckData can report in two ways: it throws an error, or it logs lines and returns. Both
    // have to be collected, because a test can't know which one a mistake leads to.
    try {
        CheckData(records);
    } catch (const core::Error& error) {
        messages = error.what();
    }
    // Each logged line gets a line break in front, so an error A and the lines B and C become A, B
    // and C on three lines. Without an error the text begins with an empty line. It is empty only
    // if nothing was reported, which is what the tests for correct data compare with.
    for (const std::string& line : log.Take()) {
        messages += "\n" + line;
    }
    return messages;
}

} // namespace

// Reads the files from disk and not the generated records, so it also covers the changes that
// designers have made.
TEST(DataCheck, FindsNoMistakesInTheGamesData) {
    EXPECT_EQ(MessagesOf(core::ConsoleConfigReader(core::DataPath("Configs"))), "");
}

// Checks each message for three things: the expected text, the name of the record and the line. A
// message with the right words but the wrong place fails too.
TEST(DataCheck, ReportsWhereEachMistakeIs) {
    // Each row is one edit on correct data. In the row for "FireRate", the first value in the
    // default inventory becomes 0, and the message has to contain "].FireRate: expected 1 to 6000"
    // and the line of that value. Several limits have a counterpart among the valid changes in the
    // next test, so when a rule changes, look at both tables.
    const Slip slips[] = {
        // Names and ids
        {"Installers/InventoryDatabase_Default", "\"Damage\"", " : 5, \"Damge\": 6",
         "].Damge: unknown field; did you mean 'Damage'?"},
        {"Installers/InventoryDatabase_Default", "\"Projectile\": ", "\"Bulet\"",
         "].Projectile: 'Bulet' is unknown; did you mean 'Bullet'?"},
        {"Installers/WeaponInfoDatabase", "\"FpsTemplateName\": ", "\"Weapon.Spear.FPS\"",
         "[0].FpsTemplateName: there is no 'Weapon.Spear.FPS'"},
        {"Installers/BattleSounds", "\"Arena\": ", "\"Harbor\"",
         "Ambience.Arena: there is no 'Harbor'; did you mean 'Harbour'?"},
        {"Installers/BattleSounds", "\"Weapons\": {\n    ", "\"Weapon.Spearhed\": {",
         "Weapons.Weapon.Spearhed: there is no 'Weapon.Spearhed'; did you mean 'Weapon.Spearhead'?"},
        {"Installers/InventoryDatabase_Default", "\"Shake\": ", "\"Shoot\"",
         "].Shake: there is no 'Shoot'; did you mean 'Shot'?"},
        {"Installers/WeaponInfoDatabase", "\"ShakeId\": ", "\"Explosive\"",
         "ExplosivesInfo[0].ShakeId: there is no 'Explosive'; did you mean 'Explosion'?"},
        {"Installers/InventoryDatabase_Default", "\"Spearhead.Skin.Forest\",\n      \"Template\": ", "\"Forst\"",
         "].Template: Weapon.Spearhead can't show 'Forst'"},
        {"Installers/AudioSettings", "\"ShortClick\",\n      \"Entries\": [\n        {\n          \"AudioClip\": ",
         "\"Clik\"", "].Entries[0].AudioClip: data/Sounds has no sound 'Clik'"},
        {"Installers/Products", "\"OfferType\": ", "\"Fre\"", "].OfferType: there is no 'Fre'; did you mean 'Free'?"},
        {"Installers/Products", "\"Shelf\": ", "\"Offers\"", "].Shelf: no window sells products on the shelf Offers"},
        {"Cameras/Lenses", "\"_value\": ", "\"FP\"", "Lenses[0].Id: there is no 'FP'; did you mean 'FPS'?"},
        {"Cameras/Blends", "\"_to\": ", "\"Aiming\"", "_customBlends[0]._to: there is no 'Aiming'"},
        {"Installers/AiModelDatabase", "\"BehaviorId\": ", "\"Deathmach\"",
         "ModeSettings[0].BehaviorId: there is no 'Deathmach'; did you mean 'Deathmatch'?"},
        {"Installers/Quests", "\"RewardType\": \"LootBox\",\n      \"RewardItemId\": ", "\"Tin\"",
         "].RewardItemId: there is no 'Tin'"},
        {"Installers/Quests", "\"LocalizationKey\": ", "\"Sing\"", "[0].LocalizationKey: data/Languages has no text"},
        {"Installers/LootBoxes", "\"RewardType\": \"WeaponSkin\",\n          \"ItemId\": ", "\"Spearhead.Skin.Gren\"",
         "].ItemId: there is no 'Spearhead.Skin.Gren'"},
        {"Trees/Legs", "\"SubTree\": ", "\"Snip\"", "Do[2].SubTree: There is no configuration record 'Trees/Snip'"},
        {"Scenery/Depot", "\"ViewFilter\": ", "\"Dy\"", "ViewFilter: there is no 'Dy'; did you mean 'Day'?"},
        // Duplicate rows
        {"Installers/Icons", "\"Id\": ", nullptr, "Icons[1]: '"},
        {"Installers/WeaponInfoDatabase", "\"ItemId\": ", nullptr,
         "WeaponInfos[1]: 'Weapon.Spearhead' is listed twice"},
        {"Installers/ItemInfoDatabase", "\"ItemId\": ", nullptr, "ItemsInfo[1]: 'Ammunition.Light' is listed twice"},
        {"Cameras/Shakes", "\"_shakeId\": ", nullptr, "Noise[1]: '"},
        {"Cameras/Blends", "\"_to\": ", nullptr, "_customBlends[1]: 'FPS to Aim' is listed twice"},
        {"Installers/GameSettings", "\"GameSubMode\": ", nullptr,
         "DeathmatchSettingsList[1].CommonSettings.GameSubMode: 'DeathmatchCore' is listed twice", false},
        // Numbers
        {"Installers/InventoryDatabase_Default", "\"FireRate\": ", "0", "].FireRate: expected 1 to 6000"},
        {"Installers/InventoryDatabase_Default", "\"CriticalDamage\": ", "-20",
         "].CriticalDamage: expected at least 0"},
        {"Installers/GameSettings", "\"LerpPower\": ", "1.5", "_characterInputSettings.LerpPower: expected 0.01 to 1"},
        {"Installers/GameSettings", "\"BombCount\": ", "1000000", "_gunfightBombsSetting.BombCount: expected 0 to 100"},
        {"Installers/GameSettings", "\"TeamSize\": ", "500",
         "PlayersTeamSettings.TeamSize: at most 40 players fit into a match"},
        {"Installers/DailyQuestSettings", "\"_difficultiesBunches\": ", "[{}, {}, {}, {}], \"//\": [",
         "_difficultiesBunches: expected at most 3 quests per day"},
        {"Installers/CharacterModelDatabase", "\"DropMultiplier\": ", "1000000",
         "Characters[0].DropMultiplier: expected 0 to 100"},
        {"Installers/CharacterModelDatabase", "\"HealthMinimum\": ", "1",
         "Characters[0].HealthMinimum: players with a minimum above 0 can't die"},
        {"Installers/GameSettings", "\"MatchDuration\": ", "\"long\"", ".MatchDuration: expected a number, found text"},
        {"Installers/GameSettings", "\"GroundFriction\": ", "0",
         "_playerRigidbodySettings.GroundFriction: expected 1e-06 to 0.99"},
        {"Installers/CharacterModelDatabase", "\"MovementSpeed\": ", "0",
         "Characters[0].MovementSpeed: expected 1 to 1000"},
        {"Installers/WeaponUpgradesDatabase", "\"Rate2\": ", "-0.03", "Models[0].Rate2: expected more than 0"},
        {"Installers/WeaponUpgradesDatabase", "\"Price2\": ", "0", "Models[0].Price2: expected more than 0"},
        {"Scenery/Depot", "\"Size\": [", "1000000000", "].Size[0]: expected 0 to 1000"},
        {"Installers/AiSettings", "\"BotPriority\": ", "0", "BotPriority: expected at least 1"},
        {"Installers/AiModelDatabase", "\"MovementSpeedMultiplier\": ", "0",
         "Models[0].Properties.MovementSpeedMultiplier: expected 0.1 to 10"},
        {"Installers/CharacterModelDatabase", "\"Invulnerability\": ", "300",
         "Characters[0].Invulnerability: players with a value above 0 never take damage"},
        {"Installers/SourceExperience", "\"Amount\": ", "-12", "Models[0].Amount: expected 0 to"},
        {"Installers/SceneInfoDatabase", "\"WaterLevel\": ", "1.5",
         "SceneInfos[0].WaterLevel: players would spawn under water"},
        // Wrong currencies
        {"Installers/Products", "\"Currency\": ", "\"BronzeKey\"",
         "ProductEntries[0].Price.Currency: expected Cores or Ads, found BronzeKey"},
        {"Installers/SharedData", "\"UpgradePriceType\": ", "\"Ads\"", "].UpgradePriceType: players can't own Ads"},
        {"Installers/WeaponUpgradesDatabase", "\"PriceType2\": ", "\"Paid\"",
         "Models[0].PriceType2: players can't own Paid"},
        {"Installers/InventoryDatabase_Deadly", "\"CompensationType\": ", "\"Links\"",
         "Items[0].CompensationType: players can't own Links"},
        {"Installers/AccumulativeRewards", "\"RewardType\": ", "\"Ads\"",
         "Models[0].RewardType: players can't own Ads"},
        {"Installers/LootBoxKeysChances", "\"KeyType\": ", "\"Cores\"", "Models[0].KeyType: Cores isn't a key"},
        // Fields whose absence would change the game
        {"Installers/InventoryDatabase_Default", "\"Price\": ", "", "Items[0]: the field 'Price' is missing"},
        {"Installers/InventoryDatabase_Default", "\"Damage\": ", "", "Weapons[0]: the field 'Damage' is missing"},
        {"Installers/InventoryDatabase_Default", "\"IsDefault\": true,\n      \"Compensation\": ", "",
         "Attachments[0]: the field 'Compensation' is missing"},
        {"Installers/Quests", "\"RewardType\": ", "", "Models[0]: the field 'RewardType' is missing"},
        {"Installers/DailyRewards", "\"Day\": ", "", "Models[0]: the field 'Day' is missing"},
        {"Installers/GameSettings", "\"TeamSize\": ", "", "PlayersTeamSettings: the field 'TeamSize' is missing"},
        {"Installers/CharacterModelDatabase", "\"HealthRegeneration\": ", "",
         "Characters[0]: the field 'HealthRegeneration' is missing"},
        {"Installers/Products", "\"Currency\": \"Cores\",\n        \"Price\": ", "200, \"Price\": 3",
         "Price.Price: the field is listed twice; only the last value counts"},
        // Missing rows
        {"Installers/InventoryDatabase_Default", "\"Consumables\": [\n    {\n      \"ParentId\": ", "\"Weapon.A45\"",
         "].Type: Consumables has no row for Consumable.HealthDrop", false},
        {"Installers/SourceExperience", "\"ExperienceType\": ", "\"None\"", "Models: there is no row for Place1",
         false},
        {"Installers/WeaponUpgradesDatabase", "\"WeaponId\": ", "\"Weapon.Fist\"",
         "Models: there is no row for Weapon.Spearhead", false},
        {"Installers/Products", "\"ProductEntries\": ", "[], \"//\": [", "ProductEntries: expected at least one row"},
        {"Installers/PhysSettings", "\"_serializedScenes\": ", "[], \"//\": [",
         "_serializedScenes: there is no row for Depot"},
        // Mistakes that would ruin a match, or prevent it from starting
        {"Installers/GameSettings", "\"Teams\": [\n              ", "\"Bravo\"",
         "PlayersTeamSettings.Teams: a team is listed twice", false},
        {"Installers/GameSettings", "\"ItemId\": ", "\"Weapon.Bomb\"",
         "_gunfightBombsSetting.ItemId: there is no 'Weapon.Bomb'"},
        {"Installers/SceneInfoDatabase", "\"SceneWithContext\": ", "\"Battel\"",
         "SceneLoadingInfos[0].SceneWithContext: there is no 'Battel'; did you mean 'Battle'?"},
        {"Effects/BulletEffectsDatabase", "\"Tag\": ", "\"Default\"",
         "List[0].Tags: DefaultEffect for bullets did not found!", false},
        {"Installers/InventoryDatabase_Default", "\"Projectile\": ", "\"Bullet\"",
         "Weapons[0].Projectile: no weapon can shoot Bullet"},
        {"Installers/InventoryDatabase_Default", "\"ParentId\": \"Ammunition.Light\",\n      \"Type\": ", "\"Heavy\"",
         "Weapons[0].Ammunition: Ammunitions has no row for Light", false},
        {"Installers/SceneInfoDatabase", "\"Scene\": ", "\"Camp\"",
         "SceneLoadingInfos[0].Scene: SceneInfos has no row for GunfightDay", false},
        {"Walls/Arena", "\"_name\": ", "\"Pit Floor", "parse error"}, // without the closing quote
        {"Walls/Arena", "\"_insideId\": {\"_id\": ", nullptr,
         "_transforms[1]: 'Lid' has the same _insideId as 'Pit Floor'"},
        {"Walls/Arena", "\"_position\": {\"x\": ", "-1475",
         "_transforms[0]: 'Pit Floor' needs a _position with x from -100 to 100"},
        {"Walls/Arena", "\"y\": ", "", "_transforms[0]: 'Pit Floor' needs a _position with y from"},
        {"Walls/Arena", "\"_scale\": {\"x\": ", "0", "_transforms[0]: 'Pit Floor' needs a _scale above 0"},
        {"Walls/Arena", "\"_tag\": ", "\"Flor\"",
         "_transforms[0]: 'Pit Floor' has the unknown _tag 'Flor'; did you mean 'Floor'?"},
        {"Walls/Arena", "\"_transformID\": {\"_id\": ", nullptr, "_transforms[1]: 'Lid' has no line in _colliders",
         false},
        {"Walls/Arena", "\"_transformID\": {\"_id\": ", "5", "_colliders[0]: there is no wall with the _insideId 5"},
        {"Walls/Arena", "\"_size\": {\"x\": ", "400000", "_colliders[0]: 'Pit Floor' needs a _size above 0"},
        {"Walls/Arena", "\"_center\": {\"x\": ", "-1475", "_colliders[0]: 'Pit Floor' needs a _center within 100 m"},
        {"GameScenes/Arena", "\"Id\": ", "\"Aren\"", "Id: expected 'Arena', the name of the file"},
        {"Scenery/Depot", "\"Things\": [\n    {\"Kind\": ", "\"\"", "Things[0].Kind: expected a prop"},
        {"Installers/AiModelDatabase", "\"Bots\": ", "[\"Recruit\"], \"//\": [",
         "ModeSettings[0].Bots: no bot can be an enemy after 15 wins"},
    };
    for (const Slip& slip : slips) {
        const ChangedRecords records(slip);
        const std::string messages = MessagesOf(records.reader);
        // Other messages may come along, because one edit can break several rules. Only the first
        // one with the expected text is examined.
        const size_t found = messages.find(slip.field);
        if (found == messages.npos) {
            // Continues with the next slip, so that one run shows every message that is missing.
            ADD_FAILURE() << slip.field << " is missing in: " << messages;
            continue;
        }
        // Cuts out the line around the match. On the first line rfind finds no line break and
        // returns npos, and adding 1 makes that 0, the start of the text. On the last line the
        // length becomes far too large, which substr limits to the end.
        const size_t start = messages.rfind('\n', found) + 1;
        const std::string line = messages.substr(start, messages.find('\n', found) - start);
        EXPECT_THAT(line, testing::HasSubstr(std::string(slip.record) + ": "));
        const std::string lineNumber = slip.isRowNamed ? std::to_string(records.line) + "[,)]" : "";
        EXPECT_THAT(line, testing::ContainsRegex(" \\(?line " + lineNumber));
        // Looks at all messages, not just the line found above, because the claim could stand in
        // any of them.
        if (std::string_view(slip.record).starts_with("Walls/")) {
            EXPECT_THAT(messages, testing::Not(testing::HasSubstr("can't start"))) << "matches don't read this file";
        }
    }
}

// The opposite of the test above: these edits look like mistakes, but a check that rejected them
// would stop designers from making reasonable changes.
TEST(DataCheck, AcceptsUnusualButValidChanges) {
    // The rows leave out the expected message, which ChangedRecords doesn't read. Many of them
    // mark the edge of a rule: "Price5" may be 0 although "Price2" may not, weapons can shoot a
    // Rocket although not a Bullet, and an upgrade can cost a SilverKey but not Ads. An "Amount"
    // of 0 is the lowest value allowed, where -12 is refused.
    const Slip changes[] = {
        {"Installers/Products", "\"Currency\": ", "\"Ads\""},
        {"Installers/SharedData", "\"UpgradePriceType\": ", "\"SilverKey\""},
        {"Installers/WeaponUpgradesDatabase", "\"Price5\": ", "0"},
        {"Installers/WeaponUpgradesDatabase", "\"PriceType1\": ", ""},
        {"Installers/InventoryDatabase_Default", "\"Projectile\": ", "\"Rocket\""},
        {"Installers/InventoryDatabase_Default", "\"IsSingleFireMode\": ", ""},
        {"Installers/AiModelDatabase", "\"Bots\": ", "[\"Soldier\"], \"//\": ["},
        {"Installers/GameSettings", "\"GroundFriction\": ", "0.5"}, // as slippery as ice
        {"Installers/Quests", "\"KillStreak\": ", ""},
        {"Installers/GameSettings", "\"ScoreLimit\": ", "0"}, // only the time limit ends the match
        {"Installers/GameSettings", "\"DurationWithoutBombs\": ", ""},
        {"Installers/CharacterModelDatabase", "\"HealthMaximum\": ", "500"},
        {"Installers/SourceExperience", "\"Amount\": ", "0"},
        {"Scenery/Depot", "\"Size\": [", "0"},
    };
    for (const Slip& change : changes) {
        // The changed records are a temporary object, which lives until the end of this statement.
        // That is long enough for MessagesOf, which returns a string of its own.
        EXPECT_EQ(MessagesOf(ChangedRecords(change).reader), "")
            << change.record << ", " << change.before << change.value;
    }
}

} // namespace app
