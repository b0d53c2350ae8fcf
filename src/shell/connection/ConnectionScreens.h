#pragma once

#include <cstdint>
#include <functional>
#include <optional>

// What the player sees of the connection. Screens lie over everything and let nobody past.

namespace shell {

class IDisconnectedScreenPresenter {
public:
    virtual ~IDisconnectedScreenPresenter() = default;
    /// Offers to begin anew from the menu. Does nothing while it is in sight, and in online games.
    virtual void Show() = 0;
    virtual bool IsShown() const = 0;
};

class IForceUpdateScreenPresenter {
public:
    virtual ~IForceUpdateScreenPresenter() = default;
    /// Leads to where the new version is.
    virtual void Show() = 0;
};

class IPrivacyPolicyScreenPresenter {
public:
    virtual ~IPrivacyPolicyScreenPresenter() = default;
    virtual void Show(std::function<void()> onConsent) = 0;
};

enum class EConnectionState { Green, Yellow, Red };

/// A sign in a match.
class IConnectionStatePanelPresenter {
public:
    virtual ~IConnectionStatePanelPresenter() = default;
    virtual void SetState(EConnectionState state) = 0;
    /// How long the last answer took; nothing while none comes.
    virtual void SetPing(std::optional<int32_t> /*milliseconds*/) {}
};

} // namespace shell
