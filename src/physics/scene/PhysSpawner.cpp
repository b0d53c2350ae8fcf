#include "physics/scene/PhysSpawner.h"

#include "core/Errors.h"
#include "physics/PhysWorld.h"
#include "physics/scene/BinaryWriterEngineExt.h"
#include "physics/scene/SceneText.h"

#include <boost/algorithm/string/replace.hpp>

namespace physics {

/// Returns the name of the physics template for the view with this name. The two names only differ for arms, and for
/// copies of views, which have "(Clone)" in their names.
static std::string TemplateName(std::string name) {
    if (name.starts_with("Arms.")) {
        boost::replace_all(name, "Arms.", "Arm_Character_");
        boost::replace_all(name, "Skin", "");
    }
    boost::replace_all(name, "(Clone)", "");
    return name;
}

PhysTransforms PhysSpawner::SpawnScene(const PhysSceneInfo& scene) {
    return _world.AddScene(scene);
}

PhysTransforms PhysSpawner::SpawnScene(std::string_view text) {
    return SpawnScene(SceneText::Read(text));
}

PhysSceneInfo PhysSpawner::SpawnSerializedTemplate(std::string name) const {
    const PhysSerializedTemplate* found = _settings.GetSerializedTemplate(TemplateName(name));
    if (!found) {
        throw core::KeyNotFoundError("There is no physics template " + name + " and no default one.");
    }
    return BinaryWriterEngineExt::ReadSceneInfo(found->_value);
}

} // namespace physics
