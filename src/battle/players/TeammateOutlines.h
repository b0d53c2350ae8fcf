#pragma once

#include "battle/abilities/XRayEffect.h"
#include "battle/players/BodyView.h"
#include "battle/players/TeamStyles.h"
#include "core/mediation/Updatables.h"
#include "shell/settings/Settings.h"

namespace battle {

/// Outlines visible teammates in their team's colour if the setting is on. Also updates while the match is paused, so
/// that players can preview the setting.
class TeammateOutlines final : public core::Implements<core::IAlwaysUpdatable> {
public:
    TeammateOutlines(core::EntitiesContext& entities, shell::IGameSettingsProvider& settings,
                     const ILocalPlayerProvider& localPlayer, const ITeamColorStyleProvider& colors,
                     const IXRayEffectController& xRay, const IMainCameraProvider& camera);

    void Update(float deltaTime) override;

private:
    static constexpr int Layer = 23; // a layer of scene objects that no map uses

    core::EntitiesContext& _entities;
    shell::IGameSettingsProvider& _settings;
    const ILocalPlayerProvider& _localPlayer;
    const ITeamColorStyleProvider& _colors;
    const IXRayEffectController& _xRay;
    platform::Handle<platform::Highlight> _line;
};

} // namespace battle
