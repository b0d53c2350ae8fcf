#pragma once

#include "core/container/Container.h"
#include "net/sync/Conversions.h"
#include "server/room/BodyHistory.h"
#include "weapons/Aiming.h"

namespace server {

/// The aim of a client's player at the time of an attack.
struct ClientAim {
    core::Ray ray;
    int32_t seenTime = 0; // time of the match that was on the client's screen

    /// Returns nullopt if the message doesn't contain a valid ray.
    static std::optional<ClientAim> From(const net::PlayerClientDataDto& data) {
        const core::Ray ray = net::ProtocolExtensions::ToClient(data.Aim.value_or(net::RayDto()));
        const bool isValid = std::abs(ray.Direction.length() - 1) < 0.01f && std::isfinite(ray.Origin.length());
        return isValid ? std::optional(ClientAim{{ray.Origin, ray.Direction.normalized()}, data.SeenTime.value_or(0)})
                       : std::nullopt;
    }
    /// Makes the player's next attack follow the ray, and hit the others where the player has seen them.
    void Apply(core::Container& match, core::EntityId player) const {
        match.Get<weapons::IPlayerAimingController>().AimAlong(player, ray);
        match.Get<BodyHistory>().SetSeenTime(player, seenTime);
    }
};

} // namespace server
