/*
 * Covers the object pool, the loading of assets and the lookup of icons and item descriptions. The
 * ObjectPool tests spawn and return scene objects, and tell a reused object from a new one by its
 * address and by the list `made`, which grows with each instantiation. ItemLooks builds a
 * container from the installers and asks for the looks of what the databases contain. Missing
 * icons don't make a lookup fail but are logged, so several tests compare the captured log with
 * the messages they expect.
 */
#include "core/LogCapture.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "inventory/ItemsConst.h"
#include "match/GameModeHelper.h"
#include "match/ProjectInstaller.h"
#include "meta/MetaInstaller.h"
#include "shell/resources/IconsDatabaseExtensions.h"
#include "shell/resources/InfoTables.h"
#include "shell/resources/Rarities.h"
#include "shell/resources/ResourcesInstallers.h"
#include "shell/resources/TemplatesPool.h"
#include "storage/DataServices.h"

#include <gmock/gmock.h>

namespace shell {

using testing::ElementsAre;
using testing::HasSubstr;
using namespace IconsDatabaseExtensions;

namespace {

/// A scene with an object pool and the templates "Ball" and "Bat".
struct ObjectPool : testing::Test {
    ObjectPool() {
        // The child "Part" shows that a template's function has really been applied to a spawned
        // object.
        for (const char* name : {"Ball", "Bat"}) {
            host.Templates().Register(name, [](platform::SceneObject& object) { object.AddChild("Part"); });
        }
        pool.OnTemplateInstantiate.Subscribe(lifetime, [this](const std::string& name) { made.push_back(name); });
    }

    platform::Host host;
    AssetCatalog catalog;
    // The order of these members matters: the provider, the database and the pool each refer to
    // members declared above them, and are destroyed before those.
    ResourcesProvider resources{catalog};
    PoolDatabase database{host, resources};
    TemplatesPool pool{host, database};
    std::vector<std::string> made;
    // Ends the subscription before `made` and the pool are destroyed, because members are
    // destroyed in reverse order.
    core::Lifetime lifetime;
    LogCapture log;
};

} // namespace

TEST_F(ObjectPool, ReusesTheLastReturnedObjectFirst) {
    platform::SceneObject& first = pool.Spawn("Ball");
    platform::SceneObject& second = pool.Spawn("Ball");
    EXPECT_EQ(first.Parent()->Name(), "Runtime");
    EXPECT_NE(first.FindInChildren("Part"), nullptr);
    first.SetPosition({1, 2, 3});
    first.SetLocalScale({2, 2, 2});
    // A changed name must not matter: below, the object is still handed out for "Ball".
    first.SetName("Renamed");
    pool.Despawn(second);
    // Returned last, so it is the next "Ball" to be handed out, and `second` follows it.
    pool.Despawn(first);
    EXPECT_EQ(pool.ObjectsInPool(), 2u);
    EXPECT_FALSE(first.IsActive());

    pool.Spawn("Bat");
    platform::SceneObject& again = pool.Spawn("Ball");
    EXPECT_EQ(&again, &first);
    EXPECT_TRUE(again.IsActive());
    // The position is reset on reuse, but the scale that was set above is kept.
    EXPECT_EQ(again.LocalPosition(), core::Vector3());
    EXPECT_EQ(again.LocalScale(), core::Vector3(2, 2, 2));
    EXPECT_EQ(&pool.Spawn("Ball"), &second);
    // Five spawns made only three objects, since the last two took both balls from the pool.
    EXPECT_THAT(made, ElementsAre("Ball", "Ball", "Bat"));
}

TEST_F(ObjectPool, IgnoresObjectsReturnedTwice) {
    platform::SceneObject& ball = pool.Spawn("Ball");
    pool.Despawn(ball);
    pool.Despawn(ball);
    EXPECT_EQ(pool.ObjectsInPool(), 1u);
    // If the second Despawn had put the ball into the pool again, both calls would return the same
    // object.
    EXPECT_NE(&pool.Spawn("Ball"), &pool.Spawn("Ball"));
}

TEST_F(ObjectPool, GroupsWarmedUpObjectsByTemplate) {
    pool.WarmUp("Sport", {{"Ball", 3}, {"Ghost", 2}, {"Spirit", 2}});
    pool.WarmUp("Empty", {});
    // Both unknown templates are reported in a single message, and the known one is warmed up all
    // the same.
    EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("Ghost, Spirit")));
    EXPECT_EQ(pool.ObjectsInPool(), 3u);
    // A group without objects gets no node in the scene.
    EXPECT_EQ(host.Tree().Find("TemplatesPool")->FindInChildren("Empty"), nullptr);
    made.clear();

    std::vector<platform::SceneObject*> balls;
    for (int i = 0; i < 4; ++i) {
        balls.push_back(&pool.Spawn("Ball"));
    }
    // Three spawns use up the warmed-up balls, so only the fourth, balls[3], is instantiated.
    EXPECT_EQ(made.size(), 1u);
    EXPECT_EQ(balls[3]->Parent()->Name(), "Runtime");
    pool.Despawn(*balls[3]);
    // Even a ball made after the warm-up goes back to the group that was created for its template.
    EXPECT_EQ(balls[3]->Parent()->Name(), "Ball");
    EXPECT_EQ(balls[3]->Parent()->Parent()->Name(), "Sport");
}

