#pragma once

#include "battle/hud/panels/ActionButton.h"
#include "inventory/ItemTables.h"
#include "shell/resources/Icons.h"
#include "weapons/Consumables.h"

namespace battle {

class ConsumablesButtonPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    ActionButton consumable{panel, {276, 128}, {268, 22}};
    Image& cancelIcon = AddImage(consumable.icon, Placement::Fill(), Sprite::Symbol("close"), Style::Bad);

    /// Shows the remaining part of the cooldown, and the remaining seconds, rounded up.
    void SetCooldown(float share, float seconds);
};

/// The button for the player's consumable, with the number of uses left until the next respawn.
class ConsumablesPanelPresenter final
    : public core::Extends<AHudPanelPresenter<ConsumablesButtonPanelView, EPanelType::ConsumablePanel>,
                           core::IUpdatable> {
public:
    ConsumablesPanelPresenter(shell::CanvasProvider& canvas, const ActionButtons& buttons, PlayerControls& controls,
                              PassThroughMediator& mediator, const core::EntitiesContext& entities,
                              const ILocalPlayerProvider& localPlayer, const shell::IIconsDatabase& icons,
                              const inventory::IConsumableItemsDatabase& items)
        : Extends(canvas),
          _buttons(buttons),
          _controls(controls),
          _mediator(mediator),
          _entities(entities),
          _localPlayer(localPlayer),
          _icons(icons),
          _items(items) {}

    void Subscribe() override;
    void Unsubscribe() override;
    void Update(float deltaTime) override;

private:
    void ShowItem(const inventory::ItemId& item);
    void ShowState(const weapons::Consumable& consumable);

    const ActionButtons& _buttons;
    PlayerControls& _controls;
    PassThroughMediator& _mediator;
    const core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    const shell::IIconsDatabase& _icons;
    const inventory::IConsumableItemsDatabase& _items;
    inventory::ItemId _shownItem;
    bool _isCancelable = false;
    float _startTimer = 0; // length of the current cooldown, in seconds
    weapons::EConsumableState _currentState = weapons::EConsumableState::Ready;
};

} // namespace battle
