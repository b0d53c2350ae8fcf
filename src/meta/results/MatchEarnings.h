#pragma once

#include "inventory/Loot.h"
#include "meta/Stored.h"
#include "meta/results/Experience.h"

namespace meta {

/// The EXP and keys that the player has earned in an online match so far, without those for its result. Also contains
/// the player's stats that the server doesn't count.
struct UnpaidEarnings {
    static constexpr const char* StoreKey = "UnpaidEarnings";

    int32_t RandomSeed = 0; // identifies the match
    int32_t OwnerId = 0;    // the player's id in the match
    std::vector<ResultExpModel> ExpModels;
    core::Dictionary<inventory::ItemId, int32_t> Keys;
    int32_t BestSeries = 0; // most kills without dying
    int32_t Damage = 0;
    int32_t FarthestKill = 0; // metres
    int32_t Headshots = 0;
};
BOOST_DESCRIBE_STRUCT(UnpaidEarnings, (),
                      (RandomSeed, OwnerId, ExpModels, Keys, BestSeries, Damage, FarthestKill, Headshots))

/// The player's earnings in the current match. Online, they are stored until they are paid, because players can restart
/// the game and return to the match.
class MatchEarnings final
    : public core::Implements<inventory::IItemLootPickUpSignalListener, match::IGameOverListener> {
public:
    MatchEarnings(const players::MatchInfo& match, const players::ILocalPlayerProvider& localPlayer,
                  Stored<UnpaidEarnings>& stored);

    /// The earnings, for changing them in place. Call Save afterwards.
    UnpaidEarnings& Data() { return _earned; }
    void Save();
    /// Counts the keys picked up online. In local matches, they are in the player's inventory.
    void OnItemLootPickUp(const inventory::ItemLootPickUpSignal& signal) override;
    /// Deletes the stored earnings. They are paid in the same frame.
    void OnGameOver(const match::GameOverSignal& signal) override;

private:
    const players::ILocalPlayerProvider& _localPlayer;
    Stored<UnpaidEarnings>* _stored; // null in local matches and after the payment
    UnpaidEarnings _earned;
};

} // namespace meta
