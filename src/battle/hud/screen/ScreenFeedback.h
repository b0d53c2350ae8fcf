#pragma once

#include "battle/hud/HudStyle.h"
#include "battle/hud/screen/Fader.h"
#include "battle/hud/screen/Vignette.h"
#include "battle/players/BodyView.h"
#include "battle/players/LocalPlayer.h"
#include "inventory/Instances.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/Bullets.h"
#include "weapons/WeaponSignals.h"

// Screen effects for hits and low health. The glows are only at the edges, and faint enough not to flicker during rapid
// fire.

namespace battle {

/// Colours of the screen effects, and their durations in seconds.
struct ScreenHighlightSettings {
    static constexpr const char* ConfigName = "ScreenHighlightSettings";
    static constexpr double MinValue = 0;

    float DamageScreenHighlightTime = 0.5f;
    Color DamageScreenHighlightColor = HudStyle::Red;
    Color HitScreenHighlightColor = HudStyle::Yellow;
    Color ShotScreenHighlightColor = HudStyle::White;
    float DamageIndicatorHighlightTime = 2.5f;
    float DamageFrameHighlightTime = 2.5f;
    float DamageStrength = 0.18f; // opacity at the edge of the screen
    float ShotStrength = 0.08f;   // opacity for effects that occur many times per second
};
BOOST_DESCRIBE_STRUCT(ScreenHighlightSettings, (),
                      (DamageScreenHighlightTime, DamageScreenHighlightColor, HitScreenHighlightColor,
                       ShotScreenHighlightColor, DamageIndicatorHighlightTime, DamageFrameHighlightTime, DamageStrength,
                       ShotStrength))

/// A coloured glow along the edges of the screen that can fade in and out.
struct Glow {
    Glow(platform::Parent parent, const Color& color, float reach);

    Vignette& frame;
    Fader& fader;
};

class DamageIndicatorPanelView final : public shell::APanelView {
public:
    explicit DamageIndicatorPanelView(Rectangle& panel);

    /// Shows where a hit came from. `hitDirection` is in eighths of a circle, clockwise from straight ahead.
    void ShowHit(int hitDirection, float indicatorFadeTime, float frameHighlightTime);

private:
    static constexpr int Directions = 8;

    Glow _damageFrame{panel, Style::Faded(HudStyle::Red, 0.28f), 80};
    std::array<Fader*, Directions> _directionsCenter{};
};

/// Shows from which side the local player was hit. The indicator doesn't move when the player turns.
class DamageIndicatorPanelPresenter final
    : public core::Extends<AHudPanelPresenter<DamageIndicatorPanelView, EPanelType::DamageIndicatorPanel>,
                           players::IPlayerDamageListener> {
public:
    DamageIndicatorPanelPresenter(shell::CanvasProvider& canvas, const IBodyViewDatabase& bodies,
                                  const ILocalPlayerProvider& localPlayer, const ScreenHighlightSettings& settings)
        : Extends(canvas), _bodies(bodies), _localPlayer(localPlayer), _settings(settings) {}

    void OnDamageApplied(const players::PlayerDamageSignal& signal) override;

private:
    const IBodyViewDatabase& _bodies;
    const ILocalPlayerProvider& _localPlayer;
    const ScreenHighlightSettings& _settings;
};

class ScreenHighlightPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    void Highlight(float fadeTime, const Color& color);

private:
    Glow _highlight{panel, HudStyle::White, 220};
};

/// Flashes the edges of the screen when the local player is hurt, except by their own attacks. With some weapons, also
/// flashes for the player's own shots and hits.
class ScreenHighlightPanelPresenter final
    : public core::Extends<AHudPanelPresenter<ScreenHighlightPanelView, EPanelType::ScreenHighlightPanel>,
                           players::IPlayerDamageListener, weapons::IWeaponAttackListener,
                           weapons::IBulletContactHandler> {
public:
    ScreenHighlightPanelPresenter(shell::CanvasProvider& canvas, const inventory::IWeaponInstancesDatabase& weapons,
                                  const ILocalPlayerProvider& localPlayer, const ScreenHighlightSettings& settings)
        : Extends(canvas), _weapons(weapons), _localPlayer(localPlayer), _settings(settings) {}

    void OnDamageApplied(const players::PlayerDamageSignal& signal) override;
    void OnWeaponAttack(const weapons::WeaponAttackSignal& signal) override;
    void OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) override;

private:
    void Highlight(float fadeTime, const Color& color, float strength);

    const inventory::IWeaponInstancesDatabase& _weapons;
    const ILocalPlayerProvider& _localPlayer;
    const ScreenHighlightSettings& _settings;
};

/// Seconds that the red border takes to adapt to each health level.
struct LowHealthSettings {
    float IndicateNormalHealthDuration = 1;
    float IndicateLowHealthDuration = 0.4f;
    float IndicateCriticalHealthDuration = 0.1f;
};

class LowHealthIndicatorPanelView final : public shell::APanelView {
public:
    explicit LowHealthIndicatorPanelView(Rectangle& panel) : APanelView(panel) { isAlwaysVisible = true; }

    void IndicateNormalHealth();
    void IndicateLowHealth();
    void IndicateCriticalHealth();

    LowHealthSettings settings;

private:
    Glow _lowHealth{panel, Style::Faded(HudStyle::Red, 0.3f), 90};
    Glow _criticalHealth{panel, Style::Faded(HudStyle::Red, 0.45f), 170};
};

/// Reddens the edges of the screen while the player's health is low, whatever else is visible.
class LowHealthIndicatorPanelPresenter final
    : public core::Extends<AHudPanelPresenter<LowHealthIndicatorPanelView, EPanelType::LowHealthIndicatorPanel>,
                           IPlayerHealthLevelChangedListener> {
public:
    using Extends::Extends;

    void OnPlayerHealthLevelChange(const LocalPlayerHealthLevelChangedSignal& signal) override;
};

} // namespace battle
