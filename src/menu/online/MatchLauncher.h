#pragma once

#include "core/mediation/Updatables.h"
#include "game/modes/GameModeEvents.h"
#include "match/GameModeHelper.h"
#include "net/session/MatchSearch.h"
#include "platform/host/Host.h"
#include "shell/windows/WindowsController.h"

namespace menu {

/// The server to play on, and the player's preferences for the next match. Without a request, matches are simulated on
/// this device.
struct OnlineMatchRequest {
    std::optional<net::MatchRequest> Request;
    bool IsDue = true; // whether to search for a match as soon as the main window is open

    /// Clears the preferences, so that the player joins whatever others are playing.
    void ClearPreferences() { *Request = {.Address = Request->Address, .Port = Request->Port}; }
    /// Clears the preferences, unless the player has returned to an earlier match of another kind.
    void OnMatchBegun(const players::MatchInfo& match);
};

struct ChosenMode {
    game::EGameMode Mode;
    game::EGameSubMode SubMode;
};

/// Starts matches from the menu: on this device, or online if the program was started with a server address.
class MatchLauncher final : public core::Implements<core::IUpdatable> {
public:
    /// `online` is null if online matches aren't available.
    MatchLauncher(OnlineMatchRequest* online, shell::WindowsController& windows, game::IGameModeSwitcher& switcher,
                  game::IGameModeSettingsStorage& choice, const net::MatchSearch& search, platform::Host& host);

    /// Whether matches are played online. All modes are then unlocked, so that friends can always play together.
    bool IsOnline() const { return _online && _online->Request; }
    /// Returns the mode of the next match, or nullopt if the player will join whatever others are playing. Online, a
    /// choice only applies to one match, but lasts until such a match has begun.
    std::optional<ChosenMode> Choice() const;
    /// Selects a mode. Online, selecting the same mode again deselects it.
    void Choose(const ChosenMode& mode);
    /// Starts a match or a search for one. Returns true if the menu closes in this frame and must ignore further input.
    bool Enter();
    /// Whether a search for an online match will start as soon as the main window is on top.
    bool IsDue() const { return IsOnline() && _online->IsDue; }
    void Update(float deltaTime) override;

private:
    void Search();

    OnlineMatchRequest* _online;
    shell::WindowsController& _windows;
    game::IGameModeSwitcher& _switcher;
    game::IGameModeSettingsStorage& _choice;
    core::Lifetime _lifetime;
};

} // namespace menu
