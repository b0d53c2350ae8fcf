#include "battle/sounds/MatchSoundPlayers.h"

#include <algorithm>

namespace battle {

void RoundTimeSoundController::OnSecond(int32_t secondsLeft) {
    // The same timer counts how long a flag is held.
    const bool isRound = _fsm.CurrentState() != match::EGameplayState::Custom1;
    if (isRound && static_cast<float>(secondsLeft) < _settings.CommonSettings().SecondsBeforeTimerExpired) {
        _sounds.Play(core::SoundId("RoundTimer_Tick"));
    }
}

void CaptureTimeSoundController::OnSecond(int32_t) {
    const core::EPlayerTeam team = _flag.GetDominantTeamOnFlag().Team;
    if (team != core::EPlayerTeam::None) {
        _sounds.Play(core::SoundId(team == _teams.GetTeam() ? "GunfightTimer_OurFlag" : "GunfightTimer_TheirFlag"));
    }
}

bool PlayGameplayMusicController::Update(float deltaTime) {
    _timer -= deltaTime;
    if (_timer > 0) {
        return true;
    }
    _music.PlayMusic(core::SoundId("GameMusic"), true);
    if (_scene.CurrentScene() == core::EScene::Deathmatch03) {
        _sounds.PlayAmbient(core::SoundId("tdm03_ambient"));
    }
    return false;
}

void PlayGameplayMusicController::Dispose() {
    _sounds.StopAll();
    _music.StopMusic();
}

void GameOverSoundController::OnGameOver(const match::GameOverSignal&) {
    constexpr float FadeSeconds = 1;
    _timer = _settings.CommonSettings().DelayBeforeShowBattleResult;
    _isGameWin = IsWon();
    _music.Fade(0, FadeSeconds);
    _sounds.StopAll();
}

bool GameOverSoundController::IsWon() const {
    const core::EntityId self = _localPlayer.EntityId();
    const match::GameOverInfo result = _result.GameOverInfo();
    const auto* character = self.IsNull() ? nullptr : _entities.TryGet<players::Character>(self);
    const bool hasTeamWon = result.WinnerTeam != core::EPlayerTeam::None;
    return character && (hasTeamWon ? character->Team == result.WinnerTeam
                                    : std::ranges::find(result.WinningPlayers, self) != result.WinningPlayers.end());
}

void GameOverSoundController::Update(float deltaTime) {
    if (_timer && (*_timer -= deltaTime) <= 0) {
        _timer.reset();
        _sounds.Play(core::SoundId(_isGameWin ? "GameOver_Win" : "GameOver_Lose"));
    }
}

} // namespace battle
