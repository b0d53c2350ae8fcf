#pragma once

#include "match/GameModesConfig.h"
#include "match/GameplaySignals.h"
#include "match/MatchHost.h"
#include "match/states/GameplayStates.h"
#include "players/TestRecords.h"
#include "players/damage/DamageServices.h"
#include "players/registry/PlayerServices.h"

namespace match {

using game::EGameMode;

/// Ten players who never attack unless a test makes them. The first five are on team Alpha, except in a free-for-all.
struct Game : MatchHost {
    static constexpr int Environment = -1;

    explicit Game(EGameMode mode = EGameMode::Deathmatch, const StandaloneMatchSettings& settings = {})
        : MatchHost(settings) {
        container.Get<GameModesConfig>() = Modes();
        container.Get<players::CharacterModelDatabaseAssets>() = players::TestRecords().characters;
        players::SetAbility(container, "Passive.InvulnerabilityOnSpawn", {2});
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

    /// Returns the settings of the modes. They replace those in data/, which designers may change at any time.
    static GameModesConfig Modes() {
        using enum game::EPlayerTeam;
        const auto add = [](auto& variants, game::EGameSubMode subMode, int32_t size,
                            std::vector<game::EPlayerTeam> teams) -> auto& {
            auto& settings = variants.emplace_back();
            settings.CommonSettings.GameSubMode = subMode;
            settings.CommonSettings.PlayersTeamSettings = {.TeamSize = size, .Teams = std::move(teams)};
            settings.CommonSettings.WaitForRespawn = 1;
            return settings;
        };
        GameModesConfig modes;
        add(modes.DeathmatchSettingsList, game::EGameSubMode::DeathmatchCore, 5, {Alpha, Bravo}).ScorePerKill = 1;
        add(modes.SoloDeathmatchSettingsList, game::EGameSubMode::SoloDeathmatchCore, 10, {None}).ScorePerKill = 1;
        add(modes.DominationSettingsList, game::EGameSubMode::DominationCore, 5, {Alpha, Bravo});
        add(modes.GunfightSettingsList, game::EGameSubMode::GunfightCore, 5, {Alpha, Bravo});
        return modes;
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
