#pragma once

#include "core/entities/EntitiesContext.h"
#include "platform/host/Host.h"
#include "players/signals/PlayerSignalBus.h"
#include "sandbox/AimedAt.h"
#include "sandbox/Viewpoint.h"
#include "weapons/TargetCapture.h"

#include <deque>

namespace sandbox {

/// Crosshair, the values of oneself and of whom one looks at, who killed whom, and the keys. F2 hides the keys.
class Hud final : public platform::Component {
public:
    Hud(platform::Host& host, const Viewpoint& viewpoint, core::EntitiesContext& entities,
        players::IPlayerBusSubscriber& bus, const AimedAt& aimedAt, const weapons::ITargetCaptureController& capture);

    void OnUpdate(float deltaSeconds) override;
    void OnDraw(platform::DrawList& list) override;

private:
    struct Death {
        std::string killer;
        std::string victim;
        core::EPlayerTeam killerTeam;
        core::EPlayerTeam victimTeam;
        float seconds = 0; // since then
    };

    void OnDeath(const players::PlayerDeadSignal& signal);
    /// What can be done now.
    std::string Keys() const;
    std::string AbilityOf(core::EntityId id) const;
    std::string InHand(core::EntityId id) const;
    /// What the key for consumables uses, and how often or when.
    std::string Carried(core::EntityId id) const;
    void MarkLockedOn() const;
    void DrawCrosshair(platform::DrawList& list) const;
    void DrawPlayer(platform::DrawList& list, core::EntityId id, float side) const;
    void DrawDeaths(platform::DrawList& list) const;

    platform::Host& _host;
    const Viewpoint& _viewpoint;
    core::EntitiesContext& _entities;
    const AimedAt& _aimedAt;
    const weapons::ITargetCaptureController& _capture;
    std::deque<Death> _deaths; // the latest first
    std::string _ownKiller;
    float _hitSeconds = 1; // since one last hurt somebody
    bool _showsKeys = true;
    core::Lifetime _signals;
};

} // namespace sandbox
