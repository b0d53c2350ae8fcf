/*
 * Declares the chain that decides whether the local player's camera sees other players, and the
 * settings for it. LocalPlayerCameraVisionController answers questions about points,
 * LocalPlayerCameraVisionHelper turns them into questions about players, and
 * LocalPlayerCameraVisibilityProvider remembers the answers and reports changes to listeners. The
 * classes hold references to one another and to the settings, so these must outlive them.
 */
#pragma once

#include "battle/Listeners.h"
#include "battle/cameras/Cameras.h"
#include "battle/players/LocalPlayer.h"
#include "battle/players/Visibility.h"
#include "core/container/List.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "platform/host/Host.h"
#include "players/bodies/Body.h"
#include "players/signals/PlayerListeners.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Vision.h"
#include "weapons/aiming/VisionCones.h"

namespace battle {

/// Settings for the indicators of other players, in metres and seconds.
struct UiSettings {
    static constexpr const char* ConfigName = "UiSettings";
    static constexpr double MinValue = 0;

    // Also the length of the camera's vision cone, so players farther away count as outside it.
    float MaxDistanceToShowCharacterIndicators = 500;
    float MaxDistanceToShowCharacterDeathIndicators = 500;
    float TimeToShowCharacterDeathIndicators = 5;
    // With 0, the check runs in every update.
    float VisibilityRefreshRate = 0.1f; // seconds between two visibility checks
};
// Lists the fields for reflection. A new field has to be added here too, or code that goes through
// the description won't see it.
BOOST_DESCRIBE_STRUCT(UiSettings, (),
                      (MaxDistanceToShowCharacterIndicators, MaxDistanceToShowCharacterDeathIndicators,
                       TimeToShowCharacterDeathIndicators, VisibilityRefreshRate))

class LocalPlayerCameraVisionController final
    : public core::Implements<ILocalPlayerCameraVisionController, core::ILateUpdatable> {
public:
    LocalPlayerCameraVisionController(const IMainCameraProvider& camera, const weapons::IVisionLineRayCast& line,
                                      const UiSettings& settings, platform::Host& host);

    bool IsInCone(const core::Vector3& point) const override { return _visionCone.IsInCone(point); }
    // Tests only the line from the eye to the point. A point behind the camera can be
    // unobstructed, so callers need IsInCone as well.
    bool IsUnobstructed(const core::Vector3& point) const override { return _visionLine.IsUnobstructed(_eye, point); }
    void LateUpdate(float deltaTime) override;

private:
    // Returns the camera's current cone and, as a side effect, stores its position in _eye, so
    // that both always come from the same moment. Needs a camera that exists.
    weapons::VisionCone Look();

    platform::Handle<platform::Camera> _camera;
    const weapons::IVisionLineRayCast& _visionLine;
    const UiSettings& _settings;
    const platform::Interface& _screen;
    core::Vector3 _eye;
    // Must stay below the other members: its initializer calls Look, which reads the camera, the
    // settings and the screen and writes _eye, and members are initialized in the order of their
    // declaration.
    weapons::VisionCone _visionCone;
};

/// Checks whether the camera sees a player right now.
class LocalPlayerCameraVisionHelper {
public:
    LocalPlayerCameraVisionHelper(const ILocalPlayerCameraVisionController& vision, core::EntitiesContext& entities,
                                  const players::BodySettings& settings)
        : _vision(vision), _entities(entities), _settings(settings) {}

    /// Returns whether a player is in view and unobstructed. Players without a transform are never visible.
    weapons::VisionData CheckVisibility(core::EntityId player) const;

private:
    const ILocalPlayerCameraVisionController& _vision;
    core::EntitiesContext& _entities;
    // Supplies the height of the aim point above a player's position.
    const players::BodySettings& _settings;
};

/// Checks several times a second which players are visible, and raises an event for each change.
class LocalPlayerCameraVisibilityProvider final
    : public core::Implements<ILocalPlayerCameraVisibilityProvider, core::IUpdatable, players::IPlayerAddedListener,
                              players::IPlayerRemovedListener> {
public:
    LocalPlayerCameraVisibilityProvider(players::IPlayerBus& bus, const LocalPlayerCameraVisionHelper& vision,
                                        const UiSettings& settings, const ILocalPlayerProvider& localPlayer)
        : _playerBus(bus), _vision(vision), _settings(settings), _localPlayer(localPlayer) {}

    // These three read the result of the last check instead of testing again, so they are cheap
    // but can be out of date by about one refresh interval.
    bool IsInCone(core::EntityId player) const override { return Of(player).IsInCone; }
    bool IsUnobstructed(core::EntityId player) const override { return Of(player).IsUnobstructed; }
    bool IsVisible(core::EntityId player) const override { return Of(player).IsVisible(); }

    void Update(float deltaTime) override;
    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override;
    void OnPlayerRemoved(const players::PlayerRemovedSignal& signal) override;

private:
    // A player together with the result of the last check. A new player starts with a default
    // VisionData, so the first signal comes when a check differs from that.
    struct Seen {
        core::EntityId player;
        weapons::VisionData vision;
    };

    // Searches the list from the start. The local player and unknown players aren't in it and get
    // a default VisionData.
    weapons::VisionData Of(core::EntityId player) const;

    players::IPlayerBus& _playerBus;
    const LocalPlayerCameraVisionHelper& _vision;
    const UiSettings& _settings;
    std::vector<Seen> _players; // all except the local player, in order of arrival
    const ILocalPlayerProvider& _localPlayer;
    float _time = 0; // seconds since the last check
};

// Receives the changes that LocalPlayerCameraVisibilityProvider finds. The signal carries both the
// new and the previous result, so a listener doesn't have to remember the old one. The handler
// type below passes the signal on to this method.
class IPlayerCameraVisibilityChangedListener {
public:
    virtual ~IPlayerCameraVisibilityChangedListener() = default;
    virtual void OnPlayerCameraVisibilityChanged(const weapons::PlayerCameraVisibilityChangedSignal& signal) = 0;
};

using PlayerCameraVisibilityChangedHandler =
    ViewSignalHandler<weapons::PlayerCameraVisibilityChangedSignal,
                      &IPlayerCameraVisibilityChangedListener::OnPlayerCameraVisibilityChanged>;

} // namespace battle
