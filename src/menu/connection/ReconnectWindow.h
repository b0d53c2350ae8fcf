#pragma once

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
    Button& exit = LeadingBack(AddRowButton(buttons, "Windows/Settings.Leave", "exit"));
    Button& retry = AddRowButton(buttons, "Windows/Disconnected.Retry", "undo", ButtonKind::Main);
};

class ReconnectWindowPresenter final : public core::Extends<shell::AWindowPresenter<ReconnectWindowView>> {
public:
    ReconnectWindowPresenter(shell::CanvasProvider& canvas, shell::IReconnectionController& connection)
        : Extends(canvas), _connection(connection) {}

    void Subscribe() override {
        view.retry.OnClick.Subscribe(subscribed, [this] { _connection.TryReconnect(); });
        view.exit.OnClick.Subscribe(subscribed, [this] { _connection.Exit(); });
    }

private:
    shell::IReconnectionController& _connection;
};

class ConnectionLostWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    Stack& card = AddCard(window, CardWidth::Wide);
    Text& caption = AddLabel(card, "Windows/Reconnect", TextOf(Style::Heading));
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

} // namespace menu
