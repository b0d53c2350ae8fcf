/*
 * Plays through saving and restoring a player's progress on several devices. Each Machine is one
 * run of the program on a device with its own stored values and clock, and machines given the same
 * folder share the saved game in it, as if it were in the cloud. Passing one machine's Disk() to
 * the next restarts the same device; leaving it out makes a new device. A Machine's constructor
 * runs the startup until it completes or asks whether to restore progress, and the test then
 * saves, restores or closes the question. Most results are read from the save file, from the
 * question or from Progress().
 */
#include "RunUntil.h"
#include "core/LogCapture.h"
#include "meta/Player.h"
#include "meta/quests/QuestGivers.h"
#include "shell/saves/CloudSaves.h"
#include "shell/saves/SavesInstaller.h"
#include "shell/settings/SettingsStores.h"

#include <gmock/gmock.h>

#include <fstream>
#include <sys/stat.h>

namespace shell {

using namespace std::chrono_literals;
using testing::Contains;
using testing::HasSubstr;

namespace {

// Counts restarts instead of performing them; a test restarts a device by creating another Machine
// from its Disk().
struct Restarts final : core::Implements<IGameRestartService> {
    void Restart() override { ++count; }
    int count = 0;
};

struct Question final : core::Implements<IRestoreProgressScreenPresenter> {
    void Show(std::function<void()> onClose) override { close = std::move(onClose); }
    std::function<void()> close; // null until the question is asked
};

/// A player's device, on which the program has just started.
struct Machine : meta::Player {
    explicit Machine(const std::filesystem::path& folder, const meta::StoredValues& kept = {},
                     std::chrono::seconds later = {})
        : Player(kept), config{folder.string()} {
        // The clock is moved before any service is created, so the startup already sees the later
        // time.
        Pass(later);
        project.BindInstance(host);
        project.BindInstance(restarts);
        project.BindInstance(question);
        project.Bind<GameSettingsProvider>();
        project.Bind<LocalPlayerProfileStorage>();
        project.Bind<GameModeSettingsStorage>();
        core::RawInstaller::Install<SavesInstaller>(project);
        project.BindInstance(config);
        project.Bind<CloudSavesServicesStartupController>();
        project.Build();
        auto& start = Of<IStartupController>();
        start.Run();
        // The startup stops at the question until it is answered, so waiting for completion alone
        // would never end there.
        EXPECT_TRUE(Until([&] { return start.StartupIsComplete() || question.close; }));
        // With the question open the startup is left unfinished, and the test decides how it goes
        // on.
        if (!question.close) {
            start.OnFinish();
        }
    }
    // Disposes the services while the host, the config and the fakes bound to them, and the parent
    // container in the base class, still exist.
    ~Machine() { project.Dispose(); }

    template <class T>
    T& Of() {
        return project.Get<T>();
    }
    template <class Condition>
    bool Until(Condition condition) {
        return RunUntil([&] { EndFrame(); }, condition);
    }
    CloudSavesService& Saves() { return Of<CloudSavesService>(); }
    void Save() {
        // Taken before the save starts, so that the check of LastModified below can't be satisfied
        // by an older saved game.
        const core::UtcTime now = Get<core::IDateTimeProvider>().UtcNow();
        Saves().SaveGame();
        EXPECT_TRUE(Until([&] { return !Saves().IsSaving(); })); // earlier saves may also be pending
        EXPECT_GE(Saves().Game()->LastModified, now);
        EndFrame();
    }
    /// Restores the saved progress. Returns true when the game restarts with it, or false if it can't be read.
    bool Restore() {
        bool hasFailed = false;
        Saves().LoadGame([&] { hasFailed = true; });
        // The restart count is never reset, so after one successful restore a second call on the
        // same machine would return at once.
        EXPECT_TRUE(Until([&] { return hasFailed || restarts.count > 0; }));
        return !hasFailed;
    }
    /// Returns the player's complete progress as JSON.
    std::string Progress() {
        PlayerData data = Of<PlayerDataController>().GetData();
        // The time at which the data was collected differs between calls and would make equal
        // progress look different.
        data.DateTime.clear();
        return core::ToJson(data);
    }

