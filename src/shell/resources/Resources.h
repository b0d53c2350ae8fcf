#pragma once

#include "core/collections/Dictionary.h"
#include "core/runtime/Routine.h"

#include <any>
#include <functional>

// Assets that are loaded before they are needed, and stay for the life of the program.

namespace shell {

/// What can be loaded. A key names the kind of an asset, and which one: "Mode/Gunfight".
class AssetCatalog {
public:
    /// A kind that is taken is given to the newer function.
    template <class T>
    void Register(std::string kind, std::function<T(const std::string& which)> load) {
        _kinds.Set(std::move(kind),
                   [load = std::move(load)](const std::string& which) { return std::any(load(which)); });
    }
    /// An unknown kind is an error.
    std::any Load(const std::string& key) const;

private:
    core::Dictionary<std::string, std::function<std::any(const std::string&)>> _kinds;
};

class ResourcesProvider {
public:
    explicit ResourcesProvider(const AssetCatalog& catalog) : _catalog(catalog) {}

    /// Loads an asset and keeps it under a name, unless that is taken. A failure is logged, and not tried again.
    void LoadAsset(const std::string& name, const std::string& key);
    /// Loads an asset behind a load screen, which moves on: each that isn't there yet has a frame of its own.
    core::Routine PreloadAsset(std::string name, std::string key);
    /// Null when nothing was loaded under the name, or something of another type.
    template <class T>
    const T* GetAsset(const std::string& name) const {
        return std::any_cast<T>(_assets.Find(name));
    }

private:
    const AssetCatalog& _catalog;
    core::Dictionary<std::string, std::any> _assets;
};

} // namespace shell
