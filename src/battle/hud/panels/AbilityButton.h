#pragma once

#include "battle/hud/panels/ActionButton.h"
#include "inventory/ActiveAbilities.h"
#include "shell/resources/Icons.h"

namespace battle {

class AbilityButtonPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    ActionButton ability{panel, {262, 26}, {336, 22}};

    /// Shows the progress towards the next use.
    void SetFillersProgress(float progress);
    /// Shows the time until the ability can be used again. For 0 seconds, only the cover is visible, without a number.
    void ShowCooldown(float progress, int32_t seconds);
    void HideFillers();
    /// Shows how many uses are left, or nothing for 0.
    void SetUsesCount(int32_t count);

private:
    int32_t _usesCount = 0;
};

/// The button for the active ability, with its charge and state.
class AbilityButtonPanelPresenter final
    : public core::Extends<AHudPanelPresenter<AbilityButtonPanelView, EPanelType::AbilityPanel>, core::IUpdatable> {
public:
    AbilityButtonPanelPresenter(shell::CanvasProvider& canvas, const ActionButtons& buttons, PlayerControls& controls,
                                PassThroughMediator& mediator, const core::EntitiesContext& entities,
                                const ILocalPlayerProvider& localPlayer, const shell::IIconsDatabase& icons)
        : Extends(canvas),
          _buttons(buttons),
          _controls(controls),
          _mediator(mediator),
          _entities(entities),
          _localPlayer(localPlayer),
          _icons(icons) {}

    void Subscribe() override;
    void Unsubscribe() override;
    void Update(float deltaTime) override;

private:
    void ShowReady(const players::Character& character);

    const ActionButtons& _buttons;
    PlayerControls& _controls;
    PassThroughMediator& _mediator;
    const core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    const shell::IIconsDatabase& _icons;
    inventory::AbilityId _shownAbility;
    int32_t _abilityUsesCount = 0; // number of uses for which the charged animation has already been played
};

} // namespace battle
