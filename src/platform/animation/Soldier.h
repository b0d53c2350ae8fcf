#pragma once

#include "platform/animation/Ragdoll.h"
#include "platform/drawing/Color.h"

#include <optional>

// Builds the game's toy soldiers, first-person arms and weapons below an empty object. Parts are found by name, and
// animation clips use the same names.

namespace platform {

/// The viewing distance that a figure is built for. Figures for close-ups have rounder edges.
enum class Detail { Far, Close };

/// Builds a soldier that stands at the object's origin and faces forwards. Both hands and the weapon are attached to
/// the part "Grip". The skin selects the head; an unknown skin gets the standard one.
void BuildSoldier(SceneObject& figure, const Color& team, Detail detail = Detail::Far, std::string_view skin = {});

/// Recolours a soldier or a pair of arms.
void SetTeamColor(const SceneObject& figure, const Color& team);

/// Adds a ragdoll to a soldier. Once enabled, it makes the soldier fall in that world.
Ragdoll& AddRagdoll(SceneObject& soldier, RagdollWorld& world);

/// Builds the arms for the first-person view below an object at the camera's position.
void BuildArms(SceneObject& eye, const Color& team);

enum class Held { Nothing, Gun, Blade };
/// Poses the hands of first-person arms for the kind of weapon that they hold.
void PoseHands(const SceneObject& arms, Held held);

/// Builds a weapon with its handle at the object's origin, pointing forwards. Attach guns to a "Grip" and blades to a
/// "RightHand". Guns have a "Muzzle" and a "CaseEjector". `kind` is the name of the item, e.g. "Weapon.FX200"; a weapon
/// without a shape of its own looks like a rifle. This also builds consumables and armour, and objects that aren't
/// items: projectiles ("Rocket") and the rounds that guns are loaded with ("Warhead", "Cartridges", "Shell"). All
/// shapes are defined in Weapons.cpp.
void BuildWeapon(SceneObject& weapon, std::string_view kind, Detail detail = Detail::Far);

/// Whether this kind of weapon has the part for that slot. If `part` is empty: whether the slot has a default part.
bool HasWeaponPart(std::string_view kind, std::string_view slot, std::string_view part);
/// Shows a part in one of the weapon's slots ("Optic", "Muzzle", ...), or the default part if `part` is empty. Returns
/// false if the weapon has no such part.
bool FitWeapon(const SceneObject& weapon, std::string_view slot, std::string_view part);
/// Applies a skin from `data/Figures/Paints.json`, or restores the weapon's own colours if `paint` is empty. Returns
/// false if there is no such skin.
bool PaintWeapon(const SceneObject& weapon, std::string_view paint);
/// Returns the colour of a weapon skin, or nullopt if there is no such skin.
std::optional<Color> ColorOfPaint(std::string_view paint);
/// Returns the part shown in the slot, or null if there is none.
SceneObject* FindWeaponPart(const SceneObject& weapon, std::string_view slot);

} // namespace platform
