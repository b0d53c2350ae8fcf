#pragma once

#include "core/mediation/Updatables.h"
#include "game/modes/GameModeEvents.h"
#include "match/GameModeHelper.h"
#include "net/session/MatchSearch.h"
#include "shell/windows/WindowsController.h"

namespace menu {

/// What whoever started the program wants to play with others, and where. Without a wish, matches are played on this
/// device.
struct WishedMatch {
    std::optional<net::MatchWish> Wish;
    bool IsDue = true; // it is looked for as soon as the menu is there

    /// What else was said of a match holds for others of that mode. Who wants the usual variant goes along with others.
    void Want(game::EGameMode mode, game::EGameSubMode variant) {
        if (Wish->GameMode != mode) {
            *Wish = {.Address = Wish->Address, .Port = Wish->Port, .GameMode = mode};
        }
        Wish->GameSubMode = match::GameModeHelper::IsVariant(mode, variant) ? std::optional(variant) : std::nullopt;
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

    /// Whether matches are played with others. Then all modes are open: nobody stays behind when friends go on.
    bool IsWithOthers() const { return _online && _online->Wish; }
    /// Into a match of the chosen mode. True when the menu ends with this frame, so that nothing else can be wanted.
    bool Enter();
    /// Others are looked for at once, as soon as nothing else is open.
    bool IsDue() const { return IsWithOthers() && _online->IsDue; }
    void Update(float deltaTime) override;

private:
    void Search();

    WishedMatch* _online;
    shell::WindowsController& _windows;
    game::IGameModeSwitcher& _switcher;
    const game::IGameModeSettingsStorage& _choice;
};

} // namespace menu
