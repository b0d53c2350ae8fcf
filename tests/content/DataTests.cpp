#include "content/Arena.h"
#include "content/Files.h"
#include "content/Records.h"
#include "content/Templates.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/runtime/Lifetime.h"
#include "core/time/HostClock.h"
#include "core/time/TimestampProvider.h"
#include "physics/PhysCollisionObject.h"
#include "physics/PhysCreator.h"
#include "physics/PhysInstaller.h"
#include "physics/PhysTransform.h"
#include "physics/UpdateProvider.h"
#include "physics/contacts/PhysEventsProvider.h"
#include "physics/scene/PhysSceneHelper.h"

#include <gtest/gtest.h>

namespace content {

namespace {

const core::ConsoleConfigReader& Data() {
    static const core::ConsoleConfigReader reader(FRACAS_DATA "/Configs");
    return reader;
}

template <class T>
void ExpectReadsBack(const T& made, const char* name, std::string_view category = {}) {
    EXPECT_TRUE(core::ToJson(Data().GetData<T>(name, category)) == core::ToJson(made)) << name;
}

/// The stored map in a match's world, and the frames that pass there.
struct Match {
    Match() {
        container.BindInstance(driver);
        container.BindInstance(timeStamps);
        container.BindInstance(const_cast<core::ConsoleConfigReader&>(Data()));
        container.BindInstance(points);
        core::RawInstaller::Install<physics::RawPhysInitializationInstaller>(container);
        container.Build();
        container.Get<physics::PhysSceneHelper>().SpawnScene(Arena::Name);
    }
    ~Match() { container.Dispose(); }

    std::shared_ptr<physics::PhysTransform> Create(const char* name, core::EntityId id, const core::Vector3& position) {
        const auto root = container.Get<physics::IPhysCreator>().CreatePhysObject(name, id).at(0);
        root->SetPosition(position);
        return root;
    }
    void Play(float seconds) {
        for (int frame = 0; frame < seconds * 60; ++frame) {
            clock.Advance(1.0f / 60);
            driver.Advance();
        }
    }

    core::HostClock clock;
    core::TimestampProvider timeStamps{clock};
    physics::UpdateProvider driver{clock};
    core::GameSceneConfigDataContext points;
    core::Container container;
};

} // namespace

TEST(Content, TheFilesInTheRepositoryAreWhatTheSourceMakes) {
    const Files made = MakeFiles();
    const Files stored = ReadFiles(FRACAS_DATA "/Configs");
    for (const auto& [path, bytes] : made) {
        EXPECT_TRUE(stored.contains(path) && stored.at(path) == bytes) << path << ": run fracas-content data/Configs";
    }
    EXPECT_EQ(made.size(), stored.size());
}

TEST(Content, RecordsReadBackEqual) {
    ExpectReadsBack(Arena::Record(), Arena::Name, core::GameSceneConfigData::ConfigKindFolder);
    ExpectReadsBack(LayerMasks(), core::LayerMasksSettings::ConfigName);
    ExpectReadsBack(SceneInfos(), core::SceneInfoDatabaseAssets::ConfigName);
    ExpectReadsBack(GameSettings(), match::GameSettings::ConfigName);
    ExpectReadsBack(CharacterModels(), players::CharacterModelDatabaseAssets::ConfigName);
    ExpectReadsBack(SharedData(), inventory::SharedData::ConfigName);
    ExpectReadsBack(PhysSettings(), "PhysSettings");
}

TEST(Content, EveryTemplateCanAppearOnTheMap) {
    Match match;
    int32_t id = 1;
    for (const physics::PhysSerializedTemplate& stored : Templates()) {
        match.Create(stored._name.c_str(), id++, {0, 0, -30});
    }
    match.Play(0.1f);
}

// The floor under a goal must not count as somebody on it.
TEST(Content, GoalsNoticePlayersAndNothingElse) {
    for (const char* goal : {"CapturePoint", "Flag", "Waypoint", "Loot", "HighlightEffect", "Bomb"}) {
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
        match.Play(0.1f);
        EXPECT_TRUE(entered.empty()) << goal;
        match.Create("Player", 8, place);
        match.Play(0.1f);
        EXPECT_EQ(entered, std::vector<core::EntityId>{8}) << goal;
    }
}

} // namespace content
