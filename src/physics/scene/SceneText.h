#pragma once

#include "physics/scene/PhysSceneInfo.h"

#include <string>
#include <string_view>

/// Physics scenes as JSON text in one line, for looking at them and for tools.
namespace physics::SceneText {

std::string Write(const PhysSceneInfo& scene);
/// Text that is no scene is an error that names the place; so is a collider of an unknown kind.
PhysSceneInfo Read(std::string_view text);

} // namespace physics::SceneText
