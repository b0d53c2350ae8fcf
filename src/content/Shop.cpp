#include "content/Shop.h"

#include "content/Arsenal.h"
#include "content/Quests.h"
#include "content/Weapons.h"
#include "inventory/ItemsConst.h"

namespace content {

namespace {

using inventory::ERarity;
using meta::EColumnType;
using meta::ECurrencyType;
using meta::ELootBoxType;
using meta::ERewardType;
using meta::LootBoxItemModel;
namespace ItemsConst = inventory::ItemsConst;

struct CharacterSkin {
    const char* id; // without the prefix "character.skin."
    const char* figure;
    ERarity rarity;
    int32_t price; // in Cores; 0 if every player has it
};

constexpr CharacterSkin CharacterSkins[] = {
    {"Caleb", "OldMaleSurvivorSkin", ERarity::Common, 0},
    {"Recruit", "Player", ERarity::Common, 600},
    {"Miner", "Miner", ERarity::Rare, 1500},
    {"Scout", "Scout", ERarity::Rare, 1500},
    {"Ranger", "Ranger", ERarity::Epic, 3000},
    {"Robot", "Robot", ERarity::Epic, 3000},
    {"Pilot", "Pilot", ERarity::Legendary, 5000},
};

/// A kind of loot box with three rewards. Each chance is a percentage, and applies to one of the rewards. Every common
/// reward makes rarer ones more likely in the next boxes.
struct Box {
    ELootBoxType type;
    int32_t price;       // in Cores; the keys for one box cost the same
    const char* key;     // key for this type of box; can also be in the box
    const char* nextKey; // key for the next better box; the best box contains its own key
    const char* lastKey; // key for the next lower box; worth as much as fewCores
    int32_t fewCores;
    int32_t someCores;
    int32_t manyCores;
    float rare; // chance that the second reward is a rare item
    float epic; // chance that the second reward is epic or better
    // Chance that the third reward is a common attachment. Otherwise it is usually a key: the first reward is already
    // Cores, and getting money twice wouldn't feel like a present.
    float part;
    // Highest level of the weapons whose attachments this box can contain; in the first boxes, others would be useless
    // for hours.
    int32_t lastLevel;
};

constexpr int32_t KeysForBox = 5;
constexpr Box Boxes[] = {
    {ELootBoxType::Bronze, 200, ItemsConst::BronzeKey, ItemsConst::SilverKey, "", 15, 35, 100, 50, 8, 86, 9},
    {ELootBoxType::Silver, 500, ItemsConst::SilverKey, ItemsConst::GoldKey, ItemsConst::BronzeKey, 40, 90, 250, 50, 20,
     75, 12},
    // A gold box contains more than money and a key, because nobody would save up for just those.
    {ELootBoxType::Gold, 700, ItemsConst::GoldKey, ItemsConst::GoldKey, ItemsConst::SilverKey, 100, 220, 600, 60, 40,
     12, meta::IPlayerLevelController::LevelLimit},
};

/// Divides a chance among the skins and attachments of one rarity, for weapons up to `lastLevel`. Those for the first
/// weapons are more likely. Otherwise the first boxes would mostly contain parts for weapons that the player can't have
/// yet.
void AddAttachments(std::vector<LootBoxItemModel>& items, int32_t lastLevel, LootBoxItemModel model) {
    constexpr int32_t FirstLevels = 2;
    constexpr float ForFirstWeapons = 4;
    std::vector<std::pair<std::string, float>> shares;
    float total = 0;
    for (const inventory::AttachmentItem& attachment : Arsenal().Attachments) {
        const int32_t level = WeaponOf(attachment.AttachesTo).level;
        const std::string id = attachment.AttachmentId.ToText();
        if (!attachment.IsDefault && attachment.Rarity == model.Rarity && level <= lastLevel && !IsQuestReward(id)) {
            total += shares.emplace_back(id, level <= FirstLevels ? ForFirstWeapons : 1).second;
        }
    }
    const LootBoxItemModel all = model;
    model.RewardType = ERewardType::WeaponSkin;
    for (const auto& [id, share] : shares) {
        model.ItemId = id;
        model.Chance = all.Chance * share / total;
        model.Shift = all.Shift * share / total;
        model.IsVisibleReward = id == shares.front().first;
        items.push_back(model);
    }
}

void AddCharacterSkins(std::vector<LootBoxItemModel>& items, LootBoxItemModel model) {
    const auto isThere = [&](const CharacterSkin& skin) { return skin.price > 0 && skin.rarity == model.Rarity; };
    const auto count = static_cast<float>(std::ranges::count_if(CharacterSkins, isThere));
    model.Chance /= count;
    model.Shift /= count;
    model.RewardType = ERewardType::CharacterSkin;
    for (const CharacterSkin& skin : CharacterSkins) {
        if (isThere(skin)) {
            model.ItemId = core::Format("character.skin.{0}", skin.id);
            items.push_back(model);
        }
    }
}

meta::LootBoxModel MakeBox(const Box& box) {
    meta::LootBoxModel model{.LootBoxType = box.type,
                             .Price = KeysForBox,
                             .PriceType = meta::LootBoxToKeyCurrency(box.type),
                             .Credits = 20 * (static_cast<int32_t>(box.type) + 1)};
    const auto add = [&](EColumnType column, float chance, float shift, ERarity rarity, ERewardType type,
                         const char* id, int32_t amount) {
        model.Items.push_back({box.type, column, chance, shift, rarity, type, id, amount, true});
    };
    using enum EColumnType;
    using enum ERarity;
    add(Left, 70, -5, Common, ERewardType::Cores, "", box.fewCores);
    add(Left, 24, 3, Rare, ERewardType::Cores, "", box.someCores);
    add(Left, 6, 2, Epic, ERewardType::Cores, "", box.manyCores);

    if (const float common = 100 - box.rare - box.epic; common > 0) {
        add(Center, common, -5, Common, ERewardType::LootBoxKey, box.key, 1);
    }
    AddAttachments(model.Items, box.lastLevel, {box.type, Center, box.rare, 3, Rare});
    AddAttachments(model.Items, box.lastLevel, {box.type, Center, box.epic * 0.8f, 1.5f, Epic});
    AddAttachments(model.Items, box.lastLevel, {box.type, Center, box.epic * 0.2f, 0.5f, Legendary});

    // After a common reward, the chances of all common rewards fall in proportion, so that they reach 0 together and
    // none becomes negative.
    const float lesser = 90 - box.part - box.epic / 2;
    const float commonShift = -5 / (box.part + lesser);
    AddAttachments(model.Items, box.lastLevel, {box.type, Right, box.part, commonShift * box.part, Common});
    if (lesser > 0) {
        add(Right, lesser, commonShift * lesser, Common, ERewardType::LootBoxKey, box.lastKey, 1);
    }
    add(Right, 10, 2, Rare, ERewardType::LootBoxKey, box.nextKey, 1);
    AddCharacterSkins(model.Items, {box.type, Right, box.epic * 0.3f, 1.5f, Rare});
    AddCharacterSkins(model.Items, {box.type, Right, box.epic * 0.15f, 1, Epic});
    AddCharacterSkins(model.Items, {box.type, Right, box.epic * 0.05f, 0.5f, Legendary});
    return model;
}

} // namespace

int32_t CompensationFor(ERarity rarity) {
    // From a player's second evening on, most boxes contain something that they already have. The compensation must
    // still feel like a small present.
    switch (rarity) {
    case ERarity::Rare:
        return 50;
    case ERarity::Epic:
        return 100;
    case ERarity::Legendary:
        return 250;
    default:
        return 30;
    }
}

meta::ProductsDatabaseAsset Products() {
    using enum meta::ETradeItemType;
    using Shelf = meta::EProductShelf;
    meta::ProductsDatabaseAsset asset{
        .OfferTypeSettings = {{.Id = "None"},
                              {"Saving", {0.36f, 0.84f, 0.50f, 1}, "Windows/Bank.Offer.Saving"},
                              {"Free", {0.36f, 0.84f, 0.50f, 1}, "Windows/Bank.Offer.Free"}}};
    const auto own = [&](const std::string& id, meta::ETradeItemType type, ERarity rarity = ERarity::Common,
                         const char* data = "") {
        asset.TradeItemEntries.push_back({.Id = meta::TradeItemId(id),
                                          .Rarity = rarity,
                                          .Type = type,
                                          .Data = data,
                                          .Compensation = type == CharacterSkin ? CompensationFor(rarity) : 0,
                                          .RedirectType = meta::ERedirectType::Shop});
    };
    const auto sell = [&](const std::string& id, Shelf shelf, double cores, const std::string& item,
                          int32_t quantity = 1, double discount = 0, const char* offer = "None") {
        asset.ProductEntries.push_back({.Id = meta::ProductId(id),
                                        .Price = {.Price = cores, .Discount = discount},
                                        .Items = {{meta::TradeItemId(item), quantity}},
                                        .OfferType = offer,
                                        .Shelf = shelf});
    };
    for (const ECurrencyType currency :
         {ECurrencyType::Cores, ECurrencyType::BronzeKey, ECurrencyType::SilverKey, ECurrencyType::GoldKey,
          ECurrencyType::BronzeLootBox, ECurrencyType::SilverLootBox, ECurrencyType::GoldLootBox}) {
        const bool isKey = ECurrencyType::BronzeKey <= currency && currency <= ECurrencyType::GoldKey;
        own(meta::ToTradeItem(currency).ToText(), isKey ? Key : Currency);
    }
    for (const Box& box : Boxes) {
        sell(core::Format("pack.keys.{0}", box.type), Shelf::Keys, box.price,
             meta::ToTradeItem(meta::LootBoxToKeyCurrency(box.type)).ToText(), KeysForBox);
        sell(core::Format("pack.boxes.{0}", box.type), Shelf::Currency, box.price,
             meta::ToTradeItem(meta::LootBoxToCurrency(box.type)).ToText());
    }

    const meta::TradeItemId free = meta::ToTradeItem(ECurrencyType::BronzeLootBox);
    asset.ProductEntries.push_back({.Id = meta::ProductId("pack.film"),
                                    .Price = {ECurrencyType::Ads, 1},
                                    .Items = {{free}},
                                    .OfferType = "Free",
                                    .Shelf = Shelf::Currency});

    for (const ::content::CharacterSkin& skin : CharacterSkins) {
        const std::string id = core::Format("character.skin.{0}", skin.id);
        own(id, CharacterSkin, skin.rarity, skin.figure);
        if (skin.price > 0) {
            sell(id, Shelf::Skins, skin.price, id);
        }
    }

    own("premium.Day", Premium);
    // Premium doubles the Cores from most matches, so an hour of play that day earns the price back, and the extra EXP
    // is free.
    sell("premium.1", Shelf::Premium, 250, "premium.Day");
    sell("premium.7", Shelf::Premium, 1750, "premium.Day", 7, 0.15, "Saving");
    sell("premium.30", Shelf::Premium, 7500, "premium.Day", 30, 0.3, "Saving");

    const std::string grenade = ItemsConst::Grenade.ToText();
    const std::string battery = ItemsConst::Battery.ToText();
    own(grenade, Consumable);
    own(battery, Consumable);
    for (const ArmorOffer& offer : ArmorOffers) {
        own(offer.id, Armor, offer.rarity);
        if (offer.price > 0) {
            sell(offer.id, Shelf::Armor, offer.price, offer.id);
        }
    }
    // Twenty grenades cost 8 Cores and kill about three players, which pays at least 9.
    sell(grenade, Shelf::Consumables, 4, grenade, 10);
    sell(battery, Shelf::Consumables, 4, battery, 10);
    sell("pack." + grenade, Shelf::Consumables, 10, grenade, 30);
    sell("pack." + battery, Shelf::Consumables, 10, battery, 30);
    return asset;
}

meta::LootBoxesDatabaseAsset LootBoxes() {
    meta::LootBoxesDatabaseAsset asset;
    std::ranges::transform(Boxes, std::back_inserter(asset.Models), MakeBox);
    return asset;
}

meta::AccLootBoxesDatabaseAsset AccumulativeRewards() {
    return {{{ECurrencyType::Cores, 50, 30}, {ECurrencyType::BronzeKey, 2, 60}, {ECurrencyType::SilverKey, 2, 100}}};
}

meta::DailyRewardDatabaseAsset DailyRewards() {
    using enum ERewardType;
    const std::string week1Skin = "FX200.Skin.Forest";
    const std::string week2Skin = "Spearhead.Skin.Midnight";
    const std::string week3Skin = "Stinger.Skin.Ember";
    const std::string week4Skin = "Spearhead.Skin.Candy";
    meta::DailyRewardDatabaseAsset asset;
    int32_t week = 0;
    for (const std::string& skin : {week1Skin, week2Skin, week3Skin, week4Skin}) {
        ++week;
        // Each reward is useful on the day it is given. A few keys wouldn't be, because it takes five to open a box.
        const std::tuple<ERewardType, std::string, int32_t> days[] = {{LootBox, ItemsConst::BronzeLootBox, 1},
                                                                      {Cores, "", 40 + 10 * week},
                                                                      {LootBox, ItemsConst::BronzeLootBox, 1},
                                                                      {Cores, "", 60 + 10 * week},
                                                                      {LootBox, ItemsConst::SilverLootBox, 1},
                                                                      {Cores, "", 80 + 10 * week},
                                                                      {WeaponSkin, skin, 1}};
        int32_t day = 0;
        for (const auto& [type, id, amount] : days) {
            ++day;
            asset.Models.push_back({core::Format("{0}{1}", week, day), week, day, id, amount, type});
        }
    }
    return asset;
}

} // namespace content