TEST_F(ObjectPool, ForgetsDestroyedObjectsAndSparesThoseInUseWhenDisposed) {
    platform::SceneObject& used = pool.Spawn("Bat");
    platform::SceneObject& unused = pool.Spawn("Ball");
    platform::SceneObject& destroyed = pool.Spawn("Ball");
    // The handles turn false when their objects are gone, whereas the references could no longer
    // be used then.
    const platform::Handle usedHandle(used), unusedHandle(unused);
    pool.Despawn(unused);
    pool.Despawn(destroyed);
    destroyed.Destroy();
    host.Advance(0.01);
    EXPECT_EQ(pool.ObjectsInPool(), 1u);
    // The destroyed ball was returned last and would be next, but the pool skips it and hands out
    // the one returned before.
    EXPECT_EQ(&pool.Spawn("Ball"), &unused);
    // Returned once more so that Dispose finds it in the pool; the bat stays in use and must
    // survive.
    pool.Despawn(unused);
    pool.Dispose();
    host.Advance(0.01);
    EXPECT_TRUE(usedHandle);
    EXPECT_FALSE(unusedHandle);
}

TEST_F(ObjectPool, LoadsEachAssetOnceAndSpawnsItsObjects) {
    int loads = 0;
    // The part of a key before the slash selects this loader and the rest is its argument:
    // "Body/Soldier" calls it with "Soldier", and the resulting template adds a child of that
    // name.
    catalog.Register<platform::Template>("Body", [&](const std::string& name) -> platform::Template {
        ++loads;
        return name == "Ghost" ? throw core::Error("It can't be seen")
                               : [name](platform::SceneObject& object) { object.AddChild(name); };
    });
    // The routine reads `this` from the lambda object, so the lambda has to be a named local that
    // outlives it. The strings are taken by value, so that the coroutine's frame keeps them across
    // co_await.
    const auto preload = [this](std::string name, std::string key) -> core::Routine {
        co_await resources.PreloadAsset(name, key);
        made.push_back("loaded " + name);
    };
    host.Scheduler().Start(lifetime, preload("Ada", "Body/Soldier"));
    EXPECT_THAT(made, ElementsAre()) << "the routine continues in the next frame";
    host.Advance(0.01);
    host.Scheduler().Start(lifetime, preload("Ada", "Body/Nurse"));
    // "Ada" is already loaded, so the second routine finishes without waiting for a frame. Its
    // other key is ignored: the asset is still the soldier and `loads` stays 1.
    EXPECT_THAT(made, ElementsAre("loaded Ada", "loaded Ada"));
    EXPECT_NE(pool.Spawn("Ada").FindInChildren("Soldier"), nullptr);
    EXPECT_EQ(resources.GetAsset<int>("Ada"), nullptr) << "the asset has another type";
    EXPECT_EQ(loads, 1);
    EXPECT_THAT(log.Take(), ElementsAre());

    // Bob's loader throws and no loader is registered for "Soul". Each failure is logged in the
    // first round only, so two rounds give two messages instead of four.
    for (int again = 0; again < 2; ++again) {
        resources.LoadAsset("Bob", "Body/Ghost");
        resources.LoadAsset("Eve", "Soul/Ghost");
    }
    EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("can't be seen"), HasSubstr("Eve")));
    EXPECT_EQ(resources.GetAsset<platform::Template>("Bob"), nullptr);
}

