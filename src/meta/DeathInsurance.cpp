#include "meta/DeathInsurance.h"

#include "meta/statistics/Counters.h"

namespace meta {

using inventory::DeathInsuranceEntry;

static std::string PartsOf(const DeathInsuranceEntry& entry) {
    return core::Format("Resist = {0}. Regen = {1}. Inv = {2}. DAP = {3}", entry.ResistanceBuffEnabled,
                        entry.RegenerationBuffEnabled, entry.InvulnerabilityBuffEnabled,
                        entry.DeadlyAttackProtectionEnabled);
}

void DeathInsuranceController::OnGameStart(const match::GameStartSignal&) {
    _hasBegun = _isDue = true;
}

void DeathInsuranceController::OnPlayerAdded(const players::PlayerAddedSignal& signal) {
    _isDue |= _hasBegun && _localPlayer.IsLocal(signal.Player.EntityId);
}

void DeathInsuranceController::LateUpdate(float) {
    if (std::exchange(_isDue, false)) {
        Help();
    }
}

void DeathInsuranceController::Help() {
    const core::EntityId self = _localPlayer.EntityId();
    if (!self.IsNull()) {
        HelpPlayer(self);
        HelpAllies(self);
    }
}

void DeathInsuranceController::HelpPlayer(core::EntityId self) {
    const std::vector<DeathInsuranceEntry> fights = _config.GetPlayerEntries();
    if (std::cmp_less(_wins, fights.size())) {
        const DeathInsuranceEntry& entry = fights[static_cast<size_t>(std::max(_wins, 0))];
        Apply(self, entry,
              core::Format("DeathInsuranceAura applied for local player. Fight = {0}. {1}", _wins + 1, PartsOf(entry)));
    } else if (const DeathInsuranceEntry* entry = HelpForLoser()) {
        Apply(self, *entry, "DeathInsuranceAura by LoseActivationModel applied for local player. " + PartsOf(*entry));
    }
}

const DeathInsuranceEntry* DeathInsuranceController::HelpForLoser() {
    const bool isActive = _store.Has(LoseConditionActivatedKey);
    const int32_t losses = _statistics.GetGlobalEntry(BattleStatisticsKeys::LosesInOneRow).Count;
    const int32_t wins = _statistics.GetGlobalEntry(BattleStatisticsKeys::WinsInOneRow).Count;
    const auto found =
        std::ranges::find_if(_config.ActivationModels, [&](const inventory::DeathInsuranceActivationModel& model) {
            return (isActive || losses >= model.LosesAmount) && wins < model.ActiveAmount;
        });
    const bool isHelped = found != _config.ActivationModels.end();
    if (isHelped != isActive) {
        isHelped ? _store.SetBool(LoseConditionActivatedKey, true) : _store.Delete(LoseConditionActivatedKey);
        _store.Save();
    }
    return isHelped ? &found->Entry : nullptr;
}

void DeathInsuranceController::HelpAllies(core::EntityId self) {
    const players::Character* own = _characters.TryGet(self);
    if (!own || std::cmp_greater_equal(_wins, _config.BotEntries.size())) {
        return;
    }
    for (auto&& [id, character] : _characters.All()) {
        if (id != self && IsFriend(*own, character)) {
            Apply(id, _config.BotEntries[static_cast<size_t>(std::max(_wins, 0))],
                  core::Format("DeathInsuranceAura applied for ally bot id = {0}", id));
        }
    }
}

void DeathInsuranceController::Apply(core::EntityId character, const DeathInsuranceEntry& entry,
                                     const std::string& note) {
    if (!entry.AllAreDisabled()) {
        core::Logger::LogWarning(note);
        _match.Do(match::HelpPlayerCommand{character, entry});
    }
}

} // namespace meta
