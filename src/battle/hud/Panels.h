#pragma once

#include "battle/hud/MainWindow.h"
#include "battle/hud/panels/LootPopUp.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "shell/windows/WindowsController.h"

// The battle screen: which panels are there at which phase is a table in `Panels.cpp`.

namespace battle {

class PanelsFsm final : public core::Implements<IPanelsFsm> {
public:
    void Switch(EPanelsFsmState state) override;
    void SwitchToPreviousState() override;
    void EnterCurrentState() override;

private:
    std::optional<EPanelsFsmState> _current;
    std::optional<EPanelsFsmState> _beforeScope; // only while one looks through it
};

class IHudPanelsMediator {
public:
    virtual ~IHudPanelsMediator() = default;
    /// Attaches and subscribes these panels, in this order, and takes away all others. What is there already stays as
    /// it is.
    virtual void ActivatePanels(std::span<const EPanelType> required) = 0;
};

/// The panels that are in the match's window now.
class HudPanelsMediator final : public core::Implements<IHudPanelsMediator, core::IInitializable,
                                                        core::IApplicationPauseListener, core::IDisposable> {
public:
    HudPanelsMediator(IPanelsFsm& phases, MainWindowPresenter& window, const core::List<IHudPanelPresenter>& panels,
                      LootPopUpPanelPresenter& lootPopUp);

    void Initialize() override;
    void ActivatePanels(std::span<const EPanelType> required) override;
    /// What fingers are on would not hear of it when they are lifted.
    void OnApplicationPause(bool isPaused, float pauseSeconds) override;
    void Dispose() override;

private:
    /// The panel of a type; null when this match has none.
    IHudPanelPresenter* Find(EPanelType type) const;
    void Attach(IHudPanelPresenter& panel);

    MainWindowPresenter& _window;
    const core::List<IHudPanelPresenter> _panels;
    LootPopUpPanelPresenter& _lootPopUp;
    std::vector<EPanelType> _active;
    core::Lifetime _subscription;
};

} // namespace battle
