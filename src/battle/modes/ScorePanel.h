#pragma once

#include "battle/hud/HudStyle.h"
#include "battle/players/LocalPlayer.h"
#include "battle/players/TeamStyles.h"
#include "core/mediation/Updatables.h"
#include "match/GameModesConfig.h"
#include "match/LocalTeam.h"
#include "match/MatchStatus.h"
#include "platform/ui/Animators.h"
#include "players/registry/Players.h"

// HUD panels for modes in which two sides compete for points.

namespace battle {

/// The time left in minutes and seconds. Hidden while no time limit is running.
class MatchClock {
public:
    explicit MatchClock(platform::Parent parent, float width = 104, float left = 0);

    /// Shows the seconds left, or hides the digits if `seconds` is negative. `keepsBackground` keeps the background for
    /// other content.
    void Show(int32_t seconds, bool keepsBackground = false);

    Rectangle& background;

private:
    Text& _minutes;
    Text& _seconds;
    std::optional<int32_t> _known;
};

/// Shows the last few seconds in large digits, each of which fades out.
class LargeCountdown final : public platform::AAnimator {
public:
    static constexpr int32_t StartsAt = 5; // seconds left when the countdown appears

    /// Shows one of the last seconds. Ignores larger numbers, and the same number twice in a row.
    void Show(int32_t seconds);
    void OnDisabled() override;

private:
    core::Routine Fade();

    int32_t _previousSecond = -99;
};

/// A score as a number, and as a bar that fills up to the limit.
class TeamScore {
public:
    enum class Side { Left, Right }; // relative to the clock

    TeamScore(platform::Parent parent, Side side);

    void SetScore(int32_t score, int32_t limit, const Color& color);

private:
    Image& _background;
    NumberText _score;
    platform::ProgressImage& _progress;
    std::optional<std::pair<int32_t, int32_t>> _known;
};

class DeathmatchGameInfoWithLimitsPanelView : public shell::APanelView {
public:
    using APanelView::APanelView;

    struct Score {
        int32_t points = 0;
        Color color;
    };

    void SetTime(int32_t seconds);
    /// Shows both scores. Without a limit, the higher score fills its bar.
    void SetTeamScore(const Score& ally, const Score& enemy, int32_t limit);
    void SetTeamScore(const match::MatchStatus& matchStatus, int32_t limit, const ILocalPlayerTeamProvider& teams,
                      const ITeamColorStyleProvider& styles);

    MatchClock clock{panel};
    TeamScore ally{panel, TeamScore::Side::Left};
    TeamScore enemy{panel, TeamScore::Side::Right};
    Text& rivalsName = AddHudText(panel, Placement::At({0.5f, 1}, {184, 24}, {150, -62}), Style::Small);
    LargeCountdown& largeCountdown =
        AddHudText(panel, Placement::At({0.5f, 1}, {120, 84}, {0, -HudStyle::GoalsTop + 4}), Style::Display)
            .Object()
            .Add<LargeCountdown>();
};

/// Shows the local player's team on the left and the enemy team on the right.
class DeathmatchGameInfoPanelPresenter final
    : public core::Extends<AHudPanelPresenter<DeathmatchGameInfoWithLimitsPanelView, EPanelType::MainPanel>,
                           core::IUpdatable> {
public:
    DeathmatchGameInfoPanelPresenter(shell::CanvasProvider& canvas, const match::MatchStatus& matchStatus,
                                     const ILocalPlayerTeamProvider& teams, const ITeamColorStyleProvider& styles,
                                     const match::IDeathmatchSettings& settings)
        : Extends(canvas), _matchStatus(matchStatus), _teams(teams), _styles(styles), _limit(settings.ScoreLimit()) {}

    void Update(float deltaTime) override;

private:
    const match::MatchStatus& _matchStatus;
    const ILocalPlayerTeamProvider& _teams;
    const ITeamColorStyleProvider& _styles;
    const int32_t _limit;
};

/// Shows the local player on the left and the best opponent on the right.
class SoloDeathmatchGameInfoPanelPresenter final
    : public core::Extends<AHudPanelPresenter<DeathmatchGameInfoWithLimitsPanelView, EPanelType::MainPanel>,
                           core::IUpdatable> {
public:
    SoloDeathmatchGameInfoPanelPresenter(shell::CanvasProvider& canvas, const match::MatchStatus& matchStatus,
                                         const ILocalPlayerProvider& localPlayer,
                                         const players::IProfileDatabase& profiles,
                                         const ITeamColorStyleProvider& styles,
                                         const match::IDeathmatchSettings& settings)
        : Extends(canvas),
          _matchStatus(matchStatus),
          _localPlayer(localPlayer),
          _profiles(profiles),
          _styles(styles),
          _limit(settings.ScoreLimit()) {}

    void Update(float deltaTime) override;

private:
    const match::MatchStatus& _matchStatus;
    const ILocalPlayerProvider& _localPlayer;
    const players::IProfileDatabase& _profiles;
    const ITeamColorStyleProvider& _styles;
    const int32_t _limit;
};

} // namespace battle
