/*
 * Loads assets from the catalog by key and keeps each under a name, so later lookups need no
 * second load.
 */
#include "shell/resources/ResourcesProvider.h"

#include "core/logging/Logger.h"

namespace shell {

std::any AssetCatalog::Load(const std::string& key) const {
    if (const auto* load = _assets.Find(key)) {
        return (*load)();
    }
    throw core::KeyNotFoundError("There is no such asset");
}

// The strings are taken by value because the coroutine still needs them after it resumes in a
// later frame.
core::Routine ResourcesProvider::PreloadAsset(std::string name, std::string key) {
    if (_assets.Has(name)) {
        co_return;
    }
    co_await core::NextFrame();
    try {
        std::any asset = _catalog.Load(key);
        if (!_assets.Has(name)) { // another call may have been quicker
            _assets.Add(name, std::move(asset));
        }
    } catch (const std::exception& error) {
        // The name stays unset after a failure, so a later call tries the load again.
        core::Logger::LogError("The asset {0} is not loaded as {1}: {2}", key, name, error.what());
    }
}

} // namespace shell
