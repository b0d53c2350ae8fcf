#pragma once

#include "physics/scene/PhysSceneInfo.h"

#include <string>
#include <string_view>

/// Physics scenes as editable JSON text, with one object, collider or material per line.
namespace physics::SceneText {

inline constexpr size_t LineDepth = 2; // for core::JsonWriter: anything nested deeper stays on one line

std::string Write(const PhysSceneInfo& scene);
/// Throws an error if the text isn't a valid scene. Syntax errors and wrong types include their position.
PhysSceneInfo Read(std::string_view text, std::string_view sourceName = "physics scene");
/// Returns the mistakes that would spoil a map, each with its wall and line. `scene` must have been read from `text`.
std::vector<std::string> FindWallMistakes(std::string_view text, const PhysSceneInfo& scene);

} // namespace physics::SceneText
