#pragma once

#include "core/mediation/Lifecycle.h"
#include "platform/host/Host.h"
#include "shell/resources/Pools.h"
#include "shell/resources/Resources.h"

#include <map>

namespace shell {

/// The templates for pooled objects: the host's own, then those loaded as assets.
class PoolDatabase final {
public:
    PoolDatabase(platform::Host& host, const ResourcesProvider& resources)
        : _templates(host.Templates()), _resources(resources) {}

    /// Returns null if there is no such template.
    const platform::Template* Find(const std::string& name) const {
        const platform::Template* known = _templates.Find(name);
        return known ? known : _resources.GetAsset<platform::Template>(name);
    }

private:
    const platform::Templates& _templates;
    const ResourcesProvider& _resources;
};

/// Reuses the most recently returned object first. Objects keep the rotation and scale that they were returned with. If
/// a template is unknown, Spawn logs an error and creates an empty object. Returning an object twice has no effect.
class TemplatesPool final : public core::Implements<ITemplatesPool, core::IDisposable> {
public:
    TemplatesPool(platform::Host& host, const PoolDatabase& database);

    platform::SceneObject& Spawn(std::string_view name) override;
    void Despawn(platform::SceneObject& sceneObject) override;
    size_t ObjectsInPool() const override;
    void WarmUp(const std::string& groupName, const std::vector<InitialPoolData>& datas) override;
    /// Destroys the unused objects. Objects in use are left to the code that spawned them.
    void Dispose() override;

private:
    class PoolTag;
    using Object = platform::Handle<platform::SceneObject>;
    struct TemplatePool {
        // Parent of the unused objects; null for templates that weren't warmed up, whose objects go to `_runtime`.
        Object parent;
        std::vector<Object> unused;
    };

    TemplatePool& PoolOf(std::string_view name);
    platform::SceneObject& GroupOf(const std::string& groupName);
    platform::SceneObject& Create(const std::string& name, const platform::Template* source,
                                  platform::SceneObject& parent);

    const PoolDatabase& _database;
    platform::SceneObject& _root;
    platform::SceneObject& _runtime; // parent of all objects created during the match
    std::map<std::string, TemplatePool, std::less<>> _pools;
};

/// Fills the pool when the scene starts.
class PoolFiller final : public core::Implements<core::IInitializable> {
public:
    PoolFiller(ITemplatesPool& pool, const InitialPoolDatabase& initialPool) : _pool(pool), _initialPool(initialPool) {}

    void Initialize() override;

private:
    ITemplatesPool& _pool;
    const InitialPoolDatabase& _initialPool;
};

} // namespace shell
