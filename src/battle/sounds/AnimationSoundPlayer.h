#pragma once

#include "battle/sounds/GamePlaySounds.h"
#include "platform/animation/Animator.h"
#include "platform/scene/SceneObject.h"

namespace battle {

/// Component of an animated body: plays the sound of each animation state when the state begins. Silent while disabled.
class AnimationSoundPlayer final : public platform::Component {
public:
    explicit AnimationSoundPlayer(IGamePlaySoundController& sounds) : _sounds(sounds) {}

    void OnCreated() override {
        Object().Get<platform::Animator>().OnEntered.Subscribe(_animation, [this](const platform::MotionState& state) {
            if (!state.OnEnter.empty() && IsEnabled()) {
                _sounds.Play(
                    {.Sound = game::SoundId(state.OnEnter), .Position = Object().Position(), .PlayerId = player});
            }
        });
    }

    core::EntityId player; // owner of the body

private:
    IGamePlaySoundController& _sounds;
    core::Lifetime _animation;
};

} // namespace battle
