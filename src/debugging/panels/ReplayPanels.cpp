/*
 * Lists recorded matches, loads them from disk or the web, and controls the recorder and the
 * replayer of the current match. Both sources end in Read, which parses the recording on another
 * thread; Update collects the result and hands it to SwitchForReplay. That method checks the map,
 * stores the recording in the record shared with the panel and starts the match it describes.
 * Replay speed is shown by a separate panel, bound through its own function.
 */
#include "core/config/ProgramCommit.h"
#include "debugging/panels/Panel.h"
#include "debugging/panels/Panels.h"
#include "game/scenes/SceneInfo.h"
#include "match/GameModeHelper.h"
#include "net/replays/GameRecorder.h"
#include "net/replays/GameReplayer.h"
#include "net/replays/ReplayPerfomanceCollector.h"
#include "platform/host/Host.h"
#include "shell/scenes/SceneSwitch.h"
#include "shell/web/WebClient.h"

#include <sstream>

// Panels for recorded matches.

namespace debugging {

namespace {

class ReplayStarter final : public core::Implements<net::IReplayStarter> {
public:
    ReplayStarter(net::GameRecordData& shown, const game::ISceneLoadingInfoDatabase& scenes,
                  shell::IMatchStarter& matches)
        : _shown(shown), _scenes(scenes), _matches(matches) {}

    void SwitchForReplay(const net::GameRecordData& record) override {
        _scenes.Get(record.MatchInfo.Scene); // throws if the map is unknown, before the current match is ended
        // Copied, because Update passes a local variable, and done before SwitchTo so that the
        // recording is in place when the match starts.
        _shown = record;
        _matches.SwitchTo(net::MatchOf(record));
    }

private:
    net::GameRecordData& _shown;
    const game::ISceneLoadingInfoDatabase& _scenes;
    shell::IMatchStarter& _matches;
};

/// Saves the recording of the current match, and plays recordings from the working directory or from a web address.
class ReplayDebugPanel final : public core::Extends<ADebugPanel> {
public:
    ReplayDebugPanel(net::IReplayStarter& replays, const net::GameRecordData& shown, game::ReplaysSettings& settings,
                     core::ITimeStampProvider& clock, platform::Host& host, shell::IWebClient& web,
                     net::IGameRecorder* recorder, net::IGameReplayer* replayer)
        : _replays(replays),
          _shown(shown),
          _settings(settings),
          _clock(clock),
          _host(host),
          _web(web),
          _recorder(recorder),
          _replayer(replayer),
          _tickRate(host.Graphics().framesPerSecond) {}

    std::string Name() const override { return "Replays"; }
    void OnOpen() override { FetchReplays(); }
    void Update(float deltaTime) override;
    void OnGui(Gui& gui) override;

private:
    using Reading = std::future<net::GameRecordData>;

    void FetchReplays();
    void LoadReplay(const std::filesystem::path& file);
    void Download();
    void Read(std::function<net::GameRecordData()> read);
    void LayOutType(Gui& gui);
    void LayOutFiles(Gui& gui);

