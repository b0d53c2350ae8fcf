#include "debugging/panels/MapList.h"
#include "debugging/panels/Panel.h"
#include "debugging/panels/Panels.h"
#include "match/GameModeHelper.h"
#include "net/session/Interpolation.h"
#include "net/session/LocalPlayerPrediction.h"
#include "net/session/MatchSearch.h"
#include "net/session/PredictedPlayer.h"
#include "net/session/Statistics.h"
#include "players/registry/PlayerServices.h"
#include "storage/StoredSettings.h"

// Online matches: the way there, and the line.

namespace debugging {

namespace {

/// First the server, then the map.
class NetworkGame {
public:
    void operator()(Gui& gui, const game::IGameModeInfoDatabase& maps, game::IGameModeSettingsStorage& choice,
                    net::MatchSearch& search, game::NetworkSettings& settings, storage::StoredSettings& store) {
        constexpr const char* storedAddress = "IP";
        constexpr const char* storedPort = "PORT";
        if (const std::string* address = store.Find(storedAddress); address && !_isBegun) {
            settings.ServerAddress = *address;
        }
        _isBegun = true;
        LayOutServer(gui, settings);
        if (!search.Reason().empty()) {
            gui.Text(search.Reason(), PanelWidth, platform::Style::Bad);
        }
        if (search.IsSearching()) {
            LayOutWaiting(gui, search);
        } else if (gui.Button("Enter queue", PanelWidth)) {
            store.Set(storedAddress, settings.ServerAddress);
            store.Set(storedPort, core::ToText(settings.ServerPort));
            store.Save();
            const game::EGameSubMode subMode =
                match::GameModeHelper::GetFirstMatch(_map.GameMode, _map.Scene).GameSubMode;
            choice.SetGameMode(_map.GameMode, subMode, -1);
            search.Start({settings.ServerAddress, settings.ServerPort, _map.GameMode, subMode, _map.Scene, false});
        } else if (gui.Button("Enter to first", PanelWidth)) {
            search.Start({.Address = settings.ServerAddress,
                          .Port = settings.ServerPort,
                          .GameMode = game::EGameMode::Unknown,
                          .IsPredicted = false});
        }
        gui.Space(5);
        gui.Label(core::Format("Mode: {0}, scene: {1}", _map.GameMode, _map.Scene));
        _map = LayOutMaps(gui, maps).value_or(_map);
    }

private:
    void LayOutServer(Gui& gui, game::NetworkSettings& settings) {
        constexpr const char* servers[] = {"test.example.net", "203.0.113.10", "203.0.113.11",
                                           "127.0.0.1",        "192.168.0.10", "192.168.1.10"};
        {
            const Gui::Group row = gui.Row();
            gui.Label("MM Server:", 70);
            gui.Field(settings.ServerAddress, 130);
            gui.Number(settings.ServerPort, 60);
            _isListOpen = gui.ButtonToggle(_isListOpen ? "<<" : ">>", _isListOpen, 32);
        }
        for (const char* server : servers) {
            if (_isListOpen && server != settings.ServerAddress && gui.Button(server, PanelWidth)) {
                settings.ServerAddress = server;
                _isListOpen = false;
            }
        }
        gui.Space(5);
    }

    static void LayOutWaiting(Gui& gui, net::MatchSearch& search) {
        if (const auto* place = search.Place()) {
            gui.Label("Waiting for match...");
            gui.Label(core::Format("Place In Queue: {0}", place->PlaceInQueue));
            gui.Label(core::Format("Left for Start: {0}", place->TimeToStart));
        } else {
            gui.Label("Connecting...");
        }
        if (gui.Button("Disconnect", PanelWidth)) {
            search.Stop();
        }
    }

