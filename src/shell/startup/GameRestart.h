#pragma once

namespace shell {

class IGameRestartService {
public:
    virtual ~IGameRestartService() = default;
    /// Ends all that outlives scenes, and begins as the program's start does.
    virtual void Restart() = 0;
};

} // namespace shell