    platform::Host host;
    Restarts restarts;
    Question question;
    storage::SavedGamesConfig config;
    // Services not found here come from the player's own container, which is the parent.
    core::Container project{&container};
};

struct SavedProgress : testing::Test {
    SavedProgress() { std::filesystem::create_directories(folder); }
    ~SavedProgress() override { std::filesystem::remove_all(folder); }

    std::string Read() const {
        // Binary mode keeps the bytes as they are, since tests compare and cut them. A missing
        // file gives an empty string.
        std::ifstream stream(File(), std::ios::binary);
        return {std::istreambuf_iterator<char>(stream), std::istreambuf_iterator<char>()};
    }
    void Write(const std::string& text) const { std::ofstream(File(), std::ios::binary) << text; }
    std::filesystem::path File() const { return folder / "File1.save"; }
    size_t CountFiles() const {
        // The empty braces become a default-constructed iterator, which marks the end of the
        // folder. Subfolders count as one entry each.
        return static_cast<size_t>(std::distance(std::filesystem::directory_iterator(folder), {}));
    }

    // The process ID and the test's name keep tests that run at the same time out of each other's
    // folders.
    const std::filesystem::path folder =
        std::filesystem::path(testing::TempDir()) /
        ("saves-" + std::to_string(getpid()) + "-" + testing::UnitTest::GetInstance()->current_test_info()->name());
    LogCapture log;
};

/// Makes many kinds of progress, so that most of the stored records change.
void Play(Machine& machine) {
    // The letters outside ASCII show whether the name survives the way through the file unchanged.
    machine.Of<ILocalPlayerProfileStorage>().SetPlayerNickname("Zoë Ünal");
    machine.Of<IGameSettingsProvider>().Data().StepsMoveView = false;
    machine.Of<game::IGameModeSettingsStorage>().SetGameMode(game::EGameMode::Domination,
                                                             game::EGameSubMode::DominationCore, 0);
    machine.Get<meta::IInventory>().Add(meta::ECurrencyType::Cores, 5000);
    machine.Get<meta::IPlayerLevelController>().AddExp(700);
    // The weapon has to be bought before it can be upgraded.
    machine.Get<meta::IPlayerWeaponsController>().TryBuyWeapon(meta::ItemId("Weapon.A45"));
    machine.Get<meta::IWeaponUpgradesController>().TryUpgrade(meta::ItemId("Weapon.A45"));
    machine.Get<meta::IPremiumAccountController>().AddDays(3);
    machine.Get<core::IServerTimeInitializable>().OnServerTimeReady();
    // The offer and the statistics below are written straight to the store, without going through
    // a controller.
    storage::SetObject(machine.Get<storage::IDataService>(), PlayerLimitedOffersData::StoreKey,
                       PlayerLimitedOffersData{{{meta::ProductId("premium.7"), "2027-01-01 00:00:00"}}});
    storage::SetPlayerWins(machine.Get<storage::IStatistics>(), 7);
    storage::SetPlayerRounds(machine.Get<storage::IStatistics>(), 12);
}

} // namespace

TEST_F(SavedProgress, ArrivesUnchangedOnAnotherDevice) {
    Machine first(folder);
    EXPECT_FALSE(first.question.close) << "there is no progress from another device yet";
    Play(first);
    first.Save();

    // A device without stored values starts ten seconds later and finds progress that it didn't
    // save itself, so it asks.
    Machine second(folder, {}, 10s);
    ASSERT_TRUE(second.question.close);
    EXPECT_THAT(second.Saves().GetSavedGameDescription(), HasSubstr("Zoë Ünal ["));
    first.Pass(20s);
    first.Save(); // while the second device still asks whether to restore the progress
    ASSERT_TRUE(second.Restore());
    EXPECT_EQ(second.restarts.count, 1);
    second.Get<meta::IInventory>().Add(meta::ECurrencyType::Cores, 1); // changes during the restart must not be stored
    second.EndFrame();

    // The same device after its restart: it has just restored this progress and must not ask
    // again. The extra Core added above would make the comparison below fail if it had been
    // stored.
    Machine again(folder, second.Disk(), 20s);
    EXPECT_FALSE(again.question.close);
    EXPECT_EQ(again.Progress(), first.Progress());
}

TEST_F(SavedProgress, IsSavedRightAfterSigningIn) {
    {
        Machine first(folder);
        // Save() isn't called here; the startup alone must lead to a saved game.
        EXPECT_TRUE(first.Until([&] { return first.Saves().IsSaved(); }));
    }
    EXPECT_TRUE(Machine(folder, {}, 10s).question.close) << "even if nothing was bought or earned";
}

TEST_F(SavedProgress, RestoresNoMorePremiumTimeThanWasLeft) {
    Machine first(folder, {}, std::chrono::days(365)); // its clock is a year ahead
    // By the clock of the other devices this day ends about 366 days from now. Taking over the end
    // date as it is would give the player a year of premium time, so at most 24 hours may be left
    // after restoring.
    first.Get<meta::IPremiumAccountController>().AddDays(1);
    first.Save();
    Machine second(folder);
    ASSERT_TRUE(second.Restore());
    Machine again(folder, second.Disk());
    again.Get<meta::ClockTamperGuard>().OnServerTimeReady();
    EXPECT_LE(again.Get<meta::IPremiumAccountController>().TimeRemains(), 24h);
    EXPECT_TRUE(again.Get<meta::IPremiumAccountController>().IsActive());
}

TEST_F(SavedProgress, ChangesNothingIfTheFileIsDamaged) {
    {
        Machine first(folder);
        Play(first);
        first.Save();
    }
    const std::string whole = Read();
    for (size_t tenth = 0; tenth < 10; ++tenth) {
        // Keeps the first tenths of the file: of 1000 bytes, 300 remain when `tenth` is 3. The
        // loop stops at 9, so the file is never complete.
        Write(whole.substr(0, whole.size() * tenth / 10));
        Machine second(folder);
        const std::string before = second.Progress();
        if (tenth == 0) {
            EXPECT_FALSE(second.question.close) << "an empty file offers nothing, and is replaced";
            continue;
        }
        EXPECT_FALSE(second.Restore()) << tenth;
        EXPECT_EQ(second.Progress(), before) << tenth;
        // Not every cut has to lead to the question, so these checks apply only where it was
        // asked.
        if (second.question.close) {
            second.EndFrame();
            EXPECT_TRUE(Machine(folder, second.Disk()).question.close) << "the player is asked again at the next start";
            EXPECT_EQ(Read().size(), whole.size() * tenth / 10) << "the damaged file isn't overwritten";
        }
    }
    const std::string name = R"("LastModified":)";
    const size_t date = whole.find(name) + name.size();
    // Replaces the digits between the colon and the next comma. The new number still fits a signed
    // 64-bit integer, whose maximum is about 9.22e18, so it is only too large as a date. The copy
    // leaves `whole` intact for the next step.
    Write(std::string(whole).replace(date, whole.find(',', date) - date, "8000000000000000000"));
    EXPECT_FALSE(Machine(folder).question.close) << "the date is out of range";
    Write(whole);
    Machine last(folder);
    // The folder disappears after the startup has found the saved game, so only the restore itself
    // can notice.
    std::filesystem::remove_all(folder);
    EXPECT_FALSE(last.Restore());
    EXPECT_EQ(last.restarts.count, 0);
}

TEST_F(SavedProgress, ReplacesAllProgressOfThePreviousPlayer) {
    Machine first(folder);
    // This player still has the default weapons. They aren't stored on the device yet, but the saved progress must
    // contain them.
    first.Get<meta::IInventory>().Add(meta::ECurrencyType::Cores, 5);
    first.Save();
    // The previous player's machine has no folder: its progress exists only on the device and
    // never reaches the saved game.
    Machine before("");
    Play(before);
    before.EndFrame();
    Machine second(folder, before.Disk(), 10s);
    ASSERT_TRUE(second.Restore());
    second.EndFrame();
    // Started from the stored values alone, the device must show the first player's progress with
    // nothing left over from Play.
    EXPECT_EQ(Machine("", second.Disk()).Progress(), first.Progress());
}

TEST_F(SavedProgress, IsNotOverwrittenBeforeThePlayerChoosesOrAfterSigningOut) {
    {
        Machine first(folder);
        first.Save();
    }
    const std::string saved = Read();
    {
        Machine second(folder, {}, 10s);
        ASSERT_TRUE(second.question.close);
        auto& weapons = second.Get<meta::IPlayerWeaponsController>();
        // Asks for a save when a weapon is added. That request must have no effect while the
        // question is open.
        const WeaponAddedSaver saver(second.Saves(), second.Of<CurrencyChangeSaver>(), weapons);
        weapons.AddWeapon(meta::ItemId("Weapon.A45"));
    }
    // The machine has been destroyed by now, so the file is compared after its shutdown as well.
    EXPECT_EQ(Read(), saved);
    {
        Machine third(folder, {}, 10s);
        third.Saves().SignOut();
        // After signing out, even a direct request must leave the file as it was.
        third.Saves().SaveGame();
    }
    EXPECT_EQ(Read(), saved);
}

TEST_F(SavedProgress, KeepsTheDateOfTheLastSaveIfTheFolderIsMissing) {
    Machine machine(folder);
    machine.Save();
    const core::UtcTime saved = machine.Of<LastSavedGameDateStorage>().GetDate();
    std::filesystem::remove_all(folder);
    for (int i = 0; i < 2; ++i) {
        // Had a failed save changed the date, it would now be ten or twenty seconds later than
        // `saved`.
        machine.Pass(10s);
        machine.Saves().SaveGame();
    }
    EXPECT_FALSE(machine.Restore()) << "there is nothing to restore, and both saves have failed by now";
    EXPECT_EQ(machine.Of<LastSavedGameDateStorage>().GetDate(), saved);
}

TEST_F(SavedProgress, DoesNotDelayTheEndOfTheProgramIfSavingHangs) {
    const std::string pipe = File().string() + ".new"; // writing to a pipe blocks until there is a reader
    ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
    core::Scheduler scheduler;
    const storage::SavedGamesConfig config{folder.string()};
    // Declared after the config and the scheduler that it uses, so it is destroyed before them, at
    // the end of the test and with the save still pending.
    storage::FolderSavedGames games(config, scheduler);
    games.maxWait = 10ms;
    // The data goes to "File1.save.new" first, which is the pipe here. If Commit wrote on the
    // calling thread, the test would hang in this line.
    games.Commit("File1", {}, "all", [](const auto&) { ADD_FAILURE() << "this save can never complete"; });
}

TEST_F(SavedProgress, KeepsRecordsThatTheSnapshotDoesNotContain) {
    Machine machine(folder);
    Play(machine);
    const std::string before = machine.Progress();
    // The snapshot has one record that the program doesn't know and one that it does. Only the
    // levels may change; the records it lacks must not be cleared.
    const auto data = PlayerDataController::Read(R"({"Future": {"Pets": 3}, "Levels": {"Level": 9, "Exp": 1}})");
    ASSERT_TRUE(data);
    machine.Of<PlayerDataController>().Load(*data);
    machine.EndFrame();
    Machine next(folder, machine.Disk());
    EXPECT_EQ(next.Get<meta::IPlayerLevelController>().Level(), 9);
    PlayerData expected = core::FromJson<PlayerData>(before, "before");
    expected.Levels = data->Levels;
    EXPECT_EQ(next.Progress(), core::ToJson(expected));
    for (const char* text : {"", "null", "{", R"({"Levels": "high"})"}) {
        EXPECT_FALSE(PlayerDataController::Read(text)) << text;
    }
}

TEST_F(SavedProgress, UsesTheNewerOfTwoConflictingFiles) {
    Machine first(folder);
    first.Of<ILocalPlayerProfileStorage>().SetPlayerNickname("Elder");
    first.Save();
    // Saved games with such a name count as conflicting copies of File1. For now it is the only
    // one, and the second device still finds it.
    std::filesystem::rename(File(), folder / "File1 (another copy).save");
    Machine second(folder, {}, 8s);
    second.Of<ILocalPlayerProfileStorage>().SetPlayerNickname("Younger");
    // Closes the question without restoring, which allows this device to save its own progress.
    second.question.close();
    // The next save removes the conflicting copy, so it is kept under a name that isn't a saved
    // game's and put back afterwards.
    std::filesystem::copy(folder / "File1 (another copy).save", folder / "kept");
    second.Save();
    EXPECT_EQ(CountFiles(), 2u) << "the new save and this test's own copy";
    std::filesystem::rename(folder / "kept", folder / "File1 (another copy).save");

    Machine third(folder, {}, 20s);
    EXPECT_THAT(third.Saves().GetSavedGameDescription(), HasSubstr("Younger"));
    // The first device remembers its own save from the start, and the newer file was saved about
    // eight seconds later. Eight is more than five, so the device asks.
    Machine soon(folder, first.Disk(), 20s);
    EXPECT_TRUE(soon.question.close) << "the saved game is more than five seconds newer";
}

TEST_F(SavedProgress, IsNotOfferedToTheDeviceThatSavedItLast) {
    meta::StoredValues kept;
    {
        Machine machine(folder);
        machine.Saves().SaveGame();
        machine.Get<storage::IDataService>().Finish(); // the program ends before the save is complete
        // Copied before the machine is destroyed, so `kept` is what a device would find after
        // ending in the middle of a save.
        kept = machine.settings.All();
    }
    // Without a saved game there would be no question in any case, and the next check would prove
    // nothing.
    EXPECT_GT(Read().size(), 0u);
    EXPECT_FALSE(Machine(folder, kept, 60s).question.close);
}

TEST_F(SavedProgress, IsSavedOnceForManyCurrencyChanges) {
    Machine machine(folder);
    auto& inventory = machine.Get<meta::IInventory>();
    EXPECT_TRUE(machine.Until([&] { return machine.Saves().IsSaved(); })); // waits for the save that follows signing in
    // Drops the messages of the first save, which would otherwise be counted below.
    log.Take();
    for (int i = 0; i < 10; ++i) {
        inventory.Add(meta::ECurrencyType::Cores, 5);
    }
    // Take() empties the log, so the lambda collects the lines of all its calls and returns the
    // total so far.
    auto saved = [lines = std::vector<std::string>(), this]() mutable {
        const auto fresh = log.Take();
        lines.insert(lines.end(), fresh.begin(), fresh.end());
        return std::ranges::count_if(
            lines, [](const auto& line) { return line.find("Game saving complete") != std::string::npos; });
    };
    EXPECT_TRUE(machine.Until([&] { return saved() > 0; }));
    // Gives a second save time to appear before the total is checked.
    machine.Advance(1);
    EXPECT_EQ(saved(), 1);
}

TEST(SavedProgressWithoutAFolder, IsNeitherOfferedNorSaved) {
    Machine machine("");
    EXPECT_FALSE(machine.question.close);
    EXPECT_FALSE(machine.Saves().IsAuthenticated());
}

} // namespace shell
