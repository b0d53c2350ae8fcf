#pragma once

namespace shell {

/// Opens as a window that says so.
class IConnectionLostPresenter {
public:
    virtual ~IConnectionLostPresenter() = default;
};

} // namespace shell
