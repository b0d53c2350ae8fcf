#pragma once

#include "core/modes/GameModeEvents.h"

namespace match {

/// What is played, until players choose it.
class ModeChoiceStandIn final : public core::Implements<core::IGameplayTypeProvider, core::ICurrentSceneProvider,
                                                        core::IGameModeSettingsStorage> {
public:
    core::EGameplayType Type = core::EGameplayType::Local;
    core::EScene Scene = core::EScene::DeathmatchDay;
    core::EGameMode Mode = core::EGameMode::Deathmatch;
    core::EGameSubMode SubMode = core::EGameSubMode::DeathmatchCore;

    core::EGameplayType GameplayType() const override { return Type; }
    core::EScene CurrentScene() const override { return Scene; }
    core::EGameMode SelectedGameMode() const override { return Mode; }
    core::EGameSubMode SelectedGameSubMode() const override { return SubMode; }
};

} // namespace match
