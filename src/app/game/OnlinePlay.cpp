/*
 * Binds the services for online matches into one container and adapts two local sources to the
 * network code's interfaces: the player's profile with its loadout, and whether the host is
 * hidden. Both adapters hold references and read their source again at each call, so they must not
 * outlive it. The ticket for reconnecting is bound through BindStored instead of a plain Bind.
 */
#include "app/game/OnlinePlay.h"

#include "inventory/LoadoutSources.h"
#include "meta/Stored.h"
#include "net/session/NetworkGameSystem.h"
#include "net/session/ReconnectionController.h"
#include "platform/host/Host.h"
#include "shell/settings/Settings.h"

namespace app {

namespace {

class LocalPlayerIdentity final : public core::Implements<net::ILocalPlayerIdentity> {
public:
    LocalPlayerIdentity(const shell::ILocalPlayerProfileStorage& profile,
                        const inventory::IPlayerLoadoutInfoBuilder& loadout,
                        const inventory::IWeaponUpgradesController& upgrades)
        : _profile(profile), _loadout(loadout), _upgrades(upgrades) {}

    // Builds a new description at each call, so a changed nickname, skin or loadout shows up the
    // next time that somebody asks.
    players::PlayerInfo Info() const override {
        players::PlayerInfo player{.Name = _profile.PlayerNickname(),
                                   .Skin = core::ToText(_profile.SkinName()),
                                   .LoadoutInfo = _loadout.GetPlayerLoadoutInfo()};
        // Replaces whatever upgrades the loadout brought along, so it must follow the
        // initialisation of LoadoutInfo.
        player.LoadoutInfo.WeaponUpgrades = _upgrades.GetAllUpgrades();
        return player;
    }

private:
    const shell::ILocalPlayerProfileStorage& _profile;
    const inventory::IPlayerLoadoutInfoBuilder& _loadout;
    const inventory::IWeaponUpgradesController& _upgrades;
};

class MatchVisibility final : public core::Implements<net::IMatchVisibility> {
public:
    explicit MatchVisibility(platform::Host& host) : _host(host) {}

    bool IsMatchVisible() const override { return !_host.IsHidden(); }

private:
    const platform::Host& _host;
};

} // namespace

void OnlinePlayInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<net::Transport>();
    container.Bind<LocalPlayerIdentity>();
    container.Bind<MatchVisibility>();
    meta::BindStored<net::ReconnectTicket>(container);
    container.Bind<net::GameNetworkService>();
    container.Bind<net::NetworkGameCreator>();
    container.Bind<net::MatchStatusQuery>().AndSelf();
    container.Bind<net::ReconnectionController>();
}

} // namespace app
