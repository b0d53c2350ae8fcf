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

template <class TAura>
void Switch(core::EntityId player, bool isOn, const core::EntitiesContext& entities, players::IAuraApplicator& auras) {
    if (!isOn) {
        // Auras that are added to a dead player wait here until the respawn.
        std::erase_if(players::GetCharacter(entities, player).Auras.Added,
                      [](const auto& aura) { return dynamic_cast<const TAura*>(aura.get()) != nullptr; });
        auras.Remove<TAura>(player);
    } else if (!auras.HasUniqueAura<TAura>(player)) {
        auras.Apply<TAura>(player);
    }
}

constexpr size_t MaxPlayers = 30;

/// Replaces the fitted attachment of the same type. The weapon's list contains no default attachments, except skins.
void Fit(const inventory::AttachmentItem& part, const std::vector<const inventory::AttachmentItem*>& fitted,
         inventory::WeaponInstance& weapon) {
    for (const inventory::AttachmentItem* other : fitted) {
        if (other->Type == part.Type) {
            std::erase(weapon.Attachments, other->AttachmentId);
        }
    }
    if (!part.IsDefault || part.IsSkin()) {
        weapon.Attachments.push_back(part.AttachmentId);
    }
}

void Change(physics::PhysTransform& thing, const ChangeThingCommand& wish) {
    physics::TransformDebugInfo place(thing);
    place.Position = wish.Position;
    place.Rotation = wish.Rotation;
    place.Scale = wish.Scale;
    place.Apply();
    const auto change = [&](auto info) {
        info.Friction = wish.Friction;
        info.RollingFriction = wish.RollingFriction;
        info.Restitution = wish.Restitution;
        if constexpr (requires { info.Mass; }) {
            info.Mass = wish.Mass;
            info.LinearDamping = wish.LinearDamping;
            info.IsKinematic = wish.IsKinematic;
            info.OverrideGravity = wish.OverrideGravity;
        } else {
            info.IsEnabled = wish.IsEnabled;
        }
        info.Apply();
    };
    if (const auto body = thing.Rigidbody()) {
        change(physics::RigidbodyObjectDebugInfo(*body));
    } else {
        change(physics::CollisionObjectDebugInfo(*thing.CollisionObject()));
    }
}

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
    throw core::ArgumentError("Unknown debug switch.", "one");
}

