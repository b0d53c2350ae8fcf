#pragma once

#include "bots/AiComponent.h"
#include "core/math/QuaternionUtility.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "weapons/aiming/VisionCones.h"

namespace bots {

/// The line from the feet to where the body faces.
inline core::Ray FacingOf(const physics::PhysTransform& player) {
    return {player.Position(), core::QuaternionUtility::Rotate(player.Rotation(), {0, 0, 1})};
}

/// What a bot has in view, however far away. It begins a metre before the bot.
inline weapons::HorizontalVisionCone ViewOf(const AiComponent& bot) {
    return {bot.CurrentProperties.VisionFovAngle, FacingOf(*bot.Transform), -1};
}

/// Where a weapon is held that is aimed there: what it can shoot at, a bot can see.
inline core::Vector3 AimingMuzzleOf(const physics::PhysTransform& player, const players::BodySettings& settings) {
    return player.Position() + core::QuaternionUtility::Rotate(player.Rotation(), settings.AimingMuzzlePosition);
}

/// Where a player is aimed at.
inline core::Vector3 AimPointOver(const core::Vector3& feet, const players::BodySettings& settings) {
    return feet + core::Vector3(0, settings.CharacterAimHeight, 0);
}

} // namespace bots
