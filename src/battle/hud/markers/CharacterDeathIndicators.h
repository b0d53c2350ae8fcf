/*
 * Declares a marker for deaths out of sight and the presenter that owns a pool of them. The
 * presenter reacts to death signals by starting a marker for the victim's entity, then updates and
 * removes markers every frame. A marker only knows its look and its remaining time; whether it is
 * still wanted is decided by the presenter.
 */
#pragma once

#include "battle/hud/markers/WorldPositionToScreen.h"
#include "battle/players/CameraVision.h"
#include "battle/players/TeamStyles.h"
#include "players/signals/PlayerListeners.h"

namespace battle {

struct CharacterDeathIndicatorSettings {
    // At 0.015 per metre, a marker has lost 0.3 of its size at 20 metres, which is where MinSize
    // takes over.
    float SizeDeltaFactor = 0.015f; // fraction of the marker's size lost per metre of distance
    float MinSize = 0.7f;
};

/// Marks where a player has died out of sight.
class CharacterDeathIndicatorView final : public WorldPositionToScreen {
public:
    explicit CharacterDeathIndicatorView(Rectangle& area)
        : WorldPositionToScreen(area, {.VisibilityType = EPointVisibility::BehindObstacle}) {}

    // Must be called whenever a marker is taken from the pool: it replaces the look and the
    // remaining time of the previous use.
    void Begin(const TeamUiStyle& team, float seconds);
    void Update(float deltaTime) { _secondsLeft -= deltaTime; }
    bool IsOver() const { return _secondsLeft <= 0; }

    CharacterDeathIndicatorSettings settings;

private:
    // Static because it runs as a member initialiser, before the marker is fully constructed.
    static Image& AddFlicker(Rectangle& area);
    void OnPlaced() override;

    // The images are created in this order, so the flicker has to come first to lie behind the
    // skull.
    Image& _flicker = AddFlicker(area);
    Image& _skull = AddImage(area, Placement::Middle({28, 28}), Sprite::Symbol("skull"));
    Image& _pointer = AddImage(area, Placement::Middle({16, 16}, {0, -31}), Sprite::Symbol("down"));
    // Zero means over, so a marker that never got a Begin is removed at the next update.
    float _secondsLeft = 0;
};

/// Temporarily marks the places where players have died out of sight.
class CharacterDeathIndicatorsPanelPresenter final
    : public core::Extends<AHudPanelPresenter<MarkersPanelView, EPanelType::CharacterDeathIndicatorsPanel>,
                           core::IUpdatable, players::IPlayerDeadListener> {
public:
    // The pool takes `view->panel`, which relies on the base class having been constructed with
    // the canvas first. The other arguments are kept by reference and must outlive the presenter.
    CharacterDeathIndicatorsPanelPresenter(shell::CanvasProvider& canvas, WorldPositionToScreenDatabase& markers,
                                           const players::ICharacterDatabase& characters,
                                           const ILocalPlayerProvider& localPlayer,
                                           const ILocalPlayerCameraVisibilityProvider& visibility,
                                           const ITeamColorStyleProvider& styles, const UiSettings& settings)
        : Extends(canvas),
          _marks(markers, view->panel),
          _characters(characters),
          _localPlayer(localPlayer),
          _visibility(visibility),
          _styles(styles),
          _settings(settings) {}

    void Update(float deltaTime) override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;

private:
    // Keyed by the dead player's entity, which Update uses through TargetId to look up the
    // character again.
    WorldPositionToScreenPool<CharacterDeathIndicatorView> _marks;
    const players::ICharacterDatabase& _characters;
    const ILocalPlayerProvider& _localPlayer;
    const ILocalPlayerCameraVisibilityProvider& _visibility;
    const ITeamColorStyleProvider& _styles;
    const UiSettings& _settings;
};

} // namespace battle
