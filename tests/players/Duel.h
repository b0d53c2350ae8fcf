#pragma once

#include "core/container/Container.h"
#include "core/mediation/Updatables.h"
#include "core/time/NetworkHelper.h"
#include "core/time/TimestampProvider.h"
#include "inventory/PassiveAbilities.h"
#include "players/PlayersInstaller.h"
#include "players/auras/CharacterAuras.h"
#include "players/character/CharacterModelDatabase.h"
#include "players/damage/DamageServices.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Contacts.h"
#include "weapons/Weapons.h"

#include <gtest/gtest.h>

namespace players {

/// What both fighters of a duel start with.
struct Fighters {
    float Health = 100;
    float Armour = 0;
    float SpawnProtection = 0; // seconds
};

/// Two players of different teams in a real match container, without a map. The dealer hits, the target suffers.
class Duel : core::IGameplayTypeProvider {
public:
    static constexpr int32_t DealerId = 1;
    static constexpr int32_t TargetId = 2;

    explicit Duel(const Fighters& fighters = {}, core::EGameplayType type = core::EGameplayType::Local) : _type(type) {
        CharacterModel& model = _models.Characters.emplace_back();
        model.HealthMaximum = fighters.Health;
        model.ArmorMaximum = fighters.Armour;
        model.StaminaMaximum = 100;
        model.StaminaRegeneration = 10;
        using enum ECharacterParameter;
        _shared.PassiveAbilityItemProvider.Items = {
            Row("Passive.InvulnerabilityOnSpawn", {InvulnerabilityTime}, {fighters.SpawnProtection}),
            Row("Passive.Recuperation", {LowHealthLevel, TargetHealthLevel, HealthRecoverySpeed, WaitAfterDamageTime},
                {0.5f, 0.6f, 5, 2})};

        container.BindInstance(_models);
        container.BindInstance(_shared);
        container.BindInstance(_clock);
        container.BindInstance(_network).As<core::INetworkHelper>();
        container.Bind<CharacterModelDatabase>();
        container.Bind<inventory::PassiveAbilityItemsDatabase>();
        container.Bind<core::TimestampProvider>();
        container.Bind<core::EntitiesContext>();
        core::RawInstaller::Install<RawPlayersInstaller>(container);
        container.Build();

        Join(DealerId, EPlayerTeam::Alpha);
        Join(TargetId, EPlayerTeam::Bravo);
        Frame(); // takes in the auras of the start
        Frame();
    }

    void Frame(float deltaTime = 0) {
        _clock.Advance(deltaTime);
        for (core::IUpdatable& updatable : container.All<core::IUpdatable>()) {
            updatable.Update(deltaTime);
        }
    }
    void Wait(float seconds, float frame = 0.125f) {
        for (float passed = 0; passed < seconds; passed += frame) {
            Frame(frame);
        }
    }

    /// Comes to life, for the first time or again.
    void Enable(int32_t id) { Bus().Fire(PlayerEnableSignal{*Entities().Get<Player>(id)}); }

    /// Damage without a weapon, applied at once.
    void Hit(std::initializer_list<float> amounts, int32_t dealer = DealerId) {
        for (const float amount : amounts) {
            container.Get<IDamageController>().AddDamage(TargetId, {.Dealer = dealer, .Amount = amount});
        }
        Frame();
    }

    void Buff(std::shared_ptr<IBuff> buff, int32_t id = TargetId) {
        Controller().AddBuff(id, std::move(buff));
        Frame();
    }

    Character& Of(int32_t id) { return GetCharacter(Entities(), id); }
    Character& Target() { return Of(TargetId); }
    Character& Dealer() { return Of(DealerId); }
    core::EntitiesContext& Entities() { return container.Get<core::EntitiesContext>(); }
    ICharacterController& Controller() { return container.Get<ICharacterController>(); }
    IAuraApplicator& Auras() { return container.Get<IAuraApplicator>(); }
    IPlayerBus& Bus() { return container.Get<IPlayerBus>(); }

    core::Container container;

private:
    static inventory::PassiveAbilityItem Row(const char* id, std::vector<ECharacterParameter> parameters,
                                             std::vector<float> values) {
        inventory::PassiveAbilityItem row;
        row.AbilityId = inventory::AbilityId(id);
        row.Level = 1;
        row.Parameters = std::move(parameters);
        row.ParameterValues = std::move(values);
        return row;
    }

    void Join(int32_t id, EPlayerTeam team) {
        auto player = std::make_shared<Player>(Player{.Id = id, .EntityId = id, .Type = EPlayerType::Bot});
        Profile profile{.Id = id, .EntityId = id, .PlayerTeam = team};
        Entities().Add<Player>(id, player);
        Bus().Fire(PlayerAddedSignal{*player, profile});
        Enable(id);
    }

    core::EGameplayType GameplayType() const override { return _type; }

    core::EGameplayType _type;
    CharacterModelDatabaseAssets _models;
    inventory::SharedData _shared;
    core::HostClock _clock;
    core::NetworkSettings _settings;
    core::NetworkHelper _network{_settings, *this};
};

} // namespace players
