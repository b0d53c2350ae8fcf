/*
 * Checks when a SceneTree calls the hooks of components and when objects, handles, subscriptions
 * and scenes begin and end. Witness components write each hook into a shared journal, which the
 * tests compare with the expected order and often empty between steps. Activation and deactivation
 * call hooks at once, while destruction and the steps of loading a scene wait for EndFrame. Tests
 * that skip the update hooks therefore call EndFrame alone.
 */
#include "platform/scene/Templates.h"

#include <gmock/gmock.h>

using namespace platform;
using testing::ElementsAre;

namespace {

using Journal = std::vector<std::string>;

/// Records the calls of its lifetime and update hooks.
class Witness final : public Component {
public:
    // Keeps a reference to the journal, which must outlive the component, as hooks also run on
    // destruction.
    Witness(Journal& journal, std::string name) : _journal(journal), _name(std::move(name)) {}

    void OnCreated() override { Note("created"); }
    void OnStarted() override { Note("started"); }
    void OnEnabled() override { Note("enabled"); }
    void OnDisabled() override { Note("disabled"); }
    void OnDestroyed() override { Note("destroyed"); }
    void OnFixedUpdate(float) override { Note("fixed"); }
    void OnUpdate(float) override {
        Note("update");
        if (onUpdate) {
            onUpdate();
        }
    }
    void OnLateUpdate(float) override { Note("late"); }

    std::function<void()> onUpdate;

private:
    void Note(const char* hook) { _journal.push_back(_name + " " + hook); }

    Journal& _journal;
    std::string _name;
};

class SceneTreeTest : public testing::Test {
protected:
    Journal TakeJournal() { return std::exchange(journal, {}); }

    void Frame() {
        tree.FixedUpdate(0.02f);
        tree.Update(0.02f);
        tree.LateUpdate(0.02f);
        tree.EndFrame();
    }

    // Declared before the tree and so destroyed after it. Hooks that run while the tree is torn
    // down can still write to it.
    Journal journal;
    SceneTree tree;
};

bool IsNear(const core::Vector3& a, const core::Vector3& b) {
    return a.distance(b) < 1e-4f;
}

} // namespace

TEST_F(SceneTreeTest, CallsHooksInOrderDuringTheLifeOfAnObject) {
    SceneObject& object = tree.Add("Lamp");
    object.SetActive(false);
    object.Add<Witness>(journal, "A");
    SceneObject& child = object.AddChild("Bulb");
    child.Add<Witness>(journal, "B");
    Frame();
    EXPECT_THAT(TakeJournal(), ElementsAre());

    object.SetActive(true);
    // Creation was put off because the object was inactive when the components were added. Each
    // component is created and enabled before the next one has its turn, parent before child.
    EXPECT_THAT(TakeJournal(), ElementsAre("A created", "A enabled", "B created", "B enabled"));
    Frame();
    EXPECT_THAT(TakeJournal(), ElementsAre("A started", "B started", "A fixed", "B fixed", "A update", "B update",
                                           "A late", "B late"));
    child.Get<Witness>().SetEnabled(false);
    Frame();
    EXPECT_THAT(TakeJournal(), ElementsAre("B disabled", "A fixed", "A update", "A late"));

    object.SetActive(false);
    object.SetActive(true);
    // B has been disabled by itself, so switching the object off and on doesn't touch it. A isn't
    // created a second time.
    EXPECT_THAT(TakeJournal(), ElementsAre("A disabled", "A enabled"));

    object.Destroy();
    EXPECT_THAT(TakeJournal(), ElementsAre("A disabled")) << "the object is deactivated immediately";
    Frame();
    EXPECT_THAT(TakeJournal(), ElementsAre("A destroyed", "B destroyed"))
        << "it is only destroyed at the end of the frame";
}

TEST_F(SceneTreeTest, EmptiesHandlesWhenTheirTargetIsDestroyed) {
    SceneObject& object = tree.Add("Box");
    const Handle<SceneObject> box = object;
    const Handle<SceneObject> lid = object.AddChild("Lid");
    const Handle<Component> witness = object.Add<Witness>(journal, "A");
    object.Destroy();
    // The objects still exist until EndFrame, so the handles stay filled. The child and the
    // component then go together with the object.
    EXPECT_TRUE(box && lid && witness);
    tree.EndFrame();
    EXPECT_FALSE(box || lid || witness);
    EXPECT_EQ(lid.Get(), nullptr);
    EXPECT_EQ(tree.ObjectCount(), 0u);
}

