#pragma once

#include "core/math/CustomCurve.h"
#include "core/math/Vectors.h"
#include "inventory/ItemKinds.h"
#include "platform/drawing/Views.h"
#include "players/registry/Players.h"
#include "weapons/Arms.h"

#include <optional>
#include <string_view>

// The views of weapons in players' hands.

namespace battle {

struct BodyView;

/// A weapon's recoil, relative to its grip.
struct WeaponRecoilSettings {
    core::CustomCurve Curve; // strength of the recoil over time; both from 0 to 1
    float Seconds = 0;
    core::Vector3 Offset;
    core::Vector3 Rotation; // degrees: pitch, yaw, roll

    /// Returns the strength of the recoil at this time after a shot.
    float At(float seconds) const { return seconds < 0 || seconds > Seconds ? 0 : Curve.Evaluate(seconds / Seconds); }
};

/// Adjustments to the animations for holding a particular weapon.
struct WeaponIKInfo {
    core::Vector3 RightHandPosOffset; // relative to the weapon
    core::Vector3 LeftHandPosOffset;
    // Points in the direction of fire; null if the weapon can't be aimed.
    platform::Handle<platform::SceneObject> AimTransform;
    WeaponRecoilSettings Recoil;
    std::string_view Reloading = "Reload Ammo Left"; // animation of the first-person arms
};

/// The visible model of a weapon, with its effects.
class IWeaponView {
public:
    virtual ~IWeaponView() = default;
    /// Returns the muzzle, or null for melee weapons.
    virtual platform::SceneObject* Muzzle() const = 0;
    virtual platform::SceneObject* CaseEjector() const = 0;
    virtual const std::vector<platform::MeshView*>& Renderers() const = 0;
    virtual const WeaponIKInfo& IKInfo() const = 0;
    /// Returns the fitted attachment of this type, or null if there is none.
    virtual platform::SceneObject* Attachment(inventory::EAttachmentType type) const = 0;
    /// Shows a single round in the hand while loading a gun without a magazine. Null hides it.
    virtual void ShowRound(const platform::SceneObject* hand) = 0;
    /// Shows the muzzle flash at this scale.
    virtual void ShowShot(float scale) = 0;
    /// Shows the trail of a melee attack, or hides it if the visibility, from 0 to 1, is low.
    virtual void ShowMeleeAttackTrail(float visibility) = 0;
};

/// Returns the renderers of the player's weapon in both first and third person, because the view may change at any
/// time.
std::vector<platform::MeshView*> WeaponRenderersOf(const BodyView& view);

class IWeaponViewProvider {
public:
    virtual ~IWeaponViewProvider() = default;
    /// Returns the view of the weapon that is currently visible in a player's hands, or null if there is none.
    virtual IWeaponView* GetWeaponView(core::EntityId playerId) const = 0;
};

class IWeaponViewSpawner {
public:
    virtual ~IWeaponViewSpawner() = default;
    /// Shows the player's current weapon.
    virtual void SpawnWeapon(core::EntityId playerId) = 0;
    virtual void DespawnWeapon(core::EntityId playerId) = 0;
};

/// Shows the local player's first-person arms. Does nothing for other players.
class IWeaponHandsViewSpawner {
public:
    virtual ~IWeaponHandsViewSpawner() = default;
    virtual void SpawnHands(core::EntityId playerId) = 0;
    virtual void DespawnHands(core::EntityId playerId) = 0;
};

class IPlayerViewsVisibilityHelper {
public:
    virtual ~IPlayerViewsVisibilityHelper() = default;
    /// Shows a player in first or third person.
    virtual void UpdateVisibility(core::EntityId playerId, weapons::EArmsType armsType) = 0;
};

/// Makes the first-person arms lag behind the camera, and bob when the player moves up or down.
class ISpringRotation {
public:
    virtual ~ISpringRotation() = default;
    /// Sets the object that sways relative to its parent.
    virtual void SetTransform(platform::SceneObject& transform) = 0;
};

} // namespace battle
