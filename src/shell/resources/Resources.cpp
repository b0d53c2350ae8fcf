/*
 * Loads assets through a function chosen by the key's kind, and keeps each result under a name.
 */
#include "shell/resources/Resources.h"

#include "core/logging/Logger.h"

namespace shell {

std::any AssetCatalog::Load(const std::string& key) const {
    // Only the first slash separates: "Mode/A/B" asks the kind "Mode" for "A/B".
    const size_t end = key.find('/');
    const auto* load = end == std::string::npos ? nullptr : _kinds.Find(key.substr(0, end));
    if (!load) {
        throw core::KeyNotFoundError("Unknown kind of asset");
    }
    return (*load)(key.substr(end + 1));
}

void ResourcesProvider::LoadAsset(const std::string& name, const std::string& key) {
    if (_assets.Has(name)) {
        return;
    }
    std::any asset;
    try {
        asset = _catalog.Load(key);
    } catch (const std::exception& error) {
        core::Logger::LogError("Cannot load the asset {0} as {1}: {2}", key, name, error.what());
    }
    // Also reached after a failure, with an empty value: the name is then taken, which prevents
    // another attempt, and GetAsset returns null.
    _assets.Set(name, std::move(asset));
}

core::Routine ResourcesProvider::PreloadAsset(std::string name, std::string key) {
    if (!_assets.Has(name)) {
        LoadAsset(name, key);
        co_await core::NextFrame();
    }
}

} // namespace shell
