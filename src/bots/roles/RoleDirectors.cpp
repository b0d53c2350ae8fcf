/*
 * Turns frame time into periodic passes over all bots, in which roles are written through the
 * shared role helper. Each role takes effect at once and the helper counts live, so a choice made
 * early in a pass influences the bots that come later in it. The sniper pass goes by the weapons
 * that a bot carries, the capture pass by the bot's nearest point and the number of points that
 * its team holds.
 */
#include "bots/roles/RoleDirectors.h"

#include "core/collections/Collections.h"
#include "inventory/Inventory.h"

namespace bots {

using game::EPlayerTeam;

void ARoleDirector::Update(float deltaTime) {
    _secondsLeft -= deltaTime;
    if (_secondsLeft <= 0) {
        // Restarts from the full interval, so one very long frame leads to a single update, not to
        // several in a row.
        _secondsLeft = TimeToUpdate;
        UpdateRoles();
    }
}

void SniperRoleDirector::UpdateRoles() {
    for (const AiComponent& bot : _entities.Values<AiComponent>()) {
        if (!bot.IsEnabled) {
            continue;
        }
        if (!HoldsLoadedSniperRifle(bot.EntityId)) {
            // There is no branch that demotes an armed sniper. With snipers A and B the count is
            // 2, so C keeps its role, and so do A and B.
            _roles.SetRole(bot.EntityId, EBotRole::Default);
        } else if (_roles.Count(players::GetCharacter(_entities, bot.EntityId).Team, EBotRole::Sniper) <= 1) {
            _roles.SetRole(bot.EntityId, EBotRole::Sniper);
        }
    }
}

bool SniperRoleDirector::HoldsLoadedSniperRifle(core::EntityId bot) const {
    const auto isOne = [&](weapons::EWeaponRequest request) {
        const auto weapon = _weapons.GetWeapon(bot, request, false);
        return weapon && weapon->Type == inventory::EWeaponType::SniperRifle &&
               inventory::HasAmmoInMagazine(weapon.get());
    };
    return isOne(weapons::EWeaponRequest::Current) || isOne(weapons::EWeaponRequest::Other);
}

void CaptureRoleDirector::UpdateRoles() {
    const auto counts = match::GetCapturedPointsCount(_entities);
    const auto total = static_cast<int32_t>(_entities.Count<match::CapturePoint>());
    core::Dictionary<EPlayerTeam, int32_t> seen;
    for (const AiComponent& bot : _entities.Values<AiComponent>()) {
        const EPlayerTeam team = players::GetCharacter(_entities, bot.EntityId).Team;
        const bool likesToDefend = seen.GetOrAdd(team)++ % 2 == 0; // always the same bots, half of each team
        _roles.SetRole(bot.EntityId, Choose(bot, likesToDefend, team, core::GetValueOrDefault(counts, team), total));
    }
}

EBotRole CaptureRoleDirector::Choose(const AiComponent& bot, bool likesToDefend, EPlayerTeam team, int32_t held,
                                     int32_t total) const {
    constexpr int32_t BotsPerPoint = 2;
    const auto nearest = _points.GetNearestCapturePoint(bot.EntityId);
    const auto* point = nearest ? _entities.TryGet<match::CapturePoint>(nearest->Id) : nullptr;
    if (point && point->CurrentTeam == team) {
        if (point->DominantTeam != team && point->DominantTeam != EPlayerTeam::None) {
            return EBotRole::Defender; // an enemy team is capturing the point
        }
        if (likesToDefend && _roles.Count(team, EBotRole::Defender) < BotsPerPoint * held) {
            return EBotRole::Defender;
        }
    }
    const int32_t free = total - held;
    // On a map without points both numbers are 0, and the checks below decide.
    if (free == 0 && held > 0) {
        return EBotRole::Defender;
    }
    // With 3 points, a team that holds 1 has 2 free, and 1 < 2 makes every bot that gets here an
    // invader. If it holds 2, bots switch only while there are fewer than 2 invaders.
    if (held < free || bot.Role == EBotRole::Default || _roles.Count(team, EBotRole::Invader) < BotsPerPoint * free) {
        return EBotRole::Invader;
    }
    return bot.Role;
}

} // namespace bots