TEST_F(SceneTreeTest, EndsSubscriptionsWhenTheirObjectIsDeactivated) {
    core::Event<> tick;
    int ticks = 0;
    SceneObject& parent = tree.Add("Parent");
    SceneObject& child = parent.AddChild("Child");
    tick.Subscribe(child.ActiveLifetime(), [&] { ++ticks; });
    tick();
    parent.SetActive(false);
    tick();
    parent.SetActive(true);
    tick();
    // Only the first tick counts. The lifetime ended when the parent was deactivated, and
    // activating it again doesn't bring the subscription back.
    EXPECT_EQ(ticks, 1);
    parent.SetActive(false);
    EXPECT_THROW(child.ActiveLifetime(), core::InvalidOperationError);
}

TEST_F(SceneTreeTest, CallsOtherHooksAfterOneHasThrown) {
    tree.Add("A").Add<Witness>(journal, "A").onUpdate = [] { throw core::Error("broken"); };
    tree.Add("B").Add<Witness>(journal, "B");
    Frame();
    // "A late" shows that the component that has thrown still gets its later hooks in the same
    // frame.
    EXPECT_THAT(journal, testing::IsSupersetOf({"B update", "A late"}));
}

TEST_F(SceneTreeTest, AllowsHooksToAddAndDestroyObjects) {
    Witness& first = tree.Add("First").Add<Witness>(journal, "first");
    first.onUpdate = [&] {
        first.onUpdate = nullptr;
        for (int i = 0; i < 100; ++i) {
            tree.Add("New").Add<Witness>(journal, "new");
        }
        first.Object().Destroy();
    };
    Frame();
    EXPECT_EQ(std::ranges::count(journal, "new update"), 0) << "new components are first updated in the next frame";
    // Drops the entries of the first frame, including the one update of "first", so the counts
    // below are about the second frame alone.
    TakeJournal();
    Frame();
    EXPECT_EQ(std::ranges::count(journal, "new update"), 100);
    EXPECT_EQ(std::ranges::count(journal, "first update"), 0);
}

TEST_F(SceneTreeTest, StartsComponentsBeforeUpdatingThem) {
    Witness& button = tree.Add("Button").Add<Witness>(journal, "button");
    SceneObject& lamp = tree.Add("Lamp");
    lamp.Add<Witness>(journal, "lamp");
    lamp.SetActive(false);
    button.onUpdate = [&] { lamp.SetActive(true); };
    TakeJournal();
    Frame();
    // The lamp was created when it was added, so that isn't repeated. Activated in the middle of
    // Update, it misses the fixed and normal updates of this frame, but it is started before its
    // first late update.
    EXPECT_THAT(TakeJournal(), ElementsAre("button started", "button fixed", "button update", "lamp enabled",
                                           "lamp started", "button late", "lamp late"));
}

// Leaver moves its object while the tree is calling hooks for a whole scene or for the children of
// a parent. The neighbours, Lamp and Bulb, must get their hooks all the same.
TEST_F(SceneTreeTest, AllowsHooksToMoveTheirObjectElsewhere) {
    struct Leaver final : Component {
        void OnCreated() override { Object().Tree().KeepAcrossScenes(Object()); }
        void OnDisabled() override { Object().SetParent(nullptr); }
    };
    tree.RegisterScene("Arena", {[&](Scene& scene) {
                           scene.Add("Music").Add<Leaver>();
                           scene.Add("Lamp").Add<Witness>(journal, "lamp");
                       }});
    tree.Load("Arena");
    tree.EndFrame();
    EXPECT_THAT(TakeJournal(), ElementsAre("lamp created", "lamp enabled"));

    SceneObject& parent = tree.Add("Parent");
    SceneObject& spark = parent.AddChild("Spark");
    spark.Add<Leaver>();
    parent.AddChild("Bulb").Add<Witness>(journal, "bulb");
    TakeJournal();
    // Adding Leaver has already run OnCreated and with it KeepAcrossScenes, so Spark is explicitly
    // put under the parent before the deactivation.
    spark.SetParent(&parent);
    parent.SetActive(false);
    EXPECT_THAT(TakeJournal(), ElementsAre("bulb disabled"));
}

TEST_F(SceneTreeTest, CanBeDestroyedWhileASceneIsLoading) {
    auto other = std::make_unique<SceneTree>();
    other->RegisterScene("Arena", {[&](Scene& scene) { scene.Add("Lamp").Add<Witness>(journal, "A"); }, [](Scene&) {}});
    other->Add("Menu");
    const auto loading = other->Load("Arena");
    // Runs one of the two steps, so the scene is half loaded when the tree goes. The operation
    // returned by Load can still be asked afterwards.
    other->EndFrame();
    other.reset();
    EXPECT_FALSE(loading->IsDone());
}

