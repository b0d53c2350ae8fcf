#include "battle/sounds/SoundsInstaller.h"

#include "battle/sounds/BatteryConsumableStrategyHelper.h"
#include "battle/sounds/GamePlaySoundController.h"
#include "battle/sounds/JetpackSoundPlayer.h"
#include "battle/sounds/MatchSoundPlayers.h"
#include "battle/sounds/PlayerSoundPlayers.h"
#include "battle/sounds/WalkSoundSystem.h"
#include "battle/sounds/WeaponSoundPlayers.h"
#include "core/installers/Records.h"

namespace battle {

void SoundsInstaller::InstallBindings() {
    core::Container& container = Container();
    core::BindRecord<BattleSounds>(container);
    container.Bind<GamePlaySoundController>();
    container.Bind<SoundControllerProxy>();
    container.Bind<PlayerPositionHelper>();
    container.Bind<WeaponShotSoundPlayer>();
    container.Bind<PlayerDeathSoundPlayer>();
    container.Bind<PlayerHurtSoundPlayer>();
    container.Bind<RespawnSoundPlayer>();
    container.Bind<BulletContactSoundPlayer>();
    container.Bind<BodyContactSoundPlayer>();
    container.Bind<FlyingBulletSoundPlayer>();
    container.Bind<WeaponReloadingSoundPlayer>();
    container.Bind<WeaponDrawSoundPlayer>();
    container.Bind<EmptyMagazineSoundPlayer>();
    container.Bind<ExplosionSoundPlayer>();
    container.Bind<WalkSoundSystem>();
    container.Bind<JetpackSoundPlayer>();
    container.Bind<LowHealthSoundPlayer>();
    container.Bind<PlayGameplayMusicController>().Eager();
    container.Bind<MusicPartsController>();
    container.Bind<RoundTimeSoundController>();
    container.Bind<GameOverSoundController>();
    container.Bind<BatteryConsumableStrategyHelper>();
}

} // namespace battle
