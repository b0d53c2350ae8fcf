/*
 * Turns the results of earlier matches into protection commands for the local player and allied
 * bots. The signal handlers only set a flag, and the next LateUpdate clears it and does the work,
 * so several signals before one update lead to a single pass. The player's entry is chosen by the
 * number of wins while that list lasts, and by the losing streak afterwards. The entry for allies
 * depends on the wins alone.
 */
#include "meta/DeathInsurance.h"

#include "meta/statistics/Counters.h"

namespace meta {

using inventory::DeathInsuranceEntry;

static std::string Describe(const DeathInsuranceEntry& entry) {
    return core::Format("Resist = {0}. Regen = {1}. Inv = {2}. DAP = {3}", entry.ResistanceBuffEnabled,
                        entry.RegenerationBuffEnabled, entry.InvulnerabilityBuffEnabled,
                        entry.DeadlyAttackProtectionEnabled);
}

void DeathInsuranceController::OnGameStart(const match::GameStartSignal&) {
    _hasBegun = _isPending = true;
}

void DeathInsuranceController::OnPlayerAdded(const players::PlayerAddedSignal& signal) {
    // Players added before the start signal need no request, since OnGameStart makes one itself.
    _isPending |= _hasBegun && _localPlayer.IsLocal(signal.Player.EntityId);
}

void DeathInsuranceController::LateUpdate(float) {
    if (std::exchange(_isPending, false)) {
        Protect();
    }
}

void DeathInsuranceController::Protect() {
    const core::EntityId self = _localPlayer.EntityId();
    if (!self.IsNull()) {
        ProtectPlayer(self);
        ProtectAllies(self);
    }
}

void DeathInsuranceController::ProtectPlayer(core::EntityId self) {
    const std::vector<DeathInsuranceEntry> fights = _config.GetPlayerEntries();
    // With three entries, 0 wins pick the first and 2 wins the last, while 3 wins fall through to
    // the losing streak.
    if (std::cmp_less(_wins, fights.size())) {
        const DeathInsuranceEntry& entry = fights[static_cast<size_t>(std::max(_wins, 0))];
        Apply(
            self, entry,
            core::Format("DeathInsuranceAura applied for local player. Fight = {0}. {1}", _wins + 1, Describe(entry)));
    } else if (const DeathInsuranceEntry* entry = FindLosingStreakEntry()) {
        Apply(self, *entry, "DeathInsuranceAura by LoseActivationModel applied for local player. " + Describe(*entry));
    }
}

const DeathInsuranceEntry* DeathInsuranceController::FindLosingStreakEntry() {
    const bool isActive = _store.Has(LoseConditionActivatedKey);
    const int32_t losses = _statistics.GetGlobalEntry(BattleStatisticsKeys::LosesInOneRow).Count;
    const int32_t wins = _statistics.GetGlobalEntry(BattleStatisticsKeys::WinsInOneRow).Count;
    const auto found =
        std::ranges::find_if(_config.ActivationModels, [&](const inventory::DeathInsuranceActivationModel& model) {
            // With LosesAmount 3 and ActiveAmount 2, three losses start the protection. The stored
            // key then replaces the test of losses, so one win keeps the protection and the second
            // ends it.
            return (isActive || losses >= model.LosesAmount) && wins < model.ActiveAmount;
        });
    const bool isProtected = found != _config.ActivationModels.end();
    // The presence of the key is the state, so the end of the protection deletes it. Nothing is
    // saved while the state stays the same.
    if (isProtected != isActive) {
        isProtected ? _store.SetBool(LoseConditionActivatedKey, true) : _store.Delete(LoseConditionActivatedKey);
        _store.Save();
    }
    return isProtected ? &found->Entry : nullptr;
}

void DeathInsuranceController::ProtectAllies(core::EntityId self) {
    // Friends are found by comparison with the player's own character, so without it no ally is
    // protected.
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
        _commands.Do(match::HelpPlayerCommand{character, entry});
    }
}

} // namespace meta
