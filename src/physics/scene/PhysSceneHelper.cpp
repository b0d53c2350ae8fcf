/*
 * Loads a map's stored physics in two stages. Preloading reads the binary scene and then provides
 * the map's config data; spawning does the same and creates the objects too. A map without a
 * stored scene ends both early, with nothing changed.
 */
#include "physics/scene/PhysSceneHelper.h"

#include "core/Errors.h"
#include "core/logging/Logger.h"
#include "physics/scene/BinaryWriterEngineExt.h"

#include <chrono>
#include <filesystem>

namespace physics {

std::optional<PhysSceneInfo> PhysSceneHelper::TryPreloadSceneData(const std::string& name) {
    const PhysSerializedScene* stored = _settings.GetSerializedScene(name);
    if (!stored) {
        return {};
    }
    // A path like maps/a/yard.bytes becomes the name yard and the folder maps/a, without the
    // extension.
    const std::filesystem::path path(stored->_streamingPath);
    PhysSceneInfo scene = BinaryWriterEngineExt::ReadSceneInfo(
        _reader.GetRawData(path.stem().generic_string(), path.parent_path().generic_string()));
    using game::GameSceneConfigData;
    // Comes after reading the scene, so damaged scene data throws before the points change.
    _points.SetContextConfigData(
        std::make_shared<const GameSceneConfigData>(_reader.GetData<GameSceneConfigData>(name)));
    return scene;
}

std::optional<std::vector<std::shared_ptr<PhysTransform>>> PhysSceneHelper::SpawnScene(const std::string& name) {
    using namespace std::chrono;
    const auto start = steady_clock::now();
    try {
        const auto scene = TryPreloadSceneData(name);
        if (!scene) {
            return {};
        }
        auto transforms = _creator.CreateScene(*scene, core::EntityId::Null);
        core::Logger::Log("Scene {0} was loaded in {1}ms", name,
                          duration_cast<milliseconds>(steady_clock::now() - start).count());
        return transforms;
    } catch (const std::exception& error) {
        throw core::Error(core::Format("Cannot load scene {0}: {1}", name, error.what()));
    }
}

} // namespace physics
