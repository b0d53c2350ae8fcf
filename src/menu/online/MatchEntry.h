#pragma once

#include "core/mediation/Updatables.h"
#include "game/modes/GameModeEvents.h"
#include "net/session/MatchSearch.h"
#include "shell/windows/WindowsController.h"

namespace menu {

/// What whoever started the program wants to play with others, and where. Without a wish, matches are played on this
/// device.
struct WishedMatch {
    std::optional<net::MatchWish> Wish;
    bool IsDue = true; // it is looked for as soon as the menu is there

    /// What else was said of a match holds for others of that mode.
    void Want(game::EGameMode mode) {
        if (Wish->GameMode != mode) {
            *Wish = {.Address = Wish->Address, .Port = Wish->Port, .GameMode = mode};
        }
        IsDue = true;
    }
};

/// The way from the menu into matches: on this device, or with others where the program was started for that.
class MatchEntry final : public core::Implements<core::IUpdatable> {
public:
    /// Without a wish where nobody can have one.
    MatchEntry(WishedMatch* online, shell::WindowsController& windows, game::IGameModeSwitcher& switcher,
               const game::IGameModeSettingsStorage& choice)
        : _online(online), _windows(windows), _switcher(switcher), _choice(choice) {}

    /// Into a match of the chosen mode. True when the menu ends with this frame, so that nothing else can be wanted.
    bool Enter();
    void Update(float deltaTime) override;

private:
    void Search();

    WishedMatch* _online;
    shell::WindowsController& _windows;
    game::IGameModeSwitcher& _switcher;
    const game::IGameModeSettingsStorage& _choice;
};

} // namespace menu
