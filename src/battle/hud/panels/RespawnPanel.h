#pragma once

#include "battle/announcements/Announcements.h"
#include "battle/cameras/DeathCameras.h"
#include "battle/hud/Phases.h"
#include "battle/hud/screen/ScreenFeedback.h"
#include "battle/players/LocalPlayer.h"
#include "battle/players/TeamStyles.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "match/MatchStatus.h"
#include "players/character/Character.h"
#include "players/signals/PlayerListeners.h"
#include "shell/resources/Icons.h"

namespace battle {

/// Shows the respawn panel when the local player dies, and the panels for playing after the respawn.
class RespawnPanelController final
    : public core::Implements<IRespawnPanelController, players::IPlayerDeadListener, players::IPlayerEnableListener> {
public:
    RespawnPanelController(IPanelsFsm& panels, const ILocalPlayerProvider& localPlayer)
        : _panels(panels), _localPlayer(localPlayer) {}

    void Activate(EPanelsFsmState gameplayPhase) override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;

private:
    IPanelsFsm& _panels;
    const ILocalPlayerProvider& _localPlayer;
    std::optional<EPanelsFsmState> _gameplayPhase; // nullopt until play begins
    bool _isDead = false;
};

class RespawnPanelView final : public shell::APanelView {
public:
    explicit RespawnPanelView(Rectangle& panel) : APanelView(panel) { cause.style.shrinks = true; }

    Glow wound{panel, Color{0.5f, 0.02f, 0.02f, 0.6f}, 220};
    Image& topCurtain =
        AddImage(panel, Placement::Top(0), Sprite::Plain(), {CurtainColor, Style::Faded(CurtainColor, 0)});
    Image& bottomCurtain =
        AddImage(panel, Placement::Bottom(0), Sprite::Plain(), {Style::Faded(CurtainColor, 0), CurtainColor});
    /// The player that the camera follows instead of the dead killer.
    Text& spectated = AddHudText(panel, Placement::At({0.5f, 0}, {760, 28}, {0, 150}), Style::Body, Align::Middle);
    Rectangle& card = AddHudBackground(panel, Placement::At({0.5f, 0}, {760, 116}, {0, 22}));
    Image& weapon = AddImage(card, Placement::Left(96, 10, 12), Sprite::Symbol("skull"));
    Text& killerName = AddHudText(card, Placement::Inside(122, 8, 14, 66), Style::Heading, Align::Start);
    Text& cause = AddHudText(card, Placement::Inside(122, 48, 14, 40), Style::Body, Align::Start);
    /// The time until the respawn, or the reason why the match is over.
    Text& timer = AddHudText(card, Placement::Inside(122, 78, 14, 10), Style::Body, Align::Start, Style::Accent);

    /// Starts the animation: the edges of the screen turn red, then two curtains close in on the killer. The card with
    /// the killer's name is visible at once.
    void Animate(const DeathCameraSettings& settings);
    void OnUpdate(float deltaSeconds) override;

private:
    static constexpr Color CurtainColor{0.01f, 0.015f, 0.03f, 0.92f};

    DeathCameraSettings _settings;
    float _seconds = 0; // since the death
};

/// Shows who killed the player, and when the player will respawn. At the end of the match, also shows why it is over,
/// which living players see as an announcement.
class RespawnPanelPresenter final
    : public core::Extends<AHudPanelPresenter<RespawnPanelView, EPanelType::RespawnPanel>, core::IUpdatable,
                           players::IPlayerDeadListener, players::IPlayerEnableListener, core::IDisposable> {
public:
    RespawnPanelPresenter(shell::CanvasProvider& canvas, core::EntitiesContext& entities,
                          const ILocalPlayerProvider& localPlayer, const ITeamColorStyleProvider& styles,
                          const DeathCameraSettings& settings, const KillCameraController& camera,
                          const shell::IIconsDatabase& icons, const match::MatchStatus& matchStatus,
                          IAnnouncementService& announcements)
        : Extends(canvas),
          _entities(entities),
          _localPlayer(localPlayer),
          _styles(styles),
          _settings(settings),
          _camera(camera),
          _icons(icons),
          _matchStatus(matchStatus) {
        announcements.OnActivationAnnouncement.Subscribe(
            _lifetime, [this](const Announcement& announcement) { ShowEndReason(announcement); });
    }

    void Subscribe() override;
    void Update(float deltaTime) override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;
    void Dispose() override { _lifetime.End(); }

private:
    void ShowEndReason(const Announcement& announcement);
    /// Returns text with the weapon, the distance, and the killer's remaining health.
    LocalisedText CauseOf(const players::PlayerDeadSignal& signal) const;
    /// Whether the player will respawn. False after the match, and if the match will end before the respawn.
    bool WillRespawn(const players::Character& self) const;
    /// Shows the name of the player that the camera follows, once that is no longer the killer.
    void ShowSpectatedPlayer();

    core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    const ITeamColorStyleProvider& _styles;
    const DeathCameraSettings& _settings;
    const KillCameraController& _camera;
    const shell::IIconsDatabase& _icons;
    const match::MatchStatus& _matchStatus;
    core::EntityId _killer;
    core::EntityId _spectated; // the player that the camera followed when the text was last updated
    bool _isAnimated = false;  // whether this death has been animated; the panel may be hidden and shown again
    static constexpr int32_t NoRespawn = -1;
    int32_t _secondsShown = NoRespawn;
    LocalisedText _endReason;
    core::Lifetime _lifetime;
};

} // namespace battle
