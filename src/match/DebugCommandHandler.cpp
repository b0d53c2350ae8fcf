#include "match/DebugCommandHandler.h"

#include "inventory/Inventory.h"
#include "inventory/ItemTables.h"
#include "match/Timers.h"
#include "players/auras/Buffs.h"
#include "players/auras/CharacterAuras.h"
#include "players/registry/Roster.h"
#include "players/respawn/Respawn.h"
#include "weapons/WeaponsSettings.h"

#include <algorithm>

namespace match {

using players::Character;
using players::ICharacterController;

namespace {

template <class TAura>
void Switch(core::EntityId player, bool isOn, const core::EntitiesContext& entities, players::IAuraApplicator& auras) {
    if (!isOn) {
        // The dead get theirs only when they return.
        std::erase_if(players::GetCharacter(entities, player).Auras.Added,
                      [](const auto& aura) { return dynamic_cast<const TAura*>(aura.get()) != nullptr; });
        auras.Remove<TAura>(player);
    } else if (!auras.HasUniqueAura<TAura>(player)) {
        auras.Apply<TAura>(player);
    }
}

/// What each command does. A call names the services that it needs; whom a command is about is there.
constexpr std::tuple Deeds{
    [](const SpawnBotCommand& wish, players::ILocalPlayerInfoFactory& roster, players::IPlayersInfoDatabase& infos,
       players::IPlayersSpawner& spawner) {
        constexpr size_t mostPlayers = 30;
        if (infos.Values().size() >= mostPlayers) {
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
        constexpr float aDay = 24 * 60 * 60;
        timer.SetTime(std::min(wish.Time, aDay));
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
        character.CurrentModel.Invulnerability = 0; // the damage may come before the model is rebuilt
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
    }};
static_assert(std::tuple_size_v<decltype(Deeds)> == std::variant_size_v<DebugCommand>);

/// Nothing when the command is another one.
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

} // namespace match
