#pragma once

#include "core/logging/EngineLogger.h"
#include "core/mediation/Lifecycle.h"
#include "debugging/DebugTools.h"
#include "shell/audio/Sounds.h"

#include <deque>

// Panels for the log, sounds and rendering.

namespace debugging {

/// Keeps the last lines of the log for the debug console, in addition to the normal log output.
class LogConsole {
public:
    struct Line {
        core::EEngineLogEntry Entry;
        std::string Text;
    };

    /// Adds a line, and also writes it to the terminal. Can be called from any thread.
    static void Write(core::EEngineLogEntry entry, std::string_view line);
    /// Returns the lines, newest last.
    static std::vector<Line> Lines();
};

/// Lists the last sounds, newest first. It records them from the start of the scene, even while the panel is closed.
class SoundDebugPanel final : public core::Extends<ADebugPanel, core::IDisposable> {
public:
    explicit SoundDebugPanel(shell::ISoundController& sounds);

    std::string Name() const override { return "Sound"; }
    void OnGui(Gui& gui) override;
    void Dispose() override { _subscriptions.End(); }

    /// Returns the list as text to paste elsewhere, one line per sound.
    std::string CopyData() const;

private:
    void LayOutControls(Gui& gui);
    void Shorten();

    std::deque<shell::DebugSoundData> _sounds;
    std::string _rows = "20";
    size_t _maxRows = 20;
    bool _isRecording = true;
    bool _showsPositions = false;
    bool _showsLegend = false;
    core::Lifetime _subscriptions;
};

} // namespace debugging