/// The implementation of each command. Parameters after the command are the services it needs. If a command names a
/// player, that player is guaranteed to exist.
constexpr std::tuple Deeds{
    [](const SpawnBotCommand& wish, players::ILocalPlayerInfoFactory& roster, players::IPlayersInfoDatabase& infos,
       players::IPlayersSpawner& spawner) {
        if (infos.Values().size() >= MaxPlayers) {
            return;
        }
        const players::PlayerInfo bot = roster.CreateBotPlayer(wish.Team, "");
        infos.Add(bot.Id, bot);
        const bool isTurned = wish.Rotation.length2() > 0.01f;
        spawner.Spawn(bot, wish.Position, isTurned ? wish.Rotation.normalized() : core::Quaternion());
    },
    [](const ChangeWeaponCommand& wish, const inventory::IWeaponItemsDatabase& table,
       inventory::IInventoryGiveController& items, weapons::IPlayerWeaponHelper& weapons,
       const weapons::WeaponsSettings& settings) {
        if (!table.TryGet(wish.WeaponId) || !items.TryGive(wish.PlayerId, wish.WeaponId, 1)) {
            return;
        }
        if (const auto given = weapons.GetWeapon(wish.PlayerId, weapons::EWeaponRequest::Current, true)) {
            const int32_t rounds = given->MagazineMax * settings.CountOfMagazinesAtStart;
            weapons.TryAddAmmoInStorage(wish.PlayerId, *given, rounds, false);
        }
    },
    [](const AddWeaponAmmoCommand& wish, weapons::IPlayerWeaponHelper& weapons) {
        weapons.TryAddAmmoInStorage(wish.PlayerId, wish.WeaponRequest, wish.AmmoCount, false);
    },
    [](const SetTimerStateCommand& wish, ITimer& timer) { timer.SetEnable(wish.Enabled); },
    [](const SetTimerTimeCommand& wish, ITimer& timer) {
        constexpr float Day = 24 * 60 * 60;
        timer.SetTime(std::min(wish.Time, Day));
    },
    [](const FullHealthCommand& wish, const core::EntitiesContext& entities, ICharacterController& characters,
       players::IPlayerRespawner& respawner) {
        const Character& character = players::GetCharacter(entities, wish.PlayerId);
        if (IsDead(character)) {
            respawner.Respawn(wish.PlayerId);
        } else {
            characters.SetHealth(wish.PlayerId, character.CurrentModel.HealthMaximum);
        }
    },
    [](const FullAbilityChargeCommand& wish, const core::EntitiesContext& entities, ICharacterController& characters) {
        const Character& character = players::GetCharacter(entities, wish.PlayerId);
        characters.AddAbilityCharge(wish.PlayerId, character.CurrentModel.MaxCharge, true);
    },
    [](const SendDamageCommand& wish, const core::EntitiesContext& entities, ICharacterController& characters,
       const core::ITimeProvider& clock) {
        Character& character = players::GetCharacter(entities, wish.PlayerId);
        for (const auto& buff : character.Buffs.List) {
            if (dynamic_cast<const players::InvulnerabilityBuff*>(buff.get())) {
                characters.RemoveBuff(wish.PlayerId, buff);
            }
        }
        character.CurrentModel.Invulnerability = 0; // the damage may be applied before the model is rebuilt
        character.DamageReceived.push_back({.Dealer = wish.PlayerId,
                                            .DamageType = inventory::EDamageType::NonBlocking,
                                            .Limb = physics::EBodyLimb::Body,
                                            .Timestamp = clock.Realtime(),
                                            .Amount = wish.Damage});
    },
    [](const HealHpCommand& wish, ICharacterController& characters) {
        characters.AddHealth(wish.PlayerId, wish.Value);
    },
    [](const SetPlayerFatCommand& wish, ICharacterController& characters, players::IAuraApplicator& auras) {
        characters.AddBuff(wish.PlayerId, std::make_shared<players::HealthBuff>(1000.0f));
        characters.AddBuff(wish.PlayerId, std::make_shared<players::RegenerationBuff>(100.0f));
        auras.Apply<players::HealthRegenerationAura>(wish.PlayerId);
    },
    [](const KillEnemiesCommand& wish, core::EntitiesContext& entities) {
        const game::EPlayerTeam team = players::GetCharacter(entities, wish.PlayerId).Team;
        for (const auto [id, character] : entities.All<Character>()) {
            const bool isEnemy =
                character.Team == game::EPlayerTeam::None ? id != wish.PlayerId : character.Team != team;
            if (isEnemy) {
                character.DamageReceived.push_back(
                    {.Dealer = wish.PlayerId, .Limb = physics::EBodyLimb::Head, .Timestamp = 1000, .Amount = 500});
            }
        }
    },
    [](const ProtectPlayerCommand& wish, const core::EntitiesContext& entities, players::IAuraApplicator& auras) {
        Switch<players::GodModeAura>(wish.PlayerId, wish.IsInvulnerable, entities, auras);
        Switch<players::InvisibleForBotsAura>(wish.PlayerId, wish.IsInvisible, entities, auras);
    },
    [](const AddBotCommand& wish, players::IPlayersInfoDatabase& infos, players::IPlayersSpawner& spawner,
       core::INonSyncRandomProvider& random) {
        if (infos.Values().size() >= MaxPlayers) {
            return;
        }
        players::PlayerInfo bot = wish.Bot;
        for (bot.Id = 1; infos.Get(bot.Id).Id == bot.Id;) {
            ++bot.Id.Value;
        }
        random.SetSeed(wish.RandomSeed);
        infos.Add(bot.Id, bot);
        std::pair<core::Vector3, core::Quaternion> place{wish.Position, core::Quaternion::getIdentity()};
        if (wish.IsAtSpawnPoint) {
            place = spawner.GetNextSpawnPoint(bot.Team);
        }
        spawner.Spawn(bot, place.first, place.second);
    },
    [](const ReadyAbilityCommand& wish, const core::EntitiesContext& entities,
       inventory::IActiveAbilitiesController& abilities, ICharacterController& characters) {
        const auto* ability = entities.TryGet<inventory::ActiveAbility>(wish.PlayerId);
        if (ability && ability->State == inventory::EAbilityState::Cooldown) {
            abilities.CompleteCooldownForAbility(wish.PlayerId);
        }
        characters.AddAbilityCharge(wish.PlayerId, 1000, true);
    },
    [](const AddPassiveAbilityCommand& wish, const inventory::IPassiveAbilityItemsDatabase& table,
       inventory::IPassiveAbilitiesController& abilities) {
        if (table.GetPassiveAbility(wish.AbilityId, wish.Level)) {
            abilities.AddAbility(wish.PlayerId, {wish.AbilityId, wish.Level});
        }
    },
    [](const RemoveAuraCommand& wish, const core::EntitiesContext& entities, players::IAuraApplicator& auras) {
        const auto& list = players::GetCharacter(entities, wish.PlayerId).Auras.List;
        if (wish.Index >= 0 && std::cmp_less(wish.Index, list.size())) {
            const players::IAura& one = *list[static_cast<size_t>(wish.Index)];
            auras.Remove(wish.PlayerId, {nullptr, typeid(one)});
        }
    },
    [](const FitAttachmentCommand& wish, const inventory::IAttachmentItemDatabase& table,
       weapons::IPlayerWeaponHelper& weapons, players::IPlayerBus& bus) {
        const auto weapon = weapons.GetWeapon(wish.PlayerId, weapons::EWeaponRequest::Current, false);
        const inventory::AttachmentItem* part = table.TryGet(wish.AttachmentId);
        if (weapon && part && part->AttachesTo == weapon->ItemId) {
            Fit(*part, inventory::GetAllAttachmentItems(table, *weapon), *weapon);
            bus.Fire(weapons::WeaponChangedSignal{wish.PlayerId, weapon, weapon}); // refreshes the weapon and its model
        }
    },
    [](const SetConsumableCommand& wish, const core::EntitiesContext& entities) {
        if (auto* own = entities.TryGet<weapons::Consumable>(wish.PlayerId)) {
            wish.Consumable.CopyTo(*own);
            own->OwnerId = wish.PlayerId;
        }
    },
    [](const SwitchCommand& wish, weapons::WeaponsSettings& settings, weapons::IConsumableController& consumables) {
        SwitchOf(wish.Switch, settings, consumables) = wish.IsOn;
    },
    [](const SwitchTeamScoresCommand& wish, ITeamStatistics& teams) { teams.SetEnabled(wish.IsOn); },
    [](const AddDominationScoreCommand& wish, IDominationScoreController& scores) {
        scores.AddScore(wish.Team, wish.Score);
    },
    [](const GivePointCommand& wish, const core::EntitiesContext& entities, IPointCapturingController& capturing) {
        if (auto* point = entities.TryGet<CapturePoint>(wish.PointId)) {
            point->DominantTeam = wish.Team;
            capturing.CapturePoint(wish.PointId, *point);
        }
    },
    [](const HelpPlayerCommand& wish, players::IAuraApplicator& auras) {
        auras.Apply<players::DeathInsuranceAura>(wish.PlayerId).Init(wish.Help);
    },
    [](const GiveActiveAbilityCommand& wish, inventory::IActiveAbilitiesController& abilities) {
        abilities.GiveAbility(wish.PlayerId, {wish.AbilityId, wish.Level});
    },
    [](const AddRandomAbilitiesCommand& wish, inventory::IPassiveAbilitiesController& abilities) {
        abilities.SelectRandomAbilities(wish.PlayerId, wish.TotalWins);
    },
    [](const ChangeSkinCommand& wish, const core::EntitiesContext& entities, players::IPlayerBus& bus) {
        if (IsDead(players::GetCharacter(entities, wish.PlayerId))) {
            return; // the new body would stand up, although the player is dead
        }
        const players::SkinId skin(wish.Skin);
        entities.Get<players::Profile>(wish.PlayerId)->Skin = skin;
        bus.Fire(players::SkinChangedSignal{wish.PlayerId, skin, entities.Get<players::Player>(wish.PlayerId)->Type});
    },
    [](const FullStaminaCommand& wish, const core::EntitiesContext& entities, ICharacterController& characters) {
        const Character& character = players::GetCharacter(entities, wish.PlayerId);
        characters.SetStamina(wish.PlayerId, character.CurrentModel.StaminaMaximum);
    },
    [](const CompleteLessonCommand& wish, ITutorialProgress& lesson) {
        wish.IsWhole ? lesson.ForceCompleteTutor() : lesson.CompleteStep();
    },
    [](const ChangeThingCommand& wish, physics::PhysEngine& physics) {
        const auto& things = physics.World().Transforms();
        const auto found = std::ranges::find(things, wish.ThingId, [](const auto& thing) { return thing->OutsideID; });
        if (found != things.end() && (*found)->CollisionObject()) {
            Change(**found, wish);
        }
    },
    [](const JumpOutCommand& wish, Airdrop& airdrop) { airdrop.Begin(wish.Turn); }};
