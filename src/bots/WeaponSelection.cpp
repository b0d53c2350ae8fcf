/*
 * At a fixed interval, takes a snapshot of each living, enabled bot's two weapons, asks the solver
 * whether the other one is better, and if so sends the input command to switch. The enable signal
 * only sets a flag on the bot; the next Choose consumes it and then also compares weapon
 * priorities. The solver changes nothing itself, so all effects come from Choose: the input
 * command, the cleared flag and the quick attack mark.
 */
#include "bots/WeaponSelection.h"

namespace bots {

using inventory::WeaponInstance;

bool WeaponDesirabilitySolver::IsNextWeaponDesirable(const AiComponent& bot, const WeaponsState& weapons) const {
    // The rules can veto a switch, and then either reason is enough. They must run first, because
    // the distance check dereferences the current weapon, which only the rules have tested for
    // null.
    return IsNextDesirableByRules(bot, weapons) &&
           (IsNextDesirableByAmmo(weapons) || IsNextDesirableByDistance(bot, weapons));
}

bool WeaponDesirabilitySolver::IsNextDesirableByRules(const AiComponent& bot, const WeaponsState& weapons) const {
    constexpr int32_t EnoughRounds = 7;
    constexpr float AlmostDead = 0.15f; // share of full health

    if (!weapons.Current.Weapon || !weapons.Other.Weapon) {
        return false;
    }
    const core::EntityId enemy = bot.SensoryMemory->CurrentEnemyTarget;
    // Without an enemy, the distance check fails too, so ammunition alone decides.
    if (enemy.IsNull()) {
        return true;
    }
    const WeaponInstance& current = *weapons.Current.Weapon;
    // With 7 rounds in the magazine and the enemy at 10% health, the bot keeps shooting; with 6
    // rounds, this rule doesn't hold it back.
    if (current.MagazineAmount >= EnoughRounds &&
        GetHealthPercent(players::GetCharacter(_entities, enemy)) <= AlmostDead) {
        return false;
    }
    const auto* enemyHands = _entities.TryGet<weapons::Weapon>(enemy);
    const bool isMatch = enemyHands && enemyHands->WeaponInstance && enemyHands->WeaponInstance->Type == current.Type;
    return !isMatch || !weapons.Current.HasWeaponWithAmmo();
}

bool WeaponDesirabilitySolver::IsNextDesirableByAmmo(const WeaponsState& weapons) {
    return !weapons.Current.HasWeaponWithAmmo() && weapons.Other.HasWeaponWithAmmo();
}

bool WeaponDesirabilitySolver::IsNextDesirableByDistance(const AiComponent& bot, const WeaponsState& weapons) const {
    const core::EntityId enemy = bot.SensoryMemory->CurrentEnemyTarget;
    // The ammunition check also proves that the other weapon isn't null, which the last line
    // relies on.
    if (enemy.IsNull() || !weapons.Other.HasWeaponWithAmmo()) {
        return false;
    }
    const float distance = std::sqrt(_senses.GetSqrDistanceToOpponent(*bot.SensoryMemory, enemy));
    const auto covers = [distance](const WeaponInstance& weapon) {
        constexpr float Beyond = 3; // metres beyond its attack area at which a weapon is still useful
        return weapon.AttackAreaMin < distance && distance < weapon.AttackAreaMax + Beyond;
    };
    // If the current weapon's area is 0 to 5 and the other's is 4 to 20, they cover distances up
    // to 8 and 23. At 9 metres the bot switches; at 7 both cover the enemy, so it doesn't.
    return covers(*weapons.Other.Weapon) && !covers(*weapons.Current.Weapon);
}

bool WeaponDesirabilitySolver::IsNextDesirableByPriority(const AiComponent& bot, const WeaponsState& weapons) const {
    if (!weapons.Current.Weapon || !weapons.Other.Weapon) {
        return false;
    }
    const inventory::Item* current = _items.Get(weapons.Current.Weapon->ItemId);
    const inventory::Item* other = _items.Get(weapons.Other.Weapon->ItemId);
    return current && other && GetWeaponPriority(bot, *current) < GetWeaponPriority(bot, *other);
}

bool WeaponDesirabilitySolver::IsQuickAttackDesirable(const WeaponsState& weapons) {
    return !weapons.Current.HasWeaponWithAmmo() && !weapons.Other.HasWeaponWithAmmo();
}

void WeaponSelectionController::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    if (auto* bot = _entities.TryGet<AiComponent>(signal.Player.EntityId)) {
        bot->NeedsWeaponChoice = true;
    }
}

void WeaponSelectionController::EarlyUpdate(float deltaTime) {
    _seconds += deltaTime;
    if (_seconds < _settings.WeaponSystemRefreshRate) {
        return;
    }
    _seconds = 0;
    if (_gameOver.GameIsOver()) {
        return;
    }
    for (AiComponent& bot : _entities.Values<AiComponent>()) {
        // A bot that is skipped here keeps its NeedsWeaponChoice flag for a later pass.
        if (bot.IsEnabled && IsAlive(_entities, bot) && !_arms.IsWeaponSelectionState(bot.EntityId)) {
            Choose(bot);
        }
    }
}

void WeaponSelectionController::Choose(AiComponent& bot) {
    const WeaponsState weapons = _weapons.GetWeaponsState(bot.EntityId);
    // Cleared whatever the outcome, so priority counts in just one decision per enable signal.
    // That decision bypasses the solver's rules.
    const bool hasSpawned = std::exchange(bot.NeedsWeaponChoice, false);
    if ((hasSpawned && _solver.IsNextDesirableByPriority(bot, weapons)) ||
        _solver.IsNextWeaponDesirable(bot, weapons)) {
        _input.SetInputCommand(bot.EntityId, players::EInputCommand::ChangeWeapon);
    }
    bot.IsQuickAttack = WeaponDesirabilitySolver::IsQuickAttackDesirable(weapons);
}

} // namespace bots
