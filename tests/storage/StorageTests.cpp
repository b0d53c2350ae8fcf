#include "core/LogCapture.h"
#include "storage/DataServices.h"
#include "storage/SecurityDataProvider.h"
#include "storage/SignedSettings.h"
#include "storage/StoredRecords.h"

#include <gmock/gmock.h>

#include <csignal>
#include <fstream>
#include <pwd.h>
#include <random>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace storage {

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct Trophy {
    std::string Name = "none";
    int Points = 3;
    bool operator==(const Trophy&) const = default;
};
BOOST_DESCRIBE_STRUCT(Trophy, (), (Name, Points))

enum class EMetal { Gold, Silver };
BOOST_DESCRIBE_ENUM(EMetal, Gold, Silver)

struct Cup {
    EMetal Of = EMetal::Gold;
    int Year = 0;
};
BOOST_DESCRIBE_STRUCT(Cup, (), (Of, Year))

struct Cabinet {
    static constexpr const char* StoreKey = "Cabinet";

    EMetal Best = EMetal::Silver;
    std::vector<EMetal> All;
    core::Dictionary<EMetal, int> Places;
    std::vector<Cup> Cups;
    int Visits = 0;
};
BOOST_DESCRIBE_STRUCT(Cabinet, (), (Best, All, Places, Cups, Visits))

constexpr const char* StoreEntry = "bcS8TeuRqMMilh2H";

/// A run of the program, from start to end.
struct Program {
    explicit Program(const std::filesystem::path& file) : settings(file) {}

    void Save() {
        store.Save();
        scheduler.Advance(0);
    }

    StoredSettings settings;
    core::Scheduler scheduler;
    SecuredDataService store{settings, scheduler};
};

/// An empty user folder, as before the first start of the game.
struct StorageTest : testing::Test {
    ~StorageTest() override { std::filesystem::remove_all(folder); }

    void Write(const std::string& text) const { Write(file, text); }
    void Write(const std::filesystem::path& where, const std::string& text) const {
        std::filesystem::create_directories(where.parent_path());
        std::ofstream(where) << text;
    }
    std::vector<std::string> Files() const {
        std::vector<std::string> names;
        for (const auto& entry : std::filesystem::directory_iterator(file.parent_path())) {
            names.push_back(entry.path().filename().string());
        }
        std::ranges::sort(names);
        return names;
    }

    /// Each test has its own folder, because only one program at a time can use a folder.
    const std::filesystem::path folder =
        std::filesystem::path(testing::TempDir()) /
        ("fracas-" + std::to_string(getpid()) + "-" + testing::UnitTest::GetInstance()->current_test_info()->name());
    const std::filesystem::path file = folder / "new" / "store.json";
    const std::filesystem::path second = folder / "new" / "store.json.second"; // the copy of `file` that the game keeps
    std::string whole;
    LogCapture log;
};

} // namespace

TEST_F(StorageTest, KeepsValuesOfEveryTypeBetweenRuns) {
    {
        Program run(file);
        SecuredDataService& store = run.store;
        store.SetString("text", "tab\t\"ü\" {} \xFF");
        store.SetInt("int", std::numeric_limits<int32_t>::max());
        store.SetLong("long", std::numeric_limits<int64_t>::max());
        store.SetFloat("float", 0.1f);
        store.SetBool("bool", true);
        store.SetString("empty", "");
        SetObject(store, "trophy", Trophy{"gold", 7});
        store.SetInt("gone", 1);
        run.Save();
        store.Delete("gone");
        run.Save();
        store.SetInt("int", 0); // this change is never saved
    }
    Program run(file);
    const IDataService& store = run.store;
    EXPECT_EQ(store.GetString("text"), "tab\t\"ü\" {} \xFF");
    EXPECT_EQ(store.GetInt("int"), std::numeric_limits<int32_t>::max());
    EXPECT_EQ(store.GetLong("long"), std::numeric_limits<int64_t>::max());
    EXPECT_EQ(store.GetFloat("float"), 0.1f);
    EXPECT_TRUE(store.GetBool("bool"));
    EXPECT_EQ(store.GetString("empty"), "");
    EXPECT_EQ(store.GetInt("empty", 5), 5) << "a value of the wrong type must not prevent the game from starting";
    EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("is not a number")));
    EXPECT_EQ(GetObject<Trophy>(store, "trophy"), (Trophy{"gold", 7}));

    for (const char* absent : {"gone", "Text"}) {
        EXPECT_FALSE(store.Has(absent));
        EXPECT_EQ(store.GetString(absent), std::nullopt);
        EXPECT_EQ(store.GetInt(absent), std::numeric_limits<int32_t>::min());
        EXPECT_EQ(store.GetInt(absent, 5), 5);
        EXPECT_TRUE(store.GetBool(absent, true));
    }
    EXPECT_THAT(Files(), ElementsAre("store.json", "store.json.second"));
    EXPECT_EQ(run.settings.All().Count(), 1) << "the store uses only one entry of the settings";
    EXPECT_THAT(log.Take(), ElementsAre());
}

