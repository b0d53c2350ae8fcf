#pragma once

#include "bots/AiComponent.h"
#include "core/math/QuaternionUtility.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "weapons/aiming/VisionCones.h"

namespace bots {

/// Returns a ray from the player's feet in the direction the body faces.
inline core::Ray FacingOf(const physics::PhysTransform& player) {
    return {player.Position(), core::QuaternionUtility::Rotate(player.Rotation(), {0, 0, 1})};
}

/// Returns a bot's field of view, which has unlimited range. Its apex is one metre in front of the bot.
inline weapons::HorizontalVisionCone ViewOf(const AiComponent& bot) {
    return {bot.CurrentProperties.VisionFovAngle, FacingOf(*bot.Transform), -1};
}

/// Returns the muzzle's position when the player aims. Bots also see from there, so that they can see what they can
/// hit.
inline core::Vector3 AimingMuzzleOf(const physics::PhysTransform& player, const players::BodySettings& settings) {
    return player.Position() + core::QuaternionUtility::Rotate(player.Rotation(), settings.AimingMuzzlePosition);
}

/// Returns the point that others aim at, above a player's feet.
inline core::Vector3 AimPointOver(const core::Vector3& feet, const players::BodySettings& settings) {
    return feet + core::Vector3(0, settings.CharacterAimHeight, 0);
}

} // namespace bots
