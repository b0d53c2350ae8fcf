/*
 * Collects log lines and played sounds for display, and edits the host's graphics settings in
 * place. Log lines go into one shared, locked list, and the console draws a copy of it. Sounds
 * arrive through a subscription made in the panel's constructor and are trimmed to the requested
 * number of rows when the panel is drawn.
 */
#include "debugging/panels/EnginePanels.h"

#include "debugging/panels/Panel.h"
#include "debugging/panels/Panels.h"
#include "platform/host/Clipboard.h"
#include "platform/host/Host.h"
#include "platform/ui/Style.h"

#include <charconv>
#include <mutex>

namespace debugging {

namespace {

// Maximum number of sounds to keep, because recording continues while the panel is closed.
constexpr size_t MaxSounds = 1000;

constexpr const char* Legend =
    "Name - название звукового файла.\n"
    "Entry - коэффициент громкости из AudioClipEntry. Хранится в БД звуков.\n"
    "Info - коэффициент громкости из SoundInfo. Для части звуков происходит вычисление видимости источника и "
    "применяются значения из GamePlaySoundSettings.\n"
    "MaxDist - свойство источника звука. MaxDistance is the distance a sound stops attenuating at.\n"
    "Pos - позиция источника звука в пространстве.\n"
    "Финальная громкость получается перемножением: Entry * Info * Базовая громкость.";

// Gives an empty string for a sound without a position, so the table and the copied text need no
// case of their own for it.
std::string PositionOf(const shell::DebugSoundData& sound) {
    return sound.Position
               ? core::Format("X:{0} Y:{1} Z:{2}", sound.Position->x(), sound.Position->y(), sound.Position->z())
               : std::string();
}

// The lines may only be read or changed while access is held, because log entries can come from
// any thread.
struct Log {
    std::mutex access;
    std::deque<LogConsole::Line> lines;
};

Log& SharedLog() {
    // Created on the first call, which C++ makes thread-safe, so logging works however early it
    // starts.
    static Log log;
    return log;
}

} // namespace

void LogConsole::Write(core::EEngineLogEntry entry, std::string_view line) {
    constexpr size_t Most = 200;
    // Done before the lock is taken, so terminal output doesn't hold up threads waiting for the
    // list. Lines from two threads can therefore appear in a different order in the terminal and
    // in the list.
    core::WriteToTerminal(entry, line);
    Log& log = SharedLog();
    const std::scoped_lock lock(log.access);
    log.lines.push_back({entry, std::string(line)});
    // Each call adds one line, so removing one is enough: the 201st line pushes out the oldest and
    // 200 remain.
    if (log.lines.size() > Most) {
        log.lines.pop_front();
    }
}

std::vector<LogConsole::Line> LogConsole::Lines() {
    Log& log = SharedLog();
    const std::scoped_lock lock(log.access);
    // The copy is finished before the lock is released, so callers can go through the result
    // without locking.
    return {log.lines.begin(), log.lines.end()};
}

SoundDebugPanel::SoundDebugPanel(shell::ISoundController& sounds) {
    // The handler captures this, so the subscription must not outlast the panel. Dispose ends it.
    sounds.OnDebugSoundPlay.Subscribe(_subscriptions, [this](const shell::DebugSoundData& sound) {
        if (_isRecording) {
            _sounds.push_front(sound);
            // New sounds go in at the front, so shrinking drops the oldest. The std::min keeps
            // resize from padding a shorter list with empty sounds.
            _sounds.resize(std::min(_sounds.size(), MaxSounds));
        }
    });
}

void SoundDebugPanel::OnGui(Gui& gui) {
    constexpr float Widths[] = {130, 35, 35, 50, 100};
    LayOutControls(gui);
    if (_showsLegend) {
        gui.Text(Legend, PanelWidth);
    }
    // Lays out the heading and the sounds alike, which keeps the columns aligned.
    const auto row = [&](const std::string& name, const std::string& entry, const std::string& info,
                         const std::string& distance, const std::string& place) {
        const Gui::Group group = gui.Row();
        gui.Label(name, Widths[0]);
        gui.Label(entry, Widths[1]);
        gui.Label(info, Widths[2]);
        gui.Label(distance, Widths[3]);
        if (_showsPositions) {
            gui.Label(place, Widths[4]);
        }
    };
    row("Name", "Entry", "Info", "MaxDist", "Position");
    // Has to follow LayOutControls, which reads the row limit from the text field. Until the panel
    // is drawn, the list can grow up to MaxSounds.
    Shorten();
    const auto number = [](float value) { return core::Format("{0:F2}", value); };
    for (const shell::DebugSoundData& sound : _sounds) {
        row(sound.ClipName, number(sound.EntryVolume), number(sound.InfoVolume), number(sound.MaxDistance),
            PositionOf(sound));
    }
}

void SoundDebugPanel::LayOutControls(Gui& gui) {
    {
        const Gui::Group row = gui.Row();
        _isRecording = gui.Toggle("Enabled", _isRecording);
        _showsPositions = gui.Toggle("ShowPos", _showsPositions);
        _showsLegend = gui.Toggle("Legend", _showsLegend);
    }
    const Gui::Group row = gui.Row();
    if (gui.Button("Clear", 50)) {
        _sounds.clear();
    }
    if (gui.Button("Copy", 50)) {
        platform::CopyToClipboard(CopyData());
    }
    gui.Label("Rows:");
    gui.Field(_rows, 30);
    // std::from_chars leaves its target unchanged when it fails, so the limit is reset first. "12"
    // gives 12, while an empty field or one without a leading number gives 0 rows.
    _maxRows = 0;
    std::from_chars(_rows.data(), _rows.data() + _rows.size(), _maxRows);
}

// Removes the oldest sounds for good rather than hiding them, so raising the limit later doesn't
// bring them back.
void SoundDebugPanel::Shorten() {
    if (_sounds.size() > _maxRows) {
        _sounds.resize(_maxRows);
    }
}

std::string SoundDebugPanel::CopyData() const {
    std::string text;
    for (const shell::DebugSoundData& sound : _sounds) {
        // Uses the order of the table's columns, for example "shot; 0.50; 1.00; 20.00", with the
        // position added at the end if it is being shown.
        text += core::Format("{0}; {1:F2}; {2:F2}; {3:F2}", sound.ClipName, sound.EntryVolume, sound.InfoVolume,
                             sound.MaxDistance);
        text += _showsPositions ? "; " + PositionOf(sound) + "\n" : "\n";
    }
    return text;
}

namespace {

/// Shows the last lines of the log.
struct Console {
    bool isShown = false;

