#pragma once

#include "core/config/JsonRange.h"
#include "core/container/Implements.h"
#include "core/tables/Database.h"
#include "inventory/ItemKinds.h"
#include "meta/trade/Inventory.h"

// What the shop has, and what it costs.

namespace meta {

using inventory::ERarity;

using ProductId = core::TextId<struct ProductIdTag>;

enum class ETradeItemType { Currency, CharacterSkin, Key, Weapon, WeaponSkin, Premium, Consumable, Armor };
BOOST_DESCRIBE_ENUM(ETradeItemType, Currency, CharacterSkin, Key, Weapon, WeaponSkin, Premium, Consumable, Armor)

/// Where a window sends who wants an item.
enum class ERedirectType { Lootbox, Shop, None };
BOOST_DESCRIBE_ENUM(ERedirectType, Lootbox, Shop, None)

enum class EProductShelf { None, Currency, Skins, Offers, Keys, Weapons, WeaponSkins, Premium, Consumables, Armor };
BOOST_DESCRIBE_ENUM(EProductShelf, None, Currency, Skins, Offers, Keys, Weapons, WeaponSkins, Premium, Consumables,
                    Armor)

/// What can be owned, or is given as such: a weapon, days of premium.
struct TradeItemEntry {
    static constexpr std::string_view Required[] = {"Type", "Compensation"};

    TradeItemId Id;
    ERarity Rarity = ERarity::Common;
    ETradeItemType Type = ETradeItemType::Currency;
    std::string Data;         // of a character skin, which one
    int32_t Compensation = 0; // for a duplicate
    ECurrencyType CompensationType = ECurrencyType::Cores;
    ERedirectType RedirectType = ERedirectType::None;

    const TradeItemId& RowId() const { return Id; }
};
BOOST_DESCRIBE_STRUCT(TradeItemEntry, (), (Id, Rarity, Type, Data, Compensation, CompensationType, RedirectType))

struct PriceEntry {
    static constexpr std::string_view Required[] = {"Price"};
    static constexpr core::JsonRange Ranges[] = {{"Price", 0, 1e9}, {"Discount", 0, 1}};

    ECurrencyType Currency = ECurrencyType::Cores; // or Ads
    double Price = 0;
    double Discount = 0; // the part that is taken off
};
BOOST_DESCRIBE_STRUCT(PriceEntry, (), (Currency, Price, Discount))

struct ProductRecord {
    static constexpr std::string_view Required[] = {"Quantity"};

    static constexpr core::JsonRange Ranges[] = {{"Quantity", 1}};

    TradeItemId Id;
    int32_t Quantity = 1;
};
BOOST_DESCRIBE_STRUCT(ProductRecord, (), (Id, Quantity))

struct ProductEntry {
    static constexpr std::string_view Required[] = {"Price", "Shelf"};

    ProductId Id;
    PriceEntry Price;
    std::vector<ProductRecord> Items;
    std::string OfferType; // one of the offer types' ids
    EProductShelf Shelf = EProductShelf::None;
    int32_t SpecialOfferTime = 0; // hours; 0 for what is always there

    const ProductId& RowId() const { return Id; }
};
BOOST_DESCRIBE_STRUCT(ProductEntry, (), (Id, Price, Items, OfferType, Shelf, SpecialOfferTime))

/// How an offer is marked.
struct ProductOfferTypeSettings {
    std::string Id;
    std::array<float, 4> Color = {1, 1, 1, 1}; // red, green, blue, opacity
    std::string LocalizationKey;

    const std::string& RowId() const { return Id; }
};
BOOST_DESCRIBE_STRUCT(ProductOfferTypeSettings, (), (Id, Color, LocalizationKey))

/// The record "Products".
struct ProductsDatabaseAsset {
    static constexpr const char* ConfigName = "Products";

    std::vector<ProductEntry> ProductEntries;
    std::vector<TradeItemEntry> TradeItemEntries;
    std::vector<ProductOfferTypeSettings> OfferTypeSettings;
};
BOOST_DESCRIBE_STRUCT(ProductsDatabaseAsset, (), (ProductEntries, TradeItemEntries, OfferTypeSettings))

enum class EPurchaseMethod { Currency, Advertise };
BOOST_DESCRIBE_ENUM(EPurchaseMethod, Currency, Advertise)

struct Price {
    EPurchaseMethod PurchaseMethod = EPurchaseMethod::Currency;
    meta::TradeItemId TradeItemId; // that pays, or counts the watched adverts
    ECurrencyType CurrencyType = ECurrencyType::Cores;
    int32_t Amount = 0;
};

/// A part of the price that is taken off.
class Discount {
public:
    explicit Discount(double fraction = 0) : _fraction(fraction) {}

    /// The discount as it is shown.
    int32_t Percent() const;
    /// What is left to pay, also where the discount is too small to be shown.
    int32_t Evaluate(int32_t amount) const;

private:
    double _fraction;
};

/// An item of a product.
struct ItemRecord {
    TradeItemId Id;
    ETradeItemType Type = ETradeItemType::Currency;
    std::string Data;
    int32_t Quantity = 1;

    bool IsSkin() const { return Type == ETradeItemType::CharacterSkin; }
    /// The skin. To ask for that of anything else is an error.
    const std::string& Skin() const;
};

struct Product {
    ProductId Id;
    ERarity Rarity = ERarity::Common; // of its first item
    meta::Price Price;
    std::vector<ItemRecord> Outcome;
    meta::Discount Discount;
    std::string OfferType;
    int32_t LimitedOfferTime = 0; // hours

    /// The price as it is shown.
    int32_t GetPriceWithDiscount() const {
        return Discount.Percent() < 1 ? Price.Amount : Discount.Evaluate(Price.Amount);
    }
};

using ITradeItemDatabase = core::IDatabase<TradeItemId, TradeItemEntry>;

class TradeItemDatabase final : public core::Extends<core::ADatabase<TradeItemId, TradeItemEntry>> {
public:
    explicit TradeItemDatabase(const ProductsDatabaseAsset& asset);
};

using IProductDatabase = core::IDatabase<ProductId, Product>;

class IProductShelfDatabase {
public:
    virtual ~IProductShelfDatabase() = default;
    /// The products on a shelf, in the record's order.
    virtual const std::vector<const Product*>& OnShelf(EProductShelf shelf) const = 0;
};

/// A product without items, with unknown ones, or with a price in anything but Cores and adverts is an error.
class ProductDatabase final : public core::Extends<core::ADatabase<ProductId, Product>, IProductShelfDatabase> {
public:
    ProductDatabase(const ProductsDatabaseAsset& asset, const ITradeItemDatabase& items);

    const std::vector<const Product*>& OnShelf(EProductShelf shelf) const override;

private:
    core::Dictionary<EProductShelf, std::vector<const Product*>> _shelves;
};

} // namespace meta
