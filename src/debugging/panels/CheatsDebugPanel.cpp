/*
 * Draws the cheat controls from the current state on each pass and acts on what the widgets
 * return. Some changes go straight to the applicator or the AI controller, while the timer, the
 * team scores and the one-off player cheats are sent as commands. Without an applicator, the
 * switches and the kill button are left out.
 */
#include "debugging/panels/CheatsDebugPanel.h"

#include "debugging/panels/PlayerRows.h"

namespace debugging {

using players::Character;

void CheatsDebugPanel::OnGui(Gui& gui) {
    if (!_entities.Has<Character>(_localPlayer.EntityId())) {
        gui.Label("There is no local player yet.");
        return;
    }
    LayOutServerHint(gui, _info);
    // Lives until the method returns, so it spans all the controls below, including those of the
    // two helper methods.
    const Gui::Group changes = Changes(gui, _info);
    if (_applicator) {
        LayOutSwitches(gui, *_applicator);
    }
    // A command goes out only when the toggle differs from the timer's state; otherwise one would
    // be sent on each draw.
    if (const bool isOn = gui.Toggle("Time enabled", _timer.IsEnabled()); isOn != _timer.IsEnabled()) {
        _commands.Do(match::SetTimerStateCommand{isOn});
    }
    gui.Space(10);
    LayOutValues(gui);
}

void CheatsDebugPanel::LayOutSwitches(Gui& gui, PlayerClientCheatsApplicator& applicator) {
    applicator.SetIsInvulnerable(gui.Toggle("God Mode", applicator.IsInvulnerable()));
    if (const bool isInfinite = gui.Toggle("Infinite ability charge", applicator.InfiniteAbilityCharge());
        isInfinite != applicator.InfiniteAbilityCharge()) {
        applicator.SetInfiniteAbilityCharge(isInfinite);
    }
    LayOutMatchSwitch(gui, "Infinite consumables", match::EMatchSwitch::InfiniteConsumables,
                      _consumables.InfiniteUseCheat, _commands);
    applicator.SetIsInvisible(gui.Toggle("Invisible for bots", applicator.IsInvisible()));

    const auto setAi = [this](bool isOn) {
        if (isOn != _ai.GlobalSettingIsEnabled()) {
            _ai.SetGlobalSettingIsEnabled(isOn);
        }
    };
    // Checks _teams itself, so the button below can call it even when there are no team
    // statistics.
    const auto setTeams = [this](bool isOn) {
        if (_teams && isOn != _teams->IsEnabled()) {
            _commands.Do(match::SwitchTeamScoresCommand{isOn});
        }
    };
    // Team statistics don't count here. With the timer stopped and the AI on, the button reads
    // "Disable all" and passes false to all three.
    const bool isAnythingOn = _timer.IsEnabled() || _ai.GlobalSettingIsEnabled();
    if (gui.Button(isAnythingOn ? "Disable all" : "Enable All")) {
        _commands.Do(match::SetTimerStateCommand{!isAnythingOn});
        setAi(!isAnythingOn);
        setTeams(!isAnythingOn);
    }
    setAi(gui.Toggle("AI enabled (for all)", _ai.GlobalSettingIsEnabled()));
    if (_teams) {
        setTeams(gui.Toggle("Team Statistics enabled", _teams->IsEnabled()));
    }
}

void CheatsDebugPanel::LayOutValues(Gui& gui) {
    const core::EntityId self = _localPlayer.EntityId();
    {
        const Gui::Group row = gui.Row();
        if (gui.Button("Full Health")) {
            _commands.Do(match::FullHealthCommand{self});
        }
        if (gui.Button("Full AbilityCharge")) {
            _commands.Do(match::FullAbilityChargeCommand{self});
        }
    }
    if (_applicator && gui.Button("Kill 'em All")) {
        _commands.Do(match::KillEnemiesCommand{self});
    }
    // A reference, so numbers typed into the panel change the cheat data itself; they are saved
    // when their button is pressed.
    PlayerCheatsData& typed = _cheats.GetData();
    if (LayOutValue(gui, "Set time to", typed.Time)) {
        _commands.Do(match::SetTimerTimeCommand{typed.Time});
    }
    if (LayOutValue(gui, "Send damage", typed.Damage)) {
        _commands.Do(match::SendDamageCommand{self, typed.Damage});
    }
    if (LayOutValue(gui, "Heal HP", typed.Heal)) {
        _commands.Do(match::HealHpCommand{self, typed.Heal});
    }
}

bool CheatsDebugPanel::LayOutValue(Gui& gui, std::string_view caption, float& number) {
    // The two widths add up to PanelWidth - 25: a width of 400 would give 275 and 100.
    const bool isPressed = gui.NumberButton(caption, number, PanelWidth * 3 / 4 - 25, PanelWidth / 4);
    if (isPressed) {
        _cheats.Save();
    }
    return isPressed;
}

} // namespace debugging
