#include "battle/sounds/MatchSoundPlayers.h"

#include <algorithm>

namespace battle {

void RoundTimeSoundController::OnSecond(int32_t secondsLeft) {
    // Custom1 is the flag phase, in which the timer can also count down to a capture. Captures have their own sounds.
    const bool isRound = _fsm.CurrentState() != match::EGameplayState::Custom1;
    if (isRound && static_cast<float>(secondsLeft) < _settings.CommonSettings().SecondsBeforeTimerExpired) {
        _sounds.Play(game::SoundId("RoundTimer_Tick"));
    }
}

void CaptureTimeSoundController::OnSecond(int32_t) {
    constexpr double MinPause = 0.5; // seconds; otherwise the start of a capture would tick twice
    const game::EPlayerTeam team = _flag.GetDominantTeamOnFlag().Team;
    if (team != game::EPlayerTeam::None && _time.Realtime() - _lastTick >= MinPause) {
        _lastTick = _time.Realtime();
        _sounds.Play(game::SoundId(team == _teams.GetTeam() ? "GunfightTimer_OurFlag" : "GunfightTimer_TheirFlag"));
    }
}

void PointSoundPlayer::OnCapturePointStateChanged(const match::CapturePointStateChangedSignal& signal) {
    using enum match::ECapturePointStateEvent;
    const bool isOurs = signal.Team == _teams.GetTeam();
    if (signal.Event == Captured) {
        _sounds.Play(game::SoundId(isOurs ? "PointTaken_Ours" : "PointTaken_Theirs"));
    } else if (const match::ObjectiveStatus* point = _matchStatus.FindObjective(signal.PointId);
               point && signal.Event == StartCapturing) {
        _sounds.Play(game::SoundId(isOurs ? "PointTaking_Ours" : "PointTaking_Theirs"), {.Position = point->Position});
    }
}

bool PlayGameplayMusicController::Update(float deltaTime) {
    _timer -= deltaTime;
    if (_timer > 0) {
        return true;
    }
    _music.PlayMusic(game::SoundId("GameMusic"), true);
    for (const char* part : {MusicPartsController::Close, MusicPartsController::Last}) {
        _music.PlayMusic(game::SoundId(part), true, 0);
    }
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

void MusicPartsController::Update(float deltaTime) {
    constexpr float LastSeconds = 30;
    _secondsUntilMusic = std::max(_secondsUntilMusic - deltaTime, 0.0f);
    const bool isPlayed = _secondsUntilMusic == 0 && _matchStatus.State == match::EGameplayState::GameProcess;
    SetPartPlaying(Close, isPlayed && IsClose(), _isClosePlaying);
    SetPartPlaying(Last, isPlayed && _matchStatus.SecondsLeft >= 0 && _matchStatus.SecondsLeft < LastSeconds,
                   _isLastPlaying);
}

/// Whether the two best players or teams are close to the score limit and to each other.
bool MusicPartsController::IsClose() const {
    constexpr float MinProgress = 0.6f; // fraction of the score limit
    constexpr float MaxGap = 0.1f;
    const match::PlayerStatus leader = _matchStatus.Leader();
    const auto [less, more] = _matchStatus.IsFreeForAll()
                                  ? std::pair(_matchStatus.TopOpponentOf(leader.Id).Score, leader.Score)
                                  : std::minmax({_matchStatus.Teams[0].Score, _matchStatus.Teams[1].Score});
    const auto limit = static_cast<float>(_rules.ScoreLimit());
    return limit > 0 && static_cast<float>(more) >= MinProgress * limit &&
           static_cast<float>(more - less) <= MaxGap * limit;
}

void MusicPartsController::SetPartPlaying(const char* part, bool isWanted, bool& isPlaying) {
    constexpr float FadeSeconds = 3;
    if (std::exchange(isPlaying, isWanted) != isWanted) {
        _music.SetPart(game::SoundId(part), isWanted ? 1 : 0, FadeSeconds);
    }
}

} // namespace battle
