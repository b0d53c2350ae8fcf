/*
 * Provides the scenery that several pages share: single shapes, cameras, and a yard with its own
 * sun. The yard brings no camera, so a page has to add one to see it.
 */
#include "gallery/Yard.h"

#include "core/math/QuaternionUtility.h"

namespace gallery {

using namespace platform;

SceneObject& AddShape(Parent parent, std::shared_ptr<const Mesh> mesh, const core::Vector3& position,
                      const core::Vector3& size, const Material& material) {
    SceneObject& shape = parent.object.AddChild("Shape");
    // Takes the parent's layer once; changing the parent's layer later isn't handled here.
    shape.SetLayer(parent.object.Layer());
    shape.SetLocalPosition(position);
    shape.SetLocalScale(size);
    shape.Add<MeshView>(std::move(mesh), material);
    return shape;
}

Camera& AddCamera(SceneTree& tree, const core::Vector3& position, const core::Vector3& degrees, float fieldOfView) {
    SceneObject& object = tree.Add("Camera");
    object.SetPositionAndRotation(position, core::QuaternionUtility::RotationYawPitchRollDeg(degrees));
    Camera& camera = object.Add<Camera>();
    camera.fieldOfView = fieldOfView;
    return camera;
}

void AddYard(SceneTree& tree) {
    SceneObject& yard = tree.Add("Yard");
    tree.Add("Sun").Add<Sun>().Object().SetRotation(core::QuaternionUtility::RotationYawPitchRollDeg({48, 35, 0}));
    AddShape(yard, Meshes::Box(), {0, -0.5f, 0}, {80, 1, 80}, {{0.78f, 0.76f, 0.72f}, Pattern::Grid});
    AddShape(yard, Meshes::Box(), {0, 3, 26}, {50, 6, 1}, {{0.55f, 0.52f, 0.47f}, Pattern::Grid});
    for (int i = 0; i < 7; ++i) {
        // The seven crates stand from x = -14 to x = 13, 4.5 metres apart.
        const float x = -14.0f + 4.5f * i;
        // The remainder runs through 0, 1, 2, 3 and starts over, which gives heights of 1.2, 1.7,
        // 2.2 and 2.7.
        const float height = 1.2f + 0.5f * (i * 5 % 4);
        // Half the height as y puts the crate on the ground. The depth cycles through 12, 15 and
        // 18, in front of the wall at 26.
        AddShape(yard, Meshes::Box(), {x, height / 2, 12.0f + 3 * (i % 3)}, {2, height, 2},
                 {i % 2 ? Color{0.30f, 0.42f, 0.55f} : Color{0.62f, 0.44f, 0.24f}});
    }
}

} // namespace gallery
