/*
 * Fills four gallery windows with sample content: a shop, animated elements, chests and models on
 * stages. The first two are components that create their widgets in member initialisers and
 * connect events in OnCreated; the other two pass callbacks that build models to stages. Later
 * members use earlier ones as parents, so the order of declaration in both components matters. In
 * the shop, a change in the carousel leads to Choose, which updates the cards, the statistics and
 * the price.
 */
#include "gallery/CardPages.h"

#include "gallery/InterfacePages.h"
#include "platform/animation/Chest.h"
#include "platform/animation/Soldier.h"
#include "platform/ui/Animators.h"
#include "platform/ui/widgets/Card.h"
#include "platform/ui/widgets/ContextTooltip.h"
#include "platform/ui/widgets/PriceAndStats.h"
#include "platform/ui/widgets/Stage.h"
#include "platform/ui/widgets/Tabs.h"

#include <array>

namespace gallery {

using namespace platform;

namespace {

// An item with a note is shown dim, with a lock and the note as its terms. A magazine of 0 stands
// for none.
struct SampleItem {
    const char* icon;
    const char* name;
    Color rarity;
    int price;
    int power;
    int range;
    int magazine;
    const char* note = "";
    bool isOwned = false;
};

// Decides which prices count as affordable: 2400 does, 12500 doesn't.
constexpr int Money = 5000;

// The first entry is the player's own item, with which the others are compared. The position of an
// entry is also its index in the carousel.
constexpr std::array SampleItems{
    SampleItem{"rifle", "Heavy Rain", Style::FaintTextColor, 0, 320, 60, 30, "", true},
    SampleItem{"smg", "Hummingbird", Style::Good, 1200, 280, 35, 40},
    SampleItem{"shotgun", "Doorman", Style::Armour, 2400, 410, 18, 6},
    SampleItem{"sniper", "A long letter from far away", Style::Energy, 12500, 520, 140, 5},
    SampleItem{"machine-gun", "Last Word", Style::Accent, 34000, 610, 70, 100, "Level 24"},
    SampleItem{"pistol", "Second Thought", Style::FaintTextColor, 300, 150, 30, 12},
    SampleItem{"knife", "Bread and Butter", Style::Good, 800, 240, 2, 0},
    SampleItem{"rocket", "Housewarming", Style::Accent, 48000, 900, 80, 1, "Level 31"},
};

/// A shop page. Selecting an item shows its details, and how it compares with the player's own item.
class Shop final : public Component {
public:
    void OnCreated() override {
        for (const char* shelf : {"Weapons", "Skins", "Boxes"}) {
            // The string_view makes this compare characters; two plain pointers would be compared
            // by address.
            _tabs.Add(Plain(shelf)).badge.Object().SetActive(shelf == std::string_view("Boxes"));
        }
        _row.sideScale = 0.88f;
        // Cards are added in the order of SampleItems, because Choose uses the carousel's index to
        // look up the item.
        for (const SampleItem& item : SampleItems) {
            Card& card = AddItemCard(*_row.content, Placement::Middle({200, 0}));
            card.Show({.picture = Sprite::Symbol(item.icon),
                       .name = Plain(item.name),
                       .color = item.rarity,
                       .amount = item.magazine > 30 ? LocalisedText(Plain("x2")) : LocalisedText(),
                       .terms = {"lock", Plain(item.note)},
                       .isDim = *item.note != 0,
                       .isMarked = item.isOwned});
            // Picks samples so that both states of each mark can be seen: only the pistol costs
            // 300, and only the sniper, machine gun and rocket cost more than 10000.
            card.badge.Object().SetActive(item.price == 300);
            card.info.Object().SetActive(item.price > 10000);
        }
        // Subscribed before the jump, so that Choose also hears of a change that the jump reports.
        _row.OnChanged.Subscribe(_subscriptions, [this](int index) { Choose(index); });
        _row.JumpTo(3);
    }

private:
    void Choose(int index) {
        // Done before the index is checked, so that the marks are brought up to date even when no
        // item is selected.
        for (Card* card : _row.content->Object().FindAllInChildren<Card>()) {
            card->SetChosen(&card->Object() == _row.CurrentCard());
        }
        // A negative index selects no item, and the details stay as they were.
        if (index < 0) {
            return;
        }
        const SampleItem& item = SampleItems.at(static_cast<size_t>(index));
        const SampleItem& own = SampleItems.front();
        // The last argument is no lower than the largest sample value: 900 of 1000 for power, 140
        // of 150 for range and 100 of 100 for the magazine.
        _power.Show(own.power, item.power, 1000);
        _range.Show(own.range, item.range, 150);
        // The knife has no magazine and gets a dash instead of a comparison with 0.
        item.magazine > 0 ? _magazine.Show(own.magazine, item.magazine, 100) : _magazine.Show(Plain("-"));
        _buy.SetPrice(item.price, item.price <= Money);
        // The player's own rifle costs 0 and so counts as affordable; being owned is what turns
        // its button off.
        _buy.button.isInteractable = !item.isOwned;
    }

