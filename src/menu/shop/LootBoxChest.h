#pragma once

#include "meta/rewards/AccumulativeReward.h"
#include "platform/effects/ParticleSystem.h"
#include "platform/ui/Animators.h"
#include "platform/ui/widgets/Stage.h"
#include "shell/windows/Animations.h"

#include <array>

namespace menu {

/// The times at which things happen while a box is opened. Seconds from its beginning, where nothing else is said.
struct LootBoxOpenAnimationSettings {
    float MusicVolume = 0.2f; // meanwhile
    float MusicFadeDuration = 0.1f;
    float Sound1Delay = 0.1f;
    float Sound2Delay = 1;

    float OpenEffect1Delay = 0.3f; // it lands
    float HighLightDelay = 0.4f;   // it begins to shine in the colour of the best that it holds
    float HighLightColorDuration = 0.7f;
    float OpenEffect2Delay = 1.1f; // it can hardly hold it
    float OpenEffect3Delay = 1.7f; // it bursts open

    float LootBoxAnimationTime = 2.3f; // the first card
    float AlfaDuration = 0.2f;         // of a card
    core::Ease AlfaEase = core::Ease::InSine;
    float FlightDuration = 0.42f;      // of a card, out of the box
    float CardIntervalDuration = 0.1f; // until the next one
};

/// The chest that stands for a box, on a stage.
class LootBoxChestView final : public platform::AAnimator {
public:
    explicit LootBoxChestView(meta::ELootBoxType type);

    /// Shows a chest as it stands in the shop.
    static LootBoxChestView& ShowOn(platform::Stage& stage, meta::ELootBoxType type);

    /// Lets the chest glimmer while it is chosen.
    void SetConfettiState(bool isOn) { isOn ? _glimmer.Play() : _glimmer.Stop(); }
    /// Lets the chest shake now and then, for what can be opened.
    void SetShaking(bool isOn) { _shaking.SetEnabled(isOn); }
    /// Falls, shakes and bursts open. It shines in the first colour, and throws up some of each of the others.
    void Open(const platform::Color& best, const std::array<platform::Color, 3>& rewards,
              const LootBoxOpenAnimationSettings& times);

    /// Lets the chest sink, for what came out of it.
    void MakeRoom() { PlayAlongside(Sink()); }

private:
    platform::ParticleSystem& AddEffect(platform::SceneObject& parent, std::string_view name,
                                        const platform::Color& color, const core::Vector3& place,
                                        const core::Vector3& way = {0, 1, 0});
    core::Routine Move();
    core::Routine Shine(platform::Color best);
    core::Routine Leak();
    core::Routine Sink();

    platform::SceneObject& _place = Object().AddChild("Place");
    platform::SceneObject& _chest;
    shell::OscillationAnimation& _shaking;
    platform::ParticleSystem& _glimmer;
    LootBoxOpenAnimationSettings _times;
    platform::Handle<platform::SceneObject> _effects; // of this opening
    platform::ParticleSystem* _landing = nullptr;
    platform::ParticleSystem* _leak = nullptr;
    std::vector<platform::ParticleSystem*> _burst;
};

} // namespace menu
