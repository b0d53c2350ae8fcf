/*
 * Merges props into at most four meshes below a parent object. AddProps looks up the kind of a
 * placement, lets it build each copy of the row into one of two shared builders, and takes the
 * meshes when all props are in. TransformsOf and SizeOf resolve a placement's row and size.
 */
#include "shell/scenery/PropPlacements.h"

#include "core/math/QuaternionUtility.h"
#include "platform/drawing/Views.h"

namespace shell {

std::vector<btTransform> TransformsOf(const PropPlacement& placement) {
    const core::Quaternion turn = core::QuaternionUtility::RotationYawPitchRollDeg({0, placement.Turn, 0});
    std::vector<btTransform> transforms;
    for (int i = 0; i < placement.Count; ++i) {
        // Step is not rotated by Turn: with At x = 1, Step x = 2 and Count 3, the props stand at x
        // = 1, 3 and 5 whatever their turn.
        transforms.emplace_back(turn, ToVector(placement.At) + ToVector(placement.Step) * static_cast<float>(i));
    }
    return transforms;
}

core::Vector3 SizeOf(const PropPlacement& placement, const PropKind& kind) {
    core::Vector3 size = kind.size;
    for (int axis = 0; axis < 3; ++axis) {
        // Decided per axis: Size {0, 3, 0} for a kind of {7, 30, 7} gives {7, 3, 7}.
        size[axis] = placement.Size[axis] > 0 ? placement.Size[axis] : size[axis];
    }
    return size;
}

void AddProps(platform::SceneObject& parent, std::span<const PropPlacement> placements) {
    const auto paint = [](const std::string& name) { return PaintOf(name.empty() ? "Stone" : name); };
    platform::MeshBuilder solid, thin;
    for (const PropPlacement& placement : placements) {
        const PropKind& kind = KindOf(placement.Kind);
        // Thin props are collected apart because their meshes get a different alpha below.
        platform::MeshBuilder& builder = kind.isThin ? thin : solid;
        for (const btTransform& transform : TransformsOf(placement)) {
            builder.SetFrame(transform);
            kind.build(builder,
                       {SizeOf(placement, kind), paint(placement.Paint), paint(placement.Accent), placement.Text});
        }
    }
    const auto show = [&](const std::shared_ptr<const platform::Mesh>& mesh, float alpha, platform::Pattern pattern) {
        if (mesh) {
            parent.AddChild("Things").Add<platform::MeshView>(
                mesh, platform::Material{.color = {1, 1, 1, alpha}, .pattern = pattern, .isStatic = true});
        }
    };
    constexpr float NoShadow = 0.995f;
    show(solid.TakePatterned(), 1, platform::Pattern::Painted);
    show(solid.TakePlain(), 1, platform::Pattern::Plain);
    show(thin.TakePatterned(), NoShadow, platform::Pattern::Painted);
    show(thin.TakePlain(), NoShadow, platform::Pattern::Plain);
}

} // namespace shell
