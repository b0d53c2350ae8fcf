#pragma once

#include "core/mediation/Updatables.h"
#include "menu/MainWindow.h"
#include "menu/Pieces.h"
#include "net/session/MatchSearch.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

namespace menu {

class SearchWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    Stack& card = AddCard(window, CardWidth::Wide, false);
    Text& caption = AddLabel(card, "Windows/Search", TextOf(Style::Heading));
    Text& message = AddLabel(card, "", {.size = Style::Body, .wraps = true});
    Stack& buttons = AddButtonRow(card);
    Button& cancel = LeadingBack(AddRowButton(buttons, "Windows/Cancel"));
    Button& retry = AddRowButton(buttons, "Windows/Disconnected.Retry", "undo", ButtonKind::Main);
};

/// Stands while a server looks for a match, until the match is loaded. Whoever opens it says what is wanted.
class SearchWindowPresenter final
    : public core::Extends<shell::AWindowPresenter<SearchWindowView>, shell::IOpen<net::MatchWish>, shell::IPopUp> {
public:
    SearchWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows, net::MatchSearch& search,
                          core::Scheduler& scheduler)
        : Extends(canvas), _windows(windows), _search(search), _scheduler(scheduler) {}

    void Open(const net::MatchWish& wish) override { _wish = wish; }
    void Subscribe() override;

private:
    void Search();
    void ShowPlace();

    shell::WindowsController& _windows;
    net::MatchSearch& _search;
    core::Scheduler& _scheduler;
    net::MatchWish _wish;
    core::Lifetime _watching; // the place in the queue
};

/// What whoever started the program wants to play online at once. Mode Unknown means the one that was chosen last.
struct WishedMatch {
    std::optional<net::MatchWish> Wish;
};

/// Looks for it once, as soon as the menu is there.
class WishedMatchFinder final : public core::Implements<core::IUpdatable> {
public:
    WishedMatchFinder(WishedMatch* wished, shell::WindowsController& windows,
                      const game::IGameModeSettingsStorage& choice)
        : _wished(wished), _windows(windows), _choice(choice) {}

    void Update(float) override {
        if (!_wished || !_wished->Wish || !_windows.WindowIsOnTop<MainWindowPresenter>()) {
            return;
        }
        net::MatchWish wish = *std::exchange(_wished->Wish, std::nullopt);
        if (wish.GameMode == game::EGameMode::Unknown) {
            wish.GameMode = _choice.SelectedGameMode();
            wish.GameSubMode = _choice.SelectedGameSubMode();
        }
        _windows.Window<SearchWindowPresenter, net::MatchWish>().Open(wish);
    }

private:
    WishedMatch* _wished; // null where nobody can have one
    shell::WindowsController& _windows;
    const game::IGameModeSettingsStorage& _choice;
};

} // namespace menu
