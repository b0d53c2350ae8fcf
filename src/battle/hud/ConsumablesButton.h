/*
 * Holds the button for the item that the player brought along, together with what its presenter
 * remembers between updates. The view stacks a cancel sign and a darkening disc on the face of one
 * ActionButton and shows the cooldown on it. The presenter learns from a signal which entity is
 * the local player, and keeps the item, the state and the length of the cooldown beside the
 * services it reads from.
 */
#pragma once

#include "battle/hud/ActionButton.h"
#include "battle/input/Controls.h"
#include "battle/players/LocalPlayer.h"
#include "inventory/ItemTables.h"
#include "platform/host/Host.h"
#include "shell/resources/Icons.h"
#include "weapons/Arms.h"
#include "weapons/Consumables.h"

namespace battle {

class ConsumablesButtonPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    ActionButton consumable{panel, {276, 128}, {274, 22}};
    // Needs consumable to be declared above it: members are built in the order of their
    // declaration, and this one is put on the button's face.
    Image& cancelIcon = AddImage(consumable.face, Placement::Fill(12), Sprite::Symbol("close"), Style::Bad);
    /// Darkens what is used up.
    Image& blockingPanel =
        AddImage(consumable.face, Placement::Fill(8), Sprite::Round(60), Style::Faded(Style::Backdrop, 0.6f));

    /// What is left of it, and the seconds, rounded up.
    void SetCooldown(float share, float seconds);

private:
    // No count of seconds left can be -1, so it stands for nothing shown yet.
    int32_t _cooldownShown = -1;
};

/// What the player brought into the match, and how often it can still be used in this life.
class ConsumablesPanelPresenter final
    : public core::Extends<AHudPanelPresenter<ConsumablesButtonPanelView, EPanelType::ConsumablePanel>,
                           core::IUpdatable, ILocalPlayerAddedListener> {
public:
    ConsumablesPanelPresenter(shell::CanvasProvider& canvas, platform::Host& host, PlayerControls& controls,
                              PassThroughMediator& mediator, const core::EntitiesContext& entities,
                              const shell::IIconProvider& icons, const weapons::IAimingHelper& aiming,
                              const inventory::IConsumableItemsDatabase& items)
        : Extends(canvas),
          _host(host),
          _controls(controls),
          _mediator(mediator),
          _entities(entities),
          _icons(icons),
          _aiming(aiming),
          _items(items) {}

    void Subscribe() override;
    void Unsubscribe() override;
    void Update(float deltaTime) override;
    // Until this signal comes, _localPlayerId is a default id.
    void OnLocalPlayerAdded(const players::PlayerAddedSignal& signal) override {
        _localPlayerId = signal.Player.EntityId;
    }

private:
    void ShowItem(const inventory::ItemId& item);
    void ShowState(const weapons::Consumable& consumable);

    // These references are borrowed, so what they refer to must outlive the presenter.
    platform::Host& _host;
    PlayerControls& _controls;
    PassThroughMediator& _mediator;
    const core::EntitiesContext& _entities;
    const shell::IIconProvider& _icons;
    const weapons::IAimingHelper& _aiming;
    const inventory::IConsumableItemsDatabase& _items;
    core::EntityId _localPlayerId;
    inventory::ItemId _shownItem;
    bool _isCancelable = false;
    // Empty if no cooldown has been noted. SetCooldown wants a share as well as seconds, and that
    // takes the full length: 3 seconds left of 12 are 0.25.
    std::optional<float> _startTimer; // seconds that the present cooldown began with
    weapons::EConsumableState _currentState = weapons::EConsumableState::Ready;
};

} // namespace battle
