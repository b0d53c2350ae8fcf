/*
 * Fills the preview of a loot box and the list of chances that covers it. Open only remembers the
 * type, and Subscribe then reads the offer and the rewards, so it has to run after Open. Pressing
 * a button either opens a box, leads to the shop for keys or shows the chances. The list of
 * chances is filled whenever it is shown and keeps its rows for the next time.
 */
#include "menu/shop/LootBoxPreviewWindow.h"

#include "menu/shop/BankWindow.h"
#include "menu/shop/LootBoxOpenWindow.h"
#include "shell/language/TranslatorExtensions.h"
#include "shell/resources/LootBoxColors.h"

namespace menu {

using namespace platform;

LootBoxDetailsWindowView::Row& LootBoxDetailsWindowView::AddRow() {
    constexpr float ChanceWidth = 110;
    Rectangle& area = AddRectangle(*_scroll.content, "Row", Placement::Middle({0, 30}));
    // Adding a row can move the others in the vector, so a returned reference is valid only until
    // the next call.
    return _rows.emplace_back(
        Row{&area, &AddText(area, Placement::Inside(0, 0, ChanceWidth, 0), "", {.size = Style::Body, .shrinks = true}),
            &AddText(area, Placement::Right(ChanceWidth), "", TextOf(Style::Body, Align::End))});
}

// Headings and rewards share the same rows. A row can change its role between calls, so each use
// sets both texts and the colour of the name.
void LootBoxDetailsWindowView::Show(const LocalisedText& boxName, std::span<const RewardChance> chances) {
    _name.Set(boxName);
    size_t count = 0;
    const auto next = [&]() -> Row& {
        Row& row = count < _rows.size() ? _rows[count] : AddRow();
        ++count;
        row.area->Object().SetActive(true);
        return row;
    };
    const RewardChance* before = nullptr;
    for (const RewardChance& chance : chances) {
        // A heading is added wherever the column changes, so the chances must come grouped by
        // column. Three chances in columns A, A and B take five rows: two headings and three
        // rewards.
        if (!before || before->column != chance.column) {
            const Row& heading = next();
            heading.name->Set(LocalisedText("LootBoxColumnType." + core::ToText(chance.column)));
            heading.name->color = Style::Accent;
            // Clears the percentage that a reused row may still show.
            heading.chance->Set("");
        }
        const Row& row = next();
        row.name->Set(chance.name);
        row.name->color = Style::TextColor;
        row.chance->Set(Plain(core::Localized(core::Format("{0:F3} %", chance.percent))));
        row.chance->color = Style::Lighter(chance.color, 0.2f);
        before = &chance;
    }
    // Hides what is left of a longer list. If eight rows exist and five are needed, the last three
    // become inactive but stay available.
    for (; count < _rows.size(); ++count) {
        _rows[count].area->Object().SetActive(false);
    }
    _scroll.SetOffset(0);
}

LootBoxPreviewWindowPresenter::LootBoxPreviewWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top,
                                                             ITools& tools, const meta::IInventory& inventory,
                                                             meta::ILootBoxController& boxes,
                                                             const meta::ILootBoxModelDatabase& models,
                                                             const RewardItemViewBuilder& cards,
                                                             const RewardInfoHelper& info)
    : Extends(canvas, top, tools,
              {.name = "loot_box_preview",
               .top = ETopPanelState::BackButton | ETopPanelState::ShopButton | ETopPanelState::PlayerProgress}),
      _inventory(inventory),
      _boxes(boxes),
      _models(models),
      _cards(cards),
      _info(info) {
    view.items.startsAtEdge = true;
}

// The mark makes the next Subscribe scroll to the first card, even if the same type is opened
// again.
void LootBoxPreviewWindowPresenter::Open(const meta::ELootBoxType& type) {
    _type = type;
    _isNew = true;
}

void LootBoxPreviewWindowPresenter::Subscribe() {
    Extends::Subscribe();
    view.box.tint = shell::LootBoxColorOf(_type);
    view.name.Set(shell::TranslatorExtensions::GetCurrency(meta::LootBoxToCurrency(_type)));
    view.lootBox.SelectLootBox(GetOffer(_inventory, _boxes, *_models.Get(_type)));
    ShowRewards(*view.items.content, _cards.BuildPreviewItems(_type));
    // Clears the mark as it is read, so a later Subscribe without a new Open leaves the scroll
    // position alone.
    if (std::exchange(_isNew, false)) {
        view.items.JumpTo(0);
    }
    ShowChances(false);

    // The type is read when the button is pressed. The same action serves both buttons, because
    // OpenLootBox buys a box itself if the player has none.
    const auto open = [this] {
        tools.Tour().SkipGroup(meta::EHangarTooltipGroup::LootBox);
        OpenLootBox(tools.Windows(), _boxes, _type);
    };
    OnPress(view.lootBox.open, "open", open);
    OnPress(view.lootBox.openForKeys.button, "open", open);
    OnPress(
        view.lootBox.getKeys, "buy",
        tools.Windows().Window<BankShopWindowPresenter, MessageShowTab>().OpenDeferred({meta::EProductShelf::Keys}));
    OnPress(view.details, "details", [this] { ShowChances(true); });
    view.chances.close.OnClick.Subscribe(subscribed, [this] { ShowChances(false); });
}

void LootBoxPreviewWindowPresenter::ShowChances(bool isShown) {
    SceneObject& chances = view.chances.Object();
    chances.SetActive(isShown);
    if (isShown) {
        // The rows may still describe another type, so they are filled before each display.
        view.chances.Show(shell::TranslatorExtensions::GetCurrency(meta::LootBoxToCurrency(_type)),
                          _info.GetChances(_type));
        chances.SetSiblingIndex(view.Object().Children().size() - 1); // even in front of the top panel
    }
}

} // namespace menu
