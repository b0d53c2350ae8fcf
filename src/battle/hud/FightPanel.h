/*
 * Declares the widgets around the crosshair, the list of deaths, and the presenter that drives
 * both. The view owns a fixed set of widgets, built once and then switched on and off, so nothing
 * is created during a fight. The presenter listens to signals on deaths, damage, aim and quick
 * attacks, keeps their outcome in a few fields, and brings it into the view in Update. DamageMark
 * runs its own countdown, while the presenter keeps the age of each death for the rows.
 */
#pragma once

#include "battle/cameras/Cameras.h"
#include "battle/hud/Pieces.h"
#include "battle/players/LocalPlayer.h"
#include "battle/players/TeamStyles.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "platform/host/Host.h"
#include "players/registry/Players.h"
#include "players/signals/PlayerListeners.h"
#include "shell/resources/Icons.h"
#include "weapons/Aiming.h"
#include "weapons/TargetCapture.h"
#include "weapons/WeaponSignals.h"

namespace battle {

/// Points from the middle to where a blow came from.
class DamageMark {
public:
    explicit DamageMark(platform::Parent parent);

    void Begin(const core::Vector3& source);
    void Update(const platform::SceneObject& camera, float deltaSeconds);
    // Only ends the countdown; the mark disappears with the next Update.
    void End() { _secondsLeft = 0; }
    float SecondsLeft() const { return _secondsLeft; }

private:
    // The widgets belong to the panel's tree, and these references must not outlive it.
    Rectangle& _pivot;
    core::Vector3 _source;
    float _secondsLeft = 0;
};

/// Who killed whom, and with what.
class DeathRow {
public:
    explicit DeathRow(platform::Parent parent);

    // Holds finished words and colours, not ids, so a row can still be shown after the players
    // have left.
    struct Event {
        Words killer;
        Words victim;
        Color killerInk;
        Color victimInk;
        Sprite weapon;
    };
    void Show(const Event& event);
    void Hide() const { _row.Object().SetActive(false); }

private:
    Stack& _row;
    Stack& _ground;
    Text& _killer;
    Image& _weapon;
    Text& _victim;
};

class FightPanelView final : public shell::APanelView {
public:
    // Runs after the initialisers below, so cross already exists when its arms are added.
    explicit FightPanelView(Rectangle& panel);

    Rectangle& cross = AddRectangle(panel, "Cross", Placement::Middle({0, 0}));
    Image& dot = AddImage(panel, Placement::Middle({4, 4}), Sprite::Round(2));
    Image& hit = AddImage(panel, Placement::Middle({34, 34}), Sprite::Symbol("close"));
    Note killed{panel, Placement::Middle({}, {0, -150}), Style::Body}; // below all whom one may aim at next
    // Four blows can be shown at once; the presenter reuses the mark that is nearest its end.
    std::array<DamageMark, 4> damageMarks{DamageMark(panel), DamageMark(panel), DamageMark(panel), DamageMark(panel)};

    Text& aimedName = AddReadOut(panel, Placement::Middle({300, 24}, {0, -62}), Style::Small);
    Image& aimedHealth = AddBar(panel, Placement::Middle({110, 6}, {0, -80}), Style::Bad);

    Text& strike = AddReadOut(panel, Placement::Middle({200, 24}, {0, -34}), Style::Small);

    Stack& deaths = AddStack(panel, Placement::At({1, 1}, {420, 0}, {-24, -16}), Direction::Down, 4);
    // Must stay below deaths, the stack into which each row is put. The first row shows the latest
    // death.
    std::array<DeathRow, 5> deathRows{DeathRow(deaths), DeathRow(deaths), DeathRow(deaths), DeathRow(deaths),
                                      DeathRow(deaths)};
};

/// Where one aims and whom one hits, who hits back and from where; and who killed whom.
class FightPanelPresenter final
    : public core::Extends<AHudPanelPresenter<FightPanelView, EPanelType::CrosshairPanel>, core::IUpdatable,
                           players::IPlayerDeadListener, players::IPlayerDamageListener,
                           weapons::IDamageableRaycastListener, weapons::IQuickAttackListener> {
public:
    FightPanelPresenter(shell::CanvasProvider& canvas, core::EntitiesContext& entities,
                        const ILocalPlayerProvider& localPlayer, const ITeamColorStyleProvider& styles,
                        const IMainCameraProvider& camera, const shell::IIconsDatabase& icons,
                        const weapons::ITargetCaptureController& capture, platform::Host& host)
        : Extends(canvas),
          _entities(entities),
          _localPlayer(localPlayer),
          _styles(styles),
          _camera(camera),
          _icons(icons),
          _capture(capture),
          _host(host) {}

    void Update(float deltaTime) override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    void OnDamageApplied(const players::PlayerDamageSignal& signal) override;
    void OnDamageableUnderRay(core::EntityId playerId, core::EntityId damageableId, float distance) override;
    void OnDamageableExitRay(core::EntityId playerId, core::EntityId damageableId) override;
    // Merely noted here; ShowAim puts the hint on the screen, and only for a living player.
    void OnQuickAttackStateChanged(const weapons::QuickAttackSignal& signal) override { _canStrike = signal.CanHit; }

private:
    // Keeps the event with its age, as a row knows nothing of time.
    struct Death {
        DeathRow::Event event;
        float seconds = 0; // since then
    };

    void ShowAim(bool isAlive, float deltaTime);
    void ShowAimedAt();
    void ShowDeaths(float deltaTime);
    void MarkLockedOn() const;

    core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    const ITeamColorStyleProvider& _styles;
    const IMainCameraProvider& _camera;
    const shell::IIconsDatabase& _icons;
    const weapons::ITargetCaptureController& _capture;
    platform::Host& _host;
    // Empty if the player aims at nobody. It may name something that is no player, which
    // ShowAimedAt sorts out.
    core::EntityId _aimedAt;
    // Starts beyond the 0.25 s for which a hit is shown, so that no mark appears at the start.
    float _hitSeconds = 1;  // since one last hurt somebody
    // Starts beyond both the 0.8 s of the mark and the 1.8 s of the name, for the same reason.
    float _killSeconds = 9; // since one last killed somebody
    bool _canStrike = false;
    // Must keep this order: the rows take their deaths by index from the front.
    std::vector<Death> _deaths; // the latest first
};

} // namespace battle
