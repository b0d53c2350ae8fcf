/*
 * Finds out how to present a reward, given by its type and id, or a product, given by the items it
 * contains. Rewards and products share the same helpers for pictures and names, and anything that
 * counts as a currency is first converted by one of the CurrencyOf overloads. Pictures come from
 * the photos if there are any, and otherwise from the icon database, often with a tint. Texts are
 * looked up by keys made from ids, with the plain id or an empty text as the fallback.
 * GetCardContent combines these parts for a card, and GetChances lists what a loot box can
 * contain.
 */
#include "menu/rewards/RewardInfo.h"

#include "core/text/Languages.h"
#include "inventory/ItemsConst.h"
#include "platform/animation/Soldier.h"
#include "shell/language/TranslatorExtensions.h"
#include "shell/resources/IconsDatabaseExtensions.h"
#include "shell/resources/LootBoxColors.h"

namespace menu {

using namespace platform;
using meta::ECurrencyType;
using meta::ERarity;
using meta::ERewardType;
namespace Texts = shell::TranslatorExtensions;

namespace {

constexpr float DiagonalDegrees = 49; // degrees; long items can be larger when they are shown diagonally

/// Returns the text for a key, or the id if there is no such text.
LocalisedText NameOrId(std::string key, const std::string& id) {
    // The key is moved after the check has finished, so the check still sees the whole key.
    return core::Languages::Shared().Has(key) ? LocalisedText(std::move(key)) : LocalisedText(Plain(id));
}

/// Returns the text for a key, or an empty string if there is no such text.
LocalisedText TextIfExists(std::string key) {
    // An empty text has a meaning for the callers: a card hides its info button when the
    // description is empty, and GetProductName falls back to the name of the first item.
    return core::Languages::Shared().Has(key) ? LocalisedText(std::move(key)) : LocalisedText();
}

std::optional<Color> LootBoxColorOf(ECurrencyType currency) {
    using enum meta::ELootBoxType;
    // A loot box and its key share one colour. Other currencies get no colour here, and
    // GetCurrencyPicture then uses the accent colour.
    for (const meta::ELootBoxType box : {Bronze, Silver, Gold}) {
        if (currency == meta::LootBoxToCurrency(box) || currency == meta::LootBoxToKeyCurrency(box)) {
            return shell::LootBoxColorOf(box);
        }
    }
    return {};
}

// Loot boxes have no treasure, because GetCurrencyPicture looks for their chests before it calls
// this.
std::optional<Treasure> TreasureOf(ECurrencyType currency) {
    switch (currency) {
    case ECurrencyType::Cores:
        return Treasure::Coins;
    case ECurrencyType::BronzeKey:
        return Treasure::BronzeKey;
    case ECurrencyType::SilverKey:
        return Treasure::SilverKey;
    case ECurrencyType::GoldKey:
        return Treasure::GoldKey;
    default:
        return {};
    }
}

std::optional<ECurrencyType> CurrencyOf(const meta::TradeItemId& item) {
    using enum ECurrencyType;
    // Searches backwards, by converting each currency to its trade item and comparing. A currency
    // that isn't in this list is never found, so a new one has to be added here too.
    for (const ECurrencyType currency :
         {Cores, BronzeKey, SilverKey, GoldKey, BronzeLootBox, SilverLootBox, GoldLootBox}) {
        if (meta::ToTradeItem(currency) == item) {
            return currency;
        }
    }
    return {};
}

} // namespace

// The id matters just for loot boxes and keys, since there are several kinds of each.
// GetCardContent also uses the result to tell whether a reward is a currency, so other types must
// give nullopt.
std::optional<ECurrencyType> CurrencyOf(ERewardType type, const std::string& id) {
    switch (type) {
    case ERewardType::Cores:
        return ECurrencyType::Cores;
    case ERewardType::LootBox:
        return meta::GetLootBoxCurrencyType(id);
    case ERewardType::LootBoxKey:
        return meta::GetLootBoxKeyCurrencyType(id);
    default:
        return {};
    }
}

ERarity RewardInfoHelper::GetItemRarity(ERarity given, ERewardType type, const std::string& id) const {
    // None means that the caller doesn't know the rarity, so it is looked up by type and id. Any
    // other value is kept as it is.
    return given == ERarity::None ? _rarityHelper.GetRewardRarity(type, id) : given;
}

Color RewardInfoHelper::GetColor(ERarity rarity) const {
    const shell::RarityEntry* entry = _rarities.Get(rarity);
    return entry ? entry->Color : Style::FaintTextColor;
}

ItemImage RewardInfoHelper::GetCurrencyPicture(ECurrencyType currency) const {
    using enum meta::ELootBoxType;
    // With photos, a loot box is shown as its chest, and coins and keys as treasures. Without
    // photos, both attempts are skipped and the icon at the end is used.
    for (const meta::ELootBoxType box : {Bronze, Silver, Gold}) {
        if (_photos && currency == meta::LootBoxToCurrency(box)) {
            return {_photos->GetChest(box), Color{}};
        }
    }
    if (const auto treasure = _photos ? TreasureOf(currency) : std::nullopt) {
        // Coins stay upright, while keys are long and get turned by 49 degrees.
        return {_photos->GetTreasure(*treasure), Color{}, treasure == Treasure::Coins ? 0 : DiagonalDegrees};
    }
    // The icon of a gold key gets the colour of the gold loot box. Cores don't belong to a box and
    // get the accent colour.
    return {shell::IconsDatabaseExtensions::GetCurrencyIcon(_icons, currency),
            LootBoxColorOf(currency).value_or(Style::Accent)};
}

ItemImage RewardInfoHelper::GetWeaponPicture(const inventory::ItemId& weapon) const {
    return _photos ? ItemImage{_photos->GetWeapon(weapon), Color{}, DiagonalDegrees}
                   : ItemImage{shell::IconsDatabaseExtensions::GetDefaultWeaponSkin(_icons, weapon).Sprite};
}

/// Returns the picture of an attachment. A skin is shown on its weapon.
ItemImage RewardInfoHelper::GetAttachmentPicture(const std::string& id) const {
    const inventory::AttachmentItem* item = _attachments.TryGet(inventory::AttachmentId(id));
    // There may be no photo for an attachment even when photos are available, so the icons below
    // serve as a fallback in that case too.
    if (const auto photo = item && _photos ? _photos->GetAttachment(*item) : std::nullopt) {
        using enum inventory::EAttachmentType;
        const bool isLong = item->IsSkin() || item->Type == Grip || item->Type == Blade;
        return {*photo, Color{}, isLong ? DiagonalDegrees : 0};
    }
    if (item && item->IsSkin()) {
        // Without a photo, a skin is the default picture of its weapon, tinted with a lighter
        // version of the skin's paint. If the paint has no known colour, the text colour is used.
        return {shell::IconsDatabaseExtensions::GetDefaultWeaponSkin(_icons, item->AttachesTo).Sprite,
                Style::Lighter(ColorOfPaint(item->Template).value_or(Style::TextColor), 0.2f)};
    }
    // Reached by attachments other than skins, and by ids that aren't in the attachment database.
    return {_icons.Get(id).Sprite};
}

ItemImage RewardInfoHelper::GetHeadPicture(const std::string& skin) const {
    return _photos ? ItemImage{_photos->GetHead(skin), Color{}} : ItemImage{_icons.Get(skin).Sprite};
}

/// Returns a picture of armour or a consumable.
ItemImage RewardInfoHelper::GetSupplyPicture(const std::string& id) const {
    return _photos ? ItemImage{_photos->GetItem(inventory::ItemId(id)), Color{}} : ItemImage{_icons.Get(id).Sprite};
}

ItemImage RewardInfoHelper::GetAbilityPicture(const inventory::AbilityId& ability) const {
    return _photos ? ItemImage{_photos->GetAbility(ability), Color{}}
                   : ItemImage{_icons.Get(ability.ToText()).Sprite, Style::Energy};
}

ItemImage RewardInfoHelper::GetItemPicture(ERewardType type, const std::string& id) const {
    switch (type) {
    case ERewardType::Cores:
    case ERewardType::LootBox:
    case ERewardType::LootBoxKey:
        // These three types are the ones that CurrencyOf has a case for, so the two switches have
        // to stay in step: value() throws if there is no currency.
        return GetCurrencyPicture(CurrencyOf(type, id).value());
    case ERewardType::WeaponSkin:
    case ERewardType::WeaponSkinAndWeapon:
        return GetAttachmentPicture(id);
    case ERewardType::Weapon:
        return GetWeaponPicture(inventory::ItemId(id));
    case ERewardType::CharacterSkin: {
        // Heads are stored under the trade item's data rather than its id. The id is tried if
        // there is no such trade item.
        const meta::TradeItemEntry* item = _tradeItems.Get(meta::TradeItemId(id));
        return GetHeadPicture(item ? item->Data : id);
    }
    case ERewardType::Ability:
        return GetAbilityPicture(inventory::AbilityId(id));
    case ERewardType::Consumables:
        return GetSupplyPicture(id);
    }
    // The switch has no default case, so compilers can warn about a reward type that was
    // forgotten. Such a type ends up here at run time.
    throw core::ArgumentOutOfRangeError(core::Format("There is no picture for rewards of type {0}.", type),
                                        "rewardType");
}

LocalisedText RewardInfoHelper::GetItemName(ERewardType type, const std::string& id, bool isOneLined) const {
    switch (type) {
    case ERewardType::Cores:
    case ERewardType::LootBox:
    case ERewardType::LootBoxKey:
        return Texts::GetCurrency(CurrencyOf(type, id).value());
    case ERewardType::WeaponSkin:
    case ERewardType::WeaponSkinAndWeapon:
        if (const inventory::AttachmentItem* item = _attachments.TryGet(inventory::AttachmentId(id))) {
            // The type matters just for names on one line: there, a skin that comes with its
            // weapon gets a text of its own. Otherwise both types share the first text.
            return {!isOneLined                       ? "Reward.Attachment"
                    : type == ERewardType::WeaponSkin ? "Reward.Attachment.OnOneLine"
                                                      : "Reward.Attachment.AndWeapon",
                    {{"weapon", Texts::GetWeapon(item->AttachesTo)},
                     {"type", Texts::GetAttachmentType(item->Type)},
                     {"name", Texts::GetAttachment(*item)}}};
        }
        return Plain(id);
    case ERewardType::Weapon:
    case ERewardType::Consumables:
        return NameOrId("Weapons/" + id, id);
    case ERewardType::CharacterSkin:
        // The id of a character skin is itself the key of its name, so there is no prefix as in
        // the other cases.
        return NameOrId(id, id);
    case ERewardType::Ability:
        return NameOrId("Abilities/Ability." + id, id);
    }
    throw core::ArgumentOutOfRangeError(core::Format("There is no name for rewards of type {0}.", type), "rewardType");
}

LocalisedText RewardInfoHelper::GetKind(ERewardType type, const std::string& id) const {
    if (type == ERewardType::WeaponSkin) {
        const inventory::AttachmentItem* item = _attachments.TryGet(inventory::AttachmentId(id));
        // Rewards of this type can also be attachments that aren't skins. An unknown id is called
        // a skin.
        return item && !item->IsSkin() ? "Reward.WeaponAttachment" : "Reward.WeaponSkin";
    }
    if (type == ERewardType::Ability) {
        const inventory::AbilityId ability(id);
        // Passive abilities are checked first, so one that is also kinetic counts as a talent.
        return inventory::IsPassive(ability)               ? "Reward.Talent"
               : inventory::ItemsConst::IsKinetic(ability) ? "Reward.Movement"
                                                           : "Reward.Ability";
    }
    // Armour has no reward type of its own. It arrives as a consumable and is recognised by the
    // start of its id.
    if (type == ERewardType::Consumables && id.starts_with("Armor.")) {
        return "Reward.Armor";
    }
    // The key is made from the reward type, so each type that gets this far needs a text with a
    // matching key.
    return LocalisedText("Reward." + core::ToText(type));
}

LocalisedText RewardInfoHelper::GetDescription(ERewardType type, const std::string& id) const {
    switch (type) {
    case ERewardType::WeaponSkin:
    case ERewardType::WeaponSkinAndWeapon: {
        const inventory::AttachmentItem* item = _attachments.TryGet(inventory::AttachmentId(id));
        // Describes the type of attachment, so all attachments of one type share a description.
        return item ? TextIfExists(core::Format("AttachmentType.{0}.Description", item->Type)) : LocalisedText();
    }
    case ERewardType::Weapon:
        return TextIfExists("Weapons/" + id + ".Description");
    case ERewardType::Ability:
        return TextIfExists("Abilities/Ability." + id + ".Description");
    default:
        const std::optional<ECurrencyType> currency = CurrencyOf(type, id);
        // Currencies are described under the id of their trade item, which can differ from the id
        // of the reward. Other rewards use their own id.
        return TextIfExists("Tutorial/ContextTooltip." + (currency ? meta::ToTradeItem(*currency).ToText() : id));
    }
}

CardContent RewardInfoHelper::GetCardContent(ERewardType type, const std::string& id, int32_t amount,
                                             ERarity rarity) const {
    const ItemImage picture = GetItemPicture(type, id);
    // Currencies show their amount even if it is 1, as "x1". Consumables show it if it isn't 1, so
    // three give "x3" and a single one gives nothing. Other rewards never show an amount.
    const bool isCounted = CurrencyOf(type, id) || (type == ERewardType::Consumables && amount != 1);
    // The symbol of an ability is its icon, even when the main picture is a photo.
    CardContent content{.picture = picture.sprite,
                        .ink = picture.ink,
                        .symbol = type == ERewardType::Ability ? std::optional(_icons.Get(id).Sprite) : std::nullopt,
                        .name = GetItemName(type, id, false),
                        .amount = isCounted ? LocalisedText(Plain("x" + core::Grouped(amount))) : LocalisedText(),
                        .turn = picture.turn};
    _rarities.Get(GetItemRarity(rarity, type, id))->Paint(content);
    return content;
}

ItemImage RewardInfoHelper::GetProductPicture(const meta::Product& product) const {
    // The first item stands for the whole product, so a product must have at least one. The same
    // goes for GetProductName and GetProductAmount.
    const meta::ItemRecord& item = product.Outcome.front();
    switch (item.Type) {
    case meta::ETradeItemType::Currency:
    case meta::ETradeItemType::Key:
        // An id that matches no known currency is shown as Cores. GetName does the same, so the
        // picture and the name agree.
        return GetCurrencyPicture(CurrencyOf(item.Id).value_or(ECurrencyType::Cores));
    case meta::ETradeItemType::Premium:
        return _photos ? ItemImage{_photos->GetTreasure(Treasure::Crown), Color{}}
                       : ItemImage{Sprite::Symbol("crown"), Style::Premium};
    case meta::ETradeItemType::Weapon:
        return GetItemPicture(ERewardType::Weapon, item.Id.ToText());
    case meta::ETradeItemType::WeaponSkin:
        return GetAttachmentPicture(item.Id.ToText());
    case meta::ETradeItemType::CharacterSkin:
        return GetHeadPicture(item.Data);
    case meta::ETradeItemType::Consumable:
    case meta::ETradeItemType::Armor:
        return GetSupplyPicture(item.Id.ToText());
    }
    // Unlike GetItemPicture, this gives an empty picture for other types instead of throwing.
    return {};
}

LocalisedText RewardInfoHelper::GetName(const meta::ItemRecord& item) const {
    const std::string& id = item.Id.ToText();
    switch (item.Type) {
    case meta::ETradeItemType::Currency:
    case meta::ETradeItemType::Key:
        return Texts::GetCurrency(CurrencyOf(item.Id).value_or(ECurrencyType::Cores));
    case meta::ETradeItemType::Premium:
        return "Reward.Premium";
    case meta::ETradeItemType::Weapon:
    case meta::ETradeItemType::Consumable:
    case meta::ETradeItemType::Armor:
        return NameOrId("Weapons/" + id, id);
    case meta::ETradeItemType::WeaponSkin:
        return GetItemName(ERewardType::WeaponSkin, id);
    case meta::ETradeItemType::CharacterSkin:
        return NameOrId(id, id);
    }
    return Plain(id);
}

LocalisedText RewardInfoHelper::GetProductName(const meta::Product& product) const {
    // A text under the product's own id takes precedence, which lets a bundle have a name that
    // differs from its first item's.
    const LocalisedText own = TextIfExists(product.Id.ToText());
    return own.IsEmpty() ? GetName(product.Outcome.front()) : own;
}

LocalisedText RewardInfoHelper::GetProductDescription(const meta::Product& product) const {
    // A single item gets its tooltip text, if there is one. Several items are listed instead, one
    // on each line, with the amount after the name. For a skin and five consumables, the first
    // line is just the skin's name and the second ends in " x5".
    if (product.Outcome.size() == 1) {
        return TextIfExists("Tutorial/ContextTooltip." + product.Outcome.front().Id.ToText());
    }
    std::string all;
    for (const meta::ItemRecord& item : product.Outcome) {
        const std::string amount = AmountOf(item).ToText();
        // Adding the line break before each item except the first leaves none at the end.
        all += (all.empty() ? "" : "\n") + GetName(item).ToText() + (amount.empty() ? "" : " " + amount);
    }
    return Plain(all);
}

LocalisedText RewardInfoHelper::GetProductAmount(const meta::Product& product) const {
    return AmountOf(product.Outcome.front());
}

LocalisedText RewardInfoHelper::AmountOf(const meta::ItemRecord& item) {
    if (item.IsSkin() || item.Type == meta::ETradeItemType::Armor) { // players need only one of these
        return {};
    }
    // Premium is counted in days and needs a text that can be translated: a quantity of 1 uses the
    // singular, and 7 uses the plural with 7 filled in. Other items show their quantity even if it
    // is 1.
    if (item.Type != meta::ETradeItemType::Premium) {
        return Plain("x" + core::Grouped(item.Quantity));
    }
    return item.Quantity == 1 ? "Reward.Premium.Day" : LocalisedText("Reward.Premium.Days", {{"days", item.Quantity}});
}

std::vector<RewardChance> RewardInfoHelper::GetChances(meta::ELootBoxType box) const {
    std::vector<RewardChance> chances;
    for (const auto column : {meta::EColumnType::Left, meta::EColumnType::Center, meta::EColumnType::Right}) {
        std::vector<meta::LootBoxItemModel> items = _calculator.GetChances(box, column);
        // Sorts within a column by rising rarity, and by rising chance among equally rare items.
        // This is the opposite direction from BuildPreviewItems, which puts the rarest first.
        std::ranges::stable_sort(items, {}, [](const auto& item) { return std::pair(item.Rarity, item.Chance); });
        for (const meta::LootBoxItemModel& item : items) {
            LocalisedText name = GetItemName(item.RewardType, item.ItemId);
            if (item.Amount > 1) {
                // The finished name becomes a parameter of the new text, so a translation can
                // place the amount before or after it. A single item keeps its plain name.
                name = {"Reward.Several", {{"name", name}, {"amount", item.Amount}}};
            }
            chances.push_back({column, std::move(name),
                               GetColor(GetItemRarity(item.Rarity, item.RewardType, item.ItemId)), item.Chance});
        }
    }
    return chances;
}

} // namespace menu
