/*
 * Sets up a small match in which tests can make one player act on another and step time by hand.
 * The constructor fills in test records, binds them to the project container, creates the scene
 * container and spawns both players, so a new Duel is ready for use. Most changes take effect in a
 * frame: Hit, Buff and Wait run frames themselves, whereas Enable, Face and direct calls to a
 * controller or aura applicator don't. The accessors look their object up in the scene container
 * on every call.
 */
#pragma once

#include "core/ids/IdGenerator.h"
#include "inventory/SharedData.h"
#include "match/MatchRules.h"
#include "match/SharedGameLogic.h"
#include "match/host/StandaloneProject.h"
#include "physics/PhysTransform.h"
#include "players/TestRecords.h"
#include "players/auras/CharacterAuras.h"
#include "players/damage/DamageServices.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Contacts.h"
#include "weapons/Weapons.h"

#include <gtest/gtest.h>

namespace players {

/// The starting values of both players in a duel.
struct Fighters {
    // Becomes the maximum health, and players spawn with full health. Tests also fill this struct
    // by position, so the order of the fields matters.
    float Health = 100;
    float Armour = 0;
    float SpawnProtection = 0; // seconds
};

/// Two players of different teams in a real match container, without a map. The dealer attacks the target.
class Duel {
public:
    static constexpr int32_t DealerId = 1;
    static constexpr int32_t TargetId = 2;

    explicit Duel(const Fighters& fighters = {}, bool isReplicated = false) {
        _records.character.HealthMaximum = fighters.Health;
        _records.character.ArmorMaximum = fighters.Armour;
        using enum ECharacterParameter;
        // With 100 health, the recuperation row starts below 50, heals 5 points per second up to
        // 60 and waits 2 seconds after damage. The numbers expected in the regeneration tests
        // depend on it.
        _shared.PassiveAbilityItemProvider.Items = {
            Row("Passive.InvulnerabilityOnSpawn", {InvulnerabilityTime}, {fighters.SpawnProtection}),
            Row("Passive.Recuperation", {LowHealthLevel, TargetHealthLevel, HealthRecoverySpeed, WaitAfterDamageTime},
                {0.5f, 0.6f, 5, 2})};

        // The records are completed first and bound before the scene container is created from
        // them.
        _records.BindTo(_project.container);
        _project.container.BindInstance(_shared);
        _logic.CreateSceneContainer({.GameMode = game::EGameMode::Deathmatch,
                                     .Scene = game::EScene::DeathmatchDay,
                                     .IsReplicated = isReplicated});
        // The rules exist once the scene container has been created. They are changed before the
        // gameplay container is built, so its services find the test's values.
        auto& rules = Container().Get<match::MatchRules>().Common;
        rules.WaitForRespawn = 1000; // no automatic respawns during a test
        rules.StartingCharge = 0;
        _logic.BuildGameplayContainer();

        Join(DealerId, EPlayerTeam::Alpha);
        Join(TargetId, EPlayerTeam::Bravo);
        Frame(); // enables the players
        Frame(); // adds the initial auras
        Frame();
    }

    // By default no time passes: the frame only carries out pending work, and timers stand still.
    void Frame(float deltaTime = 0) { _project.Frame(deltaTime, _logic); }
    void Wait(float seconds, float frame = 0.125f) {
        // Runs whole frames until the time is reached, so it may overshoot: 1 second in frames of
        // 0.3 takes four frames, or 1.2 seconds. Sums of the default 0.125 are exact.
        for (float passed = 0; passed < seconds; passed += frame) {
            Frame(frame);
        }
    }

    /// Spawns or respawns a player.
    void Enable(int32_t id) { Container().Get<IPlayersManager>().Enable(id); }
    void Face(int32_t id, float yaw) { Entities().Get<physics::PhysTransform>(id)->SetRotationEuler({0, yaw, 0}); }

    /// Deals damage of these amounts to the target, without a weapon, and applies it immediately.
    void Hit(std::initializer_list<float> amounts, int32_t dealer = DealerId) {
        // The amounts are queued together and applied in one frame, in contrast to several calls
        // of Hit.
        for (const float amount : amounts) {
            Container().Get<IDamageController>().AddDamage(TargetId, {.Dealer = dealer, .Amount = amount});
        }
        Frame();
    }

    // The caller can keep its own pointer to the buff in order to remove it later. The frame
    // brings CurrentModel up to date.
    void Buff(std::shared_ptr<IBuff> buff, int32_t id = TargetId) {
        Controller().AddBuff(id, std::move(buff));
        Frame();
    }

    // The reference is only good while the player is in the match, so look the character up again
    // rather than storing it.
    Character& Of(int32_t id) { return GetCharacter(Entities(), id); }
    Character& Target() { return Of(TargetId); }
    Character& Dealer() { return Of(DealerId); }
    core::EntitiesContext& Entities() { return Container().Get<core::EntitiesContext>(); }
    ICharacterController& Controller() { return Container().Get<ICharacterController>(); }
    IAuraApplicator& Auras() { return Container().Get<IAuraApplicator>(); }
    IPlayerBus& Bus() { return Container().Get<IPlayerBus>(); }

    core::Container& Container() { return _logic.SceneContainer(); }

private:
    // Parameters and values belong together by position, so both lists need the same length and
    // order.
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
        Container().Get<core::IIdGenerator>().GetEntityId(); // keeps the generator from using this id for other objects
        // The entity and the player share one number, so DealerId and TargetId work for both kinds
        // of lookup. Both players are bots, which is the type reported when one of them kills.
        Container().Get<IPlayersSpawner>().Spawn(core::EntityId(id), {.Id = id, .Type = EPlayerType::Bot, .Team = team},
                                                 {}, {});
    }

    // The order of these members matters. The logic is built from the project's container, so it
    // comes last and is destroyed first, while the records and shared data outlive the containers
    // they are bound to.
    TestRecords _records;
    inventory::SharedData _shared;
    match::StandaloneProject _project;
    match::SharedGameLogic _logic{_project.container};
};

} // namespace players
