/*
 * Fills a new object while it is inactive, then activates it; a missing template or throwing
 * builder gets it destroyed and rethrows.
 */
#include "platform/scene/Templates.h"

namespace platform {

SceneObject& Templates::Build(const Template* build, SceneObject& object) {
    object.SetActive(false);
    try {
        if (!build) {
            throw core::KeyNotFoundError("There is no template '" + object.Name() + "'");
        }
        (*build)(object);
    } catch (...) {
        object.Destroy();
        throw;
    }
    object.SetActive(true);
    return object;
}

} // namespace platform
