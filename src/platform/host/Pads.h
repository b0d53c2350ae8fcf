#pragma once

#include "platform/input/Input.h"

#include <SDL.h>

#include <array>
#include <bitset>
#include <optional>
#include <vector>

namespace platform {

/// The connected game pads. Only the most recently used one is active. Buttons repeat while they are held, like keys.
class Pads {
public:
    Pads() { SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER); }
    Pads(const Pads&) = delete;
    ~Pads();

    /// Handles an event. Ignores events from other devices.
    void HandleEvent(const SDL_Event& event, Input& input);
    /// Repeats the held button, for menus. Must be called in every frame.
    void RepeatHeldButton(Input& input);

private:
    void Add(int device);
    void Remove(SDL_JoystickID id, Input& input);
    /// Returns whether this pad is the active one. A pad that is clearly being used becomes active.
    bool IsActivePad(SDL_JoystickID id, bool isUsed, Input& input);
    void ReleaseAll(Input& input);
    void SetKey(Key key, bool isDown, Input& input);
    void MoveAxis(int axis, int value, Input& input);
    void Hold(Key key, bool isHeld);
    void UpdateSticks(Input& input) const;
    /// Navigates menus with the left stick, as with the arrow keys. A stick that is still pushed when a menu opens
    /// during play has to be released first.
    void NavigateMenu(int axis, int value, Input& input);
    bool MustStickBeReleased();

    std::vector<SDL_GameController*> _pads;
    SDL_JoystickID _activePad = -1;
    std::array<int, 4> _axes{}; // positions of both sticks
    std::bitset<static_cast<size_t>(Key::Count)> _down;
    std::optional<Key> _held;
    Uint32 _nextRepeat = 0; // time at which the held button repeats, in milliseconds
    // Direction of the left stick: -1, 0 or 1
    int _horizontal = 0;
    int _vertical = 0;
    bool _mustBeReleased = false; // whether the stick has been pushed since before a menu opened
    Uint32 _navigatesFrom = 0;    // time from which a released stick navigates menus, in milliseconds
};

} // namespace platform
