#include "battle/input/PlayerKeys.h"

#include "core/text/Words.h"

#include <cmath>

namespace battle {

using platform::Key;
using platform::PadStick;

namespace {

struct KeyOfChannel {
    Key key;
    Key padKey;
    core::Event<> PlayerControls::*channel;
};
constexpr KeyOfChannel pressed[] = {{Key::Space, Key::PadAccept, &PlayerControls::Jump},
                                    {Key::R, Key::PadWest, &PlayerControls::Reload},
                                    {Key::C, Key::PadBack, &PlayerControls::QuickAttack},
                                    {Key::Q, Key::PadLeftShoulder, &PlayerControls::UseActiveAbility},
                                    {Key::G, Key::PadRightShoulder, &PlayerControls::UseConsumable}};

constexpr Key PadCross[] = {Key::PadUp, Key::PadDown, Key::PadLeft, Key::PadRight}; // all of it does the same

/// Letters are the same in every language; what has a slash is the key of a text.
struct KeyName {
    players::EInputCommand command;
    std::string_view key;
    std::string_view padKey;
};
constexpr KeyName names[] = {{players::EInputCommand::Jump, "Windows/Keys.Space", "A"},
                             {players::EInputCommand::Reload, "R", "X"},
                             {players::EInputCommand::QuickAttack, "C", "B"},
                             {players::EInputCommand::UseActiveAbility, "Q", "LB"},
                             {players::EInputCommand::UseConsumable, "G", "RB"},
                             {players::EInputCommand::LootPickUp, "E", "Windows/Pad.Cross"}};

} // namespace

std::string NameOfKey(players::EInputCommand command, platform::InputDevice device) {
    const auto* row = std::ranges::find(names, command, &KeyName::command);
    if (row == std::end(names) || device == platform::InputDevice::Fingers) {
        return {};
    }
    const std::string name(device == platform::InputDevice::Pad ? row->padKey : row->key);
    return name.find('/') == std::string::npos ? name : core::Words(name).ToText();
}

std::string KeyBefore(players::EInputCommand command, platform::InputDevice device) {
    const std::string key = NameOfKey(command, device);
    return key.empty() ? key : key + "   ";
}

PlayerKeys::PlayerKeys(platform::Host& host, PlayerControls& controls, UiControls& uiControls,
                       const players::ILocalPlayerProvider& localPlayer, const inventory::IWeaponHandling& hands,
                       shell::IGameSettingsProvider& settings)
    : _input(host.Input()),
      _controls(controls),
      _uiControls(uiControls),
      _localPlayer(localPlayer),
      _hands(hands),
      _settings(settings) {
    _controls.OnSteer.Subscribe(_subscription, [this](float deltaTime) { Steer(deltaTime); });
}

void PlayerKeys::Steer(float deltaTime) {
    Walk();
    _controls.Turn(DegreesTurned(_input, deltaTime));
    Hold();
    ChangeWeapon();
    PutAway(deltaTime);
    Press();
}

void PlayerKeys::Walk() {
    const core::Vector2 keys{_input.Axis(Key::D, Key::A), _input.Axis(Key::W, Key::S)};
    const core::Vector2 stick = _input.Stick(PadStick::Left);
    if (!players::IsEmpty(keys)) { // or they would stop a finger
        _controls.Move.Set(keys);
    } else if (!players::IsEmpty(stick)) {
        _controls.Move.Set(stick);
    }
    constexpr float Ahead = 0.5f;
    _sprintsByPad = stick.y > Ahead && (_sprintsByPad || _input.WasPressed(Key::PadLeftStick));
}

core::Vector2 DegreesTurned(const platform::Input& input, float deltaTime) {
    constexpr float DegreesPerPixel = 0.09f;
    constexpr core::Vector2 PadDegreesPerSecond{230, 150};
    constexpr float PadFineness = 0.7f; // small pushes turn less than their share
    const core::Vector2 mouse = input.IsMouseCaptured() ? input.MouseMove() : core::Vector2();
    const core::Vector2 stick = input.Stick(PadStick::Right);
    const core::Vector2 speed = stick * std::pow(stick.Length(), PadFineness);
    return {mouse.x * DegreesPerPixel + speed.x * PadDegreesPerSecond.x * deltaTime,
            -mouse.y * DegreesPerPixel + speed.y * PadDegreesPerSecond.y * deltaTime};
}

void PlayerKeys::Hold() {
    const bool hasMouse = _input.IsMouseCaptured();
    const auto isPulled = [this](Key trigger) { // a click may be shorter than a frame
        return _input.IsDown(trigger) || _input.WasPressed(trigger);
    };
    HeldWishes& held = _controls.Held;
    held.Sprint |= (_input.IsDown(Key::Shift) && _input.IsDown(Key::W)) || _sprintsByPad;
    held.Fly |= _input.IsDown(Key::F) || _input.IsDown(Key::PadRightStick);
    held.Aim |= (hasMouse && _input.IsDown(Key::MouseRight)) || _input.IsDown(Key::PadLeftTrigger);
    const bool isClicked = hasMouse && isPulled(Key::MouseLeft);
    if (isClicked || isPulled(Key::PadRightTrigger)) {
        _controls.Attack();
    }
    const bool firesByItself = _settings.Data().ControlsSettings.MouseShootingKind == weapons::EWeaponFireMode::Auto;
    if (isClicked && firesByItself && _controls.IsAllowed(players::EInputCommand::FirePress)) {
        _controls.Send(players::EInputCommand::Attack); // or a click would only let the weapon wait anew
    }
}

void PlayerKeys::Press() {
    for (const KeyOfChannel& row : pressed) {
        if (_input.WasPressed(row.key) || _input.WasPressed(row.padKey)) {
            (_controls.*row.channel)();
        }
    }
    if (_input.WasPressed(Key::B)) {
        ChangeFireMode();
    }
    if (_input.WasPressed(Key::V) || _input.WasPressed(Key::PadView)) {
        _uiControls.SwitchCamera();
    }
}

void PlayerKeys::ChangeWeapon() {
    const core::EntityId self = _localPlayer.EntityId();
    const auto draw = [&](int32_t cell) {
        if (!_hands.IsChosen(self, cell)) {
            _controls.ChangeWeapon();
        }
    };
    if (_input.WasPressed(Key::Digit1)) {
        draw(1); // where a life begins with the first weapon
    } else if (_input.WasPressed(Key::Digit2)) {
        draw(0);
    } else if (_input.WasPressed(Key::PadNorth)) {
        _controls.ChangeWeapon();
    } else if (_input.Wheel() != 0) {
        const long notches = std::max(std::lround(std::abs(_input.Wheel())), 1L);
        for (long i = 0; i < notches; ++i) {
            _controls.ChangeWeapon();
        }
    } else if (_input.WasPressed(Key::E) ||
               std::ranges::any_of(PadCross, [this](Key key) { return _input.WasPressed(key); })) {
        if (const core::EntityId weapon = _hands.FindWeaponInReach(self); !weapon.IsNull()) {
            _controls.LootPickUp(weapon);
        }
    }
}

void PlayerKeys::PutAway(float deltaTime) {
    constexpr float Deliberate = 0.4f; // seconds
    const Key key = _input.IsDown(Key::Digit3) ? Key::Digit3 : Key::Digit4;
    const bool isHeld = _input.IsDown(key) && std::exchange(_putsAwayBy, key) == key;
    const float before = std::exchange(_puttingAway, isHeld ? _puttingAway + deltaTime : 0);
    if (before < Deliberate && _puttingAway >= Deliberate) {
        _controls.Send(key == Key::Digit3 ? players::EInputCommand::ThrowWeaponAway
                                          : players::EInputCommand::PickUpFists);
    }
}

void PlayerKeys::ChangeFireMode() {
    using enum weapons::EWeaponFireMode;
    weapons::EWeaponFireMode& mode = _settings.Data().ControlsSettings.MouseShootingKind;
    mode = mode == Manual ? Auto : Manual;
    _settings.Save();
}

} // namespace battle
