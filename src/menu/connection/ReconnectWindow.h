#pragma once

#include "core/mediation/EngineEvents.h"
#include "game/online/Reconnection.h"
#include "menu/Pieces.h"
#include "shell/connection/Reconnection.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

// What an online match shows when its connection is gone.

namespace menu {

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

class ConnectionLostWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    Stack& card = AddCard(window, CardWidth::Wide);
    Text& caption = AddLabel(card, "Windows/Reconnect", TextOf(Style::Heading));
    Text& message = AddLabel(card, "Windows/Reconnect.Trying", {.size = Style::Body, .wraps = true});
    Button& close = LeadingBack(AddRowButton(AddButtonRow(card), "Windows/Ok", {}, ButtonKind::Main));
};

class ConnectionLostPresenter final : public core::Extends<shell::AWindowPresenter<ConnectionLostWindowView>,
                                                           shell::IConnectionLostPresenter, shell::IPopUp> {
public:
    ConnectionLostPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows)
        : Extends(canvas), _windows(windows) {}

    void Subscribe() override {
        view.close.OnClick.Subscribe(subscribed, [this] { _windows.Back(); });
    }

private:
    shell::WindowsController& _windows;
};

/// Shows what becomes of the line, unless something is being loaded.
class ReconnectionUiAdapter final : public core::Implements<core::IInitializable, core::IDisposable> {
public:
    ReconnectionUiAdapter(game::IReconnectionController& connection, shell::WindowsController& windows,
                          const core::IEngineEventBlocker& scenes)
        : _connection(connection), _windows(windows), _scenes(scenes) {}

    void Initialize() override {
        _connection.ConnectionStatusChanged().Subscribe(_lifetime, [this](bool isLost) { OnStatus(isLost); });
        _connection.ShowDisconnectedMessage().Subscribe(_lifetime, [this] {
            CloseAll();
            _windows.Window<ReconnectWindowPresenter>().Open();
        });
    }
    void Dispose() override { _lifetime.End(); }

private:
    void OnStatus(bool isLost) {
        if (_scenes.IsEngineEventsBlocked()) {
            core::Logger::Log(isLost ? "Connection lost" : "Connection restored");
        } else if (isLost) {
            _windows.Window<ConnectionLostPresenter>().Open();
        } else {
            CloseAll();
        }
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
    core::Lifetime _lifetime;
};

} // namespace menu
