/*
 * Gives shields their look and sound: one class reacts when the ability changes state, another
 * when bullets or explosions touch a shielded player. Both work with the same sound interface, so
 * neither handles sound names. The state listener keeps its visual in a switch, while the contact
 * handler has no state of its own and only refers to its collaborators. Those collaborators are
 * held as plain references, so they must outlive the objects here.
 */
#pragma once

#include "battle/abilities/CharacterVfx.h"
#include "battle/effects/BulletEffects.h"
#include "battle/sounds/GamePlaySounds.h"
#include "inventory/abilities/ShieldAbility.h"
#include "players/damage/DamageServices.h"
#include "weapons/Bullets.h"
#include "weapons/Explosions.h"

namespace battle {

// Turning a shield on or off passes no arguments, so those two sounds can't depend on a place or a
// player through this interface. An impact passes both.
class IShieldAbilitySoundPlayer {
public:
    virtual ~IShieldAbilitySoundPlayer() = default;
    virtual void PlayOnActivate() = 0;
    virtual void PlayOnDeactivate() = 0;
    virtual void PlayOnImpact(const core::Vector3& position, core::EntityId targetId) = 0;
};

class ShieldAbilitySoundPlayer final : public core::Implements<IShieldAbilitySoundPlayer> {
public:
    ShieldAbilitySoundPlayer(shell::ISoundPlayerWithFade& soundPlayer, const shell::ISoundDatabase& sounds,
                             IGamePlaySoundController& soundController)
        : _soundPlayer(soundPlayer), _sounds(sounds), _soundController(soundController) {}

    // The two switching sounds differ only in their name and share the private Play.
    void PlayOnActivate() override { Play("ShieldAbilityOn"); }
    void PlayOnDeactivate() override { Play("ShieldAbilityOff"); }
    void PlayOnImpact(const core::Vector3& position, core::EntityId targetId) override;

private:
    void Play(const char* sound);

    shell::ISoundPlayerWithFade& _soundPlayer;
    const shell::ISoundDatabase& _sounds;
    IGamePlaySoundController& _soundController;
};

class ShieldAbilityVfx final : public core::Implements<inventory::IAbilityStateChangedListener> {
public:
    ShieldAbilityVfx(ICharacterVfxService& service, const ILocalPlayerProvider& localPlayer,
                     IShieldAbilitySoundPlayer& sounds);

    // The same signal type also reports other abilities, such as Berserk, so its AbilityId tells
    // which one has changed.
    void OnAbilityStateChanged(const inventory::AbilityStateChangedSignal& signal) override;

private:
    CharacterVfxSwitch _shield;
    const ILocalPlayerProvider& _localPlayer;
    IShieldAbilitySoundPlayer& _sounds;
};

/// Shows hits on active shields, except hits by friends: a single effect for bullets that hit at the same time, and one
/// for each explosion contact.
class ShieldAbilityContactHandler final
    : public core::Implements<weapons::IBulletContactHandler, weapons::IExplosionContactHandler> {
public:
    ShieldAbilityContactHandler(const inventory::ShieldAbilityHelper& shields, const players::IDamageController& damage,
                                IFxController& fx, const BulletEffectHelper& helper, IShieldAbilitySoundPlayer& sounds)
        : _shields(shields), _damage(damage), _fx(fx), _helper(helper), _sounds(sounds) {}

    // Takes the whole batch, because bullets can share a single effect only if their contacts are
    // seen together.
    void OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) override;
    void OnProcessContact(const weapons::ExplosionContactData& contact) override;

private:
    bool CanShow(core::EntityId dealer, core::EntityId target, const core::Vector3& point,
                 const core::Vector3& origin) const;
    void ShowEffect(const core::Vector3& point, const btVector3& normal);

    const inventory::ShieldAbilityHelper& _shields;
    const players::IDamageController& _damage;
    IFxController& _fx;
    const BulletEffectHelper& _helper;
    IShieldAbilitySoundPlayer& _sounds;
};

} // namespace battle
