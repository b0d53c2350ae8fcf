/*
 * Answers questions about the selected mode's rules for callers that know only the interfaces. The
 * selection comes from the storage of the choice, the values from the configuration or the
 * tutorial settings. The helper has no copies of its own, so what a caller sees follows the state
 * of those three objects.
 */
#pragma once

#include "game/modes/GameModeEvents.h"
#include "match/GameModesConfig.h"

namespace match {

struct TutorialSettings {
    // The type needs its namespace here because the member has the same name. Fields that aren't
    // listed keep the defaults of the type.
    match::CommonSettings CommonSettings{.PlayersTeamSettings = FourAgainstFour,
                                         .AiModelName = "Tutorial",
                                         .WeaponPickMode = inventory::EWeaponPickMode::Loadout,
                                         .WaitForRespawn = 10};
};

/// Looks up what the chosen mode and sub-mode set, anew for every question.
class CommonSettingsHelper final
    : public core::Implements<ICommonSettingsHelper, IDeathmatchSettings, IDominationSettings, IGunfightSettings> {
public:
    CommonSettingsHelper(GameModesConfig& config, TutorialSettings& tutorial,
                         const game::IGameModeSettingsStorage& choice)
        : _config(config), _tutorial(tutorial), _choice(choice) {}

    game::EGameMode CurrentGameMode() const override { return _choice.SelectedGameMode(); }
    game::EGameSubMode CurrentGameSubMode() const override { return _choice.SelectedGameSubMode(); }
    const match::CommonSettings& CommonSettings() const override;

    void SetWeaponPickMode(inventory::EWeaponPickMode mode) override;
    void SetMatchDuration(float seconds) override;
    void SetTeamSize(int32_t size) override;

    int32_t ScorePerKill() const override;
    int32_t ScoreLimit() const override;
    float CapturePointDuration() const override;
    float TimeToAddScore() const override;
    int32_t ScoreForPoint() const override;
    float CaptureTheFlagDuration() const override;
    EVictoryCondition VictoryCondition() const override;

private:
    /// Null when the mode has none, which is logged.
    match::CommonSettings* Find() const;

    // Must outlive the helper, which doesn't own it. Constness of the helper doesn't extend to
    // referenced objects, so the const Find can still return settings that the setters may change.
    GameModesConfig& _config;
    TutorialSettings& _tutorial;
    const game::IGameModeSettingsStorage& _choice;
};

} // namespace match
