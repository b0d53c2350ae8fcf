#include "shell/resources/TemplatesPool.h"

#include "core/logging/Logger.h"
#include "core/text/StringExtensions.h"

namespace shell {

/// Stores the template's name on each pooled object, because objects may be renamed.
class TemplatesPool::PoolTag final : public platform::Component {
public:
    explicit PoolTag(std::string name) : templateName(std::move(name)) {}

    const std::string templateName;
    bool isUnused = false;
};

TemplatesPool::TemplatesPool(platform::Host& host, const PoolDatabase& database)
    : _database(database), _root(host.Tree().Add("TemplatesPool")), _runtime(_root.AddChild("Runtime")) {}

TemplatesPool::Shelf& TemplatesPool::ShelfOf(std::string_view name) {
    const auto found = _shelves.find(name);
    return found != _shelves.end() ? found->second : _shelves[std::string(name)];
}

platform::SceneObject& TemplatesPool::GroupOf(const std::string& groupName) {
    const auto found = std::ranges::find(_root.Children(), groupName, [](const auto& child) { return child->Name(); });
    return found != _root.Children().end() ? **found : _root.AddChild(groupName);
}

platform::SceneObject& TemplatesPool::Make(const std::string& name, const platform::Template* build,
                                           platform::SceneObject& parent) {
    const platform::Template withTicket = [&](platform::SceneObject& object) {
        object.Add<PoolTag>(name);
        if (build) {
            (*build)(object);
        }
    };
    platform::SceneObject& made = platform::Templates::Create(withTicket, name, parent);
    OnTemplateInstantiate(name);
    return made;
}

platform::SceneObject& TemplatesPool::Spawn(std::string_view name) {
    for (std::vector<Object>& unused = ShelfOf(name).unused; !unused.empty();) {
        const Object last = std::move(unused.back());
        unused.pop_back();
        if (last) { // null if the object was destroyed while unused
            last->Get<PoolTag>().isUnused = false;
            last->SetActive(true);
            return *last;
        }
    }
    const std::string templateName(name);
    const platform::Template* build = _database.Find(templateName);
    if (!build) {
        core::Logger::LogError("The pool has no template '{0}'", templateName);
    }
    return Make(templateName, build, _runtime);
}

void TemplatesPool::Despawn(platform::SceneObject& sceneObject) {
    PoolTag* ticket = sceneObject.Find<PoolTag>();
    if (!ticket) {
        ticket = &sceneObject.Add<PoolTag>(sceneObject.Name());
    }
    if (std::exchange(ticket->isUnused, true)) {
        return;
    }
    Shelf& shelf = ShelfOf(ticket->templateName);
    sceneObject.SetParent(shelf.parent ? shelf.parent.Get() : &_runtime, platform::KeepPose::Local);
    sceneObject.SetLocalPosition({});
    shelf.unused.emplace_back(sceneObject);
    sceneObject.SetActive(false);
}

size_t TemplatesPool::ObjectsInPool() const {
    size_t count = 0;
    for (const auto& [name, shelf] : _shelves) {
        count += std::ranges::count_if(shelf.unused, [](const Object& object) { return bool(object); });
    }
    return count;
}

void TemplatesPool::WarmUp(const std::string& groupName, const std::vector<InitialPoolData>& datas) {
    std::vector<std::string> missing;
    for (const InitialPoolData& data : datas) {
        const platform::Template* build = _database.Find(data.TemplateName);
        if (!build) {
            missing.push_back(data.TemplateName);
            continue;
        }
        Shelf& shelf = ShelfOf(data.TemplateName);
        if (!shelf.parent) {
            shelf.parent = GroupOf(groupName).AddChild(data.TemplateName);
        }
        for (int i = 0; i < data.Amount; ++i) {
            Despawn(Make(data.TemplateName, build, *shelf.parent));
        }
    }
    if (!missing.empty()) {
        core::Logger::LogWarning("The pool has no templates for {0}: {1}", groupName, core::Join(missing, ", "));
    }
}

void TemplatesPool::Dispose() {
    for (auto& [name, shelf] : _shelves) {
        for (const Object& object : std::exchange(shelf.unused, {})) {
            if (object) {
                object->Destroy();
            }
        }
    }
}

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
