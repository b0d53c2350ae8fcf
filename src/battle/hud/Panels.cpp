/*
 * Decides which HUD panels are in the window and puts them there. PanelsFsm looks up a phase in
 * the table and raises OnPanelsRequired with its panels; the mediator, subscribed since its
 * construction, compares them with its own list and changes only the difference. The loot pop-up
 * is not in the table: it is attached in Initialize and stays through all phases until Dispose.
 */
#include "battle/hud/Panels.h"

#include <algorithm>

namespace battle {

using enum EPanelType;

namespace {

/// The panels for normal play, from back to front within each area of the window.
constexpr EPanelType GameplayPanels[] = {TouchInputPanel,
                                         BottomPanel,
                                         AnnouncementPanel,
                                         MainPanel,
                                         WeaponPanel,
                                         IndicatorPanel,
                                         DamageIndicatorPanel,
                                         LowHealthIndicatorPanel,
                                         AbilityPanel,
                                         JumpButtonPanel,
                                         CrosshairPanel,
                                         CharacterDeathIndicatorsPanel,
                                         TargetCaptureIndicatorsPanel,
                                         ScreenHighlightPanel,
                                         SettingsPanel,
                                         TopButtonsPanel,
                                         BattleFinishingPanel,
                                         CombatLog,
                                         ConsumablePanel,
                                         MiniMap};

struct PanelsOfState {
    EPanelsFsmState state;
    std::vector<EPanelType> panels;
};

// The additional panels come last, so they are in front of the usual ones in the same area.
std::vector<EPanelType> WithGameplayPanels(std::initializer_list<EPanelType> more) {
    std::vector<EPanelType> panels(std::begin(GameplayPanels), std::end(GameplayPanels));
    panels.insert(panels.end(), more);
    return panels;
}

/// The panels of the tutorial: normal play without the combat log, the map and the top buttons, but with hints.
std::vector<EPanelType> TutorialPanels() {
    std::vector<EPanelType> panels = WithGameplayPanels({TutorialHudHints, TutorialArrows});
    // Erasing keeps the order of the rest, so the hints stay at the end.
    std::erase_if(panels,
                  [](EPanelType type) { return type == CombatLog || type == MiniMap || type == TopButtonsPanel; });
    return panels;
}

const std::vector<PanelsOfState>& States() {
    // Built on first use and never changed afterwards. The references that Find returns, and the
    // spans passed on to the mediator, therefore stay valid.
    static const std::vector<PanelsOfState> All = {
        {EPanelsFsmState::Initialize, {}},
        {EPanelsFsmState::SniperAiming,
         {TouchInputPanel, WeaponPanel, SniperPanel, IndicatorPanel, DamageIndicatorPanel, BottomPanel,
          AnnouncementPanel, CharacterDeathIndicatorsPanel, CrosshairPanel, CombatLog, BattleFinishingPanel}},
        {EPanelsFsmState::Respawn, {RespawnPanel, MainPanel, SettingsPanel, BattleFinishingPanel}},
        {EPanelsFsmState::Airport, {}},
        {EPanelsFsmState::Airplane, {AirplanePanel, MainPanel, SettingsPanel}},
        {EPanelsFsmState::Airdrop, {MainPanel, TouchInputPanel, SettingsPanel}},
        {EPanelsFsmState::Gameplay, WithGameplayPanels({})},
        {EPanelsFsmState::GameOver, {MainPanel, AnnouncementPanel, BattleFinishingPanel}},
        {EPanelsFsmState::Deathmatch, WithGameplayPanels({})},
        {EPanelsFsmState::Domination, WithGameplayPanels({CaptureIndicatorPanel})},
        {EPanelsFsmState::Gunfight, WithGameplayPanels({CaptureIndicatorPanel})},
        {EPanelsFsmState::GunfightCaptureFlag, WithGameplayPanels({CaptureIndicatorPanel})},
        {EPanelsFsmState::Tutorial, TutorialPanels()},
    };
    return All;
}

const PanelsOfState& Find(EPanelsFsmState state) {
    const auto found = std::ranges::find(States(), state, &PanelsOfState::state);
    if (found == States().end()) {
        // A phase without panels, such as Airport, still needs a row with an empty list. A missing
        // row is an error, not an empty screen.
        throw core::KeyNotFoundError(core::Format("Implementation for state {0} is not found!", state));
    }
    return *found;
}

} // namespace

HudPanelsMediator::HudPanelsMediator(IPanelsFsm& phases, MainWindowPresenter& window,
                                     const core::List<IHudPanelPresenter>& panels, LootPopUpPanelPresenter& lootPopUp)
    : _window(window), _panels(panels), _lootPopUp(lootPopUp) {
    // The handler captures this, so its subscription is kept in a member of the same object.
    phases.OnPanelsRequired.Subscribe(_subscription,
                                      [this](std::span<const EPanelType> required) { ActivatePanels(required); });
}

void HudPanelsMediator::Initialize() {
    _lootPopUp.Attach(_window.view.safeArea);
    _lootPopUp.Subscribe();
}

void HudPanelsMediator::ActivatePanels(std::span<const EPanelType> required) {
    const auto isIn = [](const auto& panels, EPanelType type) {
        return std::ranges::find(panels, type) != panels.end();
    };
    // The old list is needed for both loops. From Gameplay to SniperAiming, MiniMap is only in the
    // old one and is removed, SniperPanel is only in the new one and is added, and CrosshairPanel
    // is in both and isn't touched.
    const std::vector<EPanelType> before = std::exchange(_active, {required.begin(), required.end()});
    for (const EPanelType type : before) {
        if (IHudPanelPresenter* panel = isIn(_active, type) ? nullptr : Find(type)) {
            panel->Detach();
            panel->Unsubscribe();
        }
    }
    for (const EPanelType type : _active) {
        // The table may name panels that this match doesn't have. Find returns null for them, and
        // they are skipped, although they stay in the active list.
        if (IHudPanelPresenter* panel = isIn(before, type) ? nullptr : Find(type)) {
            // Attached before it subscribes, so that the panel already has its place in the window
            // by then.
            Attach(*panel);
            panel->Subscribe();
        }
    }
}

void HudPanelsMediator::Attach(IHudPanelPresenter& panel) {
    switch (panel.Type()) {
    case CrosshairPanel: // centred on the whole screen, because that is where the player aims
    case ScreenHighlightPanel:
    case DamageIndicatorPanel:
    case LowHealthIndicatorPanel:
        return panel.Attach(_window.view.wholeScreen);
    case SniperPanel:
    case RespawnPanel:
        return panel.Attach(_window.view.wholeScreen, 0);
    default:
        // Markers go to an area of their own, behind the texts. Everything else keeps to the safe
        // area.
        panel.Attach(panel.HasMarks() ? _window.view.marks : _window.view.safeArea);
    }
}

IHudPanelPresenter* HudPanelsMediator::Find(EPanelType type) const {
    // If two panels had the same type, only the first would ever be used.
    for (IHudPanelPresenter& panel : _panels) {
        if (panel.Type() == type) {
            return &panel;
        }
    }
    return nullptr;
}

void HudPanelsMediator::OnApplicationPause(bool isPaused, float) {
    for (const EPanelType type : {WeaponPanel, TouchInputPanel, SniperPanel}) {
        // Panels outside the current phase must be left alone, or resuming would subscribe ones
        // that aren't attached.
        const bool isActive = std::ranges::find(_active, type) != _active.end();
        if (IHudPanelPresenter* panel = isActive ? Find(type) : nullptr) {
            // Also unsubscribes when the app resumes. Otherwise, panels that were added during the pause would be
            // subscribed twice.
            panel->Unsubscribe();
            if (!isPaused) {
                panel->Subscribe();
            }
        }
    }
}

void HudPanelsMediator::Dispose() {
    // An empty list counts every active panel as no longer required, so each is detached and
    // unsubscribed.
    ActivatePanels({});
    _lootPopUp.Unsubscribe();
    _lootPopUp.Detach();
}

void PanelsFsm::Switch(EPanelsFsmState state) {
    // Looked up first: if the state has no row, this throws before any member has changed.
    const PanelsOfState& next = Find(state);
    const auto before = std::exchange(_current, state);
    // Going from Domination to SniperAiming remembers Domination. A switch to any other state
    // forgets it, so a player who respawns can't fall back into an outdated phase.
    _beforeScope = state == EPanelsFsmState::SniperAiming ? before : std::nullopt;
    OnPanelsRequired(next.panels);
}

void PanelsFsm::SwitchToPreviousState() {
    if (_beforeScope) {
        // Passed by value, since Switch overwrites the member. It also clears it, so a second call
        // does nothing.
        Switch(*_beforeScope);
    }
}

// Repeats the request without changing the state, for a window that has just subscribed. The
// mediator leaves panels that are already active as they are.
void PanelsFsm::EnterCurrentState() {
    if (_current) {
        OnPanelsRequired(Find(*_current).panels);
    }
}

} // namespace battle
