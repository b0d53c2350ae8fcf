#include "debugging/panels/CheatsDebugPanel.h"

#include "players/auras/Buffs.h"

#include <charconv>

namespace debugging {

using players::Character;
using players::DamageEntry;

CheatsDebugPanel::CheatsDebugPanel(core::EntitiesContext& entities, const battle::ILocalPlayerProvider& localPlayer,
                                   PlayerClientCheatsApplicator& applicator, PlayerCheatsDataSettingsProvider& cheats,
                                   players::ICharacterController& characters, match::ITimer& timer,
                                   const core::ITimeProvider& clock, bots::IAiController& ai,
                                   weapons::IConsumableController& consumables, match::ITeamStatistics* teams)
    : _entities(entities),
      _localPlayer(localPlayer),
      _applicator(applicator),
      _cheats(cheats),
      _characters(characters),
      _timer(timer),
      _clock(clock),
      _ai(ai),
      _consumables(consumables),
      _teams(teams),
      _time{core::ToText(cheats.GetData().Time), cheats.GetData().Time},
      _damage{core::ToText(cheats.GetData().Damage), cheats.GetData().Damage},
      _heal{core::ToText(cheats.GetData().Heal), cheats.GetData().Heal} {}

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
    if (LayOutValue(gui, "Set time to", _time)) {
        _timer.SetTime(_time.Value);
    }
    if (LayOutValue(gui, "Send damage", _damage)) {
        DropProtection();
        _isToBeHurt = true;
    }
    if (LayOutValue(gui, "Heal HP", _heal)) {
        _characters.AddHealth(self, _heal.Value);
    }
}

/// What can't be read leaves the number as it was.
bool CheatsDebugPanel::LayOutValue(Gui& gui, std::string_view caption, ValueRow& row) {
    const Gui::Group group = gui.Row();
    const bool isPressed = gui.Button(caption, PanelWidth * 3 / 4 - 25);
    if (gui.Field(row.Text, PanelWidth / 4)) {
        float number = 0;
        const char* const end = row.Text.data() + row.Text.size();
        if (const auto read = std::from_chars(row.Text.data(), end, number);
            read.ec == std::errc() && read.ptr == end && std::isfinite(number)) {
            row.Value = number;
        }
    }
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
                                             .Amount = _damage.Value});
    }
}

} // namespace debugging
