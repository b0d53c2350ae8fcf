#pragma once

#include "app/Earnings.h"
#include "content/HeadlessProfile.h"
#include "meta/rewards/LootBoxes.h"

#include <string>

namespace app {

/// What one does between two matches: takes what is there, buys and puts on what one can use, and looks at what comes
/// next.
class Menu : private content::HeadlessProfile {
public:
    Menu(core::IConfigReader& records, const PersistentProfile& profile);

    /// Lives as if so many matches were won, and as many lost, each paid like most.
    void Live(int32_t wins);
    /// Takes what there is, and tells what came of it.
    std::string Take();
    std::string Ahead();
    /// Chooses one of the modes that are open, each in its turn.
    game::EGameMode ChooseMode(int32_t match);

    int32_t Boxes() const { return _boxes; }
    /// The boxes with something in them for what one has.
    int32_t UsefulBoxes() const { return _usefulBoxes; }

private:
    template <class... Args>
    void Note(const char* form, const Args&... args) {
        _news += (_news.empty() ? "" : "; ") + core::Format(form, args...);
    }
    int32_t Amount(meta::ECurrencyType currency) { return Get<meta::IInventory>().GetAmount(currency); }
    int32_t PriceOf(const inventory::ItemId& weapon);
    std::optional<inventory::ItemId> NextWeapon();
    /// Whether a reward is new, and for something that one has.
    bool IsUseful(const meta::LootBoxReward& reward);

    // Steps, each of which answers whether there was anything.
    bool TakeQuestRewards();
    bool OpenBoxes();
    /// A weapon, for which one saves; else what makes the present one better.
    bool Buy();
    /// The weapons that kill fastest where most fight, with what fits them, the best armour and the latest abilities.
    void Equip();

    std::string _news;
    int32_t _boxes = 0;
    int32_t _usefulBoxes = 0;
};

} // namespace app
