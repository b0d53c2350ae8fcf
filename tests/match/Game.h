#pragma once

#include "match/GameModesConfig.h"
#include "match/GameplaySignals.h"
#include "match/MatchHost.h"
#include "match/states/GameplayStates.h"
#include "players/damage/DamageServices.h"
#include "players/registry/PlayerServices.h"

namespace match {

using game::EGameMode;

/// Ten players who never attack unless a test makes them. The first five are on team Alpha, except in a free-for-all.
struct Game : MatchHost {
    static constexpr int Environment = -1;

    explicit Game(EGameMode mode = EGameMode::Deathmatch, const StandaloneMatchSettings& settings = {})
        : MatchHost(settings) {
        Settings().CommonSettings.WaitForRespawn = 1;
        container.Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(mode);
        Begin();
    }

    void Begin() {
        Play(0.02f);
        ends.clear();
        Get<IGameplayBusSubscriber>().Subscribe<GameOverSignal>(
            lifetime, [this](const GameOverSignal& signal) { ends.push_back(signal); });
        Play(2.5f); // until the invulnerability after spawning has ended
    }

    /// Returns the deathmatch settings. Changes only affect matches that start afterwards.
    DeathmatchSettings& Settings() {
        const auto subMode = Get<ICommonSettingsHelper>().CurrentGameSubMode();
        return *container.Get<GameModesConfig>().GetDeathmatchSettings(subMode);
    }
    core::EntityId Id(int player) { return player == Environment ? core::EntityId() : Players().at(player); }

    /// Begins another match of the same mode.
    void Again() {
        Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(Get<ICommonSettingsHelper>().CurrentGameMode());
        Begin();
    }
    void Put(int player, const core::Vector3& position) {
        Get<players::IPlayersSpawner>().PlacePlayerToPosition(Id(player), position, {});
    }

    void Kill(int victim, int killer) {
        if (!IsAlive(Of<players::Character>(victim))) {
            Play(3.2f);
        }
        Get<players::IDamageController>().AddDamage(Id(victim), {.Dealer = Id(killer), .Amount = 1000});
        Play(0.02f);
    }
    EGameplayState State() { return Get<IGameplayFsm>().CurrentState(); }

    std::vector<GameOverSignal> ends;
    core::Lifetime lifetime;
};

} // namespace match
