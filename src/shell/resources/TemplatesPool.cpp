/*
 * Creates scene objects from templates and recycles them. Spawn takes an unused object from the
 * pool of the given name or creates one, and Despawn deactivates an object and stores it under the
 * name in its tag. WarmUp takes the same path in advance: it creates objects and despawns them at
 * once, under a parent made for their template. PoolFiller starts this for each group of the
 * initial pool.
 */
#include "shell/resources/TemplatesPool.h"

#include "core/logging/Logger.h"
#include "core/text/StringExtensions.h"

namespace shell {

/// Stores the template's name on each pooled object, because objects may be renamed.
class TemplatesPool::PoolTag final : public platform::Component {
public:
    explicit PoolTag(std::string name) : templateName(std::move(name)) {}

    const std::string templateName;
    // Set by Despawn and cleared by Spawn, which is how a second Despawn of the same object is
    // recognised.
    bool isUnused = false;
};

TemplatesPool::TemplatesPool(platform::Host& host, const PoolDatabase& database)
    : _database(database), _root(host.Tree().Add("TemplatesPool")), _runtime(_root.AddChild("Runtime")) {}

// The lookup builds no std::string unless a pool has to be added. References to a pool stay valid
// when others are added, because std::map doesn't move its elements; WarmUp relies on this while
// Despawn calls this method again.
TemplatesPool::TemplatePool& TemplatesPool::PoolOf(std::string_view name) {
    const auto found = _pools.find(name);
    return found != _pools.end() ? found->second : _pools[std::string(name)];
}

platform::SceneObject& TemplatesPool::GroupOf(const std::string& groupName) {
    const auto found = std::ranges::find(_root.Children(), groupName, [](const auto& child) { return child->Name(); });
    return found != _root.Children().end() ? **found : _root.AddChild(groupName);
}

platform::SceneObject& TemplatesPool::Create(const std::string& name, const platform::Template* source,
                                             platform::SceneObject& parent) {
    // Adds the tag before the template runs. Without a template, the object gets nothing but the
    // tag.
    const platform::Template withTag = [&](platform::SceneObject& object) {
        object.Add<PoolTag>(name);
        if (source) {
            (*source)(object);
        }
    };
    platform::SceneObject& created = platform::Templates::Create(withTag, name, parent);
    // Reports new objects only; an object that Spawn reuses doesn't pass through here.
    OnTemplateInstantiate(name);
    return created;
}

platform::SceneObject& TemplatesPool::Spawn(std::string_view name) {
    // Drops handles to destroyed objects until a live one turns up. If the list holds A, B and a
    // destroyed C, C is discarded, B is returned and A stays.
    for (std::vector<Object>& unused = PoolOf(name).unused; !unused.empty();) {
        const Object last = std::move(unused.back());
        unused.pop_back();
        if (last) { // null if the object was destroyed while unused
            last->Get<PoolTag>().isUnused = false;
            last->SetActive(true);
            return *last;
        }
    }
    const std::string templateName(name);
    const platform::Template* source = _database.Find(templateName);
    if (!source) {
        core::Logger::LogError("The pool has no template '{0}'", templateName);
    }
    // The new object starts under `_runtime` even if its pool has a parent; Despawn moves it there
    // later.
    return Create(templateName, source, _runtime);
}

void TemplatesPool::Despawn(platform::SceneObject& sceneObject) {
    PoolTag* tag = sceneObject.Find<PoolTag>();
    if (!tag) {
        // An object that wasn't created here joins the pool of its current name, so a later Spawn
        // of that name can return it.
        tag = &sceneObject.Add<PoolTag>(sceneObject.Name());
    }
    if (std::exchange(tag->isUnused, true)) {
        return;
    }
    TemplatePool& pool = PoolOf(tag->templateName);
    sceneObject.SetParent(pool.parent ? pool.parent.Get() : &_runtime, platform::KeepPose::Local);
    sceneObject.SetLocalPosition({});
    pool.unused.emplace_back(sceneObject);
    sceneObject.SetActive(false);
}

size_t TemplatesPool::ObjectsInPool() const {
    size_t count = 0;
    for (const auto& [name, pool] : _pools) {
        // Handles to destroyed objects remain in the list until Spawn reaches them, so they are
        // left out of the count.
        count += std::ranges::count_if(pool.unused, [](const Object& object) { return bool(object); });
    }
    return count;
}

void TemplatesPool::WarmUp(const std::string& groupName, const std::vector<InitialPoolData>& datas) {
    std::vector<std::string> missing;
    for (const InitialPoolData& data : datas) {
        const platform::Template* source = _database.Find(data.TemplateName);
        if (!source) {
            missing.push_back(data.TemplateName);
            continue;
        }
        TemplatePool& pool = PoolOf(data.TemplateName);
        // A template that is listed again keeps its first parent, even if the second entry belongs
        // to another group.
        if (!pool.parent) {
            pool.parent = GroupOf(groupName).AddChild(data.TemplateName);
        }
        for (int i = 0; i < data.Amount; ++i) {
            // Calls Create rather than Spawn, because Spawn would hand back the object just
            // despawned: an amount of 3 would then leave one object in an empty pool instead of
            // three.
            Despawn(Create(data.TemplateName, source, *pool.parent));
        }
    }
    if (!missing.empty()) {
        core::Logger::LogWarning("The pool has no templates for {0}: {1}", groupName, core::Join(missing, ", "));
    }
}

void TemplatesPool::Dispose() {
    for (auto& [name, pool] : _pools) {
        // Empties the pool's list before destroying anything, so the loop walks a separate list
        // that no other method can change.
        for (const Object& object : std::exchange(pool.unused, {})) {
            if (object) {
                object->Destroy();
            }
        }
    }
}

// Changes the first match only, searching the groups in the order below, and ignores an unknown
// name. The value is added, so 5 more on an amount of 10 gives 15. It affects the pool only if
// called before PoolFiller::Initialize reads the amounts.
void InitialPoolDatabase::TuneAmount(const std::string& templateName, int more) {
    for (std::vector<InitialPoolData>* group : {&Weapon, &Loot, &WeaponFX, &Bullet, &Other}) {
        const auto found = std::ranges::find(*group, templateName, &InitialPoolData::TemplateName);
        if (found != group->end()) {
            found->Amount += more;
            return;
        }
    }
}

void PoolFiller::Initialize() {
    _pool.WarmUp("Weapon", _initialPool.Weapon);
    _pool.WarmUp("Loot", _initialPool.Loot);
    _pool.WarmUp("WeaponFX", _initialPool.WeaponFX);
    _pool.WarmUp("Bullet", _initialPool.Bullet);
    _pool.WarmUp("Other", _initialPool.Other);
}

} // namespace shell
