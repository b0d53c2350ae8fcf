#pragma once

namespace shell {

class IGameRestartService {
public:
    virtual ~IGameRestartService() = default;
    /// Ends all scenes and services, and starts the game from the beginning.
    virtual void Restart() = 0;
};

} // namespace shell
