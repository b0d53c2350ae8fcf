#pragma once

#include "battle/cameras/Cameras.h"
#include "battle/players/LocalPlayer.h"
#include "debugging/BotGizmos.h"
#include "weapons/Aiming.h"
#include "weapons/AimingAssist.h"
#include "weapons/Bullets.h"
#include "weapons/Weapons.h"
#include "weapons/WeaponsSettings.h"

// Gizmos for aiming, aim assist and grenade throws.

namespace debugging {

/// Draws a player's aim ray and the point it hits. Can also draw bullets, magnetism and the spread cone.
class PlayerAimingDebugGizmo final : public core::Implements<IDebugGizmo, weapons::IBulletLaunchListener,
                                                             weapons::IBulletContactHandler, core::IUpdatable> {
public:
    PlayerAimingDebugGizmo(const weapons::ITargetsInAimController& targets,
                           const weapons::IPlayerAimingController& aiming,
                           const weapons::IBulletMagnetismController* magnetism, core::EntitiesContext& entities,
                           const DebugPlayersController& players, platform::DebugLines& lines)
        : _targets(targets),
          _aiming(aiming),
          _magnetism(magnetism),
          _entities(entities),
          _players(players),
          _lines(lines),
          _pen(lines) {}

    std::string Name() const override { return "Player Aiming"; }
    void OnGizmo() override;
    void OnBulletLaunch(const weapons::BulletLaunchSignal& signal) override;
    void OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) override;
    /// Draws each new shot that the server reports, if DrawServerBulletsGizmos is set.
    void Update(float deltaTime) override;

    bool DrawCone = false;
    bool DrawCameraRay = true;
    bool DrawMagneticTarget = false;
    bool DrawBulletsGizmos = false;       // draws bullets even while this gizmo is disabled
    bool DrawServerBulletsGizmos = false; // drawn even while the gizmo is disabled

private:
    void Draw(const players::Player& player);
    void Ray(const core::Ray& ray, float length, const platform::Color& color, float seconds = 0);

    const weapons::ITargetsInAimController& _targets;
    const weapons::IPlayerAimingController& _aiming;
    const weapons::IBulletMagnetismController* _magnetism;
    core::EntitiesContext& _entities;
    const DebugPlayersController& _players;
    platform::DebugLines& _lines;
    GroundPen _pen;
    core::Dictionary<core::EntityId, core::Vector3> _receivedShots; // direction of each player's last shot
};

/// Draws the aim assist of the local player: a marker over each enemy in its zones, and the zones themselves.
class AimingAssistDrawing {
public:
    AimingAssistDrawing(core::EntitiesContext& entities, const battle::ILocalPlayerProvider& localPlayer,
                        const battle::ICameraSwitchController& cameras, const weapons::IAimingZonesController& zones,
                        platform::DebugLines& lines)
        : _entities(entities), _localPlayer(localPlayer), _cameras(cameras), _zones(zones), _pen(lines) {}

    void Draw(bool showsCones, bool showsSpheres);

private:
    void MarkAbove(core::EntityId player, float height, float radius, const platform::Color& color);

    core::EntitiesContext& _entities;
    const battle::ILocalPlayerProvider& _localPlayer;
    const battle::ICameraSwitchController& _cameras;
    const weapons::IAimingZonesController& _zones;
    GroundPen _pen;
};

class AimingAssistDebugGizmo final : public core::Implements<IDebugGizmo> {
public:
    explicit AimingAssistDebugGizmo(AimingAssistDrawing& drawing) : _drawing(drawing) {}

    std::string Name() const override { return "Aiming Assist"; }
    void OnGizmo() override { _drawing.Draw(true, true); }

private:
    AimingAssistDrawing& _drawing;
};

/// Draws the flat and the steep trajectory of a grenade to the point that a player is looking at. Draws nothing if the
/// point is out of reach.
class ThrowDebugGizmo final : public core::Implements<IDebugGizmo> {
public:
    ThrowDebugGizmo(const DebugPlayersController& players, core::EntitiesContext& entities,
                    const weapons::WeaponsSettings& settings, platform::DebugLines& lines)
        : _players(players), _entities(entities), _settings(settings), _lines(lines) {}

    std::string Name() const override { return "Throw"; }
    void OnGizmo() override;

private:
    const DebugPlayersController& _players;
    core::EntitiesContext& _entities;
    const weapons::WeaponsSettings& _settings;
    platform::DebugLines& _lines;
};

} // namespace debugging