TEST_F(ObjectPool, LogsUnknownTemplates) {
    pool.Spawn("Nobody");
    EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("Nobody")));
}

TEST(ItemLooks, ExistForEverythingPlayersCanOwn) {
    LogCapture log;
    core::ConsoleConfigReader records(core::DataPath("Configs"));
    platform::Host host;
    core::Container container;
    // The container is given references to the records and the host, which are declared before it
    // so that they outlive it.
    container.BindInstance(records);
    container.BindInstance(host);
    container.BindInstance(host.Scheduler());
    core::RawInstaller::Install<match::RawContainerProjectInstaller>(container);
    container.Bind<storage::MemoryDataService>();
    core::RawInstaller::Install<meta::MetaInstaller>(container);
    core::RawInstaller::Install<ResourcesInstaller>(container);
    core::RawInstaller::Install<SceneResourcesInstaller>(container);

    const auto& icons = container.Get<IIconsDatabase>();
    for (const inventory::Item& item : container.Get<inventory::IItemsDatabase>().Values()) {
        // The result isn't needed: an icon that doesn't exist leaves a message in the log, which
        // must be empty at the end.
        icons.Get(item.Id.ToText());
        EXPECT_NE(container.Get<IRarityDatabase>().Get(item.Rarity), nullptr);
        // The type decides which table describes an item; whatever is neither a weapon nor an
        // explosive belongs in the general one.
        if (item.Type == inventory::EItemType::Weapon) {
            EXPECT_NE(container.Get<IWeaponInfoDatabase>().Get(item.Id), nullptr);
        } else if (item.Type == inventory::EItemType::Explosive) {
            EXPECT_NE(container.Get<IExplosivesInfoDatabase>().Get(item.Id), nullptr);
        } else {
            EXPECT_NE(container.Get<IItemInfoDatabase>().Get(item.Id), nullptr);
        }
    }
    for (const inventory::AttachmentItem& item : container.Get<inventory::IAttachmentItemDatabase>().Values()) {
        icons.Get(item.AttachmentId.ToText());
    }
    for (const meta::LevelModel& level : container.Get<meta::ILevelModelDatabase>().Values()) {
        GetRankIcon(icons, level.RankName);
    }
    using enum inventory::ECurrencyType;
    // This list is written by hand, so a new currency is checked only after it has been added
    // here.
    for (const auto currency : {Cores, BronzeKey, SilverKey, GoldKey, BronzeLootBox, SilverLootBox, GoldLootBox}) {
        GetCurrencyIcon(icons, currency);
    }
    for (const inventory::AbilityId& ability : container.Get<inventory::IAbilityItemsDatabase>().Keys()) {
        GetAbilityIcon(icons, ability);
    }
    for (const match::PlayableMode& mode : match::GameModeHelper::GetOfferedModes()) {
        GetGameSubModeIcon(icons, mode.SubMode);
    }
    GetEmptySlotIcon(icons);
    EXPECT_THAT(log.Take(), ElementsAre());
}

TEST(Icons, IgnoreTheCaseOfNamesAndFallBackToAnEmptyIcon) {
    LogCapture log;
    const IconsDatabase icons(IconsListAssets{{{"Weapon.Spear", "knife"}}});
    EXPECT_EQ(icons.Get("weapon.SPEAR").Sprite.icon, platform::Icon::Find("knife"));
    EXPECT_THAT(log.Take(), ElementsAre());
    // The lookup uses the name in capitals, as the message below shows, and a miss returns a
    // symbol sprite without an icon instead of failing.
    EXPECT_EQ(icons.Get("Spoon").Sprite, platform::Sprite{.isSymbol = true});
    EXPECT_THAT(log.Take(),
                ElementsAre(HasSubstr("Icon was not found in Icons Database! Key: SPOON. Original key: Spoon")));
}

} // namespace shell
