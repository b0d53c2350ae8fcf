/*
 * Lets a tester find an online match, watch and tune the connection, and ask the server for bots.
 * Three of the panels are classes with a call operator that lays them out anew in each frame;
 * their fields hold what must last between frames, and services arrive as parameters. The bots
 * panel derives from ADebugPanel instead, because it also acts when it opens and when a player
 * joins. Connection settings are written straight into the objects passed in, whereas bots and fat
 * players are requested through debug commands. Lag and byte rates pass through a helper that
 * holds each number for 300 ms.
 */
#include "debugging/panels/MapList.h"
#include "debugging/panels/Panel.h"
#include "debugging/panels/Panels.h"
#include "debugging/panels/PlayerRows.h"
#include "match/DebugCommands.h"
#include "match/GameModeHelper.h"
#include "net/session/Interpolation.h"
#include "net/session/LocalPlayerPrediction.h"
#include "net/session/MatchSearch.h"
#include "net/session/PredictedPlayer.h"
#include "net/session/Statistics.h"
#include "players/signals/PlayerListeners.h"
#include "shell/scenes/GameModeSettingsStorage.h"
#include "storage/StoredSettings.h"

// Panels for finding online matches, for the connection, and for bots on the server.

namespace debugging {

namespace {

/// Searches for an online match on the chosen server, either on the chosen map or on any map.
class NetworkGame {
public:
    void operator()(Gui& gui, const game::IGameModeInfoDatabase& maps, game::IGameModeSettingsStorage& choice,
                    net::MatchSearch& search, game::NetworkSettings& settings, storage::StoredSettings& store) {
        constexpr const char* StoredAddress = "IP";
        constexpr const char* StoredPort = "PORT";
        // The stored address is applied only in the first frame. In later frames it would
        // overwrite whatever the tester types into the address field.
        if (const std::string* address = store.Find(StoredAddress); address && !_isBegun) {
            settings.ServerAddress = *address;
        }
        _isBegun = true;
        LayOutServer(gui, settings);
        LayOutError(gui, search.Reason());
        // While a search runs, neither start button is laid out, so a second search can't be
        // started from here until the first one stops.
        if (search.IsSearching()) {
            LayOutWaiting(gui, search);
        } else if (gui.Button("Enter queue", PanelWidth)) {
            // Stored before the search starts, so the address is remembered even if the search
            // fails. "Enter to first" leaves the store as it is.
            store.Set(StoredAddress, settings.ServerAddress);
            store.Set(StoredPort, core::ToText(settings.ServerPort));
            store.Save();
            // The tester doesn't choose the sub mode: it comes from the first match found for the
            // chosen mode and scene. The settings storage and the search must get the same one.
            const game::EGameSubMode subMode =
                match::GameModeHelper::GetFirstMatch(_map.GameMode, _map.Scene).GameSubMode;
            choice.SetGameMode(_map.GameMode, subMode, -1);
            search.Start({settings.ServerAddress, settings.ServerPort, _map.GameMode, subMode, _map.Scene});
        } else if (gui.Button("Enter to first", PanelWidth)) {
            // Sets only the address and port. The mode, sub mode and scene keep their defaults,
            // which is how a match on any map is requested.
            search.Start({.Address = settings.ServerAddress, .Port = settings.ServerPort});
        }
        gui.Space(5);
        gui.Label(core::Format("Mode: {0}, scene: {1}", _map.GameMode, _map.Scene));
        // An empty result keeps the earlier choice. The label above is already laid out by now, so
        // it shows a new choice one frame later.
        _map = LayOutMaps(gui, maps).value_or(_map);
    }

private:
    void LayOutServer(Gui& gui, game::NetworkSettings& settings) {
        constexpr const char* Servers[] = {"test.example.net", "203.0.113.10", "203.0.113.11",
                                           "127.0.0.1",        "192.168.0.10", "192.168.1.10"};
        {
            const Gui::Group row = gui.Row();
            gui.Label("MM Server:", 70);
            gui.Field(settings.ServerAddress, 130);
            _isListOpen = gui.ButtonToggle(_isListOpen ? "<<" : ">>", _isListOpen, 32);
            gui.Number(settings.ServerPort, 60);
        }
        // A closed list lays out no buttons, because that check comes first. The address in use is
        // skipped, as picking it would change nothing. Picking a server closes the list at once,
        // so the servers after it aren't laid out in that frame either.
        for (const char* server : Servers) {
            if (_isListOpen && server != settings.ServerAddress && gui.Button(server, PanelWidth)) {
                settings.ServerAddress = server;
                _isListOpen = false;
            }
        }
        gui.Space(5);
    }

