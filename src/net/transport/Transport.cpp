/*
 * Carries work between the callers' threads and the network thread. Outgoing calls become commands
 * in the network thread's queue, and the commands hold shared pointers, so that their connection
 * or endpoint lives until they are done. Incoming events go through Post into one queue per
 * connection; a scheduled Receive then takes them out in turns and gives them to the listener. A
 * connection with waiting events is listed exactly once, in _ready or _delayed, and the mutex
 * guards these lists together with the queues.
 */
#include "net/transport/Transport.h"

#include "core/Errors.h"
#include "net/transport/NetworkThread.h"

#include <enet/enet.h>

#include <thread>

namespace net {

// Without source data, ENet only allocates the bytes. They are uninitialised until the caller
// fills them through Bytes.
Packet::Packet(size_t size) : _packet(enet_packet_create(nullptr, size, 0)) {
    if (!_packet) {
        throw std::bad_alloc();
    }
}

std::span<uint8_t> Packet::Bytes() const {
    return {_packet->data, _packet->dataLength};
}

void Packet::Delete::operator()(ENetPacket* packet) const {
    enet_packet_destroy(packet);
}

void Connection::Send(Packet packet, EDelivery delivery) {
    if (_isOpen) {
        _thread->Enqueue(SendCommand{shared_from_this(), std::move(packet), delivery});
    }
}

void Connection::Close(const std::string& reason) {
    _isClosedHere = true;
    _thread->Enqueue(DisconnectCommand{shared_from_this(), reason});
}

Transport::Transport(core::Scheduler& scheduler, int pollMilliseconds)
    : _scheduler(scheduler), _thread(std::make_shared<NetworkThread>(pollMilliseconds)) {}

Transport::~Transport() {
    _thread->End();
}

Transport::SendBatch::SendBatch(const Transport& transport) : _thread(*transport.Thread()) {
    _thread.SetBatching(true);
}

Transport::SendBatch::~SendBatch() {
    _thread.SetBatching(false);
}

static void CheckPort(int32_t port, int32_t smallest) {
    if (port < smallest || port > 0xFFFF) {
        throw core::ArgumentOutOfRangeError("The port must be from 1 to 65535", "port");
    }
}

std::shared_ptr<Endpoint> Endpoint::Open(Transport& transport, const EndpointSettings& settings,
                                         IConnectionListener& listener) {
    CheckPort(settings.port.value_or(0), 0);
    const auto endpoint = std::make_shared<Endpoint>(transport, settings, listener);
    // The host is created here and not on the network thread, so that a port that isn't available
    // throws to the caller. Its port is read before the command takes the host away; for port 0,
    // only the host knows the number.
    auto host = std::make_unique<Host>(endpoint, settings.port);
    endpoint->_port = host->Port();
    endpoint->_thread->Enqueue(OpenCommand{std::move(host)});
    return endpoint;
}

void Endpoint::Connect(const std::string& address, int32_t port) {
    CheckPort(port, 1);
    ConnectCommand command{shared_from_this(), address, {}, static_cast<uint16_t>(port)};
    ENetAddress found{};
    if (enet_address_set_host_ip(&found, address.c_str()) == 0) {
        command.number = found.host;
        _thread->Enqueue(std::move(command));
        return;
    }
    // Name servers can be slow, so this uses a separate thread.
    std::thread([thread = _thread, command = std::move(command)]() mutable {
        ENetAddress named{};
        if (enet_address_set_host(&named, command.address.c_str()) == 0) {
            command.number = named.host;
        }
        // Also queued if the lookup fails; the number then still has its initial value.
        thread->Enqueue(std::move(command));
    }).detach();
}

void Endpoint::Close(const std::string& reason) {
    _thread->Enqueue(CloseCommand{shared_from_this(), reason});
}

void Endpoint::StopReporting() {
    _listener = nullptr;
    decltype(_events) forgotten; // not destroyed under the lock, because its contents may call this object
    const std::lock_guard lock(_mutex);
    std::swap(forgotten, _events);
    _ready.clear();
    _delayed.clear();
}

void Endpoint::Post(ConnectionEvent event) {
    const std::lock_guard lock(_mutex);
    const Connection* connection = event.connection.get();
    std::deque<ConnectionEvent>& events = _events[connection];
    // An empty queue means that the connection is in neither list yet. Adding it for each event
    // would give it several turns per round.
    if (events.empty()) {
        _ready.push_back(connection);
    }
    events.push_back(std::move(event));
    ScheduleReceive();
}

/// Schedules Receive for the next frame. The mutex must be locked.
void Endpoint::ScheduleReceive() {
    if (!std::exchange(_isScheduled, true)) {
        // The weak pointer lets the endpoint be destroyed while a call is still scheduled.
        _scheduler.Post([weak = weak_from_this()] {
            if (const auto endpoint = weak.lock()) {
                endpoint->Receive();
            }
        });
    }
}

void Endpoint::Receive() {
    const auto now = std::chrono::steady_clock::now();
    {
        const std::lock_guard lock(_mutex);
        // Reset before any event is taken, so that a Post from now on schedules another call.
        _isScheduled = false;
    }
    try {
        // The listener is checked again before each event, because a callback may have called
        // StopReporting. The mutex isn't held during the callback, so that it can call Post.
        while (const auto event = _listener ? TakeDue(now) : std::nullopt) {
            _listener->OnConnectionEvent(*event);
        }
    } catch (...) {
        // The event that failed has already been removed and isn't repeated, but the others still
        // get their turn in a later call.
        ScheduleDelayed();
        throw;
    }
    ScheduleDelayed();
}

void Endpoint::ScheduleDelayed() {
    const std::lock_guard lock(_mutex);
    _ready.insert(_ready.end(), _delayed.begin(), _delayed.end());
    _delayed.clear();
    if (_listener && !_ready.empty()) {
        ScheduleReceive();
    }
}

/// Takes the next event that is due. Connections take turns, so that none has to wait for all events of another.
std::optional<ConnectionEvent> Endpoint::TakeDue(std::chrono::steady_clock::time_point now) {
    const std::lock_guard lock(_mutex);
    while (!_ready.empty()) {
        const Connection* connection = _ready.front();
        _ready.pop_front();
        const auto events = _events.find(connection);
        // Only the first event is checked: later ones of the same connection wait behind it, which
        // keeps their order.
        if (events->second.front().due > now) {
            _delayed.push_back(connection);
            continue;
        }
        std::optional<ConnectionEvent> event = std::move(events->second.front());
        events->second.pop_front();
        if (events->second.empty()) {
            _events.erase(events);
        } else {
            // Goes to the back of the line. With events a1 and a2 of one connection and b1 of
            // another, all due, the order is a1, b1, a2.
            _ready.push_back(connection);
        }
        if (event->kind == ConnectionEvent::EKind::Data) {
            event->connection->_waitingBytes -= event->data.Memory();
        }
        return event;
    }
    return {};
}

} // namespace net
