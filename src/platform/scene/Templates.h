#pragma once

#include "platform/scene/SceneTree.h"

namespace platform {

/// Builds the components and children of a new object.
using Template = std::function<void(SceneObject&)>;

/// Object trees that are built in code, by name.
class Templates {
public:
    /// Replaces any template with the same name.
    void Register(std::string_view name, Template build) {
        _templates.insert_or_assign(std::string(name), std::move(build));
    }
    bool Has(std::string_view name) const { return _templates.contains(name); }
    std::vector<std::string> Names() const {
        std::vector<std::string> names;
        for (const auto& [name, build] : _templates) {
            names.push_back(name);
        }
        return names;
    }
    /// Returns null if there is no such template.
    const Template* Find(std::string_view name) const {
        const auto found = _templates.find(name);
        return found == _templates.end() ? nullptr : &found->second;
    }

    /// Creates an object with the name of the template. Hooks only run once the whole tree is complete. Throws if the
    /// name is unknown.
    SceneObject& Create(std::string_view name, SceneTree& tree) const { return Build(Find(name), tree.Add(name)); }
    SceneObject& Create(std::string_view name, SceneObject& parent) const {
        return Build(Find(name), parent.AddChild(name));
    }

    /// Creates an object below the parent from a template that isn't registered. It can have any name.
    static SceneObject& Create(const Template& build, std::string_view name, SceneObject& parent) {
        return Build(&build, parent.AddChild(name));
    }

private:
    static SceneObject& Build(const Template* build, SceneObject& object);

    std::map<std::string, Template, std::less<>> _templates;
};

} // namespace platform
