#include "platform/scene/Templates.h"

namespace platform {

SceneObject& Templates::Build(std::string_view name, SceneObject& object) const {
    object.SetActive(false);
    try {
        const auto build = _templates.find(name);
        if (build == _templates.end()) {
            throw core::KeyNotFoundError("There is no template '" + std::string(name) + "'");
        }
        build->second(object);
    } catch (...) {
        object.Destroy();
        throw;
    }
    object.SetActive(true);
    return object;
}

} // namespace platform
