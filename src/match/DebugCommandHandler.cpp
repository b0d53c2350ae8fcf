/*
 * Carries out debug commands on a match by calling the services and changing the entities in the
 * match's container. Do announces a command and then offers it to every function in Handlers; the
 * one whose first parameter has the command's type runs, with its remaining parameters fetched
 * from the container. Commands for a player who doesn't exist are dropped before that.
 * SwitchCommands goes the other way and turns the current state of the switches back into
 * commands, through the same lookup that the handler writes through.
 */
#include "match/DebugCommandHandler.h"

#include "core/random/RandomProvider.h"
#include "core/time/TimestampProvider.h"
#include "inventory/AbilityControllers.h"
#include "inventory/Attachments.h"
#include "inventory/Inventory.h"
#include "inventory/ItemTables.h"
#include "match/Timers.h"
#include "match/TutorialProgress.h"
#include "match/modes/CapturePoints.h"
#include "match/modes/Scores.h"
#include "match/modes/royale/Flight.h"
#include "physics/PhysDebugInfo.h"
#include "physics/PhysEngine.h"
#include "players/auras/Buffs.h"
#include "players/auras/CharacterAuras.h"
#include "players/registry/Roster.h"
#include "players/respawn/Respawn.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/WeaponSignals.h"
#include "weapons/WeaponsSettings.h"

#include <algorithm>

