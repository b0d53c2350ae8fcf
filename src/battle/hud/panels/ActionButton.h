#pragma once

#include "battle/hud/Widgets.h"
#include "battle/input/Controls.h"
#include "battle/input/Touch.h"
#include "battle/players/LocalPlayer.h"
#include "platform/host/Host.h"
#include "platform/input/Input.h"
#include "platform/ui/Animators.h"
#include "shell/settings/Keys.h"
#include "weapons/Arms.h"

namespace battle {

/// Animates the icon of an action: it pulses while the action is active, and a ring flashes when the action is ready
/// again.
class AbilityButtonAnimator final : public platform::Component {
public:
    AbilityButtonAnimator(Image& icon, Rectangle& charged) : _icon(icon), _charged(charged) {}

    void OnCreated() override { _charged.Object().SetActive(false); }
    void OnDisabled() override { StopAll(); }
    void OnUpdate(float deltaSeconds) override;

    void PlayChargedState();
    void PlayActiveState() { _state = State::Active; }
    void SetPreActiveState() { _state = State::PreActive; }
    void StopActiveState() { _state = State::Normal; }
    void StopAll();

    Color normalColor = Style::TextColor;

private:
    enum class State { Normal, PreActive, Active };

    Image& _icon;
    Rectangle& _charged;
    State _state = State::Normal;
    float _seconds = 0; // since the current pulse began
    float _chargedSeconds = 0;
};

/// Gradually changes how much of an icon is covered.
class SmoothFill final : public platform::Component {
public:
    void OnUpdate(float deltaSeconds) override;

    float amount = 0;
};

/// The button for an action that can be used repeatedly. With touch input, it is round and within reach of the thumb;
/// otherwise, it is a tile next to the weapon that shows the action's key.
class ActionButton {
public:
    /// `thumbOffset` and `keyOffset` are the distances from the lower right corner with touch input and with other
    /// devices.
    ActionButton(platform::Parent parent, platform::Vector2 thumbOffset, platform::Vector2 keyOffset);

    void SetDevice(platform::InputDevice device, std::string_view keyName);
    /// Covers part of the icon: 1 covers all of it, 0 nothing. The cover changes gradually unless `isImmediate` is set.
    void SetCover(Image& filler, float amount, bool isImmediate = false) const;
    /// Shows the seconds until the action can be used, next to a smaller icon; 0 hides them.
    void ShowSeconds(int32_t seconds);
    void SetActive(bool isActive) const { face.Object().SetActive(isActive); }

    Image& face;
    Image& edge;
    Image& icon;
    Image& ring;            // flashes when the action is ready again
    Image& firstFiller;     // covers the icon while the action can't be used
    Image& secondaryFiller; // faint cover while another use is charging
    NumberText usesCount;
    Text& cooldownText;
    Text& key;
    PassThroughButton& button;
    AbilityButtonAnimator& animator;

private:
    void PlaceIcon() const;

    platform::Vector2 _thumbOffset;
    platform::Vector2 _keyOffset;
    std::optional<platform::InputDevice> _device;
    int32_t _secondsShown = 0;
};

/// Decides when action buttons are visible, and adapts them to the input device.
class ActionButtons final {
public:
    ActionButtons(platform::Host& host, const PlayerControls& controls, const ILocalPlayerProvider& localPlayer,
                  const weapons::IAimingHelper& aiming)
        : _host(host), _controls(controls), _localPlayer(localPlayer), _aiming(aiming) {}

    /// Shows or hides a button, and returns whether it is visible. It is visible if the player has the item or ability,
    /// may use it, and isn't aiming.
    bool Show(ActionButton& button, players::EInputCommand command, shell::KeyAction key, bool isAvailable) const;

private:
    platform::Host& _host;
    const PlayerControls& _controls;
    const ILocalPlayerProvider& _localPlayer;
    const weapons::IAimingHelper& _aiming;
};

} // namespace battle
