#pragma once

#include "core/mediation/Updatables.h"
#include "game/modes/GameModeEvents.h"
#include "match/GameModeHelper.h"
#include "net/session/MatchSearch.h"
#include "platform/host/Host.h"
#include "shell/windows/WindowsController.h"

namespace menu {

/// Where whoever started the program plays with others, and what was named for the next match. Without it, matches are
/// played on this device.
struct OnlineMatchRequest {
    std::optional<net::MatchRequest> Request;
    bool IsDue = true; // it is looked for as soon as the menu is there

    /// Forgets what was named: who names nothing plays what the others do.
    void ClearPreferences() { *Request = {.Address = Request->Address, .Port = Request->Port}; }
};

struct ChosenMode {
    game::EGameMode Mode;
    game::EGameSubMode SubMode;
};

/// The way from the menu into matches: on this device, or with others where the program was started for that.
class MatchLauncher final : public core::Implements<core::IUpdatable> {
public:
    /// `online` is null where nobody can play with others.
    MatchLauncher(OnlineMatchRequest* online, shell::WindowsController& windows, game::IGameModeSwitcher& switcher,
                  game::IGameModeSettingsStorage& choice, const net::MatchSearch& search, platform::Host& host);

    /// Whether matches are played with others. Then all modes are open: nobody stays behind when friends go on.
    bool IsOnline() const { return _online && _online->Request; }
    /// What will be played. Nothing while one goes along with others: what somebody has chosen holds for one match.
    std::optional<ChosenMode> Choice() const;
    /// Chooses a mode. With others, the same again takes it back.
    void Choose(const ChosenMode& mode);
    /// Enters a match of the chosen mode. True when the menu ends with this frame, so that nothing else can be wanted.
    bool Enter();
    /// Others are looked for at once, as soon as nothing else is open.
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
