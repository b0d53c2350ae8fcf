#pragma once

#include "bots/AiComponent.h"
#include "bots/navigation/MapNavMesh.h"
#include "bots/senses/SensoryMemory.h"
#include "bots/steering/Steering.h"
#include "core/math/Geometry.h"
#include "core/time/HostClock.h"
#include "debugging/DebugTools.h"
#include "physics/queries/IPhysAPI.h"
#include "platform/drawing/DebugLines.h"
#include "players/bodies/Body.h"

// Gizmos for the senses, decisions and movement of bots.

namespace debugging {

/// Draws debug shapes. Flat shapes are raised a little, so that the floor doesn't hide them.
class GroundPen {
public:
    explicit GroundPen(platform::DebugLines& lines) : _lines(lines) {}

    void Line(const core::Vector3& from, const core::Vector3& to, const platform::Color& color, float seconds = 0);
    /// Draws a line with a knot about every metre.
    void Rope(const core::Vector3& from, const core::Vector3& to, const platform::Color& color);
    void Arrow(const core::Vector3& from, const core::Vector3& to, const platform::Color& color, float seconds = 0);
    void Circle(const core::Vector3& center, float radius, const platform::Color& color);
    /// Draws a horizontal wedge with an opening angle of `degrees`. Its tip is `behind` metres behind the point.
    void Cone(const core::Vector3& point, const core::Vector3& forward, float degrees, float behind, float length,
              const platform::Color& color);
    /// Draws a wedge in any plane. `middle` is its centre line; the two sides are rotated from there about `axis`.
    void Wedge(const core::Ray& middle, const core::Vector3& axis, float degrees, float length,
               const platform::Color& color);
    void Sphere(const core::Vector3& center, float radius, const platform::Color& color, float seconds = 0);
    /// Draws a round cone in any direction, with an opening angle of `degrees`.
    void Beam(const core::Ray& ray, float degrees, float length, const platform::Color& color);
    /// Draws an upright capsule whose lowest point is at `feet`.
    void Capsule(const core::Vector3& feet, float radius, const platform::Color& color);
    void Label(const core::Vector3& position, const std::string& text, const platform::Color& color) {
        _lines.AddLabel(position, text, color);
    }

private:
    platform::DebugLines& _lines;
};

/// Base class of gizmos that are drawn per bot, for the selected bot or for all.
class ABotGizmo : public core::Implements<IDebugGizmo> {
public:
    void OnGizmo() final;

protected:
    ABotGizmo(const DebugPlayersController& players, core::EntitiesContext& entities, platform::DebugLines& lines)
        : _pen(lines), _entities(entities), _players(players) {}

    virtual void Draw(bots::AiComponent& bot) = 0;
    bool IsActive(const bots::AiComponent& bot) const { return bot.IsEnabled && IsAlive(_entities, bot); }
    /// Returns the position of the player's feet.
    const core::Vector3& PositionOf(core::EntityId id) const;

    GroundPen _pen;
    core::EntitiesContext& _entities;

private:
    const DebugPlayersController& _players;
};

/// Returns the names of the running actions in the bot's behaviour tree, except waits, or an empty string if there are
/// none.
std::string CurrentActionsOf(const bots::AiComponent& bot);

/// Labels a bot with its role, its current actions, and the enemy and loot it knows about. Also draws an arrow to the
/// destination of its path.
class AiDebugGizmo final : public core::Extends<ABotGizmo> {
public:
    AiDebugGizmo(const DebugPlayersController& players, core::EntitiesContext& entities, platform::DebugLines& lines,
                 const bots::ISensoryMemoryController& senses)
        : Extends(players, entities, lines), _senses(senses) {}

    std::string Name() const override { return "AI Mind"; }

private:
    void Draw(bots::AiComponent& bot) override;
    std::string Knowledge(const bots::AiComponent& bot) const;

