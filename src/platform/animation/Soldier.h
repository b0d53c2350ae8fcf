#pragma once

#include "platform/animation/Ragdoll.h"
#include "platform/drawing/Color.h"

#include <optional>

// The bodies of our toy soldiers, for Templates or any empty object. Parts are found by name; clips move the same
// names.

namespace platform {

/// The distance for which a figure is made: what is seen large has rounder edges.
enum class Detail { Far, Close };

/// Stands on its object's place and looks along it. "Grip" holds both hands and what they carry.
/// The skin names its head; one that nobody knows has the usual.
void BuildSoldier(SceneObject& figure, const Color& team, Detail detail = Detail::Far, std::string_view skin = {});

/// Dyes a soldier or arms anew.
void SetTeamColor(const SceneObject& figure, const Color& team);

/// Lets a soldier fall in that world, once its Ragdoll is enabled.
Ragdoll& AddRagdoll(SceneObject& soldier, RagdollWorld& world);

/// The arms as their owner sees them; the object is the eye.
void BuildArms(SceneObject& eye, const Color& team);

enum class Held { Nothing, Gun, Blade };
/// Closes the hands of such arms around it.
void CloseHands(const SceneObject& arms, Held held);

/// A weapon with its handle at the object's place, that looks along it: for a "Grip", or a blade for a "RightHand".
/// Guns have a "Muzzle" and a "CaseEjector". It has the name of its item, "Weapon.FX200"; one without a shape of its
/// own looks like a rifle. What is carried, thrown and worn is built alike, and so is what has no item: what flies, as
/// "Rocket", and what guns are loaded with, as "Warhead", "Cartridges" and "Shell".
/// All of them stand in Weapons.cpp.
void BuildWeapon(SceneObject& weapon, std::string_view kind, Detail detail = Detail::Far);

/// Whether that kind of weapon can show the part in that slot. Without a name, whether it has a usual one there.
bool HasWeaponPart(std::string_view kind, std::string_view slot, std::string_view part);
/// Shows a part in one of the weapon's slots ("Optic", "Muzzle", ...), or the usual one when the part has no name.
/// False when there is no such part.
bool FitWeapon(const SceneObject& weapon, std::string_view slot, std::string_view part);
/// The paints stand in `data/Figures/Paints.json`; without a name it gets its own colours back. False when there is no
/// such paint.
bool PaintWeapon(const SceneObject& weapon, std::string_view paint);
/// Nothing when there is no such paint.
std::optional<Color> ColorOfPaint(std::string_view paint);
/// What is shown in the slot, or null.
SceneObject* FindWeaponPart(const SceneObject& weapon, std::string_view slot);

} // namespace platform