    net::IReplayStarter& _replays;
    const net::GameRecordData& _shown;
    game::ReplaysSettings& _settings;
    core::ITimeStampProvider& _clock;
    platform::Host& _host;
    shell::IWebClient& _web;
    net::IGameRecorder* _recorder;
    net::IGameReplayer* _replayer;
    std::vector<std::filesystem::path> _files;
    // Starts at zero, so the first Update looks for files at once.
    float _secondsToFetch = 0;
    std::string _replayId;
    // Frame rate to set when a recording starts to play; 0 leaves it as it is.
    int32_t _tickRate;
    float _second = 60; // match time to fast-forward to, in seconds
    std::string _message;
    // Valid from the start of a reading until Update collects it. It comes from std::async, so
    // destroying the panel waits for the thread to finish.
    Reading _reading;
    core::Lifetime _download;
};

void ReplayDebugPanel::FetchReplays() {
    _files.clear();
    std::error_code ignored;
    // With an error code, a directory that can't be opened gives an empty list instead of an
    // exception.
    for (const auto& entry : std::filesystem::directory_iterator(std::filesystem::current_path(), ignored)) {
        const std::string name = entry.path().filename().string();
        // While a recorder is active, a .json.part file may be the one it is writing, so such
        // files are listed only at other times: Replay7.json.part needs an inactive recorder,
        // Replay7.json is listed either way.
        const bool isLeftByCrash = name.ends_with(".json.part") && !(_recorder && _recorder->IsActive());
        if (name.starts_with("Replay") && (name.ends_with(".json") || isLeftByCrash)) {
            _files.push_back(entry.path());
        }
    }
    std::ranges::sort(_files, std::greater()); // newest first
}

void ReplayDebugPanel::Update(float deltaTime) {
    // The list of recordings is refreshed regularly, because another thread may finish writing one at any time.
    constexpr float SecondsBetweenLooks = 1;
    _secondsToFetch -= deltaTime;
    if (_secondsToFetch <= 0) {
        _secondsToFetch = SecondsBetweenLooks;
        FetchReplays();
    }
    // A wait of zero seconds only asks whether the result is there, so the frame isn't held up.
    // The check of valid must come first, because waiting on an empty future is undefined.
    if (_reading.valid() && _reading.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
        try {
            // Rethrows what the reading thread threw. Either way the future is empty afterwards,
            // which lets Read accept the next request.
            const net::GameRecordData record = _reading.get();
            _message.clear();
            if (_tickRate > 0) {
                _host.Graphics().framesPerSecond = _tickRate;
            }
            _replays.SwitchForReplay(record);
        } catch (const std::exception& error) {
            core::Logger::LogException(error);
            _message = error.what();
        }
    }
}

// Allows one reading at a time; a request made during another is dropped.
void ReplayDebugPanel::Read(std::function<net::GameRecordData()> read) {
    if (!_reading.valid()) {
        _message = "Reading...";
        // The async policy is needed: a deferred task never reports ready to wait_for, so Update
        // would never collect it.
        _reading = std::async(std::launch::async, std::move(read));
    }
}

void ReplayDebugPanel::LoadReplay(const std::filesystem::path& file) {
    // The path is copied because FetchReplays may rebuild _files while the thread is still
    // reading.
    Read([file] { return net::ReadGameRecord(file); });
}

void ReplayDebugPanel::Download() {
    constexpr float LongestSeconds = 600;
    constexpr size_t LongestBody = 256 << 20;
    const bool hasScheme = _settings.DownloadHost.find("://") != std::string::npos;
    const std::string host = (hasScheme ? "" : "https://") + _settings.DownloadHost;
    _message = "Downloading...";
    // Ends the previous request first, so that only the newest one is left to answer.
    _download.End();
    _web.Get(_download,
             {.address = host + "/uc?export=download&id=" + shell::UrlEncoded(_replayId),
              .timeoutSeconds = LongestSeconds,
              .maxBodySize = LongestBody},
             [this](const shell::WebResponse& answer) {
                 if (!answer.IsSuccess()) {
                     _message = core::Format("Cannot download the recording: {0} {1}", answer.status, answer.error);
                     return;
                 }
                 // Shared, because std::function needs a callable that can be copied and a stream
                 // can't be. The id is copied too, so the thread doesn't read a field that the
                 // user may be editing.
                 auto text = std::make_shared<std::istringstream>(answer.body);
                 Read([text, id = _replayId] { return net::ReadGameRecord(text, id); });
             });
}

void ReplayDebugPanel::OnGui(Gui& gui) {
    // Both flags are taken once, and a missing recorder or replayer counts as inactive. A press of
    // a stop button therefore changes the layout only in the next pass.
    const bool isRecording = _recorder && _recorder->IsActive();
    const bool isReplaying = _replayer && _replayer->IsActive();
    gui.Label(core::Format("<b>Mode: {0}</b>", isReplaying ? _shown.Type : _settings.Type));
    if (isRecording) {
        gui.Label(core::Format("Recording: {0}", _clock.TimeStamp()));
    }
    if (isReplaying) {
        gui.Label(core::Format("Replaying: {0} / {1}", _clock.TimeStamp(), _replayer->LastTimestamp()));
        if (_shown.ProgramCommit != core::ProgramCommit()) {
            gui.Text(
                core::Format("Recorded by commit '{0}'; this is '{1}'.", _shown.ProgramCommit, core::ProgramCommit()),
                PanelWidth, platform::Style::FaintTextColor);
        }
    }
    const auto stopClock = [this] {
        _clock.Stop();
        _clock.Reset();
    };
    if (isRecording) {
        gui.Space(20);
        if (gui.Button("Stop recording and Save", PanelWidth)) {
            stopClock();
            _recorder->Stop();
            // Comes after Stop, so that nothing more is recorded when the file is written.
            _recorder->Save();
        }
    }
    if (isReplaying) {
        gui.Space(20);
        if (gui.NumberButton("Fast-forward to second", _second, PanelWidth * 3 / 4 - 25, PanelWidth / 4)) {
            // Seconds become milliseconds: 60 gives 60,000. The upper limit of 1,000,000 seconds
            // gives 1,000,000,000, which still fits in an int32_t.
            _replayer->SkipTo(static_cast<int32_t>(std::clamp(_second, 0.0f, 1e6f) * 1000));
        }
        if (gui.Button("Stop replaying", PanelWidth)) {
            stopClock();
            _replayer->Stop();
        }
    }
    // The kind of recording can be changed only while neither is running.
    if (!isRecording && !isReplaying) {
        gui.Label("Stopped");
        LayOutType(gui);
    }
    gui.Space(20);
    LayOutFiles(gui);
    if (!_settings.DownloadHost.empty()) {
        const Gui::Group box = gui.Box(PanelWidth);
        gui.Label("enter replay id:");
        gui.Field(_replayId, PanelWidth - 10);
        if (gui.Button("Play", PanelWidth - 10)) {
            Download();
        }
    }
    if (!_message.empty()) {
        gui.Text(_message, PanelWidth);
    }
    LayOutError(gui, _settings.Fault);
}

/// Switches the kind of recording. Recorded inputs let the game simulate the match again, which helps to find the cause
/// of a fault. Recorded states show what players saw, in any version of the game.
void ReplayDebugPanel::LayOutType(Gui& gui) {
    using enum game::EReplayType;
    const game::EReplayType other = _settings.Type == InputsReplay ? StatesReplay : InputsReplay;
    if (gui.Button(core::Format("Switch to {0}", other), PanelWidth)) {
        _settings.Type = other;
    }
}

void ReplayDebugPanel::LayOutFiles(Gui& gui) {
    const Gui::Group box = gui.Box(PanelWidth);
    gui.Label("Select recorded replays:");
    {
        const Gui::Group row = gui.Row();
        gui.Label("TickRate:", 80);
        gui.Number(_tickRate, 100, 0);
    }
    for (const std::filesystem::path& file : _files) {
        if (gui.Button(file.filename().string(), PanelWidth - 10)) {
            LoadReplay(file);
        }
    }
}

/// Shows how fast replays have run since the game started or restarted.
struct Perfomance {
    void operator()(Gui& gui, net::ReplayPerfomanceCollector* collector) const {
        if (!collector) {
            return gui.Label("Only replays are measured.");
        }
        // Checked before the statistics are asked for, since without samples there is nothing to
        // compute them from.
        if (!collector->HasSamples()) {
            return gui.Label("No measurements yet.");
        }
        const Gui::Group box = gui.Box(PanelWidth);
        const auto show = [&](const char* title, const auto& value) {
            gui.Label(core::Format("{0}: {1}", title, value));
        };
        show("Mean value", collector->GetAverage());
        show("Max value", collector->GetMax());
        show("Min value", collector->GetMin());
        show("StdError", collector->StdError());
        show("25 percentile", collector->GetPercentile(0.25f));
        show("Median", collector->GetPercentile(0.5f));
        show("75 percentile", collector->GetPercentile(0.75f));
    }
};

} // namespace

void AddReplayPanel(core::Container& scene) {
    // The panel takes a net::IReplayStarter, which ReplayStarter implements.
    scene.Bind<ReplayStarter>();
    scene.Bind<ReplayDebugPanel>();
}

void AddReplaySpeedPanel(core::Container& match) {
    AddPanel<Perfomance>(match, "Perfomance", EDebugPanelType::Hot); // misspelt, but stored bars contain this name
}

} // namespace debugging
