#pragma once

namespace shell {

/// The window that reports a lost connection.
class IConnectionLostPresenter {
public:
    virtual ~IConnectionLostPresenter() = default;
};

} // namespace shell
