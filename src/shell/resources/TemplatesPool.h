#pragma once

#include "core/mediation/Lifecycle.h"
#include "platform/host/Host.h"
#include "shell/resources/Pools.h"
#include "shell/resources/Resources.h"

#include <map>

namespace shell {

/// What the objects of a pool are made by: the host's templates, then those that were loaded as assets.
class PoolDatabase final {
public:
    PoolDatabase(platform::Host& host, const ResourcesProvider& resources)
        : _templates(host.Templates()), _resources(resources) {}

    /// Null when there is none.
    const platform::Template* Find(const std::string& name) const {
        const platform::Template* known = _templates.Find(name);
        return known ? known : _resources.GetAsset<platform::Template>(name);
    }

private:
    const platform::Templates& _templates;
    const ResourcesProvider& _resources;
};

/// What was used last is used again first. Objects keep the turn and size in which they came back. A name without a
/// template is logged and gives an empty object; an object that came back already is left alone.
class TemplatesPool final : public core::Implements<ITemplatesPool, core::IDisposable> {
public:
    TemplatesPool(platform::Host& host, const PoolDatabase& database);

    platform::SceneObject& Spawn(std::string_view name) override;
    void Despawn(platform::SceneObject& sceneObject) override;
    size_t ObjectsInPool() const override;
    void WarmUp(const std::string& groupName, const std::vector<InitialPoolData>& datas) override;
    /// Destroys the objects that wait. Those in use are their users'.
    void Dispose() override;

private:
    class PoolTag;
    using Object = platform::Handle<platform::SceneObject>;
    struct Shelf {
        Object parent; // where unused objects lie; only templates that were warmed up have one of their own
        std::vector<Object> unused;
    };

    Shelf& ShelfOf(std::string_view name);
    platform::SceneObject& GroupOf(const std::string& groupName);
    platform::SceneObject& Make(const std::string& name, const platform::Template* build,
                                platform::SceneObject& parent);

    const PoolDatabase& _database;
    platform::SceneObject& _root;
    platform::SceneObject& _runtime; // parent of all that is made in play
    std::map<std::string, Shelf, std::less<>> _shelves;
};

/// Fills the pool before the match begins.
class PoolFiller final : public core::Implements<core::IInitializable> {
public:
    PoolFiller(ITemplatesPool& pool, const InitialPoolDatabase& initialPool) : _pool(pool), _initialPool(initialPool) {}

    void Initialize() override;

private:
    ITemplatesPool& _pool;
    const InitialPoolDatabase& _initialPool;
};

} // namespace shell
