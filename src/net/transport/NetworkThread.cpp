#include "net/transport/NetworkThread.h"

#include "core/Errors.h"

#include <sys/eventfd.h>
#include <unistd.h>

#include <algorithm>
#include <system_error>

namespace net {

NetworkThread::NetworkThread(int pollMilliseconds)
    : _pollMilliseconds(pollMilliseconds), _wake(eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)) {
    if (_wake < 0) {
        throw core::Error("Cannot start the network thread: " + std::generic_category().message(errno));
    }
    _thread = std::thread([this] { Run(); });
}

NetworkThread::~NetworkThread() {
    End();
    close(_wake);
}

void NetworkThread::Enqueue(NetworkCommand command) {
    const std::lock_guard lock(_mutex);
    if (!_end) {
        if (_queued.empty() && !_isBatching) {
            eventfd_write(_wake, 1);
        }
        _queued.push_back(std::move(command));
    }
}

void NetworkThread::SetBatching(bool isBatching) {
    const std::lock_guard lock(_mutex);
    _isBatching = isBatching;
    if (!isBatching && !_queued.empty()) {
        eventfd_write(_wake, 1);
    }
}

void NetworkThread::End() {
    constexpr std::chrono::milliseconds DisconnectTimeout(250);
    if (!_thread.joinable()) {
        return;
    }
    {
        const std::lock_guard lock(_mutex);
        _end = Clock::now() + DisconnectTimeout;
        eventfd_write(_wake, 1);
    }
    _thread.join();
}

void NetworkThread::Run() {
    while (TakeCommands()) {
        for (NetworkCommand& command : _current) {
            std::visit([this](auto& known) { Execute(known); }, command);
        }
        _current.clear();
        for (const auto& host : _hosts) {
            host->Serve();
        }
        std::erase_if(_hosts, [](const auto& host) { return host->IsOver(); });
        Wait();
    }
    _current.clear();
    _hosts.clear();
}

/// Returns false when the thread should end.
bool NetworkThread::TakeCommands() {
    const std::lock_guard lock(_mutex);
    std::swap(_current, _queued);
    const bool hasWork = !_current.empty() || !_hosts.empty();
    return !_end || (hasWork && Clock::now() < *_end);
}

void NetworkThread::Wait() {
    constexpr int BusyMilliseconds = 5; // longest time between two checks for messages that must be sent again
    constexpr int IdleMilliseconds = 100;
    _sockets.assign(1, {_wake, POLLIN, 0});
    bool hasLinks = false;
    for (const auto& host : _hosts) {
        _sockets.push_back({host->Socket(), POLLIN, 0});
        hasLinks |= host->HasLinks();
    }
    {
        const std::lock_guard lock(_mutex);
        hasLinks |= _end.has_value();
    }
    if (hasLinks && _pollMilliseconds > 0) {
        // Waits for commands only; the sockets are checked afterwards in any case.
        poll(_sockets.data(), 1, _pollMilliseconds);
    } else {
        poll(_sockets.data(), _sockets.size(), hasLinks ? BusyMilliseconds : _hosts.empty() ? -1 : IdleMilliseconds);
    }
    if (_sockets.front().revents != 0) {
        eventfd_t count = 0;
        eventfd_read(_wake, &count);
    }
}

void NetworkThread::Execute(OpenCommand& command) {
    _hosts.push_back(std::move(command.host));
}

void NetworkThread::Execute(ConnectCommand& command) {
    Host* host = Find(command.endpoint);
    if (!host || !command.number || !host->Connect(*command.number, command.port)) {
        command.endpoint->Post({.kind = ConnectionEvent::EKind::Disconnected,
                                .reason = command.number ? "Cannot open a connection"
                                                         : "Cannot resolve the address '" + command.address + "'"});
    }
}

void NetworkThread::Execute(SendCommand& command) {
    if (Link* link = command.connection->_link) {
        link->host->Send(*link, std::move(command.data), command.delivery);
    }
}

void NetworkThread::Execute(DisconnectCommand& command) {
    if (Link* link = command.connection->_link) {
        link->host->Leave(*link, command.reason);
    }
}

void NetworkThread::Execute(CloseCommand& command) {
    if (Host* host = Find(command.endpoint)) {
        host->Close(command.reason);
    }
}

Host* NetworkThread::Find(const std::shared_ptr<Endpoint>& endpoint) const {
    const auto found =
        std::find_if(_hosts.begin(), _hosts.end(), [&](const auto& host) { return host->Owner() == endpoint; });
    return found != _hosts.end() ? found->get() : nullptr;
}

} // namespace net
