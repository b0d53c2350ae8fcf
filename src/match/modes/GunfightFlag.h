#pragma once

#include "core/ids/IdGenerator.h"
#include "core/mediation/Updatables.h"
#include "core/tables/Database.h"
#include "match/GameModesConfig.h"
#include "match/Timers.h"
#include "match/modes/Dominance.h"
#include "match/modes/GunfightSpawnPoints.h"
#include "physics/IPhysCreator.h"
#include "players/signals/PlayerListeners.h"

namespace match {

class IGunfightFlagController {
public:
    virtual ~IGunfightFlagController() = default;
    /// Returns the players near the flag.
    virtual const std::vector<core::EntityId>& Players() const = 0;
    virtual bool IsFlagCreated() const = 0;
    /// Returns the flag's position. The flag must exist.
    virtual core::Vector3 GetFlagPosition() const = 0;
    /// Creates the flag.
    virtual void Init() = 0;
};

class IFlagCapturingController {
public:
    virtual ~IFlagCapturingController() = default;
    virtual const core::Event<>& OnStart() const = 0;
    virtual game::EPlayerTeam CurrentCaptureTeam() const = 0;
    /// Creates the flag. Teams can only begin to capture it within the first `seconds`.
    virtual void Start(float seconds) = 0;
    virtual Dominance GetDominantTeamOnFlag() const = 0;
};

class GunfightFlagController final : public core::Implements<IGunfightFlagController, players::IPlayerDeadListener,
                                                             players::IPlayerRemovedListener, core::IDisposable> {
public:
    GunfightFlagController(core::EntitiesContext& entities, core::IIdGenerator& ids, physics::IPhysCreator& creator,
                           ISpawnPointsFlagProvider& spawnPoints, const IGunfightSettings& settings)
        : _entities(entities), _ids(ids), _creator(creator), _spawnPoints(spawnPoints), _settings(settings) {}

    const std::vector<core::EntityId>& Players() const override { return _players.Values(); }
    bool IsFlagCreated() const override { return _flag != nullptr; }
    core::Vector3 GetFlagPosition() const override;
    void Init() override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override { Exit(signal.Player.EntityId); }
    void OnPlayerRemoved(const players::PlayerRemovedSignal& signal) override { Exit(signal.Player.EntityId); }
    void Dispose() override { _contacts.End(); }

private:
    void Enter(core::EntityId player);
    void Exit(core::EntityId player) { _players.Remove(player); }

    core::EntitiesContext& _entities;
    core::IIdGenerator& _ids;
    physics::IPhysCreator& _creator;
    ISpawnPointsFlagProvider& _spawnPoints;
    const IGunfightSettings& _settings;
    std::shared_ptr<physics::PhysTransform> _flag;
    core::AHashDatabase<core::EntityId> _players;
    core::Lifetime _contacts;
};

/// A team captures the flag by standing near it while no enemy does. The capture starts over whenever the capturing
/// team changes. Once the time is up, a capture in progress may still finish, but any interruption ends the match
/// without a winner.
class FlagCapturingController final : public core::Implements<IFlagCapturingController, core::IUpdatable> {
public:
    FlagCapturingController(const core::EntitiesContext& entities, IGunfightFlagController& flag,
                            ICaptureTimeController& time, ITimer& timer)
        : _entities(entities), _flag(flag), _time(time), _timer(timer) {}

    const core::Event<>& OnStart() const override { return _onStart; }
    game::EPlayerTeam CurrentCaptureTeam() const override {
        return _currentCaptureTeam.value_or(game::EPlayerTeam::None);
    }
    void Start(float seconds) override;
    Dominance GetDominantTeamOnFlag() const override { return GetDominance(_entities, _flag.Players()); }
    void Update(float deltaTime) override;

private:
    const core::EntitiesContext& _entities;
    IGunfightFlagController& _flag;
    ICaptureTimeController& _time;
    ITimer& _timer;
    std::optional<game::EPlayerTeam> _currentCaptureTeam; // nullopt until the first update with a flag
    float _secondsLeft = 0;                               // time left to begin a capture
    core::Event<> _onStart;
};

} // namespace match
