#pragma once

#include "core/time/DateTime.h"
#include "menu/Widgets.h"
#include "meta/levels/Levels.h"
#include "reports/Analytics.h"
#include "shell/connection/ConnectionSettings.h"
#include "shell/settings/RateUsSettings.h"
#include "shell/windows/WindowBases.h"
#include "storage/IDataService.h"
#include "storage/Statistics.h"

#include <array>

namespace menu {

using shell::RateUsSettings;

/// The achievement that makes this a good moment to ask for a rating.
enum class EPositiveEventType { LevelUp, Place1, Place2 };
BOOST_DESCRIBE_ENUM(EPositiveEventType, LevelUp, Place1, Place2)

/// Decides when to ask for a rating, and stores the answers. After a rating or a refusal, players aren't asked again
/// until there is a new version of the game.
class RateUsDataProvider final {
public:
    RateUsDataProvider(const meta::IPlayerLevelController& level, const storage::IStatistics& statistics,
                       const RateUsSettings& settings, storage::IDataService& store,
                       const core::IDateTimeProvider& clock, reports::IAnalytics& analytics)
        : _level(level),
          _statistics(statistics),
          _settings(settings),
          _store(store),
          _clock(clock),
          _analytics(analytics) {}

    bool NeedToShow() const;

    // Each of these records one of the player's possible answers.
    void AppRated(EPositiveEventType reason);
    void Discard(EPositiveEventType reason);
    /// Postpones the answer. The player may be asked again in this version.
    void Later(EPositiveEventType reason);

private:
    float Hours() const;
    void Report(const char* result, EPositiveEventType reason);

    const meta::IPlayerLevelController& _level;
    const storage::IStatistics& _statistics;
    const RateUsSettings& _settings;
    storage::IDataService& _store;
    const core::IDateTimeProvider& _clock;
    reports::IAnalytics& _analytics;
};

/// A star in the rating, either empty or full.
class RateUsStarView final : public Button {
public:
    void SetActivate(bool isFull) { _image.tint = isFull ? Style::Premium : Style::Track; }

private:
    platform::Image& _image = AddImage(*this, Placement::Fill(), platform::Sprite::Symbol("star"), Style::Track);
};

class RateUsPopUpView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    /// Fills the first `count` stars.
    void ShowStars(size_t count);

    Stack& card = AddCard(panel, CardWidth::Wide);
    Text& title = AddLabel(card, "Windows/RateUs", TextOf(Style::Heading, platform::Align::Middle), Style::Accent);
    std::array<RateUsStarView*, 5> stars = AddStars(card);
    Text& message = AddLabel(card, "Windows/RateUs.Message",
                             {.size = Style::Body, .align = platform::Align::Middle, .wraps = true});
    Stack& buttons = AddButtonRow(card);
    Button& close = AsBackButton(AddRowButton(buttons, "Windows/RateUs.No"));
    Button& later = AddRowButton(buttons, "Windows/RateUs.Later");
    Button& rate = AddRowButton(buttons, "Windows/RateUs.Yes", {}, ButtonKind::Main);

private:
    static std::array<RateUsStarView*, 5> AddStars(Stack& card);
};

/// Asks happy players to rate the game on its store page. Never asks if there is no such page.
class RateUsPopUpPresenter final : public core::Extends<shell::APanelPresenter<RateUsPopUpView>> {
public:
    RateUsPopUpPresenter(shell::CanvasProvider& canvas, RateUsDataProvider& answers, const shell::SocialSettings& pages)
        : Extends(canvas), _answers(answers), _pages(pages) {
        view->rate.isDefaultButton = false; // a player who presses Enter to continue doesn't want to open a web page
    }

    bool NeedToOpen() const { return !_pages.StorePage.empty() && _answers.NeedToShow(); }
    /// Shows the question on top of `window`. Calls `onAnswered` after any answer.
    void Open(platform::Parent window, EPositiveEventType reason, std::function<void()> onAnswered);

private:
    RateUsDataProvider& _answers;
    const shell::SocialSettings& _pages;
};

} // namespace menu
