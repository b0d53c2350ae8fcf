/*
 * Starts the game's containers on a simulated host and checks which services are installed and
 * ended, in what order, and what is logged. The installers built here leave a note when they run
 * and bind an object that leaves another when its container ends, so one list shows the whole
 * order. The test of expansion files needs no host: it drives the download check with a fake
 * downloader and a scheduler.
 */
#include "core/LogCapture.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "core/random/RandomProvider.h"
#include "physics/IUpdateProvider.h"
#include "physics/PhysEngine.h"
#include "shell/startup/ContainerInitializer.h"
#include "shell/startup/ExpansionFiles.h"

#include <gmock/gmock.h>

namespace shell {

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

/// Records when its container is disposed of.
struct Ending final : core::Implements<core::IDisposable> {
    Ending(std::vector<std::string>& notes, std::string name) : notes(notes), name(std::move(name)) {}
    void Dispose() override { notes.push_back(name + " ends"); }

    std::vector<std::string>& notes;
    std::string name;
};

struct Startup {
    Startup() {
        // The name is copied into the returned function, which runs long after this call. It also
        // holds `this`, so a Startup must stay where it was constructed.
        const auto note = [this](std::string name) {
            return [this, name](core::Container& container) {
                notes.push_back(name);
                container.BindInstance(std::make_unique<Ending>(notes, name));
            };
        };
        // `note` is a local of the constructor, but the scene is built later, in Load(). Capturing
        // it by copy keeps it usable; a reference would dangle by then.
        host.Tree().RegisterScene("Start", {[=, this](platform::Scene& scene) {
                                      // The null entry causes the message about an empty
                                      // installer. The entry after it must still run, as "scene"
                                      // is expected among the notes.
                                      scene.Add("Context").Add<ContainerSceneContext>(
                                          InstallFunctions{nullptr, note("scene")},
                                          InstallFunctions{note("scene's records")});
                                      scene.Add(ContainerInitializer::ObjectName)
                                          .Add<ContainerInitializer>(host, reader, InstallFunctions{note("records")},
                                                                     InstallFunctions{note("project")});
                                  }});
        host.Tree().RegisterScene("Bare", {});
    }

    ContainerInitializer& Load() {
        host.Tree().Load("Start");
        host.Advance(0);
        return host.Tree().Find(ContainerInitializer::ObjectName)->Get<ContainerInitializer>();
    }

    // Members are destroyed in reverse order, so the host goes first, while the list that the
    // Ending objects refer to still exists.
    std::vector<std::string> notes;
    core::ConsoleConfigReader reader{core::DataPath("Configs")};
    platform::Host host;
};

} // namespace

TEST(Startup, InstallsRecordsFirstAndEndsTheSceneBeforeTheProject) {
    Startup startup;
    LogCapture log;
    ContainerInitializer& initializer = startup.Load();
    EXPECT_THAT(startup.notes, ElementsAre("records", "project", "scene's records", "scene"));
    EXPECT_THAT(log.Take(), testing::Contains(HasSubstr("Start has an empty installer")));

    core::Container& scene = *initializer.Controller()->SceneContainer();
    EXPECT_TRUE(scene.Find<physics::PhysEngine>());
    EXPECT_FALSE(scene.Find<core::IRandomProvider>()) << "no match is played in this scene";

    // From here on, only endings are noted. They are expected in exactly the reverse order of
    // installation.
    startup.notes.clear();
    initializer.Object().Destroy();
    startup.host.Advance(0);
    EXPECT_THAT(startup.notes, ElementsAre("scene ends", "scene's records ends", "project ends", "records ends"));
}

TEST(Startup, LogsAnErrorForScenesWithoutServices) {
    Startup startup;
    ContainerController& containers = *startup.Load().Controller();
    startup.host.Tree().Load("Bare");
    startup.host.Advance(0);
    // Cleared after the bare scene has loaded, so the endings found below can only come from
    // OnSceneLoadedNotify().
    startup.notes.clear();
    LogCapture log;
    core::Container scene(&containers.GlobalContainer());
    containers.OnSceneLoadedNotify(scene);
    EXPECT_THAT(log.Take(), testing::Contains(HasSubstr("No scene context found at scene: Bare")));
    EXPECT_EQ(containers.SceneContainer(), &scene);
    EXPECT_THAT(startup.notes, ElementsAre("scene ends", "scene's records ends"))
        << "the previous scene's services have ended";
    // The controller still refers to the local `scene` and lives longer than it, so it must let go
    // before the test returns.
    containers.SceneClear();
}

TEST(Startup, QuitsIfTheProjectCannotBeCreated) {
    // The folder exists but no records are put into it. create_directory() doesn't mind a folder
    // left by an earlier run.
    const std::string folder = testing::TempDir() + "fracas-no-records";
    std::filesystem::create_directory(folder);
    core::ConsoleConfigReader reader(folder);
    platform::Host host;
    // No frame is advanced here: the failure must be known as soon as Add() returns, and it is
    // kept in the component instead of being thrown.
    host.Tree().Add("Start").Add<ContainerInitializer>(host, reader, InstallFunctions(), InstallFunctions());
    EXPECT_TRUE(host.IsQuitting());
    EXPECT_TRUE(host.Tree().Find("Start")->Get<ContainerInitializer>().Failure());
}

TEST(ExpansionFiles, AreDownloadedOnlyIfAStoreDeliversThem) {
    struct Downloader final : IExpansionFileDownloader {
        std::optional<std::filesystem::path> Folder() const override {
            return hasRoom ? std::optional("/large") : std::nullopt;
        }
        // The file is there after exactly two fetches. A third would make it vanish again and
        // break the expected count.
        std::optional<std::filesystem::path> MainFile() const override {
            return fetches == 2 ? std::optional("/large/main") : std::nullopt;
        }
        void Fetch() override { ++fetches; }
        bool hasRoom = true;
        int fetches = 0;
    };
    const struct {
        const char* name;
        bool isWanted;
        bool hasStore;
        bool hasRoom;
        int fetches;
        std::vector<std::string> logged;
    } cases[] = {{"delivered with the game", false, true, true, 0, {}},
                 {"no app store", true, false, true, 0, {"only on an Android device"}},
                 {"no storage", true, true, false, 0, {"External storage is not available!"}},
                 {"complete after two frames", true, true, true, 2, {}}};
    for (const auto& row : cases) {
        LogCapture log;
        match::ABTestConfig config;
        config.BuildSettings.UseAPKExpansionFiles = row.isWanted;
        core::Scheduler scheduler;
        Downloader downloader;
        downloader.hasRoom = row.hasRoom;
        ObbDownloadController check(config, scheduler, row.hasStore ? &downloader : nullptr);
        check.InitializeContainer();
        // Five frames are more than the two fetches expected at most, so fetching on after the
        // file has arrived would be noticed.
        for (int frame = 0; frame < 5; ++frame) {
            scheduler.Advance(0.01f);
        }
        EXPECT_EQ(downloader.fetches, row.fetches) << row.name;
        const std::vector<std::string> logged = log.Take();
        // This must stop the test on a mismatch, because the loop below uses the positions of the
        // captured lines as indices into row.logged.
        ASSERT_EQ(logged.size(), row.logged.size()) << row.name;
        for (size_t i = 0; i < logged.size(); ++i) {
            EXPECT_THAT(logged[i], HasSubstr(row.logged[i]));
        }
    }
}

} // namespace shell
