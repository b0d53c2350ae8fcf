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

// What bots notice and intend.

namespace debugging {

/// Shapes that lie flat, a little above the ground.
class GroundPen {
public:
    explicit GroundPen(platform::DebugLines& lines) : _lines(lines) {}

    void Line(const core::Vector3& from, const core::Vector3& to, const platform::Color& color, float seconds = 0);
    /// A line with a knot about each metre.
    void Rope(const core::Vector3& from, const core::Vector3& to, const platform::Color& color);
    void Arrow(const core::Vector3& from, const core::Vector3& to, const platform::Color& color, float seconds = 0);
    void Circle(const core::Vector3& center, float radius, const platform::Color& color);
    /// What lies between two sides, which are so many degrees apart and begin that far behind the point.
    void Cone(const core::Vector3& point, const core::Vector3& forward, float degrees, float behind, float length,
              const platform::Color& color);
    /// Draws a wedge in any plane: the two sides are turned about the axis.
    void Wedge(const core::Ray& middle, const core::Vector3& axis, float degrees, float length,
               const platform::Color& color);
    void Sphere(const core::Vector3& center, float radius, const platform::Color& color, float seconds = 0);
    /// A round cone in the air, so many degrees from side to side.
    void Beam(const core::Ray& ray, float degrees, float length, const platform::Color& color);
    /// Draws a capsule that stands on its feet.
    void Capsule(const core::Vector3& feet, float radius, const platform::Color& color);
    void Label(const core::Vector3& place, const std::string& text, const platform::Color& color) {
        _lines.AddLabel(place, text, color);
    }

private:
    platform::DebugLines& _lines;
};

/// Draws for each bot that is asked for.
class ABotGizmo : public core::Implements<IDebugGizmo> {
public:
    void OnGizmo() final;

protected:
    ABotGizmo(const DebugPlayersController& players, core::EntitiesContext& entities, platform::DebugLines& lines)
        : _pen(lines), _entities(entities), _players(players) {}

    virtual void Draw(bots::AiComponent& bot) = 0;
    bool IsAtWork(const bots::AiComponent& bot) const { return bot.IsEnabled && IsAlive(_entities, bot); }
    /// The place of the player's feet.
    const core::Vector3& PlaceOf(core::EntityId id) const;

    GroundPen _pen;
    core::EntitiesContext& _entities;

private:
    const DebugPlayersController& _players;
};

/// The names of the actions that its tree is at; empty when there are none.
std::string DoingOf(const bots::AiComponent& bot);

/// Tells of a bot in words: its role, what it is at, and what it knows.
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

/// Draws what a bot has in view, and its lines of sight to the others, which end at what is in the way. A bot sees at
/// any height; the upright wedge, as wide as the flat one, is for the eye, and yellow lines lead out of it.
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

/// Draws whom a bot has noticed of late, and where it last saw its enemy.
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

/// Draws where a bot steps, and where it turns.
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

/// Draws the aim of bots that have aimed since the last drawing.
class AimingDebugGizmo final : public core::Extends<ABotGizmo> {
public:
    AimingDebugGizmo(const DebugPlayersController& players, core::EntitiesContext& entities,
                     platform::DebugLines& lines)
        : Extends(players, entities, lines) {}

    std::string Name() const override { return "AI Aiming"; }

private:
    void Draw(bots::AiComponent& bot) override;
};

/// Draws a bot's way, and for a while the places to which it found none.
class PathDebugGizmo final : public core::Extends<ABotGizmo> {
public:
    PathDebugGizmo(const DebugPlayersController& players, core::EntitiesContext& entities, platform::DebugLines& lines)
        : Extends(players, entities, lines) {}

    std::string Name() const override { return "AI Path"; }

private:
    void Draw(bots::AiComponent& bot) override;
};

/// The ground that bots can walk on.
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
