#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "match/MatchRules.h"
#include "match/MatchStatus.h"
#include "match/modes/CapturePoints.h"
#include "match/modes/GunfightBombs.h"
#include "match/modes/GunfightFlag.h"
#include "match/modes/PlayersScores.h"
#include "match/states/GameOver.h"
#include "match/states/SharedStates.h"

// Replacements for the rules in a replicated match. They implement the same interfaces with the state received from the
// original match, which runs on a server or was recorded.

namespace match {

/// Starts the match as soon as the original match is running.
class ReplicatedGameStartState final : public core::Extends<AGameStartState> {
public:
    ReplicatedGameStartState(const MatchStatus& matchStatus, const ICommonSettingsHelper& settings, IGameplayBus& bus,
                             core::ITimeStampProvider& clock)
        : Extends(settings, bus, clock), _matchStatus(matchStatus) {}

private:
    bool AreAllPlayersReady() const override {
        using enum EGameplayState;
        return _matchStatus.State == GameProcess || _matchStatus.State == Custom1 || _matchStatus.State == GameOver;
    }

    const MatchStatus& _matchStatus;
};

class ReplicatedGameOverController final : public core::Implements<IGameOverController> {
public:
    explicit ReplicatedGameOverController(const MatchStatus& matchStatus) : _matchStatus(matchStatus) {}

    bool GameIsOver() const override { return _matchStatus.State == EGameplayState::GameOver; }
    match::GameOverInfo GameOverInfo() const override {
        return {_matchStatus.GameOverType, _matchStatus.Winner, _matchStatus.WinningPlayers};
    }
    ERoundResult ResultOf(core::EntityId player, game::EPlayerTeam) const override {
        return _matchStatus.Of(player).Result();
    }

private:
    const MatchStatus& _matchStatus;
};

/// Ends a replicated match that no longer receives updates. The last state received decides the result.
class ReplicatedMatchAborter final {
public:
    ReplicatedMatchAborter(MatchStatus& matchStatus, IGameplayFsm& match) : _matchStatus(matchStatus), _match(match) {}

    void End() {
        if (_match.CurrentState() != EGameplayState::GameOver) {
            _matchStatus.GameOverType = EGameOverType::Cut;
            MarkWinner();
            _match.Switch(EGameplayState::GameOver);
        }
    }

private:
    /// Makes the leader of a solo deathmatch the winner, because the original match only marks the winner at its
    /// regular end. In a battle royale, nobody has won yet.
    void MarkWinner();

    MatchStatus& _matchStatus;
    IGameplayFsm& _match;
};

class ReplicatedScoreController final : public core::Implements<IPlayersScoreController> {
public:
    ReplicatedScoreController(const MatchStatus& matchStatus, const MatchRules& rules,
                              const players::IProfileDatabase& profiles, const players::ICharacterDatabase& characters)
        : _matchStatus(matchStatus), _rules(rules), _profiles(profiles), _characters(characters) {}

    core::Dictionary<core::EntityId, int32_t> GetAllScores() const override;
    std::vector<PlayerScoreData> GetOrderedScore() const override;
    int32_t GetTeamScore(game::EPlayerTeam team) const override { return _matchStatus.ScoreOf(team); }
    std::string ToText() const override;

private:
    const MatchStatus& _matchStatus;
    const MatchRules& _rules;
    const players::IProfileDatabase& _profiles;
    const players::ICharacterDatabase& _characters;
};

/// Creates capture points from the received state, and signals their changes.
class ReplicatedCapturePoints final : public core::Implements<core::IUpdatable> {
public:
    ReplicatedCapturePoints(const MatchStatus& matchStatus, const MatchRules& rules, core::EntitiesContext& entities,
                            physics::IPhysCreator& creator, ICaptureSignalBus& bus)
        : _matchStatus(matchStatus), _rules(rules), _entities(entities), _creator(creator), _bus(bus) {}

    void Update(float deltaTime) override;

private:
    CapturePoint& Of(const ObjectiveStatus& objective);

    const MatchStatus& _matchStatus;
    const MatchRules& _rules;
    core::EntitiesContext& _entities;
    physics::IPhysCreator& _creator;
    ICaptureSignalBus& _bus;
};

class ReplicatedFlag final
    : public core::Implements<IGunfightFlagController, IFlagCapturingController, core::IUpdatable> {
public:
    ReplicatedFlag(const MatchStatus& matchStatus, const core::EntitiesContext& entities)
        : _matchStatus(matchStatus), _entities(entities) {}

    const std::vector<core::EntityId>& Players() const override { return Status().Players; }
    bool IsFlagCreated() const override { return _matchStatus.FindObjective({}) != nullptr; }
    core::Vector3 GetFlagPosition() const override { return Status().Position; }
    void Init() override {}

    const core::Event<>& OnStart() const override { return _onStart; }
    game::EPlayerTeam CurrentCaptureTeam() const override { return Status().Taker; }
    void Start(float) override {}
    Dominance GetDominantTeamOnFlag() const override { return GetDominance(_entities, Players()); }

    void Update(float deltaTime) override;

private:
    const ObjectiveStatus& Status() const;

    const MatchStatus& _matchStatus;
    const core::EntitiesContext& _entities;
    bool _isUp = false;
    core::Event<> _onStart;
};

/// Blows up the bombs when the flag phase begins. If this device joined too late to see the round before it, removes
/// them silently instead.
class ReplicatedClearedMapState final
    : public core::Implements<ISharedState<EGameplayState::Custom1>, core::IUpdatable> {
public:
    ReplicatedClearedMapState(const MatchStatus& matchStatus, IGunfightBombsManager& bombs)
        : _matchStatus(matchStatus), _bombs(bombs) {}

    void Update(float) override { _hasSeenRound |= _matchStatus.State == EGameplayState::GameProcess; }
    bool Update(GameplayContext&, float) override { return false; }
    void Enter(GameplayContext&) override { _hasSeenRound ? _bombs.BlowUp() : _bombs.Remove(); }

private:
    const MatchStatus& _matchStatus;
    IGunfightBombsManager& _bombs;
    bool _hasSeenRound = false;
};

} // namespace match
