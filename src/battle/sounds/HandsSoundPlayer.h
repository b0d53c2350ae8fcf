#pragma once

#include "battle/sounds/BattleSounds.h"
#include "core/entities/EntitiesContext.h"
#include "platform/animation/Animator.h"
#include "platform/scene/SceneObject.h"
#include "weapons/Weapons.h"

namespace battle {

/// Component of the local player's first-person arms: plays quiet sounds for their actions with a weapon. Nobody else
/// hears them.
class HandsSoundPlayer final : public platform::Component {
public:
    HandsSoundPlayer(shell::ISoundController& sounds, const BattleSounds& settings,
                     const core::EntitiesContext& entities)
        : _sounds(sounds), _settings(settings), _entities(entities) {}

    void OnCreated() override {
        Object().Get<platform::Animator>().OnEntered.Subscribe(
            _animation, [this](const platform::MotionState& state) { Play(state.Name); });
    }

    core::EntityId player; // owner of the arms

private:
    void Play(std::string_view motion) const {
        const auto sound = motion == "Aim"       ? &WeaponSounds::Aim
                           : motion == "Inspect" ? &WeaponSounds::Inspecting
                           : motion == "Holster" ? &WeaponSounds::Holster
                                                 : nullptr;
        const auto* held = sound ? _entities.TryGet<weapons::Weapon>(player) : nullptr;
        if (!held || !held->WeaponInstance) {
            return;
        }
        if (const auto* sounds = _settings.Weapons.Find(held->WeaponInstance->TargetInstanceId.TargetItemId)) {
            _sounds.Play(sounds->*sound);
        }
    }

    shell::ISoundController& _sounds;
    const BattleSounds& _settings;
    const core::EntitiesContext& _entities;
    core::Lifetime _animation;
};

} // namespace battle
