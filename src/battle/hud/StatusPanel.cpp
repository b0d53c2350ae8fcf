/*
 * Refreshes the local player's health, armour, weapon, ability and consumable on each update.
 * Update looks up the character first and hides both halves of the panel unless it is alive; only
 * then do the Show methods read the other components. Each of those looks up its own component and
 * hides its widgets when there is nothing to display. No state is kept between updates here, so a
 * change of weapon or a respawn needs no special handling.
 */
#include "battle/hud/StatusPanel.h"

#include "inventory/ActiveAbilities.h"
#include "shell/language/TranslatorExtensions.h"
#include "weapons/Consumables.h"
#include "weapons/Weapons.h"

#include <cmath>

namespace battle {

void StatusPanelPresenter::Update(float) {
    if (!view) {
        return;
    }
    const core::EntityId self = _localPlayer.EntityId();
    const auto* character = _entities.TryGet<players::Character>(self);
    // A missing character counts as not alive, so the dereferences below are reached only with a
    // valid pointer.
    const bool isAlive = character && IsAlive(*character);
    view->body.Object().SetActive(isAlive);
    view->hands.Object().SetActive(isAlive);
    if (!isAlive) {
        return;
    }
    constexpr float Low = 0.3f;
    view->health.Show(character->Health, character->CurrentModel.HealthMaximum);
    // The comparison is strict: a fraction of 0.29 is coloured as low, while 0.35 keeps the normal
    // ink.
    view->health.number.text.color = GetHealthPercent(*character) < Low ? Style::Bad : Style::Ink;
    view->armour.Show(character->Armor, character->CurrentModel.ArmorMaximum);
    ShowWeapon(self);
    ShowAbility(self, *character);
    ShowConsumable(self);
}

void StatusPanelPresenter::ShowWeapon(core::EntityId self) {
    const auto* held = _entities.TryGet<weapons::Weapon>(self);
    // Stays null without a weapon component or without an instance in it; both cases end up as the
    // fist below, with the round counts hidden.
    const inventory::WeaponInstance* weapon = held ? held->WeaponInstance.get() : nullptr;
    const bool hasRounds = weapon && !IsMeleeOrFists(weapon);
    view->magazine.text.Object().SetActive(hasRounds);
    view->storage.text.Object().SetActive(hasRounds);
    if (hasRounds) {
        view->magazine.Show(weapon->MagazineAmount);
        // Low means at most a quarter. Of 30 rounds, 7 are low (28 <= 30) but 8 are not (32 > 30).
        // Multiplying avoids the rounding of an integer division.
        view->magazine.text.color = weapon->MagazineAmount * 4 <= weapon->MagazineMax ? Style::Bad : Style::Ink;
        view->storage.Show(weapon->MagazineStorage);
    }
    view->weapon.Set(weapon ? shell::TranslatorExtensions::GetWeapon(weapon->ItemId) : "Weapons/Weapon.Fist");
}

void StatusPanelPresenter::ShowAbility(core::EntityId self, const players::Character& character) {
    using enum inventory::EAbilityState;
    const auto* ability = _entities.TryGet<inventory::ActiveAbility>(self);
    view->ability.SetActive(ability);
    if (!ability) {
        return;
    }
    const Sprite& icon = _icons.Get(ability->Id.ToText()).Sprite;
    const bool isOn = ability->State == Active || ability->State == PreActive;
    const bool isUsable = ability->State == Ready && GetAbilityIsCharged(character);
    const float needed = character.CurrentModel.ChargeToActivate;
    // An ability that needs no charge counts as fully charged, which also avoids dividing by zero.
    const float charge = needed > 0 ? character.AbilityCharge / needed : 1;
    // While the ability is on, the fill follows its timer: 2 of 8 seconds gives 0.25. Otherwise it
    // follows the charge.
    const float share = isOn ? ability->StateTimer / std::max(ability->ActiveTime, 0.01f) : charge;
    // No seconds appear when the ability is ready, or when it is on and can be interrupted.
    const bool isTimed = ability->State != Ready && !(isOn && ability->IsInterruptable());
    view->ability.Show(icon, share, isOn || isUsable,
                       isTimed ? std::to_string(static_cast<int>(std::ceil(ability->StateTimer))) : "");
}

void StatusPanelPresenter::ShowConsumable(core::EntityId self) {
    const auto* carried = _entities.TryGet<weapons::Consumable>(self);
    const bool isCarried = carried && !carried->ConsumableId.IsNull();
    view->consumable.SetActive(isCarried);
    if (isCarried) {
        // Seconds replace the number of uses only during a cooldown with the consumable still
        // available: 2.1 seconds read "3 s", otherwise three uses read "x3".
        const bool isCooling = carried->UseState == weapons::EConsumableState::Cooldown && carried->IsAvailable();
        view->consumable.Show(_icons.Get(carried->ConsumableId.ToText()).Sprite, 0, carried->CanUse(),
                              isCooling ? std::to_string(static_cast<int>(std::ceil(carried->CooldownTimer))) + " s"
                                        : "x" + std::to_string(carried->CurrentUsesCount));
    }
}

} // namespace battle
