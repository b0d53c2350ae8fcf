/*
 * Keeps loaded assets by name: a preload fills the dictionary from the catalog, while lookups read
 * the dictionary alone and start no load.
 */
#pragma once

#include "shell/resources/Resources.h"

namespace shell {

class ResourcesProvider final : public core::Implements<IResourcesProvider> {
public:
    explicit ResourcesProvider(const AssetCatalog& catalog) : _catalog(catalog) {}

    core::Routine PreloadAsset(std::string name, std::string key) override;

private:
    const std::any* FindAsset(const std::string& name) const override { return _assets.Find(name); }

    // Held by reference, so the catalog must outlive this object.
    const AssetCatalog& _catalog;
    core::Dictionary<std::string, std::any> _assets;
};

} // namespace shell
