#pragma once

#include "core/config/JsonRange.h"
#include "core/container/Implements.h"
#include "core/tables/Database.h"
#include "inventory/ItemKinds.h"
#include "meta/trade/Inventory.h"

// The products in the shop and their prices.

namespace meta {

using inventory::ERarity;

using ProductId = core::TextId<struct ProductIdTag>;

enum class ETradeItemType { Currency, CharacterSkin, Key, Weapon, WeaponSkin, Premium, Consumable, Armor };
BOOST_DESCRIBE_ENUM(ETradeItemType, Currency, CharacterSkin, Key, Weapon, WeaponSkin, Premium, Consumable, Armor)

/// Where a window sends players who want an item.
enum class ERedirectType { Lootbox, Shop, None };
BOOST_DESCRIBE_ENUM(ERedirectType, Lootbox, Shop, None)

enum class EProductShelf { None, Currency, Skins, Offers, Keys, Weapons, WeaponSkins, Premium, Consumables, Armor };
BOOST_DESCRIBE_ENUM(EProductShelf, None, Currency, Skins, Offers, Keys, Weapons, WeaponSkins, Premium, Consumables,
                    Armor)

/// Anything that a product can contain, such as a weapon or days of premium.
struct TradeItemEntry {
    static constexpr std::string_view Required[] = {"Type", "Compensation"};

    TradeItemId Id;
    ERarity Rarity = ERarity::Common;
    ETradeItemType Type = ETradeItemType::Currency;
    std::string Data;         // the skin, if this is a character skin
    int32_t Compensation = 0; // paid to players who already own the item
    ECurrencyType CompensationType = ECurrencyType::Cores;
    ERedirectType RedirectType = ERedirectType::None;

    const TradeItemId& RowId() const { return Id; }
};
BOOST_DESCRIBE_STRUCT(TradeItemEntry, (), (Id, Rarity, Type, Data, Compensation, CompensationType, RedirectType))

struct PriceEntry {
    static constexpr std::string_view Required[] = {"Price"};
    static constexpr core::JsonRange Ranges[] = {{"Price", 0, 1e9}, {"Discount", 0, 1}};

    ECurrencyType Currency = ECurrencyType::Cores; // Cores or Ads
    double Price = 0;
    double Discount = 0; // fraction of the price, from 0 to 1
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
    std::string OfferType; // id of the special offer's label; see ProductOfferTypeSettings
    EProductShelf Shelf = EProductShelf::None;
    int32_t SpecialOfferTime = 0; // hours; 0 if the offer is permanent

    const ProductId& RowId() const { return Id; }
};
BOOST_DESCRIBE_STRUCT(ProductEntry, (), (Id, Price, Items, OfferType, Shelf, SpecialOfferTime))

/// The label of a special offer.
struct ProductOfferTypeSettings {
    std::string Id;
    std::array<float, 4> Color = {1, 1, 1, 1}; // red, green, blue, opacity
    std::string LocalizationKey;

    const std::string& RowId() const { return Id; }
};
BOOST_DESCRIBE_STRUCT(ProductOfferTypeSettings, (), (Id, Color, LocalizationKey))

/// The config record "Products".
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
    meta::TradeItemId TradeItemId; // the currency to pay with, or the counter of watched adverts
    ECurrencyType CurrencyType = ECurrencyType::Cores;
    int32_t Amount = 0;
};

/// A price reduction.
class Discount {
public:
    explicit Discount(double fraction = 0) : _fraction(fraction) {}

    /// Returns the percentage to display.
    int32_t Percent() const;
    /// Returns the price to pay. Applies even discounts that are too small to be displayed.
    int32_t Evaluate(int32_t amount) const;

private:
    double _fraction;
};

/// An item that a product contains.
struct ItemRecord {
    TradeItemId Id;
    ETradeItemType Type = ETradeItemType::Currency;
    std::string Data;
    int32_t Quantity = 1;

    bool IsSkin() const { return Type == ETradeItemType::CharacterSkin; }
    /// Returns the skin. Throws if this is another kind of item.
    const std::string& Skin() const;
};

struct Product {
    ProductId Id;
    ERarity Rarity = ERarity::Common; // of the first item
    meta::Price Price;
    std::vector<ItemRecord> Outcome;
    meta::Discount Discount;
    std::string OfferType;
    int32_t LimitedOfferTime = 0; // hours; 0 if the offer is permanent

    /// Returns the price to display.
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
    /// Returns the products on a shelf, in the order of the config.
    virtual const std::vector<const Product*>& OnShelf(EProductShelf shelf) const = 0;
};

/// The table of products. Throws if a product has no items, unknown items, or a price in anything other than Cores and
/// adverts.
class ProductDatabase final : public core::Extends<core::ADatabase<ProductId, Product>, IProductShelfDatabase> {
public:
    ProductDatabase(const ProductsDatabaseAsset& asset, const ITradeItemDatabase& items);

    const std::vector<const Product*>& OnShelf(EProductShelf shelf) const override;

private:
    core::Dictionary<EProductShelf, std::vector<const Product*>> _shelves;
};

} // namespace meta
