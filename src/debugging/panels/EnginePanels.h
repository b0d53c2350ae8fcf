#pragma once

#include "core/logging/EngineLogger.h"
#include "core/mediation/Lifecycle.h"
#include "debugging/DebugTools.h"
#include "shell/audio/Sounds.h"

#include <deque>

// What lies nearest the engine.

namespace debugging {

/// The last lines of the log, beside where they go otherwise.
class LogConsole {
public:
    struct Line {
        core::EEngineLogEntry Entry;
        std::string Text;
    };

    /// Adds a line, from any thread.
    static void Write(core::EEngineLogEntry entry, std::string_view line);
    /// The lines, the newest last.
    static std::vector<Line> Lines();
};

/// The last sounds, the newest first. They are noted from the match's start on, open or not.
class SoundDebugPanel final : public core::Extends<ADebugPanel, core::IDisposable> {
public:
    explicit SoundDebugPanel(shell::ISoundController& sounds);

    std::string Name() const override { return "Sound"; }
    void OnGui(Gui& gui) override;
    void Dispose() override { _hearing.End(); }

    /// A line for each, to be pasted elsewhere.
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
    core::Lifetime _hearing;
};

} // namespace debugging