    static void LayOutWaiting(Gui& gui, net::MatchSearch& search) {
        // A search without a queue status counts as still connecting. The button below is laid out
        // in both cases, so a search can be stopped before it reaches the queue.
        if (const auto* status = search.QueueStatus()) {
            gui.Label("Waiting for match...");
            gui.Label(core::Format("Place In Queue: {0}", status->PlaceInQueue));
            gui.Label(core::Format("Left for Start: {0}", status->TimeToStart));
        } else {
            gui.Label("Connecting...");
        }
        if (gui.Button("Disconnect", PanelWidth)) {
            search.Stop();
        }
    }

    bool _isBegun = false;
    bool _isListOpen = false;
    // Searched for if the tester presses "Enter queue" without picking a map.
    ChosenMap _map{game::EGameMode::Deathmatch, game::EScene::DeathmatchDay};
};

/// Displays a number that changes every frame, but updates it rarely enough to be readable.
class ThrottledNumber {
public:
    // Returns the same number until 300 ms have passed since the last update. After an update at
    // 1000, calls at 1016 and 1299 still return the old number, and a call at 1300 takes the new
    // one. A clock that has gone back to before the last update also causes an update; otherwise
    // the number would stay frozen until the clock caught up.
    int32_t Show(int32_t number, const core::ITimeStampProvider& clock) {
        constexpr int32_t UpdateInterval = 300; // milliseconds between updates
        if (const int32_t now = clock.TimeStamp(); now < _since || now - _since >= UpdateInterval) {
            _since = now;
            _shown = number;
        }
        return _shown;
    }

private:
    int32_t _shown = 0;
    // The largest value makes `now < _since` true in the first call, so the first number is shown
    // at once instead of 0.
    int32_t _since = std::numeric_limits<int32_t>::max();
};

/// Shows the connection and its settings. Toggles take effect at once, except prediction, which changes when the local
/// player respawns.
class Network {
public:
    void operator()(Gui& gui, const net::IGameNetworkService& server, const core::ITimeStampProvider& clock,
                    const net::IRoundtripTimeProvider& lag, net::ILocalPlayerPredictionController& prediction,
                    const net::PredictedPlayer& self, game::NetworkClientSettings& settings,
                    net::IInterpolationStatesController& between, game::IReconnectionController& connection,
                    const players::IPlayersInfoDatabase& players, const shell::GameModeSettingsStorage& match) {
        // Without a session these lines are left out, but the lag and the settings below are still
        // shown.
        if (const auto session = server.GetSession()) {
            gui.Label(core::Format("Status: {0}", session->GetConnection().IsOpen() ? "Connected" : "Disconnected"));
            gui.Label(core::Format("Server: {0}", session->GetConnection().RemoteEndPoint()));
            gui.Label(core::Format("Remote Peer Id: {0}", session->Id()));
            gui.Label(core::Format("Peer Id: {0}", session->Id())); // both ends use the same session id
            gui.Label(
                core::Format("Peer Status: {0}", session->GetConnection().IsClosedHere() ? "NotRunning" : "Running"));
            gui.Label(core::Format("Peer Port: {0}", session->GetConnection().LocalPort()));
        }
        // The lag and the round trip need a ThrottledNumber each, because it remembers a single
        // number and the time of its update. The transport's value is shown unthrottled.
        gui.Label(core::Format("Lag: {0} ms", _lag.Show(lag.GetFullLag(), clock)));
        gui.Label(core::Format("RTT: {0} ms", _roundTrip.Show(lag.GetRoundtripTime(), clock)));
        gui.Label(core::Format("Transport RTT: {0} ms", server.GetRoundtripTime()));
        gui.Space(10);
        // The toggle's result is passed on in each frame, so the setter is also called when
        // nothing has changed.
        prediction.SetPredictionEnabled(gui.Toggle("Local Player Prediction", prediction.PredictionEnabled()));
        gui.Label(self.IsPredicted() ? core::Format("{0:F2} m from its position on the server", self.Error())
                                     // Always show a line of text, so that the controls below don't move.
                                     : "At its position on the server");
        LayOutInterpolation(gui, settings, between);
        gui.Label(core::Format("Own player: id {0}", match.GetOwnerId()));
        LayOutTeams(gui, players.Values());
        if (gui.Button("Send disconnect", PanelWidth)) {
            connection.TestDisconnectCheat();
        }
    }

private:
    void LayOutInterpolation(Gui& gui, game::NetworkClientSettings& settings,
                             net::IInterpolationStatesController& between) {
        using enum game::EWorldStatesApplyType;
        // These act as radio buttons: the type in use is drawn as pressed, and pressing another
        // one stores its type. A result of false is ignored, so one type stays in use even if its
        // own button is pressed again.
        for (const auto type : {WithoutInterpolation, InterpolationBuffer, InterpolationLerp, OldReceived}) {
            if (gui.ButtonToggle(core::ToText(type), settings.EnableInterpolation == type, PanelWidth)) {
                settings.EnableInterpolation = type;
            }
        }
        if (!gui.Fold("EnablePositionInterpolationDetails", _areDetailsOpen)) {
            return;
        }
        // Each pair refers to a field of `between`. The pairs are const, but that doesn't extend
        // to the bool behind the reference, so the loop below writes each toggle's result straight
        // into the controller.
        const std::pair<const char*, bool&> switches[] = {
            {"Position", between.EnablePosition}, {"Rotation", between.EnableRotation},
            {"Origin", between.EnableOrigin},     {"Direction", between.EnableDirection},
            {"Look", between.EnableLook},         {"LookAt", between.EnableLookAt},
            {"Gliding", between.EnableGliding}};
        for (const auto& [caption, isOn] : switches) {
            isOn = gui.Toggle(caption, isOn);
        }
    }

