#pragma once

#include "battle/hud/ActionButton.h"
#include "battle/input/Controls.h"
#include "battle/players/LocalPlayer.h"
#include "inventory/ActiveAbilities.h"
#include "platform/host/Host.h"
#include "shell/resources/Icons.h"
#include "weapons/Arms.h"

namespace battle {

class AbilityButtonPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    ActionButton ability{panel, {276, 26}, {344, 22}};

    /// Towards one more use.
    void SetFillersProgress(float progress);
    /// Until it can be used at all. Without a text there is only the cover.
    void ShowCooldown(float progress, int32_t seconds);
    void HideFillers();
    /// Nothing is written for none.
    void SetUsesCount(int32_t count);

private:
    int32_t _usesCount = 0;
    int32_t _cooldownShown = -1;
};

/// The active ability: how far it is charged, that it is on, and the button for it.
class AbilityButtonPanelPresenter final
    : public core::Extends<AHudPanelPresenter<AbilityButtonPanelView, EPanelType::AbilityPanel>, core::IUpdatable,
                           ILocalPlayerAddedListener> {
public:
    AbilityButtonPanelPresenter(shell::CanvasProvider& canvas, platform::Host& host, PlayerControls& controls,
                                PassThroughMediator& mediator, const core::EntitiesContext& entities,
                                const shell::IIconsDatabase& icons, const weapons::IAimingHelper& aiming)
        : Extends(canvas),
          _host(host),
          _controls(controls),
          _mediator(mediator),
          _entities(entities),
          _icons(icons),
          _aiming(aiming) {}

    void Subscribe() override;
    void Unsubscribe() override;
    void Update(float deltaTime) override;
    void OnLocalPlayerAdded(const players::PlayerAddedSignal& signal) override;

private:
    void ShowReady(const players::Character& character);

    platform::Host& _host;
    PlayerControls& _controls;
    PassThroughMediator& _mediator;
    const core::EntitiesContext& _entities;
    const shell::IIconsDatabase& _icons;
    const weapons::IAimingHelper& _aiming;
    core::EntityId _localPlayerId;
    inventory::AbilityId _shownAbility;
    int32_t _abilityUsesCount = 0; // that was celebrated last
};

} // namespace battle
