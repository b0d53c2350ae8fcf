/*
 * Marks living teammates by moving their renderers to a reserved layer, which a highlight on the
 * main camera outlines. The setting, the teams and the players' health are looked at again on each
 * update, so the marks follow them without any events. Renderers are otherwise kept on layer 0.
 */
#include "battle/players/TeammateOutlines.h"

namespace battle {

TeammateOutlines::TeammateOutlines(core::EntitiesContext& entities, shell::IGameSettingsProvider& settings,
                                   const ILocalPlayerProvider& localPlayer, const ITeamColorStyleProvider& colors,
                                   const IXRayEffectController& xRay, const IMainCameraProvider& camera)
    : _entities(entities),
      _settings(settings),
      _localPlayer(localPlayer),
      _colors(colors),
      _xRay(xRay),
      _line(camera.Get().Object().Add<platform::Highlight>(platform::Silhouettes{.layers = 1u << Layer})) {
    _line->SetEnabled(false);
}

void TeammateOutlines::Update(float) {
    const bool isWanted = _settings.Data().TeammateOutlines;
    const auto* self = _entities.TryGet<players::Character>(_localPlayer.EntityId());
    // While x-ray vision is on, it highlights players instead.
    if (!_line || !self || _xRay.Enabled() || (!isWanted && !_line->IsEnabled())) {
        return;
    }
    // If the setting has just been turned off, the highlight is still enabled, so this pass runs
    // once more and returns the marked renderers to layer 0.
    _line->SetEnabled(isWanted);
    _line->silhouettes.outline = _colors.GetPlayerColor(_localPlayer.EntityId());
    for (auto&& [player, view] : _entities.All<BodyView>()) {
        const auto* other = _entities.TryGet<players::Character>(player);
        const bool isMarked = isWanted && other && other != self && IsFriend(*self, *other) && IsAlive(*other);
        // Only renderers on the layer to be left are moved, so those on any third layer stay
        // there.
        const int from = isMarked ? 0 : Layer;
        for (const auto& renderer : view.Renderers) {
            if (renderer && renderer->Object().Layer() == from) {
                renderer->Object().SetLayer(isMarked ? Layer : 0);
            }
        }
    }
}

} // namespace battle
