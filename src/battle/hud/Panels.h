#pragma once

#include "battle/hud/MainWindow.h"
#include "battle/hud/panels/LootPopUp.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "shell/windows/WindowsController.h"

// The HUD panels. A table in `Panels.cpp` defines which of them are visible in each phase.

namespace battle {

class PanelsFsm final : public core::Implements<IPanelsFsm> {
public:
    void Switch(EPanelsFsmState state) override;
    void SwitchToPreviousState() override;
    void EnterCurrentState() override;

private:
    std::optional<EPanelsFsmState> _current;
    std::optional<EPanelsFsmState> _beforeScope; // only set while the player looks through a scope
};

class IHudPanelsMediator {
public:
    virtual ~IHudPanelsMediator() = default;
    /// Attaches and subscribes the required panels in this order, and removes all others. Panels that are already
    /// attached stay unchanged.
    virtual void ActivatePanels(std::span<const EPanelType> required) = 0;
};

/// Manages the panels that are currently in the match's window.
class HudPanelsMediator final : public core::Implements<IHudPanelsMediator, core::IInitializable,
                                                        core::IApplicationPauseListener, core::IDisposable> {
public:
    HudPanelsMediator(IPanelsFsm& phases, MainWindowPresenter& window, const core::List<IHudPanelPresenter>& panels,
                      LootPopUpPanelPresenter& lootPopUp);

    void Initialize() override;
    void ActivatePanels(std::span<const EPanelType> required) override;
    /// Resets panels with touch input, because they don't notice fingers that are lifted while the app is paused.
    void OnApplicationPause(bool isPaused, float pauseSeconds) override;
    void Dispose() override;

private:
    /// Returns the panel of a type, or null if this match has none.
    IHudPanelPresenter* Find(EPanelType type) const;
    void Attach(IHudPanelPresenter& panel);

    MainWindowPresenter& _window;
    const core::List<IHudPanelPresenter> _panels;
    LootPopUpPanelPresenter& _lootPopUp;
    std::vector<EPanelType> _active;
    core::Lifetime _subscription;
};

} // namespace battle
