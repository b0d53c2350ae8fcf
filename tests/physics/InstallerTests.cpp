#include "physics/PhysCreator.h"
#include "physics/PhysEngine.h"
#include "physics/PhysicsMatch.h"
#include "physics/TestWorld.h"
#include "physics/scene/BinaryWriterEngineExt.h"
#include "physics/scene/PhysSceneHelper.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

namespace physics {

TEST(PhysInstaller, LoadsMapsAndSettingsFromTheConfigs) {
    namespace fs = std::filesystem;
    const fs::path configs = fs::path(testing::TempDir()) / "physics-installer";
    fs::remove_all(configs);
    const auto write = [&](const char* path, const std::string& text) {
        fs::create_directories((configs / path).parent_path());
        std::ofstream(configs / path, std::ios::binary) << text;
    };
    PhysSceneInfo map;
    map.Transforms = {{.Name = "floor", .InsideId = {1}, .Scale = {9, 1, 9}}};
    map.Colliders = {{.TransformId = {1}, .Shape = PhysColliderBoxInfo{{}, {1, 1, 1}}}};
    const auto bytes = BinaryWriterEngineExt::ToBytes(map);
    write("PhysScenes/Yard.bytes", std::string(bytes.begin(), bytes.end()));
    write("PhysScenes/Cut.bytes", "cut");
    write("GameScenes/Yard.json", R"({"Id": "Yard"})");
    write("Installers/LayerMasksSettings.json", R"({"_layers": [{"index": 0, "name": "Default"}]})");
    write("Installers/PhysSettings.json", R"({"_gravity": {"x": 0, "y": -3, "z": 0}, "_layers": [1],
        "_serializedTemplates": [],
        "_serializedScenes": [{"_name": "Yard", "_streamingPath": "PhysScenes/Yard.bytes"},
                              {"_name": "Ruin", "_streamingPath": "PhysScenes/Cut.bytes"}]})");

    PhysicsMatch match(configs);
    core::Container& container = match.container;
    auto& scenes = container.Get<PhysSceneHelper>();
    EXPECT_FALSE(scenes.SpawnScene("Nowhere"));
    EXPECT_EQ(match.points.GetContextConfigData(), nullptr);
    const auto made = scenes.SpawnScene("Yard");
    ASSERT_TRUE(made);
    EXPECT_EQ(match.points.GetContextConfigData()->Id, "Yard");
    EXPECT_EQ(container.Get<IPhysWorld>().FindTransformByName("floor"), made->at(0));
    EXPECT_EQ(container.Get<PhysEngine>().World().NativeWorld().getGravity().y(), -3);
    EXPECT_THAT([&] { scenes.SpawnScene("Ruin"); }, testing::ThrowsMessage<core::Error>(testing::HasSubstr("Ruin")));

    container.Dispose();
    EXPECT_TRUE(made->at(0)->IsDisposed());
    match.Play(0.1f);
}

} // namespace physics
