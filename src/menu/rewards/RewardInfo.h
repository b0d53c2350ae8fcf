#pragma once

#include "menu/arsenal/ItemThumbnails.h"
#include "meta/rewards/LootBoxes.h"
#include "platform/ui/widgets/Card.h"
#include "shell/resources/Icons.h"
#include "shell/resources/Rarities.h"

namespace menu {

/// A photo, or a symbol and its colour.
struct ItemImage {
    platform::Sprite sprite;
    platform::Color ink = platform::Style::TextColor;
    float turn = 0; // rotation on a card, in degrees
};

/// The chance of getting a reward from a loot box.
struct RewardChance {
    meta::EColumnType column;
    platform::LocalisedText name;
    platform::Color color; // of its rarity
    float percent;         // chance that the column contains this reward
};

/// Returns the currency of a reward, or nullopt if the reward isn't Cores, a loot box or a key.
std::optional<meta::ECurrencyType> CurrencyOf(meta::ERewardType type, const std::string& id);

/// Names, pictures and other details of rewards and products.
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

    /// Returns `given`, or the item's own rarity if `given` is None.
    meta::ERarity GetItemRarity(meta::ERarity given, meta::ERewardType type, const std::string& id) const;
    platform::Color GetColor(meta::ERarity rarity) const;
    ItemImage GetCurrencyPicture(meta::ECurrencyType currency) const;
    ItemImage GetItemPicture(meta::ERewardType type, const std::string& id) const;
    platform::LocalisedText GetItemName(meta::ERewardType type, const std::string& id, bool isOneLined = true) const;
    /// Returns the kind of item that its reward card names, e.g. "Armour".
    platform::LocalisedText GetKind(meta::ERewardType type, const std::string& id) const;
    /// Returns a description, or an empty string if there is none.
    platform::LocalisedText GetDescription(meta::ERewardType type, const std::string& id) const;
    /// Returns the content of a reward's card: picture, name, amount and rarity.
    platform::CardContent GetCardContent(meta::ERewardType type, const std::string& id, int32_t amount,
                                         meta::ERarity rarity = meta::ERarity::None) const;

    // A product's first item determines the product's picture and amount, and also its name unless the product has one
    // of its own

    ItemImage GetProductPicture(const meta::Product& product) const;
    /// Returns the text for the product's id, or the name of its first item if there is no such text.
    platform::LocalisedText GetProductName(const meta::Product& product) const;
    /// Returns a list of the product's items, or a description if there is only one.
    platform::LocalisedText GetProductDescription(const meta::Product& product) const;
    /// Returns the amount as text, e.g. "x5" or "7 days". It is empty for character skins and armour, because players
    /// only need one of each.
    platform::LocalisedText GetProductAmount(const meta::Product& product) const;

    /// Returns the chances of all rewards in a loot box, column by column: a box contains one reward from each of its
    /// three columns. Within a column, common rewards come first. The chances include the bonus for previous bad luck.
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
    ItemThumbnails* const _photos; // null if symbols are used instead of photos
};

} // namespace menu
