#include "battle/sounds/MatchSoundPlayers.h"

#include <algorithm>

namespace battle {

void RoundTimeSoundController::OnSecond(int32_t secondsLeft) {
    // The same timer counts how long a flag is held.
    const bool isRound = _fsm.CurrentState() != match::EGameplayState::Custom1;
    if (isRound && static_cast<float>(secondsLeft) < _settings.CommonSettings().SecondsBeforeTimerExpired) {
        _sounds.Play(game::SoundId("RoundTimer_Tick"));
    }
}

void CaptureTimeSoundController::OnSecond(int32_t) {
    const game::EPlayerTeam team = _flag.GetDominantTeamOnFlag().Team;
    if (team != game::EPlayerTeam::None) {
        _sounds.Play(game::SoundId(team == _teams.GetTeam() ? "GunfightTimer_OurFlag" : "GunfightTimer_TheirFlag"));
    }
}

bool PlayGameplayMusicController::Update(float deltaTime) {
    _timer -= deltaTime;
    if (_timer > 0) {
        return true;
    }
    _music.PlayMusic(game::SoundId("GameMusic"), true);
    const auto map = _map.GetContextConfigData();
    if (const game::SoundId* ambience = map ? _settings.Ambience.Find(map->Id) : nullptr) {
        _sounds.PlayAmbient(*ambience);
    }
    return false;
}

void PlayGameplayMusicController::Dispose() {
    _sounds.StopAll();
    _music.StopMusic();
}

} // namespace battle
