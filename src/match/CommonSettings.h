#pragma once

#include "players/registry/Players.h"

namespace match {

/// What every game mode sets.
struct CommonSettings {
    players::PlayersTeamSettings PlayersTeamSettings;
    int32_t WaitForRespawn = 6; // seconds
};
BOOST_DESCRIBE_STRUCT(CommonSettings, (), (PlayersTeamSettings, WaitForRespawn))

class ICommonSettingsHelper {
public:
    virtual ~ICommonSettingsHelper() = default;
    /// Of the mode that is played.
    virtual const match::CommonSettings& CommonSettings() const = 0;
};

} // namespace match
