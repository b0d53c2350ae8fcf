#include "app/game/MatchInstallers.h"

#include "bots/BotsInstaller.h"
#include "core/Errors.h"
#include "inventory/loadouts/LoadoutProviders.h"
#include "match/standins/HandsStandIn.h"
#include "match/standins/SampleRoster.h"
#include "match/standins/ScoreLine.h"
#include "match/standins/ScriptedHands.h"
#include "players/bodies/HitBoxes.h"
#include "shell/scenes/SceneSwitch.h"

namespace app {

namespace {

template <bool HasLocalPlayer>
class GameplayTypeInstaller final : public core::Implements<shell::IGameplayTypeInstaller> {
public:
    void Install(core::Container& match, core::EGameplayType type, core::EGameMode) override {
        if (type != core::EGameplayType::Local) {
            throw core::ArgumentOutOfRangeError("Only this device can run matches yet.", "type");
        }
        match.Bind<inventory::LocalPlayerLoadoutProvider>().AtOnce();
        match::AddSamplePlayers(match, HasLocalPlayer);
    }
};

} // namespace

void MatchInstaller::InstallBindings() {
    core::Container& match = Container();
    match.Bind<players::HitBoxesDriver>();
    match.Bind<match::HandsStandIn>();
    match.Bind<match::ScoreLine>();
    core::RawInstaller::Install<bots::RawBotsInstaller>(match);
}

void ScriptInstaller::InstallBindings() {
    Container().Bind<match::ScriptedHands>();
}

void PlayedMatchesInstaller::InstallBindings() {
    Container().Bind<GameplayTypeInstaller<true>>();
}

void WatchedMatchesInstaller::InstallBindings() {
    Container().Bind<GameplayTypeInstaller<false>>();
}

} // namespace app
