/*
 * Lets the player choose one of three loot boxes, then open it, preview it or get keys for it.
 * Subscribe fills in the counts and offers of the boxes, connects the buttons and ends with a call
 * to Select, which stores the choice in _selected and adapts the title, tooltip, light and buttons
 * to it. The handlers for opening and previewing read _selected when they are pressed, so they
 * follow the latest choice. Hide leaves a flag that tells the next Subscribe whether to prefer the
 * old choice.
 */
#include "menu/shop/LootBoxShopWindow.h"

#include "menu/rewards/RewardCards.h"
#include "menu/shop/BankWindow.h"
#include "menu/shop/LootBoxOpenWindow.h"
#include "menu/shop/LootBoxPreviewWindow.h"
#include "shell/language/TranslatorExtensions.h"
#include "shell/resources/LootBoxColors.h"

namespace menu {

using namespace platform;
using meta::ELootBoxType;

// The order here is the order on screen, from left to right. The boxes, the key amounts and the
// loop in Subscribe share its indices.
constexpr std::array Kinds{ELootBoxType::Bronze, ELootBoxType::Silver, ELootBoxType::Gold};
constexpr float SmallScale = 0.72f; // of loot boxes that aren't selected
constexpr float SmallAlpha = 0.45f;

LootBoxView::LootBoxView(ELootBoxType type) : type(type) {
    button.Object().SetName("LootBox." + core::ToText(type));
    _stage.Object().Get<Rectangle>().isTouchable = false; // pressing the chest selects it instead of turning it
    _stage.startYaw = 160;
}

void LootBoxView::Show(const LootBoxOffer& offer) {
    // With nothing held, an empty text replaces any earlier count.
    _held.Set(offer.held > 0 ? LocalisedText(Plain(core::Format("X {0}", offer.held))) : LocalisedText());
    _chest.SetShaking(offer.held > 0 || offer.canBuy);
}

void LootBoxView::AnimateSelection(bool isSelected) {
    constexpr float GrowSeconds = 0.5f;
    constexpr float ShrinkSeconds = 0.2f;
    _chest.SetConfettiState(isSelected);
    isSelected ? Play(Grow(1, 1, GrowSeconds)) : Play(Grow(SmallScale, SmallAlpha, ShrinkSeconds));
}

// Starts from the current scale and alpha instead of fixed ones, so a change of selection halfway
// through an animation begins without a jump.
core::Routine LootBoxView::Grow(float scale, float alpha, float seconds) {
    SceneObject& object = Object();
    Rectangle& area = object.Get<Rectangle>();
    const float scaleBefore = object.LocalScale().x();
    const float alphaBefore = area.alpha;
    co_await core::Tween(seconds, core::Ease::OutBack, [&](float part) {
        const float now = std::lerp(scaleBefore, scale, part);
        object.SetLocalScale({now, now, 1});
        // OutBack overshoots its end. At a part of 1.1, an alpha going from 0.45 to 1 would reach
        // 1.055, hence the clamp. The scale isn't clamped, so the box swells a little too far and
        // settles back.
        area.alpha = std::clamp(std::lerp(alphaBefore, alpha, part), 0.0f, 1.0f);
    });
}

std::array<LootBoxView*, 3> LootBoxShopWindowView::AddBoxes(Rectangle& shelf) {
    std::array<LootBoxView*, 3> boxes;
    for (size_t i = 0; i < boxes.size(); ++i) {
        // Gives -1, 0 and 1, so the boxes are placed at -351, 0 and 351. Being 390 wide,
        // neighbours overlap by 39 at full size, which is why Select has to bring one to the
        // front.
        const float aside = static_cast<float>(i) - 1;
        Rectangle& area =
            AddRectangle(shelf, "Box", Placement::Middle({BoxWidth, BoxHeight}, {aside * BoxWidth * 0.9f, 0}));
        boxes[i] = &area.Object().Add<LootBoxView>(Kinds[i]);
    }
    return boxes;
}

std::array<Text*, 3> LootBoxShopWindowView::AddKeys(Stack& keys) {
    std::array<Text*, 3> amounts;
    for (size_t i = 0; i < amounts.size(); ++i) {
        Stack& pair = AddStack(keys, {}, Direction::Right, 4);
        pair.fillsAcross = false;
        AddImage(pair, Placement::Middle({30, 30}), Sprite::Symbol("key"), shell::LootBoxColorOf(Kinds[i]));
        amounts[i] = &AddLabel(pair, "", {.font = &Font::Bold(), .size = Style::Body});
    }
    return amounts;
}

void LootBoxShopWindowPresenter::Subscribe() {
    Extends::Subscribe();
    for (size_t i = 0; i < Kinds.size(); ++i) {
        const ELootBoxType type = Kinds[i];
        view.keyAmounts[i]->Set(Plain(_inventory.GetAmount(meta::LootBoxToKeyCurrency(type))));
        view.boxes[i]->Show(GetOffer(_inventory, _boxes, *_models.Get(type)));
        // The type is captured by value, because the loop's variable is gone by the time of the
        // press.
        view.boxes[i]->button.OnClick.Subscribe(subscribed, [this, type] { Select(type); });
    }
    // Captures only this, so both buttons below can keep a copy after Subscribe has returned.
    const auto open = [this] {
        tools.Tour().SkipGroup(meta::EHangarTooltipGroup::LootBox);
        OpenLootBox(tools.Windows(), _boxes, _selected);
    };
    OnPress(view.lootBox.open, "open", open);
    OnPress(view.lootBox.openForKeys.button, "open", open);
    OnPress(
        view.lootBox.getKeys, "buy",
        tools.Windows().Window<BankShopWindowPresenter, MessageShowTab>().OpenDeferred({meta::EProductShelf::Keys}));
    OnPress(view.preview, "preview",
            [this] { tools.Windows().Window<LootBoxPreviewWindowPresenter, ELootBoxType>().Open(_selected); });
    Select(GetBestAvailable(_inventory, _boxes, _models, _isReturning ? std::optional(_selected) : std::nullopt));
}

void LootBoxShopWindowPresenter::Hide() {
    // True if another window is about to cover this one. When the player returns, the selection is then kept, unless
    // there is a loot box to open.
    _isReturning = tools.Windows().IsOnTop(*this);
    Extends::Hide();
}

void LootBoxShopWindowPresenter::Select(ELootBoxType type) {
    _selected = type;
    view.name.Set(shell::TranslatorExtensions::GetCurrency(meta::LootBoxToCurrency(type)));
    view.name.color = Style::Lighter(shell::LootBoxColorOf(type), 0.2f);
    // The tooltip explains the key for this box, not the box itself.
    SetTooltip(view.info, shell::TranslatorExtensions::GetContextTooltip(
                              meta::ToTradeItem(meta::LootBoxToKeyCurrency(type)).ToText()));
    view.light.tint = Style::Faded(shell::LootBoxColorOf(type), 0.22f);
    view.lootBox.SelectLootBox(GetOffer(_inventory, _boxes, *_models.Get(type)));
    // SetSiblingIndex reorders the scene only; view.boxes keeps its order, so its indices still
    // match Kinds.
    for (LootBoxView* box : view.boxes) {
        box->AnimateSelection(box->type == type);
        if (box->type == type) {
            // The shelf is centred in the window, so a box's offset within it, such as -351 for
            // the first one, also fits the light, which lies directly in the window.
            view.light.Area().placement.position.x = box->Object().Get<Rectangle>().placement.position.x;
            box->Object().SetSiblingIndex(view.boxes.size() - 1); // in front of the others
        }
    }
}

} // namespace menu
