/*
 * Exchanges lines of text with another process over a socket that never blocks the caller. Once
 * the pipe has closed it stays closed, but Read still returns complete lines received before.
 */
#include "server/ProcessPipe.h"

#include <cerrno>
#include <fcntl.h>
#include <sys/socket.h>
#include <unistd.h>

namespace server {

ProcessPipe::ProcessPipe(int socket) : _socket(socket) {
    fcntl(_socket, F_SETFL, O_NONBLOCK);
    fcntl(_socket, F_SETFD, FD_CLOEXEC);
}

ProcessPipe::~ProcessPipe() {
    close(_socket);
}

void ProcessPipe::Write(const std::string& line) {
    const std::string text = line + "\n";
    if (send(_socket, text.data(), text.size(), MSG_NOSIGNAL) != static_cast<ssize_t>(text.size())) {
        _isOpen = false; // a few bytes always fit, unless the other process is gone or stuck
    }
}

std::optional<std::string> ProcessPipe::Read() {
    char bytes[256];
    while (_isOpen) {
        const ssize_t count = recv(_socket, bytes, sizeof(bytes), 0);
        if (count <= 0) {
            // A count of 0 means that the other end has closed; having no data yet, or being
            // interrupted, doesn't close the pipe.
            _isOpen = count < 0 && (errno == EAGAIN || errno == EINTR);
            break;
        }
        _read.append(bytes, static_cast<size_t>(count));
    }
    // After "over\nwel", this returns "over" and keeps "wel" until its rest arrives.
    const size_t end = _read.find('\n');
    if (end == _read.npos) {
        return {};
    }
    std::string line = _read.substr(0, end);
    _read.erase(0, end + 1);
    return line;
}

} // namespace server
