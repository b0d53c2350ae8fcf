/*
 * Measures how far away a running enemy is when a player could notice the approach by ear. Each
 * frame moves an imaginary enemy closer behind the camera and plays a footstep whenever a full
 * step has been covered. The listener reports which voices were heard, and once the enemy is
 * within reach, the distance of the second heard step goes into the statistics.
 */
#include "app/audioreport/Approach.h"

#include "battle/cameras/Cameras.h"
#include "battle/sounds/BattleSounds.h"
#include "battle/sounds/WalkSoundSystem.h"

#include <algorithm>
#include <cstdio>

namespace app {

static constexpr float Speed = 7.5f;     // of a running player, in metres per second
static constexpr float StrikeMetres = 2; // reach of a melee attack

Approach::Approach(core::Container& match, Listener& listener, ApproachStats& stats)
    : _match(match), _listener(listener), _stats(stats) {
    // A slot can serve several voices over time, so a step is recognised by slot and generation
    // together.
    listener.OnHeard.Subscribe(_subscription, [this](platform::Voice voice) {
        for (Step& step : _steps) {
            step.isHeard |= step.voice.slot == voice.slot && step.voice.generation == voice.generation;
        }
    });
}

void Approach::Frame(float seconds) {
    constexpr float StartMetres = 26;
    // _metres starts at 0, so the first call comes here with no steps to record and just places an
    // enemy at 26 m.
    if (_metres < StrikeMetres) {
        if (!_steps.empty()) {
            std::erase_if(_steps, [](const Step& step) { return !step.isHeard; });
            (_isDuringHunt ? _stats.duringHunt : _stats.usually).push_back(_steps.size() > 1 ? _steps[1].metres : 0);
        }
        _steps.clear();
        _metres = StartMetres;
        _isDuringHunt = false;
    }
    _metres -= Speed * seconds;
    // Stays set for the rest of the approach, even if the hunt ends before the enemy arrives.
    _isDuringHunt |= _listener.IsHunting();
    if (_steps.empty() || _steps.back().metres - _metres > battle::WalkSound::StepMetres) {
        PlayStep();
    }
}

void Approach::PlayStep() {
    const platform::SceneObject& camera = _match.Get<battle::IMainCameraProvider>().Get().Object();
    const core::Vector3 ahead = camera.Forward();
    const core::Vector3 behind = -core::Vector3(ahead.x(), 0, ahead.z()).normalized();
    const platform::Voice voice = _match.Get<shell::ISoundController>().Play(
        game::SoundId("OtherPlayerStep_Left"),
        {.Position = camera.Position() + behind * _metres,
         .Volume = _match.Get<battle::BattleSounds>().GamePlay.NonLocalPlayerSoundFade});
    _steps.push_back({voice, _metres});
}

void ApproachStats::Print() const {
    constexpr float ReactionSeconds = 0.7f; // time that people need to turn round
    // 2 m + 0.7 s * 7.5 m/s = 7.25 m. Approaches recorded as 0 count as too late.
    constexpr float MinMetres = StrikeMetres + ReactionSeconds * Speed;
    for (const auto& [distances, when] : {std::pair(usually, ""), {duringHunt, ", during Hunt"}}) {
        if (!distances.empty()) {
            const auto inTime = std::ranges::count_if(distances, [](float metres) { return metres >= MinMetres; });
            std::printf("Enemies from behind%-15s%4zu, %3td %% heard in time to turn round\n", when, distances.size(),
                        100 * inTime / std::ssize(distances));
        }
    }
    std::printf("\n");
}

} // namespace app
