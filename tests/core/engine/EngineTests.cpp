/*
 * Checks how events of a simulated host reach a container, and how a storage groups scene objects
 * under a named parent. In the first test the host's clock, scheduler and tree are bound, the
 * mediators are installed on top, and a listener turns what it receives into journal entries whose
 * order is compared. In the second test a pool notes the name of every object that the storage
 * gives back.
 */
#include "core/engine/EngineMediatorsInstaller.h"
#include "core/engine/SceneObjectParentStorage.h"
#include "core/installers/MediatorsInstaller.h"
#include "core/text/Format.h"
#include "platform/host/Host.h"

#include <gmock/gmock.h>

using namespace core;
using testing::ElementsAre;

namespace {

using Journal = std::vector<std::string>;

/// Records the engine events that it receives.
class Listener final
    : public Implements<IUpdatable, ILateUpdatable, IApplicationPauseListener, IApplicationQuitListener,
                        IEngineSceneLoadedListener, IEngineSceneUnloadedListener, IEngineActiveSceneChangedListener> {
public:
    void Update(float) override { journal.push_back("update"); }
    void LateUpdate(float) override { journal.push_back("late"); }
    void OnApplicationPause(bool isPaused, float seconds) override {
        journal.push_back(isPaused ? "pause" : Format("resume after {0}", seconds));
    }
    void OnApplicationQuit() override { journal.push_back("quit"); }
    void OnSceneLoaded(platform::Scene& scene, platform::LoadSceneMode) override {
        journal.push_back("loaded " + scene.Name());
    }
    void OnSceneUnloaded(platform::Scene& scene) override { journal.push_back("unloaded " + scene.Name()); }
    void OnActiveSceneChanged(platform::Scene& from, platform::Scene& to) override {
        journal.push_back(from.Name() + " -> " + to.Name());
    }

    Journal journal;
};

} // namespace

TEST(EngineEvents, ReachAContainerUntilItIsDisposed) {
    platform::Host host;
    host.Tree().RegisterScene("Menu", {});
    Container container;
    container.BindInstance(host.Clock());
    container.BindInstance(host.Scheduler());
    container.BindInstance(host.Tree());
    // The test fetches the listener by its own type below, while the mediators know it by its
    // interfaces.
    container.Bind<Listener>().AndSelf();
    RawInstaller::Install<MediatorsInstaller>(container);
    RawInstaller::Install<EngineMediatorsInstaller>(container);
    container.Build();
    Journal& journal = container.Get<Listener>().journal;

    host.Advance(0.05f);
    host.SetHidden(true);
    // Being hidden doesn't stop the updates: this step still adds an update and a late, and its
    // 2.5 seconds return in the resume entry.
    host.Advance(2.5f);
    host.SetHidden(false);
    // Loading alone adds no entry; the scene is reported in the next step, after update and late.
    host.Tree().Load("Menu", platform::LoadSceneMode::Additive);
    host.Advance(0.05f);
    EXPECT_THAT(journal, ElementsAre("update", "late", "pause", "update", "late", "resume after 2.5", "update", "late",
                                     "loaded Menu"));

    journal.clear();
    host.Tree().SetActiveScene(*host.Tree().FindScene("Menu"));
    // The scene that was active before has an empty name, so the entry starts with a space.
    EXPECT_THAT(journal, ElementsAre(" -> Menu"));
    container.Dispose();
    host.Tree().Unload(*host.Tree().FindScene("Menu"));
    host.Advance(0.05f);
    host.Quit();
    EXPECT_EQ(journal.size(), 1u);
}

TEST(SceneObjectParentStorage, ReturnsGroupedObjectsToThePool) {
    struct Pool final : IPool {
        explicit Pool(platform::SceneTree& tree) : tree(tree) {}
        platform::SceneObject& Spawn(std::string_view name) override { return tree.Add(name); }
        // Giving back the rocket also gives back the flame, which is a member of the same group.
        // The storage must cope with a member that returns while it is still working through the
        // group, and must not return it a second time.
        void Despawn(platform::SceneObject& object) override {
            if (object.Name() == "Rocket") {
                Despawn(*tree.Find("Flame")); // the flame is attached to the rocket
            }
            // Takes the object out of the group, so that it survives when the parent is destroyed.
            object.SetParent(nullptr);
            returned.push_back(object.Name());
        }
        platform::SceneTree& tree;
        Journal returned;
    };
    platform::Host host;
    Pool pool(host.Tree());
    SceneObjectParentStorage storage(pool, host);
    platform::SceneObject& spark = pool.Spawn("Spark");
    spark.SetPosition({3, 0, 0});
    storage.AttachObject("Effects", spark);
    storage.AttachObject("Effects", pool.Spawn("Smoke"));
    const platform::Handle<platform::SceneObject> parent = storage.GetParent("Effects");
    EXPECT_EQ(parent->Children().size(), 2u);
    EXPECT_EQ(spark.Position().x(), 3);

    storage.AttachObject("Effects", pool.Spawn("Flame"));
    storage.AttachObject("Effects", pool.Spawn("Rocket"));

    storage.DestroyObject("Effects");
    // Destroying a group that is already gone must do nothing: the four names may appear once
    // each.
    storage.DestroyObject("Effects");
    host.Tree().EndFrame();
    EXPECT_THAT(pool.returned, testing::UnorderedElementsAre("Spark", "Smoke", "Flame", "Rocket"));
    EXPECT_FALSE(parent);
    EXPECT_TRUE(host.Tree().Find("Smoke"));
}
