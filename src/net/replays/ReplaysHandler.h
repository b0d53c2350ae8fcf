#pragma once

#include "game/online/ReplaysSettings.h"
#include "match/GameplaySignals.h"
#include "net/replays/GameRecorder.h"
#include "net/replays/GameReplayer.h"

namespace net {

/// Starts and stops recording and replaying with the match, and saves the recording. Updated after the recorder, so
/// that the last frame is included.
class ReplaysHandler final
    : public core::Implements<match::IGameStartListener, match::IGameOverListener, core::ILateUpdatable> {
public:
    ReplaysHandler(IGameRecorder* recorder, IGameReplayer* replayer, const game::ReplaysSettings& settings)
        : _recorder(recorder), _replayer(replayer), _settings(settings) {}

    void OnGameStart(const match::GameStartSignal&) override {
        if (_recorder && _settings.RecordingEnabled) {
            _recorder->Start();
        }
        if (_replayer) {
            _replayer->Start();
        }
    }
    void OnGameOver(const match::GameOverSignal&) override {
        _isOver = true;
        if (_replayer) {
            _replayer->Stop();
        }
    }
    void LateUpdate(float) override {
        if (_isOver && _recorder && _recorder->IsActive()) {
            _recorder->Stop();
            _recorder->Save();
        }
    }

private:
    IGameRecorder* _recorder;
    IGameReplayer* _replayer;
    const game::ReplaysSettings& _settings;
    bool _isOver = false;
};

} // namespace net
