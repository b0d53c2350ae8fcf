/*
 * Assembles an object out of visible pieces: each call creates a child, places and scales it
 * relative to the parent, then adds its mesh view.
 */
#pragma once

#include "platform/drawing/Views.h"

namespace platform {

/// Adds a child that shows a mesh.
inline SceneObject& AddPart(SceneObject& parent, const core::Vector3& position, const core::Vector3& size,
                            std::shared_ptr<const Mesh> mesh, const Material& material) {
    SceneObject& part = parent.AddChild("Shape");
    part.SetLocalPosition(position);
    part.SetLocalScale(size);
    part.Add<MeshView>(std::move(mesh), material);
    return part;
}

} // namespace platform
