#pragma once

#include "battle/hud/markers/CharacterDeathIndicators.h"
#include "core/math/CustomCurve.h"
#include "core/random/Random.h"

namespace battle {

/// Curves run over the life of a number, from 0 to 1.
struct DamagePopupSettings {
    core::CustomCurve Position = core::CustomCurve::Lines({{0, 0}, {0.25f, 0.55f}, {1, 1}});
    float PositionMultiplier = 62; // units that it rises
    core::CustomCurve FontSize = core::CustomCurve::Lines({{0, 0.8f}, {0.08f, 1.5f}, {0.25f, 1}, {1, 1}});
    core::CustomCurve Alpha = core::CustomCurve::Lines({{0, 1}, {0.5f, 1}, {1, 0}});
    float SizeDeltaFactor = 0.01f; // that it shrinks with each metre
    float LeastSize = 0.75f;
    float Duration = 1;        // seconds
    int32_t RandomRadius = 25; // units aside, so that two are told apart
};

/// How much one has hurt somebody, rising from there.
class DamagePopupView final : public WorldPositionToScreen {
public:
    explicit DamagePopupView(Rectangle& area) : WorldPositionToScreen(area, {.Height = 1.5f}) {}

    void Begin(int32_t damage, const Color& color, platform::Vector2 aside);
    void Update(float deltaTime);
    bool IsOver() const { return _seconds >= settings.Duration; }

    DamagePopupSettings settings;

private:
    void OnPlaced() override;

    Text& _damage = AddReadOut(area, Placement::Middle({120, 36}), Style::Heading);
    platform::Vector2 _aside;
    float _seconds = 0; // since the hit
};

/// Shows what the local player's hits do.
class DamagePopupHandler final : public core::Implements<core::IUpdatable, players::IPlayerDamageListener> {
public:
    DamagePopupHandler(CharacterDeathIndicatorsPanelPresenter& panel, WorldPositionToScreenDatabase& markers,
                       const ILocalPlayerProvider& localPlayer)
        : _popups(markers, panel.view->panel), _localPlayer(localPlayer) {}

    void Update(float deltaTime) override;
    void OnDamageApplied(const players::PlayerDamageSignal& signal) override;

private:
    WorldPositionToScreenPool<DamagePopupView> _popups;
    const ILocalPlayerProvider& _localPlayer;
    core::Random _random{1}; // only for the eye
};

} // namespace battle
