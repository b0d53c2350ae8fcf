#pragma once

#include "platform/input/Input.h"

#include <SDL.h>

#include <array>
#include <bitset>
#include <optional>
#include <vector>

namespace platform {

/// The game pads that are plugged in. Only the one that was used last counts, until another one is picked up. What is
/// held on it strikes again and again, as a key does.
class Pads {
public:
    Pads() { SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER); }
    Pads(const Pads&) = delete;
    ~Pads();

    /// What isn't about a pad is ignored.
    void Take(const SDL_Event& event, Input& input);
    /// Strikes a held key again and again, for menus. To be called in every frame.
    void Strike(Input& input);

private:
    void Add(int device);
    void Remove(SDL_JoystickID id, Input& input);
    /// Whether a pad is in the player's hands. One that is clearly used takes over from the last.
    bool IsInHands(SDL_JoystickID id, bool isUsed, Input& input);
    void ReleaseAll(Input& input);
    void SetKey(Key key, bool isDown, Input& input);
    void MoveAxis(int axis, int value, Input& input);
    void Hold(Key key, bool isHeld);
    void UpdateSticks(Input& input) const;
    /// The left stick leads through menus, as the arrows do. A push that was meant for the game doesn't: the stick has
    /// to come to rest first.
    void LeadBy(int axis, int value, Input& input);

    std::vector<SDL_GameController*> _pads;
    SDL_JoystickID _inHands = -1;
    std::array<int, 4> _axes{}; // of both sticks
    std::bitset<static_cast<size_t>(Key::Count)> _down;
    std::optional<Key> _held;
    Uint32 _nextStroke = 0; // milliseconds
    // Where the left stick is pushed: -1, 0 or 1
    int _across = 0;
    int _along = 0;
    Uint32 _leadsFrom = 0; // milliseconds
};

} // namespace platform
