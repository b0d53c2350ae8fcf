#pragma once

#include "core/mediation/EngineEvents.h"
#include "game/online/Reconnection.h"
#include "match/ReplicatedMatch.h"
#include "menu/Widgets.h"
#include "menu/online/MatchLauncher.h"
#include "shell/connection/Reconnection.h"
#include "shell/scenes/LoadScreen.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

// The windows that an online match shows after losing its connection.

namespace menu {

/// The window shown when reconnecting has failed repeatedly, or when the server uses an incompatible protocol. It is
/// opened with a text that says what happens if the player leaves.
class ReconnectWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    static constexpr bool CoversLoadScreen = true;

    Stack& card = AddCard(window, CardWidth::Wide, false);
    Text& caption = AddLabel(card, "Windows/Reconnect", TextOf(Style::Heading));
    Text& message = AddLabel(card, "Windows/Reconnect.Message", {.size = Style::Body, .wraps = true});
    Text& leaveHint =
        AddLabel(card, "Windows/Reconnect.Leave", {.size = Style::Body, .wraps = true}, Style::FaintTextColor);
    Stack& buttons = AddButtonRow(card);
    Button& exit = AddRowButton(buttons, "Windows/Settings.Leave", "exit");
    /// Escape retries. Players are used to returning to the match with this key, so it mustn't end the match.
    Button& retry = AsBackButton(AddRowButton(buttons, "Windows/Disconnected.Retry", "undo", ButtonKind::Main));
};

class ReconnectWindowPresenter final
    : public core::Extends<shell::AWindowPresenter<ReconnectWindowView>, shell::IOpen<LocalisedText>> {
public:
    ReconnectWindowPresenter(shell::CanvasProvider& canvas, game::IReconnectionController& connection)
        : Extends(canvas), _connection(connection) {}

    void Open(const LocalisedText& leaveHint) override { view.leaveHint.Set(leaveHint); }
    void Subscribe() override {
        view.retry.OnClick.Subscribe(subscribed, [this] { _connection.TryReconnect(); });
        view.exit.OnClick.Subscribe(subscribed, [this] { _connection.Exit(); });
    }

private:
    game::IReconnectionController& _connection;
};

/// Shown while the game reconnects by itself, which needs no action by the player. Escape does nothing here: players
/// who press it out of habit mustn't lose the match.
class ConnectionLostWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    static constexpr bool CoversLoadScreen = true;

    Stack& card = AddCard(window, CardWidth::Wide, false);
    Text& caption = AddLabel(card, "Windows/Reconnect", TextOf(Style::Heading));
    Text& message = AddLabel(card, "Windows/Reconnect.Trying", {.size = Style::Body, .wraps = true});
    Text& leaveHint =
        AddLabel(card, "Windows/Reconnect.Leave", {.size = Style::Body, .wraps = true}, Style::FaintTextColor);
    Button& exit = AsLastSelection(AddRowButton(AddButtonRow(card), "Windows/Settings.Leave", "exit"));
};

class ConnectionLostPresenter final : public core::Extends<shell::AWindowPresenter<ConnectionLostWindowView>,
                                                           shell::IConnectionLostPresenter, shell::IPopUp> {
public:
    ConnectionLostPresenter(shell::CanvasProvider& canvas, game::IReconnectionController& connection)
        : Extends(canvas), _connection(connection) {}

    void Subscribe() override {
        view.exit.OnClick.Subscribe(subscribed, [this] { _connection.Exit(); });
        _connection.ConnectionStatusChanged().Subscribe(subscribed,
                                                        [this] { ShowReason(); }); // raised after each attempt
        ShowReason();
    }

private:
    void ShowReason() {
        view.message.Set(_connection.IsServerSilent() ? "Windows/Reconnect.Silent" : "Windows/Reconnect.Trying");
    }

    game::IReconnectionController& _connection;
};

/// Shows the state of the connection, but not before the map is loaded. If the server has ended the match, ends it on
/// this device too. If the match wasn't visible here yet, searches for another one, and doesn't pay players who haven't
/// played.
class ReconnectionUiAdapter final : public core::Implements<core::IInitializable, core::IDisposable, core::IUpdatable> {
public:
    ReconnectionUiAdapter(game::IReconnectionController& connection, shell::WindowsController& windows,
                          const core::IEngineEventBlocker& scenes, match::ReplicatedMatchAborter* match,
                          OnlineMatchRequest* online, net::NetworkGameCreator& creator,
                          const shell::ILoadScreenPresenter& loadScreen, const players::MatchInfo& info)
        : _connection(connection),
          _windows(windows),
          _scenes(scenes),
          _match(match),
          _online(online),
          _creator(creator),
          _loadScreen(loadScreen),
          _info(info) {}

    void Initialize() override {
        _connection.ConnectionStatusChanged().Subscribe(_lifetime, [this](bool isLost) { OnStatus(isLost); });
        _connection.ShowDisconnectedMessage().Subscribe(_lifetime, [this] {
            if (!_scenes.IsEngineEventsBlocked()) {
                OnGivenUp();
            }
        });
    }
    /// Calls OnGivenUp in the first frame if the game gave up reconnecting while the match was still loading.
    void Update(float) override {
        if (!std::exchange(_hasStarted, true) && _match && _connection.IsGivenUp()) {
            OnGivenUp();
        }
        if (_match && _online && !_loadScreen.IsShown() && !std::exchange(_isVisible, true)) {
            _online->OnMatchBegun(_info);
        }
    }
    void Dispose() override { _lifetime.End(); }

private:
    void OnStatus(bool isLost) {
        if (_scenes.IsEngineEventsBlocked()) {
            core::Logger::Log(isLost ? "Connection lost" : "Connection restored");
        } else if (!isLost) {
            CloseAll();
        } else if (!_windows.WindowIsOpened<ConnectionLostPresenter>()) {
            _windows.Window<ConnectionLostPresenter>().Open();
        }
    }
    void OnGivenUp() {
        CloseAll();
        if (!_connection.IsMatchOver() || !_match) {
            return _windows.Window<ReconnectWindowPresenter, LocalisedText>().Open(
                !_connection.IsMatchSilent() ? "Windows/Reconnect.Leave"
                : HasPlayed()                ? "Windows/Reconnect.LeaveSilent"
                                             : "Windows/Reconnect.LeaveUnplayed");
        }
        if (_online && _loadScreen.IsShown()) {
            _online->IsDue = true;
        }
        if (HasPlayed()) {
            return _match->End();
        }
        _creator.DeleteTicket(); // otherwise, the search would first try to return to this match
        _connection.Exit();
    }
    /// Whether the match has been visible here, or the player returns to it.
    bool HasPlayed() const { return !_loadScreen.IsShown() || _info.KeepsScore; }
    void CloseAll() {
        if (_windows.WindowIsOnTop<ConnectionLostPresenter>()) {
            _windows.Back();
        }
        if (_windows.WindowIsOnTop<ReconnectWindowPresenter>()) {
            _windows.Back();
        }
    }

    game::IReconnectionController& _connection;
    shell::WindowsController& _windows;
    const core::IEngineEventBlocker& _scenes;
    match::ReplicatedMatchAborter* _match; // null if the match is simulated on this device
    OnlineMatchRequest* _online;           // null if online matches aren't available
    net::NetworkGameCreator& _creator;
    const shell::ILoadScreenPresenter& _loadScreen;
    const players::MatchInfo& _info;
    bool _hasStarted = false; // whether the match's first frame has run
    bool _isVisible = false;  // whether the load screen is gone
    core::Lifetime _lifetime;
};

} // namespace menu
