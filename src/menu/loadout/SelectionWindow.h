#pragma once

#include "menu/FullWindow.h"
#include "menu/PlaceGround.h"
#include "menu/arsenal/ListPage.h"
#include "menu/shop/Purchases.h"
#include "platform/host/Host.h"
#include "platform/ui/pieces/Stage.h"
#include "shell/audio/Sounds.h"

// One window for all that one chooses one of: abilities, armour, consumables and skins. Each is a class that says what
// there is to choose (Selectable), and what taking it means.

namespace menu {

/// A thing as its card and the page beside the cards show it.
struct Selectable {
    std::string id;
    platform::CardFace face;
    Words words; // what it does
    EButtonType button = EButtonType::Hide;
    int64_t price = 0; // where it can be bought
    bool isAffordable = true;
    int32_t level = 0;       // from which it can be had, where it is locked
    Words more;              // the caption of one more button, if there is one
    NotificationElemId news; // for its badge, if it can have one
};

class SelectionWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    PlaceGround ground{window};
    /// In the place of the ground, where the world behind is to be seen.
    platform::Image& strip = AddImage(
        window, {{0, 0}, {0, 1}, {0, 0}, {}, {ListPage::Margin + CardGrid::WidthOf(3) + 8, -TopPanelNeonView::Height}},
        platform::Sprite::Plain(), Style::Panel);
    platform::Image& edge = AddImage(strip, Placement::Right(1), platform::Sprite::Plain(), Style::Edge);
    platform::DragHandlerComponent& turning = AddDragArea(window);
    ListPage page{window, 3, false};
    Text& title = AddText(page.shown, Placement::Top(40), "", TextOf(Style::Heading));
    Text& words =
        AddText(page.shown, Placement::Top(60, 0, 42), "", {.size = Style::Body, .wraps = true}, Style::FaintInk);
    Rectangle& show = AddShow(page.shown);
    platform::Stage& stage = AddStage(show, Placement::Fill(2));
    platform::Image& symbol = AddImage(show, Placement::Middle({180, 180}), platform::Sprite::Plain(), Style::Energy);
    Button& more = AddRowButton(page.buttons, "Windows/Selection.Upgrade", "");

private:
    static Rectangle& AddShow(Rectangle& shown);
};

class ASelectionWindowPresenter : public core::Extends<ANeonWindowPresenter<SelectionWindowView>> {
public:
    void Show() override;
    void Subscribe() override;
    void Hide() override;

protected:
    /// The presses on its cards, and on the other button, are reported under these names.
    ASelectionWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                              shell::IUiSoundController& sounds, const WindowInfo& info, const char* card,
                              const char* more = "upgrade")
        : Extends(canvas, top, tools, info), _sounds(sounds), _screen(info.name), _card(card), _more(more) {}

    virtual std::vector<Selectable> GetSelectables() const = 0;
    /// What is in use; empty when nothing is.
    virtual std::string GetChosen() const = 0;
    virtual void ShowModel(const Selectable& choice) = 0;
    virtual void Take(const std::string& id) = 0;
    virtual void Buy(const std::string& /*id*/) {}
    /// The other button.
    virtual void DoMore(const std::string& /*id*/) {}

    /// With what is true now.
    void Refresh();
    /// When it is shown next, in place of what is in use.
    void SelectNext(const std::string& id) { _toSelect = id; }

private:
    void Select(size_t place);
    void ShowSelected();

    shell::IUiSoundController& _sounds;
    const char* _screen;
    const char* _card;
    const char* _more;
    std::vector<Selectable> _choices;
    std::string _selected;
    std::string _toSelect;
};

/// What has its price in the shop, and is asked for again when its buyer comes back from the bank.
class Reopening final {
public:
    explicit Reopening(platform::Host& host) : _host(host) {}

    void Leave(std::function<void()> ask) { _ask = std::move(ask); }
    /// Windows can't open while another is being shown.
    void ComeBack(core::Lifetime& shown) {
        if (_ask) {
            _host.Scheduler().NextFrame(shown, std::exchange(_ask, {}));
        }
    }

private:
    platform::Host& _host;
    std::function<void()> _ask;
};

} // namespace menu
