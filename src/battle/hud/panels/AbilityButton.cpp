/*
 * Keeps the ability button in step with the local player's ability. Every frame, the presenter
 * reads the ability and character, lets the shared button code decide whether the button is shown,
 * and then maps the ability's state to icon colour, covers, countdown and number of uses. The
 * number of uses also decides when the charged animation plays, so the presenter remembers the
 * highest count it has seen since the last activation.
 */
#include "battle/hud/panels/AbilityButton.h"

#include <cmath>

namespace battle {

using inventory::EAbilityState;

static const Color Waiting = Style::Faded(Style::TextColor, 0.3f);

// Depends on the count from the last SetUsesCount call, which must therefore come first. With uses
// left, the lighter cover is shown, so that the button still looks usable while the next use
// charges.
void AbilityButtonPanelView::SetFillersProgress(float progress) {
    const bool isUsable = _usesCount > 0;
    ability.firstFiller.Object().SetActive(!isUsable);
    ability.secondaryFiller.Object().SetActive(isUsable);
    // Removes a number that ShowCooldown may have left.
    ability.ShowSeconds(0);
    ability.SetCover(ability.firstFiller, 1 - progress);
    ability.SetCover(ability.secondaryFiller, 1 - progress);
}

void AbilityButtonPanelView::ShowCooldown(float progress, int32_t seconds) {
    ability.firstFiller.Object().SetActive(true);
    ability.secondaryFiller.Object().SetActive(false);
    ability.SetCover(ability.firstFiller, 1 - progress);
    ability.ShowSeconds(seconds);
}

void AbilityButtonPanelView::HideFillers() {
    ability.firstFiller.Object().SetActive(false);
    ability.secondaryFiller.Object().SetActive(false);
    ability.ShowSeconds(0);
}

void AbilityButtonPanelView::SetUsesCount(int32_t count) {
    _usesCount = count;
    ability.usesCount.text.Object().SetActive(count > 0);
    ability.usesCount.Show(count);
}

void AbilityButtonPanelPresenter::Subscribe() {
    view->ability.button.mediator = &_mediator;
    view->ability.button.Subscribe([this](bool isPressed) {
        if (isPressed) {
            _controls.UseActiveAbility();
        }
    });
}

void AbilityButtonPanelPresenter::Unsubscribe() {
    Extends::Unsubscribe();
    if (view) {
        view->ability.button.Unsubscribe();
        // Otherwise a pulse or ring that was playing would still be there when the panel is used
        // again.
        view->ability.animator.StopAll();
    }
}

void AbilityButtonPanelPresenter::Update(float) {
    if (!view) {
        return;
    }
    const auto* ability = _entities.TryGet<inventory::ActiveAbility>(_localPlayer.EntityId());
    const auto* character = _entities.TryGet<players::Character>(_localPlayer.EntityId());
    // Show returns false if either component is missing, so both pointers can be dereferenced
    // after this check.
    if (!_buttons.Show(view->ability, players::EInputCommand::UseActiveAbility, shell::KeyAction::Ability,
                       ability && character)) {
        return;
    }
    if (_shownAbility != ability->Id) {
        _shownAbility = ability->Id;
        view->ability.icon.sprite = _icons.Get(ability->Id.ToText()).Sprite;
    }
    AbilityButtonAnimator& animator = view->ability.animator;
    switch (ability->State) {
    case EAbilityState::Ready:
        animator.StopActiveState();
        return ShowReady(*character);
    case EAbilityState::PreActive:
        animator.SetPreActiveState();
        view->SetUsesCount(0);
        return view->HideFillers();
    case EAbilityState::Active:
        animator.PlayActiveState();
        view->SetUsesCount(0);
        view->HideFillers();
        // Lowers the mark to what is left, so that regaining a use plays the charged animation
        // again. If 1 of 2 uses is left here, the animation plays when the count is back at 2.
        _abilityUsesCount = GetAbilityUsesCount(*character);
        return;
    case EAbilityState::Cooldown: {
        const float whole = ability->CooldownTime;
        animator.StopActiveState();
        animator.normalColor = Waiting;
        view->SetUsesCount(0);
        // The timer counts down. With 5 of 20 seconds left, progress is 0.75 and a quarter stays
        // covered. Rounding up keeps a 1 on the button until the time has run out.
        return view->ShowCooldown(whole > 0 ? 1 - ability->StateTimer / whole : 1,
                                  static_cast<int32_t>(std::ceil(ability->StateTimer)));
    }
    }
}

void AbilityButtonPanelPresenter::ShowReady(const players::Character& character) {
    const float need = character.CurrentModel.ChargeToActivate;
    const float charge = character.AbilityCharge;
    const float rate = character.CurrentModel.ChargePerSecond;
    const bool isUsable = need <= 0 || charge >= need;
    const int32_t uses = GetAbilityUsesCount(character);
    view->ability.animator.normalColor = isUsable ? Style::Accent : Waiting;
    view->SetUsesCount(uses);
    if (isUsable) {
        // Only the part beyond the last full use counts: a charge of 250 with a need of 100 gives
        // 0.5.
        view->SetFillersProgress(need > 0 ? std::fmod(charge, need) / need : 1);
    } else {
        // The need is above zero here, so the division is valid. A charge of 40 out of 100 at 10
        // per second shows 6 seconds. Without a charge rate there is no time to predict, and 0
        // hides the number.
        view->ShowCooldown(charge / need, rate > 0 ? static_cast<int32_t>(std::lround((need - charge) / rate)) : 0);
    }
    if (uses > _abilityUsesCount) {
        view->ability.animator.PlayChargedState();
    }
    // The mark never falls here, so the animation plays once for each new highest count and not in
    // every frame.
    _abilityUsesCount = std::max(_abilityUsesCount, uses);
}

} // namespace battle
