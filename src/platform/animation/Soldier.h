#pragma once

#include "platform/animation/Ragdoll.h"
#include "platform/drawing/Color.h"

// The bodies of our toy soldiers, for Templates or any empty object. Parts are found by name; clips move the same
// names.

namespace platform {

/// Stands on its object's place and looks along it. "Grip" holds both hands and what they carry.
void BuildSoldier(SceneObject& figure, const Color& team);

/// Lets a soldier fall in that world, once its Ragdoll is enabled.
Ragdoll& AddRagdoll(SceneObject& soldier, RagdollWorld& world);

/// The arms as their owner sees them; the object is the eye.
void BuildArms(SceneObject& eye, const Color& team);

/// A rifle with its handle at the object's place, for a "Grip". Its "Muzzle" looks along the barrel. Finer
/// when its owner is the one who sees it.
void BuildRifle(SceneObject& weapon, bool isClose = false);

} // namespace platform