    Tabs& _tabs = AddTabs(*this, Placement::Top(Style::ControlHeight));
    Carousel& _row = AddCarousel(*this, Placement::Inside(0, 72, 0, 150), 16);
    // Has to come before the three rows, which are built into it.
    Stack& _stats = AddStack(*this, Placement::At({0, 0}, {520, 0}), Direction::Down, 4);
    StatRow _power{_stats, Plain("Power")};
    StatRow _range{_stats, Plain("Range")};
    StatRow _magazine{_stats, Plain("Magazine")};
    Button& _hint = AddInfo(*this, Placement::At({1, 0}, {44, 44}, {-320, 10}),
                            Plain("Your purchases are saved on all your devices."));
    PriceButton _buy{*this, Placement::At({1, 0}, {300, 64}), Plain("Buy")};
    core::Lifetime _subscriptions;
};

/// A page of animated elements. Each button starts an animation.
class Changes final : public Component {
public:
    void OnCreated() override {
        _number.SetAmount(7, 12);
        _arrow.Object().Add<TooltipArrowAnimator>();
        _blinking.Object().Add<BlinkingImageAnimator>().startColor = Style::TextColor;
        // The indices follow the order of the captions in _start, so a button inserted there
        // shifts the handlers after it.
        _start[0]->OnClick.Subscribe(_subscriptions, [this] { ChangeHealth(-0.18f); });
        _start[1]->OnClick.Subscribe(_subscriptions, [this] { ChangeHealth(0.25f); });
        _start[2]->OnClick.Subscribe(_subscriptions, [this] { _number.CountTo(1250, 0.8f); });
        _start[3]->OnClick.Subscribe(_subscriptions, [this] { _number.Animate(); });
        _start[4]->OnClick.Subscribe(_subscriptions, [this] { _flash.Run(); });
        _start[5]->OnClick.Subscribe(_subscriptions, [this] { _growth.RunWithBounce(_gift.Object()); });
    }

private:
    // The width of 0 with a growth of 1 lets the buttons share the row equally. Returns a pointer
    // because an array can't hold references.
    Button* AddStart(const char* caption) {
        Button& button = AddButton(_buttons, Placement::Middle({0, Style::ControlHeight}), Plain(caption));
        button.Area().growth = 1;
        return &button;
    }
    // Both bars get the new and the old value, and the text gets the change that really took
    // place. After five hits from full health 0.1 is left; the sixth is clamped to 0 and reported
    // as -10, not -18.
    void ChangeHealth(float change) {
        const float before = std::exchange(_health, std::clamp(_health + change, 0.0f, 1.0f));
        _slices.Animate(_health, before);
        _shining.Animate(_health, before);
        _changeText.Add((_health - before) * 100);
    }

