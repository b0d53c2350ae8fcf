#pragma once

#include "battle/hud/markers/CharacterDeathIndicators.h"
#include "core/math/CustomCurve.h"

namespace battle {

/// Curves run over the life of a number, from 0 to 1.
struct DamagePopupSettings {
    core::CustomCurve Position = core::CustomCurve::Lines({{0, 0}, {0.6f, 0}, {1, 1}});
    float PositionMultiplier = 30; // units that it rises
    core::CustomCurve FontSize = core::CustomCurve::Lines({{0, 1.3f}, {0.15f, 1}, {1, 1}});
    core::CustomCurve FontSizeByHits = core::CustomCurve::Lines({{0, 1}, {1, 1.4f}});
    float HitsToFullSize = 10;
    core::CustomCurve Alpha = core::CustomCurve::Lines({{0, 1}, {0.6f, 1}, {1, 0}});
    float SizeDeltaFactor = 0.01f; // that it shrinks with each metre
    float LeastSize = 0.75f;
    float Duration = 1; // seconds, from the last hit on
    float Gap = 16;     // units beside the body
};

/// How much one has hurt somebody, in one number for hits that follow each other. It stands beside the body, where it
/// hides nothing that one aims at.
class DamagePopupView final : public WorldPositionToScreen {
public:
    explicit DamagePopupView(Rectangle& area)
        : WorldPositionToScreen(area, {.Height = 1.2f, .Aside = 0.6f, .OffsetByDistanceFactor = 0}) {}

    void Add(float damage, const Color& color);
    void Update(float deltaTime);
    bool IsOver() const { return _seconds >= settings.Duration; }

    DamagePopupSettings settings;

private:
    void OnPlaced() override;

    static constexpr platform::Vector2 Room{120, 36};
    Text& _damage = AddReadOut(area, Placement::Middle(Room), Style::Heading, platform::Align::Start);
    float _sum = 0;
    int32_t _hits = 0;
    float _seconds = 0; // since the last hit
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
};

} // namespace battle
