#pragma once

#include "battle/hud/markers/CharacterDeathIndicators.h"
#include "core/math/CustomCurve.h"

namespace battle {

/// The appearance of damage numbers. The x axis of each curve is the elapsed fraction of Duration.
struct DamagePopupSettings {
    core::CustomCurve Position = core::CustomCurve::Lines({{0, 0}, {0.25f, 0.55f}, {1, 1}});
    float PositionMultiplier = 62; // height to which the number rises, in UI units
    core::CustomCurve FontSize = core::CustomCurve::Lines({{0, 0.8f}, {0.08f, 1.5f}, {0.25f, 1}, {1, 1}});
    core::CustomCurve Alpha = core::CustomCurve::Lines({{0, 1}, {0.5f, 1}, {1, 0}});
    float SizeDeltaFactor = 0.01f; // fraction of the number's size lost per metre of distance
    float MinSize = 0.75f;
    float Duration = 1;      // seconds
    float Gap = 40;          // UI units from the body to the centre of the closest number
    float RandomRadius = 25; // random offset in UI units, to keep several numbers apart
};

/// A number that shows the damage of a hit. It rises next to the body, so that it doesn't cover the target.
class DamagePopupView final : public WorldPositionToScreen {
public:
    explicit DamagePopupView(Rectangle& area);

    void SetDamage(int32_t damage, const Color& color);
    void Update(float deltaTime);
    bool IsOver() const { return _seconds >= settings.Duration; }

    DamagePopupSettings settings;

private:
    void OnPlaced() override;

    Text& _damage = AddHudText(area, Placement::Middle({120, 36}), Style::Heading);
    platform::Vector2 _offset; // random, chosen once per view
    float _seconds = 0;        // since the hit
};

/// Shows the damage that the local player deals.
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
};

} // namespace battle
