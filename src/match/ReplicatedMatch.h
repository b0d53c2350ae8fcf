#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "match/MatchRules.h"
#include "match/MatchStanding.h"
#include "match/modes/CapturePoints.h"
#include "match/modes/GunfightBombs.h"
#include "match/modes/GunfightFlag.h"
#include "match/modes/PlayersScores.h"
#include "match/states/GameOver.h"
#include "match/states/SharedStates.h"

// What stands in for the rules where a match is told: it answers the same questions by what was told.

namespace match {

/// Begins when the other match is played.
class ReplicatedGameStartState final : public core::Extends<AGameStartState> {
public:
    ReplicatedGameStartState(const MatchStanding& standing, const ICommonSettingsHelper& settings, IGameplayBus& bus,
                             core::ITimeStampProvider& clock)
        : Extends(settings, bus, clock), _standing(standing) {}

private:
    bool IsEverybodyThere() const override {
        using enum EGameplayState;
        return _standing.State == GameProcess || _standing.State == Custom1 || _standing.State == GameOver;
    }

    const MatchStanding& _standing;
};

class ReplicatedGameOverController final : public core::Implements<IGameOverController> {
public:
    explicit ReplicatedGameOverController(const MatchStanding& standing) : _standing(standing) {}

    bool GameIsOver() const override { return _standing.State == EGameplayState::GameOver; }
    match::GameOverInfo GameOverInfo() const override {
        return {_standing.GameOverType, _standing.Winner, _standing.WinningPlayers};
    }
    ERoundResult ResultOf(core::EntityId player, game::EPlayerTeam) const override {
        return _standing.Of(player).Result();
    }

private:
    const MatchStanding& _standing;
};

/// Ends a match of which nobody tells any more. It counts as it stood last.
class ReplicatedMatchAborter final {
public:
    ReplicatedMatchAborter(MatchStanding& standing, IGameplayFsm& match) : _standing(standing), _match(match) {}

    bool HasBegun() const {
        const EGameplayState state = _match.CurrentState();
        return state == EGameplayState::GameProcess || state == EGameplayState::Custom1;
    }
    void End() {
        if (_match.CurrentState() != EGameplayState::GameOver) {
            _standing.GameOverType = EGameOverType::Cut;
            NameWinner();
            _match.Switch(EGameplayState::GameOver);
        }
    }

private:
    /// Where each is alone, who has won is told only at the regular end.
    void NameWinner();

    MatchStanding& _standing;
    IGameplayFsm& _match;
};

class ReplicatedScoreController final : public core::Implements<IPlayersScoreController> {
public:
    ReplicatedScoreController(const MatchStanding& standing, const MatchRules& rules,
                              const players::IProfileDatabase& profiles, const players::ICharacterDatabase& characters)
        : _standing(standing), _rules(rules), _profiles(profiles), _characters(characters) {}

    core::Dictionary<core::EntityId, int32_t> GetAllScores() const override;
    std::vector<PlayerScoreData> GetOrderedScore() const override;
    int32_t GetTeamScore(game::EPlayerTeam team) const override { return _standing.ScoreOf(team); }
    std::string ToText() const override;

private:
    const MatchStanding& _standing;
    const MatchRules& _rules;
    const players::IProfileDatabase& _profiles;
    const players::ICharacterDatabase& _characters;
};

/// Makes the points that are told, and says what becomes of them.
class ReplicatedCapturePoints final : public core::Implements<core::IUpdatable> {
public:
    ReplicatedCapturePoints(const MatchStanding& standing, const MatchRules& rules, core::EntitiesContext& entities,
                            physics::IPhysCreator& creator, ICaptureSignalBus& bus)
        : _standing(standing), _rules(rules), _entities(entities), _creator(creator), _bus(bus) {}

    void Update(float deltaTime) override;

private:
    CapturePoint& Of(const PlaceStanding& place);

    const MatchStanding& _standing;
    const MatchRules& _rules;
    core::EntitiesContext& _entities;
    physics::IPhysCreator& _creator;
    ICaptureSignalBus& _bus;
};

class ReplicatedFlag final
    : public core::Implements<IGunfightFlagController, IFlagCapturingController, core::IUpdatable> {
public:
    ReplicatedFlag(const MatchStanding& standing, const core::EntitiesContext& entities)
        : _standing(standing), _entities(entities) {}

    const std::vector<core::EntityId>& Players() const override { return Place().Players; }
    bool IsFlagCreated() const override { return _standing.PlaceOf({}) != nullptr; }
    core::Vector3 GetFlagPosition() const override { return Place().Position; }
    void Init() override {}

    const core::Event<>& OnStart() const override { return _onStart; }
    game::EPlayerTeam CurrentCaptureTeam() const override { return Place().Taker; }
    void Start() override {}
    Dominance GetDominantTeamOnFlag() const override { return GetDominance(_entities, Players()); }

    void Update(float deltaTime) override;

private:
    const PlaceStanding& Place() const;

    const MatchStanding& _standing;
    const core::EntitiesContext& _entities;
    bool _isUp = false;
    core::Event<> _onStart;
};

/// The bombs blow up for who has seen the round before the flag. Who comes later finds the map cleared.
class ReplicatedClearedMapState final
    : public core::Implements<ISharedState<EGameplayState::Custom1>, core::IUpdatable> {
public:
    ReplicatedClearedMapState(const MatchStanding& standing, IGunfightBombsManager& bombs)
        : _standing(standing), _bombs(bombs) {}

    void Update(float) override { _hasSeenRound |= _standing.State == EGameplayState::GameProcess; }
    bool Update(GameplayContext&, float) override { return false; }
    void Enter(GameplayContext&) override { _hasSeenRound ? _bombs.BlowUp() : _bombs.Remove(); }

private:
    const MatchStanding& _standing;
    IGunfightBombsManager& _bombs;
    bool _hasSeenRound = false;
};

} // namespace match
