#pragma once

#include "battle/cameras/DeathCameras.h"
#include "battle/hud/Phases.h"
#include "battle/players/LocalPlayer.h"
#include "battle/players/TeamStyles.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "platform/ui/Animators.h"
#include "players/character/Character.h"
#include "players/signals/PlayerListeners.h"

namespace battle {

/// Clears the screen when the local player dies, and brings back what one plays with at the return.
class RespawnPanelController final
    : public core::Implements<IRespawnPanelController, players::IPlayerDeadListener, players::IPlayerEnableListener> {
public:
    RespawnPanelController(IPanelsFsm& panels, const ILocalPlayerProvider& localPlayer)
        : _panels(panels), _localPlayer(localPlayer) {}

    void Activate(EPanelsFsmState phaseOfLife) override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;

private:
    IPanelsFsm& _panels;
    const ILocalPlayerProvider& _localPlayer;
    std::optional<EPanelsFsmState> _phaseOfLife; // nothing until one plays
    bool _isDead = false;
};

class RespawnPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    Image& flash = AddImage(panel, Placement::Fill(), Sprite::Plain());
    platform::ImageFlashAnimator& flashAnimator = flash.Object().Add<platform::ImageFlashAnimator>();
    Rectangle& container = AddRectangle(panel, "Container", Placement::Fill());
    Image& topCurtain =
        AddImage(container, Placement::Top(0), Sprite::Plain(), {CurtainColor, Style::Faded(CurtainColor, 0)});
    Image& bottomCurtain =
        AddImage(container, Placement::Bottom(0), Sprite::Plain(), {Style::Faded(CurtainColor, 0), CurtainColor});
    Text& killerName = AddReadOut(container, Placement::Bottom(40, 0, 70), Style::Heading);
    Text& cause = AddReadOut(container, Placement::Bottom(26, 0, 42), Style::Body);
    Text& timer = AddReadOut(container, Placement::Bottom(26, 0, 14), Style::Body, Align::Middle, Style::Accent);

    /// A flash over the own body, then two curtains beside the killer, and how long it takes.
    void Animate(const DeathCameraSettings& settings);
    void OnUpdate(float deltaSeconds) override;

private:
    static constexpr Color CurtainColor{0.01f, 0.015f, 0.03f, 0.92f};

    DeathCameraSettings _settings;
    float _seconds = 0; // since the flash began
};

/// Who did it, and when one returns.
class RespawnPanelPresenter final
    : public core::Extends<AHudPanelPresenter<RespawnPanelView, EPanelType::RespawnPanel>, core::IUpdatable,
                           players::IPlayerDeadListener, players::IPlayerEnableListener> {
public:
    RespawnPanelPresenter(shell::CanvasProvider& canvas, core::EntitiesContext& entities,
                          const ILocalPlayerProvider& localPlayer, const ITeamColorStyleProvider& styles,
                          const DeathCameraSettings& settings, const KillCameraController& camera)
        : Extends(canvas),
          _entities(entities),
          _localPlayer(localPlayer),
          _styles(styles),
          _settings(settings),
          _camera(camera) {}

    void Subscribe() override;
    void Update(float deltaTime) override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;

private:
    /// With what, from where, and how close it was.
    Words CauseOf(const players::PlayerDeadSignal& signal) const;
    /// Says who is seen once that is somebody else than the killer.
    void TellWhomOneSees();

    core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    const ITeamColorStyleProvider& _styles;
    const DeathCameraSettings& _settings;
    const KillCameraController& _camera;
    core::EntityId _killer;
    core::EntityId _seen;     // whom the words are about
    bool _isAnimated = false; // this death; the panel may come and go meanwhile
    int32_t _secondsShown = -1;
};

} // namespace battle
