/*
 * Announces the end of a match with a banner that drops onto the screen like a stamp, along with a
 * sound, and confetti for a win. OnGameOver waits until the death camera has finished, then either
 * reports that the match was cut short or looks up text, colour and sound for the result.
 */
#include "battle/hud/BattleFinishing.h"

namespace battle {

void StampAnimator::Stamp() {
    Play(ComeDown());
}

core::Routine StampAnimator::ComeDown() {
    constexpr float FallSeconds = 0.16f;
    constexpr float RestSeconds = 0.22f;
    constexpr float StartScale = 2.2f;
    // The animation steps refer to this function and to the area, which stay alive in the
    // coroutine while it is suspended.
    const auto scale = [this](float size) { Object().SetLocalScale({size, size, 1}); };
    auto& area = Object().Get<Rectangle>();
    // Shrinks from 2.2 to 0.9 while fading in; halfway through the eased range the scale is 1.55
    // and the opacity 0.5.
    co_await core::Tween(FallSeconds, core::Ease::InQuad, [&](float part) {
        scale(std::lerp(StartScale, 0.9f, part));
        area.alpha = part;
    });
    // Grows back from 0.9 to 1. The easing overshoots, so the banner gets slightly too large
    // before it settles.
    co_await core::Tween(RestSeconds, core::Ease::OutBack, [&](float part) { scale(std::lerp(0.9f, 1.0f, part)); });
}

void BattleFinishingPanelPresenter::OnGameOver(const match::GameOverSignal& signal) {
    // The signal is copied, because the function may run seconds after this call has returned.
    const auto show = [this, signal] {
        signal.GameOverType == match::EGameOverType::Cut ? ShowCut() : Show(_teams.GetRoundResult(signal.WinnerTeam));
    };
    if (const float seconds = _deaths.DeathSecondsLeft(); seconds > 0) {
        _scheduler.After(_wait, seconds, show);
    } else {
        show();
    }
}

void BattleFinishingPanelPresenter::Show(match::ERoundResult result) {
    using match::ERoundResult;
    using enum shell::EUiAudioClipKind;
    const struct {
        ERoundResult result;
        const char* text;
        Color color;
        shell::EUiAudioClipKind sound;
    } rows[] = {{ERoundResult::Win, "Windows/Battle.Victory", Style::Accent, WinMatch},
                {ERoundResult::Lose, "Windows/Battle.Defeat", Style::Bad, LoseMatch},
                {ERoundResult::Draw, "Windows/Battle.Draw", Style::TextColor, DrawMatch}};
    for (const auto& row : rows) {
        if (row.result == result) {
            Show(row.text, row.color, row.sound);
            // The view may be missing, in which case the other overload has shown nothing and
            // played no sound.
            if (view && result == ERoundResult::Win) {
                view->confetti.Throw();
            }
            return;
        }
    }
    core::Logger::LogError("There is no text for the match result {0}", result);
}

void BattleFinishingPanelPresenter::Show(const char* text, const Color& color, shell::EUiAudioClipKind sound) {
    if (view) {
        using View = BattleFinishingPanelView;
        const auto* self = _characters.TryGet(_localPlayer.EntityId());
        // A local player without a character, such as a spectator, counts as not dead and gets the
        // placement for the living.
        const bool isDead = self && IsDead(*self);
        if (isDead) {
            _phases.Switch(EPanelsFsmState::GameOver);
        }
        view->banner.placement = isDead ? View::DeadPlacement : View::AlivePlacement;
        view->result.Set(text);
        view->result.color = color;
        view->banner.Object().SetActive(true);
        view->stamp.Stamp();
        _sounds.Play(sound);
    }
}

} // namespace battle