    const bots::ISensoryMemoryController& _senses;
};

/// Draws a bot's field of view and its lines of sight to other players, which end at the first obstacle. Bots see
/// players at any height. The upright wedge is only a visual aid; lines of sight that leave it are yellow.
class AISensorsVisionDebugGizmo final : public core::Extends<ABotGizmo> {
public:
    AISensorsVisionDebugGizmo(const DebugPlayersController& players, core::EntitiesContext& entities,
                              platform::DebugLines& lines, const physics::IPhysAPI& physics,
                              const players::BodySettings& bodies)
        : Extends(players, entities, lines), _physics(physics), _bodies(bodies) {}

    std::string Name() const override { return "AI Sensors: Vision"; }

private:
    void Draw(bots::AiComponent& bot) override;

    const physics::IPhysAPI& _physics;
    const players::BodySettings& _bodies;
};

class AISensorsHearingDebugGizmo final : public core::Extends<ABotGizmo> {
public:
    AISensorsHearingDebugGizmo(const DebugPlayersController& players, core::EntitiesContext& entities,
                               platform::DebugLines& lines)
        : Extends(players, entities, lines) {}

    std::string Name() const override { return "AI Sensors: Hearing"; }

private:
    void Draw(bots::AiComponent& bot) override;
};

class AISensorsLootDebugGizmo final : public core::Extends<ABotGizmo> {
public:
    AISensorsLootDebugGizmo(const DebugPlayersController& players, core::EntitiesContext& entities,
                            platform::DebugLines& lines)
        : Extends(players, entities, lines) {}

    std::string Name() const override { return "AI Sensors: Loot"; }

private:
    void Draw(bots::AiComponent& bot) override;
};

/// Draws the players that a bot has recently noticed, including its teammates, and the last known position of its
/// target.
class AISensorsMemoryDebugGizmo final : public core::Extends<ABotGizmo> {
public:
    AISensorsMemoryDebugGizmo(const DebugPlayersController& players, core::EntitiesContext& entities,
                              platform::DebugLines& lines, const bots::ISensoryMemoryController& senses)
        : Extends(players, entities, lines), _senses(senses) {}

    std::string Name() const override { return "AI Sensors: Memory"; }

private:
    void Draw(bots::AiComponent& bot) override;

    const bots::ISensoryMemoryController& _senses;
};

/// Draws the point that a bot is walking to without a path, and the direction that it is turning towards.
class SteeringDebugGizmo final : public core::Extends<ABotGizmo> {
public:
    SteeringDebugGizmo(const DebugPlayersController& players, core::EntitiesContext& entities,
                       platform::DebugLines& lines, const bots::ISteeringSystem& steering)
        : Extends(players, entities, lines), _steering(steering) {}

    std::string Name() const override { return "AI Steering"; }

private:
    void Draw(bots::AiComponent& bot) override;

    const bots::ISteeringSystem& _steering;
};

/// Draws the aim of each bot that has aimed since the last drawn frame.
class AimingDebugGizmo final : public core::Extends<ABotGizmo> {
public:
    AimingDebugGizmo(const DebugPlayersController& players, core::EntitiesContext& entities,
                     platform::DebugLines& lines)
        : Extends(players, entities, lines) {}

    std::string Name() const override { return "AI Aiming"; }

private:
    void Draw(bots::AiComponent& bot) override;
};

/// Draws a bot's path, and for 10 seconds any destination that it found no path to.
class PathDebugGizmo final : public core::Extends<ABotGizmo> {
public:
    PathDebugGizmo(const DebugPlayersController& players, core::EntitiesContext& entities, platform::DebugLines& lines)
        : Extends(players, entities, lines) {}

    std::string Name() const override { return "AI Path"; }

private:
    void Draw(bots::AiComponent& bot) override;
};

/// Draws the navigation mesh that bots walk on.
class GroundDebugGizmo final : public core::Implements<IDebugGizmo> {
public:
    GroundDebugGizmo(bots::MapNavMesh& map, platform::DebugLines& lines) : _map(map), _pen(lines) {}

    std::string Name() const override { return "AI Ground"; }
    void OnGizmo() override;

private:
    bots::MapNavMesh& _map;
    GroundPen _pen;
};

} // namespace debugging
