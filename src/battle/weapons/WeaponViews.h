#pragma once

#include "core/math/CustomCurve.h"
#include "core/math/Vectors.h"
#include "inventory/ItemKinds.h"
#include "platform/drawing/Views.h"
#include "players/registry/Players.h"
#include "weapons/Arms.h"

#include <optional>
#include <string_view>

// What shows the weapons that players hold.

namespace battle {

struct BodyView;

/// How a weapon kicks in the hands, as their grip sees it.
struct WeaponRecoilSettings {
    core::CustomCurve Curve; // the part of the kick, over the part of its time
    float Seconds = 0;
    core::Vector3 Offset;
    core::Vector3 Rotation; // degrees: pitch, yaw, roll

    /// The part of the kick at that time after a shot.
    float At(float seconds) const { return seconds < 0 || seconds > Seconds ? 0 : Curve.Evaluate(seconds / Seconds); }
};

/// How hands hold a weapon, besides what the motions say.
struct WeaponIKInfo {
    core::Vector3 RightHandPosOffset; // as the weapon sees them
    core::Vector3 LeftHandPosOffset;
    platform::Handle<platform::SceneObject> AimTransform; // looks where the weapon points; without it nobody aims
    WeaponRecoilSettings Recoil;
    std::string_view Reloading = "Reload Ammo Left"; // the own arms' motion
};

/// What anything that shows a weapon offers.
class IWeaponView {
public:
    virtual ~IWeaponView() = default;
    /// The muzzle; null for blades.
    virtual platform::SceneObject* Muzzle() const = 0;
    virtual platform::SceneObject* CaseEjector() const = 0;
    virtual const std::vector<platform::MeshView*>& Renderers() const = 0;
    virtual const WeaponIKInfo& IKInfo() const = 0;
    /// The part that is fitted in that place, or null.
    virtual platform::SceneObject* Attachment(inventory::EAttachmentType type) const = 0;
    /// Shows what a gun without a magazine is loaded with, in that hand; null once it is in the gun.
    virtual void ShowRound(const platform::SceneObject* hand) = 0;
    /// The flash at the muzzle, made larger or smaller.
    virtual void ShowShot(float scale) = 0;
    /// Shows the trail of a blow, from 0 to 1, while it is struck.
    virtual void ShowMeleeAttackTrail(float visibility) = 0;
};

/// The renderers of what the player holds, as it is seen from the eyes and from elsewhere: the view may change at any
/// time.
std::vector<platform::MeshView*> WeaponRenderersOf(const BodyView& view);

class IWeaponViewProvider {
public:
    virtual ~IWeaponViewProvider() = default;
    /// The view of the weapon that the local player sees in that player's hands; null when there is none.
    virtual IWeaponView* GetWeaponView(core::EntityId playerId) const = 0;
};

class IWeaponViewSpawner {
public:
    virtual ~IWeaponViewSpawner() = default;
    /// Shows what the player holds now.
    virtual void SpawnWeapon(core::EntityId playerId) = 0;
    virtual void DespawnWeapon(core::EntityId playerId) = 0;
};

/// Shows the own hands. Does nothing for others than the local player.
class IWeaponHandsViewSpawner {
public:
    virtual ~IWeaponHandsViewSpawner() = default;
    virtual void SpawnHands(core::EntityId playerId) = 0;
    virtual void DespawnHands(core::EntityId playerId) = 0;
};

class IPlayerViewsVisibilityHelper {
public:
    virtual ~IPlayerViewsVisibilityHelper() = default;
    /// Shows a player as seen through its own eyes, or as others see it.
    virtual void UpdateVisibility(core::EntityId playerId, weapons::EArmsType armsType) = 0;
};

/// Lets the own arms sway behind the look, and bob with rises and falls.
class ISpringRotation {
public:
    virtual ~ISpringRotation() = default;
    /// Sets what sways against its parent.
    virtual void SetTransform(platform::SceneObject& transform) = 0;
};

} // namespace battle
