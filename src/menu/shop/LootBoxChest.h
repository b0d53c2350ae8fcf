#pragma once

#include "meta/rewards/AccumulativeReward.h"
#include "platform/effects/ParticleSystem.h"
#include "platform/ui/Animators.h"
#include "platform/ui/widgets/Stage.h"
#include "shell/windows/Animations.h"

#include <array>

namespace menu {

/// The timing of the animation for opening a loot box, in seconds from its start unless stated otherwise.
struct LootBoxOpenAnimationSettings {
    float MusicVolume = 0.2f; // while the window is open
    float MusicFadeDuration = 0.1f;
    float Sound1Delay = 0.1f;
    float Sound2Delay = 1;

    float OpenEffect1Delay = 0.3f; // the chest lands
    float HighLightDelay = 0.4f;   // the chest starts to shine in the colour of its best reward
    float HighLightColorDuration = 0.7f;
    float OpenEffect2Delay = 1.1f; // light leaks out
    float OpenEffect3Delay = 1.7f; // the chest bursts open

    float LootBoxAnimationTime = 2.3f; // seconds until the first card appears
    float AlfaDuration = 0.2f;         // for fading in a card
    core::Ease AlfaEase = core::Ease::InSine;
    float FlightDuration = 0.42f;      // of a card out of the chest
    float CardIntervalDuration = 0.1f; // until the next card
};

/// A loot box, shown as an animated chest on a stage.
class LootBoxChestView final : public platform::AAnimator {
public:
    explicit LootBoxChestView(meta::ELootBoxType type);

    /// Shows a chest on a stage.
    static LootBoxChestView& ShowOn(platform::Stage& stage, meta::ELootBoxType type);

    /// Starts or stops the glitter around the chest.
    void SetConfettiState(bool isOn) { isOn ? _glimmer.Play() : _glimmer.Stop(); }
    /// Makes the chest shake from time to time, to show that it can be opened.
    void SetShaking(bool isOn) { _shaking.SetEnabled(isOn); }
    /// Plays the opening: the chest falls, shakes and bursts open. It shines in the colour `best`, and particles in
    /// each of the colours `rewards` fly out of it.
    void Open(const platform::Color& best, const std::array<platform::Color, 3>& rewards,
              const LootBoxOpenAnimationSettings& times);

    /// Lowers the chest, to make room for the rewards.
    void MakeRoom() { PlayAlongside(Sink()); }

private:
    platform::ParticleSystem& AddEffect(platform::SceneObject& parent, platform::EffectName name,
                                        const platform::Color& color, const core::Vector3& position,
                                        const core::Vector3& direction = {0, 1, 0});
    core::Routine Move();
    core::Routine Shine(platform::Color best);
    core::Routine Leak();
    core::Routine Sink();

    platform::SceneObject& _base = Object().AddChild("Place");
    platform::SceneObject& _chest;
    shell::OscillationAnimation& _shaking;
    platform::ParticleSystem& _glimmer;
    LootBoxOpenAnimationSettings _times;
    platform::Handle<platform::SceneObject> _effects; // of the current opening
    platform::ParticleSystem* _landing = nullptr;
    platform::ParticleSystem* _leak = nullptr;
    std::vector<platform::ParticleSystem*> _burst;
};

} // namespace menu