    bool _isBegun = false;
    bool _isListOpen = false;
    ChosenMap _map{game::EGameMode::Deathmatch, game::EScene::DeathmatchDay};
};

/// What can be switched there counts at once, but prediction from the own player's next return on.
class Network {
public:
    void operator()(Gui& gui, const net::IGameNetworkService& server, const net::IRoundtripTimeProvider& lag,
                    net::ILocalPlayerPredictionController& prediction, const net::PredictedPlayer& self,
                    net::NetworkClientSettings& settings, net::IInterpolationStatesController& between,
                    game::IReconnectionController& connection, const players::IPlayersInfoDatabase& players) {
        if (const auto session = server.GetSession()) {
            gui.Label(core::Format("Status: {0}", session->Line().IsOpen() ? "Connected" : "Disconnected"));
            gui.Label(core::Format("Server: {0}", session->Line().RemoteEndPoint()));
            gui.Label(core::Format("Peer Id: {0}", session->Id()));
        }
        gui.Label(core::Format("Lag: {0} ms", lag.GetFullLag()));
        gui.Label(core::Format("RTT: {0} ms", lag.GetRoundtripTime()));
        gui.Label(core::Format("Transport RTT: {0} ms", server.GetRoundtripTime()));
        gui.Space(10);
        prediction.SetPredictionEnabled(gui.Toggle("Local Player Prediction", prediction.PredictionEnabled()));
        if (self.IsPredicted()) {
            gui.Label(core::Format("The server has it {0:F2} m from here", self.Error()));
        }
        LayOutInterpolation(gui, settings, between);
        LayOutTeams(gui, players.Values());
        if (gui.Button("Send disconnect", PanelWidth)) {
            connection.TestDisconnectCheat();
        }
    }

private:
    void LayOutInterpolation(Gui& gui, net::NetworkClientSettings& settings,
                             net::IInterpolationStatesController& between) {
        using enum net::EWorldStatesApplyType;
        for (const auto type : {WithoutInterpolation, InterpolationBuffer, InterpolationLerp, OldReceived}) {
            if (gui.ButtonToggle(core::ToText(type), settings.EnableInterpolation == type, PanelWidth)) {
                settings.EnableInterpolation = type;
            }
        }
        if (!gui.Fold("EnablePositionInterpolationDetails", _areDetailsOpen)) {
            return;
        }
        const std::pair<const char*, bool&> switches[] = {
            {"Position", between.EnablePosition}, {"Rotation", between.EnableRotation},
            {"Origin", between.EnableOrigin},     {"Direction", between.EnableDirection},
            {"Look", between.EnableLook},         {"LookAt", between.EnableLookAt},
            {"Gliding", between.EnableGliding}};
        for (const auto& [caption, isOn] : switches) {
            isOn = gui.Toggle(caption, isOn);
        }
    }

    static void LayOutTeams(Gui& gui, std::vector<players::PlayerInfo> infos) {
        std::ranges::stable_sort(infos, {}, &players::PlayerInfo::Team);
        std::optional<players::EPlayerTeam> team;
        for (const players::PlayerInfo& info : infos) {
            if (std::exchange(team, info.Team) != info.Team) {
                gui.Space(10);
                gui.Label(core::Format("<b>{0}</b>", info.Team));
            }
            gui.Label(core::Format("id {0} Name {1} Team {2}", info.Id, info.Name, info.Team));
        }
    }

    bool _areDetailsOpen = false;
};

class NetworkStats {
public:
    void operator()(Gui& gui, net::INetworkStatistics& statistics, const net::IGameNetworkService& server,
                    const core::ITimeStampProvider& clock) {
        if (gui.Button(statistics.IsEnabled() ? "Disable DTO Stats" : "Enable DTO Stats", PanelWidth)) {
            statistics.IsEnabled() ? statistics.Disable() : statistics.Enable();
        }
        gui.Label(statistics.GetView());
        gui.Label("<b>Bandwidth Stats:</b>");
        const net::Traffic now = server.Carried();
        if (!_sent) {
            _sent.emplace(clock);
            _received.emplace(clock);
        } else if (now.sentBytes >= _last.sentBytes && now.receivedBytes >= _last.receivedBytes) { // the same line
            _sent->UpdatePerSecond(static_cast<float>(now.sentBytes - _last.sentBytes));
            _received->UpdatePerSecond(static_cast<float>(now.receivedBytes - _last.receivedBytes));
        }
        _last = now;
        gui.Label(core::Format("Sent Bytes/s {0}", static_cast<int32_t>(_sent->Value())));
        gui.Label(core::Format("Received Bytes/s {0}", static_cast<int32_t>(_received->Value())));
    }

private:
    std::optional<core::WeightedTimedMovingAverage> _sent;
    std::optional<core::WeightedTimedMovingAverage> _received;
    net::Traffic _last;
};

} // namespace

void AddNetworkGamePanel(core::Container& menu) {
    AddPanel<NetworkGame>(menu, "Network Game", EDebugPanelType::Hot);
}

void AddNetworkPanels(core::Container& match) {
    match.Bind<net::NetworkStatistics>();
    AddPanel<Network>(match, "Network");
    AddPanel<NetworkStats>(match, "NetworkStats");
}

} // namespace debugging