static_assert(std::tuple_size_v<decltype(Deeds)> == std::variant_size_v<DebugCommand>);

/// Runs the implementation if it is the one for this command, and if the command's player exists.
template <class Deed, class Command, class... Services>
void DoIf(core::Container& match, const DebugCommand& command, const Deed& deed,
          void (Deed::*)(const Command&, Services&...) const) {
    const auto* wish = std::get_if<Command>(&command);
    if constexpr (requires { wish->PlayerId; }) {
        if (wish && !match.Get<core::EntitiesContext>().template Has<Character>(wish->PlayerId)) {
            return;
        }
    }
    if (wish) {
        deed(*wish, match.Get<std::remove_const_t<Services>>()...);
    }
}

} // namespace

void DebugCommandHandler::Do(const DebugCommand& command) {
    OnCommand(command);
    std::apply([&]<class... Deed>(const Deed&... deeds) { (DoIf(_match, command, deeds, &Deed::operator()), ...); },
               Deeds);
}

std::vector<DebugCommand> DebugCommandHandler::SwitchCommands() const {
    std::vector<DebugCommand> commands;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<EMatchSwitch>>([&](auto one) {
        const bool isOn =
            SwitchOf(one.value, _match.Get<weapons::WeaponsSettings>(), _match.Get<weapons::IConsumableController>());
        commands.push_back(SwitchCommand{one.value, isOn});
    });
    return commands;
}

} // namespace match
