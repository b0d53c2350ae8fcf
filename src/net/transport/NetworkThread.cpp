#include "net/transport/NetworkThread.h"

#include "core/Errors.h"

#include <sys/eventfd.h>
#include <unistd.h>

#include <algorithm>
#include <system_error>

namespace net {

NetworkThread::NetworkThread(int restMilliseconds)
    : _restMilliseconds(restMilliseconds), _wake(eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)) {
    if (_wake < 0) {
        throw core::Error("Cannot start the network thread: " + std::generic_category().message(errno));
    }
    _thread = std::thread([this] { Run(); });
}

NetworkThread::~NetworkThread() {
    End();
    close(_wake);
}

void NetworkThread::Do(Order order) {
    const std::lock_guard lock(_mutex);
    if (!_end) {
        if (_asked.empty() && !_isBatching) {
            eventfd_write(_wake, 1);
        }
        _asked.push_back(std::move(order));
    }
}

void NetworkThread::SetBatching(bool isBatching) {
    const std::lock_guard lock(_mutex);
    _isBatching = isBatching;
    if (!isBatching && !_asked.empty()) {
        eventfd_write(_wake, 1);
    }
}

void NetworkThread::End() {
    constexpr std::chrono::milliseconds ForFarewells(250);
    if (!_thread.joinable()) {
        return;
    }
    {
        const std::lock_guard lock(_mutex);
        _end = Clock::now() + ForFarewells;
        eventfd_write(_wake, 1);
    }
    _thread.join();
}

void NetworkThread::Run() {
    while (TakeOrders()) {
        for (Order& order : _taken) {
            std::visit([this](auto& known) { Execute(known); }, order);
        }
        _taken.clear();
        for (const auto& host : _hosts) {
            host->Serve();
        }
        std::erase_if(_hosts, [](const auto& host) { return host->IsOver(); });
        Wait();
    }
    _taken.clear();
    _hosts.clear();
}

/// Returns false when the thread should end.
bool NetworkThread::TakeOrders() {
    const std::lock_guard lock(_mutex);
    std::swap(_taken, _asked);
    const bool hasWork = !_taken.empty() || !_hosts.empty();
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
    if (hasLinks && _restMilliseconds > 0) {
        // Waits for orders only; the sockets are checked afterwards in any case.
        poll(_sockets.data(), 1, _restMilliseconds);
    } else {
        poll(_sockets.data(), _sockets.size(), hasLinks ? BusyMilliseconds : _hosts.empty() ? -1 : IdleMilliseconds);
    }
    if (_sockets.front().revents != 0) {
        eventfd_t count = 0;
        eventfd_read(_wake, &count);
    }
}

void NetworkThread::Execute(OpenOrder& order) {
    _hosts.push_back(std::move(order.host));
}

void NetworkThread::Execute(ConnectOrder& order) {
    Host* host = Find(order.endpoint);
    if (!host || !order.number || !host->Connect(*order.number, order.port)) {
        order.endpoint->Post({.kind = ConnectionEvent::EKind::Disconnected,
                              .reason = order.number ? "Cannot open a connection"
                                                     : "Cannot resolve the address '" + order.address + "'"});
    }
}

void NetworkThread::Execute(SendOrder& order) {
    if (Link* link = order.connection->_link) {
        link->host->Send(*link, std::move(order.data), order.delivery);
    }
}

void NetworkThread::Execute(DisconnectOrder& order) {
    if (Link* link = order.connection->_link) {
        link->host->Leave(*link, order.farewell);
    }
}

void NetworkThread::Execute(CloseOrder& order) {
    if (Host* host = Find(order.endpoint)) {
        host->Close(order.farewell);
    }
}

Host* NetworkThread::Find(const std::shared_ptr<Endpoint>& endpoint) const {
    const auto found =
        std::find_if(_hosts.begin(), _hosts.end(), [&](const auto& host) { return host->Owner() == endpoint; });
    return found != _hosts.end() ? found->get() : nullptr;
}

} // namespace net
