/*
 * Shows rows of things as a few merged meshes instead of one object per thing. AddThings finds the
 * kind of each thing, has it build the copies into a builder for solid or for thin kinds, and
 * finally hangs the finished meshes below the parent. PlacesOf and SizeOf work out where the
 * copies go and how large they are.
 */
#include "shell/scenery/Things.h"

#include "core/math/QuaternionUtility.h"
#include "platform/drawing/Views.h"

namespace shell {

std::vector<btTransform> PlacesOf(const SceneryThing& thing) {
    const core::Quaternion turn = core::QuaternionUtility::RotationYawPitchRollDeg({0, thing.Turn, 0});
    std::vector<btTransform> places;
    for (int i = 0; i < thing.Count; ++i) {
        // Step follows the parent's axes even if the thing is turned; a Count of 0 or less gives
        // no places.
        places.emplace_back(turn, ToVector(thing.At) + ToVector(thing.Step) * static_cast<float>(i));
    }
    return places;
}

core::Vector3 SizeOf(const SceneryThing& thing, const KitKind& kind) {
    core::Vector3 size = kind.size;
    for (int axis = 0; axis < 3; ++axis) {
        // An axis that is 0 or negative falls back to the kind's own size, independently of the
        // other two.
        size[axis] = thing.Size[axis] > 0 ? thing.Size[axis] : size[axis];
    }
    return size;
}

void AddThings(platform::SceneObject& parent, std::span<const SceneryThing> things) {
    const auto paint = [](const std::string& name) { return PaintOf(name.empty() ? "Stone" : name); };
    platform::MeshBuilder solid, thin;
    for (const SceneryThing& thing : things) {
        const KitKind& kind = KindOf(thing.Kind);
        platform::MeshBuilder& builder = kind.isThin ? thin : solid;
        for (const btTransform& place : PlacesOf(thing)) {
            // Must precede `build`, which adds its parts relative to this frame.
            builder.SetFrame(place);
            kind.build(builder, {SizeOf(thing, kind), paint(thing.Paint), paint(thing.Accent), thing.Text});
        }
    }
    const auto show = [&](const std::shared_ptr<const platform::Mesh>& mesh, float alpha, platform::Pattern pattern) {
        if (mesh) {
            parent.AddChild("Things").Add<platform::MeshView>(
                mesh, platform::Material{.color = {1, 1, 1, alpha}, .pattern = pattern, .isStill = true});
        }
    };
    constexpr float NoShadow = 0.995f;
    show(solid.TakePatterned(), 1, platform::Pattern::Painted);
    show(solid.TakePlain(), 1, platform::Pattern::Plain);
    show(thin.TakePatterned(), NoShadow, platform::Pattern::Painted);
    show(thin.TakePlain(), NoShadow, platform::Pattern::Plain);
}

} // namespace shell