TEST_F(StorageTest, WritesOncePerFrameAndWhenTheProgramPausesOrEnds) {
    auto run = std::make_unique<Program>(file);
    const auto written = [&] { return run->settings.Find(StoreEntry) ? *run->settings.Find(StoreEntry) : ""; };
    run->Save();
    const std::string empty = written();
    for (int i = 0; i < 10; ++i) {
        run->store.SetInt("a", i);
        run->store.Save();
    }
    EXPECT_EQ(written(), empty);
    run->scheduler.Advance(0);
    const std::string first = written();
    EXPECT_NE(first, empty);
    run->store.SetInt("a", 10);
    run->store.Save();
    run->store.OnApplicationPause(true, 0);
    EXPECT_NE(written(), first);
    run->store.SetInt("a", 11);
    run->store.Save();
    run->store.Clear(); // this change is never saved
    run.reset();
    EXPECT_EQ(Program(file).store.GetInt("a", 0), 11);
}

TEST_F(StorageTest, MigratesDataFromEarlierVersionsOnce) {
    Write(R"({"AcceptTerms": "True", "Settings.SoundVolume": "0.25", "Settings.MusicVolume": "loud",
              "trophy": "{\"Name\": \"gold\", \"Points\": 7}"})");
    for (int start = 0; start < 2; ++start) {
        Program run(file);
        EXPECT_TRUE(run.settings.Find(StoreEntry))
            << "otherwise the next save of the settings would lose the migrated data";
        EXPECT_TRUE(run.store.GetBool("AcceptTerms", false));
        EXPECT_EQ(run.store.GetFloat("Settings.SoundVolume", 0), 0.25f);
        EXPECT_EQ(run.store.GetFloat("Settings.MusicVolume", 1), 1);
        EXPECT_EQ(GetObject<Trophy>(run.store, "trophy"), (Trophy{"gold", 7}));
        run.settings.Set("signed", "the settings' own");
        run.settings.Save();
        EXPECT_FALSE(run.store.Has("signed"));
    }
    EXPECT_EQ(log.Take().size(), 1);
}

TEST_F(StorageTest, KeepsReadableValuesAndACopyOfTheDamagedData) {
    {
        Program run(file);
        run.store.SetInt("a", 1);
        run.store.SetInt("b", 2);
        run.Save();
        whole = *run.settings.Find(StoreEntry);
    }
    const auto bytes = core::FromBase64(whole).value();
    const std::string json(bytes.begin(), bytes.end()); // JSON such as {"_keys":["..","..."],"_values":["...","..."]}
    const auto replaced = [&](size_t from, size_t to, const std::string& text) {
        const std::string changed = json.substr(0, from) + text + json.substr(to);
        return core::ToBase64({reinterpret_cast<const uint8_t*>(changed.data()), changed.size()});
    };
    const size_t lastValue = json.rfind(',');
    const struct {
        const char* what;
        std::string stored;
        int a, b; // the values read afterwards
    } cases[] = {{"intact", whole, 1, 2},
                 {"truncated", whole.substr(0, whole.size() / 2 / 4 * 4), 0, 0},
                 {"not Base64", "?" + whole, 0, 0},
                 {"empty", "", 0, 0},
                 {"more keys than values", replaced(lastValue, json.size() - 2, ""), 0, 0},
                 {"a value that isn't Base64", replaced(lastValue, json.size() - 2, ",\"?\""), 1, 0},
                 {"a number as a value", replaced(lastValue, json.size() - 2, ",5"), 1, 0}};
    for (const auto& [what, stored, a, b] : cases) {
        SCOPED_TRACE(what);
        {
            StoredSettings settings(file);
            settings.Clear();
            settings.Set(StoreEntry, stored);
            settings.Save();
        }
        for (int start = 0; start < 2; ++start) { // the second run starts after the first one has saved
            Program run(file);
            EXPECT_EQ(run.store.GetInt("a", 0), a);
            EXPECT_EQ(run.store.GetInt("b", 0), b);
            const std::string* kept = run.settings.Find(std::string(StoreEntry) + ".damaged1");
            EXPECT_EQ(kept ? *kept : whole, stored);
            EXPECT_EQ(log.Take().empty(), stored == whole || start == 1);
            run.Save();
        }
    }
}

