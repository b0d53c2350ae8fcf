#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace server {

/// One end of the connection between a host and a match process, which exchange short commands, one per line. Closing
/// one end closes the other.
class ProcessPipe final {
public:
    /// The file descriptor of the match process's end: its standard input.
    static constexpr int MatchDescriptor = 0;

    explicit ProcessPipe(int socket);
    ~ProcessPipe();
    ProcessPipe(const ProcessPipe&) = delete;

    void Write(const std::string& line);
    /// Returns the next complete line, if any. Never blocks.
    std::optional<std::string> Read();
    /// Whether the other end is open. Unread lines may remain after it closes.
    bool IsOpen() const { return _isOpen; }

private:
    int _socket;
    bool _isOpen = true;
    std::string _read;
};

} // namespace server
