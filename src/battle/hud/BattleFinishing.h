#pragma once

#include "battle/cameras/DeathCameras.h"
#include "battle/hud/HudStyle.h"
#include "battle/hud/Phases.h"
#include "match/GameplaySignals.h"
#include "match/LocalTeam.h"
#include "platform/ui/Animators.h"
#include "platform/ui/widgets/Confetti.h"
#include "shell/audio/Sounds.h"

namespace battle {

/// Animates its object like a stamp that comes down on the screen.
class StampAnimator final : public platform::AAnimator {
public:
    void Stamp();

private:
    core::Routine ComeDown();
};

class BattleFinishingPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    platform::Confetti& confetti =
        AddRectangle(panel, "Confetti", Placement::Fill()).Object().Add<platform::Confetti>();
    /// The banner's place if the player is alive: below the announcements, and above the head of the player's soldier,
    /// which the camera then shows.
    static constexpr Placement AlivePlacement{{0, 1}, {1, 1}, {0.5f, 1}, {0, -HudStyle::ResultTop}, {0, 120}};
    /// The banner's place if the player is dead: at the bottom of the screen, instead of the death card.
    static constexpr Placement DeadPlacement{{0, 0}, {1, 0}, {0.5f, 0}, {0, 30}, {0, 120}};
    Rectangle& banner = AddRectangle(panel, "Banner", AlivePlacement);
    Image& background = AddImage(banner, Placement::Fill(), Sprite::Plain(), Style::Faded(Style::Panel, 0.7f));
    Text& result = AddHudText(banner, Placement::Fill(), Style::Display + 16);
    StampAnimator& stamp = banner.Object().Add<StampAnimator>();
};

/// Shows the result of the match. If the player has just died, first gives them time to see the killer, and then
/// replaces the death card.
class BattleFinishingPanelPresenter final
    : public core::Extends<AHudPanelPresenter<BattleFinishingPanelView, EPanelType::BattleFinishingPanel>,
                           match::IGameOverListener, core::IDisposable> {
public:
    BattleFinishingPanelPresenter(shell::CanvasProvider& canvas, const match::ILocalPlayerTeamProvider& teams,
                                  shell::IUiSoundController& sounds, const IRespawnCameraController& deaths,
                                  const players::ICharacterDatabase& characters,
                                  const ILocalPlayerProvider& localPlayer, core::Scheduler& scheduler,
                                  IPanelsFsm& phases)
        : Extends(canvas),
          _teams(teams),
          _sounds(sounds),
          _deaths(deaths),
          _characters(characters),
          _localPlayer(localPlayer),
          _scheduler(scheduler),
          _phases(phases) {
        Hide();
    }

    void OnGameOver(const match::GameOverSignal& signal) override;
    void Show(match::ERoundResult result);
    /// Shows that the match was cut short.
    void ShowCut() { Show("Windows/Battle.Cut", Style::TextColor, shell::EUiAudioClipKind::DrawMatch); }
    void Hide() { view->banner.Object().SetActive(false); }
    void Dispose() override { _wait.End(); }

private:
    void Show(const char* text, const Color& color, shell::EUiAudioClipKind sound);

    const match::ILocalPlayerTeamProvider& _teams;
    shell::IUiSoundController& _sounds;
    const IRespawnCameraController& _deaths;
    const players::ICharacterDatabase& _characters;
    const ILocalPlayerProvider& _localPlayer;
    core::Scheduler& _scheduler;
    IPanelsFsm& _phases;
    core::Lifetime _wait;
};

} // namespace battle
