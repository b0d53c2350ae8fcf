#pragma once

#include "core/collections/Dictionary.h"
#include "core/runtime/Routine.h"

#include <any>
#include <functional>

// Assets that are loaded before they are needed, and kept until the program ends.

namespace shell {

/// Loads assets by key. A key consists of a kind and a name: "Mode/Gunfight".
class AssetCatalog {
public:
    /// Sets the function that loads this kind of asset, replacing any earlier one.
    template <class T>
    void Register(std::string kind, std::function<T(const std::string& name)> load) {
        _kinds.Set(std::move(kind), [load = std::move(load)](const std::string& name) { return std::any(load(name)); });
    }
    /// Loads the asset with the key "KIND/NAME". Throws if the kind is unknown.
    std::any Load(const std::string& key) const;

private:
    core::Dictionary<std::string, std::function<std::any(const std::string&)>> _kinds;
};

class ResourcesProvider {
public:
    explicit ResourcesProvider(const AssetCatalog& catalog) : _catalog(catalog) {}

    /// Loads an asset and stores it under a name. Does nothing if the name is taken. Failures are logged and not
    /// retried.
    void LoadAsset(const std::string& name, const std::string& key);
    /// Like LoadAsset, but also waits for the next frame after loading, so that the load screen stays animated.
    core::Routine PreloadAsset(std::string name, std::string key);
    /// Returns null if no asset has this name, or if it has another type.
    template <class T>
    const T* GetAsset(const std::string& name) const {
        return std::any_cast<T>(_assets.Find(name));
    }

private:
    const AssetCatalog& _catalog;
    core::Dictionary<std::string, std::any> _assets;
};

} // namespace shell
