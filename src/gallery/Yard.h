/*
 * Declares helpers with which pages assemble simple 3D scenes.
 */
#pragma once

#include "platform/drawing/Views.h"
#include "platform/scene/SceneTree.h"
#include "platform/ui/Build.h"

namespace gallery {

// The position and size are relative to the parent, and the shape is put on the parent's layer.
platform::SceneObject& AddShape(platform::Parent parent, std::shared_ptr<const platform::Mesh> mesh,
                                const core::Vector3& position, const core::Vector3& size,
                                const platform::Material& material);
// In `degrees`, a positive x tilts the view down: 90 looks straight down.
platform::Camera& AddCamera(platform::SceneTree& tree, const core::Vector3& position, const core::Vector3& degrees,
                            float fieldOfView = 60);

/// Adds a bright yard with a wall and crates.
void AddYard(platform::SceneTree& tree);

} // namespace gallery
