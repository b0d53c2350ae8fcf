/*
 * Decides whether the rating question is due, shows it and records the answer. The pop-up turns
 * each button into one call on the data provider, which stores the version and time that its next
 * decision reads. Every answer restarts the waiting time, while only a rating or a refusal also
 * blocks the current version.
 */
#include "menu/results/RateUs.h"

#include "platform/host/WebPage.h"
#include "shell/settings/VersionText.h"

namespace menu {

namespace {

// The keys under which the answers are saved
constexpr const char* LastVersion = "RateUs.Version";
constexpr const char* Count = "RateUs.Count";
constexpr const char* Timestamp = "RateUs.Timestamp"; // hours since 1970

} // namespace

// Keeps fractions of an hour. At around 490,000 hours a float has steps of about two minutes,
// which is finer than the whole hours compared in NeedToShow.
float RateUsDataProvider::Hours() const {
    return std::chrono::duration<float, std::ratio<3600>>(_clock.UtcNow().time_since_epoch()).count();
}

bool RateUsDataProvider::NeedToShow() const {
    // Players count as new only while both values are within their limits; exceeding either one is
    // enough.
    const bool isNew = _level.Level() <= _settings.MinPlayerRank &&
                       storage::GetPlayerRounds(_statistics) <= _settings.MinPlayerBattles;
    // Counts full hours, and the comparison below is strict: with a rate of 24, 24.9 hours become
    // 24 and are too few, while 25 are enough. Without a saved time, the count starts at 0 and the
    // wait is over.
    const float hours = std::floor(Hours() - _store.GetFloat(Timestamp, 0));
    return !isNew && _store.GetString(LastVersion, "") != shell::VersionCodeHelper::GetVersion() &&
           hours > static_cast<float>(_settings.WindowsRespawnRate);
}

void RateUsDataProvider::AppRated(EPositiveEventType reason) {
    // Set before Report, because that is where the store is saved. The same goes for the version
    // here and in Discard.
    _store.SetInt(Count, _store.GetInt(Count, 0) + 1);
    _store.SetString(LastVersion, shell::VersionCodeHelper::GetVersion());
    Report("yes", reason);
}

void RateUsDataProvider::Discard(EPositiveEventType reason) {
    _store.SetString(LastVersion, shell::VersionCodeHelper::GetVersion());
    Report("closed", reason);
}

void RateUsDataProvider::Later(EPositiveEventType reason) {
    // Leaves the saved version alone, so only the waiting time delays the next question.
    Report("later", reason);
}

void RateUsDataProvider::Report(const char* result, EPositiveEventType reason) {
    std::string why = core::ToText(reason);
    // Takes an unsigned char because std::tolower is undefined for negative values. LevelUp
    // becomes "levelup".
    std::ranges::transform(why, why.begin(), [](unsigned char letter) { return std::tolower(letter); });
    _store.SetFloat(Timestamp, Hours());
    _store.Save();
    _analytics.Create("rateUs").SetParameter("rate_result", result).SetParameter("show_reason", why).Flush(true);
}

// Static, because it runs in the initializer of `stars`, before the view's later members exist.
std::array<RateUsStarView*, 5> RateUsPopUpView::AddStars(Stack& card) {
    constexpr float Side = 64;
    Stack& row = platform::AddWideRow(card, Placement::Middle({0, Side}));
    row.alignment = 0.5f;
    std::array<RateUsStarView*, 5> stars{};
    for (RateUsStarView*& star : stars) {
        platform::Rectangle& area = platform::AddRectangle(row, "Star", Placement::Middle({Side, Side}));
        area.isTouchable = true;
        star = &area.Object().Add<RateUsStarView>();
        star->isSelectedLast = true;
    }
    return stars;
}

void RateUsPopUpView::ShowStars(size_t count) {
    for (size_t i = 0; i < stars.size(); ++i) {
        stars[i]->SetActivate(i < count);
    }
}

void RateUsPopUpPresenter::Open(platform::Parent window, EPositiveEventType reason, std::function<void()> onAnswered) {
    Attach(window);
    view->ShowStars(0);
    for (size_t i = 0; i < view->stars.size(); ++i) {
        // Pressing the third star, at index 2, fills three. The number only affects the display
        // and isn't passed to any answer.
        view->stars[i]->OnClick.Subscribe(subscribed, [this, i] { view->ShowStars(i + 1); });
    }
    const auto listen = [&](Button& button, std::function<void()> answer) {
        button.OnClick.Subscribe(subscribed, [this, answer = std::move(answer), onAnswered] {
            const auto steps = {answer, onAnswered}; // copied, because ending the subscriptions destroys this lambda
            // The pop-up is gone before the steps run, and the answer is recorded before
            // `onAnswered` is called.
            Detach();
            Unsubscribe();
            for (const auto& step : steps) {
                step();
            }
        });
    };
    listen(view->rate, [this, reason] {
        platform::OpenWebPage(_pages.StorePage);
        _answers.AppRated(reason);
    });
    listen(view->later, [this, reason] { _answers.Later(reason); });
    listen(view->close, [this, reason] { _answers.Discard(reason); });
}

} // namespace menu
