// Simulates a gamepad and touch input on machines without them. It is loaded before SDL, and carries out the commands
// that arrive through the pipe named by FAKE_INPUT. tools/fake-input lists the commands.

#include <SDL.h>
#include <dlfcn.h>
#include <fcntl.h>
#include <unistd.h>

#include <cstdlib>
#include <sstream>
#include <string>

namespace {

class Hands {
public:
    /// Carries out waiting commands. Call it once a frame: it stops after each button command, because a press that
    /// begins and ends in the same frame would go unnoticed.
    void Move() {
        char bytes[512];
        for (ssize_t count = 0; (count = read(_pipe, bytes, sizeof bytes)) > 0;) {
            _unread.append(bytes, static_cast<size_t>(count));
        }
        bool hasPressed = false;
        for (size_t end = 0; !hasPressed && (end = _unread.find('\n')) != std::string::npos;) {
            hasPressed = Obey(std::istringstream(_unread.substr(0, end)));
            _unread.erase(0, end + 1);
        }
    }

private:
    /// Carries out a command. Returns whether it was for a button.
    bool Obey(std::istringstream line) {
        std::string what, which;
        line >> what >> which;
        if (what == "plug") {
            _device = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                                SDL_CONTROLLER_BUTTON_MAX, 0);
            _pad = SDL_JoystickOpen(_device);
            SetAxis(SDL_CONTROLLER_AXIS_TRIGGERLEFT, -1);
            SetAxis(SDL_CONTROLLER_AXIS_TRIGGERRIGHT, -1);
        } else if (what == "unplug") {
            SDL_JoystickClose(_pad);
            SDL_JoystickDetachVirtual(_device);
        } else if (what == "down" || what == "up") {
            SDL_JoystickSetVirtualButton(_pad, SDL_GameControllerGetButtonFromString(which.c_str()), what == "down");
            return true;
        } else if (what == "axis") {
            float value = 0;
            line >> value;
            SetAxis(SDL_GameControllerGetAxisFromString(which.c_str()), value);
        } else if (what == "finger") {
            SDL_Event event{};
            event.type = which == "down" ? SDL_FINGERDOWN : which == "up" ? SDL_FINGERUP : SDL_FINGERMOTION;
            line >> event.tfinger.fingerId >> event.tfinger.x >> event.tfinger.y;
            SDL_PushEvent(&event);
        }
        return false;
    }
    void SetAxis(int axis, float value) {
        constexpr float Edge = 32767;
        SDL_JoystickSetVirtualAxis(_pad, axis, static_cast<Sint16>(value * Edge));
    }

    const int _pipe = open(std::getenv("FAKE_INPUT"), O_RDWR | O_NONBLOCK);
    std::string _unread;
    int _device = 0;
    SDL_Joystick* _pad = nullptr;
};

} // namespace

/// Replaces SDL's own function, which the game calls in each frame until no events are left.
extern "C" int SDL_PollEvent(SDL_Event* event) {
    static const auto poll = reinterpret_cast<int (*)(SDL_Event*)>(dlsym(RTLD_NEXT, "SDL_PollEvent"));
    static Hands hands;
    static bool isNewFrame = true;
    if (isNewFrame) {
        hands.Move();
    }
    const int isFound = poll(event);
    isNewFrame = isFound == 0;
    return isFound;
}
