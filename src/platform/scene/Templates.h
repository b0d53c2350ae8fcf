#pragma once

#include "platform/scene/SceneTree.h"

namespace platform {

/// Builds what is below and on a new object.
using Template = std::function<void(SceneObject&)>;

/// Object trees that are made in code, by name.
class Templates {
public:
    /// A name that is taken is given to the newer template.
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
    /// Null when there is none.
    const Template* Find(std::string_view name) const {
        const auto found = _templates.find(name);
        return found == _templates.end() ? nullptr : &found->second;
    }

    /// The object takes the template's name. Its hooks run once the whole tree stands. An unknown name is an error.
    SceneObject& Create(std::string_view name, SceneTree& tree) const { return Build(Find(name), tree.Add(name)); }
    SceneObject& Create(std::string_view name, SceneObject& parent) const {
        return Build(Find(name), parent.AddChild(name));
    }

    /// Creates the object below the parent, under any name.
    static SceneObject& Create(const Template& build, std::string_view name, SceneObject& parent) {
        return Build(&build, parent.AddChild(name));
    }

private:
    static SceneObject& Build(const Template* build, SceneObject& object);

    std::map<std::string, Template, std::less<>> _templates;
};

} // namespace platform
