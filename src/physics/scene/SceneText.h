#pragma once

#include "physics/scene/PhysSceneInfo.h"

#include <string>
#include <string_view>

/// Physics scenes as JSON text that people can change: one object, collider or material a line.
namespace physics::SceneText {

inline constexpr size_t LineDepth = 2; // of a core::JsonWriter

std::string Write(const PhysSceneInfo& scene);
/// Text that is no scene is an error that names the place; so is a collider of an unknown kind.
PhysSceneInfo Read(std::string_view text, std::string_view sourceName = "physics scene");

} // namespace physics::SceneText
