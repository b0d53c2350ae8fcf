#pragma once

#include "battle/abilities/CharacterVfx.h"
#include "platform/effects/ParticleSystem.h"
#include "platform/host/Host.h"

// The appearance of the effects on players.

namespace battle {

namespace VfxLooks {
CharacterVfxSettings Shield();
CharacterVfxSettings HuntEyes();
CharacterVfxSettings Berserk();
CharacterVfxSettings Invulnerability();
} // namespace VfxLooks

/// Registers the pool templates for the effects that spawn an object.
class VfxTemplates {
public:
    explicit VfxTemplates(platform::Host& host);
};

/// Makes all meshes of its object, including those of child objects, appear and dissolve gradually.
class ShieldVfxBehaviour final : public platform::Component, public ICharacterVfxBehaviour {
public:
    void OnUpdate(float deltaSeconds) override;
    void Activate() override;
    void Deactivate(std::function<void()> callback) override;

private:
    enum class UpdateMode { None, Activate, Deactivate };

    void Show() const;

    UpdateMode _updateMode = UpdateMode::None;
    float _activationTime = 0; // how much of the effect is visible; 1 when fully visible
    std::function<void()> _deactivateCallback;
};

class IJetpackEffect {
public:
    virtual ~IJetpackEffect() = default;
    virtual void Activate() = 0;
    virtual void Stop() = 0;
};

/// A jetpack flame.
class JetpackEffect final : public platform::Component, public IJetpackEffect {
public:
    explicit JetpackEffect(platform::ParticleSystem& particleSystem) : _particleSystem(particleSystem) {}

    void Activate() override { _particleSystem.Play(); }
    void Stop() override {
        _particleSystem.Stop();
        _particleSystem.Clear();
    }

private:
    platform::ParticleSystem& _particleSystem;
};

/// Adds the jetpack flames to the chest of a new body.
void AddJetpackEffects(platform::SceneObject& chest);

} // namespace battle
