/*
 * Keeps the running earnings of a match in memory and, for network matches, mirrors them to
 * storage after each change. The constructor resumes stored earnings or overwrites them, pickups
 * add to them, and the end of the match clears the stored copy.
 */
#include "meta/results/MatchEarnings.h"

namespace meta {

MatchEarnings::MatchEarnings(const players::MatchInfo& match, const players::ILocalPlayerProvider& localPlayer,
                             Stored<UnpaidEarnings>& stored)
    : _localPlayer(localPlayer),
      _stored(match.GameplayType == game::EGameplayType::Network ? &stored : nullptr),
      _earned{.RandomSeed = match.RandomSeed, .OwnerId = match.OwnerId} {
    const UnpaidEarnings& last = stored.Get();
    // Both ids must match, so that earnings from another match or player slot aren't resumed.
    if (_stored && match.KeepsScore && last.RandomSeed == match.RandomSeed && last.OwnerId == match.OwnerId) {
        _earned = last;
    }
    Save(); // forgets the earnings of a score that the player has given up
}

void MatchEarnings::Save() {
    if (_stored) {
        _stored->Set(_earned);
    }
}

void MatchEarnings::OnItemLootPickUp(const inventory::ItemLootPickUpSignal& signal) {
    if (_stored && signal.Type == inventory::EItemType::Currency && _localPlayer.IsLocal(signal.PlayerId)) {
        _earned.Keys.GetOrAdd(signal.ItemId) += signal.Amount;
        Save();
    }
}

void MatchEarnings::OnGameOver(const match::GameOverSignal&) {
    if (_stored) {
        // Clearing the pointer turns later Save calls into no-ops, while _earned stays readable
        // for the payout.
        std::exchange(_stored, nullptr)->Set({});
    }
}

} // namespace meta