    float _health = 1;
    SlicedBarAnimator& _slices = AddSlicedBar(*this, Placement::Top(22, 0, 24), Style::Good);
    // The animator needs both images, so a function called on the spot creates them first and then
    // adds the animator to their common parent.
    BarAnimator& _shining = [this]() -> BarAnimator& {
        Image& bar = AddBar(*this, Placement::At({1, 1}, {420, 22}, {0, -62}), Style::Armour);
        Image& shine = AddImage(*bar.Object().Parent(), Placement::Fill(), Sprite::Round(4));
        return bar.Object().Parent()->Add<BarAnimator>(bar, shine);
    }();
    ChangeText& _changeText =
        AddText(*this, Placement::Top(34, 0, 56), "", TextOf(Style::Heading)).Object().Add<ChangeText>();
    TextAnimator& _number =
        AddText(*this, Placement::Middle({200, 60}, {-420, 0}), "", TextOf(Style::Title, Align::Middle))
            .Object()
            .Add<TextAnimator>();
    Image& _gift = AddImage(*this, Placement::Middle({120, 120}, {-140, 0}), Sprite::Symbol("gift"), Style::Accent);
    ScaleUpAnimator& _growth = Object().Add<ScaleUpAnimator>();
    // The flash is a child of the gift image, which therefore has to be declared earlier.
    ImageFlashAnimator& _flash =
        AddImage(_gift, Placement::Fill(-20), Sprite::Soft(60, 30)).Object().Add<ImageFlashAnimator>();
    Image& _blinking = AddImage(*this, Placement::Middle({100, 100}, {140, 0}), Sprite::Symbol("chest"));
    Image& _arrow = AddImage(*this, Placement::Middle({60, 60}, {400, 0}), Sprite::Symbol("down"), Style::Accent);
    Stack& _buttons = AddWideRow(*this, Placement::Bottom(Style::ControlHeight));
    // AddStart puts each button into _buttons, which has to exist by now. A braced list is
    // evaluated from left to right, so the buttons appear in the order written.
    std::array<Button*, 6> _start{AddStart("Hit"),  AddStart("Heal"),  AddStart("Count"),
                                  AddStart("Gain"), AddStart("Flash"), AddStart("Grow")};
    core::Lifetime _subscriptions;
};

} // namespace

void BuildCards(Host& host) {
    AddWindow(host, "Shop", "shop").Object().Add<Shop>();
}

void BuildChanges(Host& host) {
    AddWindow(host, "Changes", "bolt").Object().Add<Changes>();
}

// Shows each kind of chest twice, closed and open, in a grid of three columns and two rows.
void BuildChests(Host& host) {
    Rectangle& body = AddWindow(host, "Chests", "chest");
    for (const auto kind : {ChestKind::Bronze, ChestKind::Silver, ChestKind::Gold}) {
        for (const bool isOpen : {false, true}) {
            // The number of the kind gives the column: a kind numbered 1 starts at one third of
            // the width. Open chests take the part from 0 to 0.5, closed ones the part from 0.5 to
            // 1.
            const float left = static_cast<float>(kind) / 3;
            const float foot = isOpen ? 0 : 0.5f;
            AddStage(body, Placement::Part({left, foot}, {left + 1.0f / 3, foot + 0.5f}))
                .Show("Chest", [=](SceneObject& model) {
                    BuildChest(model, kind);
                    OpenChest(model, isOpen ? 1 : 0);
                    LightChest(model, Style::Energy, isOpen ? 1 : 0);
                });
        }
    }
}

void BuildStages(Host& host) {
    Rectangle& body = AddWindow(host, "On display", "eye");
    // Puts a stage on a plate of its own, with a margin of 1 that leaves the plate's edge
    // uncovered. Returns the stage with its yaw already set, so that the caller can go straight on
    // to Show.
    const auto add = [&](const Placement& placement, float yaw) -> Stage& {
        Rectangle& background = AddRectangle(body, "Ground", placement);
        background.Object().Add<Plate>(Tint{Style::Raised, Style::Panel}, Style::Edge);
        Stage& stage = AddStage(background, Placement::Fill(1));
        stage.startYaw = yaw;
        return stage;
    };
    add(Placement::Part({0, 0}, {0.3f, 1}), 155).Show("Soldier", [](SceneObject& model) {
        BuildSoldier(model, Style::Armour, Detail::Close);
    });
    add(Placement::Inside(360, 0, 0, 280), 110).Show("Rifle", [](SceneObject& model) {
        BuildWeapon(model, "Weapon.Spearhead", Detail::Close);
    });
    add(Placement::Inside(360, 276, 0, 0), 110).Show("Sniper", [](SceneObject& model) {
        BuildWeapon(model, "Weapon.Liberator", Detail::Close);
    });
}

} // namespace gallery
