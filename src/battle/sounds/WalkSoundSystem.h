#pragma once

#include "battle/map/Surfaces.h"
#include "battle/players/LocalPlayer.h"
#include "battle/sounds/BattleSounds.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "physics/queries/IPhysAPI.h"
#include "players/registry/PlayerServices.h"

#include <array>

namespace battle {

/// Component: a player's footstep sounds, and the distance walked since the last step.
struct WalkSound {
    static constexpr float StepMetres = 2;

    std::array<game::SoundId, 2> Steps; // left and right; the next one comes first
    game::SoundId Sprint;
    std::optional<core::Vector3> PrevPlayerPosition;
    float MovedDistance = 0; // metres since the last footstep
    float SecondsInAir = 0;
    bool IsSprinting = false;

    /// Adds the distance to the new position. Returns the sound of a step if one is due, or null otherwise.
    const game::SoundId* Walk(const core::Vector3& position, bool isGrounded);
    /// Returns whether the player has just landed after a jump, fall or flight.
    bool Land(bool isGrounded, float deltaTime);
};

/// Plays the footsteps of all players, based on the ground and the distance walked, and their landings.
class WalkSoundSystem final : public core::Implements<core::IUpdatable, players::IPlayerFiller> {
public:
    WalkSoundSystem(IGamePlaySoundController& sounds, const BattleSounds& settings,
                    const shell::ISoundDatabase& database, const MapSurfaces& surfaces, core::EntitiesContext& entities,
                    const physics::IPhysAPI& physics, const ILocalPlayerProvider& localPlayer)
        : _sounds(sounds),
          _settings(settings.GamePlay),
          _database(database),
          _surfaces(surfaces),
          _entities(entities),
          _physics(physics),
          _localPlayer(localPlayer) {}

    void OnAdded(const players::PlayerAddedSignal& signal) override;
    void OnRemoved(const players::PlayerRemovedSignal& signal) override;
    void Update(float deltaTime) override;

private:
    /// Returns the volume of a player's steps. Friends are quieter, so that enemies are easier to hear.
    float VolumeOf(core::EntityId player, const players::Character& character) const;
    /// Returns the step sound for the surface below the feet, or the default sound if it has none.
    game::SoundId StepSoundOn(const game::SoundId& step, const core::Vector3& feet) const;

    IGamePlaySoundController& _sounds;
    const GamePlaySoundSettings& _settings;
    const shell::ISoundDatabase& _database;
    const MapSurfaces& _surfaces;
    core::EntitiesContext& _entities;
    const physics::IPhysAPI& _physics;
    const ILocalPlayerProvider& _localPlayer; // when spectating, the player who is being watched
};

} // namespace battle
