#include "debugging/panels/CheatsDebugPanel.h"

#include "players/auras/Buffs.h"

namespace debugging {

using players::Character;
using players::DamageEntry;

void CheatsDebugPanel::OnGui(Gui& gui) {
    if (!_entities.Has<Character>(_localPlayer.EntityId())) {
        gui.Label("There is no local player yet.");
        return;
    }
    LayOutSwitches(gui);
    gui.Space(10);
    LayOutValues(gui);
}

void CheatsDebugPanel::LayOutSwitches(Gui& gui) {
    _applicator.SetIsInvulnerable(gui.Toggle("God Mode", _applicator.IsInvulnerable()));
    if (const bool isInfinite = gui.Toggle("Infinite ability charge", _applicator.InfiniteAbilityCharge());
        isInfinite != _applicator.InfiniteAbilityCharge()) {
        _applicator.SetInfiniteAbilityCharge(isInfinite);
    }
    _consumables.InfiniteUseCheat = gui.Toggle("Infinite consumables", _consumables.InfiniteUseCheat);
    _applicator.SetIsInvisible(gui.Toggle("Invisible for bots", _applicator.IsInvisible()));

    const auto setAi = [this](bool isOn) {
        if (isOn != _ai.GlobalSettingIsEnabled()) {
            _ai.SetGlobalSettingIsEnabled(isOn);
        }
    };
    const bool isAnythingOn = _timer.IsEnabled() || _ai.GlobalSettingIsEnabled();
    if (gui.Button(isAnythingOn ? "Disable all" : "Enable All")) {
        _timer.SetEnable(!isAnythingOn);
        setAi(!isAnythingOn);
        if (_teams) {
            _teams->SetEnabled(!isAnythingOn);
        }
    }
    setAi(gui.Toggle("AI enabled (for all)", _ai.GlobalSettingIsEnabled()));
    if (_teams) {
        _teams->SetEnabled(gui.Toggle("Team Statistics enabled", _teams->IsEnabled()));
    }
    if (const bool isOn = gui.Toggle("Time enabled", _timer.IsEnabled()); isOn != _timer.IsEnabled()) {
        _timer.SetEnable(isOn);
    }
}

void CheatsDebugPanel::LayOutValues(Gui& gui) {
    const core::EntityId self = _localPlayer.EntityId();
    Character& character = players::GetCharacter(_entities, self);
    {
        const Gui::Group row = gui.Row();
        if (gui.Button("Full Health")) {
            character.Status = players::ECharacterStatus::Alive;
            _characters.SetHealth(self, character.CurrentModel.HealthMaximum);
        }
        if (gui.Button("Full AbilityCharge")) {
            _characters.AddAbilityCharge(self, character.CurrentModel.MaxCharge, true);
        }
    }
    if (gui.Button("Kill 'em All")) {
        KillEnemies();
    }
    PlayerCheatsData& typed = _cheats.GetData();
    if (LayOutValue(gui, "Set time to", typed.Time)) {
        _timer.SetTime(typed.Time);
    }
    if (LayOutValue(gui, "Send damage", typed.Damage)) {
        DropProtection();
        _isToBeHurt = true;
    }
    if (LayOutValue(gui, "Heal HP", typed.Heal)) {
        _characters.AddHealth(self, typed.Heal);
    }
}

bool CheatsDebugPanel::LayOutValue(Gui& gui, std::string_view caption, float& number) {
    const bool isPressed = gui.NumberButton(caption, number, PanelWidth * 3 / 4 - 25, PanelWidth / 4);
    if (isPressed) {
        _cheats.Save();
    }
    return isPressed;
}

void CheatsDebugPanel::KillEnemies() {
    const core::EntityId self = _localPlayer.EntityId();
    const game::EPlayerTeam team = players::GetCharacter(_entities, self).Team;
    const DamageEntry damage{.Dealer = self, .Limb = physics::EBodyLimb::Head, .Timestamp = 1000, .Amount = 500};
    for (const auto [id, character] : _entities.All<Character>()) {
        const bool isEnemy = character.Team == game::EPlayerTeam::None ? id != self : character.Team != team;
        if (isEnemy) {
            character.DamageReceived.push_back(damage);
        }
    }
}

void CheatsDebugPanel::DropProtection() {
    const core::EntityId self = _localPlayer.EntityId();
    for (const auto& buff : players::GetCharacter(_entities, self).Buffs.List) {
        if (dynamic_cast<const players::InvulnerabilityBuff*>(buff.get())) {
            _characters.RemoveBuff(self, buff);
        }
    }
}

void CheatsDebugPanel::Update(float) {
    auto* character = _entities.TryGet<Character>(_localPlayer.EntityId());
    if (std::exchange(_isToBeHurt, false) && character) {
        character->DamageReceived.push_back({.Dealer = _localPlayer.EntityId(),
                                             .DamageType = inventory::EDamageType::NonBlocking,
                                             .Limb = physics::EBodyLimb::Body,
                                             .Timestamp = _clock.Realtime(),
                                             .Amount = _cheats.GetData().Damage});
    }
}

} // namespace debugging
