#pragma once

#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "core/runtime/Routine.h"

#include <any>
#include <functional>

// Assets that are loaded before they are needed, and stay for the life of the program.

namespace shell {

/// What can be loaded, by key. An asset is of any type, and made by a function.
class AssetCatalog {
public:
    /// A key that is taken is given to the newer asset.
    template <class T>
    void Register(std::string key, std::function<T()> load) {
        _assets.Set(std::move(key), [load = std::move(load)] { return std::any(load()); });
    }
    /// An unknown key is an error.
    std::any Load(const std::string& key) const;

private:
    core::Dictionary<std::string, std::function<std::any()>> _assets;
};

class IResourcesProvider {
public:
    virtual ~IResourcesProvider() = default;
    /// Loads an asset and keeps it under a name. Is done at once when the name is there already, and otherwise takes a
    /// frame of its own. A failure is logged, and the next call tries again.
    virtual core::Routine PreloadAsset(std::string name, std::string key) = 0;
    /// Null when nothing was loaded under the name, or something of another type.
    template <class T>
    const T* GetAsset(const std::string& name) const {
        return std::any_cast<T>(FindAsset(name));
    }

private:
    virtual const std::any* FindAsset(const std::string& name) const = 0;
};

} // namespace shell
