#pragma once

#include "menu/arsenal/ItemThumbnails.h"
#include "meta/rewards/LootBoxes.h"
#include "platform/ui/widgets/Card.h"
#include "shell/resources/Icons.h"
#include "shell/resources/Rarities.h"

namespace menu {

/// A photo, or a drawing in the colour of what it stands for.
struct ItemImage {
    platform::Sprite sprite;
    platform::Color ink = platform::Style::TextColor;
    float turn = 0; // degrees, on a card
};

/// What a box may give next.
struct RewardChance {
    meta::EColumnType column;
    platform::LocalisedText name;
    platform::Color color; // of its rarity
    float percent;         // of its column
};

/// The currency of a reward; nothing for what isn't money, a crate or a key.
std::optional<meta::ECurrencyType> CurrencyOf(meta::ERewardType type, const std::string& id);

/// How all that one can get is called, and what stands for it.
class RewardInfoHelper final {
public:
    RewardInfoHelper(const shell::IIconsDatabase& icons, const shell::IRarityDatabase& rarities,
                     const inventory::IAttachmentItemDatabase& attachments, const meta::ITradeItemDatabase& tradeItems,
                     const meta::RarityHelper& rarityHelper, const meta::LootBoxRewardCalculator& calculator,
                     ItemThumbnails* photos)
        : _icons(icons),
          _rarities(rarities),
          _attachments(attachments),
          _tradeItems(tradeItems),
          _rarityHelper(rarityHelper),
          _calculator(calculator),
          _photos(photos) {}

    /// The given one, or else the item's own.
    meta::ERarity GetItemRarity(meta::ERarity given, meta::ERewardType type, const std::string& id) const;
    platform::Color GetColor(meta::ERarity rarity) const;
    ItemImage GetCurrencyPicture(meta::ECurrencyType currency) const;
    ItemImage GetItemPicture(meta::ERewardType type, const std::string& id) const;
    platform::LocalisedText GetItemName(meta::ERewardType type, const std::string& id, bool isOneLined = true) const;
    /// Says more of a reward; empty where there is no more to be said.
    platform::LocalisedText GetDescription(meta::ERewardType type, const std::string& id) const;
    /// The card of a reward with its picture, its name, how much there is of it and how rare it is.
    platform::CardContent GetCardContent(meta::ERewardType type, const std::string& id, int32_t amount,
                                         meta::ERarity rarity = meta::ERarity::None) const;

    // Products are shown by what they begin with

    ItemImage GetProductPicture(const meta::Product& product) const;
    /// The product's own name where its id has a text.
    platform::LocalisedText GetProductName(const meta::Product& product) const;
    /// All that a pack of several things holds.
    platform::LocalisedText GetProductDescription(const meta::Product& product) const;
    /// "x5", "7 days".
    platform::LocalisedText GetProductAmount(const meta::Product& product) const;

    /// Column by column, the common ones first. A player's bad luck counts.
    std::vector<RewardChance> GetChances(meta::ELootBoxType box) const;

private:
    ItemImage GetWeaponPicture(const inventory::ItemId& weapon) const;
    ItemImage GetAttachmentPicture(const std::string& id) const;
    ItemImage GetHeadPicture(const std::string& skin) const;
    ItemImage GetSupplyPicture(const std::string& id) const;
    ItemImage GetAbilityPicture(const inventory::AbilityId& ability) const;
    platform::LocalisedText GetName(const meta::ItemRecord& item) const;
    static platform::LocalisedText AmountOf(const meta::ItemRecord& item);

    const shell::IIconsDatabase& _icons;
    const shell::IRarityDatabase& _rarities;
    const inventory::IAttachmentItemDatabase& _attachments;
    const meta::ITradeItemDatabase& _tradeItems;
    const meta::RarityHelper& _rarityHelper;
    const meta::LootBoxRewardCalculator& _calculator;
    ItemThumbnails* const _photos; // null where drawings do
};

} // namespace menu
