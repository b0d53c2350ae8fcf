/*
 * Gathers the settings of the separate subsystems in one aggregate, so that they can be handled as
 * a single record. Boost.Describe lists the members by name for code that walks through them
 * generically, and Fault reports whether the contents are usable.
 */
#pragma once

#include "game/online/NetworkClientSettings.h"
#include "game/online/NetworkHelper.h"
#include "game/online/ReplaysSettings.h"
#include "inventory/Loot.h"
#include "match/GameModeHelper.h"
#include "match/GameModesConfig.h"
#include "match/modes/GunfightBombs.h"
#include "players/bodies/Body.h"
#include "players/input/CharacterInputSettings.h"
#include "players/movement/GlidingSettings.h"
#include "players/movement/PlayerRigidbody.h"
#include "weapons/Arms.h"
#include "weapons/HomingBulletMovingSettings.h"
#include "weapons/Recoil.h"
#include "weapons/WeaponsSettings.h"

namespace match {

/// The record "GameSettings": controls, physics, weapons and modes. The same for every match.
struct GameSettings {
    static constexpr const char* ConfigName = "GameSettings";

    players::CharacterInputSettings _characterInputSettings;
    players::BodySettings _bodySettings;
    players::GlidingSettings _gliding;
    players::RigidbodyPlayerControllerSettings _playerRigidbodySettings;
    weapons::ArmsSettings _armsSettings;
    weapons::WeaponsSettings _weaponsSettings;
    weapons::RecoilSettings _recoilSettings;
    weapons::HomingBulletMovingSettings _homingBulletMovingSettings;
    inventory::LootSettings _lootSettings;
    game::NetworkSettings _networkSettings;
    game::NetworkClientSettings _networkClientSettings;
    game::ReplaysSettings _replaysSettings;
    StartingSceneSettings _startingSceneSettings;
    // The getters of this member return pointers into its lists, so such pointers must not outlive
    // this record.
    GameModesConfig _gameModesConfig;
    GunfightBombsSettings _gunfightBombsSetting;

    // Returns a description of the problem, or an empty string if there is none. Only the list for
    // team deathmatch must have a record. The other lists may be empty, in which case their
    // getters return null.
    std::string Fault() const {
        return _gameModesConfig.DeathmatchSettingsList.empty() ? "_gameModesConfig.DeathmatchSettingsList: expected one"
                                                               : "";
    }
};
// A new member must be added to this list too, or code that uses the description won't see it. The
// description also supplies the member names as text, so renaming a member changes the name that
// such code finds.
BOOST_DESCRIBE_STRUCT(GameSettings, (),
                      (_characterInputSettings, _bodySettings, _gliding, _playerRigidbodySettings, _armsSettings,
                       _weaponsSettings, _recoilSettings, _homingBulletMovingSettings, _lootSettings, _networkSettings,
                       _networkClientSettings, _replaysSettings, _startingSceneSettings, _gameModesConfig,
                       _gunfightBombsSetting))

} // namespace match
