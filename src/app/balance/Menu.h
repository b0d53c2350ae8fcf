#pragma once

#include "app/Earnings.h"
#include "content/HeadlessProfile.h"
#include "meta/rewards/LootBoxes.h"

#include <string>

namespace app {

/// Does everything that a player does between two matches: takes rewards, buys and equips what is useful, and looks at
/// what comes next.
class Menu : private content::HeadlessProfile {
public:
    Menu(core::IConfigReader& records, const PersistentProfile& profile);

    /// Simulates this many victories and as many defeats, each with average rewards.
    void Live(int32_t wins);
    /// Takes all available rewards, spends them and equips the best items. Returns a description of what was new.
    std::string Take();
    std::string Ahead();
    /// Returns the mode of the next match. The unlocked modes take turns.
    game::EGameMode ChooseMode(int32_t match);

    int32_t Boxes() const { return _boxes; }
    /// Returns how many boxes contained something that the player can use.
    int32_t UsefulBoxes() const { return _usefulBoxes; }

private:
    template <class... Args>
    void Note(const char* form, const Args&... args) {
        _news += (_news.empty() ? "" : "; ") + core::Format(form, args...);
    }
    int32_t Amount(meta::ECurrencyType currency) { return Get<meta::IInventory>().GetAmount(currency); }
    int32_t PriceOf(const inventory::ItemId& weapon);
    std::optional<inventory::ItemId> NextWeapon();
    /// Whether a reward is a new item. An attachment must also fit a weapon that the player owns.
    bool IsUseful(const meta::LootBoxReward& reward);

    // The steps of Take. Each of them except Equip returns whether there was anything to do.
    bool TakeQuestRewards();
    bool OpenBoxes();
    /// Buys the cheapest available weapon once the player has saved up enough. If there are none left to buy, upgrades
    /// the primary weapon instead.
    bool Buy();
    /// Equips the weapons that kill fastest at the usual distance, their attachments, the best armour and the newest
    /// abilities.
    void Equip();

    std::string _news;
    int32_t _boxes = 0;
    int32_t _usefulBoxes = 0;
};

} // namespace app
