/*
 * Answers HTTP requests on a background thread, so that tests can run a real client against pages
 * they define. The thread accepts one connection after the other, records each whole request under
 * its path and sends the page stored there, or a 404. A mutex guards what the tests and the thread
 * share, and an atomic flag ends the loop. Unplugging stops the thread but keeps the pages, the
 * counts and the port.
 */
#pragma once

#include "RunUntil.h"

#include <gtest/gtest.h>

#include <arpa/inet.h>
#include <atomic>
#include <map>
#include <mutex>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

/// A web server that only this machine can reach. It can be unplugged to simulate an outage.
class TestServer {
public:
    struct Page {
        int status = 200;
        std::string body;
        std::string headers;        // each must end with a line break
        bool neverResponds = false; // accepts the request but never responds
    };

    TestServer() { PlugIn(); }
    ~TestServer() { Unplug(); }
    TestServer(const TestServer&) = delete;

    /// Returns the server's URL, e.g. "http://127.0.0.1:1234".
    std::string Address() const { return "http://127.0.0.1:" + std::to_string(_port); }

    void Set(const std::string& path, const Page& page) {
        const std::lock_guard lock(_mutex);
        _pages[path] = page;
    }
    /// Returns how often a path has been requested.
    int RequestCount(const std::string& path) {
        // A path that was never requested gets a new entry here, with a count of 0.
        const std::lock_guard lock(_mutex);
        return _requestCounts[path];
    }

    /// Returns the last request for a path, with its headers.
    std::string Request(const std::string& path) {
        const std::lock_guard lock(_mutex);
        return _requests[path];
    }

    /// Starts the server. It keeps its address after an outage.
    void PlugIn() {
        _socket = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        const int yes = 1;
        // Without this option, connections left over from before an outage could keep the port
        // from being bound again.
        setsockopt(_socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof(yes));
        // The port is 0 the first time, which lets the system pick a free one. getsockname() then
        // reads it back, and later calls bind the same port.
        sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(_port), .sin_addr = {htonl(INADDR_LOOPBACK)}};
        auto* any = reinterpret_cast<sockaddr*>(&address);
        socklen_t size = sizeof(address);
        if (bind(_socket, any, size) != 0 || listen(_socket, 16) != 0 || getsockname(_socket, any, &size) != 0) {
            throw std::runtime_error("the test server can't listen");
        }
        _port = ntohs(address.sin_port);
        // Must be set before the thread starts, or Serve() could leave its loop at once.
        _isPlugged = true;
        _thread = std::thread([this] { Serve(); });
    }
    void Unplug() {
        // A second call does nothing, e.g. the destructor's after a test has unplugged the server.
        // The thread is joined before the socket is closed because it still polls it.
        if (_isPlugged.exchange(false)) {
            _thread.join();
            close(_socket);
        }
    }

private:
    void Serve() {
        // An idle thread looks at the flag again after this time, so Unplug() doesn't wait long
        // for it.
        constexpr int WaitMilliseconds = 5;
        std::vector<int> hanging;
        while (_isPlugged) {
            pollfd waiting{_socket, POLLIN, 0};
            if (poll(&waiting, 1, WaitMilliseconds) > 0) {
                const int client = accept4(_socket, nullptr, nullptr, SOCK_CLOEXEC);
                if (Answer(client)) {
                    close(client);
                } else {
                    // Closing the connection would tell the client that the request has failed, so
                    // it stays open until the server stops.
                    hanging.push_back(client);
                }
            }
        }
        for (const int client : hanging) {
            close(client);
        }
    }

    bool Answer(int client) {
        std::string request;
        char bytes[1024];
        // A request is whole once the blank line has arrived and, if a length is given, that many
        // bytes after it. With the blank line at 50 and a length of 10, that is 50 + 4 + 10 = 64
        // bytes. Without a length, `body` is npos, which is greater than `end`.
        const auto isWhole = [&] {
            const size_t end = request.find("\r\n\r\n");
            const std::string length = "Content-Length: ";
            const size_t body = request.find(length);
            return end != std::string::npos &&
                   (body > end || request.size() >= end + 4 + std::stoul(request.substr(body + length.size())));
        };
        while (!isWhole()) {
            const ssize_t count = recv(client, bytes, sizeof(bytes), 0);
            if (count <= 0) {
                return true;
            }
            request.append(bytes, static_cast<size_t>(count));
        }
        // For "GET /page HTTP/1.1", start is 4 and the next space is at 9, which leaves the 5
        // characters of "/page". A query stays part of the path.
        const size_t start = request.find(' ') + 1;
        const std::string path = request.substr(start, request.find(' ', start) - start);
        Page page{.status = 404, .body = "There is nothing here."};
        {
            const std::lock_guard lock(_mutex);
            // Recorded before anything is sent, so a test that has the response can read the
            // request, and requests that get no response count too.
            ++_requestCounts[path];
            _requests[path] = request;
            if (const auto found = _pages.find(path); found != _pages.end()) {
                page = found->second;
            }
        }
        if (page.neverResponds) {
            return false;
        }
        const std::string answer = "HTTP/1.1 " + std::to_string(page.status) + " Answer\r\nConnection: close\r\n" +
                                   page.headers + "Content-Length: " + std::to_string(page.body.size()) + "\r\n\r\n" +
                                   page.body;
        for (size_t sent = 0; sent < answer.size();) {
            // send() may take only a part, so the loop goes on from `sent`. MSG_NOSIGNAL makes
            // writing to a client that has left an error instead of a signal that would end the
            // process.
            const ssize_t count = send(client, answer.data() + sent, answer.size() - sent, MSG_NOSIGNAL);
            if (count <= 0) {
                break;
            }
            sent += static_cast<size_t>(count);
        }
        return true;
    }

    int _socket = -1;
    uint16_t _port = 0;
    std::atomic<bool> _isPlugged = false;
    std::thread _thread;
    std::mutex _mutex; // guards the maps below
    std::map<std::string, Page> _pages;
    std::map<std::string, int> _requestCounts;
    std::map<std::string, std::string> _requests;
};
