#include "battle/hud/panels/ConsumablesButton.h"

#include <cmath>

namespace battle {

using weapons::EConsumableState;

void ConsumablesButtonPanelView::SetCooldown(float share, float seconds) {
    consumable.SetCover(consumable.firstFiller, share, true);
    consumable.ShowSeconds(static_cast<int32_t>(std::ceil(seconds)));
}

void ConsumablesPanelPresenter::Subscribe() {
    view->consumable.button.mediator = &_mediator;
    view->consumable.button.OnClick.Subscribe(subscribed, [this] { _controls.UseConsumable(); });
}

void ConsumablesPanelPresenter::Unsubscribe() {
    Extends::Unsubscribe();
    if (view) {
        view->consumable.animator.StopAll();
    }
}

void ConsumablesPanelPresenter::Update(float) {
    if (!view) {
        return;
    }
    const auto* consumable = _entities.TryGet<weapons::Consumable>(_localPlayer.EntityId());
    const bool isAvailable = consumable && !consumable->ConsumableId.IsNull();
    if (!_buttons.Show(view->consumable, players::EInputCommand::UseConsumable, shell::KeyAction::Consumable,
                       isAvailable)) {
        return;
    }
    if (_shownItem != consumable->ConsumableId) {
        ShowItem(consumable->ConsumableId);
    }
    ShowState(*consumable);
}

void ConsumablesPanelPresenter::ShowItem(const inventory::ItemId& item) {
    const auto* row = _items.TryGet(item);
    _shownItem = item;
    _isCancelable = row && row->Cancelable;
    view->consumable.icon.sprite = _icons.Get(item.ToText()).Sprite;
}

void ConsumablesPanelPresenter::ShowState(const weapons::Consumable& consumable) {
    const bool isBeingUsed =
        consumable.UseState == EConsumableState::PreAction || consumable.UseState == EConsumableState::Action;
    view->consumable.usesCount.Show(consumable.CurrentUsesCount);
    const bool isOfUse =
        consumable.CanUse() && IsUseful(consumable, players::GetCharacter(_entities, _localPlayer.EntityId()));
    view->consumable.animator.normalColor = isOfUse ? Style::Accent : Style::FaintTextColor;
    view->cancelIcon.Object().SetActive(_isCancelable && isBeingUsed);
    const float seconds = consumable.UseState == EConsumableState::Cooldown ? consumable.CooldownTimer : 0;
    // The full length of the cooldown, because CooldownTimer counts down.
    _startTimer = seconds > 0 ? std::max(_startTimer, seconds) : 0;
    if (consumable.IsAvailable()) {
        view->SetCooldown(seconds > 0 ? seconds / _startTimer : 0, seconds);
    } else {
        view->SetCooldown(1, 0); // unavailable until the next respawn
    }
    const bool hasChanged = std::exchange(_currentState, consumable.UseState) != consumable.UseState;
    if (hasChanged && consumable.CanUse()) {
        view->consumable.animator.PlayChargedState();
    }
}

} // namespace battle