namespace match {

using players::Character;
using players::ICharacterController;

namespace {

// Brings one aura to the wanted state. Switching on does nothing if HasUniqueAura already finds
// the aura, so a repeated command doesn't apply it again.
template <class TAura>
void Switch(core::EntityId player, bool isOn, const core::EntitiesContext& entities, players::IAuraApplicator& auras) {
    if (!isOn) {
        // Auras that are added to a dead player wait here until the respawn.
        std::erase_if(players::GetCharacter(entities, player).Auras.Added,
                      [](const auto& aura) { return dynamic_cast<const TAura*>(aura.get()) != nullptr; });
        // Still needed after the erasure above, which only reaches auras that are waiting, not
        // those already in effect.
        auras.Remove<TAura>(player);
    } else if (!auras.HasUniqueAura<TAura>(player)) {
        auras.Apply<TAura>(player);
    }
}

// Limit for both commands that add a bot. With 29 registered players one more bot gets in; with 30
// the command does nothing.
constexpr size_t MaxPlayers = 30;

/// Replaces the fitted attachment of the same type. Default attachments aren't added to `weapon.Attachments`, except
/// default skins.
void Fit(const inventory::AttachmentItem& part, const std::vector<const inventory::AttachmentItem*>& fitted,
         inventory::WeaponInstance& weapon) {
    // Iterates over a separate list, so erasing ids from the weapon doesn't disturb the loop.
    // Fitting a part that is already there removes its id first, so it isn't listed twice.
    for (const inventory::AttachmentItem* other : fitted) {
        if (other->Type == part.Type) {
            std::erase(weapon.Attachments, other->AttachmentId);
        }
    }
    // For a default part that isn't a skin, the removal above is the whole job: without a
    // replacement in the list, the weapon is back to its default.
    if (!part.IsDefault || part.IsSkin()) {
        weapon.Attachments.push_back(part.AttachmentId);
    }
}

// Expects a transform with a collision object, which the handler of ChangeThingCommand checks. The
// info objects take values from the command and write them to the physics world in Apply, so
// assignments after Apply would be lost.
void Change(physics::PhysTransform& transform, const ChangeThingCommand& command) {
    physics::TransformDebugInfo pose(transform);
    pose.Position = command.Position;
    pose.Rotation = command.Rotation;
    pose.Scale = command.Scale;
    pose.Apply();
    // Generic because the two info types share only some fields. It takes its own copy of the
    // info, so Apply has to be called in here.
    const auto change = [&](auto info) {
        info.Friction = command.Friction;
        info.RollingFriction = command.RollingFriction;
        info.Restitution = command.Restitution;
        // Decided at compile time by whether the info type has a mass. Each type gets only the
        // assignments that it has fields for, so an ordinary `if` wouldn't compile.
        if constexpr (requires { info.Mass; }) {
            info.Mass = command.Mass;
            info.LinearDamping = command.LinearDamping;
            info.IsKinematic = command.IsKinematic;
            info.OverrideGravity = command.OverrideGravity;
        } else {
            info.IsEnabled = command.IsEnabled;
        }
        info.Apply();
    };
    // Rigid bodies are tried first because they have the additional fields. Only without one does
    // the plain collision object serve.
    if (const auto body = transform.Rigidbody()) {
        change(physics::RigidbodyObjectDebugInfo(*body));
    } else {
        change(physics::CollisionObjectDebugInfo(*transform.CollisionObject()));
    }
}

// Maps a switch to the variable behind it. The result is a reference so that one mapping serves
// both the handler of SwitchCommand, which assigns to it, and SwitchCommands, which reads it. A
// new enumerator needs a case here, or both of them throw for it.
bool& SwitchOf(EMatchSwitch one, weapons::WeaponsSettings& weapons, weapons::IConsumableController& consumables) {
    switch (one) {
    case EMatchSwitch::UnlimitedInventoryAmmo:
        return weapons.UnlimitedInventoryAmmo;
    case EMatchSwitch::UnlimitedMagazineAmmo:
        return weapons.UnlimitedMagazineAmmo;
    case EMatchSwitch::BulletMagnetism:
        return weapons.BulletMagnetism;
    case EMatchSwitch::WeaponAccuracy:
        return weapons.AccuracyEnabled;
    case EMatchSwitch::InfiniteConsumables:
        return consumables.InfiniteUseCheat;
    }
    // Also reached by a number outside the enumeration, for example in a command that was built
    // from raw data.
    throw core::ArgumentError("Unknown debug switch.", "one");
}

/// The implementation of each command. Parameters after the command are the services it needs. If a command names a
/// player, that player is guaranteed to exist.
constexpr std::tuple Handlers{
    [](const SpawnBotCommand& command, players::ILocalPlayerInfoFactory& roster, players::IPlayersInfoDatabase& infos,
       players::IPlayersSpawner& spawner) {
        if (infos.Values().size() >= MaxPlayers) {
            return;
        }
        const players::PlayerInfo bot = roster.CreateBotPlayer(command.Team, "");
        infos.Add(bot.Id, bot);
        // A rotation of almost zero length can't be normalized, so the default rotation replaces
        // it. A unit quaternion has the squared length 1 and is used; one of length 0.05 has
        // 0.0025 and isn't.
        const bool isTurned = command.Rotation.length2() > 0.01f;
        spawner.Spawn(bot, command.Position, isTurned ? command.Rotation.normalized() : core::Quaternion());
    },
    [](const ChangeWeaponCommand& command, const inventory::IWeaponItemsDatabase& table,
       inventory::IInventoryGiveController& items, weapons::IPlayerWeaponHelper& weapons,
       const weapons::WeaponsSettings& settings) {
        // The weapon is given only if the table knows its id, because `||` stops at the first
        // failure. If either step fails, no ammunition is added.
        if (!table.TryGet(command.WeaponId) || !items.TryGive(command.PlayerId, command.WeaponId, 1)) {
            return;
        }
        if (const auto given = weapons.GetWeapon(command.PlayerId, weapons::EWeaponRequest::Current, true)) {
            // A weapon with a magazine of 30 and a setting of 3 magazines gets 90 rounds in
            // storage.
            const int32_t rounds = given->MagazineMax * settings.CountOfMagazinesAtStart;
            weapons.TryAddAmmoInStorage(command.PlayerId, *given, rounds, false);
        }
    },
    [](const AddWeaponAmmoCommand& command, weapons::IPlayerWeaponHelper& weapons) {
        weapons.TryAddAmmoInStorage(command.PlayerId, command.WeaponRequest, command.AmmoCount, false);
    },
    [](const SetTimerStateCommand& command, ITimer& timer) { timer.SetEnable(command.Enabled); },
    [](const SetTimerTimeCommand& command, ITimer& timer) {
        // Caps the time at 86400 seconds, so 100000 becomes 86400. Smaller values pass unchanged.
        constexpr float Day = 24 * 60 * 60;
        timer.SetTime(std::min(command.Time, Day));
    },
    [](const FullHealthCommand& command, const core::EntitiesContext& entities, ICharacterController& characters,
       players::IPlayerRespawner& respawner) {
        const Character& character = players::GetCharacter(entities, command.PlayerId);
        if (IsDead(character)) {
            respawner.Respawn(command.PlayerId);
        } else {
            characters.SetHealth(command.PlayerId, character.CurrentModel.HealthMaximum);
        }
    },
    [](const FullAbilityChargeCommand& command, const core::EntitiesContext& entities,
       ICharacterController& characters) {
        const Character& character = players::GetCharacter(entities, command.PlayerId);
        characters.AddAbilityCharge(command.PlayerId, character.CurrentModel.MaxCharge, true);
    },
    [](const SendDamageCommand& command, const core::EntitiesContext& entities, ICharacterController& characters,
       const core::ITimeProvider& clock) {
        Character& character = players::GetCharacter(entities, command.PlayerId);
        for (const auto& buff : character.Buffs.List) {
            if (dynamic_cast<const players::InvulnerabilityBuff*>(buff.get())) {
                characters.RemoveBuff(command.PlayerId, buff);
            }
        }
        character.CurrentModel.Invulnerability = 0; // the damage may be applied before the model is rebuilt
        // Only queues the hit. Health doesn't change in this handler but when the character's
        // received damage is processed.
        character.DamageReceived.push_back({.Dealer = command.PlayerId,
                                            .DamageType = inventory::EDamageType::NonBlocking,
                                            .Limb = physics::EBodyLimb::Body,
                                            .Timestamp = clock.Realtime(),
                                            .Amount = command.Damage});
    },
    [](const HealHpCommand& command, ICharacterController& characters) {
        characters.AddHealth(command.PlayerId, command.Value);
    },
    [](const SetPlayerFatCommand& command, ICharacterController& characters, players::IAuraApplicator& auras) {
        characters.AddBuff(command.PlayerId, std::make_shared<players::HealthBuff>(1000.0f));
        characters.AddBuff(command.PlayerId, std::make_shared<players::RegenerationBuff>(100.0f));
        auras.Apply<players::HealthRegenerationAura>(command.PlayerId);
    },
    [](const KillEnemiesCommand& command, core::EntitiesContext& entities) {
        const game::EPlayerTeam team = players::GetCharacter(entities, command.PlayerId).Team;
        for (const auto [id, character] : entities.All<Character>()) {
            // Without teams, everybody except the player is an enemy. With teams, it is everybody
            // whose team differs, so teammates and the player are spared.
            const bool isEnemy =
                character.Team == game::EPlayerTeam::None ? id != command.PlayerId : character.Team != team;
            if (isEnemy) {
                character.DamageReceived.push_back(
                    {.Dealer = command.PlayerId, .Limb = physics::EBodyLimb::Head, .Timestamp = 1000, .Amount = 500});
            }
        }
    },
    [](const ProtectPlayerCommand& command, const core::EntitiesContext& entities, players::IAuraApplicator& auras) {
        // Each command sets both states. One with only IsInvulnerable set therefore also ends an
        // earlier invisibility.
        Switch<players::GodModeAura>(command.PlayerId, command.IsInvulnerable, entities, auras);
        Switch<players::InvisibleForBotsAura>(command.PlayerId, command.IsInvisible, entities, auras);
    },
    [](const AddBotCommand& command, players::IPlayersInfoDatabase& infos, players::IPlayersSpawner& spawner,
       core::INonSyncRandomProvider& random) {
        if (infos.Values().size() >= MaxPlayers) {
            return;
        }
        // A copy, because the command is const and the id that it brings is replaced below.
        players::PlayerInfo bot = command.Bot;
        // Searches for the lowest free id, starting at 1: if 1, 2 and 4 are taken, the bot gets 3.
        // The loop relies on Get returning an entry with a different id when the requested one is
        // free.
        for (bot.Id = 1; infos.Get(bot.Id).Id == bot.Id;) {
            ++bot.Id.Value;
        }
        // Set before the spawn point is chosen and the bot spawns, so that random numbers drawn
        // from this provider from here on follow the sender's seed.
        random.SetSeed(command.RandomSeed);
        infos.Add(bot.Id, bot);
        std::pair<core::Vector3, core::Quaternion> pose{command.Position, core::Quaternion::getIdentity()};
        if (command.IsAtSpawnPoint) {
            pose = spawner.GetNextSpawnPoint(bot.Team);
        }
        spawner.Spawn(bot, pose.first, pose.second);
    },
    [](const ReadyAbilityCommand& command, const core::EntitiesContext& entities,
       inventory::IActiveAbilitiesController& abilities, ICharacterController& characters) {
        // Null if the player has no active ability. The charge below is added regardless of that
        // and of the ability's state.
        const auto* ability = entities.TryGet<inventory::ActiveAbility>(command.PlayerId);
        if (ability && ability->State == inventory::EAbilityState::Cooldown) {
            abilities.CompleteCooldownForAbility(command.PlayerId);
        }
        characters.AddAbilityCharge(command.PlayerId, 1000, true);
    },
    [](const AddPassiveAbilityCommand& command, const inventory::IPassiveAbilityItemsDatabase& table,
       inventory::IPassiveAbilitiesController& abilities) {
        // An ability or level that the table doesn't have is ignored.
        if (table.GetPassiveAbility(command.AbilityId, command.Level)) {
            abilities.AddAbility(command.PlayerId, {command.AbilityId, command.Level});
        }
    },
    [](const RemoveAuraCommand& command, const core::EntitiesContext& entities, players::IAuraApplicator& auras) {
        const auto& list = players::GetCharacter(entities, command.PlayerId).Auras.List;
        // The check for negative values is needed as well, because std::cmp_less compares by real
        // value and so counts -1 as less than any size. An index past the end, or any index into
        // an empty list, does nothing.
        if (command.Index >= 0 && std::cmp_less(command.Index, list.size())) {
            // Dereferenced so that typeid below yields the class of the aura itself, not that of
            // the pointer or the interface.
            const players::IAura& aura = *list[static_cast<size_t>(command.Index)];
            auras.Remove(command.PlayerId, {nullptr, typeid(aura)});
        }
    },
    [](const FitAttachmentCommand& command, const inventory::IAttachmentItemDatabase& table,
       weapons::IPlayerWeaponHelper& weapons, players::IPlayerBus& bus) {
        const auto weapon = weapons.GetWeapon(command.PlayerId, weapons::EWeaponRequest::Current, false);
        const inventory::AttachmentItem* part = table.TryGet(command.AttachmentId);
        // Does nothing with no weapon in hand, an unknown attachment, or one made for a different
        // weapon.
        if (weapon && part && part->AttachesTo == weapon->ItemId) {
            Fit(*part, inventory::GetAllAttachmentItems(table, *weapon), *weapon);
            // Refreshes the model of the weapon, which is still the same one.
            bus.Fire(weapons::WeaponChangedSignal{command.PlayerId, weapon, weapon});
        }
    },
    [](const SetConsumableCommand& command, const core::EntitiesContext& entities) {
        // A player without a consumable entry gets none; only an existing one is overwritten.
        if (auto* own = entities.TryGet<weapons::Consumable>(command.PlayerId)) {
            command.Consumable.CopyTo(*own);
            // Comes after the copy, which may bring along another owner from the command.
            own->OwnerId = command.PlayerId;
        }
    },
    [](const SwitchCommand& command, weapons::WeaponsSettings& settings, weapons::IConsumableController& consumables) {
        SwitchOf(command.Switch, settings, consumables) = command.IsOn;
    },
    [](const SwitchTeamScoresCommand& command, ITeamStatistics& teams) { teams.SetEnabled(command.IsOn); },
    [](const AddDominationScoreCommand& command, IDominationScoreController& scores) {
        scores.AddScore(command.Team, command.Score);
    },
    [](const GivePointCommand& command, const core::EntitiesContext& entities, IPointCapturingController& capturing) {
        if (auto* point = entities.TryGet<CapturePoint>(command.PointId)) {
            // Set before the call, because CapturePoint is told only the point and not the team.
            point->DominantTeam = command.Team;
            capturing.CapturePoint(command.PointId, *point);
        }
    },
    [](const HelpPlayerCommand& command, players::IAuraApplicator& auras) {
        auras.Apply<players::DeathInsuranceAura>(command.PlayerId).Init(command.Help);
    },
    [](const GiveActiveAbilityCommand& command, inventory::IActiveAbilitiesController& abilities) {
        abilities.GiveAbility(command.PlayerId, {command.AbilityId, command.Level});
    },
    [](const AddRandomAbilitiesCommand& command, inventory::IPassiveAbilitiesController& abilities) {
        abilities.SelectRandomAbilities(command.PlayerId, command.TotalWins);
    },
    [](const ChangeSkinCommand& command, const core::EntitiesContext& entities, players::IPlayerBus& bus) {
        if (IsDead(players::GetCharacter(entities, command.PlayerId))) {
            return; // the new body would stand up, although the player is dead
        }
        const players::SkinId skin(command.Skin);
        // Stored before the signal, so listeners that look at the profile already find the new
        // skin.
        entities.Get<players::Profile>(command.PlayerId)->Skin = skin;
        bus.Fire(
            players::SkinChangedSignal{command.PlayerId, skin, entities.Get<players::Player>(command.PlayerId)->Type});
    },
    [](const FullStaminaCommand& command, const core::EntitiesContext& entities, ICharacterController& characters) {
        const Character& character = players::GetCharacter(entities, command.PlayerId);
        characters.SetStamina(command.PlayerId, character.CurrentModel.StaminaMaximum);
    },
    [](const CompleteLessonCommand& command, ITutorialProgress& lesson) {
        command.IsWhole ? lesson.ForceCompleteTutor() : lesson.CompleteStep();
    },
    [](const ChangeThingCommand& command, physics::PhysEngine& physics) {
        const auto& transforms = physics.World().Transforms();
        const auto found =
            std::ranges::find(transforms, command.ThingId, [](const auto& transform) { return transform->OutsideID; });
        // Unknown ids and transforms without a collision object are skipped. Change dereferences
        // the object without another check.
        if (found != transforms.end() && (*found)->CollisionObject()) {
            Change(**found, command);
        }
    },
    [](const JumpOutCommand& command, Airdrop& airdrop) { airdrop.Begin(command.Turn); }};
// Stops the build when a command is added without a handler. It compares only the counts, so every
// handler must take a different command. The order is free, since handlers are found by type.
static_assert(std::tuple_size_v<decltype(Handlers)> == std::variant_size_v<DebugCommand>);

/// Runs the implementation if it is the one for this command, and if the command's player exists.
template <class Handler, class Command, class... Services>
void HandleIfMatching(core::Container& match, const DebugCommand& command, const Handler& handler,
                      void (Handler::*)(const Command&, Services&...) const) {
    // Null unless the command currently holds this handler's type.
    const auto* matching = std::get_if<Command>(&command);
    // Commands without a PlayerId, such as SetTimerTimeCommand, skip the check at compile time.
    // For the others, a missing player ends the call silently, which is why handlers can use
    // GetCharacter directly.
    if constexpr (requires { matching->PlayerId; }) {
        if (matching && !match.Get<core::EntitiesContext>().template Has<Character>(matching->PlayerId)) {
            return;
        }
    }
    if (matching) {
        // Services are fetched only for the matching handler, so a match needs a service such as
        // IDominationScoreController only once its command arrives. A parameter like `const
        // EntitiesContext&` makes the deduced type const, which is removed for the lookup.
        handler(*matching, match.Get<std::remove_const_t<Services>>()...);
    }
}

} // namespace

void DebugCommandHandler::Do(const DebugCommand& command) {
    // Raised for every command, even if its player turns out not to exist and nothing is executed.
    OnCommand(command);
    // Tries all handlers in turn. The address of operator() lets the compiler deduce the command
    // and the services from the parameter list, so a handler can't have `auto` parameters or be
    // mutable, and must take its services by reference.
    std::apply(
        [&]<class... Handler>(const Handler&... handlers) {
            (HandleIfMatching(_match, command, handlers, &Handler::operator()), ...);
        },
        Handlers);
}

std::vector<DebugCommand> DebugCommandHandler::SwitchCommands() const {
    std::vector<DebugCommand> commands;
    // Visits the enumerators listed in BOOST_DESCRIBE_ENUM, so a new switch is included once it is
    // listed there and has a case in SwitchOf.
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<EMatchSwitch>>([&](auto one) {
        // Copies the value, so later changes of the switch don't affect the command.
        const bool isOn =
            SwitchOf(one.value, _match.Get<weapons::WeaponsSettings>(), _match.Get<weapons::IConsumableController>());
        commands.push_back(SwitchCommand{one.value, isOn});
    });
    return commands;
}

} // namespace match