    void operator()(Gui& gui) {
        // A press flips the state, and without one the XOR with false leaves it as it was.
        isShown ^= gui.Button(isShown ? "Hide" : "Show");
        if (isShown) {
            // Goes through a copy, so other threads can keep logging while the lines are drawn.
            for (const LogConsole::Line& line : LogConsole::Lines()) {
                gui.Text(line.Text, PanelWidth,
                         line.Entry == core::EEngineLogEntry::Plain     ? platform::Style::TextColor
                         : line.Entry == core::EEngineLogEntry::Warning ? platform::Style::Accent
                                                                        : platform::Style::Bad);
            }
        }
    }
};

/// Sets the rendering quality, and turns optimisations and post-processing effects on and off individually.
struct Drawing {
    void operator()(Gui& gui, platform::Host& host) const {
        platform::Graphics& graphics = host.Graphics();
        const std::vector<std::string> levels{"0", "1", "2", "3"};
        // The quality doubles as an index into levels, so it has to stay between 0 and 3.
        graphics.quality = static_cast<int>(gui.Selector("Quality", levels, static_cast<size_t>(graphics.quality)));
        {
            const Gui::Group row = gui.Row();
            gui.Label("rScale:", 70);
            gui.Slider(graphics.worldScale, 0.25f, 1, 150);
            gui.Label(core::Format("{0:F2}", graphics.worldScale), 40);
        }
        platform::RenderOptimizations& optimizations = graphics.optimizations;
        optimizations.culling = gui.Toggle("cells", optimizations.culling);
        optimizations.simplerMeshes = gui.Toggle("lods", optimizations.simplerMeshes);
        {
            const Gui::Group row = gui.Row();
            gui.Slider(optimizations.simplerFrom, 0.1f, 3, 150);
            gui.Label(core::Format("{0:F2}", optimizations.simplerFrom), 40);
        }
        graphics.postEffects.all = gui.Toggle("postprocessing", graphics.postEffects.all);
        // Created after the main toggle has been stored, so the individual effects follow its new
        // value in the same draw.
        const Gui::Group disabled = gui.Disabled(!graphics.postEffects.all);
        const std::pair<const char*, bool&> effects[] = {
            {"DepthOfField", graphics.postEffects.blur},         {"MotionBlur", graphics.postEffects.motionBlur},
            {"LensDistortion", graphics.postEffects.distortion}, {"ChromaticAberration", graphics.postEffects.fringes},
            {"Vignette", graphics.postEffects.vignette},         {"ColorAdjustments", graphics.postEffects.colors}};
        // Each pair holds a reference to the setting, so assigning isOn changes the graphics
        // settings although the pair itself is const.
        for (const auto& [name, isOn] : effects) {
            isOn = gui.Toggle(name, isOn);
        }
    }
};

} // namespace

void AddSoundPanel(core::Container& scene) {
    // SoundDebugPanel is a complete panel class and is bound directly, whereas the plain callables
    // in this file go through AddPanel with a title.
    scene.Bind<SoundDebugPanel>();
}

void AddConsolePanel(core::Container& scene) {
    AddPanel<Console>(scene, "Console");
}

void AddEnginePanels(core::Container& match) {
    AddPanel<Drawing>(match, "Graphics");
}

} // namespace debugging
