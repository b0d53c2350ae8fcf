/*
 * Wraps the match's mode switcher in GameModeSwitcherBattleDecorator and binds HitBoxesDriver,
 * both in the container this installer is given.
 */
#include "match/host/HostInstaller.h"

#include "match/GameModeSwitcherBattleDecorator.h"
#include "players/bodies/HitBoxes.h"

namespace match {

void RawHostInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Decorate<game::IGameModeSwitcher, GameModeSwitcherBattleDecorator>();
    container.Bind<players::HitBoxesDriver>();
}

} // namespace match
