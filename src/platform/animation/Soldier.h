#pragma once

#include "platform/animation/Ragdoll.h"
#include "platform/drawing/Color.h"

// The bodies of our toy soldiers, for Templates or any empty object. Parts are found by name; clips move the same
// names.

namespace platform {

/// For how far away it is made: what is seen large has rounder edges.
enum class Detail { Far, Close };

/// Stands on its object's place and looks along it. "Grip" holds both hands and what they carry.
void BuildSoldier(SceneObject& figure, const Color& team, Detail detail = Detail::Far);

/// Lets a soldier fall in that world, once its Ragdoll is enabled.
Ragdoll& AddRagdoll(SceneObject& soldier, RagdollWorld& world);

/// The arms as their owner sees them; the object is the eye.
void BuildArms(SceneObject& eye, const Color& team);

/// A rifle with its handle at the object's place, for a "Grip". Its "Muzzle" looks along the barrel.
void BuildRifle(SceneObject& weapon, Detail detail = Detail::Far);

/// A knife that looks along its object, for a "RightHand".
void BuildKnife(SceneObject& weapon, Detail detail = Detail::Far);

} // namespace platform
