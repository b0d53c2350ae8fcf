#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace server {

/// One end of the line between a host and the process of a match, over which they say a few words, a line each. It ends
/// with either of them.
class ProcessPipe final {
public:
    /// The descriptor by which the process of a match has its end: that of the standard input.
    static constexpr int MatchDescriptor = 0;

    explicit ProcessPipe(int socket);
    ~ProcessPipe();
    ProcessPipe(const ProcessPipe&) = delete;

    void Write(const std::string& line);
    /// The next line that has come, if any; never waits.
    std::optional<std::string> Read();
    /// Whether the other end is still there. There may be lines left.
    bool IsOpen() const { return _isOpen; }

private:
    int _socket;
    bool _isOpen = true;
    std::string _read;
};

} // namespace server
