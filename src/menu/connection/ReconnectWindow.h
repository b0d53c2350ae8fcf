#pragma once

#include "core/mediation/EngineEvents.h"
#include "game/online/Reconnection.h"
#include "match/states/GameplayStates.h"
#include "menu/MessagePopUp.h"
#include "shell/connection/Reconnection.h"

// What an online match shows when its connection is gone.

namespace menu {

/// When the server hangs up again and again, or doesn't speak the same language.
class ReconnectWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    Stack& card = AddCard(window, CardWidth::Wide, false);
    Text& caption = AddLabel(card, "Windows/Reconnect", TextOf(Style::Heading));
    Text& message = AddLabel(card, "Windows/Reconnect.Message", {.size = Style::Body, .wraps = true});
    Stack& buttons = AddButtonRow(card);
    Button& exit = AddRowButton(buttons, "Windows/Settings.Leave", "exit");
    /// Escape leads back into the match, as in its menu: pressed by habit, it must not cost the match.
    Button& retry = LeadingBack(AddRowButton(buttons, "Windows/Disconnected.Retry", "undo", ButtonKind::Main));
};

class ReconnectWindowPresenter final : public core::Extends<shell::AWindowPresenter<ReconnectWindowView>> {
public:
    ReconnectWindowPresenter(shell::CanvasProvider& canvas, game::IReconnectionController& connection)
        : Extends(canvas), _connection(connection) {}

    void Subscribe() override {
        view.retry.OnClick.Subscribe(subscribed, [this] { _connection.TryReconnect(); });
        view.exit.OnClick.Subscribe(subscribed, [this] { _connection.Exit(); });
    }

private:
    game::IReconnectionController& _connection;
};

/// Stands until the line does again, which needs nobody's help. Escape does nothing here: pressed by habit, it must not
/// cost the match.
class ConnectionLostWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    Stack& card = AddCard(window, CardWidth::Wide, false);
    Text& caption = AddLabel(card, "Windows/Reconnect", TextOf(Style::Heading));
    Text& message = AddLabel(card, "Windows/Reconnect.Trying", {.size = Style::Body, .wraps = true});
    Button& exit = ComingLast(AddRowButton(AddButtonRow(card), "Windows/Settings.Leave", "exit"));
};

class ConnectionLostPresenter final : public core::Extends<shell::AWindowPresenter<ConnectionLostWindowView>,
                                                           shell::IConnectionLostPresenter, shell::IPopUp> {
public:
    ConnectionLostPresenter(shell::CanvasProvider& canvas, game::IReconnectionController& connection)
        : Extends(canvas), _connection(connection) {}

    void Subscribe() override {
        view.exit.OnClick.Subscribe(subscribed, [this] { _connection.Exit(); });
    }

private:
    game::IReconnectionController& _connection;
};

/// Shows what becomes of the line, unless something is being loaded.
class ReconnectionUiAdapter final : public core::Implements<core::IInitializable, core::IDisposable> {
public:
    ReconnectionUiAdapter(game::IReconnectionController& connection, shell::WindowsController& windows,
                          const core::IEngineEventBlocker& scenes, match::IGameplayFsm& match)
        : _connection(connection), _windows(windows), _scenes(scenes), _match(match) {}

    void Initialize() override {
        _connection.ConnectionStatusChanged().Subscribe(_lifetime, [this](bool isLost) { OnStatus(isLost); });
        _connection.ShowDisconnectedMessage().Subscribe(_lifetime, [this] {
            CloseAll();
            _connection.IsMatchOver() ? TellEnd() : _windows.Window<ReconnectWindowPresenter>().Open();
        });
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
    /// The server doesn't know the result any more. What was earned before the line was lost, is.
    void TellEnd() {
        _windows.Window<IMessagePopUpWindowPresenter, MessageInfo>().Open(
            {.Caption = "Windows/MatchOver",
             .Message = "Windows/MatchOver.Message",
             .ButtonLabel = "Windows/Results.Next",
             .Callback = [this] { _match.Switch(match::EGameplayState::GameOver); }});
    }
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
    match::IGameplayFsm& _match;
    core::Lifetime _lifetime;
};

} // namespace menu