TEST_F(SceneTreeTest, MovesChildrenWithTheirParent) {
    const core::Quaternion quarterTurn(btQuaternion(btVector3(0, 1, 0), SIMD_HALF_PI));
    SceneObject& parent = tree.Add("Parent");
    SceneObject& child = parent.AddChild("Child");
    child.SetLocalPosition({0, 0, 2});
    parent.SetPositionAndRotation({10, 0, 0}, quarterTurn);
    parent.SetLocalScale({2, 2, 2});
    // The local distance of 2 is doubled by the scale and turned from z to x, so x is 10 + 4.
    EXPECT_TRUE(IsNear(child.Position(), {14, 0, 0}))
        << "the parent's rotation turns the forward direction to the right";
    EXPECT_TRUE(IsNear(child.Forward(), {1, 0, 0}));
    EXPECT_TRUE(IsNear(parent.ToLocal(child.Position()), {0, 0, 2}));

    child.SetParent(nullptr);
    // Leaving the parent keeps the pose in the world, so the child takes over the parent's scale.
    EXPECT_TRUE(IsNear(child.Position(), {14, 0, 0}));
    EXPECT_TRUE(IsNear(child.LocalScale(), {2, 2, 2}));
    // This time the local numbers stay and the world position changes: 14 along the parent's x
    // axis becomes 28 along negative z, which is {10, 0, -28}.
    child.SetParent(&parent, KeepPose::Local);
    EXPECT_TRUE(IsNear(child.LocalPosition(), {14, 0, 0}));
    // The parent would become its own descendant.
    EXPECT_THROW(parent.SetParent(&child), core::ArgumentError);
}

TEST_F(SceneTreeTest, ReplacesOrAddsScenesAndKeepsMarkedObjects) {
    // Each scene has two steps and so needs two calls of EndFrame. The steps outlive this call and
    // therefore copy the name, while the journal is reached through this.
    const auto build = [&](const char* name) {
        return std::vector<SceneStep>{[=](Scene& scene) { scene.Add(name); },
                                      [=, this](Scene& scene) { scene.Roots()[0]->Add<Witness>(journal, name); }};
    };
    tree.RegisterScene("Menu", build("menu"));
    tree.RegisterScene("Arena", build("arena"));
    tree.RegisterScene("Broken", {[](Scene& scene) {
                           scene.Add("half");
                           throw core::Error("no such map");
                       }});
    EXPECT_THROW(tree.Load("Nowhere"), core::ArgumentError);
    Journal events;
    core::Lifetime lifetime;
    tree.OnSceneLoaded.Subscribe(lifetime, [&](Scene& scene, LoadSceneMode) { events.push_back("+" + scene.Name()); });
    tree.OnSceneUnloaded.Subscribe(lifetime, [&](Scene& scene) { events.push_back("-" + scene.Name()); });

    const Handle<SceneObject> kept = tree.Add("Kept");
    const Handle<SceneObject> lost = tree.Add("Lost");
    tree.KeepAcrossScenes(*kept);
    const auto menu = tree.Load("Menu");
    tree.EndFrame();
    EXPECT_FALSE(menu->IsDone());
    EXPECT_GT(menu->Progress(), 0);
    EXPECT_TRUE(lost && journal.empty()) << "nothing changes before the whole scene is loaded";
    tree.EndFrame();
    ASSERT_TRUE(menu->IsDone());
    EXPECT_EQ(&tree.ActiveScene(), menu->Result());
    EXPECT_TRUE(kept && !lost);
    EXPECT_THAT(TakeJournal(), ElementsAre("menu created", "menu enabled"));

    tree.Load("Arena", LoadSceneMode::Additive);
    const auto broken = tree.Load("Broken");
    // Two steps for Arena and one for Broken. Broken would have replaced the other scenes, but its
    // failure discards what it had built and leaves them loaded.
    tree.EndFrame();
    tree.EndFrame();
    tree.EndFrame();
    EXPECT_TRUE(broken->HasFailed());
    EXPECT_TRUE(tree.Find("menu") && tree.Find("arena") && !tree.Find("half"));

    tree.Unload(*menu->Result());
    tree.EndFrame();
    EXPECT_EQ(menu->Result(), nullptr);
    EXPECT_EQ(tree.ActiveScene().Name(), "Arena");
    // The lone "-" is the first scene, which has no name and is unloaded before Menu is announced.
    // Broken causes no event.
    EXPECT_THAT(events, ElementsAre("-", "+Menu", "+Arena", "-Menu"));
}

TEST_F(SceneTreeTest, CreatesCompleteObjectsFromTemplatesAndNothingForUnknownNames) {
    Templates templates;
    templates.Register("Figure", [&](SceneObject& object) {
        object.Add<Witness>(journal, "body");
        object.AddChild("Head");
    });
    SceneObject& figure = templates.Create("Figure", tree);
    EXPECT_EQ(figure.Name(), "Figure");
    EXPECT_EQ(figure.Children().size(), 1u);
    EXPECT_THAT(journal, ElementsAre("body created", "body enabled"));
    EXPECT_THROW(templates.Create("Ghost", tree), core::KeyNotFoundError);
    tree.EndFrame();
    // An object that had been added before the name was looked up would be found here.
    EXPECT_EQ(tree.Find("Ghost"), nullptr);
}