TEST_F(StorageTest, SurvivesAChangedBitInAnyByte) {
    {
        Program run(file);
        run.store.SetInt("a", 1);
        run.store.SetString("b", "two");
        run.Save();
    }
    std::ifstream stream(file, std::ios::binary);
    whole.assign(std::istreambuf_iterator<char>(stream), {});
    for (size_t index = 0; index < whole.size(); ++index) {
        std::string damaged = whole;
        damaged[index] = static_cast<char>(damaged[index] ^ (1 << index % 8));
        Write(damaged);
        {
            const Program run(file);
            ASSERT_EQ(run.store.GetInt("a", 0), 1) << damaged;
            ASSERT_EQ(run.store.GetString("b", ""), "two") << damaged;
        }
        std::filesystem::remove(file.string() + ".damaged1");
    }
}

TEST_F(StorageTest, ReportsDamageAndKeepsTheDamagedFiles) {
    for (const char* damaged : {"", "{\"a\": \"1", "[]"}) {
        Write(damaged);
        Write(second, damaged);
        Program run(file);
        EXPECT_EQ(log.Take().size(), 2);
        EXPECT_EQ(run.settings.TakeLoadProblem(), StoredSettings::ELoadProblem::Lost);
        EXPECT_FALSE(run.store.Has("a"));
        run.store.SetInt("a", 2);
        run.Save();
    }
    EXPECT_EQ(Files().size(), 2 + 2 * 3);
    Write("");
    Program run(file);
    EXPECT_EQ(run.settings.TakeLoadProblem(), StoredSettings::ELoadProblem::Restored);
    EXPECT_EQ(run.settings.TakeLoadProblem(), StoredSettings::ELoadProblem::None) << "a problem is reported only once";
    EXPECT_EQ(run.store.GetInt("a", 0), 2);
}

TEST_F(StorageTest, NeverReplacesUnreadableFiles) {
    Write(second, "{}");
    const auto expectLeft = [&] {
        {
            Program run(file);
            EXPECT_TRUE(run.settings.IsLosingData());
            run.store.SetInt("a", 1);
            run.Save();
        }
        EXPECT_THAT(Files(), ElementsAre("store.json", "store.json.second"));
    };
    std::filesystem::create_symlink(file, file); // a link to itself can't be read
    expectLeft();
    EXPECT_TRUE(std::filesystem::is_symlink(file));
    std::filesystem::remove(file);
    std::filesystem::create_directory(file); // can be opened, but not read
    expectLeft();
}

TEST_F(StorageTest, PrefersTheBackupToAFileWithoutAChecksum) {
    {
        Program run(file);
        run.store.SetInt("a", 1);
        run.Save();
    }
    Write("{}");
    Program run(file);
    EXPECT_EQ(run.store.GetInt("a", 0), 1);
    EXPECT_EQ(run.settings.TakeLoadProblem(), StoredSettings::ELoadProblem::Restored);
}

TEST_F(StorageTest, LogsFailedSavesAndRetriesThemWithTheNextSave) {
    auto run = std::make_unique<Program>(file);
    run->store.SetInt("a", 1);
    std::filesystem::rename(file.parent_path(), folder / "away");
    std::ofstream(file.parent_path()) << "a file in the folder's place";
    run->Save();
    std::vector<std::string> logged;
    for (int wait = 0; logged.empty() && wait < 5000; ++wait) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        logged = log.Take();
    }
    EXPECT_THAT(logged, ElementsAre(HasSubstr("Cannot save")));
    std::filesystem::remove(file.parent_path());
    run->Save();
    for (int wait = 0; run->settings.IsLosingData() && wait < 5000; ++wait) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_FALSE(run->settings.IsLosingData());
    run.reset();
    EXPECT_EQ(Program(file).store.GetInt("a", 0), 1);
}