    // Takes the list by value because it sorts it. The sort is stable, so players of the same team
    // keep the order in which they were passed in.
    static void LayOutTeams(Gui& gui, std::vector<players::PlayerInfo> infos) {
        std::ranges::stable_sort(infos, {}, &players::PlayerInfo::Team);
        std::optional<players::EPlayerTeam> team;
        for (const players::PlayerInfo& info : infos) {
            // `exchange` stores this player's team and returns the one before it, so a heading
            // appears wherever the team changes. For teams 1, 1, 2 that is before the first and
            // the third player; the first always gets a heading because `team` starts empty.
            // Without the sort, a team could get several headings.
            if (std::exchange(team, info.Team) != info.Team) {
                gui.Space(10);
                gui.Label(core::Format("<b>{0}</b>", info.Team));
            }
            gui.Label(core::Format("id {0} Name {1} Team {2}", info.Id, info.Name, info.Team));
        }
    }

    bool _areDetailsOpen = false;
    ThrottledNumber _lag;
    ThrottledNumber _roundTrip;
};

// Shows the collected statistics, the connection's totals and the rates derived from them. A rate
// starts as the difference between the totals of two successive layouts, goes into a moving
// average and is then throttled for reading.
class NetworkStats {
public:
    void operator()(Gui& gui, net::INetworkStatistics& statistics, const net::IGameNetworkService& server,
                    const core::ITimeStampProvider& clock) {
        if (gui.Button(statistics.IsEnabled() ? "Disable DTO Stats" : "Enable DTO Stats", PanelWidth)) {
            statistics.IsEnabled() ? statistics.Disable() : statistics.Enable();
        }
        gui.Label(statistics.GetView());
        const net::Traffic now = server.GetTraffic();
        const auto session = server.GetSession();
        gui.Label("<b>Connection Stats:</b>");
        gui.Label(core::Format("Sent {0} bytes in {1} datagrams", now.sentBytes, now.sentDatagrams));
        gui.Label(core::Format("Received {0} bytes in {1} datagrams", now.receivedBytes, now.receivedDatagrams));
        // The loss is a fraction, so 0.025 is shown as 2.5 %. Without a session, 0 is shown.
        gui.Label(core::Format("Lost and resent: {0:F1} %", session ? session->GetConnection().Loss() * 100 : 0));
        gui.Label("<b>Bandwidth Stats:</b>");
        // The averages need the clock, which arrives only with the call, so the first frame
        // creates them. It adds no sample: with no earlier totals to subtract, all traffic so far
        // would count as that of one frame.
        if (!_sent) {
            _sent.emplace(clock);
            _received.emplace(clock);
        } else if (now.sentBytes >= _last.sentBytes && now.receivedBytes >= _last.receivedBytes) {
            // Not reached if a new connection has just reset the totals to 0.
            _sent->UpdatePerSecond(static_cast<float>(now.sentBytes - _last.sentBytes));
            _received->UpdatePerSecond(static_cast<float>(now.receivedBytes - _last.receivedBytes));
        }
        // Stored in every case, also after a reset. Totals of 5000 and then 5600 bytes give a
        // sample of 600; if a reset then brings 0, that frame adds no sample, and 0 becomes the
        // base for the next one.
        _last = now;
        gui.Label(core::Format("Sent Bytes/s {0}", _shownSent.Show(static_cast<int32_t>(_sent->Value()), clock)));
        gui.Label(
            core::Format("Received Bytes/s {0}", _shownReceived.Show(static_cast<int32_t>(_received->Value()), clock)));
    }

private:
    std::optional<core::WeightedTimedMovingAverage> _sent;
    std::optional<core::WeightedTimedMovingAverage> _received;
    net::Traffic _last;
    ThrottledNumber _shownSent;
    ThrottledNumber _shownReceived;
};

/// Asks the server to add bots, and to make players hard to kill.
class NetworkBots final : public core::Extends<ADebugPanel, players::IPlayerEnableListener> {
public:
    NetworkBots(core::EntitiesContext& entities, const players::IPlayersInfoDatabase& infos,
                DebugPlayersController& selection, const battle::ILocalPlayerProvider& localPlayer,
                match::IDebugCommandHandler& commands, const players::MatchInfo& info)
        : _entities(entities),
          _selection(selection),
          _localPlayer(localPlayer),
          _commands(commands),
          _info(info),
          _selector(entities, infos, selection) {}

