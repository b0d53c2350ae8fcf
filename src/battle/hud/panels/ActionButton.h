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

/// Lets a sign pulse while what it stands for is on, and leap when that is ready again.
class AbilityButtonAnimator final : public platform::Component {
public:
    AbilityButtonAnimator(Image& icon, Rectangle& charged) : _icon(icon), _charged(charged) {}

    void OnCreated() override { _charged.Object().SetActive(false); }
    void OnDisabled() override { StopAll(); }
    void OnUpdate(float deltaSeconds) override;

    void PlayChargedState();
    void PlayActiveState() { _look = Look::Active; }
    void SetPreActiveState() { _look = Look::PreActive; }
    void StopActiveState() { _look = Look::Usual; }
    void StopAll();

    Color usualColor = Style::TextColor;

private:
    enum class Look { Usual, PreActive, Active };

    Image& _icon;
    Rectangle& _charged;
    Look _look = Look::Usual;
    float _seconds = 0; // of pulsing
    float _chargedSeconds = 0;
};

/// Covers a sign as far as it should, softly.
class SmoothFill final : public platform::Component {
public:
    void OnUpdate(float deltaSeconds) override;

    float amount = 0;
};

/// Something that one uses again and again: round below a thumb, or else a tile beside the weapon, with its key.
class ActionButton {
public:
    /// A distance from the lower right corner for both looks.
    ActionButton(platform::Parent parent, platform::Vector2 thumbPlace, platform::Vector2 keyPlace);

    void Dress(platform::InputDevice device, std::string_view keyName);
    /// Covers the sign: 1 is all of it, 0 leaves it free. It gets there softly, unless at once.
    void SetCover(Image& filler, float amount, bool isAtOnce = false) const;
    /// Shows the seconds until the action can be used, beside its sign, which makes room; none for 0.
    void ShowSeconds(int32_t seconds);
    void SetActive(bool isActive) const { face.Object().SetActive(isActive); }

    Image& face;
    Image& edge;
    Image& icon;
    Image& ring;            // leaps up when it is ready again
    Image& firstFiller;     // while it can't be used
    Image& secondaryFiller; // until it can be used once more
    NumberText usesCount;
    Text& cooldownText;
    Text& key;
    PassThroughButton& button;
    AbilityButtonAnimator& animator;

private:
    void PlaceSign() const;

    platform::Vector2 _thumbPlace;
    platform::Vector2 _keyPlace;
    std::optional<platform::InputDevice> _device;
    int32_t _secondsShown = 0;
};

/// Decides for all of them when they are in sight, and how they look there.
class ActionButtons final {
public:
    ActionButtons(platform::Host& host, const PlayerControls& controls, const ILocalPlayerProvider& localPlayer,
                  const weapons::IAimingHelper& aiming)
        : _host(host), _controls(controls), _localPlayer(localPlayer), _aiming(aiming) {}

    /// Shows or hides a button, and answers whether it is in sight now: as long as the player has what it stands for,
    /// may use it, and doesn't aim.
    bool Show(ActionButton& button, players::EInputCommand command, shell::KeyAction key, bool hasIt) const;

private:
    platform::Host& _host;
    const PlayerControls& _controls;
    const ILocalPlayerProvider& _localPlayer;
    const weapons::IAimingHelper& _aiming;
};

} // namespace battle