TEST_F(StorageTest, RefusesToStartWhileAnotherGameIsRunning) {
    {
        const StoredSettings first(file);
        EXPECT_THROW(StoredSettings{file}, core::InvalidOperationError);
    }
    const StoredSettings next(file);
}

/// Kills the game at random moments. The data it leaves must be complete.
TEST_F(StorageTest, KeepsSavedDataWhenKilledAtAnyMoment) {
    std::mt19937 random(1);
    int newest = 0;
    int progressed = 0;
    for (int cut = 0; cut < 100; ++cut) {
        int ready[2];
        ASSERT_EQ(pipe(ready), 0);
        const pid_t game = fork();
        if (game == 0) {
            Program run(file);
            for (int i = newest + 1;; ++i) {
                run.store.SetInt("first", i);
                run.store.SetString("text", std::string(static_cast<size_t>(i * 37 % 50'000), 'x'));
                run.store.SetInt("last", i);
                run.Save();
                if (i == newest + 1) {
                    (void)!write(ready[1], "!", 1);
                }
            }
        }
        char begun = 0;
        ASSERT_EQ(read(ready[0], &begun, 1), 1);
        close(ready[0]);
        close(ready[1]);
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 30'000));
        kill(game, SIGKILL);
        waitpid(game, nullptr, 0);

        Program run(file);
        const int found = run.store.GetInt("first", 0);
        ASSERT_GE(found, newest);
        ASSERT_EQ(run.store.GetInt("last", 0), found);
        ASSERT_EQ(run.store.GetString("text", "").size(), found * 37 % 50'000);
        progressed += found > newest;
        newest = found;
    }
    EXPECT_THAT(log.Take(), ElementsAre());
    EXPECT_GT(progressed, 1) << "the test proves nothing if the game never got to save";
}

TEST_F(StorageTest, IgnoresSignedStringsThatWereChangedOutsideTheGame) {
    const MD5HashAlgorithm md5;
    const StringHashSigner::Settings salt;
    const StringHashSigner signer(md5, salt);
    StoredSettings settings(file);
    PlayerSettingsSecure secure(signer, settings);
    secure.SetString("a", "ünder");
    secure.SetInt("count", 3);
    EXPECT_EQ(Md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(*settings.Find("a"), "ünder" + Md5("aünder" + salt.Salt));
    EXPECT_EQ(secure.GetString("a", ""), "ünder");
    EXPECT_EQ(secure.GetInt("count", 0), 3);
    settings.Set("b", *settings.Find("a"));
    settings.Set("c", "x" + *settings.Find("a"));
    settings.Set("d", "short");
    for (const char* wrong : {"b", "c", "d", "absent"}) {
        EXPECT_EQ(secure.GetString(wrong, "default"), "default");
    }
    const EmptyHashAlgorithm none;
    EXPECT_EQ(StringHashSigner(none, salt).Decode(StringHashSigner(none, salt).Encode("a", ""), ""), "a");
}

TEST(SecurityDataProvider, RejectsDocumentsWithAWrongHashOrPassword) {
    const LogCapture log;
    const EncryptController::Settings password;
    const EncryptController cipher(password);
    const SecurityDataProvider provider(cipher);
    const std::string text = "ünder 16 bytes, or over them";
    const std::string data = cipher.EncryptString(text);
    EXPECT_EQ(cipher.DecryptString(data), text);
    EXPECT_EQ(cipher.EncryptString(text), data);
    EXPECT_THROW(cipher.EncryptString(""), core::ArgumentError);
    EXPECT_THROW(cipher.DecryptString(""), core::ArgumentError);

    const auto document = [](const std::string& hash, const std::string& encrypted) {
        return R"({"hash": )" + hash + R"(, "data": ")" + encrypted + "\"}";
    };
    const std::string hash = "\"" + cipher.GetSaltMD5(text) + "\"";
    EXPECT_EQ(provider.GetDataFromJson(document(hash, data)), text);
    for (const std::string& wrong :
         {document("5", data), document("\"" + cipher.GetMD5(text) + "\"", data), document(hash, "?"),
          document(hash, cipher.EncryptString(text, "another")), std::string("[]"), std::string("{}"), std::string()}) {
        EXPECT_EQ(provider.GetDataFromJson(wrong), std::nullopt) << wrong;
    }
}

TEST(StoredRecords, KeepACopyOfDamagedRecords) {
    const LogCapture log;
    MemoryDataService store;
    store.SetString("trophy", R"({"Points": "many"})");

    APlayerDataStorage<Trophy> trophy(store, "trophy", {"first", 1});
    EXPECT_EQ(trophy.Get(), (Trophy{"first", 1}));
    trophy.Set({"second", 2});
    EXPECT_EQ(GetObject<Trophy>(store, "trophy"), (Trophy{"second", 2}));
    EXPECT_EQ(store.GetString("trophy.Damaged", ""), R"({"Points": "many"})");
}

// The data may come from an older or a newer version.
TEST(StoredRecords, LoseOnlyFieldsWithUnknownEnumerators) {
    LogCapture log;
    MemoryDataService store;
    store.SetString(
        Cabinet::StoreKey,
        R"({"Best":9,"All":[1,9,0],"Places":{"Silver":3,"Wood":4,"Gold":5},"Cups":[{"Of":1},{"Of":9,"Year":5}],)"
        R"("Visits":12})");
    const APlayerDataStorage<Cabinet> cabinet(store, Cabinet::StoreKey);
    EXPECT_TRUE(cabinet.WasStored());
    const Cabinet& kept = cabinet.Get();
    EXPECT_EQ(kept.Best, EMetal::Silver) << "falls back to the default";
    EXPECT_THAT(kept.All, ElementsAre(EMetal::Silver, EMetal::Gold));
    EXPECT_EQ(kept.Places.At(EMetal::Silver), 3);
    EXPECT_EQ(kept.Places.At(EMetal::Gold), 5);
    ASSERT_EQ(kept.Cups.size(), 2u);
    EXPECT_EQ(kept.Cups[1].Year, 5);
    EXPECT_EQ(kept.Visits, 12);
    EXPECT_THAT(log.Take(), testing::Contains(HasSubstr("Cabinet: Best: the number 9 is not a valid value")));
    EXPECT_THROW(core::FromJson<Cup>(R"({"Of":9})", "the rules"), core::FormatError)
        << "types that aren't saved for players reject unknown values";
}

TEST(StoredRecords, StoreDictionariesAsTwoListsAndReplaceInvalidUtf8) {
    SerializableDictionary<std::string, int> points;
    points.Set("gold", 3);
    points.Set("silver", 2);
    MemoryDataService store;
    SetObject(store, "points", points);
    EXPECT_EQ(store.GetString("points"), R"({"_keys":["gold","silver"],"_values":[3,2]})");
    EXPECT_EQ(GetObject<decltype(points)>(store, "points")->At("silver"), 2);

    SetObject(store, "broken",
              Trophy{"ge\xFF"
                     "brochen"});
    EXPECT_EQ(GetObject<Trophy>(store, "broken")->Name, "ge\uFFFD"
                                                        "brochen");

    const LogCapture log;
    store.SetString("points", R"({"_keys":["gold","silver"],"_values":[3,2,1]})");
    EXPECT_FALSE(GetObject<decltype(points)>(store, "points"));
}

TEST(UserFile, IsInTheUsersDataFolder) {
    const std::string home = std::getenv("HOME") ? std::getenv("HOME") : "";
    const std::string data = std::getenv("XDG_DATA_HOME") ? std::getenv("XDG_DATA_HOME") : "";
    const passwd* entry = getpwuid(getuid()); // null in some containers
    const std::string own = entry ? std::string(entry->pw_dir) + "/.local/share/fracas/a" : "";
    const struct {
        const char* data;
        const char* home;
        const char* file;
    } users[] = {{"/data", "/home/me", "/data/fracas/a"},
                 {"", "/home/me", "/home/me/.local/share/fracas/a"},
                 {"relative", "/home/me", "/home/me/.local/share/fracas/a"},
                 {"", "", own.c_str()}};
    for (const auto& user : users) {
        setenv("XDG_DATA_HOME", user.data, 1);
        setenv("HOME", user.home, 1);
        EXPECT_EQ(UserFile("a"), user.file);
    }
    setenv("HOME", home.c_str(), 1);
    setenv("XDG_DATA_HOME", data.c_str(), 1);
}

} // namespace storage
