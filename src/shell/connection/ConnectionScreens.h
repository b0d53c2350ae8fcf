#pragma once

#include <cstdint>
#include <functional>
#include <optional>

// Screens and indicators that show the state of the connection. The screens cover everything and block all other input.

namespace shell {

class IDisconnectedScreenPresenter {
public:
    virtual ~IDisconnectedScreenPresenter() = default;
    /// Offers to restart the game. Does nothing if the screen is already open, or in online matches.
    virtual void Show() = 0;
    virtual bool IsShown() const = 0;
};

class IForceUpdateScreenPresenter {
public:
    virtual ~IForceUpdateScreenPresenter() = default;
    /// Shows a link to the new version.
    virtual void Show() = 0;
};

class IPrivacyPolicyScreenPresenter {
public:
    virtual ~IPrivacyPolicyScreenPresenter() = default;
    virtual void Show(std::function<void()> onConsent) = 0;
};

enum class EConnectionState { Green, Yellow, Red };

/// A connection indicator in the match HUD.
class IConnectionStatePanelPresenter {
public:
    virtual ~IConnectionStatePanelPresenter() = default;
    virtual void SetState(EConnectionState state) = 0;
    /// Sets the duration of the last request; nullopt if the server doesn't answer.
    virtual void SetPing(std::optional<int32_t> /*milliseconds*/) {}
};

} // namespace shell