    std::string Name() const override { return "Bots"; }
    void OnOpen() override {
        // Falls back to the local player only if nobody is selected, so a selection made elsewhere
        // survives the opening of this panel.
        if (_selection.GetSelectedPlayer().IsNull()) {
            _selection.SelectPlayer(_localPlayer.EntityId());
        }
    }
    void OnGui(Gui& gui) override {
        LayOutServerHint(gui, _info);
        LayOutSpawning(gui);
        // The selector's row needs at least one player. The controls for spawning come before this
        // check, so they are laid out even when there are none.
        if (_selector.Players().empty()) {
            return gui.Label("No players on scene");
        }
        _selector.LayOut(gui);
        gui.Space(5);
        // Read after the row is laid out, since an arrow may just have moved to another player.
        const core::EntityId player = _selector.Current();
        if (gui.Button(core::Format("Set Fat ({0})", _selector.NameOf(player)))) {
            _commands.Do(match::SetPlayerFatCommand{player});
        }
        gui.Space(5);
        LayOutIK(gui, _entities, player);
    }
    /// Selects the requested bot: the player who joined last.
    void OnPlayerEnable(const players::PlayerEnableSignal&) override {
        // If there were 4 players at the request, the signal that finds 5 ends the wait, and
        // Select(-1) picks index 4, the highest entity id. With the count cleared, later joins
        // leave the selection alone.
        if (_playersBefore && _selector.Players().size() > *_playersBefore) {
            _playersBefore.reset();
            _selector.Select(-1);
        }
    }

private:
    void LayOutSpawning(Gui& gui) {
        const Gui::Group tint = gui.Tint({0.1f, 0.35f, 0.15f});
        _team = gui.Selector("Team", _teams, _team);
        const std::optional<core::Vector3> position = FindPositionNear(_localPlayer, _entities);
        // Without a local player there is no position, and the button is disabled. Reading
        // `*position` below without a check depends on that.
        const Gui::Group alone = gui.Disabled(!position);
        if (gui.Button("Spawn Player (Near)")) {
            // The index of the chosen name is used as the enum's value, which works only while the
            // values of EPlayerTeam count up from 0.
            _commands.Do(match::SpawnBotCommand{.Position = *position, .Team = static_cast<game::EPlayerTeam>(_team)});
            // OnPlayerEnable waits until there are more players than this. Another press before
            // then replaces the count.
            _playersBefore = _selector.Players().size();
        }
    }

    core::EntitiesContext& _entities;
    DebugPlayersController& _selection;
    const battle::ILocalPlayerProvider& _localPlayer;
    match::IDebugCommandHandler& _commands;
    const players::MatchInfo& _info;
    PlayerSelector _selector;
    std::vector<std::string> _teams = NamesOf<game::EPlayerTeam>();
    size_t _team = 1;
    std::optional<size_t> _playersBefore; // set while a requested bot hasn't joined yet
};

} // namespace

void AddNetworkGamePanel(core::Container& menu) {
    AddPanel<NetworkGame>(menu, "Network Game", EDebugPanelType::Hot);
}

void AddNetworkPanels(core::Container& match) {
    match.Bind<net::NetworkStatistics>();
    AddPanel<Network>(match, "Network");
    AddPanel<NetworkStats>(match, "NetworkStats");
    // Bound directly, because it is a panel itself and takes its services in its constructor.
    // AddPanel is for classes that have only a call operator.
    match.Bind<NetworkBots>();
}

} // namespace debugging
