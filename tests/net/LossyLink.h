#pragma once

#include <arpa/inet.h>
#include <atomic>
#include <chrono>
#include <cstdint>
#include <map>
#include <mutex>
#include <netinet/in.h>
#include <poll.h>
#include <random>
#include <stdexcept>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>
#include <vector>

struct LinkFaults {
    double loss = 0; // `loss`, `doubles` and `flips` are shares of all datagrams
    double doubles = 0;
    double flips = 0;         // share of datagrams in which one bit is changed
    double delaySeconds = 0;  // in each direction
    double jitterSeconds = 0; // largest random change to the delay; it lets datagrams overtake each other
    size_t longest = 4096;    // bytes; longer datagrams are lost
    uint32_t seed = 1;
};

/// Simulates a bad network between clients and a local server. Clients connect to the port of this link instead of the
/// server's. The link can be unplugged, or hang for a moment.
class LossyLink {
public:
    /// `host` is the address to connect to: any that begins with 127.
    LossyLink(int serverPort, const LinkFaults& faults, const char* host = "127.0.0.1")
        : _server(LocalAddress(serverPort)), _faults(faults), _random(faults.seed) {
        sockaddr_in address = LocalAddress(0);
        address.sin_addr.s_addr = inet_addr(host);
        _entry = Bind(address);
        socklen_t size = sizeof(address);
        getsockname(_entry, reinterpret_cast<sockaddr*>(&address), &size);
        _port = ntohs(address.sin_port);
        _thread = std::thread([this] { Run(); });
    }
    ~LossyLink() {
        _isEnding = true;
        _thread.join();
        close(_entry);
        for (const Caller& caller : _callers) {
            close(caller.exit);
        }
    }
    LossyLink(const LossyLink&) = delete;

    int Port() const { return _port; }
    void Unplug() { _isPlugged = false; }
    void PlugIn() { _isPlugged = true; }
    /// Holds back all datagrams for this many seconds, and then delivers them at once.
    void Hang(double seconds) { _hangEnd = Clock::now() + Duration(seconds); }

private:
    using Clock = std::chrono::steady_clock;

    static Clock::duration Duration(double seconds) {
        return std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(seconds));
    }

    struct Caller {
        sockaddr_in address;
        int exit; // the socket that forwards this client's datagrams to the server
    };
    struct Datagram {
        int socket;
        sockaddr_in target;
        std::vector<uint8_t> bytes;
    };

    static sockaddr_in LocalAddress(int port) {
        return {.sin_family = AF_INET,
                .sin_port = htons(static_cast<uint16_t>(port)),
                .sin_addr = {htonl(INADDR_LOOPBACK)}};
    }

    static int Bind(const sockaddr_in& address = LocalAddress(0)) {
        const int made = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
        if (bind(made, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) != 0) {
            throw std::runtime_error("cannot bind the link's socket");
        }
        return made;
    }

    void Run() {
        while (!_isEnding) {
            std::vector<pollfd> sockets{{_entry, POLLIN, 0}};
            for (const Caller& caller : _callers) {
                sockets.push_back({caller.exit, POLLIN, 0});
            }
            poll(sockets.data(), sockets.size(), MillisecondsToWait());
            Take(_entry, [this](const sockaddr_in& from, std::vector<uint8_t> bytes) {
                Delay({ExitOf(from), _server, std::move(bytes)});
            });
            for (const Caller& caller : std::vector(_callers)) {
                Take(caller.exit, [&](const sockaddr_in&, std::vector<uint8_t> bytes) {
                    Delay({_entry, caller.address, std::move(bytes)});
                });
            }
            for (const auto now = Clock::now(); !_waiting.empty() && _waiting.begin()->first <= now;) {
                const Datagram& due = _waiting.begin()->second;
                sendto(due.socket, due.bytes.data(), due.bytes.size(), 0,
                       reinterpret_cast<const sockaddr*>(&due.target), sizeof(due.target));
                _waiting.erase(_waiting.begin());
            }
        }
    }

    int MillisecondsToWait() const {
        constexpr std::chrono::milliseconds Most(20); // so that the destructor doesn't wait for long
        const auto due = _waiting.empty() ? Clock::time_point::max() : _waiting.begin()->first;
        const auto wait = std::min<Clock::duration>(due - std::min(Clock::now(), due), Most);
        return static_cast<int>(std::chrono::ceil<std::chrono::milliseconds>(wait).count());
    }

    template <class F>
    void Take(int socket, F take) {
        uint8_t bytes[4096];
        sockaddr_in from{};
        socklen_t size = sizeof(from);
        for (;;) {
            const ssize_t count = recvfrom(socket, bytes, sizeof(bytes), 0, reinterpret_cast<sockaddr*>(&from), &size);
            if (count < 0) {
                return;
            }
            take(from, {bytes, bytes + count});
        }
    }

    int ExitOf(const sockaddr_in& address) {
        for (const Caller& caller : _callers) {
            if (caller.address.sin_port == address.sin_port) {
                return caller.exit;
            }
        }
        _callers.push_back({address, Bind()});
        return _callers.back().exit;
    }

    bool Happens(double chance) { return std::uniform_real_distribution()(_random) < chance; }

    void Delay(Datagram datagram) {
        if (!_isPlugged || datagram.bytes.size() > _faults.longest || Happens(_faults.loss)) {
            return;
        }
        if (Happens(_faults.flips) && !datagram.bytes.empty()) {
            datagram.bytes[_random() % datagram.bytes.size()] ^= static_cast<uint8_t>(1 << _random() % 8);
        }
        for (int copies = Happens(_faults.doubles) ? 2 : 1; copies > 0; --copies) {
            const double part = std::uniform_real_distribution(-1.0, 1.0)(_random);
            const Clock::time_point sent = std::max(Clock::now(), _hangEnd.load());
            _waiting.emplace(sent + Duration(_faults.delaySeconds + part * _faults.jitterSeconds), datagram);
        }
    }

    sockaddr_in _server;
    LinkFaults _faults;
    std::mt19937 _random;
    int _entry = -1;
    int _port = 0;
    std::atomic<bool> _isPlugged = true;
    std::atomic<Clock::time_point> _hangEnd = Clock::time_point();
    std::atomic<bool> _isEnding = false;
    std::vector<Caller> _callers;
    std::multimap<Clock::time_point, Datagram> _waiting;
    std::thread _thread;
};
